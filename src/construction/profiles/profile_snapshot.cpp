#include "construction/profiles/profile_snapshot.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<ProfileElementUsage> usages[] = {
    {ProfileElementUsage::windowSash, "window_sash"_L1},
    {ProfileElementUsage::doorSashInward, "door_sash_inward"_L1},
    {ProfileElementUsage::doorSashOutward, "door_sash_outward"_L1},
};
static_assert(isComplete(usages));

QMap<int, ProfileElementSnapshot> readBeadsByThickness(const QJsonObject& json)
{
    QMap<int, ProfileElementSnapshot> beads;
    for (auto entry = json.begin(); entry != json.end(); ++entry) {
        bool isWhole = false;
        const int thicknessMm = entry.key().toInt(&isWhole);
        if (isWhole && entry->isObject())
            beads.insert(thicknessMm, ProfileElementSnapshot::fromJson(entry->toObject()));
    }
    return beads;
}

QJsonObject beadsToJson(const QMap<int, ProfileElementSnapshot>& beads)
{
    QJsonObject json;
    for (auto bead = beads.begin(); bead != beads.end(); ++bead)
        json.insert(QString::number(bead.key()), bead->toJson());
    return json;
}

QString readStrikeGeometryCode(const QJsonObject& json, const QJsonObject& geometry)
{
    const QString code = strictText(valueOf(json, u"profileStrikeGeometryCode", u"profile_strike_geometry_code"));
    return code.isEmpty() ? textOf(valueOf(geometry, u"geometryCode", u"profileStrikeGeometryCode")) : code;
}

QJsonObject readDrawing(const QJsonValue& value)
{
    if (!value.isObject() && !value.isNull() && !value.isUndefined())
        throw FormatError(u"Размеры для чертежа записаны неверно"_s);
    return value.toObject();
}

} // namespace

ProfileElementSnapshot ProfileElementSnapshot::fromJson(const QJsonObject& json)
{
    const auto number = [&json](QStringView key, QStringView twin) { return parseNumeric(valueOf(json, key, twin)); };
    ProfileElementSnapshot element{
        .id = strictText(json.value(u"id")),
        .role = strictText(json.value(u"role"), u"frame"_s),
        .name = strictText(json.value(u"name"), u"Элемент профиля"_s),
        .article = strictText(json.value(u"article")),
        .widthMm = number(u"widthMm", u"width_mm"),
        .profileVisibleMm = number(u"profileVisibleMm", u"profile_visible_mm"),
        .glazingBeadMm = number(u"glazingBeadMm", u"glazing_bead_mm"),
        .glassUnitThicknessMm = number(u"glassUnitThicknessMm", u"glass_unit_thickness_mm"),
        .glassUnitThicknessesMm =
            parseGlassThicknessList(valueOf(json, u"glassUnitThicknessesMm", u"glass_unit_thicknesses_mm")),
        .overlapMm = number(u"overlapMm", u"overlap_mm"),
        .pricePerMeter = number(u"pricePerMeter", u"price_per_meter"),
        .pricePerMeterColored = number(u"pricePerMeterColored", u"price_per_meter_colored"),
        .notes = strictText(json.value(u"notes")),
    };
    const double only = element.glassUnitThicknessMm.value_or(0);
    if (element.glassUnitThicknessesMm.isEmpty() && only > 0)
        element.glassUnitThicknessesMm = {wholeNumber(std::round(only))};
    return element;
}

QJsonObject ProfileElementSnapshot::toJson() const
{
    QJsonObject json{
        {u"article"_s, textOrNull(article)},
        {u"glassUnitThicknessMm"_s, numberOrNull(glassUnitThicknessMm)},
        {u"glazingBeadMm"_s, numberOrNull(glazingBeadMm)},
        {u"id"_s, textOrNull(id)},
        {u"name"_s, name},
        {u"notes"_s, textOrNull(notes)},
        {u"overlapMm"_s, numberOrNull(overlapMm)},
        {u"pricePerMeter"_s, numberOrNull(pricePerMeter)},
        {u"pricePerMeterColored"_s, numberOrNull(pricePerMeterColored)},
        {u"profileVisibleMm"_s, numberOrNull(profileVisibleMm)},
        {u"role"_s, role},
        {u"widthMm"_s, numberOrNull(widthMm)},
    };
    if (!glassUnitThicknessesMm.isEmpty())
        json.insert(u"glassUnitThicknessesMm", listToJson(glassUnitThicknessesMm));
    return json;
}

