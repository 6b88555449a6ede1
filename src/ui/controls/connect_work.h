#pragma once

#include "core/busy.h"
#include "core/task.h"

template <typename Control> Task<> showBusyWhile(Control& control, Task<> work)
{
    control.setBusy(true);
    const BusyGuard busy(&control, [&control] { control.setBusy(false); });
    co_await work;
}

// Connects a press with work that takes time, as every write does. While it is under way further presses do nothing, so
// that a double click writes once, and the button shows the ring.
//
//     connectWork(end, &Button::clicked, &state_, [this, id] { return state_.revokeOwnSession(id); });
template <typename Sender, typename Signal, typename Work>
void connectWork(Sender* sender, Signal pressed, QObject* receiver, Work work)
{
    const auto underWay = std::make_shared<std::optional<Task<>>>();
    QObject::connect(sender, pressed, receiver, [=] {
        if (*underWay && !(*underWay)->isReady())
            return;
        *underWay = work();
        if constexpr (requires { sender->setBusy(true); })
            showBusyWhile(*sender, **underWay);
    });
}
