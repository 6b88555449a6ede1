#include "construction/edits/mirror.h"

#include "construction/geometry/area_keys.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr auto vertical = SplitDirection::vertical;

QList<double> mirrorRatios(const QList<double>& ratios)
{
    QList<double> mirrored;
    mirrored.reserve(ratios.size());
    for (auto ratio = ratios.rbegin(); ratio != ratios.rend(); ++ratio)
        mirrored.append(clampUnit(1 - *ratio));
    return mirrored;
}

QString otherSide(const QString& side)
{
    if (side == "left"_L1)
        return u"right"_s;
    return side == "right"_L1 ? u"left"_s : side;
}

void mirrorInnerLayout(InnerLayoutNode& node)
{
    if (node.splitDirection == vertical) {
        node.splitRatios = mirrorRatios(node.splitRatios);
        std::ranges::reverse(node.children);
    }
    std::ranges::for_each(node.children, mirrorInnerLayout);
}

void mirrorShtulp(SectionNode& leaf)
{
    leaf.shtulpRatio = clampUnit(1 - leaf.shtulpRatio);
    leaf.shtulpLeadingSide = otherSide(leaf.shtulpLeadingSide);
    std::swap(leaf.shtulpLeftInnerRatios, leaf.shtulpRightInnerRatios);
    std::swap(leaf.shtulpLeftInnerDirection, leaf.shtulpRightInnerDirection);
    std::swap(leaf.shtulpLeftInnerDimMode, leaf.shtulpRightInnerDimMode);
    if (leaf.shtulpLeftInnerDirection == nameOf(vertical))
        leaf.shtulpLeftInnerRatios = mirrorRatios(leaf.shtulpLeftInnerRatios);
    if (leaf.shtulpRightInnerDirection == nameOf(vertical))
        leaf.shtulpRightInnerRatios = mirrorRatios(leaf.shtulpRightInnerRatios);
}

// The place of the cell "2.1" once every upright division of the layout is turned around. Other texts stay.
QString mirrorCellPath(const InnerLayoutNode& layout, const QString& path)
{
    QStringList mirrored;
    const InnerLayoutNode* node = &layout;
    for (const QString& step : path.split(u'.')) {
        const auto parts = int(node->children.size());
        const int place = step.toInt();
        if (place < 1 || place > parts)
            return path;
        mirrored.append(QString::number(node->splitDirection == vertical ? parts + 1 - place : place));
        node = &node->children[size_t(place - 1)];
    }
    return mirrored.join(u'.');
}

// The cells in the half of a shtulp leaf are counted from 1; "0" is the whole half.
QString mirrorHalfCell(const SectionNode& leaf, bool isLeft, const QString& cell)
{
    const QString& direction = isLeft ? leaf.shtulpLeftInnerDirection : leaf.shtulpRightInnerDirection;
    const auto cells = (isLeft ? leaf.shtulpLeftInnerRatios : leaf.shtulpRightInnerRatios).size() + 1;
    const int place = cell.toInt();
    const bool isMoved = direction == nameOf(vertical) && place >= 1 && place <= cells;
    return isMoved ? QString::number(cells + 1 - place) : cell;
}

// The new name of a glass area: its pane keeps its id, the cells inside of it change places.
QString mirrorAreaKey(const QString& key, const SectionNode& root)
{
    const QStringList parts = key.split(u':');
    const SectionNode* leaf = parts.size() < 3 ? nullptr : findNode(root, parts[1]);
    if (!leaf)
        return key;
    if (parts[0] == "inner"_L1 && parts.size() == 3 && leaf->innerLayout)
        return innerAreaKey(leaf->paneId, mirrorCellPath(*leaf->innerLayout, parts[2]));
    const bool isLeft = parts[2] == "left"_L1;
    if (parts[0] == "shtulp"_L1 && parts.size() == 4 && leaf->openingType == OpeningType::shtulp
        && (isLeft || parts[2] == "right"_L1))
        return shtulpAreaKey(leaf->paneId, !isLeft, mirrorHalfCell(*leaf, isLeft, parts[3]));
    return key;
}

// In the order in which glazing bars count the cells of a sash.
QStringList numberedPaths(const LeafArea& leaf, const PaneLayout& layout)
{
    QStringList paths;
    if (!leaf.sashes.isEmpty())
        for (const GlassCell& cell : numberedCells(leaf.sashes.first(), layout.frame.contour))
            paths.append(cell.path);
    return paths;
}

