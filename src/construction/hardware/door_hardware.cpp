/*
 * Reads and writes the hardware components chosen for a door, sorts them into presentation slots
 * and matches ids against catalog entries. Reading is lenient: keys may be in camel case or snake
 * case, and missing values get defaults. Writing uses camel case only, so a stored block takes on
 * that one form once it is saved again. doorHardwareSlot also has a say in writing, as it decides
 * which components store a hinge placement.
 */
#include "construction/hardware/door_hardware.h"

#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

constexpr double usualPairSpacingMm = 400;

} // namespace

// Anything but "upper_pair", even a value that is no object, reads as symmetric without a spacing.
// A spacing that is missing, zero or negative becomes 400.
HingePlacement HingePlacement::fromJson(const QJsonValue& value)
{
    const QJsonObject json = value.toObject();
    if (textOf(valueOf(json, u"pattern", u"placement_pattern")).trimmed().toLower() != "upper_pair"_L1)
        return {};
    const double spacingMm = parseNumeric(valueOf(json, u"pairSpacingMm", u"pair_spacing_mm")).value_or(0);
    return {DoorHingePlacementPattern::upperPair, spacingMm > 0 ? spacingMm : usualPairSpacingMm};
}

// The spacing is left out for a symmetric placement, and fromJson would ignore it there anyway.
QJsonObject HingePlacement::toJson() const
{
    if (pattern == DoorHingePlacementPattern::symmetric)
        return {{u"pattern"_s, "symmetric"_L1}};
    return {{u"pairSpacingMm"_s, pairSpacingMm.value_or(usualPairSpacingMm)}, {u"pattern"_s, "upper_pair"_L1}};
}

// The quantity becomes 1 only when none could be read, whereas a backset that cannot be read stays
// unset.
DoorHardwareComponent DoorHardwareComponent::fromJson(const QJsonObject& json)
{
    return {
        .componentId = textOf(valueOf(json, u"componentId", u"component_id")),
        .componentGroup = textOf(valueOf(json, u"componentGroup", u"component_group")),
        .componentKind = textOf(valueOf(json, u"componentKind", u"component_kind")),
        .name = textOr(json.value(u"name"), u"Комплектующая двери"_s),
        .article = textOf(json, u"article"),
        .manufacturer = trimmedTextOf(json, u"manufacturer"),
        .supplierName = textOf(valueOf(json, u"supplierName", u"supplier_name")).trimmed(),
        .quantityPerDoor = parseNumeric(valueOf(json, u"quantityPerDoor", u"quantity_per_door")).value_or(1),
        .unit = textOr(json.value(u"unit"), u"шт"_s),
        .backsetMm = parseNumeric(valueOf(json, u"backsetMm", u"backset_mm")),
        .notes = trimmedTextOf(json, u"notes"),
        .hingePlacement = HingePlacement::fromJson(valueOf(json, u"hingePlacement", u"hinge_placement")),
    };
}

QJsonObject DoorHardwareComponent::toJson() const
{
    QJsonObject json{
        {u"article"_s, article},
        {u"name"_s, name},
        {u"quantityPerDoor"_s, quantityPerDoor},
        {u"unit"_s, unit},
    };
    insertIfSet(json, u"componentId", componentId);
    insertIfSet(json, u"componentGroup", componentGroup);
    insertIfSet(json, u"componentKind", componentKind);
    insertIfSet(json, u"manufacturer", manufacturer);
    insertIfSet(json, u"supplierName", supplierName);
    insertIfSet(json, u"backsetMm", backsetMm);
    insertIfSet(json, u"notes", notes);
    // Other components lose their placement here and read back as symmetric.
    if (doorHardwareSlot(componentGroup, componentKind) == DoorHardwarePresentationSlot::hinge)
        json.insert(u"hingePlacement", hingePlacement.toJson());
    return json;
}

QList<DoorHardwareComponent> parseDoorHardwareComponents(const QJsonValue& value)
{
    // An object without "components" gives an undefined value, which toArray() turns into an empty
    // list.
    const QJsonValue list = value.isObject() ? value[u"components"] : value;
    return recordsOf<DoorHardwareComponent>(list.toArray());
}

QJsonObject doorHardwareSelectionToJson(const QList<DoorHardwareComponent>& components)
{
    return {
        {u"components"_s, listToJson(components)},
        {u"schemaVersion"_s, 2},
        {u"selectionMode"_s, "manual"_L1},
    };
}

// The order of the checks matters. Handles and hinges go by group alone; a closer is also known by
// its kind, whatever other group it has. Only the group "lock" is split further: with
// "cylinder_key_key" it gives `cylinder`, with an unknown kind `lock`. A lock kind without that
// group ends up as `custom`.
DoorHardwarePresentationSlot doorHardwareSlot(QStringView group, QStringView kind)
{
    using enum DoorHardwarePresentationSlot;
    const QString groupCode = group.trimmed().toString().toLower();
    const QString kindCode = kind.trimmed().toString().toLower();
    if (groupCode == "handle"_L1)
        return handle;
    if (groupCode == "hinge"_L1)
        return hinge;
    if (groupCode == "closer"_L1 || kindCode == "door_closer"_L1 || kindCode == "other_closer"_L1)
        return closer;
    if (groupCode != "lock"_L1)
        return custom;
    const bool isCylinder =
        kindCode == "cylinder_key_key"_L1 || kindCode == "cylinder_key_thumbturn"_L1 || kindCode == "other_cylinder"_L1;
    return isCylinder ? cylinder : lock;
}

// The entry's own ids come first, then those it replaced. Blank ids are dropped, but the others
// keep their surrounding spaces, and isKnownDoorComponent compares them exactly.
QStringList doorComponentIds(const QJsonObject& entry)
{
    QStringList ids{textOf(entry, u"id"), textOf(entry, u"component_id")};
    for (const QJsonValue& id : listOf(entry, u"legacy_component_ids"))
        ids.append(textOf(id));
    ids.removeIf([](const QString& id) { return id.trimmed().isEmpty(); });
    ids.removeDuplicates();
    return ids;
}

bool isKnownDoorComponent(const QJsonObject& entry, const QString& id)
{
    return !id.isEmpty() && doorComponentIds(entry).contains(id);
}
