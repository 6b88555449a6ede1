/*
 * Turns the pane layout of a construction into a flat list of sashes with rebate sizes and
 * weights, and checks such sizes against the limits of a hardware system. demoSashes goes leaf by
 * leaf, so sashes of one leaf stand next to each other, and callers build on that. sashRefusal
 * needs no construction, just numbers, and answers with an empty string when the size fits.
 */
#include "construction/geometry/pane_layout.h"
#include "demo/checks/checks.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The greatest rebate sizes, width (klg) before height (kly). The second pair is for tilt, the
// first for any other opening.
struct SystemLimits {
    int klgMm;
    int klyMm;
    int tiltKlgMm;
    int tiltKlyMm;
};

SystemLimits limitsOf(const QString& systemCode)
{
    static const QHash<QString, SystemLimits> limits{
        {u"accado-v1"_s, {1650, 2400, 2400, 1400}},
        {u"maco-multi-matic-v1"_s, {1650, 2400, 2400, 1300}},
        {u"roto-nx-pvc-v1"_s, {1600, 2400, 2400, 1200}},
        {u"futuruss-v1"_s, {1300, 2350, 2000, 1200}},
        {u"winkhaus-activpilot-concept-v1"_s, {1400, 2400, 2000, 1300}},
    };
    // An unknown system is not refused but held to the same limits as accado-v1.
    return limits.value(systemCode, {1650, 2400, 2400, 1400});
}

QString openingCode(OpeningType type)
{
    switch (type) {
    case OpeningType::turn:
        return u"turn"_s;
    case OpeningType::tilt:
        return u"tilt"_s;
    case OpeningType::fixed:
        return u"fixed"_s;
    case OpeningType::turnTilt:
    case OpeningType::shtulp: // of its two sashes the one that leads
        return u"turn_tilt"_s;
    case OpeningType::unknown:
        break;
    }
    return {};
}

// The panes stand between the gaps of a formula; a millimetre of glass weighs 2.5 kg a square metre.
double fillingWeight(const std::optional<GlassSnapshot>& filling)
{
    if (!filling)
        return 0;
    // The result is in kilograms per square metre. A filling that is not a glass unit gets a flat
    // 12.
    if (filling->fillingTypeSystemCode != "glass_unit"_L1)
        return 12;
    int glassMm = 0;
    const QStringList parts = filling->formula.split(u'-');
    // Even places are panes, and the first digit is the thickness: 4-16-4 gives 4 + 4 = 8 mm, so
    // 20 kg.
    for (qsizetype i = 0; i < parts.size(); i += 2)
        glassMm += parts[i].left(1).toInt();
    // The floor of 8 mm also covers a formula in which no digits are found.
    return 2.5 * std::max(glassMm, 8);
}

double weightOf(const Construction& construction, int klgMm, int klyMm)
{
    const double profileKgPerMetre = 3.2;
    // Area and perimeter are weighed apart: 1000 by 1400 mm at 20 kg gives 28 for the glass and
    // 4.8 m * 3.2 = 15.36 for the profile, so 43.
    return std::round((klgMm / 1000.0) * (klyMm / 1000.0) * fillingWeight(construction.glassSnapshot)
        + 2 * (klgMm + klyMm) / 1000.0 * profileKgPerMetre);
}

} // namespace

QList<DemoSash> demoSashes(const Construction& construction)
{
    QList<DemoSash> sashes;
    // The returned reference points into the list and holds until the next add, so the caller must
    // fill in the rest before that. Sizes that the margins turn negative become 0.
    const auto add = [&](int leafIndex, const QString& opening, const QRectF& rebate) -> DemoSash& {
        const int klgMm = std::max(0, int(std::round(rebate.width())));
        const int klyMm = std::max(0, int(std::round(rebate.height())));
        sashes.append({.index = int(sashes.size()),
            .leafIndex = leafIndex,
            .opening = opening,
            .klgMm = klgMm,
            .klyMm = klyMm,
            .weightKg = weightOf(construction, klgMm, klyMm)});
        return sashes.last();
    };
    const QMarginsF rebate(rebateMm, rebateMm, rebateMm, rebateMm);
    const PaneLayout layout = layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction), 1));
    for (int leafIndex = 0; leafIndex < layout.leaves.size(); ++leafIndex) {
        const LeafArea& leaf = layout.leaves[leafIndex];
        if (leaf.sashes.isEmpty())
            add(leafIndex, u"fixed"_s, leaf.rect.adjusted(-20, -20, 20, 20)); // as large as if it opened
        for (const SashArea& area : leaf.sashes) {
            DemoSash& sash = add(leafIndex, openingCode(area.openingType), area.outer.marginsRemoved(rebate));
            sash.sizeMm = area.outer.size();
            sash.isPassive = area.isPassive;
            // Under a shaped frame only the leaves that reach its top count as slanted.
            sash.isSlanted = !isPlainRectShape(construction.outerShape) && leaf.onFrame.top;
        }
    }
    return sashes;
}

QString sashRefusal(const QString& systemCode, const QString& opening, int klgMm, int klyMm)
{
    constexpr int leastMm = 290;
    const SystemLimits limits = limitsOf(systemCode);
    const bool isTilt = opening == "tilt"_L1;
    const int mostKlg = isTilt ? limits.tiltKlgMm : limits.klgMm;
    const int mostKly = isTilt ? limits.tiltKlyMm : limits.klyMm;
    // The first excess ends the check, so a sash too wide and too high is told about its width. A
    // size equal to the limit fits.
    if (klgMm > mostKlg)
        return u"Ширина по фальцу %1 мм больше допустимых %2 мм"_s.arg(klgMm).arg(mostKlg);
    if (klyMm > mostKly)
        return u"Высота по фальцу %1 мм больше допустимых %2 мм"_s.arg(klyMm).arg(mostKly);
    // The smaller side decides: 290 passes, 289 does not. Sizes cut to 0 end up here.
    if (std::min(klgMm, klyMm) < leastMm)
        return u"Створка меньше %1 мм по фальцу"_s.arg(leastMm);
    return {};
}
