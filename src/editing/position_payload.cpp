#include "editing/position_payload.h"

#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"

bool hasItsProfiles(const PositionFacts& facts)
{
    const QString systemId = profileSystemIdOf(facts.construction());
    const auto& elements = facts.production.elements;
    const bool hasFailed = !elements.isLoading && !elements.error.isEmpty();
    return systemId.isEmpty() || facts.production.hasElementsOf(systemId) || hasFailed;
}

std::optional<QJsonObject> editorSavePayload(const PositionFacts& facts)
{
    if (!hasItsProfiles(facts))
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
