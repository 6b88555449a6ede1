#include "assistant/contracts/chat_response.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

namespace {

// Whatever is no block is left out.
QList<AiMessageBlock> readBlocks(const QJsonValue& value, const ContractPlace&)
{
    QList<AiMessageBlock> blocks;
    for (const QJsonObject& block : objectsOf(value.toArray()))
        blocks.append(parseAiMessageBlock(block));
    return blocks;
}

using ChatOrigin = decltype(AiChatResponse::origin);

ChatOrigin readChatOrigin(const QJsonValue& value, const ContractPlace& place)
{
    if (value.isNull())
        return {};
    const QJsonObject json = readContractObject(value, place);
    const QJsonValue kind = json.value("kind"_L1);
    if (kind.isNull() || kind.isUndefined())
        return {};
    if (kind == "product_draft"_L1)
        return readContract<AiArtifactOrigin>(json, place);
    return readContract<AiCommercialArtifactContext>(json, place);
}

bool isOriginOf(const AiChatResponse& answer)
{
    if (const auto* context = std::get_if<AiCommercialArtifactContext>(&answer.origin))
        return context->conversationId == answer.conversationId;
    const auto* origin = std::get_if<AiArtifactOrigin>(&answer.origin);
    return !origin || !origin->state || origin->state->conversationId == answer.conversationId;
}

} // namespace

template <> QList<Field<AiChatResponse>> Contract<AiChatResponse>::fields()
{
    using R = AiChatResponse;
    return {
        version({1, 2, 3}, &R::contractVersion),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("message_id"_L1, &R::messageId),
        field("created_at"_L1, &R::createdAt),
        checkedOnly<R, QJsonValue>("provider_status"_L1),
        field("blocks"_L1, &R::blocks, readBlocks),
        checkedOnly<R, QJsonValue>("provenance"_L1),
        since(2, field("origin"_L1, &R::origin, readChatOrigin)),
    };
}

// Each version routes in its own way: a block of another one would start work that the server did not mean.
template <> bool Contract<AiChatResponse>::isConsistent(const AiChatResponse& answer)
{
    const bool isOfItsVersion = answer.contractVersion == 1 ? !answer.first<AiWorkspaceRouteBlock>()
        : answer.contractVersion == 2                       ? !answer.first<AiWorkspaceRequestBlock>()
                                                            : true;
    const bool hasOffers = answer.first<AiCommercialArtifactOpenBlock>() || answer.first<AiCommercialCoreRouteBlock>();
    return isOfItsVersion && (answer.contractVersion == 3 || !hasOffers) && isOriginOf(answer);
}
