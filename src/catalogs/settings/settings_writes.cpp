#include "catalogs/settings/settings_writes.h"

#include "catalog_data/production_elements.h"
#include "catalog_data/production_settings.h"
#include "catalog_data/profile_systems.h"

using namespace Qt::StringLiterals;

namespace {

// The settings that each profile system has of its own.
QJsonArray overridesOf(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    QJsonArray rows;
    const auto add = [&rows](ProfileSetting setting, const QString& value) {
        rows.append(QJsonObject{{u"setting_key"_s, keyOf(setting).word}, {u"value"_s, value}});
    };
    for (const ProfileSetting setting : {glazingGap, systemMinAngle, mullionMinAngle, sashMinAngle, validationMode,
             hardwareWarning, archFabrication, archReinforcement})
        add(setting, settingText(settings, setting).trimmed().replace(u',', u'.'));
    add(bendingRadius, textOf(settingNumber(settings, bendingRadius).value_or(0)));
    return rows;
}

QJsonArray strikePlateSelections(const ProfileSettings& settings)
{
    QJsonArray selections;
    for (const ProfileStrikeHardwareSystem& system : settings.strikePlates.value.hardwareSystems)
        for (const ProfileStrikeSetting& setting : system.settings) {
            const QString code = strikeChoice(settings, system, setting), key = strikeSelectionKey(system, setting);
            const bool isUncertain = settings.mayBeStored && settings.changes.strikeChoices.contains(key);
            if (requiresStrikeChoice(setting) && !code.isEmpty() && (isUncertain || code != setting.selectedChoiceCode))
                selections.append(QJsonObject{{u"hardware_system_id"_s, system.hardwareSystemId},
                    {u"setting_key"_s, setting.key}, {u"choice_code"_s, code}});
        }
    return selections;
}

ProfileSettingsWrites::Changed changedElements(const ProfileSettings& settings)
{
    ProfileSettingsWrites::Changed changed;
    for (const ProductionElement& stored : settings.elements) {
        ProductionElement element = asSet(settings, stored);
        element.isDefault = element.isDefault && element.isEnabled;
        const bool isUncertain = settings.mayBeStored && settings.changes.elements.contains(stored.id);
        if (element == stored && !isUncertain)
            continue;
        QJsonObject body = element.kept;
        body.insert("is_enabled"_L1, element.isEnabled);
        body.insert("is_default"_L1, element.isDefault);
        changed.append({element.id, body});
    }
    return changed;
}

bool isSameLink(const ProductionLink& one, const ProductionLink& other)
{
    return one.isEnabled == other.isEnabled && one.isDefault == other.isDefault
        && sameQuantity(one.quantity, other.quantity) && one.unit.trimmed() == other.unit.trimmed()
        && one.notes.trimmed() == other.notes.trimmed();
}

// What equals the catalog's value is sent as nothing, so that it follows the catalog.
QJsonObject linkBody(const ProductionLink& link)
{
    const auto own = [](const QString& typed, const QString& catalog) {
        return typed.trimmed() == catalog ? QJsonValue() : textOrNull(typed.trimmed());
    };
    const bool hasOwnQuantity = link.isEnabled && !sameQuantity(link.quantity, link.catalogQuantity);
    return {{u"is_enabled"_s, link.isEnabled}, {u"is_default"_s, link.isDefault},
        {u"quantity"_s, hasOwnQuantity ? numberOrNull(linkQuantity(link.quantity)) : QJsonValue()},
        {u"unit"_s, link.isEnabled ? own(link.unit, link.catalogUnit) : QJsonValue()},
        {u"notes"_s, own(link.notes, link.catalogNotes)}};
}

ProfileSettingsWrites::Changed changedLinks(const ProfileSettings& settings)
{
    ProfileSettingsWrites::Changed changed;
    for (const ProductionLink& stored : settings.links) {
        ProductionLink link = asSet(settings, stored);
        link.isDefault = link.isDefault && link.isEnabled;
        const bool isUncertain = settings.mayBeStored && settings.changes.links.contains(stored.id);
        const bool isIdle = link.isEnabled && !isLinkActive(settings, link);
        if (!isIdle && (isUncertain || !isSameLink(link, stored)))
            changed.append({link.id, linkBody(link)});
    }
    return changed;
}

} // namespace

ProfileSettingsWrites writesOf(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    const auto length = [&settings](ProfileSetting setting) { return parseInteger(settingText(settings, setting)); };
    const QJsonValue notes = settings.entry["notes"_L1];
    ProfileSettingsWrites writes{
        .system = {{keyOf(stockLength).word, length(stockLength).value_or(0)},
            {keyOf(reinforcementStockLength).word, length(reinforcementStockLength).value_or(0)},
            {keyOf(weldAllowance).word, numberOrNull(settingNumber(settings, weldAllowance))},
            {keyOf(mullionAllowance).word, numberOrNull(settingNumber(settings, mullionAllowance))},
            {u"notes"_s, notes.isUndefined() ? QJsonValue() : notes}},
        .strikePlateSelections = strikePlateSelections(settings),
        .overrides = overridesOf(settings),
        .elements = changedElements(settings),
        .links = changedLinks(settings)};
    if (isVekaSoftline(objectOf(settings.entry, u"profile_system")))
        writes.production.append(QJsonObject{
            {u"key"_s, keyOf(horizontalMullions).word}, {u"value"_s, settingText(settings, horizontalMullions)}});
    return writes;
}

Task<QString> writeProfileSettings(
    ApiClient& api, QString productionId, QString profileSystemId, ProfileSettingsWrites writes)
{
    const auto underWay = api.announceWrite(); // between two of them as well
    QString warning;
    co_await putProductionProfileSystem(api, productionId, profileSystemId, writes.system);
    if (!writes.strikePlateSelections.isEmpty())
        co_await putProfileStrikePlates(api, productionId, profileSystemId, writes.strikePlateSelections);
    co_await putProfileSettingOverrides(api, profileSystemId, writes.overrides);
    if (!writes.production.isEmpty())
        warning = co_await putProductionSettingUpdates(api, writes.production);
    for (const auto& [id, body] : std::as_const(writes.elements))
        co_await putProductionProfileElement(api, productionId, id, body);
    for (const auto& [id, body] : std::as_const(writes.links))
        co_await putProductionProfileElementLink(api, productionId, id, body);
    co_return warning;
}
