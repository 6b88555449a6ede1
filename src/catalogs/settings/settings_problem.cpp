#include "catalogs/settings/settings_problem.h"

#include "core/json.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

using Problem = std::optional<SettingsProblem>;
using Section = ProfileProductionSection;
using View = ProfileProductionCategoryView;

struct WholeRange {
    qint64 least, most;
    QString noNumber, tooSmall, tooLarge; // what is wrong then
};

QString problemOfWhole(const QString& typed, const WholeRange& range)
{
    const auto number = parseInteger(typed);
    if (!number)
        return range.noNumber;
    return *number < range.least ? range.tooSmall : *number > range.most ? range.tooLarge : QString();
}

QString validateGlazingGap(const QString& typed)
{
    return problemOfWhole(typed,
        {0, 20, u"Укажите зазор на стеклопакет целым числом."_s, u"Зазор на стеклопакет не может быть отрицательным."_s,
            u"Зазор на стеклопакет слишком большой."_s});
}

QString validateStockLength(const QString& typed, const QString& accusative, const QString& name)
{
    return problemOfWhole(typed,
        {1000, 20'000, u"Укажите %1 целым числом."_s.arg(accusative), name + u" слишком маленькая."_s,
            name + u" слишком большая."_s});
}

bool hasTwoDecimalsAtMost(const QString& typed)
{
    static const QRegularExpression number(u"\\A\\d+(?:[.,]\\d{1,2})?\\z"_s);
    return number.match(typed).hasMatch();
}

QString validateAllowance(const QString& typed, const QString& name)
{
    const QString text = typed.trimmed();
    if (text.isEmpty())
        return {};
    if (!hasTwoDecimalsAtMost(text))
        return name + u": укажите число с точностью до 0,01 мм."_s;
    constexpr double most = 20;
    return *parseNumericText(QStringView(text)) > most ? name + u" должен быть от 0 до 20 мм."_s : QString();
}

Problem validateNonstandardLimits(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    const auto problem = [](ProfileSetting setting, const QString& message) {
        return SettingsProblem{.message = message, .section = Section::nonstandard, .setting = setting};
    };
    const auto angle = [&settings](ProfileSetting setting) {
        return parseNumericText(QStringView(settingText(settings, setting)));
    };
    for (const ProfileSetting setting : {systemMinAngle, mullionMinAngle, sashMinAngle})
        if (!angle(setting))
            return problem(setting, u"Заполните минимальные углы числом в градусах."_s);
    constexpr double leastAngle = 10;
    if (*angle(systemMinAngle) < leastAngle)
        return problem(systemMinAngle, u"Системный минимум не может быть меньше 10°."_s);
    if (*angle(mullionMinAngle) < *angle(systemMinAngle))
        return problem(mullionMinAngle, u"Угол импоста не может быть острее системного минимума."_s);
    if (*angle(sashMinAngle) < *angle(systemMinAngle))
        return problem(sashMinAngle, u"Угол створки не может быть острее системного минимума."_s);
    const QString radius = settingText(settings, bendingRadius).trimmed();
    if (!radius.isEmpty() && !hasTwoDecimalsAtMost(radius))
        return problem(bendingRadius, u"Минимальный радиус гибки укажите числом с точностью до 0,01 мм."_s);
    return {};
}

Problem validateStrikePlateSelections(const ProfileSettings& settings)
{
    const auto problem = [](const QString& message, const QString& selection = {}) {
        return SettingsProblem{.message = message, .section = Section::strikePlates, .strikeSelection = selection};
    };
    if (settings.strikePlates.isLoading)
        return problem(u"Дождитесь загрузки ответных планок."_s);
    if (!settings.strikePlates.error.isEmpty())
        return problem(u"Повторите загрузку ответных планок перед сохранением."_s);
    for (const ProfileStrikeHardwareSystem& system : settings.strikePlates.value.hardwareSystems)
        for (const ProfileStrikeSetting& setting : system.settings)
            if (requiresStrikeChoice(setting) && strikeChoice(settings, system, setting).isEmpty())
                return problem(u"Выберите вариант «%1» для %2."_s.arg(setting.label, system.name()),
                    strikeSelectionKey(system, setting));
    return {};
}

