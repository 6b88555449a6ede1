#include "orders/positions_section.h"

#include "orders/coming_parts.h"
#include "orders/order_page_state.h"
#include "orders/position_operations.h"
#include "orders/positions_list.h"
#include "ui/button.h"
#include "ui/elided_label.h"
#include "ui/hint.h"
#include "ui/layouts.h"
#include "ui/note_box.h"
#include "ui/state_panel.h"

using namespace Qt::StringLiterals;

PositionsSection::PositionsSection(OrderPageState& state, QWidget* parent)
    : QWidget(parent), state_(state), operations_(new PositionOperations(state, *this)),
      numbering_(new NoteBox({.text = u"Есть пропуски или повторяющиеся номера позиций"_s,
          .tone = NoteTone::attention,
          .buttonText = u"Перенумеровать"_s})),
      empty_(new StatePanel), column_(columnIn(this, 8))
{
    column_->addWidget(buildHeader());
    auto* warning = withGap(new QHBoxLayout, 0, {16, 0, 16, 0});
    warning->addWidget(numbering_);
    column_->addLayout(warning);
    column_->addWidget(empty_, 1);
    connect(numbering_, &NoteBox::pressed, operations_, &PositionOperations::renumberOrderItems);
    connect(&state_, &OrderPageState::quantityChanged, this, [this](const QString& itemId) {
        if (list_)
            list_->refreshQuantity(itemId);
    });
    chooseLook();
}

QWidget* PositionsSection::buildHeader()
{
    auto* header = new QWidget;
    auto* row = rowIn(header, 8, {16, 12, 16, 0});
    pricing_ = new IconButton({.icon = u"price_change"_s,
        .hint = comesWithPricing,
        .kind = IconButtonKind::outlined,
        .size = 42});
    glazingBars_ = new Button({.text = u"Шпросы"_s, .icon = u"grid_on"_s, .kind = ButtonKind::text});
    add_ = new Button({.text = u"Добавить позицию"_s, .icon = u"add"_s, .kind = ButtonKind::filled});
    setHint(glazingBars_, comesWithGlazingBars);
    for (QWidget* coming : std::initializer_list<QWidget*>{pricing_, glazingBars_})
        coming->setEnabled(false);
    row->addWidget(headingLabel(u"Позиции заказа"_s), 1);
    for (QWidget* action : std::initializer_list<QWidget*>{pricing_, glazingBars_, add_})
        row->addWidget(action);
    connect(add_, &Button::clicked, &state_, &OrderPageState::addOrderPosition);
    return header;
}

void PositionsSection::chooseLook()
{
    constexpr int leastForTable = 900;
    const auto look = window()->width() < leastForTable ? PositionsList::Look::cards : PositionsList::Look::table;
    if (list_ && list_->look() == look)
        return;
    delete list_;
    column_->addWidget(list_ = new PositionsList(look, state_, *operations_), 1);
    pricing_->setVisible(look == PositionsList::Look::cards);
    glazingBars_->setVisible(look == PositionsList::Look::table);
    refresh();
}

void PositionsSection::refresh()
{
    const bool hasItems = !listOf(state_.order(), u"items").isEmpty();
    add_->setEnabled(state_.canEdit()); // what holds the page for a moment blocks the section as a whole
    refreshNumbering();
    empty_->set({.icon = u"layers"_s,
        .title = u"Позиций нет"_s,
        .text = state_.canEdit() ? u"Нажмите «Добавить позицию» чтобы создать первую"_s
                                 : u"В этом заказе пока нет позиций"_s,
        .iconSize = 56});
    empty_->setVisible(!hasItems);
    list_->setVisible(hasItems);
    if (hasItems)
        list_->refresh();
}

void PositionsSection::refreshNumbering()
{
    const QJsonObject status = positionNumberingStatusOf(state_.order());
    numbering_->setVisible(isTrue(status, u"needs_attention"));
    numbering_->button()->setText(
        isNumberingFrozenAfterOffer(state_.order()) ? u"Перенумеровать"_s : u"Исправить нумерацию"_s);
    numbering_->button()->setIcon(u"format_list_numbered"_s);
    numbering_->button()->setEnabled(state_.canEdit());
}

void PositionsSection::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    chooseLook();
}
