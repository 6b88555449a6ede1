#pragma once

#include <QPointer>
#include <QSet>
#include <QString>

#include <functional>

// Takes a "busy" mark back on every path out of a coroutine, but only while its owner still lives: the locals of a
// coroutine also end when the screen has gone.
//
//     isSaving_ = true;
//     const BusyGuard saving(this, [this] { isSaving_ = false; touch(); });
class BusyGuard {
public:
    BusyGuard(QObject* owner, std::function<void()> end) : owner_(owner), end_(std::move(end)) { }
    ~BusyGuard()
    {
        if (owner_)
            end_();
    }
    BusyGuard(const BusyGuard&) = delete;
    BusyGuard& operator=(const BusyGuard&) = delete;

private:
    QPointer<QObject> owner_;
    std::function<void()> end_;
};

// The rows of a list that have an action under way.
using BusyIds = QSet<QString>;
