#include "tests/support/wait_for.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

bool waitFor(const std::function<bool()>& isTrue, std::chrono::milliseconds limit)
{
    const QDeadlineTimer end(limit);
    QTimer tick; // for what no event announces
    tick.start(std::chrono::milliseconds(10));
    while (!isTrue()) {
        if (end.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}
