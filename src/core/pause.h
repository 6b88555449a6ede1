#pragma once

#include "core/task.h"

#include <chrono>

// co_await pause(300ms);
Task<> pause(std::chrono::milliseconds length);
