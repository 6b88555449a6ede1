#include "catalogs/settings/settings_writes.h"

#include "catalog_data/production_elements.h"
#include "catalog_data/production_settings.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/settings/setting_values.h"
#include "core/whole_body.h"

using namespace Qt::StringLiterals;

namespace {

// What the production has of its own for this system; nothing when none of it was changed. No allowance: it is
// inherited.
QJsonObject bodyOfSystem(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    QJsonObject expected{{u"notes"_s, {}}}, entry = settings.entry;
    bool isAnyChanged = false;
    for (const ProfileSetting setting : {stockLength, reinforcementStockLength, weldAllowance, mullionAllowance}) {
        const QString& key = keyOf(setting).word;
        const bool isLength = setting == stockLength || setting == reinforcementStockLength;
        expected.insert(key, QJsonValue());
        if (isLength)
            entry.insert(key, parseInteger(settingText(settings, setting)).value_or(0));
        else if (isSettingChanged(settings, setting))
            entry.insert(key, numberOrNull(settingNumber(settings, setting)));
        const bool isOnlyShown = isLength && !stockLengthOf(settings.entry[key], 0); // the usual one, not stored yet
        isAnyChanged |= isOnlyShown || isSettingChanged(settings, setting);
    }
    return isAnyChanged ? wholeBody(expected, entry) : QJsonObject();
}

QString writtenText(const ProfileSettings& settings, ProfileSetting setting)
{
    return setting == ProfileSetting::bendingRadius ? textOf(settingNumber(settings, setting).value_or(0))
                                                    : settingText(settings, setting).trimmed().replace(u',', u'.');
}

// The rules that the profile system has of its own, all of them, with what was changed. None that it inherits becomes
// its own; nothing when none was changed.
QJsonArray overridesOf(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    QJsonArray rows;
    bool isAnyChanged = false;
    for (const ProfileSetting setting : {glazingGap, systemMinAngle, mullionMinAngle, sashMinAngle, validationMode,
             hardwareWarning, archFabrication, archReinforcement, bendingRadius}) {
        const QString& key = keyOf(setting).word;
        const bool isChanged = isSettingChanged(settings, setting);
        const QString value = isChanged ? writtenText(settings, setting) : settingValueOf(settings.overrides, key, {});
        if (!value.isEmpty())
            rows.append(QJsonObject{{u"setting_key"_s, key}, {u"value"_s, value}});
        isAnyChanged |= isChanged;
    }
    return isAnyChanged ? rows : QJsonArray();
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
    ProfileSettingsWrites writes{.system = bodyOfSystem(settings),
        .strikePlateSelections = strikePlateSelections(settings),
        .overrides = overridesOf(settings),
        .elements = changedElements(settings),
        .links = changedLinks(settings)};
    constexpr auto mullions = ProfileSetting::horizontalMullions;
    if (isSettingChanged(settings, mullions) && isVekaSoftline(objectOf(settings.entry, u"profile_system")))
        writes.production.append(
            QJsonObject{{u"key"_s, keyOf(mullions).word}, {u"value"_s, settingText(settings, mullions)}});
    return writes;
}

Task<QString> writeProfileSettings(
    ApiClient& api, QString productionId, QString profileSystemId, ProfileSettingsWrites writes)
{
    const auto underWay = api.announceWrite(); // between two of them as well
    QString warning;
    if (!writes.system.isEmpty())
        co_await putProductionProfileSystem(api, productionId, profileSystemId, writes.system);
    if (!writes.strikePlateSelections.isEmpty())
        co_await putProfileStrikePlates(api, productionId, profileSystemId, writes.strikePlateSelections);
    if (!writes.overrides.isEmpty())
        co_await putProfileSettingOverrides(api, profileSystemId, writes.overrides);
    if (!writes.production.isEmpty())
        warning = co_await putProductionSettingUpdates(api, writes.production);
    for (const auto& [id, body] : std::as_const(writes.elements))
        co_await putProductionProfileElement(api, productionId, id, body);
    for (const auto& [id, body] : std::as_const(writes.links))
        co_await putProductionProfileElementLink(api, productionId, id, body);
    co_return warning;
}
