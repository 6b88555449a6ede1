#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// Numbers of the server and of stored files may have any size, and converting one that does not fit is undefined. So
// every such number becomes a whole one here: truncated and kept within the range of int; 0 for NaN.
inline int wholeNumber(double number)
{
    constexpr double least = std::numeric_limits<int>::min();
    constexpr double most = std::numeric_limits<int>::max();
    return std::isnan(number) ? 0 : int(std::clamp(number, least, most));
}
