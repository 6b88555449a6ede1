#pragma once

#include <chrono>
#include <functional>

// Runs the event loop until it is true, or answers false. Several times as fast as QTest::qWaitFor, which sleeps
// between the steps of every request. The limit is that of a very busy machine: only a failure waits for it.
bool waitFor(const std::function<bool()>& isTrue, std::chrono::milliseconds limit = std::chrono::seconds(20));
