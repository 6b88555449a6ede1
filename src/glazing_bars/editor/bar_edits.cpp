/*
 * Works out edits without keeping any state: a document comes in by value, and a changed one goes
 * back, or the old one with a refusal. Bars are stored by their offset from an edge of their pane,
 * while lines through several panes are compared by their place in the whole target, so the code
 * keeps converting between the two. Wanted places are checked against the limits of pane, light
 * opening and neighbours. Where bars move, go or are replaced, keepDimensions then carries the
 * measurements over.
 */
#include "glazing_bars/editor/bar_edits.h"

#include "core/text.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr double tolerance = 1e-6; // mm
constexpr double unchanged = 0.001; // mm: a bar that moves less has not moved
constexpr int mostBarsInPane = 20; // of one orientation

// Forgives errors of floating point: 29.9999995 still passes for 30.
bool isAtLeast(double distance, double least)
{
    return distance + tolerance >= least;
}

double sizeAlong(const GlazingBarPane& pane, SplitDirection orientation)
{
    return orientation == SplitDirection::vertical ? pane.sizeMm.width() : pane.sizeMm.height();
}

BarEdge edgeFor(const BarScene& scene, SplitDirection orientation)
{
    // Upright bars are counted from the left whatever the scene prefers; its usual edge is for
    // level ones.
    return orientation == SplitDirection::vertical ? BarEdge::left : scene.usualEdge;
}

// Where a bar stands when it is counted from another edge of its pane.
double offsetFrom(const GlazingBarPane& pane, const GlazingBarAxisRecord& axis, BarEdge edge)
{
    // In a pane 1000 high, a level bar 300 from the bottom is 700 from the top. Upright bars keep
    // their offset.
    const bool isTurned = axis.orientation == SplitDirection::horizontal && axis.referenceEdge != edge;
    return isTurned ? pane.sizeMm.height() - axis.offsetMm : axis.offsetMm;
}

struct Wanted { // a place for a bar in a pane
    SplitDirection orientation;
    BarEdge edge;
    double offsetMm;
    QString barId = {}; // that would move there
};

bool fitsLightOpening(const GlazingBarPane& pane, const Wanted& wanted, double barWidth)
{
    // A bar 26 wide needs 14 on either side of its axis. With light from 20 to 980 its axis may
    // stand between 34 and 966.
    const LightSpan light = lightSpanOf(pane, wanted.orientation, wanted.edge);
    const double room = barWidth / 2 + 1; // the whole bar in sight, with a little glass beside it
    return isAtLeast(wanted.offsetMm - light.start, room) && isAtLeast(light.end - wanted.offsetMm, room);
}

// Ignored while several bars move together, since their neighbours still stand at old places; the
// whole set is then checked afterwards.
enum class Spacing { checked, ignored };

// Tests the distance to both edges of the pane, then the light opening, then the other bars of the
// same orientation. The offset has to be counted from wanted.edge; neighbours counted from another
// edge are converted before they are compared.
bool canPlaceAxis(const BarScene& scene, const BarDocument& document, const GlazingBarPane& pane, const Wanted& wanted,
    Spacing spacing = Spacing::checked)
{
    const double margin = edgeMarginMm(scene.bar);
    if (!isAtLeast(wanted.offsetMm, margin) || !isAtLeast(sizeAlong(pane, wanted.orientation) - wanted.offsetMm, margin)
        || !fitsLightOpening(pane, wanted, scene.bar.widthMm))
        return false;
    return spacing == Spacing::ignored
        || std::ranges::all_of(document.axes.value(pane.ref), [&](const GlazingBarAxisRecord& axis) {
               // A bar that moves is no obstacle to itself. A new bar has an empty id here, so it
               // is compared with all bars of its orientation.
               return axis.orientation != wanted.orientation || axis.id == wanted.barId
                   || isAtLeast(
                       std::abs(offsetFrom(pane, axis, wanted.edge) - wanted.offsetMm), axisSpacingMm(scene.bar));
           });
}

// A whole set of bars in a pane.
bool respectLimits(const BarProfile& bar, QList<double> offsets, double size)
{
    // Sorts its own copy, so the offsets may come in any order and comparing neighbours is enough.
    // With a margin of 20, a spacing of 30 and a size of 500, the offsets 20, 50, 480 pass and 20,
    // 49 do not. No bars at all are fine.
    std::ranges::sort(offsets);
    if (offsets.isEmpty())
        return true;
    bool isFine = isAtLeast(offsets.first(), edgeMarginMm(bar)) && isAtLeast(size - offsets.last(), edgeMarginMm(bar));
    for (qsizetype i = 1; i < offsets.size(); ++i)
        isFine = isFine && isAtLeast(offsets[i] - offsets[i - 1], axisSpacingMm(bar));
    return isFine;
}