// Like `mirrorAreaKey`, for the names that glazing bars use: they may name a pane by its number, which changes, and
// they name the cells of a sash by a running number.
QString mirrorBarKey(const QString& key, const PaneLayout& before, const PaneLayout& after)
{
    QStringList parts = key.split(u':');
    const bool isByNumber = parts.size() > 2 && parts[1] == "path"_L1;
    if (isByNumber)
        parts.removeAt(1);
    const auto leaf =
        parts.size() < 2 ? before.leaves.end() : std::ranges::find(before.leaves, parts[1], [&](const LeafArea& one) {
            return isByNumber ? one.number : one.node.paneId;
        });
    const LeafArea* mirrored = leaf == before.leaves.end() ? nullptr : after.leaf(leaf->node.paneId);
    if (!mirrored)
        return key;
    parts[1] = leaf->node.paneId;
    if (parts[0] == "inner"_L1 && parts.size() == 3 && leaf->node.innerLayout) {
        const QString path = numberedPaths(*leaf, before).value(parts[2].toInt() - 1);
        const auto place = numberedPaths(*mirrored, after).indexOf(mirrorCellPath(*leaf->node.innerLayout, path));
        if (place >= 0)
            parts[2] = QString::number(place + 1);
    } else {
        parts = mirrorAreaKey(parts.join(u':'), leaf->node).split(u':');
    }
    if (isByNumber)
        parts[1] = u"path:"_s + mirrored->number;
    return parts.join(u':');
}

// Counts a distance from the other side, under whichever of its names it is stored.
void turnDistance(QJsonObject& json, std::initializer_list<QLatin1StringView> keys, double extentMm)
{
    for (const QLatin1StringView key : keys)
        if (const auto distanceMm = parseNumericText(json.value(key)))
            json.insert(key, extentMm - *distanceMm);
}

QJsonObject mirrorBarsOfPane(QJsonObject pane, double constructionWidthMm)
{
    for (const QLatin1StringView key : {"frameBoundsMm"_L1, "frame_bounds_mm"_L1})
        if (QJsonObject bounds = pane.value(key).toObject(); !bounds.isEmpty()) {
            const double widthMm = parseNumericText(valueOf(bounds, u"widthMm", u"width_mm")).value_or(0);
            turnDistance(bounds, {"xMm"_L1, "x_mm"_L1}, constructionWidthMm - widthMm);
            pane.insert(key, bounds);
        }
    const double paneWidthMm = parseNumericText(valueOf(pane, u"widthMm", u"width_mm")).value_or(0);
    QJsonArray axes = listOf(pane, u"axes");
    for (QJsonValueRef entry : axes)
        if (QJsonObject axis = entry.toObject(); axis.value("orientation"_L1) == nameOf(vertical)) {
            turnDistance(axis, {"offsetMm"_L1, "offset_mm"_L1}, paneWidthMm);
            turnDistance(axis, {"constructionOffsetMm"_L1, "construction_offset_mm"_L1}, constructionWidthMm);
            entry = axis;
        }
    if (!axes.isEmpty())
        pane.insert("axes"_L1, axes);
    return pane;
}

// Bars keep their place in millimetres: left as they are they would lie beside their panes.
QJsonObject mirrorDecorativeBars(const Construction& before, const Construction& after)
{
    QJsonObject bars = before.decorativeBars;
    const QJsonObject panes = objectOf(bars, u"panes");
    if (panes.isEmpty())
        return bars;
    const PaneLayout layoutBefore = layoutPanes(before), layoutAfter = layoutPanes(after);
    QJsonObject mirrored;
    for (auto pane = panes.begin(); pane != panes.end(); ++pane)
        mirrored.insert(mirrorBarKey(pane.key(), layoutBefore, layoutAfter),
            pane->isObject() ? QJsonValue(mirrorBarsOfPane(pane->toObject(), before.width)) : *pane);
    bars.insert("panes"_L1, mirrored);
    return bars;
}

// A sliding kit stays on its pane when the mirrored layout can carry it, too.
void mirrorPatioSelections(Construction& mirrored, const std::optional<PatioCandidate>& before)
{
    if (!mirrored.hardwareSelection || mirrored.hardwareSelection->overlaySelections.isEmpty())
        return;
    const std::optional<PatioCandidate> after = before ? detectPatioCandidate(mirrored) : std::nullopt;
    QList<OverlaySelection> overlays;
    for (OverlaySelection overlay : mirrored.hardwareSelection->overlaySelections)
        if (after && overlay.targetPaneId == before->targetPaneId && overlay.targetPaneId == after->targetPaneId) {
            overlay.geometryKey = after->geometryKey;
            overlays.append(overlay);
        }
    mirrored.hardwareSelection = copyHardwareSelection(*mirrored.hardwareSelection, {.overlaySelections = overlays});
}

} // namespace

