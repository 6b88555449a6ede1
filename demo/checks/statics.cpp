/*
 * Estimates how far each mullion bends under the wind and what share of the allowed deflection
 * that takes. staticsAnalysis first turns away settings and shapes it cannot work with, then
 * windOf makes a pressure, fieldsBeside measures the glass on both sides of a mullion and memberOf
 * compares the stiffness needed with that of the steel. The most loaded mullion sets the status.
 * Lengths are in millimetres and forces in newtons, so moments of inertia come out in mm4.
 */
#include "construction/geometry/pane_layout.h"
#include "demo/checks/checks.h"

#include <cmath>

using namespace Qt::StringLiterals;

// The wind presses on the glass, and the glass on the mullions: each one is a beam on two supports.

namespace {

constexpr double steelMpa = 210'000;
constexpr double aerodynamic = 1.2;
constexpr double reliability = 1.4;

struct Wind {
    double w0Kpa = 0;
    double heightFactor = 1;
    // Kilopascals become pascals here: 0.3 kPa with a height factor of 1 gives 300 * 1.2 * 1.4 =
    // 504 Pa.
    double pascal() const { return w0Kpa * 1000 * heightFactor * aerodynamic * reliability; }
};

// The wind grows with the height, and less so among houses.
Wind windOf(const QJsonObject& settings)
{
    const QString terrain = textOf(settings, u"terrain_category");
    // Any terrain but B and C, unknown included, counts as open ground with a factor of 1.
    // snapshotOf writes unknown as A to match.
    const double ground = terrain == "B"_L1 ? 0.65 : terrain == "C"_L1 ? 0.4 : 1.0;
    // Heights under 10 m count as 10, so the power is 1 and the ground factor alone remains: 5 m
    // in terrain B gives 0.65.
    const double height = std::max(numberOf(settings, u"installation_height_m"), 10.0);
    return {numberOf(settings, u"w0_kpa"), ground * std::pow(height / 10, 0.35)};
}

// Of the steel inside of a mullion.
double momentOfInertia(const Construction& construction)
{
    // A construction without a profile or without reinforcement gets the lower of the two values,
    // as does any other article.
    const auto& steel = construction.profileSnapshot ? construction.profileSnapshot->mullionReinforcementElement
                                                     : std::optional<ProfileElementSnapshot>();
    return steel && steel->article.startsWith("R-M30"_L1) ? 52'000 : 31'000;
}

// How far it is from a mullion to the next ones of its section, or to the section's edges.
std::pair<double, double> fieldsBeside(const MullionBand& mullion, const QList<MullionBand>& all)
{
    // An upright mullion shares out the width of its section, a lying one the height, so the edges
    // come from different sides of the area.
    const bool isUpright = mullion.direction == SplitDirection::vertical;
    double before = isUpright ? mullion.area.left() : mullion.area.top();
    double after = isUpright ? mullion.area.right() : mullion.area.bottom();
    for (const MullionBand& other : all) {
        // Only mullions with the same nodeId limit each other. In a section from 0 to 1800 with
        // mullions at 600 and 1200, the first has fields of 600 and 600. The mullion itself is in
        // the list too, but its equal position changes nothing.
        if (other.nodeId != mullion.nodeId)
            continue;
        if (other.position < mullion.position)
            before = std::max(before, other.position);
        else if (other.position > mullion.position)
            after = std::min(after, other.position);
    }
    return {mullion.position - before, after - mullion.position};
}

QJsonObject memberOf(
    const MullionBand& mullion, std::pair<double, double> fields, int number, double pascal, double actualIx)
{
    const double span = mullion.end - mullion.start;
    const auto [before, after] = fields;
    // Half of each field rests on this mullion, the other half on whatever bounds the field. At
    // 504 Pa and fields of 600 and 600 that is 0.000504 * 600 = 0.3024 N/mm.
    const double load = pascal / 1e6 * (before + after) / 2; // N/mm
    const double allowed = span / 300;
    const double needed = 5 * load * std::pow(span, 4) / (384 * steelMpa * allowed);
    const auto rounded = [](double value) { return std::round(value * 100) / 100; };
    // Deflection falls as the moment of inertia grows, so the allowed one times needed / actual
    // gives the calculated one. 18984 against 31000 is 61.24 percent, or 3.06 mm of 5.
    return {{u"label"_s, u"Импост %1"_s.arg(number)},
        {u"load_scheme"_s, u"Балка на двух опорах, равномерная нагрузка"_s}, {u"span_mm"_s, rounded(span)},
        {u"span_source"_s, u"full_mullion_length"_s}, {u"adjacent_field_width_left_mm"_s, rounded(before)},
        {u"adjacent_field_width_right_mm"_s, rounded(after)}, {u"tributary_width_left_mm"_s, rounded(before / 2)},
        {u"tributary_width_right_mm"_s, rounded(after / 2)}, {u"wind_pressure_pa"_s, rounded(pascal)},
        {u"elastic_modulus_mpa"_s, steelMpa}, {u"actual_ix_mm4"_s, actualIx}, {u"required_ix_mm4"_s, rounded(needed)},
        {u"calculated_deflection_mm"_s, rounded(allowed * needed / actualIx)},
        {u"allowable_deflection_mm"_s, rounded(allowed)}, {u"utilization_percent"_s, rounded(needed / actualIx * 100)},
        {u"deflection_limit_source"_s, u"L/300"_s}};
}

QJsonObject snapshotOf(const QJsonObject& settings, const Wind& wind)
{
    const QString terrain = textOf(settings, u"terrain_category");
    // Settings are copied as entered beside the factors used, so a height of 5 m can stand next to
    // the factor for 10 m.
    const QJsonObject facts{{u"place"_s, objectOf(settings, u"location_snapshot").value("address"_L1)},
        {u"wind_region"_s, settings.value("wind_region"_L1)}, {u"w0_kpa"_s, wind.w0Kpa},
        {u"selection_source"_s, settings.value("wind_region_selection"_L1)}, {u"terrain_category"_s, terrain},
        {u"effective_terrain_category"_s, terrain == "unknown"_L1 ? u"A"_s : terrain},
        {u"installation_height_m"_s, settings.value("installation_height_m"_L1)},
        {u"height_factor_k_z"_s, wind.heightFactor}, {u"aerodynamic_coefficient_c"_s, aerodynamic},
        {u"wind_reliability_factor_gamma_f"_s, reliability}, {u"pressure_pa"_s, wind.pascal()},
        {u"pressure_formula"_s, u"w = w0 · k(z) · c · γf"_s},
        {u"wind_source_document"_s, settings.value("wind_source_document"_L1)},
        {u"wind_source_edition"_s, settings.value("wind_source_edition"_L1)},
        {u"wind_dataset_version"_s, settings.value("wind_dataset_version"_L1)}, {u"resolver_version"_s, u"3"_s}};
    return {{u"wind"_s, facts}, {u"location_snapshot"_s, settings.value("location_snapshot"_L1)},
        {u"methodology"_s,
            QJsonObject{{u"label"_s, u"По каталогу системодателя"_s}, {u"engine_version"_s, u"2.4"_s},
                {u"catalog_method_version"_s, u"2026-1"_s}}}};
}

QJsonObject withoutResult(const QString& status, const QString& message)
{
    return {{u"status"_s, status}, {u"message"_s, message}};
}

} // namespace

