#include "construction/hardware/patio.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

bool isWholeWithin(double mm, double above, double most)
{
    return mm > above && mm <= most && mm == std::floor(mm);
}

bool isPlainWindowLeaf(const SectionNode& node)
{
    return isLeaf(node) && node.profileUsage == SectionProfileUsage::window && !leafHasInnerDivision(node);
}

QString leafKey(const SectionNode& leaf)
{
    return leaf.paneId + u':' + nameOf(leaf.openingType) + u':' + leaf.handleSide;
}

QString patioGeometryKey(
    const Construction& construction, const SectionNode& left, const SectionNode& right, double ratio)
{
    const QStringList fields{
        u"patio-v1"_s,
        u"w="_s + QString::number(std::llround(construction.width * 1000)),
        u"h="_s + QString::number(std::llround(construction.height * 1000)),
        u"shape="_s + nameOf(construction.outerShape.kind),
        u"root=vertical:"_s + QString::number(std::llround(ratio * 1'000'000)),
        u"left="_s + leafKey(left),
        u"right="_s + leafKey(right),
    };
    return fields.join(u'|');
}

} // namespace

std::optional<PatioCandidate> detectPatioCandidate(const Construction& construction)
{
    const SectionNode& root = construction.rootSection;
    if (!isWholeWithin(construction.width, 1600, 2800) || !isWholeWithin(construction.height, 1600, 2400)
        || !isPlainRectShape(construction.outerShape) || root.splitDirection != SplitDirection::vertical
        || root.splitRatios.size() != 1 || root.children.size() != 2)
        return std::nullopt;

    const double ratio = root.splitRatios.first();
    const SectionNode& left = root.children[0];
    const SectionNode& right = root.children[1];
    if (!(ratio > 0 && ratio < 1) || !isPlainWindowLeaf(left) || !isPlainWindowLeaf(right))
        return std::nullopt;

    const bool isLeftMoving = left.openingType == OpeningType::turnTilt && right.openingType == OpeningType::fixed;
    const bool isRightMoving = right.openingType == OpeningType::turnTilt && left.openingType == OpeningType::fixed;
    const double leftWidth = construction.width * ratio;
    const double rightWidth = construction.width - leftWidth;
    constexpr double roundingMm = 0.000001;
    if (isLeftMoving ? leftWidth > rightWidth + roundingMm : !isRightMoving || rightWidth > leftWidth + roundingMm)
        return std::nullopt; // the sliding leaf must fit in front of the fixed one

    return PatioCandidate{.targetPaneId = isLeftMoving ? left.paneId : right.paneId,
        .slideDirection = isLeftMoving ? PatioSlideDirection::right : PatioSlideDirection::left,
        .geometryKey = patioGeometryKey(construction, left, right, ratio)};
}

std::optional<PatioCandidate> activePatioOverlay(const Construction& construction)
{
    if (!construction.hardwareSelection || construction.hardwareSelection->overlaySelections.isEmpty())
        return std::nullopt;
    const OverlaySelection& overlay = construction.hardwareSelection->overlaySelections.first();
    std::optional<PatioCandidate> candidate = detectPatioCandidate(construction);
    const bool isActive = candidate && overlay.systemCode == "patio-generic-v1"_L1
        && overlay.targetPaneId == candidate->targetPaneId && overlay.geometryKey == candidate->geometryKey;
    return isActive ? candidate : std::nullopt;
}
