#include "construction/filling/glass_summary.h"

#include "construction/filling/glass_formula.h"

using namespace Qt::StringLiterals;

std::optional<SummaryBlock> glassUnitSummary(
    const Construction& construction, const std::optional<GlassSnapshot>& given)
{
    if (construction.glassApplicability == ConfigApplicability::notApplicable)
        return SummaryBlock{u"Остекление"_s, {u"без стеклопакета"_s}};
    const std::optional<GlassSnapshot>& glass = given ? given : construction.glassSnapshot;
    if (!glass)
        return std::nullopt;
    const QString formula = glass->formula.trimmed();
    const QString text = formula.isEmpty() ? glass->label.trimmed() : formula;
    if (text.isEmpty())
        return std::nullopt;

    const QStringList characteristics = glassCharacteristics(text, glass->featureTags);
    SummaryBlock block{u"Остекление"_s, {glassUnitDescription(text, characteristics), text}};
    if (glass->thicknessMm)
        block.title += u" (%1 мм)"_s.arg(*glass->thicknessMm);
    if (!characteristics.isEmpty())
        block.lines.append(u"Характеристики: "_s + characteristics.join(u", "_s));
    return block;
}

std::optional<GlassSnapshot> effectiveGlassSnapshot(
    const Construction& construction, const std::optional<ConstructorCatalogItem>& chosen)
{
    if (construction.glassApplicability == ConfigApplicability::notApplicable)
        return std::nullopt;
    if (!chosen)
        return construction.glassSnapshot;
    return GlassSnapshot{.id = chosen->id,
        .label = chosen->name,
        .formula = chosen->formula.isEmpty() ? chosen->name : chosen->formula,
        .thicknessMm = chosen->thicknessMm,
        .featureTags = chosen->featureTags};
}
