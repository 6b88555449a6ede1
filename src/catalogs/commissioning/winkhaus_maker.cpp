#include "catalogs/commissioning/commissioning.h"

using namespace Qt::StringLiterals;

namespace {

// The first option counts until something else is chosen.
struct WinkhausDecision {
    QString key, label, help;
    QList<DecisionOption> options;

    QString codeIn(const Commissioning& commissioning) const
    {
        return allowedValueOr(decisionOf(commissioning, key), options, options.first().code);
    }
};

const QList<WinkhausDecision>& winkhausDecisions()
{
    static const QList<WinkhausDecision> decisions{
        {u"winkhaus_turn_tilt_standard_package_family"_s, u"Стандартная поворотно-откидная схема"_s,
            u"Основная комплектация поворотно-откидной створки."_s,
            {{u"winkhaus_turn_tilt_fixed_handle_standard_d15"_s, u"Фиксированная высота ручки (GAK)"_s},
                {u"winkhaus_turn_tilt_variable_or_center_handle_standard_d15"_s,
                    u"Вариационная высота ручки (GAK/GAM)"_s}}},
        {u"winkhaus_turn_tilt_security_package_family"_s, u"Противовзломная поворотно-откидная схема"_s,
            u"Выберите требуемый уровень защиты WK1/RC1N или WK2/RC2."_s,
            {{u"winkhaus_turn_tilt_fixed_handle_security_wk1_rc1n_d15"_s, u"WK1/RC1N — фиксированная высота ручки"_s},
                {u"winkhaus_turn_tilt_central_handle_security_wk1_rc1n_d15"_s,
                    u"WK1/RC1N — вариационная высота ручки"_s},
                {u"winkhaus_turn_tilt_fixed_handle_security_wk2_rc2_d15"_s, u"WK2/RC2 — фиксированная высота ручки"_s},
                {u"winkhaus_turn_tilt_central_handle_security_wk2_rc2_d15"_s,
                    u"WK2/RC2 — вариационная высота ручки"_s}}},
        {u"winkhaus_turn_tilt_tilt_first_package_family"_s, u"Сначала откидывание (Tilt First)"_s,
            u"Основная схема для створки с безопасной очередностью открывания."_s,
            {{u"winkhaus_turn_tilt_fixed_handle_tilt_first_d15"_s, u"Tilt First — фиксированная высота ручки"_s},
                {u"winkhaus_turn_tilt_central_handle_tilt_first_d15"_s, u"Tilt First — вариационная высота ручки"_s}}},
        {u"winkhaus_shtulp_passive_package_family"_s, u"Пассивная штульповая створка"_s,
            u"Способ запирания пассивной створки в штульповой паре."_s,
            {{u"shtulp_passive_drive_kyo"_s, u"Пассивная створка с приводом GASK"_s},
                {u"winkhaus_shtulp_passive_drive_gasm"_s, u"Пассивная створка с приводом GASM"_s}}},
    };
    return decisions;
}

QList<OnboardingSection> winkhausSections(const Commissioning& commissioning)
{
    OnboardingSection schemes{.key = u"schemes"_s,
        .title = u"Схемы створок"_s,
        .description = u"Основные схемы створок, противовзлома и штульпа."_s,
        .icon = u"vertical_split"_s,
        .heading = u"Схемы створок"_s};
    for (const WinkhausDecision& decision : winkhausDecisions())
        schemes.rows.append({.key = decision.key,
            .label = decision.label,
            .help = decision.help,
            .value = decision.codeIn(commissioning),
            .options = decision.options});
    return {schemes};
}

Commissioning winkhausDecided(Commissioning commissioning, const QString& rowKey, const QString& value)
{
    commissioning.changes.insert(rowKey, value);
    return commissioning;
}

QJsonObject winkhausBody(const Commissioning& commissioning)
{
    QJsonObject body;
    for (const WinkhausDecision& decision : winkhausDecisions())
        body.insert(decision.key, decision.codeIn(commissioning));
    return body;
}

} // namespace

const HardwareMaker winkhausMaker{
    .systemCode = u"winkhaus-activpilot-concept-v1"_s,
    .name = u"Winkhaus activPilot"_s,
    .shortName = u"Winkhaus"_s,
    .title = u"Ввод Winkhaus activPilot в работу"_s,
    .saveText = u"Сохранить Winkhaus"_s,
    .savedText = u"Ввод Winkhaus activPilot сохранён"_s,
    .failedText = u"Не удалось сохранить Winkhaus activPilot: "_s,
    .priceListGap = u"Для Winkhaus activPilot заводские настройки пока не сверяются сервером с подтверждённым "
                    "ассортиментом. До этой связи прайс нельзя безопасно использовать как ограничение подбора."_s,
    .readinessText = u"Какие режимы Winkhaus уже можно использовать в работе."_s,
    .sections = &winkhausSections,
    .decided = &winkhausDecided,
    .body = &winkhausBody,
};