// Zeros before and after the number do not count.
QString validateLinkQuantity(QString typed)
{
    static const QRegularExpression number(u"\\A\\d+(\\.\\d*)?\\z"_s), sevenBefore(u"\\A0*\\d{0,7}(\\.|\\z)"_s),
        threeAfter(u"\\A\\d+(\\.\\d{0,3}0*)?\\z"_s);
    typed.replace(u',', u'.');
    if (!number.match(typed).hasMatch())
        return u"Введите количество числом"_s;
    if (!sevenBefore.match(typed).hasMatch())
        return u"Укажите не более 7 знаков до запятой"_s;
    return threeAfter.match(typed).hasMatch() ? QString() : u"Укажите не более 3 знаков после запятой"_s;
}

struct ComponentProblem {
    QString message;
    bool isAboutUnit = false;
};

ComponentProblem problemOfComponent(const ProductionLink& link)
{
    const QString &name = link.target.name, quantity = link.quantity.trimmed(), unit = link.unit.trimmed();
    const auto isUnit = [](const QString& word) { return linkUnits().contains(word); };
    const ComponentProblem wrongUnit{
        u"Для комплектующего «%1» выберите единицу: шт, пара, м или компл."_s.arg(name), true};
    if (!quantity.isEmpty()) {
        if (const QString problem = validateLinkQuantity(quantity); !problem.isEmpty())
            return {u"%1 для комплектующего «%2»."_s.arg(problem, name)};
        if (linkQuantity(quantity).value_or(0) <= 0)
            return {u"Количество для связи «%1» должно быть больше нуля."_s.arg(name)};
    }
    if (!unit.isEmpty() && !isUnit(unit))
        return wrongUnit;
    if (linkQuantity(quantity.isEmpty() ? link.catalogQuantity : quantity).value_or(0) <= 0)
        return {u"Укажите количество для комплектующего «%1»."_s.arg(name)};
    return isUnit(unit.isEmpty() ? link.catalogUnit : unit) ? ComponentProblem() : wrongUnit;
}

Problem validateElementLinks(const ProfileSettings& settings)
{
    for (const ProductionLink& stored : settings.links) {
        const ProductionLink link = asSet(settings, stored);
        if (!link.isComponent() || !link.isEnabled || !isLinkActive(settings, link))
            continue;
        const bool isOfMullion = link.source.role == ProfileSystemElementRole::mullion;
        if (const auto [message, isAboutUnit] = problemOfComponent(link); !message.isEmpty())
            return SettingsProblem{.message = message,
                .section = isOfMullion ? Section::mullions : Section::components,
                .view = isOfMullion ? View::catalog : View::assignments,
                .linkGroup = assignmentGroupKey(link.type, link.source.id),
                .linkId = link.id,
                .isAboutUnit = isAboutUnit};
    }
    return {};
}

} // namespace

std::optional<SettingsProblem> problemOf(const ProfileSettings& settings)
{
    using enum ProfileSetting;
    const auto text = [&settings](ProfileSetting setting) { return settingText(settings, setting); };
    const SettingsProblem fields[] = {
        {.message = validateGlazingGap(text(glazingGap)), .section = Section::general, .setting = glazingGap},
        {.message = validateStockLength(text(stockLength), u"длину хлыста"_s, u"Длина хлыста"_s),
            .section = Section::general,
            .setting = stockLength},
        {.message = validateAllowance(text(weldAllowance), u"Припуск на сварочный шов"_s),
            .section = Section::frames,
            .setting = weldAllowance},
        {.message = validateAllowance(text(mullionAllowance), u"Припуск на обработку импоста"_s),
            .section = Section::mullions,
            .setting = mullionAllowance},
        {.message = validateStockLength(text(reinforcementStockLength), u"длину армирования"_s, u"Длина армирования"_s),
            .section = Section::reinforcement,
            .setting = reinforcementStockLength},
    };
    for (const SettingsProblem& problem : fields)
        if (!problem.message.isEmpty())
            return problem;
    for (const auto validate : {validateNonstandardLimits, validateStrikePlateSelections, validateElementLinks})
        if (Problem problem = validate(settings))
            return problem;
    return {};
}
