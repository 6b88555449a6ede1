/*
 * Holds the heading, the numbering warning and the body of the positions, and decides whether the
 * body is a table or cards. The constructor ends with chooseLook(), which makes the first body and
 * refreshes everything, so body_ exists from then on. Actions go to the state or to
 * PositionOperations, and the results come back through refresh() or, for quantities alone,
 * through a signal of the state.
 */
#include "orders/positions/positions_section.h"

#include "orders/open_order/order_page_state.h"
#include "orders/positions/position_operations.h"
#include "orders/positions/positions_section_body.h"
#include "orders/positions/positions_section_header.h"
#include "ui/controls/button.h"
#include "ui/controls/connect_work.h"
#include "ui/controls/note_box.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

PositionsSection::PositionsSection(OrderPageState& state, QWidget* parent)
    : QWidget(parent), state_(state), actions_(new PositionOperations(state, *this)),
      header_(new PositionsSectionHeader),
      numbering_(new NoteBox({.text = u"Есть пропуски или повторяющиеся номера позиций"_s,
          .tone = NoteTone::attention,
          .buttonText = u"Перенумеровать"_s})),
      empty_(new StatePanel), column_(columnIn(this, 8))
{
    column_->addWidget(header_);
    auto* warning = withGap(new QHBoxLayout, 0, {16, 0, 16, 0});
    warning->addWidget(numbering_);
    column_->addLayout(warning);
    column_->addWidget(empty_, 1);
    connect(header_, &PositionsSectionHeader::addPressed, &state_, &OrderPageState::addOrderPosition);
    connect(header_, &PositionsSectionHeader::pricingPressed, this, &PositionsSection::pricingPressed);
    connect(header_, &PositionsSectionHeader::glazingBarsPressed, this, &PositionsSection::glazingBarsPressed);
    connectWork(numbering_, &NoteBox::pressed, actions_, [this] { return actions_->renumberOrderItems(); });
    // A new quantity touches only the rows concerned, without a refresh of the whole section.
    connect(&state_, &OrderPageState::quantityChanged, this, [this](const QString& itemId) {
        if (body_)
            body_->refreshQuantity(itemId);
    });
    connect(
        &state_, &OrderPageState::savedPositionShown, this, [this](const QString& id) { body_->bringIntoSight(id); });
    chooseLook();
}

void PositionsSection::chooseLook()
{
    using Look = PositionsSectionBody::Look;
    constexpr int leastForTable = 900;
    // The window is measured, not the section: at 899 pixels there are cards, at 900 a table.
    const Look look = window()->width() < leastForTable ? Look::cards : Look::table;
    // Resizing within one look keeps the body and its rows.
    if (body_ && body_->look() == look)
        return;
    // The look of a body is fixed, so another look takes a new one. Which assemblies are expanded
    // is kept in the state and survives this.
    delete body_;
    column_->addWidget(body_ = new PositionsSectionBody(look, state_, *actions_), 1);
    refresh();
}

// Needs body_, and mayPrice_ set beforehand. The heading is locked while the state is held up, but
// the text for an empty list depends on canEdit() of the state alone.
void PositionsSection::refresh()
{
    const bool hasItems = !listOf(state_.order(), u"items").isEmpty();
    const bool canEdit = state_.canEdit() && !state_.isHeldUp();
    // Ends the sign of opening as soon as the page is no longer blocked.
    if (!state_.isOrderPageBlocked())
        header_->showGlazingBarsOpening(false);
    header_->refresh(body_->look() == PositionsSectionBody::Look::table, canEdit, canEdit && mayPrice_);
    refreshNumbering();
    empty_->set({.icon = u"layers"_s,
        .title = u"Позиций нет"_s,
        .text = state_.canEdit() ? u"Нажмите «Добавить позицию» чтобы создать первую"_s
                                 : u"В этом заказе пока нет позиций"_s,
        .iconSize = 56});
    // The panel and the body take turns in the same stretch of the column. A hidden body is not
    // refreshed.
    empty_->setVisible(!hasItems);
    body_->setVisible(hasItems);
    if (hasItems)
        body_->refresh();
}

void PositionsSection::showGlazingBarsOpening(bool isOpening)
{
    header_->showGlazingBarsOpening(isOpening);
}

void PositionsSection::refreshNumbering()
{
    const QJsonObject status = positionNumberingStatusOf(state_.order());
    numbering_->setVisible(isTrue(status, u"needs_attention"));
    // Replaces the caption given in the constructor; it depends on whether the offer has frozen
    // the numbers.
    numbering_->button()->setText(
        isNumberingFrozenAfterOffer(state_.order()) ? u"Перенумеровать"_s : u"Исправить нумерацию"_s);
    numbering_->button()->setIcon(u"format_body_numbered"_s);
    numbering_->button()->setEnabled(state_.canEdit());
}

void PositionsSection::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    chooseLook();
}