ProfileSnapshot ProfileSnapshot::fromJson(const QJsonObject& json)
{
    const auto text = [&json](QStringView key, const QString& fallback = {}) {
        return strictText(json.value(key), fallback);
    };
    const auto number = [&json](QStringView key) { return strictNumber(json.value(key)); };
    const auto element = [&json](QStringView key) { return recordOf<ProfileElementSnapshot>(json.value(key)); };
    const QJsonObject geometry = valueOf(json, u"profileStrikeGeometry", u"profile_strike_geometry").toObject();
    return {
        .id = text(u"id"),
        .label = text(u"label", u"Профильная система"_s),
        .systemType = text(u"systemType") == "door"_L1 ? ProfileSystemType::door : ProfileSystemType::window,
        .frameArticle = text(u"frameArticle"),
        .sashArticle = text(u"sashArticle"),
        .stulpArticle = text(u"stulpArticle"),
        .mullionArticle = text(u"mullionArticle"),
        .profileStrikeGeometryCode = readStrikeGeometryCode(json, geometry),
        .profileStrikeGeometry = geometry,
        .hardwareGrooveAxisMm = strictNumber(valueOf(json, u"hardwareGrooveAxisMm", u"hardware_groove_axis_mm")),
        .profileHardwareCouplingKey =
            textOf(valueOf(json, u"profileHardwareCouplingKey", u"profile_hardware_coupling_key")),
        .frameWidthMm = number(u"frameWidthMm"),
        .sashWidthMm = number(u"sashWidthMm"),
        .stulpWidthMm = number(u"stulpWidthMm"),
        .mullionWidthMm = number(u"mullionWidthMm"),
        .frameElement = element(u"frameElement"),
        .sashElement = element(u"sashElement"),
        .stulpElement = element(u"stulpElement"),
        .mullionElement = element(u"mullionElement"),
        .glazingBeadElement = element(u"glazingBeadElement"),
        .glazingBeadElementsByThickness = readBeadsByThickness(
            valueOf(json, u"glazingBeadElementsByThickness", u"glazing_bead_elements_by_thickness").toObject()),
        .frameReinforcementElement = element(u"frameReinforcementElement"),
        .sashReinforcementElement = element(u"sashReinforcementElement"),
        .mullionReinforcementElement = element(u"mullionReinforcementElement"),
        .drawing = ProfileDrawingMetrics::fromJson(readDrawing(json.value(u"drawing"))),
    };
}

