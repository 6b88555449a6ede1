#include "demo/documents/workshop_parts.h"

#include "construction/geometry/area_keys.h"
#include "construction/geometry/glazing_bar_geometry.h"
#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

void addCut(QList<DemoCut>& cuts, const QString& name, const QString& article, double lengthMm, int count)
{
    const int length = int(std::round(lengthMm));
    if (length <= 0)
        return;
    for (DemoCut& cut : cuts) {
        if (cut.name == name && cut.article == article && cut.lengthMm == length) {
            cut.count += count;
            return;
        }
    }
    cuts.append({name, article, length, count});
}

// Two pieces for each direction.
void addRing(QList<DemoCut>& cuts, const QString& name, const QString& article, QSizeF size, double shorterBy = 0)
{
    addCut(cuts, name, article, size.width() - shorterBy, 2);
    addCut(cuts, name, article, size.height() - shorterBy, 2);
}

void addGlass(QList<DemoGlassUnit>& units, const GlassSnapshot& filling, QSizeF size)
{
    const int width = int(std::round(size.width()));
    const int height = int(std::round(size.height()));
    if (width <= 0 || height <= 0)
        return;
    const QString formula = filling.formula.isEmpty() ? filling.label : filling.formula;
    for (DemoGlassUnit& unit : units) {
        if (unit.formula == formula && unit.widthMm == width && unit.heightMm == height) {
            ++unit.count;
            return;
        }
    }
    units.append({formula, width, height, 1});
}

struct Chosen {
    QString article;
    QString reinforcement; // empty: none
};

Chosen chosen(const std::optional<ProfileElementSnapshot>& profile, const std::optional<ProfileElementSnapshot>& steel)
{
    return {profile ? profile->article : QString(), steel ? steel->article : QString()};
}

} // namespace

DemoWorkshopParts workshopPartsOf(const Construction& construction)
{
    constexpr double steelShorterBy = 30; // on both ends together
    DemoWorkshopParts parts;
    const ProfileSnapshot profile = construction.profileSnapshot.value_or(ProfileSnapshot());
    const Chosen frame = chosen(profile.frameElement, profile.frameReinforcementElement);
    const Chosen sash = chosen(profile.sashElement, profile.sashReinforcementElement);
    const Chosen mullion = chosen(profile.mullionElement, profile.mullionReinforcementElement);
    const auto beadFor = [&](const GlassSnapshot& filling) {
        const auto found = profile.glazingBeadElementsByThickness.constFind(filling.thicknessMm.value_or(0));
        return found != profile.glazingBeadElementsByThickness.constEnd() ? found->article
            : profile.glazingBeadElement                                  ? profile.glazingBeadElement->article
                                                                          : QString();
    };
    const auto ring = [&](const QString& name, const Chosen& of, QSizeF size) {
        addRing(parts.profiles, name, of.article, size);
        if (!of.reinforcement.isEmpty())
            addRing(parts.reinforcement, name, of.reinforcement, size, steelShorterBy);
    };
    const auto bar = [&](const QString& name, const MullionBand& band) {
        addCut(parts.profiles, name, mullion.article, band.end - band.start, 1);
        if (!mullion.reinforcement.isEmpty())
            addCut(parts.reinforcement, name, mullion.reinforcement, band.end - band.start - steelShorterBy, 1);
    };
    const auto glaze = [&](const QString& leafId, const QString& areaKey, const QRectF& visible, QSizeF unit) {
        if (construction.glassApplicability == ConfigApplicability::notApplicable)
            return;
        auto own = construction.fillingOverrides.constFind(areaKey);
        if (own == construction.fillingOverrides.constEnd()) // a cell has that of its sash, if there is one
            own = construction.fillingOverrides.constFind(sectionAreaKey(leafId));
        const bool hasOwn = own != construction.fillingOverrides.constEnd();
        if (!hasOwn && !construction.glassSnapshot) {
            ++parts.unfilledAreas;
            return;
        }
        const GlassSnapshot& filling = hasOwn ? *own : *construction.glassSnapshot;
        addGlass(parts.glass, filling, unit);
        addRing(parts.beads, u"Штапик"_s, beadFor(filling), visible.size());
    };

    ring(u"Рама"_s, frame, {construction.width, construction.height});
    const PaneLayout layout = layoutPanes(construction);
    for (const MullionBand& band : layout.mullions)
        bar(u"Импост"_s, band);
    for (const LeafArea& leaf : layout.leaves) {
        if (leaf.sashes.isEmpty())
            glaze(leaf.node.paneId, sectionAreaKey(leaf.node.paneId), leaf.rect, leaf.unitMm);
        for (qsizetype i = 0; i < leaf.sashes.size(); ++i) {
            const SashArea& area = leaf.sashes[i];
            ring(u"Створка"_s, sash, area.outer.size());
            for (const MullionBand& band : area.imposts)
                bar(u"Импост створки"_s, band);
            for (const GlassCell& cell : area.cells) {
                const QString key = leaf.sashes.size() > 1 ? shtulpAreaKey(leaf.node.paneId, i == 0, cell.path)
                    : cell.path == "0"_L1                  ? sectionAreaKey(leaf.node.paneId)
                                                           : innerAreaKey(leaf.node.paneId, cell.path);
                glaze(leaf.node.paneId, key, cell.rect, cell.unitMm);
            }
        }
    }
    const QString barArticle = textOf(objectOf(construction.decorativeBars, u"variant"), u"article");
    for (const DecorativeBarSegment& segment : decorativeBarAxes(construction.decorativeBars, layout)) {
        const bool isUpright = segment.orientation == SplitDirection::vertical;
        addCut(parts.glazingBars, isUpright ? u"Вертикальный шпрос"_s : u"Горизонтальный шпрос"_s, barArticle,
            QLineF(segment.start, segment.end).length(), 1);
    }
    return parts;
}

double metresOf(const QList<DemoCut>& cuts)
{
    double metres = 0;
    for (const DemoCut& cut : cuts)
        metres += cut.lengthMm / 1000.0 * cut.count;
    return metres;
}
