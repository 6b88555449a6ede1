#include "construction/geometry/pane_layout.h"

#include "construction/geometry/sash_area.h"

#include <algorithm>

namespace {

struct Section {
    const SectionNode* node = nullptr;
    qsizetype parent = -1;
    int indexInParent = 0;
    qsizetype next = 0; // behind its last descendant: where the next part of the same parent stands
    QString number;
    EdgeFlags opening; // the edges that are made of sashes only
    QRectF plain; // to the mullions
    QRectF beaded; // to the glazing beads that fixed glass shows

    bool isUpright() const { return node->splitDirection == SplitDirection::vertical; }
};

// The tree in drawing order, each section before its parts. One walk serves every question, which keeps the cost in
// step with the number of panes.
using Sections = QList<Section>;

QList<qsizetype> partsOf(const Sections& sections, qsizetype at)
{
    QList<qsizetype> parts;
    parts.reserve(qsizetype(sections[at].node->children.size()));
    for (qsizetype part = at + 1; part < sections[at].next; part = sections[part].next)
        parts.append(part);
    return parts;
}

void addSections(
    Sections& sections, const SectionNode& node, qsizetype parent, int indexInParent, const QString& number)
{
    const qsizetype at = sections.size();
    sections.append({.node = &node, .parent = parent, .indexInParent = indexInParent, .number = number});
    QList<EdgeFlags> opening;
    for (const SectionNode& child : node.children) {
        const qsizetype part = sections.size();
        const QString place = QString::number(opening.size() + 1);
        addSections(sections, child, at, int(opening.size()), number.isEmpty() ? place : number + u'.' + place);
        opening.append(sections[part].opening);
    }
    Section& section = sections[at];
    section.next = sections.size();
    section.opening = opening.isEmpty() ? openingEdges(node) : openingEdges(node.splitDirection, opening);
    if (at == 0 && opening.isEmpty())
        section.number = QStringLiteral("1");
}

Sections sectionsOf(const SectionNode& root)
{
    Sections sections;
    addSections(sections, root, -1, 0, QString());
    return sections;
}

// Unlike QRectF::intersected, it keeps the place of a part without room.
QRectF commonPart(const QRectF& a, const QRectF& b)
{
    return QRectF(QPointF(std::max(a.left(), b.left()), std::max(a.top(), b.top())),
        QPointF(std::min(a.right(), b.right()), std::min(a.bottom(), b.bottom())));
}

void placeParts(Sections& sections, qsizetype at, const FrameGeometry& frame, bool isBeadVisible)
{
    const Section& section = sections[at];
    const SectionNode& node = *section.node;
    const QList<qsizetype> parts = partsOf(sections, at);
    const QList<QRectF> plain =
        cutRect(section.plain, node.splitDirection, node.splitRatios, parts.size(), frame.metrics.mullionHalfMm)
            .children;
    // A mullion has one place, whatever stands beside it: the beads only narrow the glass.
    QList<QRectF> beaded;
    beaded.reserve(parts.size());
    for (const QRectF& part : plain)
        beaded.append(commonPart(part, section.beaded));
    if (isBeadVisible) {
        QList<EdgeFlags> opening;
        for (qsizetype part : parts)
            opening.append(sections[part].opening);
        insetByBeads(beaded, node.splitDirection, opening, frame.metrics.mullionGlazingBeadMm);
    }
    for (qsizetype i = 0; i < parts.size(); ++i) {
        sections[parts[i]].plain = plain[i];
        sections[parts[i]].beaded = beaded[i];
    }
}

void addMullions(const Sections& sections, qsizetype at, const FrameGeometry& frame, QList<MullionBand>& mullions)
{
    const Section& section = sections[at];
    const QRectF& area = section.plain;
    const double half = frame.metrics.mullionHalfMm;
    const bool isUpright = section.isUpright();
    const double start = isUpright ? area.top() : area.left();
    const double end = isUpright ? area.bottom() : area.right();
    const bool startsAtFrame = start <= (isUpright ? frame.opening.top() : frame.opening.left()) + 0.5;
    const bool endsAtFrame = end >= (isUpright ? frame.opening.bottom() : frame.opening.right()) - 0.5;

    const SectionNode& node = *section.node;
    const QList<double> cuts =
        cutRect(area, node.splitDirection, node.splitRatios, qsizetype(node.children.size()), half).cuts;
    for (qsizetype i = 0; i < cuts.size(); ++i)
        mullions.append({.nodeId = node.paneId,
            .index = int(i),
            .direction = isUpright ? SplitDirection::vertical : SplitDirection::horizontal,
            .area = area,
            .rect = isUpright ? QRectF(cuts[i] - half, area.top(), 2 * half, area.height())
                              : QRectF(area.left(), cuts[i] - half, area.width(), 2 * half),
            .position = cuts[i],
            .start = start - (startsAtFrame ? frame.bead() : 0),
            .end = end + (endsAtFrame ? frame.bead() : 0),
            .startsAtFrame = startsAtFrame,
            .endsAtFrame = endsAtFrame});
}

QSizeF glassUnitOf(const LeafArea& pane, const ProfileDrawingMetrics& metrics)
{
    const auto hidden = [&](bool isOnFrame) {
        const double bead = isOnFrame ? metrics.frameGlazingBeadMm : metrics.mullionGlazingBeadMm;
        return std::max(bead - metrics.glazingGapMm, 0.0);
    };
    const EdgeFlags& onFrame = pane.onFrame;
    return glassUnitBehind(pane.visibleRect, pane.contour,
        {hidden(onFrame.left), hidden(onFrame.top), hidden(onFrame.right), hidden(onFrame.bottom)}, onFrame);
}

LeafArea leafArea(const Sections& sections, const Section& section, const FrameGeometry& frame)
{
    const bool isOpening = isOpeningLeaf(*section.node);
    const QRectF rect = isOpening || !frame.isRectangular ? section.plain : section.beaded;
    const QRectF visibleRect = isOpening ? section.plain : section.beaded;
    const QRectF& opening = frame.opening;
    const EdgeFlags onFrame{.left = rect.left() <= opening.left() + 1,
        .top = rect.top() <= opening.top() + 1,
        .right = rect.right() >= opening.right() - 1,
        .bottom = rect.bottom() >= opening.bottom() - 1};
    LeafArea leaf{.node = *section.node,
        .number = section.number,
        .parentId = section.parent < 0 ? QString() : sections[section.parent].node->paneId,
        .indexInParent = section.indexInParent,
        .rect = rect,
        .visibleRect = visibleRect,
        .contour = frame.isRectangular ? std::nullopt : cutByOutline(frame.contour, visibleRect),
        .onFrame = onFrame,
        .sashes = sashAreas(*section.node, section.number, rect, onFrame, frame)};
    if (!isOpening)
        leaf.unitMm = glassUnitOf(leaf, frame.metrics);
    return leaf;
}

} // namespace

