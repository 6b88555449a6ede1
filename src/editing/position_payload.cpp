#include "editing/position_payload.h"

#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"

std::optional<QJsonObject> editorSavePayload(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    const QString systemId = profileSystemIdOf(construction);
    const auto& elements = facts.production.elements;
    const bool hasFailed = !elements.isLoading && !elements.error.isEmpty();
    if (!systemId.isEmpty() && !facts.production.hasElementsOf(systemId) && !hasFailed)
        return std::nullopt;
    return positionBody(facts.draft.activeModule().item, construction);
}

std::optional<QJsonObject> hardwarePreviewPayload(const PositionFacts& facts)
{
    std::optional<QJsonObject> payload = editorSavePayload(facts);
    if (payload)
        payload->insert(u"quantity", 1);
    return payload;
}
