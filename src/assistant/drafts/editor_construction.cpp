#include "assistant/drafts/editor_construction.h"

#include "construction/hardware/hardware_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

QString idOf(const std::optional<AiCatalogMatch>& match)
{
    return match ? match->id : QString();
}

// The constructor knows the rest of them from the catalogs.
Construction withNamedChoices(Construction construction, const QString& profileSystemId, const QString& glassTypeId)
{
    if (!construction.profileSnapshot && !profileSystemId.isEmpty())
        construction.profileSnapshot = ProfileSnapshot{.id = profileSystemId};
    if (!construction.glassSnapshot && !glassTypeId.isEmpty()
        && construction.glassApplicability == ConfigApplicability::applicable)
        construction.glassSnapshot = GlassSnapshot{.id = glassTypeId};
    return construction;
}

} // namespace

QJsonObject findProductionHardwareSystem(const ConstructorCatalogs& catalogs, const QString& systemId)
{
    if (systemId.isEmpty())
        return {};
    for (const QJsonObject& entry : catalogs.hardwareSystems) {
        const QJsonObject system = unwrapHardwareSystem(entry);
        const bool isOffered = boolOf(entry, u"is_enabled", true) && boolOf(system, u"is_active", true)
            && textOf(system, u"application_scope") == "window"_L1 && textOf(system, u"catalog_role") == "base"_L1;
        const QString id = textOf(system, u"id");
        if (isOffered && (id.isEmpty() ? textOf(entry, u"hardware_system_id") : id) == systemId)
            return entry;
    }
    return {};
}

QString productionHardwareSystemCode(const ConstructorCatalogs& catalogs, const QString& systemId)
{
    return trimmedTextOf(unwrapHardwareSystem(findProductionHardwareSystem(catalogs, systemId)), u"system_code");
}

Construction prepareEditorConstruction(Construction construction, const QString& systemCode, bool isMicrovent)
{
    if (!construction.hardwareSelection && !systemCode.isEmpty()
        && construction.hardwareApplicability == ConfigApplicability::applicable)
        construction.hardwareSelection = HardwareSelection{.systemCode = systemCode, .microvent = isMicrovent};
    return construction;
}

Construction editorConstructionOf(const AiProductDraft& draft, const ConstructorCatalogs& catalogs)
{
    Construction construction = prepareEditorConstruction(Construction::fromJson(draft.preview.value().windowConfig),
        productionHardwareSystemCode(catalogs, idOf(draft.hardwareSystem)),
        draft.intent.hardwareMicrovent.value_or(false));
    return withNamedChoices(std::move(construction), idOf(draft.profileSystem), idOf(draft.glassType));
}

Construction editorConstructionOf(const AiWorkspaceConfiguration& confirmed)
{
    return withNamedChoices(Construction::fromJson(confirmed.configuration),
        confirmed.profileSystemId.value_or(QString()), confirmed.glassTypeId.value_or(QString()));
}
