#include "construction/hardware/maco_options.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int mostKlgOfTurnSashMm = 1300; // with hidden hinges

bool isMultiPower(const MacoOptionSpec& option)
{
    return option.code == "multi_power"_L1;
}

QString macoOptionRangeText(const MacoOptionSpec& option)
{
    if (isMultiPower(option))
        return u"KLG от %1 до %2 мм для поворотной створки и от %1 до %3 мм для поворотно-откидной"_s
            .arg(*option.leastKlgMm)
            .arg(mostKlgOfTurnSashMm)
            .arg(*option.mostKlgMm);
    QStringList parts{u"KLG"_s};
    if (option.leastKlgMm)
        parts.append(u"от %1 мм"_s.arg(*option.leastKlgMm));
    if (option.mostKlgMm)
        parts.append(u"до %1 мм"_s.arg(*option.mostKlgMm));
    return parts.join(u' ');
}

QString openingReason(const MacoOptionSpec& option)
{
    if (isMultiPower(option))
        return u"в текущей конструкции нет поворотной или поворотно-откидной створки, для которой в каталоге MACO "
               "заведен MULTI POWER."_s;
    const bool fitsTurn = option.openingTypes.contains("turn"_L1);
    const bool fitsTurnTilt = option.openingTypes.contains("turn_tilt"_L1);
    if (!fitsTurn && !fitsTurnTilt)
        return u"для текущего типа открывания опция не подтверждена каталогом MACO."_s;
    const QString sash = fitsTurn && fitsTurnTilt ? u"поворотной или поворотно-откидной"_s
        : fitsTurn                                ? u"поворотной"_s
                                                  : u"поворотно-откидной"_s;
    return u"%1 применяется только к %2 створке. Измените тип открывания, чтобы опция стала доступной."_s.arg(
        option.title, sash);
}

} // namespace

const QList<MacoOptionSpec>& macoOptionCatalog()
{
    static const QStringList both{u"turn"_s, u"turn_tilt"_s};
    static const QStringList turnOnly{u"turn"_s};
    static const QList<MacoOptionSpec> catalog{
        {u"multi_power"_s, u"Скрытые петли"_s,
            u"Скрытая петлевая группа MACO MULTI POWER: петли не видны при закрытом окне. Применяется для более "
            u"чистого "
            "внешнего вида, плотной герметизации и тяжелых створок в подтвержденном диапазоне каталога."_s,
            both, 465, 1650},
        {u"opening_restrictor"_s, u"Ограничитель открывания"_s,
            u"Ограничивает угол открывания створки и может удерживать ее в выбранном положении за счет тормоза. "
            "Применяется, когда нужно защитить откосы, мебель или снизить риск резкого распахивания."_s,
            both},
        {u"opening_blocker"_s, u"Блокиратор"_s,
            u"Блокиратор открывания ограничивает нежелательное полное открывание створки. Применяется для "
            "дополнительного контроля доступа к открыванию, например в детских комнатах или общественных "
            "помещениях."_s,
            both},
        {u"lockable_opening_blocker"_s, u"Блокиратор с ключом"_s,
            u"Запираемый блокиратор открывания с управлением ключом. Применяется там, где открывание створки должен "
            "разрешать только ответственный человек."_s,
            both},
        {u"concealed_opening_blocker"_s, u"Скрытый блокиратор"_s,
            u"Скрытый блокиратор открывания ставится по стороне петли и меньше заметен на окне. Применяется, когда "
            "нужен контроль открывания без видимого наружного аксессуара."_s,
            both},
        {u"turn_hinge_security"_s, u"Защита петли"_s,
            u"Защита поворотной петли от снятия створки. Применяется как дополнительный защитный элемент на поворотных "
            "створках, особенно когда важна противовзломная стойкость петлевой стороны."_s,
            turnOnly},
        {u"multi_vent"_s, u"Multi-Vent"_s,
            u"Проветриватель Multi-Vent ограничивает и фиксирует положение створки для контролируемого притока "
            u"воздуха. "
            "Удобен, когда клиенту нужно регулировать проветривание без полного открывания."_s,
            both},
        {u"ventilator"_s, u"Проветриватель"_s,
            u"Проветриватель MACO по стороне петли дает отдельный режим притока воздуха. Применяется для регулярного "
            "проветривания, когда полное открывание створки не нужно."_s,
            both},
        {u"turn_ventilator"_s, u"Проветриватель поворотный"_s,
            u"Проветриватель для поворотного окна. Применяется на створках без откидного режима, чтобы дать "
            u"управляемое "
            "проветривание через положение ручки."_s,
            turnOnly},
    };
    return catalog;
}

QList<OptionSash> optionSashFacts(const QList<QJsonObject>& sashes)
{
    QList<OptionSash> facts;
    for (const QJsonObject& sash : sashes) {
        const QString opening = textOf(sash, u"opening_type");
        facts.append({opening == "turnTilt"_L1 ? u"turn_tilt"_s : opening, parseInteger(sash.value("klg_mm"_L1))});
    }
    return facts;
}

MacoOptionRules::MacoOptionRules(const Construction& construction, const QList<QJsonObject>& sashes)
    : sashes_(optionSashFacts(sashes)), leaves_(construction.rootSection)
{
}

QList<OptionSash> MacoOptionRules::macoOptionSashes(const MacoOptionSpec& option) const
{
    QList<OptionSash> fitting = sashes_;
    fitting.removeIf([&](const OptionSash& sash) { return !option.openingTypes.contains(sash.openingCode); });
    return fitting;
}

bool MacoOptionRules::macoOptionOpeningFits(const MacoOptionSpec& option) const
{
    return sashes_.isEmpty() ? leaves_.hasTurnTiltOrShtulp() : !macoOptionSashes(option).isEmpty();
}

bool MacoOptionRules::macoOptionKlgFits(const MacoOptionSpec& option) const
{
    return std::ranges::all_of(macoOptionSashes(option), [&](const OptionSash& sash) {
        const bool isNarrower = isMultiPower(option) && sash.openingCode == "turn"_L1;
        const std::optional<int> most = isNarrower ? mostKlgOfTurnSashMm : option.mostKlgMm;
        return !sash.klgMm
            || ((!option.leastKlgMm || *sash.klgMm >= *option.leastKlgMm) && (!most || *sash.klgMm <= *most));
    });
}

bool MacoOptionRules::macoOptionApplicable(const MacoOptionSpec& option) const
{
    return macoOptionReason(option).isEmpty();
}

QString MacoOptionRules::macoOptionReason(const MacoOptionSpec& option) const
{
    if (isMultiPower(option) && leaves_.has(OpeningType::shtulp))
        return u"для MACO-штульпа пока подтверждён только базовый видимый комплект. Скрытая штульповая схема MULTI "
               "POWER будет доступна после ввода отдельного каталожного рецепта активной и пассивной створки."_s;
    if (!macoOptionOpeningFits(option))
        return openingReason(option);
    if (macoOptionKlgFits(option))
        return {};
    QStringList widths;
    for (const OptionSash& sash : macoOptionSashes(option))
        if (sash.klgMm)
            widths.append(QString::number(*sash.klgMm));
    return u"каталог MACO подтверждает эту опцию для %1. Текущий KLG: %2 мм."_s.arg(
        macoOptionRangeText(option), widths.join(u", "_s));
}