QString newBarId(const BarDocument& document, const QString& itemId)
{
    // One more than the highest number at the end of an id in any pane: after a-0 and b-4, a new
    // bar of item a becomes a-5. A tail that is no number counts as 0.
    int number = 0;
    for (const QList<GlazingBarAxisRecord>& bars : document.axes)
        for (const GlazingBarAxisRecord& bar : bars)
            number = std::max(number, bar.id.section(u'-', -1).toInt() + 1);
    return itemId + u'-' + QString::number(number);
}

// The id depends on the bars already in the document, so one new bar must be added there before
// the next is made, or both get the same number.
GlazingBarAxisRecord newBar(const BarDocument& document, const GlazingBarPane& pane, const Wanted& wanted, double place)
{
    const bool isUpright = wanted.orientation == SplitDirection::vertical;
    return {.id = newBarId(document, pane.ref.itemId),
        .orientation = wanted.orientation,
        .referenceEdge = wanted.edge,
        .offsetMm = roundTo001Mm(wanted.offsetMm),
        .lengthMm = isUpright ? pane.sizeMm.height() : pane.sizeMm.width(),
        .constructionOffsetMm = roundTo001Mm(place)};
}

// Dimensions stay on the bars that they measure. Where a bar has gone, `replacementOf` may name another one.

using Anchor = GlazingBarMeasurementAnchor;

// On which the dimension is drawn: the server corrects bars by hundredths, and then none stands where it is named.
const GlazingBarAxisRecord* barOf(const BarDocument& document, const Anchor& anchor)
{
    // An exact key wins at once. Otherwise the nearest bar with the anchor's orientation and
    // reference edge is taken, and none if the anchor has no expected offset. The pointer leads
    // into the document and holds only while that is unchanged.
    const auto pane = document.axes.constFind({anchor.itemId, anchor.paneKey});
    if (pane == document.axes.constEnd())
        return nullptr;
    const GlazingBarAxisRecord* nearest = nullptr;
    const auto distance = [&](const GlazingBarAxisRecord& axis) {
        return std::abs(axis.offsetMm - anchor.expectedAxisOffsetMm.value_or(0));
    };
    for (const GlazingBarAxisRecord& axis : *pane) {
        if (axisValueKey(axis) == anchor.axisId)
            return &axis;
        const bool isUpright = axis.orientation == SplitDirection::vertical;
        if (anchor.expectedAxisOffsetMm && anchor.axisReferenceEdge == codeOf(axis.referenceEdge)
            && isUpright == (anchor.axisOrientation == "vertical"_L1)
            && (!nearest || distance(axis) < distance(*nearest)))
            nearest = &axis;
    }
    return nearest;
}

void putOnBar(Anchor& anchor, const GlazingBarAxisRecord& bar, QList<GlazingBarAxisRecord> pane)
{
    // Sorts a copy, to find how many bars of the same orientation come before this one; the first
    // gets 0. Bars of the other orientation are skipped in the count.
    std::ranges::sort(pane, compareGlazingBarAxes);
    int ordinal = 0;
    for (const GlazingBarAxisRecord& other : std::as_const(pane)) {
        if (other.id == bar.id)
            break;
        ordinal += other.orientation == bar.orientation;
    }
    anchor.axisId = axisValueKey(bar);
    anchor.axisReferenceEdge = codeOf(bar.referenceEdge);
    anchor.axisOrdinal = ordinal;
    anchor.expectedAxisOffsetMm = roundTo001Mm(bar.offsetMm);
}

// The same bar, or the one nearest to where it was.
const GlazingBarAxisRecord* successorOf(const GlazingBarAxisRecord& bar, const QList<GlazingBarAxisRecord>& pane)
{
    // Places in the target are compared and not offsets, so it does not matter from which edge
    // either bar is counted. A missing place counts as 0, which is why alignPaneHorizontals fills
    // them in beforehand.
    const GlazingBarAxisRecord* nearest = nullptr;
    const auto distance = [&](const GlazingBarAxisRecord& other) {
        return std::abs(other.constructionOffsetMm.value_or(0) - bar.constructionOffsetMm.value_or(0));
    };
    for (const GlazingBarAxisRecord& other : pane) {
        if (other.id == bar.id)
            return &other;
        if (other.orientation == bar.orientation && (!nearest || distance(other) < distance(*nearest)))
            nearest = &other;
    }
    return nearest;
}

