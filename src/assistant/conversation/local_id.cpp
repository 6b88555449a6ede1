#include "assistant/conversation/local_id.h"

#include <atomic>
#include <chrono>

QString makeLocalId(QStringView prefix)
{
    static std::atomic<qint64> made = 0;
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    const qint64 now = std::chrono::duration_cast<std::chrono::microseconds>(sinceEpoch).count();
    return QStringLiteral("%1-%2-%3").arg(prefix).arg(now).arg(++made);
}
