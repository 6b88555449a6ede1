#include "assistant/contracts/message_blocks.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AiTextKind> textKinds[] = {
    {AiTextKind::coreFact, "core_fact"_L1},
    {AiTextKind::explanation, "explanation"_L1},
    {AiTextKind::recommendation, "recommendation"_L1},
    {AiTextKind::draft, "draft"_L1},
    {AiTextKind::userInput, "user_input"_L1},
};
static_assert(isComplete(textKinds, AiTextKind::system));
constexpr Code<AiWorkspaceTransition> workspaceTransitions[] = {
    {AiWorkspaceTransition::replace, "replace"_L1},
    {AiWorkspaceTransition::editCurrent, "edit_current"_L1},
};
static_assert(isComplete(workspaceTransitions));

AiBlockContent textBlock(const QJsonObject& json)
{
    return AiTextBlock{textOf(json, u"text"), memberOf(textKinds, textOf(json, u"kind")).value_or(AiTextKind::system)};
}

AiBlockContent promptsBlock(const QJsonObject& json)
{
    return AiSuggestedPromptsBlock{recordsOf<AiSuggestedPrompt>(listOf(json, u"prompts"))};
}

AiBlockContent unavailableBlock(const QJsonObject& json)
{
    return AiUnavailableBlock{textOr(json.value("code"_L1), u"ai_unavailable"_s),
        textOr(json.value("title"_L1), u"Supervisor временно недоступен"_s),
        textOr(json.value("message"_L1), u"Попробуйте позже. Карточки внимания продолжают работать."_s)};
}

AiBlockContent attentionBlock(const QJsonObject& json)
{
    return AiAttentionListBlock{recordsOf<AiAttentionItem>(listOf(json, u"items"))};
}

AiBlockContent searchResultsBlock(const QJsonObject& json)
{
    return AiOrderSearchResultsBlock{isTrue(json, u"ambiguous"), recordsOf<AiOrderSummaryItem>(listOf(json, u"items"))};
}

AiBlockContent orderCardBlock(const QJsonObject& json)
{
    return AiOrderCardBlock{AiOrderSummaryItem::fromJson(objectOf(json, u"item"))};
}

AiBlockContent evidenceBlock(const QJsonObject& json)
{
    return AiEvidenceBlock{textOr(json.value("title"_L1), u"Подтверждённые данные Core"_s),
        recordsOf<AiEvidenceRow>(listOf(json, u"rows"))};
}

AiBlockContent draftCardBlock(const QJsonObject& json)
{
    return AiProductDraftCardBlock{
        readContract<AiProductDraft>(readContractObject(json.value("draft"_L1), ContractPlace().member("draft"_L1)))};
}

AiBlockContent workspaceRequestBlock(const QJsonObject& json)
{
    if (textOf(json, u"artifact_kind") != "product_draft"_L1 || textOf(json, u"transition") != "replace"_L1)
        throw FormatError(u"Некорректный workspace transition"_s);
    return AiWorkspaceRequestBlock{};
}

// The card stands in the block itself, beside the block's id.
AiBlockContent calculationBlock(const QJsonObject& json)
{
    QJsonObject card = json;
    card.remove("block_id"_L1);
    return AiCalculationCardBlock{readContract<AiProductCalculationCard>(card)};
}

template <typename Block> AiBlockContent byItsTable(const QJsonObject& json)
{
    return readContract<Block>(json);
}

} // namespace

template <> QList<Field<AiWorkspaceRouteBlock>> Contract<AiWorkspaceRouteBlock>::fields()
{
    using R = AiWorkspaceRouteBlock;
    return {
        checkedOnly<R, QString>("block_id"_L1),
        constant<R>("type"_L1, u"workspace_route"_s),
        constantText<R>("artifact_kind"_L1, u"product_draft"_s),
        field("transition"_L1, &R::transition, workspaceTransitions),
    };
}