// Moving and deleting use the first: a dimension whose bar is gone goes too. Lining up a pane uses
// the second, as it replaces the level bars by new ones with new ids.
enum class LostBar { takesItsDimensions, leavesThemToTheNearest };

// False: the dimension goes with its bar.
bool followBar(Anchor& anchor, const BarDocument& before, const BarDocument& after, LostBar lost)
{
    // An anchor for which no bar was found before the edit has nothing to follow and stays as it
    // is.
    const GlazingBarAxisRecord* old = barOf(before, anchor);
    if (!old)
        return true;
    // A local list: the successor points into it and must not be used after it.
    const QList<GlazingBarAxisRecord> pane = after.axes.value({anchor.itemId, anchor.paneKey});
    const GlazingBarAxisRecord* now = successorOf(*old, pane);
    // With no bar of that orientation left, the dimension goes in either mode.
    if (!now || (now->id != old->id && lost == LostBar::takesItsDimensions))
        return false;
    if (axisValueKey(*now) != axisValueKey(*old))
        putOnBar(anchor, *now, pane);
    return true;
}

void keepDimensions(const BarDocument& before, BarDocument& after, LostBar lost)
{
    // A dimension stays only if both of its ends do. The loop changes copies, so one whose first
    // end was rewritten before the second failed is simply not kept.
    QList<GlazingBarMeasurement> kept;
    for (GlazingBarMeasurement measurement : std::as_const(after.measurements))
        if (followBar(measurement.firstAnchor, before, after, lost)
            && followBar(measurement.secondAnchor, before, after, lost))
            kept << measurement;
    after.measurements = kept;
}

// The bar as it was before the move, then where it goes: counted in its pane and in the whole
// target.
struct BarMove {
    PlacedBar bar;
    double offsetMm;
    double place;
};

// Writes moves that the caller has already checked; no limits are tested here. If nothing really
// moves, the old document goes back without a refusal.
BarEdit applyAxisMoves(BarDocument document, const QList<BarMove>& moves, Scope scope)
{
    const BarDocument before = document;
    bool hasChanged = false;
    for (const BarMove& move : moves) {
        QList<GlazingBarAxisRecord>& pane = document.axes[move.bar.pane];
        const auto axis = std::ranges::find(pane, move.bar.axis.id, &GlazingBarAxisRecord::id);
        const double offset = roundTo001Mm(move.offsetMm);
        const double place = roundTo001Mm(move.place);
        // A bar without a stored place is compared with the new one, so a missing place alone is
        // no change.
        if (axis == pane.end()
            || (std::abs(axis->offsetMm - offset) < unchanged
                && std::abs(axis->constructionOffsetMm.value_or(place) - place) < unchanged))
            continue;
        axis->offsetMm = offset;
        axis->constructionOffsetMm = place;
        hasChanged = true;
    }
    if (!hasChanged)
        return {before};
    keepDimensions(before, document, LostBar::takesItsDimensions);
    // The flag is only ever added: moving a whole line does not take it away again.
    document.individualEditRequired |= scope == Scope::singlePane;
    return {document};
}

QList<PlacedBar> barsOf(const BarScene& scene, const BarDocument& document)
{
    // The place is worked out from the offset and not read from the record, where it may be
    // missing.
    QList<PlacedBar> bars;
    for (const GlazingBarPane& pane : scene.panes)
        for (const GlazingBarAxisRecord& axis : document.axes.value(pane.ref))
            bars.append(
                {pane.ref, axis, paneToConstructionOffset(pane, axis.orientation, axis.referenceEdge, axis.offsetMm)});
    return bars;
}

} // namespace

std::optional<PlacedBar> barWithId(const BarScene& scene, const BarDocument& document, const QString& id)
{
    for (const PlacedBar& bar : barsOf(scene, document))
        if (bar.axis.id == id)
            return bar;
    return std::nullopt;
}

