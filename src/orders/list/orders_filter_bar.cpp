#include "orders/list/orders_filter_bar.h"

#include "orders/list/orders_list_state.h"
#include "orders/orders_rights.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/element_key.h"

#include <QHBoxLayout>

using namespace Qt::StringLiterals;

static const QString mine = u"mine"_s, all = u"all"_s;

OrdersFilterBar::OrdersFilterBar(OrdersListState& state, QWidget* parent)
    : SidewaysRow(8, parent), state_(state),
      scope_(setElementKey(new SegmentedChoice({{.key = mine, .text = u"Мои"_s}, {.key = all, .text = u"Все"_s}}),
          u"orders-scope-toggle"_s)),
      configure_(new IconButton({.icon = u"settings"_s, .hint = u"Настроить статусы"_s}))
{
    row()->setContentsMargins(24, 8, 16, 8);
    row()->addWidget(scope_);
    row()->addWidget(configure_);
    row()->addStretch(1);
    connect(scope_, &SegmentedChoice::chosen, &state_,
        [this](const QString& key) { state_.selectOrdersScope(key == mine); });
    connect(configure_, &IconButton::clicked, this, &OrdersFilterBar::statusesWanted);
}

ChoiceChip* OrdersFilterBar::chipOf(const QString& status)
{
    ChoiceChip*& chip = chips_[status];
    if (!chip) {
        chip = setElementKey(new ChoiceChip({}), u"orders-status-filter-"_s + (status.isEmpty() ? all : status));
        connect(chip, &ChoiceChip::clicked, &state_, [this, status] { state_.selectOrdersStatusFilter(status); });
    }
    return chip;
}

void OrdersFilterBar::refresh(const SessionState& session)
{
    scope_->setVisible(showsOrdersScopeToggle(session));
    scope_->setCurrent(state_.isMineOnly() ? mine : all);
    configure_->setVisible(canManageOrders(session));

    int place = row()->indexOf(scope_);
    const auto show = [&](const QString& status, const ChoiceChipOptions& options) {
        ChoiceChip* chip = chipOf(status);
        chip->set(options);
        chip->setMinimumWidth(chip->sizeHint().width()); // the row scrolls instead
        chip->setChecked(state_.statusFilter() == status);
        if (row()->indexOf(chip) != ++place) {
            row()->removeWidget(chip);
            row()->insertWidget(place, chip);
        }
    };
    show({}, {.text = u"Все"_s, .count = state_.allOrdersCount()});
    for (const OrderSystemStatus& stage : state_.statusFilterChoices())
        show(stage.statusCode,
            {.text = stage.label,
                .color = QColor::fromRgba(orderStatusColorOf(stage.statusCode, state_.catalog())),
                .count = state_.countOf(stage.statusCode)});
}
