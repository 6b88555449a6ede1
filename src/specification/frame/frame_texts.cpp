/*
 * Words what the frame step says about an arch and about the height of the threshold.
 * archShapeSummary sorts an arch by its scheme and, for one with legs, uses the two helpers to
 * measure it. The helpers take millimetres and share a single subtraction, so the text and the
 * test for legs can't disagree.
 */
#include "specification/frame/frame_texts.h"

#include "construction/catalog_item.h"

#include <cmath>

using namespace Qt::StringLiterals;

double archLegHeightMm(const OuterShape& arch, double widthMm, double heightMm)
{
    return heightMm - archRiseMm(arch, widthMm, heightMm);
}

bool archHasLegs(const OuterShape& arch, double widthMm, double heightMm)
{
    // Strictly above zero: with a rise of 500 mm, a height of 500 leaves no legs and 501 leaves 1
    // mm. A height below the rise gives a negative length, which also counts as none.
    return archLegHeightMm(arch, widthMm, heightMm) > 0;
}

ArchShapeSummary archShapeSummary(const OuterShape& arch, double widthMm, double heightMm, bool areArchRulesLoaded)
{
    const auto rounded = [](double mm) { return QString::number(std::llround(mm)); };
    if (isArchWithLegs(arch)) {
        const QString radius = rounded(archRiseMm(arch, widthMm, heightMm));
        const bool hasLegs = archHasLegs(arch, widthMm, heightMm);
        // Missing rules come first, so measurements aren't presented as exact while the technology
        // is unknown.
        const QString text = !areArchRulesLoaded
            ? u"Не удалось загрузить настройки производства арки. Сварочные стыки скрыты, чтобы не показывать неверную "
              "технологию. Обновите экран перед сохранением."_s
            : hasLegs
            ? u"Точная полуокружность. Радиус и подъём: %1 мм. Высота прямых ног: %2 мм."_s.arg(
                radius, rounded(archLegHeightMm(arch, widthMm, heightMm)))
            : u"Общая высота должна быть больше половины ширины (%1 мм), чтобы у арки были прямые ноги."_s.arg(radius);
        // The kinds further down leave isBuildable at its default of false, so this is the one
        // summary that can be buildable.
        return {u"Арка с ногами"_s, text, u"arch-with-legs-summary"_s, areArchRulesLoaded && hasLegs};
    }
    if (isCircularSegmentArch(arch))
        return {u"Сегментная арка"_s, u"Сегментная арка пока не поддерживается производством."_s,
            u"unsupported-arch-summary"_s};
    if (arch.schemaVersion == 1)
        return {u"Арка старого формата"_s,
            u"Сохранён прежний приблизительный контур. Выберите «Арка с ногами» в меню формы, чтобы явно перейти на "
            "точную схему v2."_s,
            u"legacy-arch-summary"_s};
    return {u"Неподдерживаемая схема арки"_s,
        u"Этот subtype/schemaVersion не поддерживается. Выберите «Арка с ногами» в меню формы."_s,
        u"unsupported-arch-summary"_s};
}

QString productionNodeHeightNote(std::optional<double> heightMm, bool isNodeReady, const QString& blocker)
{
    // A blocker is used only when there is no height. Once a height is known, isNodeReady alone
    // picks between the two wordings.
    if (!heightMm)
        return blocker.isEmpty() ? u"Размер не подтверждён в производственном узле"_s : blocker;
    const QString height = formatTrimmedNumber(*heightMm);
    return isNodeReady ? u"Высота %1 мм — из производственного узла"_s.arg(height)
                       : u"Высота %1 мм из каталога · узел требует проверки"_s.arg(height);
}