const LeafArea* PaneLayout::leaf(const QString& paneId) const
{
    const auto found = indexByPaneId.constFind(paneId);
    return found == indexByPaneId.constEnd() ? nullptr : &leaves[*found];
}

PaneLayout layoutPanes(const Construction& construction)
{
    return layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction)));
}

PaneLayout layoutPanes(const Construction& construction, const FrameGeometry& frame)
{
    // A frame that is not rectangular may belong to a system without beads.
    const bool isBeadVisible = frame.isRectangular || frame.metrics.frameGlazingBeadMm > 0;
    Sections sections = sectionsOf(construction.rootSection);
    sections.front().plain = sections.front().beaded = frame.opening;

    PaneLayout layout{.frame = frame};
    layout.leaves.reserve(sections.size());
    layout.mullions.reserve(sections.size());
    for (qsizetype at = 0; at < sections.size(); ++at) {
        if (isLeaf(*sections[at].node)) {
            layout.indexByPaneId.insert(sections[at].node->paneId, layout.leaves.size());
            layout.leaves.append(leafArea(sections, sections[at], frame));
        } else {
            placeParts(sections, at, frame, isBeadVisible);
        }
    }
    for (qsizetype at = 0; at < sections.size(); ++at)
        if (!isLeaf(*sections[at].node))
            addMullions(sections, at, frame, layout.mullions);
    return layout;
}

namespace {

class Scaling {
public:
    explicit Scaling(double by) : by_(by) { }

    void apply(double& place) const { place *= by_; }
    void apply(QRectF& rect) const { rect = {rect.topLeft() * by_, rect.size() * by_}; }
    void apply(Contour& contour) const
    {
        for (QPointF& point : contour)
            point *= by_;
        if (contour.size() > 8)
            contour = asShown(contour);
    }
    void apply(SashContour& contour) const { all(contour.outer, contour.profile, contour.glass); }
    void apply(MullionBand& band) const { all(band.area, band.rect, band.position, band.start, band.end); }
    void apply(GlassCell& cell) const { all(cell.rect, cell.contour); }
    void apply(SashArea& sash) const
    {
        all(sash.outer, sash.profile, sash.glass, sash.visibleGlass, sash.contour, sash.cells, sash.imposts);
    }
    void apply(LeafArea& leaf) const { all(leaf.rect, leaf.visibleRect, leaf.contour, leaf.sashes); }
    void apply(FrameGeometry& frame) const
    {
        all(frame.scale, frame.outer, frame.opening, frame.outline, frame.contour);
    }
    void apply(PaneLayout& layout) const { all(layout.frame, layout.leaves, layout.mullions); }

private:
    template <typename Part> void apply(std::optional<Part>& part) const
    {
        if (part)
            apply(*part);
    }
    template <typename Part> void apply(QList<Part>& parts) const
    {
        for (Part& part : parts)
            apply(part);
    }
    template <typename... Parts> void all(Parts&... parts) const { (apply(parts), ...); }

    double by_;
};

} // namespace

PaneLayout scaled(PaneLayout layout, double scale)
{
    Scaling(scale > 0 ? std::min(scale, 1000.0) : 0).apply(layout);
    return layout;
}

QHash<QString, QString> paneNumbering(const SectionNode& root)
{
    QHash<QString, QString> numbers;
    for (const Section& section : sectionsOf(root))
        if (isLeaf(*section.node))
            numbers.insert(section.node->paneId, section.number);
    return numbers;
}
