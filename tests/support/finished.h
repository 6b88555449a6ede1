#pragma once

#include "core/task.h"
#include "tests/support/wait_for.h"

#include <stdexcept>

// Runs the event loop until the task has ended: `finished(session.signIn(email, password))`. Answers its result, or
// throws what it threw.
template <typename T> T finished(const Task<T>& task)
{
    auto awaiter = task.operator co_await();
    if (!awaiter.await_ready() && !waitFor([&] { return task.isReady(); }, std::chrono::seconds(20)))
        throw std::runtime_error("The task does not end");
    return awaiter.await_resume();
}
