/*
 * Decides which filling a glass area has, and derives its colour and caption from that. The lookup
 * takes the area's own filling first and falls back to the glass of the whole construction. Where
 * neither exists, the rule for uniform glass decides between plain glass and the panel colour.
 * Nothing is painted here: the passes ask for values, and `contextOfPane` hands them a copy of the
 * context that knows the colour behind their strokes.
 */
#include "drawing/drawing_context.h"

#include "construction/geometry/area_keys.h"

using namespace Qt::StringLiterals;

namespace {

// One filling for everything that has none of its own.
bool usesUniformGlass(const DrawingContext& context)
{
    const Construction& construction = context.construction();
    // Without a snapshot this still holds as long as no area has a filling of its own: all areas
    // then show plain glass. One override is enough to turn the areas without a filling into
    // panels.
    return context.isGlassShown && (construction.glassSnapshot || construction.fillingOverrides.isEmpty());
}

// The pointer leads into the context's construction and must not outlive it.
const GlassSnapshot* uniformGlass(const DrawingContext& context)
{
    const auto& glass = context.construction().glassSnapshot;
    return usesUniformGlass(context) && glass ? &*glass : nullptr;
}

std::optional<QColor> glassKindColor(const QStringList& featureTags)
{
    QStringList tags;
    // Tags are compared in one spelling: without outer spaces, in small letters and with ё as е.
    for (const QString& tag : featureTags)
        tags.append(tag.trimmed().toLower().replace(u'ё', u'е'));
    // The order is a ranking: a glass with several of these tags gets the colour of the first
    // match.
    if (tags.contains(u"мультифункциональный"_s))
        return QColor(0xC6A6D7);
    if (tags.contains(u"триплекс"_s) || tags.contains(u"закаленное"_s) || tags.contains(u"армированное"_s))
        return QColor(0xD5B16A);
    if (tags.contains(u"энергосберегающий"_s))
        return QColor(0x8BBDE8);
    return {};
}

QColor glassFillColor(const DrawingContext& context, const GlassSnapshot* filling)
{
    const QColor glass = 0xEAF2F8;
    const auto tint = filling ? glassKindColor(filling->featureTags) : std::nullopt;
    return tint ? blended(*tint, glass, context.drawing.compact ? 0.24 : 0.36) : glass;
}

QString fillingCaption(const GlassSnapshot* filling)
{
    if (!filling)
        return {};
    const QString formula = filling->formula.trimmed();
    return formula.isEmpty() ? filling->label.trimmed() : formula;
}

} // namespace

std::optional<double> DrawingContext::handleHeight(const LeafArea& leaf) const
{
    const auto found = handleHeights.constFind(leaf.node.paneId);
    return found == handleHeights.constEnd() ? std::nullopt : std::optional(*found);
}

const GlassSnapshot* fillingForArea(
    const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell, int sash)
{
    if (!context.isGlassShown)
        return nullptr;
    // Without a cell the area is looked up under the path "0".
    const AreaTarget area{.leafId = leaf.node.paneId, .sash = sash, .cellPath = cell ? cell->path : u"0"_s};
    const GlassSnapshot* own = ownFillingOf(context.construction(), area);
    return own ? own : uniformGlass(context);
}

QColor areaGlassFillColor(const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell, int sash)
{
    const GlassSnapshot* filling = fillingForArea(context, leaf, cell, sash);
    // A null filling has two meanings. It is plain glass under the uniform rule and a panel
    // otherwise, so hidden glass ends in the panel colour.
    return filling || usesUniformGlass(context) ? glassFillColor(context, filling) : context.drawing.colors.panelColor;
}

DrawingContext contextOfPane(DrawingContext context, const LeafArea& leaf, int sash)
{
    const bool hasCells = sash < leaf.sashes.size() && !leaf.sashes[sash].cells.isEmpty();
    // The first cell speaks for the whole sash, even when its other cells are filled differently.
    // The context came by value, so the caller's colour stays.
    context.paneColor = areaGlassFillColor(context, leaf, hasCells ? &leaf.sashes[sash].cells.first() : nullptr, sash);
    return context;
}

QString areaGlassCaption(const DrawingContext& context, const LeafArea& leaf, const GlassCell* cell, int sash)
{
    const QString caption = fillingCaption(fillingForArea(context, leaf, cell, sash));
    // An own filling with neither formula nor label borrows the common caption.
    return caption.isEmpty() ? fillingCaption(uniformGlass(context)) : caption;
}

QColor frameOpeningFillColor(const DrawingContext& context)
{
    return usesUniformGlass(context) ? glassFillColor(context, uniformGlass(context))
                                     : context.drawing.colors.panelColor;
}

QColor profileColorOf(const Construction& construction)
{
    const bool isSeen =
        construction.laminationType == LaminationType::inside || construction.laminationType == LaminationType::both;
    switch (isSeen ? construction.lamination : LaminationColor::none) {
    case LaminationColor::anthracite:
        return 0x3E3E3E;
    case LaminationColor::goldenOak:
        return 0x8B6914;
    case LaminationColor::mahogany:
        return 0x6B2C1A;
    case LaminationColor::none:
    case LaminationColor::white:
        break;
    }
    return 0xEEEEEE;
}

QColor frameColorVariant(const QColor& profile)
{
    // The default light grey has a fixed partner; the other colours lose 0.2 of their lightness.
    if (profile == QColor(0xEEEEEE))
        return 0x999999;
    float hue = 0;
    float saturation = 0;
    float lightness = 0;
    profile.getHslF(&hue, &saturation, &lightness);
    // A lightness below 0 would give an invalid colour. Anthracite goes from about 0.24 to 0.04.
    return QColor::fromHslF(hue, saturation, std::max(lightness - 0.2F, 0.0F));
}
