#include "core/pause.h"

#include "core/answer.h"

#include <QTimer>

Task<> pause(std::chrono::milliseconds length)
{
    const auto end = std::make_shared<Answer<bool>>();
    QTimer::singleShot(length, [end] { end->give(true); });
    co_await end->future();
}
