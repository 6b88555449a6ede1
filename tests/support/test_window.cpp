#include "tests/support/test_window.h"

#include <QTest>

TestWindow::TestWindow(QWidget* page, QSize size) : OverlayHost(TestTheme::theme)
{
    setPage(page);
    resize(size);
    show();
    activateWindow();
    const bool isReady = QTest::qWaitForWindowActive(this);
    Q_ASSERT(isReady);
    Q_UNUSED(isReady)
}
