/*
 * Lays out the modules of an assembly and the connectors between them, either on the editor's
 * canvas with room for texts around them or in the box of a thumbnail. Both layouts pass through
 * place, which leaves one module for each index, bounds its sizes and moves it along the
 * connectors. They then choose a scale, and addBoxes turns millimetres into canvas coordinates,
 * modules first because connectors are measured between their boxes. The canvas layout repeats its
 * part while arrangeSurroundings asks for wider margins.
 */
#include "drawing/positions/assembly_layout.h"

#include "drawing/positions/assembly_surroundings.h"

#include <QHash>
#include <QSet>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Whatever is not finite becomes least, so even positive infinity ends at the lower bound and not
// at the upper one. With a least of 1, a size of 0 becomes 1 and 5000000 becomes 1000000.
double boundedMm(double mm, double least)
{
    constexpr double longest = 1e6;
    return std::isfinite(mm) ? std::clamp(mm, least, longest) : least;
}

// One that is not chosen yet has no width: the drawing measures what is saved.
double gapOf(const AssemblyConnectorView& connector)
{
    return boundedMm(connector.gapMm.value_or(0), 0);
}

QMarginsF extendersOf(const Construction& construction)
{
    const auto width = [&](AdditionalProfileSide side) {
        return boundedMm(additionalProfilesWidthOnSide(construction.additionalProfiles, side), 0);
    };
    return {width(AdditionalProfileSide::left), width(AdditionalProfileSide::top), width(AdditionalProfileSide::right),
        width(AdditionalProfileSide::bottom)};
}

QRectF frameMm(const AssemblyModuleView& module)
{
    return {module.x, module.y, module.width, module.height};
}

// Sizes and places that no assembly has would reach the painter as coordinates without end.
void bound(AssemblyModuleView& module)
{
    module.width = boundedMm(module.width, 1);
    module.height = boundedMm(module.height, 1);
    module.x = boundedMm(module.x, -1e6);
    module.y = boundedMm(module.y, -1e6);
}

// The module on which the others hang.
int rootIndexOf(const QList<AssemblyModuleView>& modules, const QList<AssemblyConnectorView>& connectors)
{
    // Takes the first module to which no connector leads.
    for (const AssemblyModuleView& module : modules)
        if (std::ranges::find(connectors, module.moduleIndex, &AssemblyConnectorView::toModuleIndex)
            == connectors.end())
            return module.moduleIndex;
    // Reached when a connector leads to every module, as in a ring. The list must not be empty,
    // which both layouts ensure by returning early.
    return modules.first().moduleIndex;
}

// The height of a module stands at its free side.
AssemblyHeightDimensionSide heightDimensionSideOf(
    const QList<AssemblyConnectorView>& connectors, int moduleIndex, int rootIndex)
{
    const auto isBeside = [](const AssemblyConnectorView& connector) {
        return connector.side == "left"_L1 || connector.side == "right"_L1;
    };
    // The connector that leads to the module goes first: a module hung on the left of its
    // neighbour has its free side on the left too.
    for (const AssemblyConnectorView& connector : connectors)
        if (connector.toModuleIndex == moduleIndex && isBeside(connector))
            return connector.side == "left"_L1 ? AssemblyHeightDimensionSide::left : AssemblyHeightDimensionSide::right;
    // Here the module is the one that others hang on, so the sides are swapped: a neighbour on its
    // left leaves the right side free.
    for (const AssemblyConnectorView& connector : connectors)
        if (connector.fromModuleIndex == moduleIndex && isBeside(connector))
            return connector.side == "left"_L1 ? AssemblyHeightDimensionSide::right : AssemblyHeightDimensionSide::left;
    return moduleIndex == rootIndex ? AssemblyHeightDimensionSide::left : AssemblyHeightDimensionSide::right;
}

// The result points into the list and holds only while the list is unchanged. addBoxes therefore
// looks boxes up after the last one is appended.
const AssemblyModuleBox* boxOf(const QList<AssemblyModuleBox>& boxes, int moduleIndex)
{
    const auto found =
        std::ranges::find(boxes, moduleIndex, [](const AssemblyModuleBox& box) { return box.module.moduleIndex; });
    return found == boxes.end() ? nullptr : &*found;
}