// The given bar belongs to its own line. Bars at the same height but counted from another edge do
// not, so they stay behind when the line moves.
QList<PlacedBar> linkedLineAxes(const BarScene& scene, const BarDocument& document, const PlacedBar& bar)
{
    // Each offset is rounded in its own pane, and thirds of a window begin between two hundredths.
    constexpr double sameLine = 0.015; // mm
    QList<PlacedBar> line = barsOf(scene, document);
    line.removeIf([&](const PlacedBar& other) {
        return other.axis.orientation != bar.axis.orientation || other.axis.referenceEdge != bar.axis.referenceEdge
            || std::abs(other.place - bar.place) > sameLine;
    });
    return line;
}

BarEdit addBarAt(const BarScene& scene, BarDocument document, const PaneRef& pane, SplitDirection orientation,
    double at, Scope scope)
{
    constexpr double sameBar = 0.5; // mm
    const BarDocument before = document;
    const BarEdge edge = edgeFor(scene, orientation);
    for (const GlazingBarPane& one : scene.panes) {
        // One place in the target becomes a different offset in each pane. Where the bar cannot
        // stand, the pane is passed over without refusing the others.
        const Wanted wanted{orientation, edge, constructionToPaneOffset(one, orientation, edge, at)};
        if ((scope == Scope::singlePane && one.ref != pane) || !canPlaceAxis(scene, before, one, wanted))
            continue;
        QList<GlazingBarAxisRecord> bars = before.axes.value(one.ref);
        bars.removeIf([&](const GlazingBarAxisRecord& axis) { return axis.orientation != orientation; });
        const bool isThere = std::ranges::any_of(bars, [&](const GlazingBarAxisRecord& axis) {
            return std::abs(offsetFrom(one, axis, edge) - wanted.offsetMm) < sameBar;
        });
        // The limits were checked against the old document, but newBar gets the growing one, as
        // the next id is read from there.
        if (!isThere && bars.size() < mostBarsInPane)
            document.axes[one.ref].append(newBar(document, one, wanted, at));
    }
    // Refused only if no pane took the bar; one that did is enough.
    if (document.axes == before.axes)
        return {before,
            u"В этой точке нельзя добавить шпрос. "_s + placementLimitsText(scene.bar)
                + u" Возможно, линия уже существует или достигнут предел."_s};
    document.individualEditRequired = true;
    return {document};
}

BarEdit moveBarAxis(const BarScene& scene, BarDocument document, const QString& barId, double to, Scope scope)
{
    const auto bar = barWithId(scene, document, barId);
    if (!bar)
        return {document, placementLimitsText(scene.bar)};
    // Gives nothing if the bar cannot stand there. Passing the bar's own id lets it move by less
    // than the spacing, which its old place would otherwise forbid.
    const auto moveOf = [&](const PlacedBar& one) -> std::optional<BarMove> {
        const GlazingBarPane& pane = *scene.pane(one.pane);
        const auto& [orientation, edge] = std::pair(one.axis.orientation, one.axis.referenceEdge);
        const double offset = constructionToPaneOffset(pane, orientation, edge, to);
        const bool isPossible = canPlaceAxis(scene, document, pane, {orientation, edge, offset, one.axis.id});
        return isPossible ? std::optional(BarMove{one, offset, to}) : std::nullopt;
    };
    // The bar itself is tried first, so that a place wrong for its own pane gets the short refusal
    // and not the one about linked panes.
    const auto own = moveOf(*bar);
    if (!own)
        return {document, placementLimitsText(scene.bar)};
    if (scope == Scope::singlePane)
        return applyAxisMoves(document, {*own}, scope);
    QList<BarMove> moves;
    // All or nothing: a single pane where the line does not fit refuses the move for the whole
    // line.
    for (const PlacedBar& one : linkedLineAxes(scene, document, *bar)) {
        const auto move = moveOf(one);
        if (!move)
            return {document,
                u"Новая общая линия нарушает границы одного из связанных стеклопакетов. "_s
                    + placementLimitsText(scene.bar)
                    + u" Для редкой локальной правки нажмите правой кнопкой по размеру и выберите «Изменить только в "
                      "этом стеклопакете»."_s};
        moves << *move;
    }
    return applyAxisMoves(document, moves, scope);
}

BarEdit deleteBar(const BarScene& scene, BarDocument document, const QString& barId, Scope scope)
{
    const auto bar = barWithId(scene, document, barId);
    // An unknown id is no refusal: the document goes back as it came.
    if (!bar)
        return {document};
    const BarDocument before = document;
    // The line is gathered once, before the first bar goes, and its bars are then removed by id
    // from their own panes.
    for (const PlacedBar& one : scope == Scope::singlePane ? QList{*bar} : linkedLineAxes(scene, before, *bar))
        document.axes[one.pane].removeIf([&](const GlazingBarAxisRecord& axis) { return axis.id == one.axis.id; });
    keepDimensions(before, document, LostBar::takesItsDimensions);
    document.individualEditRequired = true;
    return {document};
}

