/*
 * Fills its whole area with the page colour around a centred busy ring, and accepts focus so that
 * it can hold the keyboard.
 */
#include "app/auth_loading_page.h"

#include "ui/busy_ring.h"
#include "ui/colors.h"
#include "ui/layouts.h"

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