// Later ones with the same index stand in for earlier ones.
QList<AssemblyModuleView> oneForEachIndex(const QList<AssemblyModuleView>& modules)
{
    // The map also sorts: the indexes 3, 1, 3 come out as 1, 3. From here on the first module is
    // the one with the lowest index.
    QMap<int, AssemblyModuleView> byIndex;
    for (const AssemblyModuleView& module : modules)
        byIndex.insert(module.moduleIndex, module);
    return byIndex.values();
}

void addBoxes(AssemblyCanvasLayout& layout, const QList<AssemblyModuleView>& modules,
    const QList<AssemblyConnectorView>& connectors, std::optional<int> activeIndex, QPointF origin)
{
    const int root = rootIndexOf(modules, connectors);
    const double scale = layout.scale;
    // The canvas layout calls this again for each attempt on the same layout, so the boxes of the
    // previous attempt have to go.
    layout.moduleBoxes.clear();
    layout.connectorBoxes.clear();
    for (const AssemblyModuleView& module : modules) {
        // An empty activeIndex equals no number, so in a thumbnail no box is active.
        AssemblyModuleBox box{.module = module, .isActive = module.moduleIndex == activeIndex};
        // origin is where the millimetre point 0,0 lies on the canvas. With an origin of 100,80
        // and a scale of 0.5, a module at 400,0 starts at 300,80.
        box.frameRect = {origin + QPointF(module.x, module.y) * scale, QSizeF(module.width, module.height) * scale};
        box.outerRect = box.frameRect.marginsAdded(extendersOf(module.construction) * scale);
        box.side = heightDimensionSideOf(connectors, module.moduleIndex, root);
        if (box.isActive)
            layout.activeBoxIndex = layout.moduleBoxes.size();
        layout.moduleBoxes.append(box);
    }
    for (const AssemblyConnectorView& connector : connectors) {
        const AssemblyModuleBox* from = boxOf(layout.moduleBoxes, connector.fromModuleIndex);
        const AssemblyModuleBox* to = boxOf(layout.moduleBoxes, connector.toModuleIndex);
        // A connector with an unknown end gets no box, so positions in connectorBoxes need not
        // match those in connectors.
        if (!from || !to)
            continue;
        const QRectF rect = assemblyConnectorRect(connector, *from, *to, scale);
        // The second rectangle reaches 10 further on each side: around the least thickness of 4 it
        // is 24 across.
        layout.connectorBoxes.append({connector, rect, rect.adjusted(-10, -10, 10, 10)});
    }
}

// The modules in their places, one for each index, and what they cover, mm.
QRectF place(QList<AssemblyModuleView>& modules, const QList<AssemblyConnectorView>& connectors)
{
    // The order matters: connectors find modules by index, so duplicates go first, and the places
    // of neighbours are computed from sizes that must already be bounded.
    modules = oneForEachIndex(modules);
    std::ranges::for_each(modules, bound);
    placeModuleViews(modules, connectors);
    return assemblyExtentMm(modules);
}

} // namespace

void placeModuleViews(QList<AssemblyModuleView>& modules, const QList<AssemblyConnectorView>& connectors)
{
    QHash<int, AssemblyModuleView*> byIndex;
    // The pointers stay valid because the list is not resized below.
    for (AssemblyModuleView& module : modules)
        byIndex.insert(module.moduleIndex, &module);
    // Connectors may be listed in any order: each round places at least one more module of a chain.
    for (qsizetype round = 0; round < byIndex.size(); ++round) {
        // If 2 to 3 is listed before 1 to 2, the first round puts 3 beside the old place of 2 and
        // then moves 2; the second round corrects 3. In a ring the places may never settle, but
        // the number of rounds is fixed, so the loop ends.
        for (const AssemblyConnectorView& connector : connectors) {
            const AssemblyModuleView* from = byIndex.value(connector.fromModuleIndex);
            AssemblyModuleView* to = byIndex.value(connector.toModuleIndex);
            if (!from || !to)
                continue;
            const double gap = gapOf(connector);
            // Stands for every side except left and top, unknown ones included. A module at 0 that
            // is 1000 wide puts the next one at 1020 with a gap of 20.
            QPointF place(from->x + from->width + gap, from->y);
            // To the left and to the top it is the size of the placed module that counts, not that
            // of its neighbour.
            if (connector.side == "left"_L1)
                place.setX(from->x - to->width - gap);
            else if (connector.side == "top"_L1)
                place = {from->x, from->y - to->height - gap};
            // Bounded anew, since sizes and gaps add up along a chain and grow with each round in
            // a ring.
            to->x = boundedMm(place.x(), -1e6);
            to->y = boundedMm(place.y(), -1e6);
        }
    }
}

