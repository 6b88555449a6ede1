#include "tests/support/test_window.h"

#include "ui/navigation.h"

#include <QApplication>
#include <QTest>

#include <gtest/gtest.h>

TestWindow::TestWindow(QWidget* page, QSize size) : OverlayHost(TestTheme::theme)
{
    qApp->installEventFilter(this);
    setPage(page);
    resize(size);
    show();
    activateWindow();
    const bool isReady = QTest::qWaitForWindowActive(this);
    Q_ASSERT(isReady);
    Q_UNUSED(isReady)
}

// A control that is shown before it stands anywhere flashes up as a window of its own.
bool TestWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show && watched->isWidgetType() && watched != this) {
        const auto* widget = static_cast<QWidget*>(watched);
        const bool isMeant = qobject_cast<const OverlayHost*>(widget) || qobject_cast<const Page*>(widget);
        if (widget->windowType() == Qt::Window && !isMeant)
            ADD_FAILURE() << widget->metaObject()->className() << ' ' << widget->objectName().toStdString()
                          << " is shown as a window";
    }
    return OverlayHost::eventFilter(watched, event);
}