QJsonObject ProfileSnapshot::toJson() const
{
    QJsonObject json{
        {u"drawing"_s, drawing.toJson()},
        {u"frameArticle"_s, textOrNull(frameArticle)},
        {u"frameWidthMm"_s, numberOrNull(frameWidthMm)},
        {u"id"_s, textOrNull(id)},
        {u"label"_s, label},
        {u"mullionArticle"_s, textOrNull(mullionArticle)},
        {u"mullionWidthMm"_s, numberOrNull(mullionWidthMm)},
        {u"sashArticle"_s, textOrNull(sashArticle)},
        {u"sashWidthMm"_s, numberOrNull(sashWidthMm)},
        {u"stulpArticle"_s, textOrNull(stulpArticle)},
        {u"stulpWidthMm"_s, numberOrNull(stulpWidthMm)},
        {u"systemType"_s, systemType == ProfileSystemType::door ? "door"_L1 : "window"_L1},
    };
    insertIfSet(json, u"profileStrikeGeometryCode", profileStrikeGeometryCode);
    if (!profileStrikeGeometry.isEmpty())
        json.insert(u"profileStrikeGeometry", profileStrikeGeometry);
    if (hardwareGrooveAxisMm) // the server takes whole millimetres only
        json.insert(u"hardwareGrooveAxisMm", wholeNumber(std::round(*hardwareGrooveAxisMm)));
    insertIfSet(json, u"profileHardwareCouplingKey", profileHardwareCouplingKey);
    insertIfSet(json, u"frameElement", frameElement);
    insertIfSet(json, u"sashElement", sashElement);
    insertIfSet(json, u"stulpElement", stulpElement);
    insertIfSet(json, u"mullionElement", mullionElement);
    if (glazingBeadElementsByThickness.isEmpty()) // an older position has one for all, and nothing else tells of it
        insertIfSet(json, u"glazingBeadElement", glazingBeadElement);
    else
        json.insert(u"glazingBeadElementsByThickness", beadsToJson(glazingBeadElementsByThickness));
    insertIfSet(json, u"frameReinforcementElement", frameReinforcementElement);
    insertIfSet(json, u"sashReinforcementElement", sashReinforcementElement);
    insertIfSet(json, u"mullionReinforcementElement", mullionReinforcementElement);
    return json;
}

std::optional<ProfileElementUsage> profileElementUsage(const QString& role, const QString& name, const QString& notes)
{
    static const QRegularExpression tag(u"\\[PROFILE_USAGE:([a-z_]+)\\]"_s);
    if (const auto found = tag.match(notes); found.hasMatch())
        if (const auto usage = memberOf(usages, found.capturedView(1)))
            return usage;

    const QString words = (name + u' ' + notes).toLower();
    const bool isSash = role == "sash"_L1;
    const bool isDoorLeaf = words.contains(u"дверная створка"_s);
    if ((isSash && words.contains(u"наружное открывание"_s)))
        return ProfileElementUsage::doorSashOutward;
    if ((isSash && words.contains(u"внутреннее открывание"_s)))
        return ProfileElementUsage::doorSashInward;
    if (isDoorLeaf && words.contains(u"наруж"_s))
        return ProfileElementUsage::doorSashOutward;
    if (isDoorLeaf && words.contains(u"внутрен"_s))
        return ProfileElementUsage::doorSashInward;
    return std::nullopt;
}

bool isDoorSashElement(const ProfileElementSnapshot& element)
{
    if (element.role != "sash"_L1)
        return false;
    const auto usage = profileElementUsage(element.role, element.name, element.notes);
    return usage == ProfileElementUsage::doorSashInward || usage == ProfileElementUsage::doorSashOutward;
}

bool isOutwardDoorSashElement(const ProfileElementSnapshot& element)
{
    return element.role == "sash"_L1
        && profileElementUsage(element.role, element.name, element.notes) == ProfileElementUsage::doorSashOutward;
}

QList<int> parseGlassThicknessList(const QJsonValue& value)
{
    QList<int> thicknesses;
    for (const QJsonValue& entry : value.toArray()) {
        const double thickness = parseNumeric(entry).value_or(0);
        if (thickness > 0 && thickness == std::floor(thickness))
            thicknesses.append(wholeNumber(thickness));
    }
    std::ranges::sort(thicknesses);
    const auto repeated = std::ranges::unique(thicknesses);
    thicknesses.erase(repeated.begin(), repeated.end());
    return thicknesses;
}

QString glassThicknessText(const QList<int>& thicknessesMm)
{
    if (thicknessesMm.isEmpty())
        return u"—"_s;
    const auto isGap = [](int one, int next) { return next != one + 1; };
    if (thicknessesMm.size() > 1 && std::ranges::adjacent_find(thicknessesMm, isGap) == thicknessesMm.end())
        return u"%1–%2"_s.arg(thicknessesMm.first()).arg(thicknessesMm.last());
    QStringList texts;
    for (const int thickness : thicknessesMm)
        texts.append(QString::number(thickness));
    return texts.join(u", "_s);
}
