#include "construction/profiles/profile_element.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<ProfileSystemElementRole> elementRoles[] = {
    {ProfileSystemElementRole::frame, "frame"_L1},
    {ProfileSystemElementRole::sash, "sash"_L1},
    {ProfileSystemElementRole::stulp, "stulp"_L1},
    {ProfileSystemElementRole::mullion, "mullion"_L1},
    {ProfileSystemElementRole::glazingBead, "glazing_bead"_L1},
    {ProfileSystemElementRole::reinforcement, "reinforcement"_L1},
    {ProfileSystemElementRole::component, "component"_L1},
    {ProfileSystemElementRole::additional, "additional"_L1},
};
static_assert(isComplete(elementRoles));

QString requiredText(const QJsonObject& json, QStringView key)
{
    if (!json.value(key).isString())
        throw FormatError(u"В элементе профильной системы нет «%1»"_s.arg(key));
    return json.value(key).toString();
}

std::optional<int> readWholeNumber(const QJsonValue& value)
{
    const auto number = parseLooseInt(value);
    return number ? std::optional(wholeNumber(double(*number))) : std::nullopt;
}

QList<int> readThicknessList(const QJsonValue& value)
{
    std::set<int> thicknesses;
    for (const QJsonValue& entry : value.toArray())
        if (const auto thickness = readWholeNumber(entry); thickness && *thickness > 0)
            thicknesses.insert(*thickness);
    return {thicknesses.begin(), thicknesses.end()};
}

QStringList readElementIds(const QJsonValue& value)
{
    QStringList ids;
    for (const QJsonValue& id : strictList(value))
        ids.append(textOf(id));
    return ids;
}

} // namespace

QLatin1StringView nameOf(ProfileSystemElementRole role)
{
    return codeOf(elementRoles, role);
}

ProfileSystemElementRole parseElementRole(QStringView name)
{
    return memberOf(elementRoles, name).value_or(ProfileSystemElementRole::frame);
}

ProfileCatalogElement parseProfileCatalogElement(const QJsonObject& json)
{
    const auto text = [&json](QStringView key) { return strictText(json.value(key)); };
    const auto whole = [&json](QStringView key) { return readWholeNumber(json.value(key)); };
    const auto number = [&json](QStringView key) { return parseNumeric(json.value(key)); };
    const auto flag = [&json](QStringView key, bool fallback) { return strictBool(json.value(key), fallback); };

    ProfileCatalogElement element{
        .id = requiredText(json, u"id"),
        .systemId = requiredText(json, u"system_id"),
        .role = parseElementRole(text(u"role")),
        .name = text(u"name"),
        .article = text(u"article"),
        .metalThicknessMm = number(u"metal_thickness_mm"),
        .mountingDepthMm = whole(u"mounting_depth_mm"),
        .widthMm = whole(u"width_mm"),
        .profileVisibleMm = whole(u"profile_visible_mm"),
        .glazingBeadMm = whole(u"glazing_bead_mm"),
        .glassUnitThicknessMm = readWholeNumber(valueOf(json, u"glass_unit_thickness_mm", u"glassUnitThicknessMm")),
        .glassUnitThicknessesMm =
            readThicknessList(valueOf(json, u"glass_unit_thicknesses_mm", u"glassUnitThicknessesMm")),
        .overlapMm = whole(u"overlap_mm"),
        .additionalType = text(u"additional_type"),
        .reinforcementElementIds = readElementIds(json.value(u"reinforcement_element_ids")),
        .defaultReinforcementElementId = textOf(json, u"default_reinforcement_element_id"),
        .pricePerMeter = number(u"price_per_meter"),
        .pricePerMeterColored = number(u"price_per_meter_colored"),
        .isActive = flag(u"is_active", true),
        .isEnabledForProduction = flag(u"is_enabled_for_production", true),
        .isDefault = flag(u"is_default", false),
        .sortOrder = whole(u"sort_order").value_or(100),
        .drawingFileName = text(u"drawing_file_name"),
        .drawingRef = text(u"drawing_ref"),
        .drawingVersion = text(u"drawing_version"),
        .drawingDataUrl = text(u"drawing_data_url"),
        .notes = text(u"notes"),
    };
    if (element.glassUnitThicknessesMm.isEmpty() && element.glassUnitThicknessMm)
        element.glassUnitThicknessesMm = {*element.glassUnitThicknessMm};
    if (const QJsonValue role = json.value(u"applies_to_role"); !role.isNull() && !role.isUndefined())
        element.appliesToRole = parseElementRole(strictText(role));
    return element;
}
