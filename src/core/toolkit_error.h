#pragma once

#include <exception>
#include <functional>

// Gets every exception that leaves the handler of a click, a key or a timer. While nobody takes them they end the
// program.
inline std::function<void(const std::exception_ptr&)> reportToolkitError;
