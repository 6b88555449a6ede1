/*
 * Makes the parts the samples are built from: panes and sashes, divisions of them, fillings,
 * profiles and hardware. fixedPane(), sash() and the like return bare nodes; columns() and rows()
 * join them through split(), which passes the joined node to initSectionNode, and window() passes
 * the whole to initConstruction. officeDoor() starts from a window and swaps in a door profile and
 * hardware.
 */
#include "samples/sample_parts.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace {

// The cuts are positions across the whole, in rising order and one fewer than the parts: {0.333,
// 0.667} for three. The id joins those of the parts, also when nested: A beside columns of B and C
// gives BC inside and ABC outside.
SectionNode split(SplitDirection direction, const QList<double>& cuts, std::vector<SectionNode> parts)
{
    QString id;
    // The ids are read before the parts are moved out below.
    for (const SectionNode& part : parts)
        id += part.paneId;
    return initSectionNode(
        {.paneId = id, .splitDirection = direction, .splitRatios = cuts, .children = std::move(parts)});
}

ProfileElementSnapshot element(
    const QString& role, const QString& name, const QString& article, double widthMm, const QString& notes = {})
{
    return {.id = u"element-"_s + article,
        .role = role,
        .name = name,
        .article = article,
        .widthMm = widthMm,
        .notes = notes};
}

ProfileElementSnapshot glazingBead(int thicknessMm)
{
    ProfileElementSnapshot bead =
        element(u"glazing_bead"_s, u"Штапик %1 мм"_s.arg(thicknessMm), u"B-%1"_s.arg(thicknessMm), 20);
    bead.glassUnitThicknessMm = thicknessMm;
    bead.glassUnitThicknessesMm = {thicknessMm};
    return bead;
}

ProfileSnapshot windowProfile()
{
    // The frame, sash and mullion articles stand twice, here and in their elements, and both must
    // agree. The bead map is keyed by filling thickness: 32 fits the double glazing, 24 the
    // sandwich panel.
    return {
        .id = u"system-70"_s,
        .label = u"Профиль 70 мм"_s,
        .frameArticle = u"F-70"_s,
        .sashArticle = u"S-77"_s,
        .mullionArticle = u"M-84"_s,
        .frameElement = element(u"frame"_s, u"Рама 70 мм"_s, u"F-70"_s, 65),
        .sashElement = element(u"sash"_s, u"Створка 77 мм"_s, u"S-77"_s, 77),
        .stulpElement = element(u"stulp"_s, u"Штульп"_s, u"T-64"_s, 64),
        .mullionElement = element(u"mullion"_s, u"Импост 84 мм"_s, u"M-84"_s, 84),
        .glazingBeadElementsByThickness = {{24, glazingBead(24)}, {32, glazingBead(32)}, {40, glazingBead(40)}},
    };
}

ProfileSnapshot doorProfile(bool opensOutward)
{
    // A door shares the window's frame, mullion and beads; the system type, the sash and one
    // drawing size differ. The sash article is set before the element because the element is made
    // from it.
    ProfileSnapshot profile = windowProfile();
    profile.systemType = ProfileSystemType::door;
    profile.sashArticle = opensOutward ? u"D-106"_s : u"D-105"_s;
    profile.sashElement = element(u"sash"_s, u"Дверная створка"_s, profile.sashArticle, 105,
        opensOutward ? u"[PROFILE_USAGE:door_sash_outward]"_s : u"[PROFILE_USAGE:door_sash_inward]"_s);
    profile.drawing.sashTotalMm = 98;
    return profile;
}

QJsonObject barAxis(QLatin1StringView orientation, double offsetMm)
{
    return {{u"orientation"_s, orientation}, {u"offsetMm"_s, offsetMm}};
}

} // namespace

SectionNode fixedPane(const QString& id)
{
    return {.paneId = id};
}

SectionNode sash(const QString& id, OpeningType type, const QString& handleSide)
{
    return {.paneId = id, .openingType = type, .handleSide = handleSide};
}

// A pair is one node without children; the ratio divides its two leaves.
SectionNode shtulpPair(const QString& id, const QString& leadingSide, double ratio)
{
    return {.paneId = id, .openingType = OpeningType::shtulp, .shtulpRatio = ratio, .shtulpLeadingSide = leadingSide};
}

