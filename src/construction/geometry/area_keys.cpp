#include "construction/geometry/area_keys.h"

using namespace Qt::StringLiterals;

namespace {

// The two names of an area differ only in how they name the pane.
struct PaneNames {
    QString byId;
    QString byNumber;
};

class AreaMap {
public:
    explicit AreaMap(qsizetype panes) { areas_.reserve(4 * panes); }

    void add(QLatin1StringView kind, const PaneNames& pane, const QString& rest, const PaneGlass& glass)
    {
        areas_.insert(kind + pane.byId + rest, glass);
        areas_.insert(kind + pane.byNumber + rest, glass);
    }
    QHash<QString, PaneGlass> take() { return std::move(areas_); }

private:
    QHash<QString, PaneGlass> areas_;
};

PaneGlass glassOf(const GlassCell& cell)
{
    return {cell.rect, cell.rect, cell.contour};
}

PaneGlass glassOf(const SashArea& sash)
{
    return {sash.glass, sash.glass, sash.contour ? std::optional(sash.contour->glass) : std::nullopt};
}

void addShtulp(AreaMap& areas, const PaneNames& pane, const QList<SashArea>& halves)
{
    for (qsizetype half = 0; half < halves.size(); ++half)
        for (const GlassCell& cell : halves[half].cells)
            areas.add("shtulp:"_L1, pane, (half == 0 ? u":left:"_s : u":right:"_s) + cell.path, glassOf(cell));
}

void addSash(AreaMap& areas, const PaneNames& pane, const SashArea& sash, const Contour& contour)
{
    if (sash.cells.isEmpty()) // too small to hold glass
        return;
    areas.add("section:"_L1, pane, QString(), glassOf(sash));
    int number = 0;
    for (const GlassCell& cell : numberedCells(sash, contour))
        areas.add("inner:"_L1, pane, u':' + QString::number(++number), glassOf(cell));
    if (number == 0)
        areas.add("inner:"_L1, pane, u":0"_s, glassOf(sash));
}

} // namespace

QString sectionAreaKey(const QString& paneId)
{
    return "section:"_L1 + paneId;
}

QString innerAreaKey(const QString& paneId, const QString& cell)
{
    return "inner:"_L1 + paneId + u':' + cell;
}

QString shtulpAreaKey(const QString& paneId, bool isLeft, const QString& cell)
{
    return "shtulp:"_L1 + paneId + (isLeft ? u":left:"_s : u":right:"_s) + cell;
}

QString areaKeyOf(const Construction& construction, const AreaTarget& area)
{
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (leaf && leaf->openingType == OpeningType::shtulp)
        return shtulpAreaKey(area.leafId, area.sash == 0, area.cellPath);
    if (area.cellPath.isEmpty() || area.cellPath == "0"_L1)
        return sectionAreaKey(area.leafId);
    return innerAreaKey(area.leafId, area.cellPath);
}

const GlassSnapshot* ownFillingOf(const Construction& construction, const AreaTarget& area)
{
    const auto& fillings = construction.fillingOverrides;
    if (fillings.isEmpty())
        return nullptr;
    auto own = fillings.constFind(areaKeyOf(construction, area));
    if (own == fillings.constEnd())
        own = fillings.constFind(sectionAreaKey(area.leafId));
    return own == fillings.constEnd() ? nullptr : &*own;
}

QList<GlassCell> numberedCells(const SashArea& sash, const Contour& frameContour)
{
    QList<GlassCell> cells = sash.cells;
    cells.removeIf(
        [&](const GlassCell& cell) { return cell.path == "0"_L1 || !rectIntersectsPath(cell.rect, frameContour); });
    return cells;
}

static QList<GlassArea> glassAreasOf(const LeafArea& leaf, const Contour& frameContour)
{
    const QString id = leaf.node.paneId;
    if (leaf.sashes.isEmpty())
        return {{sectionAreaKey(id), leaf.rect, leaf.contour.has_value(), {.leafId = id}}};
    QList<GlassArea> areas;
    if (leaf.node.openingType == OpeningType::shtulp) {
        for (qsizetype half = 0; half < leaf.sashes.size(); ++half)
            for (const GlassCell& cell : leaf.sashes[half].cells)
                areas.append({shtulpAreaKey(id, half == 0, cell.path), cell.rect, cell.contour.has_value(),
                    {.leafId = id, .sash = int(half), .cellPath = cell.path}});
        return areas;
    }
    const SashArea& sash = leaf.sashes.first();
    int number = 0;
    for (const GlassCell& cell : numberedCells(sash, frameContour))
        areas.append({innerAreaKey(id, QString::number(++number)), cell.rect, cell.contour.has_value(),
            {.leafId = id, .cellPath = cell.path}});
    if (areas.isEmpty() && !sash.cells.isEmpty())
        areas.append({sectionAreaKey(id), sash.glass, sash.contour.has_value(), {.leafId = id}});
    return areas;
}

QList<GlassArea> glassAreas(const PaneLayout& layout)
{
    QList<GlassArea> areas;
    for (const LeafArea& leaf : layout.leaves)
        areas << glassAreasOf(leaf, layout.frame.contour);
    return areas;
}

QHash<QString, PaneGlass> paneGlassByKey(const PaneLayout& layout)
{
    AreaMap areas(layout.leaves.size());
    for (const LeafArea& leaf : layout.leaves) {
        const PaneNames pane{leaf.node.paneId, u"path:"_s + leaf.number};
        if (leaf.sashes.isEmpty())
            areas.add("section:"_L1, pane, QString(), {leaf.rect, leaf.visibleRect, leaf.contour});
        else if (leaf.node.openingType == OpeningType::shtulp)
            addShtulp(areas, pane, leaf.sashes);
        else
            addSash(areas, pane, leaf.sashes.first(), layout.frame.contour);
    }
    return areas.take();
}

QHash<QString, QRectF> paneRectsByKey(const PaneLayout& layout)
{
    const QHash<QString, PaneGlass> areas = paneGlassByKey(layout);
    QHash<QString, QRectF> rects;
    for (auto area = areas.begin(); area != areas.end(); ++area)
        rects.insert(area.key(), area->rect);
    return rects;
}
