/*
 * Turns the server's onboarding answer into branches that people can read. branchStatusesOf takes
 * the entries of `branch_statuses`, replaces known developer labels and keeps the raw status code.
 * onboardingBranchStatusText later turns that code into a word, a sentence, an icon, a color and a
 * flag for attention. Labels and codes that are not known here are passed on as they came.
 */
#include "catalogs/commissioning/branch_status.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

// The server names some branches as its developers do.
static QString branchLabel(const QString& sent)
{
    // Built once, on the first call. A key has to match the server's text to the character, which
    // is why one branch is listed with both "turn_tilt" and "turn-tilt".
    static const QHash<QString, QString> labels{
        {u"Первый KSR turn_tilt P"_s, u"Базовая поворотно-откидная створка"_s},
        {u"Первый KSR turn-tilt P"_s, u"Базовая поворотно-откидная створка"_s},
        {u"Профильные ответки [23]/[28]"_s, u"Ответные планки для профиля"_s},
        {u"RC / TiltSafe / security"_s, u"Противовзломные режимы RC / TiltSafe"_s},
        {u"Базовый штульп standard"_s, u"Базовый штульп"_s},
        {u"Профильные ответные планки v2"_s, u"Ответные планки для профиля"_s},
        {u"Security / i.S. / RC"_s, u"Противовзломные режимы i.S. / RC"_s},
        {u"Редкие group 10 стратегии"_s, u"Редкие штульповые варианты"_s},
        {u"Скрытые петли runtime overlay"_s, u"Скрытые петли"_s},
        {u"Скрытые петли standard turn-tilt"_s, u"Скрытые петли"_s},
        {u"Dornmass 25 и двери"_s, u"Фурнитура D25 и двери"_s},
    };
    return labels.value(sent, sent);
}

QList<HardwareBranchStatus> branchStatusesOf(const QJsonObject& onboarding, const QString& makerName)
{
    QList<HardwareBranchStatus> branches;
    // The maker's name stands in for a missing label, and "unknown" for a missing status; the
    // latter has no case of its own below and ends at the last return.
    for (const QJsonObject& branch : objectsOf(listOf(onboarding, u"branch_statuses")))
        branches.append({.label = branchLabel(textOr(branch.value("label"_L1), makerName)),
            .status = textOr(branch.value("status"_L1), u"unknown"_s)});
    return branches;
}

BranchStatusText onboardingBranchStatusText(const QString& status)
{
    if (status == "configured_for_production"_L1)
        return {u"готово"_s, u"Раздел полностью настроен и может использоваться в производстве."_s, u"check_circle"_s,
            &UiColors::success};
    if (status == "configured_for_preview"_L1)
        return {u"предварительная проверка"_s,
            u"Доступен для предварительной проверки, но ещё не подтверждён для производства."_s, u"visibility"_s,
            &UiColors::main};
    // Of the known codes only this one and "source_gap" set needsAttention, which marks the whole
    // readiness section.
    if (status == "enabled_unconfigured"_L1)
        return {u"нужна настройка"_s, u"Нужно завершить выбор вариантов в следующих разделах настройки."_s,
            u"warning"_s, &UiColors::error, true};
    if (status == "source_gap"_L1)
        return {u"пока недоступно"_s, u"Этот режим пока не подготовлен для использования в производстве."_s, u"block"_s,
            &UiColors::error, true};
    if (status == "deferred"_L1)
        return {u"отложено"_s, u"Поддержка этого режима запланирована на один из следующих этапов."_s, u"schedule"_s,
            &UiColors::accent};
    if (status == "not_enabled"_L1)
        return {u"выключено"_s, u"Система выключена для текущего производства."_s, u"info"_s};
    return {status, u"Состояние раздела требует проверки."_s, u"info"_s};
}
