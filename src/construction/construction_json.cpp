#include "construction/construction.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

ConfigApplicability readApplicability(const QJsonValue& value)
{
    return strictText(value) == "not_applicable"_L1 ? ConfigApplicability::notApplicable
                                                    : ConfigApplicability::applicable;
}

SectionNode readRoot(const QJsonObject& json)
{
    const QJsonValue value = json.value(u"rootSection");
    if (!value.isObject())
        throw FormatError(u"В конструкции нет деления на части"_s);
    SectionNode root = SectionNode::fromJson(value.toObject());
    // Older clients marked only the whole construction as a door.
    if (json.value(u"productMode") == "office_door"_L1 && !containsOfficeDoorLeaf(root))
        markOfficeDoorLeaves(root);
    return root;
}

QMap<QString, GlassSnapshot> readFillingOverrides(const QJsonObject& json)
{
    QMap<QString, GlassSnapshot> fillings;
    for (auto entry = json.begin(); entry != json.end(); ++entry)
        if (entry->isObject())
            fillings.insert(entry.key(), GlassSnapshot::fromJson(entry->toObject()));
    return fillings;
}

QJsonObject fillingOverridesToJson(const QMap<QString, GlassSnapshot>& fillings)
{
    QJsonObject json;
    for (auto filling = fillings.begin(); filling != fillings.end(); ++filling)
        json.insert(filling.key(), filling->toJson());
    return json;
}

void insertHardware(QJsonObject& json, const Construction& construction, bool includeDefaultHardwareSelection)
{
    if (isDoorConstruction(construction)) {
        json.insert(u"productMode", "office_door"_L1);
        if (construction.doorThreshold.mode != DoorThresholdMode::frame)
            json.insert(u"doorThreshold", construction.doorThreshold.toJson());
        if (!construction.doorHardwareComponents.isEmpty())
            json.insert(u"doorHardwareSelection", doorHardwareSelectionToJson(construction.doorHardwareComponents));
        return;
    }
    const bool takesHardware =
        hasOpeningLeaf(construction) && construction.hardwareApplicability == ConfigApplicability::applicable;
    if (takesHardware && (construction.hardwareSelection || includeDefaultHardwareSelection))
        json.insert(u"hardwareSelection", construction.hardwareSelection.value_or(HardwareSelection()).toJson());
}

void insertProfile(QJsonObject& json, const Construction& construction)
{
    if (!construction.profileSnapshot)
        return;
    json.insert(u"profileSnapshot", construction.profileSnapshot->toJson());
    insertIfSet(json, u"profileSystemId", construction.profileSnapshot->id);
    if (const QJsonObject ids = selectedElementIdsOf(construction); !ids.isEmpty())
        json.insert(u"selectedElementIds", ids);
}

} // namespace

Construction Construction::fromJson(const QJsonObject& json)
{
    const double height = requiredNumber(json, u"height");
    const OuterShape shape = OuterShape::fromJson(objectOf(json, u"outerShape"));
    return initConstruction({
        .width = requiredNumber(json, u"width"),
        .height = shape.kind == OuterShapeKind::trapezoid ? trapezoidMaxHeight(shape, height) : height,
        .frameWidth = requiredNumber(json, u"frameWidth"),
        .sashWidth = requiredNumber(json, u"sashWidth"),
        .mullionWidth = requiredNumber(json, u"mullionWidth"),
        .lamination = laminationColorNamed(json.value(u"lamination").toString()),
        .laminationType = laminationTypeNamed(json.value(u"laminationType").toString()),
        .profileFinish = recordOf<ProfileFinish>(json.value(u"profileFinish")),
        .glassApplicability = readApplicability(json.value(u"glassApplicability")),
        .hardwareApplicability = readApplicability(json.value(u"hardwareApplicability")),
        .hardwareSelection = recordOf<HardwareSelection>(json.value(u"hardwareSelection")),
        .doorHardwareComponents = parseDoorHardwareComponents(json.value(u"doorHardwareSelection")),
        .outerShape = shape,
        .doorThreshold = DoorThreshold::fromJson(objectOf(json, u"doorThreshold")),
        .glassSnapshot = recordOf<GlassSnapshot>(json.value(u"glassSnapshot")),
        .fillingOverrides = readFillingOverrides(objectOf(json, u"fillingOverrides")),
        .profileSnapshot = recordOf<ProfileSnapshot>(json.value(u"profileSnapshot")),
        .additionalProfiles = AdditionalProfiles::fromJson(objectOf(json, u"additionalProfileAttachments")),
        .decorativeBars = objectOf(json, u"decorativeBars"),
        .rootSection = readRoot(json),
    });
}

QJsonObject Construction::toJson(bool includeDefaultHardwareSelection) const
{
    const bool isTrapezoid = outerShape.kind == OuterShapeKind::trapezoid;
    const double storedHeight = isTrapezoid ? trapezoidMaxHeight(outerShape, height) : height;
    QJsonObject json{
        {u"frameWidth"_s, frameWidth},
        {u"height"_s, storedHeight},
        {u"lamination"_s, nameOf(lamination)},
        {u"laminationType"_s, nameOf(laminationType)},
        {u"mullionWidth"_s, mullionWidth},
        {u"rootSection"_s, rootSection.toJson()},
        {u"sashWidth"_s, sashWidth},
        {u"width"_s, width},
    };
    if (profileFinish && profileFinish->finishType != ProfileFinishType::baseWhite)
        json.insert(u"profileFinish", profileFinish->toJson());
    if (glassApplicability == ConfigApplicability::notApplicable)
        json.insert(u"glassApplicability", "not_applicable"_L1);
    if (hardwareApplicability == ConfigApplicability::notApplicable)
        json.insert(u"hardwareApplicability", "not_applicable"_L1);
    insertHardware(json, *this, includeDefaultHardwareSelection);
    if (!isPlainRectShape(outerShape))
        json.insert(u"outerShape", outerShape.toJson(storedHeight));
    insertIfSet(json, u"glassSnapshot", glassSnapshot);
    if (!fillingOverrides.isEmpty())
        json.insert(u"fillingOverrides", fillingOverridesToJson(fillingOverrides));
    insertProfile(json, *this);
    if (!additionalProfiles.items.isEmpty())
        json.insert(u"additionalProfileAttachments", additionalProfiles.toJson());
    if (!decorativeBars.isEmpty())
        json.insert(u"decorativeBars", decorativeBars);
    return json;
}
