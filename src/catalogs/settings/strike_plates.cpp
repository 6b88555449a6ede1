#include "catalogs/settings/strike_plates.h"

#include "core/codes.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

using Status = ProductionProfileStrikeHardwareStatus;

constexpr Code<Status> strikeStatuses[] = {
    {Status::configurable, "configurable"_L1},
    {Status::automatic, "automatic"_L1},
    {Status::geometryMissing, "geometry_missing"_L1},
    {Status::catalogMissing, "catalog_missing"_L1},
};
static_assert(isComplete(strikeStatuses, Status::unknown));

// Half of the variants would look like all of them: a list with anything else in it is refused.
QList<QJsonObject> strikeObjects(const QJsonObject& json, QStringView key)
{
    return strictObjects(strictList(json.value(key)));
}

ProfileStrikeSetting readStrikeSetting(const QJsonObject& json)
{
    ProfileStrikeSetting setting{.key = textOf(json, u"key"),
        .label = textOf(json, u"label"),
        .selectedChoiceCode = textOf(json, u"selected_choice_code"),
        .notes = textOf(json, u"notes")};
    for (const QJsonObject& choice : strikeObjects(json, u"choices"))
        setting.choices.append({textOf(choice, u"code"), textOf(choice, u"label")});
    return setting;
}

} // namespace

ProfileStrikePlateSettings readProfileStrikePlateSettings(const QJsonObject& json)
{
    ProfileStrikePlateSettings plates;
    for (const QJsonObject& system : strikeObjects(json, u"hardware_systems")) {
        plates.hardwareSystems.append({.hardwareSystemId = textOf(system, u"hardware_system_id"),
            .brand = trimmedTextOf(system, u"brand"),
            .series = trimmedTextOf(system, u"series"),
            .status = memberOf(strikeStatuses, textOf(system, u"status")).value_or(Status::unknown),
            .message = trimmedTextOf(system, u"message")});
        for (const QJsonObject& setting : strikeObjects(system, u"settings"))
            plates.hardwareSystems.last().settings.append(readStrikeSetting(setting));
    }
    return plates;
}

QString ProfileStrikeHardwareSystem::name() const
{
    if (brand.isEmpty() || series.isEmpty())
        return brand + series;
    return brand.compare(series, Qt::CaseInsensitive) == 0 ? brand : brand + u' ' + series;
}

QString strikeSelectionKey(const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting)
{
    return system.hardwareSystemId + u"::"_s + setting.key;
}

bool requiresStrikeChoice(const ProfileStrikeSetting& setting)
{
    return setting.choices.size() > 1 || (setting.choices.size() == 1 && setting.selectedChoiceCode.isEmpty());
}

bool strikeHardwareNeedsData(const ProfileStrikeHardwareSystem& system)
{
    return system.status != Status::configurable && system.status != Status::automatic;
}
