/*
 * Turns a fixed table of profile systems into the JSON objects the catalogs work with. Each call
 * of demoProfileSystems builds a fresh list from the shared static rows, so callers may change
 * their copy. The depth of a row also yields its id, articles, groove axis and strike geometry, so
 * two rows must not share a depth.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

namespace {

// The short rows of the table fill these fields by position, so a new field belongs at the end, or
// their values shift.
struct SystemRow {
    QString brand;
    QString series;
    int depthMm;
    int frameMm; // visible, without the glazing bead
    int sashMm; // visible, with it
    // Puts the system into the main production; servesDoors adds the door production independently
    // of it.
    bool isEnabled = true;
    bool servesDoors = false;
    QString type = u"window"_s;
    bool isActive = true;
    double sealMm = 0; // under strike plates
    QString notes = {};
};

const QList<SystemRow>& systemRows()
{
    static const QList<SystemRow> rows{
        {u"Профиль"_s, u"70 мм"_s, 70, 45, 70, true, true},
        {u"Ладога"_s, u"60"_s, 60, 42, 66},
        {u"Ладога"_s, u"64 Тёплая"_s, 64, 43, 68},
        {u"Онега"_s, u"72"_s, 72, 46, 72},
        {u"Онега"_s, u"76 Дизайн"_s, 76, 44, 70, true, true},
        {u"Байкал"_s, u"82"_s, 82, 48, 74},
        {u"Ладога"_s, u"58 Эконом"_s, 58, 41, 65, false},
        {.brand = u"VEKA"_s,
            .series = u"Softline 74"_s,
            .depthMm = 74,
            .frameMm = 45,
            .sashMm = 71,
            .isEnabled = false,
            .sealMm = 4.5,
            .notes = u"Хлысты под заказ, 10 рабочих дней"_s},
        {.brand = u"Grain"_s,
            .series = u"Престиж 80"_s,
            .depthMm = 80,
            .frameMm = 46,
            .sashMm = 73,
            .isEnabled = false,
            .sealMm = 4},
        {.brand = u"Онега"_s,
            .series = u"Дверная 75"_s,
            .depthMm = 75,
            .frameMm = 60,
            .sashMm = 90,
            .type = u"door"_s,
            .sealMm = 4},
        {.brand = u"Ладога"_s,
            .series = u"50 Классик"_s,
            .depthMm = 50,
            .frameMm = 40,
            .sashMm = 64,
            .isEnabled = false,
            .isActive = false},
    };
    return rows;
}

QJsonObject systemOf(const SystemRow& row)
{
    // Stays empty when both flags are false, as for the 74 mm row.
    QJsonArray productions;
    if (row.isEnabled)
        productions.append(demoMainProduction);
    if (row.servesDoors)
        productions.append(demoDoorProduction);
    // Row 70 becomes system-70 with frame article F-70, a frame width of 45 + 20 = 65 mm and a
    // sash width of 70 + 7 = 77 mm. The groove axis and the geometry code test the same 70 mm
    // limit and have to change together: depth 64 gives 9 and euro-9, depth 70 gives 13 and
    // euro-13. A seal of 0 is sent as null, meaning that no thickness is given.
    return {
        {u"id"_s, u"system-%1"_s.arg(row.depthMm)},
        {u"brand"_s, row.brand},
        {u"series"_s, row.series},
        {u"system_type"_s, row.type},
        {u"production_ids"_s, productions},
        {u"is_active"_s, row.isActive},
        {u"notes"_s, textOrNull(row.notes)},
        {u"is_enabled_for_production"_s, row.isEnabled},
        {u"is_default"_s, row.depthMm == 70},
        {u"frame_article"_s, u"F-%1"_s.arg(row.depthMm)},
        {u"mullion_article"_s, demoArticle(u"M-84"_s, row.depthMm)},
        {u"thickness_mm"_s, row.depthMm},
        {u"frame_width_mm"_s, row.frameMm + 20},
        {u"sash_width_mm"_s, row.sashMm + 7},
        {u"mullion_width_mm"_s, 84},
        {u"hardware_groove_axis_mm"_s, row.depthMm < 70 ? 9 : 13},
        {u"profile_strike_seal_thickness_mm"_s, row.sealMm > 0 ? QJsonValue(row.sealMm) : QJsonValue()},
        {u"profile_strike_geometry_code"_s, row.depthMm < 70 ? u"euro-9"_s : u"euro-13"_s},
        {u"frame_profile_visible_mm"_s, row.frameMm},
        {u"frame_glazing_bead_mm"_s, 20},
        {u"mullion_profile_visible_mm"_s, 45},
        {u"mullion_glazing_bead_mm"_s, 20},
        {u"sash_visible_mm"_s, row.sashMm},
        {u"sash_overlap_mm"_s, 8},
        {u"glazing_gap_mm"_s, 5},
    };
}

} // namespace

QList<QJsonObject> demoProfileSystems()
{
    QList<QJsonObject> systems;
    for (const SystemRow& row : systemRows()) {
        systems.append(systemOf(row));
        // Works on the object already in the list, so it has to follow the append.
        addDemoThresholds(systems.last());
    }
    return systems;
}