BarEdit equalizeCells(
    const BarScene& scene, BarDocument document, const PaneRef& pane, SplitDirection orientation, Scope scope)
{
    const QString linkedPaneText =
        u"Одна из равных линий не пересекает связанное стекло. Для локального выравнивания выберите через ПКМ «Только "
        "этот стеклопакет…»."_s;
    const GlazingBarPane* own = scene.pane(pane);
    const BarEdge edge = edgeFor(scene, orientation);
    QList<PlacedBar> bars = own ? barsOf(scene, document) : QList<PlacedBar>();
    bars.removeIf([&](const PlacedBar& bar) { return bar.pane != pane || bar.axis.orientation != orientation; });
    if (bars.isEmpty())
        return {document, u"Сначала добавьте хотя бы один шпрос."_s};
    // Sorted from one edge, so that the first bar gets the first offset and no bar has to cross
    // another.
    std::ranges::sort(bars, {}, [&](const PlacedBar& bar) { return offsetFrom(*own, bar.axis, edge); });
    const LightSpan light = lightSpanOf(*own, orientation, edge);
    // The cells are equal in the visible glass and not in the whole pane, which may be covered
    // unevenly at its edges.
    QList<double> offsets = equalCellOffsets(int(bars.size()), scene.bar.widthMm, light.end - light.start);
    if (offsets.isEmpty())
        return {document, u"Шпросы слишком широкие для равных ячеек."_s};
    // From the light opening to the pane: if the light begins at 20, an offset of 245 becomes 265.
    for (double& offset : offsets)
        offset += light.start;
    if (!respectLimits(scene.bar, offsets, sizeAlong(*own, orientation)))
        return {document, placementLimitsText(scene.bar)};

    QList<BarMove> moves;
    for (qsizetype i = 0; i < bars.size(); ++i) {
        // The new place in the target is what linked bars share; every pane then turns it back
        // into an offset of its own.
        const double place = paneToConstructionOffset(*own, orientation, edge, offsets[i]);
        for (const PlacedBar& one :
            scope == Scope::singlePane ? QList{bars[i]} : linkedLineAxes(scene, document, bars[i])) {
            const GlazingBarPane& other = *scene.pane(one.pane);
            const double offset = constructionToPaneOffset(other, orientation, one.axis.referenceEdge, place);
            // Spacing has to wait. If bars at 100 and 200 go to 200 and 400, the first would hit
            // the old place of the second.
            if (!canPlaceAxis(scene, document, other, {orientation, one.axis.referenceEdge, offset, one.axis.id},
                    Spacing::ignored))
                return {document, linkedPaneText};
            moves.append({one, offset, place});
        }
    }
    // Done on a copy, so the untouched document can still be returned if a pane turns out too
    // tight.
    const BarEdit equalized = applyAxisMoves(document, moves, scope);
    const auto isTooTight = [&](const BarMove& move) { // beside bars of another line
        const GlazingBarPane& other = *scene.pane(move.bar.pane);
        QList<double> places;
        // Takes all bars of this orientation in the pane, moved or not, counted from one edge so
        // that they can be compared.
        for (const GlazingBarAxisRecord& axis : equalized.document.axes.value(other.ref))
            if (axis.orientation == orientation)
                places << offsetFrom(other, axis, edge);
        return !respectLimits(scene.bar, places, sizeAlong(other, orientation));
    };
    return std::ranges::any_of(moves, isTooTight) ? BarEdit{document, linkedPaneText} : equalized;
}

