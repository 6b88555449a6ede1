#pragma once

#include "core/newest_load.h"
#include "core/state.h"
#include "core/task.h"

#include <QString>

#include <functional>

// How to find out whether a change was made whose answer got lost.
struct LookForChange {
    QString whatFailed; // "Не удалось отключить материал"
    std::function<Task<bool>()> readAgain; // the list, mostly by `isListReadAgain`; false: the server cannot be asked
    std::function<bool()> isSeen; // the change, in the list as it is now
    bool isAlwaysNamed = false; // what failed, also before the server's own words
};

// Why the change was not made, for a line of its own; empty: it was. After a failure that leaves the list outdated it
// is read again, and only what cannot be seen there counts as failed. Ends with `state`, which it belongs to.
Task<QString> whyNotDone(QObject& state, Task<> write, LookForChange look);

// Waits for the state's newest load, which may have begun after `read` and outdated it. False: it failed.
Task<bool> isListReadAgain(State& state, Task<> read, const NewestLoad& load);

// The write may have been done all the same, or a colleague has removed the record.
bool leavesListOutdated(const std::exception& failure);
