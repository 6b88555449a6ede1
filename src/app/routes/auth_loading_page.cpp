/*
 * Draws the page colour over its whole area with a busy ring in the middle, and takes focus so
 * that it can hold the keyboard.
 */
#include "app/routes/auth_loading_page.h"

#include "ui/display/busy_ring.h"
#include "ui/layouts.h"
#include "ui/theme/colors.h"

#include <QPainter>

AuthLoadingPage::AuthLoadingPage(QWidget* parent) : QWidget(parent)
{
    setFocusPolicy(Qt::StrongFocus);
    columnIn(this)->addWidget(new BusyRing, 0, Qt::AlignCenter);
}

void AuthLoadingPage::paintEvent(QPaintEvent*)
{
    QPainter(this).fillRect(rect(), colorsOf(this).page);
}