// Replaces the level bars of one pane with the lines of another. Upright bars stay. New bars are
// added beside the old ones first, then the old level ones go.
BarEdit alignPaneHorizontals(const BarScene& scene, BarDocument document, const PaneRef& pane, const PaneRef& model)
{
    constexpr double sameLine = 0.25; // mm
    const GlazingBarPane* own = scene.pane(pane);
    if (!own)
        return {document};
    QList<double> places;
    for (const PlacedBar& bar : barsOf(scene, document))
        if (bar.pane == model && bar.axis.orientation == SplitDirection::horizontal)
            places << bar.place;
    std::ranges::sort(places);
    QList<double> offsets;
    std::optional<double> last;
    BarDocument changed = document;
    const QList<GlazingBarAxisRecord> old = document.axes.value(pane);
    QList<GlazingBarAxisRecord>& bars = changed.axes[pane];
    for (const double place : std::as_const(places)) {
        // Lines closer than 0.25 to the last one kept count as the same: of 300 and 300.1 only 300
        // is taken over.
        if (last && place - *last <= sameLine)
            continue;
        last = place;
        const double offset = constructionToPaneOffset(*own, SplitDirection::horizontal, scene.usualEdge, place);
        offsets << offset;
        // The reference leads into the changed document, so each added bar is already there when
        // the next id is chosen.
        bars << newBar(changed, *own, {SplitDirection::horizontal, scene.usualEdge, offset}, place);
    }
    // Only now: a new line under the id of an old one would get its dimensions, wherever it stands.
    bars.removeIf([&](const GlazingBarAxisRecord& axis) {
        return axis.orientation == SplitDirection::horizontal && old.contains(axis);
    });
    if (offsets.isEmpty())
        return {document, u"В выбранном стеклопакете нет горизонтальных шпросов."_s};
    // Only the new level lines are checked, since the old ones have been removed by now.
    if (!respectLimits(scene.bar, offsets, own->sizeMm.height()))
        return {
            document, u"Линии выбранного стеклопакета не помещаются в целевой. "_s + placementLimitsText(scene.bar)};

    // Sorted keys are compared because the records themselves would differ in any case: the new
    // bars have new ids.
    const auto placesOf = [&](const BarDocument& one) {
        QStringList keys;
        for (const GlazingBarAxisRecord& axis : one.axes.value(pane))
            keys << axisValueKey(axis);
        keys.sort();
        return keys;
    };
    if (placesOf(document) == placesOf(changed))
        return {document}; // they stood there already
    BarDocument before = document; // stored bars need not say where they stand in the target
    for (GlazingBarAxisRecord& axis : before.axes[pane])
        axis.constructionOffsetMm = paneToConstructionOffset(*own, axis.orientation, axis.referenceEdge, axis.offsetMm);
    // The level bars are all new, so the other mode would drop the dimensions that stood on the
    // old ones.
    keepDimensions(before, changed, LostBar::leavesThemToTheNearest);
    changed.individualEditRequired = true;
    return {changed};
}

LightSpan lightSpanOf(const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge)
{
    if (orientation == SplitDirection::vertical)
        return {pane.light.left - pane.bounds.left, pane.light.right - pane.bounds.left};
    // Top is the larger number here. With bounds from 0 to 1000 and light from 30 to 980, the span
    // is 20 to 970 from the top and 30 to 980 from the bottom.
    if (edge == BarEdge::top)
        return {pane.bounds.top - pane.light.top, pane.bounds.top - pane.light.bottom};
    return {pane.light.bottom - pane.bounds.bottom, pane.light.top - pane.bounds.bottom};
}

double edgeMarginMm(const BarProfile& bar)
{
    // The profile may ask for more but not for less than half the bar and 1 mm: a bar 26 wide with
    // a minimum of 10 still gets 14.
    return std::max(std::max(bar.minEdgeAxisMm, 0.01), bar.widthMm / 2 + 1);
}

double axisSpacingMm(const BarProfile& bar)
{
    // Leaves at least 1 mm between two bars: 26 wide with a minimum of 0 gives 27 from axis to
    // axis.
    return std::max(bar.minAxisSpacingMm, bar.widthMm + 1);
}

QString placementLimitsText(const BarProfile& bar)
{
    return u"Допустимые отступы: до края — не менее %1 мм, между осями — не менее %2 мм."_s.arg(
        formatNumber(edgeMarginMm(bar), 0, 0, false), formatNumber(axisSpacingMm(bar), 0, 0, false));
}

QList<double> equalCellOffsets(int count, double barWidthMm, double spanMm)
{
    QList<double> offsets;
    // What the bars leave is shared among one cell more than there are bars. Three bars of 20 in
    // 1000 leave cells of 235, and the axes stand at 245, 500 and 755. If the cells come out at
    // zero or less, the list stays empty, which equalizeCells turns into a refusal.
    const double cell = (spanMm - count * barWidthMm) / (count + 1);
    for (int i = 0; i < count && cell > 0; ++i)
        offsets << roundTo001Mm(cell + barWidthMm / 2 + i * (cell + barWidthMm));
    return offsets;
}
