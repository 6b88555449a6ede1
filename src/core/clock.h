#pragma once

#include <QDateTime>

#include <functional>

// "Now", for everything that shows or compares ages. A test moves it; nobody else assigns it.
inline std::function<QDateTime()> currentTime = &QDateTime::currentDateTimeUtc;