QRectF assemblyExtentMm(const QList<AssemblyModuleView>& modules)
{
    QRectF extent;
    // Uniting with the null rectangle of the start gives the other one unchanged, so 0,0 is not
    // drawn into the extent.
    for (const AssemblyModuleView& module : modules)
        extent |= frameMm(module).marginsAdded(extendersOf(module.construction));
    // At least 1 by 1, because the layouts divide by these sizes.
    return {extent.topLeft(), extent.size().expandedTo({1, 1})};
}

QRectF assemblyConnectorRect(
    const AssemblyConnectorView& connector, const AssemblyModuleBox& from, const AssemblyModuleBox& to, double scale)
{
    const double thickness = std::max(gapOf(connector) * scale, 4.0);
    const bool isStartExtended = connector.startPolicy == AssemblyPortPolicy::mountingEdge;
    const bool isEndExtended = connector.endPolicy == AssemblyPortPolicy::mountingEdge;
    const QRectF& one = from.frameRect;
    const QRectF& other = to.frameRect;
    const auto centered = [](QPointF center, QSizeF size) {
        return QRectF(center - QPointF(size.width() / 2, size.height() / 2), size);
    };
    if (connector.side == "top"_L1) {
        // The connector covers the width that both modules share: spans of 0 to 1000 and 200 to
        // 1400 give 200 to 1000. Beyond that, mountingEdge adds the wider of the two extenders at
        // its end.
        double start = std::max(one.left(), other.left());
        double end = std::min(one.right(), other.right());
        if (isStartExtended)
            start -= std::max(one.left() - from.outerRect.left(), other.left() - to.outerRect.left());
        if (isEndExtended)
            end += std::max(from.outerRect.right() - one.right(), to.outerRect.right() - other.right());
        // Without a shared width, end lies before start and a length of 8 is used. The middle of
        // the gap keeps the least thickness even on both modules.
        return centered({(start + end) / 2, (other.bottom() + one.top()) / 2}, {std::max(end - start, 8.0), thickness});
    }
    const bool isLeft = connector.side == "left"_L1;
    const auto edgeTop = [scale](const AssemblyModuleBox& box, bool onLeft) {
        return box.frameRect.top() + sideTopMm(box.module.construction, onLeft) * scale;
    };
    // Compares the two sides that face each other: for a connector on the left, the left side of
    // from and the right side of to. As y grows downwards, the greater value is the lower top,
    // where both sides have begun.
    double start = std::max(edgeTop(from, isLeft), edgeTop(to, !isLeft));
    double end = std::min(one.bottom(), other.bottom());
    if (isStartExtended)
        start -= std::max(one.top() - from.outerRect.top(), other.top() - to.outerRect.top());
    if (isEndExtended) {
        // Beside a longer module the connector ends with the shorter one, on its own extenders.
        const double below = from.outerRect.bottom() - one.bottom();
        const double otherBelow = to.outerRect.bottom() - other.bottom();
        // A difference under 0.5 counts as a common bottom. With both at 500 and extenders of 10
        // and 25, end moves by 25; if the second bottom is at 600, it moves by the 10 of the
        // shorter module.
        if (std::abs(one.bottom() - other.bottom()) < 0.5)
            end += std::max(below, otherBelow);
        else
            end += one.bottom() < other.bottom() ? below : otherBelow;
    }
    const double x = isLeft ? (other.right() + one.left()) / 2 : (one.right() + other.left()) / 2;
    return centered({x, (start + end) / 2}, {thickness, std::max(end - start, 8.0)});
}

ConstructionDrawing drawingOfModule(
    ConstructionDrawing drawing, const AssemblyModuleBox& box, const AssemblyCanvasLayout& layout)
{
    // Has to precede the metrics, which are read from the new construction. The other settings of
    // the passed drawing stay unless they are replaced below.
    drawing.construction = box.module.construction;
    drawing.drawingMetrics = drawingMetricsOf(drawing.construction); // neighbours may have other profiles
    drawing.fixedOrigin = box.frameRect.topLeft();
    drawing.fixedScale = layout.scale;
    drawing.showOverallSize = false;
    drawing.labelFactor = 1;
    drawing.occupied = layout.occupied;
    return drawing;
}

