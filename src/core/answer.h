#pragma once

#include "core/task.h"

#include <QFuture>
#include <QPromise>
#include <QTimer>

#include <chrono>

// What a dialog, a menu or a pushed page tells its opener. When it goes without a word the opener gets nothing.
// The opener always goes on from the event loop, never inside a destructor.
template <typename T> class Answer {
public:
    Answer() { promise_.start(); }
    ~Answer() { give(std::nullopt); }
    Answer(const Answer&) = delete;
    Answer& operator=(const Answer&) = delete;

    void give(std::optional<T> value)
    {
        if (std::exchange(isGiven_, true))
            return;
        promise_.addResult(std::move(value));
        promise_.finish();
    }
    QFuture<std::optional<T>> future() const { return promise_.future(); }

private:
    QPromise<std::optional<T>> promise_;
    bool isGiven_ = false;
};

// The task's result, or nothing when it needs longer; the task itself goes on.
template <typename T> Task<std::optional<T>> within(std::chrono::milliseconds limit, Task<T> work)
{
    auto race = std::make_shared<Answer<bool>>();
    QTimer::singleShot(limit, [race] { race->give(false); });
    [](std::shared_ptr<Answer<bool>> finish, Task<T> task) -> Task<> {
        try {
            co_await task;
        } catch (...) { // told to the caller below
        }
        finish->give(true);
    }(race, work);
    if (!*co_await race->future())
        co_return std::nullopt;
    co_return co_await work;
}