Construction mirrorConstruction(const Construction& construction)
{
    Construction mirrored = construction;
    mirrorSectionTree(mirrored.rootSection);
    mirrored.outerShape = mirrorOuterShape(construction.outerShape, construction.height);
    mirrored.additionalProfiles = mirrorAdditionalProfiles(construction.additionalProfiles);
    mirrored.fillingOverrides.clear();
    mirrored.setAside.extenders = mirrorAdditionalProfiles(construction.setAside.extenders);
    mirrored.setAside.fillings.clear(); // by the places before
    for (QString& side : mirrored.setAside.handleSides)
        side = otherSide(side);
    for (auto filling = construction.fillingOverrides.begin(); filling != construction.fillingOverrides.end();
         ++filling)
        mirrored.fillingOverrides.insert(mirrorAreaKey(filling.key(), construction.rootSection), *filling);
    mirrored.decorativeBars = mirrorDecorativeBars(construction, mirrored);
    mirrorPatioSelections(mirrored, activePatioOverlay(construction));
    return mirrored;
}

void mirrorSectionTree(SectionNode& node)
{
    node.handleSide = otherSide(node.handleSide);
    if (node.splitDirection == vertical) {
        node.splitRatios = mirrorRatios(node.splitRatios);
        std::ranges::reverse(node.mullionCutLengthAdjustmentsMm);
        std::ranges::reverse(node.children);
    }
    std::ranges::for_each(node.children, mirrorSectionTree);
    if (node.innerLayout) {
        mirrorInnerLayout(*node.innerLayout);
        normalizeInnerSplit(node);
    }
    mirrorShtulp(node);
}

OuterShape mirrorOuterShape(const OuterShape& shape, double heightMm)
{
    if (shape.kind == OuterShapeKind::trapezoid)
        return trapezoidOuterShape(
            heightMm, trapezoidRightHeight(shape, heightMm), trapezoidLeftHeight(shape, heightMm));
    return shape.kind == OuterShapeKind::triangle ? triangleOuterShape(1 - triangleApexRatio(shape)) : shape;
}

AdditionalProfiles mirrorAdditionalProfiles(const AdditionalProfiles& profiles)
{
    AdditionalProfiles mirrored = profiles;
    for (AdditionalProfileItem& item : mirrored.items)
        if (item.side == AdditionalProfileSide::left)
            item.side = AdditionalProfileSide::right;
        else if (item.side == AdditionalProfileSide::right)
            item.side = AdditionalProfileSide::left;
    mirrored.items = normalizeAdditionalProfiles(mirrored.items);
    std::swap(mirrored.cornerJoints.topLeft, mirrored.cornerJoints.topRight);
    std::swap(mirrored.cornerJoints.bottomLeft, mirrored.cornerJoints.bottomRight);
    return mirrored;
}

void replaceSideAdditionalProfiles(
    AdditionalProfiles& profiles, AdditionalProfileSide side, const QList<AdditionalProfileItem>& items)
{
    profiles.items.removeIf([&](const AdditionalProfileItem& item) { return item.side == side; });
    int sequence = 0;
    for (AdditionalProfileItem item : items) {
        item.side = side;
        item.sequence = sequence++;
        profiles.items.append(item);
    }
    profiles.items = normalizeAdditionalProfiles(profiles.items); // keeps the first five
}

OuterShape triangleOuterShape(double apexRatio)
{
    return {.kind = OuterShapeKind::triangle, .triangle = {{u"apexXRatio"_s, roundRatio(apexRatio)}}};
}

OuterShape trapezoidOuterShape(double heightMm, std::optional<double> leftHeightMm, std::optional<double> rightHeightMm)
{
    const double height = heightMm > 0 ? heightMm : 1;
    const double left = leftHeightMm.value_or(height);
    const double right = rightHeightMm.value_or(0.78 * height);
    return {.kind = OuterShapeKind::trapezoid,
        .trapezoid = {{u"leftHeightMm"_s, std::max(left, 0.0)}, {u"rightHeightMm"_s, std::max(right, 0.0)}}};
}
