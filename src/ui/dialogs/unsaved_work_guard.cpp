#include "ui/dialogs/unsaved_work_guard.h"

#include "ui/dialogs/questions.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"

#include <QEvent>

UnsavedWorkGuard::UnsavedWorkGuard(QWidget& window) : QObject(&window), window_(window)
{
    window.installEventFilter(this);
}

bool UnsavedWorkGuard::eventFilter(QObject* /*watched*/, QEvent* event)
{
    if (event->type() != QEvent::Close || isSure_ || !hasUnsavedWork())
        return false;
    event->ignore();
    if (!isAsking_)
        ask();
    return true;
}

bool UnsavedWorkGuard::hasUnsavedWork() const
{
    const auto isOpen = [](const Dialog* dialog) { return OverlayLayer::of(dialog)->isOpen(); };
    for (const Dialog* dialog : window_.findChildren<Dialog*>())
        if (isOpen(dialog) && dialog->hasUnsavedWork())
            return true;
    return std::ranges::any_of(window_.findChildren<Page*>(), &Page::hasUnsavedWork);
}

Task<> UnsavedWorkGuard::ask()
{
    isAsking_ = true;
    isSure_ = co_await confirmLeaving(window_);
    isAsking_ = false;
    if (isSure_)
        window_.close();
    isSure_ = false; // the window may come back
}
