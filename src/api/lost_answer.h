#pragma once

#include "api/api_reply.h"
#include "core/newest_load.h"
#include "core/state.h"
#include "core/task.h"

#include <QJsonObject>
#include <QString>

#include <functional>

// How to find out whether a change was made whose answer got lost.
struct LookForChange {
    QString whatFailed; // "Не удалось отключить материал"
    std::function<Task<bool>()> readAgain; // the list, mostly by `finishReading`; false: the server cannot be asked
    std::function<bool()> isSeen; // the change, in the list as it is now
    bool isAlwaysNamed = false; // what failed, also before the server's own words
};

// Why the change was not made, for a line of its own; empty: it was. After a failure that leaves the list outdated it
// is read again, and only what cannot be seen there counts as failed. Ends with `state`, which it belongs to.
Task<QString> whyNotDone(QObject& state, Task<> write, LookForChange look);

// What was sent and never answered stays unanswered until it is found, however many presses that takes. Whoever makes
// something new keeps one of these between them.
template <typename T> struct Unanswered {
    using Find = std::function<Task<std::optional<T>>()>;

    Find find; // none: each attempt so far had its answer
};

// The answer of a write. When it gets lost, what `find` comes upon at the server counts as the answer; nothing there,
// or nobody to ask: the write has failed as it first said. One early look proves nothing, for the server may still be
// at work: the next attempt looks first, sends nothing while it can't, and looks once more when it is refused, perhaps
// because the earlier one has arrived. Ends with `owner`, which it belongs to.
template <typename T>
Task<T> answerOrFound(QObject& /*owner*/, std::shared_ptr<Unanswered<T>> earlier,
    std::type_identity_t<std::function<Task<T>()>> write, typename Unanswered<T>::Find find)
{
    std::optional<T> found;
    if (earlier->find)
        found = co_await earlier->find();
    std::exception_ptr failure;
    if (!found) {
        try {
            const T answer = co_await write();
            earlier->find = {};
            co_return answer;
        } catch (const std::exception& refusal) {
            if (mayHaveArrived(refusal))
                earlier->find = find;
            else if (!earlier->find)
                throw;
            failure = std::current_exception();
        }
        try {
            found = co_await earlier->find();
        } catch (const std::exception&) { // the first failure says more
        }
    }
    if (!found)
        std::rethrow_exception(failure);
    earlier->find = {};
    co_return *found;
}

// For a change that may be sent twice without harm: nobody has to remember it.
template <typename T>
Task<T> answerOrFound(QObject& owner, Task<T> write, typename std::type_identity_t<Unanswered<T>>::Find find)
{
    return answerOrFound<T>(
        owner, std::make_shared<Unanswered<T>>(), [write] { return write; }, find);
}

inline Task<QJsonObject> withEmptyAnswer(Task<> write) // a deletion, say: it counts like every other write
{
    co_await write;
    co_return QJsonObject();
}

// Waits for the state's newest load, which may have begun after `read` and outdated it. False: it failed.
Task<bool> finishReading(State& state, Task<> read, const NewestLoad& load);

// The write may have been done all the same, or a colleague has removed the record.
bool leavesListOutdated(const std::exception& failure);
