#pragma once

#include <QDateTime>

#include <chrono>
#include <functional>

// "Now", for everything that shows or compares ages. A test moves it; nobody else assigns it.
inline std::function<QDateTime()> currentTime = &QDateTime::currentDateTimeUtc;

// Whether what was done then is younger than the limit. What lies ahead was done before the clock was set back, and
// nobody knows how long ago.
inline bool isYounger(const QDateTime& then, std::chrono::milliseconds limit)
{
    const qint64 age = then.isValid() ? then.msecsTo(currentTime()) : -1;
    return age >= 0 && age < limit.count();
}