std::optional<AssemblyCanvasLayout> layoutAssemblyCanvas(std::optional<int> activeModuleIndex,
    const QList<AssemblyConnectorView>& connectors, QList<AssemblyModuleView> modules, QSizeF viewport,
    const ConstructionDrawing* active)
{
    if (modules.isEmpty() || !(viewport.width() > 0) || !(viewport.height() > 0))
        return {};
    for (AssemblyModuleView& module : modules)
        if (active && module.moduleIndex == activeModuleIndex) {
            // The active drawing replaces the construction and size in the list. This must happen
            // before place, so that the neighbours move along with its width and height.
            module.construction = active->construction;
            module.width = active->construction.width;
            module.height = active->construction.height;
        }
    const QRectF extent = place(modules, connectors);

    // The texts around the modules need room, and how much depends on the scale that is left to them.
    QMarginsF margins(124, 116, 156, 92);
    AssemblyCanvasLayout layout;
    // Margins only ever grow, so the attempts cannot swing between two states. After the fourth
    // the last layout is kept, even if more room was asked for.
    for (int attempt = 0; attempt < 4; ++attempt) {
        // In a viewport 300 high the margins of 116 and 92 leave 92, which is raised to 120; the
        // canvas then becomes 328 high.
        const double height = std::max(viewport.height() - margins.top() - margins.bottom(), 120.0);
        layout.contentWidthMm = extent.width();
        layout.contentHeightMm = extent.height();
        // Only the height decides: 600 for an extent of 1500 gives 0.4. A wide assembly makes the
        // canvas wider instead of the scale smaller.
        layout.scale = std::clamp(height / extent.height(), 0.035, 1.6);
        const QSizeF content = extent.size() * layout.scale;
        layout.canvasSize = {std::max(viewport.width(), content.width() + margins.left() + margins.right()),
            std::max(viewport.height(), height + margins.top() + margins.bottom())};
        const double spareX = layout.canvasSize.width() - content.width() - margins.left() - margins.right();
        // At the least scale the content can be higher than the room for it; the maximum then
        // keeps it from rising into the top margin.
        const QPointF corner(
            margins.left() + spareX / 2, margins.top() + std::max((height - content.height()) / 2, 0.0));
        layout.bounds = {corner, content};
        // Taking off the scaled corner of the extent brings its top left, extenders included, to
        // corner, even where modules lie at negative places.
        addBoxes(layout, modules, connectors, activeModuleIndex, corner - extent.topLeft() * layout.scale);

        const QMarginsF needed = arrangeSurroundings(layout, active ? *active : ConstructionDrawing());
        const QMarginsF wider(std::max(margins.left(), needed.left()), std::max(margins.top(), needed.top()),
            std::max(margins.right(), needed.right()), std::max(margins.bottom(), needed.bottom()));
        if (wider == margins)
            break;
        margins = wider;
    }
    return layout;
}

std::optional<AssemblyCanvasLayout> layoutAssemblyThumbnail(
    const QList<AssemblyConnectorView>& connectors, QList<AssemblyModuleView> modules, QSizeF box)
{
    // One unit stays free on each side, so a box of 2 or less would give a scale of zero or below.
    if (modules.isEmpty() || !(box.width() > 2) || !(box.height() > 2))
        return {};
    const QRectF extent = place(modules, connectors);
    AssemblyCanvasLayout layout{
        .canvasSize = box, .contentWidthMm = extent.width(), .contentHeightMm = extent.height()};
    // The smaller ratio fits both directions: a box of 102 by 62 and an extent of 2000 by 1000
    // give 0.05 and 0.06, so 0.05 is used and the spare height is split evenly.
    layout.scale = std::min((box.width() - 2) / extent.width(), (box.height() - 2) / extent.height());
    const QSizeF content = extent.size() * layout.scale;
    const QPointF corner((box.width() - content.width()) / 2, (box.height() - content.height()) / 2);
    layout.bounds = {corner, content};
    addBoxes(layout, modules, connectors, {}, corner - extent.topLeft() * layout.scale);
    return layout;
}
