#include "editing/position_payload.h"

#include "construction/position_body.h"

bool isSettled(const PositionFacts& facts)
{
    return !facts.awaited.isOnItsWay && !facts.awaited.isLacking;
}

std::optional<QJsonObject> editorSavePayload(const PositionFacts& facts)
{
    if (!isSettled(facts))
        return std::nullopt;
    return positionBody(facts.draft.activeModule().item, facts.construction());
}

std::optional<QJsonObject> hardwarePreviewPayload(const PositionFacts& facts)
{
    std::optional<QJsonObject> payload = editorSavePayload(facts);
    if (payload)
        payload->insert(u"quantity", 1);
    return payload;
}