template <> QList<Field<AiCommercialArtifactOpenBlock>> Contract<AiCommercialArtifactOpenBlock>::fields()
{
    using R = AiCommercialArtifactOpenBlock;
    return {
        checkedOnly<R, QString>("block_id"_L1),
        constant<R>("type"_L1, u"commercial_artifact_open"_s),
        field("artifact"_L1, &R::artifact),
    };
}

template <> QList<Field<AiCommercialCoreRouteBlock>> Contract<AiCommercialCoreRouteBlock>::fields()
{
    using R = AiCommercialCoreRouteBlock;
    return {
        checkedOnly<R, QString>("block_id"_L1),
        constant<R>("type"_L1, u"commercial_core_route"_s),
        constantText<R>("action"_L1, u"issue_commercial_offer"_s),
        uuid(field("order_id"_L1, &R::orderId)),
        field("route"_L1, &R::route),
        field("label"_L1, &R::label),
    };
}

template <> bool Contract<AiCommercialCoreRouteBlock>::isConsistent(const AiCommercialCoreRouteBlock& block)
{
    return block.route == u"/orders/"_s + block.orderId;
}

AiMessageBlock parseAiMessageBlock(const QJsonObject& json)
{
    static const QHash<QString, AiBlockContent (*)(const QJsonObject&)> readers{
        {u"text"_s, textBlock},
        {u"suggested_prompts"_s, promptsBlock},
        {u"unavailable"_s, unavailableBlock},
        {u"attention_list"_s, attentionBlock},
        {u"order_search_results"_s, searchResultsBlock},
        {u"order_card"_s, orderCardBlock},
        {u"evidence"_s, evidenceBlock},
        {u"product_draft_card"_s, draftCardBlock},
        {u"workspace_request"_s, workspaceRequestBlock},
        {u"workspace_route"_s, byItsTable<AiWorkspaceRouteBlock>},
        {u"commercial_artifact_open"_s, byItsTable<AiCommercialArtifactOpenBlock>},
        {u"commercial_core_route"_s, byItsTable<AiCommercialCoreRouteBlock>},
        {u"calculation_card"_s, calculationBlock},
    };
    const QString type = textOf(json, u"type");
    const auto reader = readers.value(type);
    return {textOf(json, u"block_id"), reader ? reader(json) : AiUnsupportedBlock{type}};
}

AiSuggestedPrompt AiSuggestedPrompt::fromJson(const QJsonObject& json)
{
    return {textOf(json, u"id"), textOf(json, u"label"), textOf(json, u"text")};
}

AiAttentionAction AiAttentionAction::fromJson(const QJsonObject& json)
{
    return {trimmedOrNull(json, u"route")};
}

AiAttentionItem AiAttentionItem::fromJson(const QJsonObject& json)
{
    // An item without its dates is no item of the service: it would be shown as current for ever.
    for (const auto key : {"created_at"_L1, "updated_at"_L1, "observed_at"_L1})
        readContractTime(json.value(key), ContractPlace().member(key));
    return {.orderNumber = trimmedOrNull(json, u"order_number"),
        .customerName = trimmedOrNull(json, u"customer_name"),
        .title = textOf(json, u"title"),
        .summary = textOf(json, u"summary"),
        .recommendedAction = recordOf<AiAttentionAction>(json.value("recommended_action"_L1))};
}

AiOrderSummaryItem AiOrderSummaryItem::fromJson(const QJsonObject& json)
{
    const auto count = parseLooseInt(json.value("items_count"_L1));
    return {.id = textOf(json, u"id"),
        .orderNumber = textOf(json, u"order_number"),
        .customerName = trimmedOrNull(json, u"customer_name"),
        .statusLabel = textOf(json, u"status_label"),
        .itemsCount = count ? std::optional(wholeNumber(double(*count))) : std::nullopt,
        .route = textOf(json, u"route")};
}

AiEvidenceRow AiEvidenceRow::fromJson(const QJsonObject& json)
{
    return {textOf(json, u"label"), json.value("value"_L1)};
}
