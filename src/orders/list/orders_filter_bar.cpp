#include "orders/list/orders_filter_bar.h"

#include "orders/list/orders_list_state.h"
#include "orders/orders_rights.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/row_list.h"
#include "ui/sideways_row.h"

#include <QKeyEvent>

using namespace Qt::StringLiterals;

static const QString mine = u"mine"_s, all = u"all"_s;

OrdersFilterBar::OrdersFilterBar(OrdersListState& state, QWidget* parent)
    : QWidget(parent), state_(state), strip_(new SidewaysRow(8)),
      scope_(setElementKey(new SegmentedChoice({{.key = mine, .text = u"Мои"_s}, {.key = all, .text = u"Все"_s}}),
          u"orders-scope-toggle"_s)),
      configure_(new IconButton({.icon = u"settings"_s, .hint = u"Настроить статусы"_s}))
{
    strip_->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed); // the button stands beside the last filter
    strip_->row()->addWidget(scope_);
    QHBoxLayout* row = rowIn(this, 8, {24, 8, 16, 8});
    row->addWidget(strip_);
    row->addWidget(configure_);
    row->addStretch(1);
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
        chip->installEventFilter(this);
    }
    return chip;
}

bool OrdersFilterBar::eventFilter(QObject* control, QEvent* event)
{
    if (event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Down)
        return enterRowsNear(*this);
    return QWidget::eventFilter(control, event);
}

void OrdersFilterBar::refresh(const SessionState& session)
{
    scope_->setVisible(showsOrdersScopeToggle(session));
    scope_->setCurrent(state_.isMineOnly() ? mine : all);
    configure_->setVisible(canManageOrders(session));

    int place = strip_->row()->indexOf(scope_);
    const auto show = [&](const QString& status, const ChoiceChipOptions& options) {
        ChoiceChip* chip = chipOf(status);
        chip->set(options);
        chip->setMinimumWidth(chip->sizeHint().width()); // the row scrolls instead
        chip->setChecked(state_.statusFilter() == status);
        if (strip_->row()->indexOf(chip) != ++place) {
            strip_->row()->removeWidget(chip);
            strip_->row()->insertWidget(place, chip);
        }
    };
    show({}, {.text = u"Все"_s, .count = state_.allOrdersCount()});
    for (const OrderSystemStatus& stage : state_.statusFilterChoices())
        show(stage.statusCode,
            {.text = stage.label,
                .color = QColor::fromRgba(orderStatusColorOf(stage.statusCode, state_.catalog())),
                .count = state_.countOf(stage.statusCode)});
}