QJsonObject staticsAnalysis(const Construction& construction, const QJsonObject& settings)
{
    // The order of these refusals picks the message when several apply: switched off comes first,
    // then the region, then height and terrain, and the shape last.
    if (!isTrue(settings, u"enabled"))
        return withoutResult(u"disabled"_s, {});
    if (textOf(settings, u"wind_region").isEmpty())
        return withoutResult(u"input_required"_s, u"Укажите адрес объекта или выберите ветровой район вручную."_s);
    if (numberOf(settings, u"installation_height_m") <= 0 || textOf(settings, u"terrain_category").isEmpty())
        return withoutResult(u"input_required"_s, u"Укажите высоту установки и тип местности."_s);
    if (!isPlainRectShape(construction.outerShape))
        return withoutResult(u"unsupported"_s, u"Для непрямоугольных конструкций статика не рассчитывается."_s);

    const Wind wind = windOf(settings);
    const PaneLayout layout = layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction), 1));
    QJsonArray members;
    // With no mullions this stays 0, and the answer is a pass with its own message.
    double most = 0;
    for (const MullionBand& mullion : layout.mullions) {
        const QJsonObject member = memberOf(mullion, fieldsBeside(mullion, layout.mullions), int(members.size()) + 1,
            wind.pascal(), momentOfInertia(construction));
        // Read back from the member, so the status rests on the same rounded percentage that is
        // shown.
        most = std::max(most, numberOf(member, u"utilization_percent"));
        members.append(member);
    }
    // Both limits are exclusive: exactly 100 is near the limit, exactly 85 passes. A failure is
    // also near, so the status must ask about it first, and the recommendation appears in both
    // cases.
    const bool fails = most > 100;
    const bool isNear = most > 85;
    return {{u"status"_s,
                fails        ? u"advisory_fail"_s
                    : isNear ? u"advisory_near_limit"_s
                             : u"advisory_pass"_s},
        {u"message"_s,
            members.isEmpty() ? u"В конструкции нет импостов."_s
                              : u"Импосты использованы на %1%"_s.arg(std::round(most))},
        {u"methodology_label"_s, u"По каталогу системодателя"_s}, {u"engine_version"_s, u"2.4"_s},
        {u"members"_s, members}, {u"calculation_snapshot"_s, snapshotOf(settings, wind)},
        {u"recommendations"_s,
            isNear ? QJsonArray{u"Выберите импост с армированием 3 мм или уменьшите пролёт."_s} : QJsonArray()},
        {u"assumptions"_s, QJsonArray{u"Импост опирается на раму без промежуточных креплений."_s}},
        {u"reason_codes"_s, fails ? QJsonArray{u"statics_deflection_exceeded"_s} : QJsonArray()}};
}