SectionNode doorLeaf(const QString& id, const QString& handleSide)
{
    SectionNode leaf = sash(id, OpeningType::turn, handleSide);
    leaf.profileUsage = SectionProfileUsage::officeDoor;
    return leaf;
}

SectionNode columns(const QList<double>& cuts, std::vector<SectionNode> parts)
{
    return split(SplitDirection::vertical, cuts, std::move(parts));
}

SectionNode rows(const QList<double>& cuts, std::vector<SectionNode> parts)
{
    return split(SplitDirection::horizontal, cuts, std::move(parts));
}

GlassSnapshot doubleGlazing()
{
    // The thickness is the sum of the formula: 4 + 10 + 4 + 10 + 4 = 32.
    return {.id = u"glass-32"_s,
        .label = u"4М1-10-4М1-10-4И (32 мм)"_s,
        .formula = u"4М1-10-4М1-10-4И"_s,
        .thicknessMm = 32,
        .featureTags = {u"Энергосберегающий"_s}};
}

GlassSnapshot discontinuedGlazing()
{
    return {.id = u"glass-of-last-year"_s,
        .label = u"4М1-12-4М1 (20 мм)"_s,
        .formula = u"4М1-12-4М1"_s,
        .thicknessMm = 20,
        .featureTags = {u"Обычный"_s}};
}

// A panel is held in the same type as glass, so it can stand in a construction's fillingOverrides;
// it has filling type fields in place of a formula.
GlassSnapshot sandwichPanel()
{
    return {.id = u"panel-24"_s,
        .label = u"Сэндвич-панель (24 мм) · белый"_s,
        .thicknessMm = 24,
        .fillingTypeId = u"panel"_s,
        .fillingTypeName = u"Сэндвич-панель"_s,
        .fillingTypeSystemCode = u"sandwich_panel"_s,
        .fillingColorMode = u"white"_s};
}

Construction window(double width, double height, const SectionNode& root)
{
    return initConstruction({.width = width,
        .height = height,
        .glassSnapshot = doubleGlazing(),
        .profileSnapshot = windowProfile(),
        .rootSection = root});
}

Construction officeDoor(double width, double height, const SectionNode& root, bool opensOutward)
{
    Construction door = window(width, height, root);
    door.profileSnapshot = doorProfile(opensOutward);
    // The order matters: samples replace the handle as entry 0 and reach the hinge as entry 1, so
    // new components belong at the end.
    door.doorHardwareComponents = {
        doorComponent(u"handle"_s, u"office_pull_handle"_s, u"Ручка-скоба 300 мм"_s),
        doorComponent(u"hinge"_s, u"surface_hinge"_s, u"Петля дверная"_s, 3),
        doorComponent(u"closer"_s, u"door_closer"_s, u"Доводчик 60–80 кг"_s),
        doorComponent(u"lock"_s, u"latch_lock"_s, u"Замок с защёлкой, 35 мм"_s),
        doorComponent(u"lock"_s, u"cylinder_key_thumbturn"_s, u"Вставка ключ-барашек"_s),
    };
    return door;
}

AdditionalProfileItem extender(AdditionalProfileSide side, int sequence, double widthMm)
{
    // The id, article and name are made from the width alone: 60 gives extender-60 and X-60, and
    // two extenders of 40 mm on different sides share an id.
    return {.side = side,
        .sequence = sequence,
        .elementId = u"extender-%1"_s.arg(widthMm),
        .articleSnapshot = u"X-%1"_s.arg(widthMm),
        .nameSnapshot = u"Расширитель %1 мм"_s.arg(widthMm),
        .widthMmSnapshot = widthMm};
}

DoorHardwareComponent doorComponent(const QString& group, const QString& kind, const QString& name, double quantity)
{
    return {
        .componentId = kind, .componentGroup = group, .componentKind = kind, .name = name, .quantityPerDoor = quantity};
}

QJsonObject barsOfPane(
    double widthMm, double heightMm, const QList<double>& verticals, const QList<double>& horizontals)
{
    // Vertical bars come first, then horizontal ones. An empty list adds none, and offsets are
    // taken as given, without comparing them with the pane's size.
    QJsonArray axes;
    for (const double offset : verticals)
        axes.append(barAxis("vertical"_L1, offset));
    for (const double offset : horizontals)
        axes.append(barAxis("horizontal"_L1, offset));
    return {{u"widthMm"_s, widthMm}, {u"heightMm"_s, heightMm}, {u"axes"_s, axes}};
}
