#include "assistant/chat_view/block_views.h"

#include "assistant/assistant_controller.h"
#include "assistant/chat_view/open_order_button.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QWidget* attentionCard(const AiAttentionItem& item, AiAssistantController& assistant)
{
    const QString order = joinWithDots({item.orderNumber.value_or(QString()), item.customerName.value_or(QString())});
    auto* card = new Card({.padding = 0});
    auto* row = rowIn(card, 8, {12, 10, 10, 10});
    auto* texts = addColumn(row, 2, 1);
    if (!order.isEmpty())
        texts->addWidget(new ElidedLabel(order, {.size = 12, .color = &UiColors::secondaryText}));
    texts->addWidget(new ElidedLabel(item.title, {.weight = Weight::bold, .lines = 0}));
    if (!item.summary.isEmpty())
        texts->addWidget(new ElidedLabel(item.summary, {.size = 13, .color = &UiColors::secondaryText, .lines = 0}));
    if (item.recommendedAction && item.recommendedAction->route)
        row->addWidget(openOrderButton(*item.recommendedAction->route, order, ButtonKind::text, assistant));
    return card;
}

QWidget* attentionListView(const AiAttentionListBlock& block, AiAssistantController& assistant)
{
    if (block.items.isEmpty())
        return paragraphLabel(u"Подтверждённых событий внимания не найдено."_s);
    auto* view = new QWidget;
    auto* column = columnIn(view, 8);
    column->addWidget(new ElidedLabel(
        u"Детерминированный контроль Core"_s, {.size = 12, .weight = Weight::medium, .color = &UiColors::main}));
    for (const AiAttentionItem& item : block.items)
        column->addWidget(attentionCard(item, assistant));
    return view;
}
