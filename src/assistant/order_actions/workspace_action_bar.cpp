/*
 * Puts the order buttons and the calculation buttons into one row that scrolls sideways. Each
 * resize chooses shorter or longer texts for the orders and decides where the spare room goes.
 */
#include "assistant/order_actions/workspace_action_bar.h"

#include "assistant/order_actions/order_buttons.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"

#include <QResizeEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int leastForLongTexts = 580; // below it they would push "Отменить" out of sight
constexpr int leastForBothEnds = 880;

OrderButtonTexts textsFor(int width)
{
    if (width < leastForLongTexts)
        return {.create = u"Новый заказ"_s, .add = u"В заказ"_s};
    return {.create = u"Создать заказ"_s, .add = u"Добавить в заказ"_s};
}

} // namespace

WorkspaceActionBar::WorkspaceActionBar(AiAssistantController& assistant, QWidget* calculateButtons)
{
    auto* actions = setElementKey(new SidewaysRow(0), u"ai-workspace-actions-scroll"_s);
    rowIn(this)->addWidget(actions);
    row_ = actions->row();
    orders_ = new OrderButtons(assistant, textsFor(width()));
    row_->addWidget(orders_);
    row_->addItem(new QSpacerItem(18, 0, QSizePolicy::MinimumExpanding));
    row_->addWidget(calculateButtons, 0, Qt::AlignVCenter);
    calculateButtons_ = calculateButtons;
    row_->addStretch();
}

void WorkspaceActionBar::refresh()
{
    orders_->refresh();
    calculateButtons_->setMinimumWidth(calculateButtons_->sizeHint().width()); // the row scrolls: they never wrap
}

void WorkspaceActionBar::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    orders_->setTexts(textsFor(width()));
    const bool hasBothEnds = width() >= leastForBothEnds;
    // The indices follow the order of insertion in the constructor: 1 is the gap between the two
    // groups, 3 the stretch at the end. At 880 the gap takes the spare room and the groups move
    // apart; at 879 the end takes it and they stay together. Another item put in between would
    // shift these numbers.
    row_->setStretch(1, hasBothEnds ? 1 : 0);
    row_->setStretch(3, hasBothEnds ? 0 : 1);
}
