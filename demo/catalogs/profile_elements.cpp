/*
 * Builds the elements of a profile system from fixed tables, with the depth of the system as the
 * only input that changes them. `demoElementsOf` joins the rows of all kinds in a set order, and
 * `elementJson` turns each into a record with its id, article, prices and steels. The order
 * matters: it gives the sort order, and the first row of a role becomes its default.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

namespace {

struct ElementRow {
    QString role;
    QString id; // "element-S-77"
    QString name;
    int widthMm;
    double price; // roubles a metre, white
    // Further members of the record, written over the common ones: the 120 mm mullion switches off
    // `is_enabled_for_production` this way.
    QJsonObject more = {};
};

// The article stands without "element-"; `steelRows` and `elementJson` both put it in front and
// have to agree, or an element would name a steel that does not exist.
struct Steel {
    QString article;
    QString name;
    double thicknessMm;
};

// By what it stiffens; the first one is the usual one.
const QHash<QString, QList<Steel>>& steels()
{
    static const QHash<QString, QList<Steel>> byRole{
        {u"frame"_s, {{u"R-F15"_s, u"Армирование рамы 1,5 мм"_s, 1.5}, {u"R-F20"_s, u"Армирование рамы 2 мм"_s, 2}}},
        {u"sash"_s,
            {{u"R-S15"_s, u"Армирование створки 1,5 мм"_s, 1.5}, {u"R-S20"_s, u"Армирование створки 2 мм"_s, 2}}},
        {u"mullion"_s,
            {{u"R-M15"_s, u"Армирование импоста 1,5 мм"_s, 1.5}, {u"R-M30"_s, u"Армирование импоста 3 мм"_s, 3}}},
    };
    return byRole;
}

// In the rows below this is the width less 20 for frames (65 gives 45) and less 39 for mullions
// (84 gives 45).
QJsonObject besideGlass(int mm) // what is seen of a frame or mullion without its glazing beads
{
    return {{u"glazing_bead_mm"_s, mm}};
}

// Used for sashes, where the visible part is the width less 7: 77 gives 70 and 105 gives 98.
QJsonObject visible(int mm, const QString& notes = {})
{
    return {{u"profile_visible_mm"_s, mm}, {u"overlap_mm"_s, 8}, {u"notes"_s, notes}};
}

QList<ElementRow> mainRows(int depthMm)
{
    // Frames carry the depth in their id from the start, as in "element-F-70" and "element-F-70U",
    // so `elementJson` adds none to them.
    const QString frame = u"element-F-%1"_s.arg(depthMm);
    return {
        {u"frame"_s, frame, u"Рама %1 мм"_s.arg(depthMm), 65, 310, besideGlass(45)},
        {u"frame"_s, frame + u'U', u"Рама усиленная"_s, 74, 365, besideGlass(54)},
        // The supplier delivers it no longer: it can be looked at, but not saved.
        {u"frame"_s, frame + u'R', u"Рама реновации"_s, 92, 420,
            {{u"is_outside_assortment"_s, true}, {u"glazing_bead_mm"_s, 72}}},
        {u"sash"_s, u"element-S-77"_s, u"Створка 77 мм"_s, 77, 335, visible(70)},
        {u"sash"_s, u"element-S-86"_s, u"Створка 86 мм, усиленная"_s, 86, 390, visible(79)},
        {u"sash"_s, u"element-D-105"_s, u"Дверная створка"_s, 105, 560,
            visible(98, u"[PROFILE_USAGE:door_sash_inward]"_s)},
        {u"sash"_s, u"element-D-106"_s, u"Дверная створка"_s, 105, 575,
            visible(98, u"[PROFILE_USAGE:door_sash_outward]"_s)},
        {u"stulp"_s, u"element-T-64"_s, u"Штульп"_s, 64, 290},
        {u"stulp"_s, u"element-T-72"_s, u"Штульп усиленный"_s, 72, 330},
        {u"mullion"_s, u"element-M-84"_s, u"Импост 84 мм"_s, 84, 345, besideGlass(45)},
        {u"mullion"_s, u"element-M-74"_s, u"Импост 74 мм"_s, 74, 320, besideGlass(35)},
        {u"mullion"_s, u"element-M-104"_s, u"Импост 104 мм, усиленный"_s, 104, 430, besideGlass(65)},
        {u"mullion"_s, u"element-M-120"_s, u"Импост 120 мм"_s, 120, 510,
            {{u"glazing_bead_mm"_s, 81}, {u"is_enabled_for_production"_s, false},
                {u"notes"_s, u"[TEMPORARILY_UNAVAILABLE]\nПоставки возобновятся осенью"_s}}},
    };
}

QList<ElementRow> beadRows(int depthMm)
{
    QList<ElementRow> rows;
    // With a depth of 70 mm the limit is 44, so only the bead for 48 is left out; with 60 mm it is
    // 34 and the list ends at 32.
    for (const int thicknessMm : {4, 6, 20, 24, 28, 32, 36, 40, 44, 48})
        if (thicknessMm <= depthMm - 26) // else there is no room for it
            rows.append(
                {u"glazing_bead"_s, u"element-B-%1"_s.arg(thicknessMm), u"Штапик %1 мм"_s.arg(thicknessMm), 20, 70,
                    {{u"glass_unit_thickness_mm"_s, thicknessMm},
                        {u"glass_unit_thicknesses_mm"_s, QJsonArray{thicknessMm}}}});
    return rows;
}

QList<ElementRow> steelRows()
{
    QList<ElementRow> rows;
    // The roles are named one by one because a `QHash` has no dependable order, and the sort order
    // and the default depend on it. A steel of 1.5 mm costs 60 + 1.5 * 40 = 120 a metre.
    for (const QString& role : {u"frame"_s, u"sash"_s, u"mullion"_s})
        for (const Steel& steel : steels().value(role))
            rows.append({u"reinforcement"_s, u"element-"_s + steel.article, steel.name, 35, 60 + steel.thicknessMm * 40,
                {{u"metal_thickness_mm"_s, steel.thicknessMm}, {u"applies_to_role"_s, role}}});
    return rows;
}

// What is ordered beside the profiles; `demoElementLinks` says what goes with what.
QList<ElementRow> componentRows()
{
    return {{u"component"_s, u"element-K-10"_s, u"Соединитель импоста механический"_s, 40, 0},
        {u"component"_s, u"element-K-11"_s, u"Соединитель импоста усиленный"_s, 40, 0},
        {u"component"_s, u"element-K-20"_s, u"Заглушка горизонтального импоста"_s, 40, 0},
        {u"component"_s, u"element-K-21"_s, u"Герметик для импоста"_s, 0, 0},
        {u"component"_s, u"element-K-30"_s, u"Заглушка водоотлива"_s, 30, 0},
        {u"component"_s, u"element-K-31"_s, u"Уплотнитель притвора"_s, 8, 0},
        {u"component"_s, u"element-K-32"_s, u"Крепёжная пластина"_s, 25, 0}};
}

QList<ElementRow> additionalRows()
{
    const auto kind = [](const QString& type) {
        return QJsonObject{{u"additional_type"_s, type}, {u"applies_to_role"_s, u"frame"_s},
            {u"notes"_s, u"[NO_REINFORCEMENT_REQUIRED]"_s}};
    };
    QList<ElementRow> rows;
    // 30 mm costs 90 + 30 * 3 = 180 a metre; the 0 of the widest one becomes null in
    // `elementJson`.
    for (const int widthMm : {30, 40, 60, 100, 120}) // nobody has confirmed the price of the widest one yet
        rows.append({u"additional"_s, u"extender-%1"_s.arg(widthMm), u"Расширитель %1 мм"_s.arg(widthMm), widthMm,
            widthMm == 120 ? 0.0 : 90 + widthMm * 3, kind(u"expander"_s)});
    for (const int gapMm : {20, 60, 70})
        rows.append({u"additional"_s, u"connector-%1"_s.arg(gapMm), u"Соединитель %1 мм"_s.arg(gapMm), gapMm,
            180.0 + gapMm * 4, kind(u"connector"_s)});
    // The angle makes the id and the name, the gap the width and the price: "connector-90" is 84
    // mm wide and costs 240 + 84 * 5 = 660.
    for (const auto& [angle, gapMm] : {std::pair(135, 58), std::pair(90, 84)}) // for bays and corners
        rows.append({u"additional"_s, u"connector-%1"_s.arg(angle), u"Угловой соединитель %1°"_s.arg(angle), gapMm,
            240.0 + gapMm * 5, kind(u"connector"_s)});
    return rows;
}

// "element-S-77" is S-77, "extender-30" is X-30.
QString articleOf(const QString& id)
{
    QString article = id;
    return article.replace("element-"_L1, ""_L1).replace("extender"_L1, "X"_L1).replace("connector"_L1, "C"_L1);
}

QJsonObject elementJson(const QJsonObject& system, const ElementRow& row, int place, bool isDefault)
{
    const int depthMm = system.value("thickness_mm"_L1).toInt();
    const QString id = row.role == "frame"_L1 ? row.id : demoArticle(row.id, depthMm);
    // A price of 0 means that there is none, and null keeps it from being read as free. The
    // coloured price is 1.6 times the white one, so 335 becomes 536, and a missing one stays
    // missing.
    const auto priceOrNull = [](double price) { return price > 0 ? QJsonValue(price) : QJsonValue(); };
    QJsonObject json{{u"id"_s, id}, {u"system_id"_s, system.value("id"_L1)}, {u"role"_s, row.role},
        {u"name"_s, row.name}, {u"article"_s, articleOf(id)}, {u"width_mm"_s, row.widthMm},
        {u"mounting_depth_mm"_s, depthMm}, {u"price_per_meter"_s, priceOrNull(row.price)},
        {u"price_per_meter_colored"_s, priceOrNull(row.price * 1.6)}, {u"is_active"_s, true},
        {u"is_enabled_for_production"_s, true}, {u"is_default"_s, isDefault}, {u"sort_order"_s, place * 10},
        {u"drawing_ref"_s, u"/api/constructor/section-drawings/"_s + id}, {u"drawing_version"_s, u"1"_s}};
    // Comes after the common members so that those of the row replace them.
    for (auto member = row.more.begin(); member != row.more.end(); ++member)
        json.insert(member.key(), *member);
    QJsonArray steelIds;
    // Roles without steels get an empty list here and neither of the two keys. The ids pass
    // through `demoArticle` with the same depth as the steels themselves, so they match.
    for (const Steel& steel : steels().value(row.role))
        steelIds.append(demoArticle(u"element-"_s + steel.article, depthMm));
    if (!steelIds.isEmpty()) {
        json.insert("reinforcement_element_ids"_L1, steelIds);
        json.insert("default_reinforcement_element_id"_L1, steelIds.first());
    }
    return json;
}

} // namespace

// Keeps the ids of systems apart: "element-S-77" stays so at 70 mm and becomes "element-S-77.82"
// at 82. Nothing else of a system enters an id, so systems in one catalog need different depths.
QString demoArticle(const QString& article, int depthMm)
{
    return depthMm == 70 ? article : u"%1.%2"_s.arg(article).arg(depthMm);
}

QList<QJsonObject> demoElementsOf(const QJsonObject& profileSystem)
{
    const int depthMm = profileSystem.value("thickness_mm"_L1).toInt();
    QList<QJsonObject> elements;
    QString role;
    for (const ElementRow& row :
        mainRows(depthMm) + beadRows(depthMm) + steelRows() + additionalRows() + componentRows()) {
        // True when the role differs from that of the row before, as `std::exchange` returns the
        // old one. Rows of one role must therefore stand together, or a role would get two
        // defaults.
        const bool isFirst = std::exchange(role, row.role) != row.role;
        // Beads, additional profiles and components start without a default. Steels share one
        // role, so only the first frame steel is marked; sashes and mullions name their usual
        // steel by id.
        const bool hasDefault =
            row.role != "glazing_bead"_L1 && row.role != "additional"_L1 && row.role != "component"_L1;
        elements.append(elementJson(profileSystem, row, int(elements.size()) + 1, isFirst && hasDefault));
    }
    return elements;
}
