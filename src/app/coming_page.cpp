/*
 * Lays out a fixed placeholder once, in the constructor: a bar with the shell menu button, and
 * below it a panel whose stretch of 1 takes the remaining height.
 */
#include "app/coming_page.h"

#include "ui/layouts.h"
#include "ui/page_bar.h"
#include "ui/shell_menu.h"
#include "ui/state_panel.h"

using namespace Qt::StringLiterals;

ComingPage::ComingPage(const QString& title, const QString& icon, const QString& purpose, QWidget* parent)
    : Page(parent)
{
    QVBoxLayout* column = columnIn(this, 0);
    auto* bar = new PageBar(title);
    bar->setLeading(buildShellMenuButton());
    column->addWidget(bar);
    column->addWidget(new StatePanel({.icon = icon, .title = u"Раздел готовится"_s, .text = purpose}), 1);
}
