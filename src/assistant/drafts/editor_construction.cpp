#include "assistant/drafts/editor_construction.h"

#include "construction/hardware/hardware_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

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
    const QString hardwareId = draft.hardwareSystem ? draft.hardwareSystem->id : QString();
    Construction construction = prepareEditorConstruction(Construction::fromJson(draft.preview.value().windowConfig),
        productionHardwareSystemCode(catalogs, hardwareId), draft.intent.hardwareMicrovent.value_or(false));
    if (!construction.profileSnapshot && draft.profileSystem)
        construction.profileSnapshot = ProfileSnapshot{.id = draft.profileSystem->id};
    if (!construction.glassSnapshot && draft.glassType
        && construction.glassApplicability == ConfigApplicability::applicable)
        construction.glassSnapshot = GlassSnapshot{.id = draft.glassType->id};
    return construction;
}
