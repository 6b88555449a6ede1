/*
 * Shows a placeholder panel under a bar whose leading button depends on how the page was opened:
 * the shell menu at first, a back button once it turns out to have been pushed.
 */
#include "app/routes/coming_page.h"

#include "ui/layouts.h"
#include "ui/pages/back_button.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

ComingPage::ComingPage(Navigation& navigation, const QString& title, const QString& icon, const QString& purpose)
    : navigation_(navigation), bar_(new PageBar(title))
{
    QVBoxLayout* column = columnIn(this, 0);
    bar_->setLeading(buildShellMenuButton());
    column->addWidget(bar_);
    column->addWidget(new StatePanel({.icon = icon, .title = u"Раздел готовится"_s, .text = purpose}), 1);
}

void ComingPage::shown()
{
    // Cannot be asked in the constructor, because the page stands in no stack until it has been
    // built.
    if (!navigation_.canPopRoute(this))
        return;
    auto* back = new BackButton;
    bar_->setLeading(back);
    connect(back, &BackButton::clicked, this, [this] { navigation_.back(this); });
}
