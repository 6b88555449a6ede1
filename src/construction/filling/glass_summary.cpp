#include "construction/filling/glass_summary.h"

#include "construction/filling/filling_rules.h"
#include "construction/filling/glass_formula.h"

using namespace Qt::StringLiterals;

// A panel or a single glass, by its own name and colour.
static SummaryBlock panelSummary(const GlassSnapshot& filling, const QString& text)
{
    SummaryBlock block{u"Заполнение"_s, {filling.fillingTypeName, text}};
    if (filling.thicknessMm)
        block.title += u" (%1 мм)"_s.arg(*filling.thicknessMm);
    if (const QString color = fillingColorWords(filling.fillingColorMode, filling.fillingColorName); !color.isEmpty())
        block.lines.append(u"Цвет: "_s + color);
    block.lines = dedupeSummaryLines(block.lines);
    return block;
}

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

    if (glass->fillingTypeSystemCode != "glass_unit"_L1)
        return panelSummary(*glass, text);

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
    return glassSnapshotOf(*chosen);
}
