#include "app/account/account_page.h"

#include "app/account/logo.h"
#include "ui/controls/card.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

AccountPage::AccountPage(int mostWidth, QWidget* parent) : Page(parent), page_(columnIn(this, 0))
{
    auto* scroll = new ScrollPage({.mostWidth = mostWidth});
    page_->addWidget(scroll);
    auto* box = new Card({.isRaised = true, .padding = 32});
    card_ = columnIn(box, 16);
    card_->addWidget(Logo::wordmark(24), 0, Qt::AlignHCenter);
    scroll->content()->addStretch(1);
    scroll->content()->addWidget(box);
    scroll->content()->addStretch(1);
}
