/*
 * Shows the result of an order search as a column of cards, or a single sentence when nothing was
 * found. Each card joins number, customer, status and item count into two lines and gets its
 * button from openOrderButton().
 */
#include "assistant/chat_view/block_views.h"

#include "assistant/assistant_controller.h"
#include "assistant/chat_view/open_order_button.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

QWidget* orderCardView(const AiOrderSummaryItem& order, AiAssistantController& assistant)
{
    const QString title = joinWithDots({order.orderNumber, order.customerName.value_or(QString())});
    // Tests whether a count is present, not its size: 3 gives "3 поз.", 0 gives "0 поз.", and an
    // absent count gives an empty part.
    const QString count = order.itemsCount ? u"%1 поз."_s.arg(*order.itemsCount) : QString();
    auto* card = setElementKey(new Card({.padding = 0}), u"ai-order-card-"_s + order.id);
    auto* row = rowIn(card, 12, {12, 10, 10, 10});
    row->addWidget(new IconView(u"receipt_long"_s, 21, &UiColors::main));
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(title, {.weight = Weight::bold}));
    texts->addWidget(
        new ElidedLabel(joinWithDots({order.statusLabel, count}), {.size = 12, .color = &UiColors::secondaryText}));
    // The title is passed on for the accessible name, which tells apart buttons that all read the
    // same.
    Button* open = openOrderButton(order.route, title, ButtonKind::tonal, assistant);
    row->addWidget(setElementKey(open, u"ai-order-open-"_s + order.id));
    return card;
}

QWidget* orderSearchView(const AiOrderSearchResultsBlock& block, AiAssistantController& assistant)
{
    if (block.items.isEmpty())
        return paragraphLabel(u"Доступные заказы по этому запросу не найдены."_s);
    auto* view = new QWidget;
    auto* column = columnIn(view, 8);
    // The heading follows the block's own flag and not the number of cards.
    column->addWidget(new ElidedLabel(
        block.isAmbiguous ? u"Найдено несколько заказов"_s : u"Найден заказ"_s, {.weight = Weight::medium}));
    for (const AiOrderSummaryItem& order : block.items)
        column->addWidget(orderCardView(order, assistant));
    return view;
}
