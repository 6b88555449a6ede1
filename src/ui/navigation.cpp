#include "ui/navigation.h"

#include <QShowEvent>

void Page::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    if (!event->spontaneous() && std::exchange(wasSeen_, true)) // else only the window came back
        seenAgain();
}
