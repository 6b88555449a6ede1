/*
 * Offers at the end of a list a button that asks for more, shows a ring in its place while
 * loading, and hides the whole row when nothing is left to offer.
 */
#include "ui/lists/load_more_row.h"

#include "ui/controls/button.h"
#include "ui/display/busy_ring.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

LoadMoreRow::LoadMoreRow(QWidget* parent)
    : QWidget(parent), ring_(new BusyRing(22)), button_(new Button({.text = {}, .kind = ButtonKind::outlined}))
{
    constexpr int height = 52; // the same in all states, so that the list does not jump
    setFixedHeight(height);
    auto* row = rowIn(this, 0);
    row->addStretch();
    row->addWidget(ring_);
    row->addWidget(button_);
    row->addStretch();
    connect(button_, &Button::clicked, this, &LoadMoreRow::wanted);
    set(false);
}

void LoadMoreRow::set(bool hasMore, bool isLoading, bool hasFailed)
{
    ring_->setVisible(isLoading);
    button_->setVisible(!isLoading);
    button_->setText(hasFailed ? u"Повторить"_s : u"Показать ещё"_s);
    button_->setIcon(hasFailed ? u"refresh"_s : QString());
    // A failure alone keeps the row there, since its button is the way to try again.
    setVisible(hasMore || isLoading || hasFailed);
}
