#include "assistant/chat_view/block_views.h"

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/order_created_card.h"
#include "assistant/order_actions/workspace_action_result_card.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

// Where an offer is issued: the order's page.
QWidget* commercialRouteView(const AiCommercialCoreRouteBlock& block, AiAssistantController& assistant)
{
    auto* line = new QWidget;
    auto* link = new Button({.text = block.label, .icon = u"open_in_new"_s, .kind = ButtonKind::text});
    QHBoxLayout* row = rowIn(line);
    row->addWidget(setElementKey(link, u"ai-commercial-core-route"_s));
    row->addStretch();
    QObject::connect(link, &Button::clicked, &assistant,
        [&assistant, route = block.route] { assistant.openAssistantOrderRoute(route); });
    return line;
}

QWidget* unsupportedView(const AiUnsupportedBlock& block)
{
    const QString type = block.type.isEmpty() ? u"unknown"_s : block.type;
    return new ElidedLabel(u"Этот структурированный блок пока не поддерживается (%1)."_s.arg(type),
        {.color = &UiColors::error, .lines = 0});
}

struct ViewOfBlock {
    const AiMessageBlock& block;
    const BlockPlace& place;

    QWidget* operator()(const AiTextBlock& text) const { return messageTextView(text, place.isOwn); }
    QWidget* operator()(const AiSuggestedPromptsBlock& prompts) const
    {
        return suggestedPromptsView(prompts, place.assistant);
    }
    QWidget* operator()(const AiUnavailableBlock& notice) const { return unavailableView(notice); }
    QWidget* operator()(const AiAttentionListBlock& list) const
    {
        return setElementKey(attentionListView(list, place.assistant), u"ai-chat-attention-"_s + block.id);
    }
    QWidget* operator()(const AiOrderSearchResultsBlock& found) const
    {
        return setElementKey(orderSearchView(found, place.assistant), u"ai-order-search-"_s + block.id);
    }
    QWidget* operator()(const AiOrderCardBlock& card) const { return orderCardView(card.item, place.assistant); }
    QWidget* operator()(const AiEvidenceBlock& evidence) const
    {
        return setElementKey(evidenceView(evidence), u"ai-evidence-"_s + block.id);
    }
    QWidget* operator()(const AiProductDraftCardBlock& card) const { return draftCardView(card.draft, place); }
    QWidget* operator()(const AiCalculationCardBlock& price) const { return calculationView(price.card); }
    QWidget* operator()(const AiCommercialCoreRouteBlock& route) const
    {
        return commercialRouteView(route, place.assistant);
    }
    QWidget* operator()(const AiWorkspaceReadAnswerBlock& read) const { return workspaceAnswerView(read.answer); }
    QWidget* operator()(const AiOrderActionResultBlock& done) const
    {
        auto* card = new WorkspaceActionResultCard(place.assistant);
        card->show(done.result);
        return card;
    }
    QWidget* operator()(const AiOrderCreatedBlock& created) const
    {
        return new OrderCreatedCard(created.result, place.assistant);
    }
    QWidget* operator()(const AiUnsupportedBlock& unknown) const { return unsupportedView(unknown); }
    QWidget* operator()(const auto& /*startsWork*/) const { return nullptr; }
};

} // namespace

QWidget* chatBlockView(const AiMessageBlock& block, const BlockPlace& place)
{
    return std::visit(ViewOfBlock{block, place}, block.content);
}
