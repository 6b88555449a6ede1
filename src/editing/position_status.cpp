#include "editing/position_status.h"

#include "construction/filling/filling_rules.h"
#include "construction/geometry/outer_shape.h"
#include "core/json.h"
#include "core/text.h"
#include "editing/opening_blockers.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// What is said about a position, with its machine code. The server may send more codes than texts: those stand at the
// end, so that each code keeps the place of its text.
struct Reason {
    QString text;
    QString code;
};

QList<Reason> reasonsOf(const QJsonObject& status)
{
    const QJsonArray texts = listOf(status, u"reasons");
    const QJsonArray codes = listOf(status, u"reason_codes");
    QList<Reason> reasons;
    QList<Reason> withoutText;
    for (qsizetype at = 0; at < std::max(texts.size(), codes.size()); ++at) {
        const Reason reason{textOf(texts.at(at)).trimmed(), textOf(codes.at(at)).trimmed()};
        if (!reason.text.isEmpty())
            reasons.append(reason);
        else if (!reason.code.isEmpty())
            withoutText.append(reason);
    }
    return reasons + withoutText;
}

QJsonObject withReasons(QJsonObject status, const QList<Reason>& reasons)
{
    QJsonArray texts;
    QJsonArray codes;
    for (const Reason& reason : reasons) {
        if (!reason.text.isEmpty())
            texts.append(reason.text);
        codes.append(reason.code);
    }
    status.insert("reasons"_L1, texts);
    if (std::ranges::any_of(reasons, [](const Reason& reason) { return !reason.code.isEmpty(); }))
        status.insert("reason_codes"_L1, codes);
    else
        status.remove(u"reason_codes"_s);
    return status;
}

QJsonObject statusSaying(const QString& status, const QString& reason)
{
    return {{u"status"_s, status}, {u"reasons"_s, QJsonArray{reason}}};
}

bool isAboutFilling(const QString& reason)
{
    const QString text = reason.toLower();
    return text.contains(u"стеклопакет"_s) || text.contains(u"штапик"_s);
}

bool isHardwareReason(const Reason& reason)
{
    const QString code = reason.code.toLower();
    for (const auto start : {"hardware_"_L1, "accado_"_L1, "office_door_hardware_"_L1, "aluminum_threshold_"_L1,
             "office_door_aluminum_threshold_"_L1})
        if (code.startsWith(start))
            return true;
    if (code == "canonical_inputs_inconsistent"_L1)
        return true;
    const QString text = reason.text.toLower();
    const auto has = [&](QStringView word) { return text.contains(word); };
    return (has(u"нажимн") && has(u"замок") && has(u"петл") && has(u"вставк"))
        || (has(u"ответн") && has(u"план") && (has(u"accado") || has(u"maco") || has(u"фурнитур")));
}

bool isReasonForLaterStep(const PositionFacts& facts, const Reason& reason)
{
    const SpecStep step = facts.progress.step;
    if (reason.text.isEmpty()) // a code alone can't tell people anything about their step
        return isHardwareReason(reason);
    if (step == SpecStep::hardware)
        return false;
    const QString text = reason.text.toLower();
    const bool isDoorHardware =
        isDoorConstruction(facts.construction()) && text.contains(u"офисн"_s) && text.contains(u"фурнитур"_s);
    return isHardwareReason(reason) || isDoorHardware || (step == SpecStep::frame && isAboutFilling(text));
}

// A remainder that only asks for a check blocks nothing.
QString statusForRemainingReasons(const QString& status, const QList<Reason>& reasons)
{
    const auto asksForCheck = [](const Reason& reason) {
        const QString text = reason.text.toLower();
        return text.isEmpty() || text.contains(u"нужна проверка"_s) || text.contains(u"нет совместимой фурнитуры"_s);
    };
    return status == "blocked"_L1 && std::ranges::all_of(reasons, asksForCheck) ? u"review"_s : status;
}

QJsonObject withoutLaterSteps(const PositionFacts& facts, const QJsonObject& status)
{
    const QList<Reason> all = reasonsOf(status);
    QList<Reason> kept = all;
    kept.removeIf([&](const Reason& reason) { return isReasonForLaterStep(facts, reason); });
    const bool hasTexts = !all.isEmpty() && !all.first().text.isEmpty();
    if (!hasTexts || kept.size() == all.size())
        return status;
    QJsonObject shown = withReasons(status, kept);
    const bool isReady = kept.isEmpty() || kept.first().text.isEmpty();
    shown.insert("status"_L1, isReady ? u"ready"_s : statusForRemainingReasons(textOf(status, u"status"), kept));
    return shown;
}

QJsonObject withDoorInfoMessages(const PositionFacts& facts, QJsonObject status)
{
    const QString aboutDoors =
        u"Дверная фурнитура выбирается вручную: строки сохраняются в заказе, но production-ready расчёт будет подключён отдельным шагом. Оконный ACCADO-подбор для офисной двери не применяется."_s;
    QStringList messages = textsOf(listOf(status, u"info_messages"));
    if (facts.progress.step == SpecStep::hardware && isDoorConstruction(facts.construction())
        && !messages.contains(aboutDoors))
        messages.append(aboutDoors);
    if (!messages.isEmpty())
        status.insert("info_messages"_L1, QJsonArray::fromStringList(messages));
    return status;
}

} // namespace

// The server's last word, as long as nobody has changed what it is about.
static QJsonObject savedStatusOf(const PositionFacts& facts)
{
    const bool isAsSaved = facts.host.isViewOnly || facts.opened == facts.construction();
    const bool isOfModule = isAsSaved && facts.host.savedStatus.isEmpty(); // an assembled position has none of its own
    return isOfModule ? objectOf(facts.draft.activeModule().item, u"position_status") : facts.host.savedStatus;
}

QJsonObject savedStatusWithStatics(const PositionFacts& facts, const QJsonObject& statics)
{
    QJsonObject status = savedStatusOf(facts);
    if (!statics.isEmpty())
        status.insert("statics_analysis"_L1, statics);
    return status;
}

QJsonObject interimPositionStatus(const PositionFacts& facts)
{
    const PreviewAnswer& answer = facts.answers.status;
    if (facts.awaited.isLacking && !facts.awaited.isOnItsWay) // the server isn't asked
        return {{u"status"_s, u"review"_s}, {u"reasons"_s, QJsonArray()}};
    const QJsonObject saved = savedStatusOf(facts);
    const bool isJustOpened = answer.value.isEmpty() && facts.opened == facts.construction();
    if (answer.isLoading && isJustOpened && !saved.isEmpty())
        return saved;
    if (answer.isLoading)
        return statusSaying(u"input_required"_s, checkUnderWay);
    if (!answer.error.isEmpty())
        return statusSaying(u"review"_s, u"Не удалось проверить актуальный статус позиции. Повторите подбор."_s);
    return answer.value.isEmpty() ? saved : answer.value;
}

// The step of the frame says it as well, but a stored position opens at its last one.
static void addArchWithoutLegs(const Construction& arch, QStringList& blockers)
{
    const double rise = archRiseMm(arch.outerShape, arch.width, arch.height);
    if (isArchWithLegs(arch.outerShape) && arch.height <= rise)
        blockers.append(
            u"Общая высота должна быть больше половины ширины (%1 мм), чтобы у арки были прямые ноги."_s.arg(
                std::llround(rise)));
}

QJsonObject positionStatusWithBlockers(const PositionFacts& facts)
{
    QJsonObject status = interimPositionStatus(facts);
    QStringList blockers = openingApplicabilityBlockers(facts);
    addArchWithoutLegs(facts.construction(), blockers);
    if (archTechnologyMissing(facts) && !facts.production.rules.isLoading())
        blockers.append(
            u"Не загружены настройки технологии арки. Сохранение отключено, чтобы не зафиксировать неверные сварочные стыки."_s);
    QStringList unread = facts.awaited.failures;
    if (archTechnologyMissing(facts))
        unread.removeAll(facts.production.rules.error()); // told above
    const bool isBlocked = !blockers.isEmpty();
    blockers += unread;
    if (blockers.isEmpty())
        return status;
    QList<Reason> reasons = reasonsOf(status);
    auto place = std::ranges::find_if(reasons, [](const Reason& reason) { return reason.text.isEmpty(); });
    for (const QString& blocker : std::as_const(blockers))
        if (std::ranges::find(reasons, blocker, &Reason::text) == reasons.end())
            place = reasons.insert(place, {blocker, {}}) + 1;
    status = withReasons(status, reasons);
    if (isBlocked || textOf(status, u"status") != "blocked"_L1)
        status.insert("status"_L1, isBlocked ? u"blocked"_s : u"review"_s);
    return status;
}

QJsonObject effectivePositionStatus(const PositionFacts& facts)
{
    const QJsonObject status = positionStatusWithBlockers(facts);
    const bool needsFillingChoice = facts.progress.step == SpecStep::filling && !facts.host.isViewOnly
        && !isFillingStepComplete(facts.construction());
    if (needsFillingChoice && std::ranges::all_of(textsOf(listOf(status, u"reasons")), isAboutFilling))
        return statusSaying(u"input_required"_s, u"Выберите заполнение или пункт «Без заполнения»."_s);
    return status.isEmpty() ? status : withDoorInfoMessages(facts, withoutLaterSteps(facts, status));
}

bool isToldByStatus(const PositionFacts& facts, const QString& failure)
{
    return facts.host.viewSettings.showPositionStatus && facts.awaited.failures.contains(failure);
}

bool archTechnologyMissing(const PositionFacts& facts)
{
    const ProductionRules* rules = facts.production.rules.get();
    return isArchWithLegs(facts.construction().outerShape) && !facts.host.isViewOnly
        && (!rules || !rules->overridesError.isEmpty() || !facts.production.rules.error().isEmpty());
}

QJsonObject staticsAnalysisOf(const QJsonObject& status)
{
    return objectOf(status, u"statics_analysis");
}

bool shouldShowStaticsCard(const PositionFacts& facts)
{
    const bool isAwaited = isNonBlank(facts.host.orderId) || !facts.host.staticsSettings.isEmpty();
    return (isAwaited && !facts.host.isViewOnly) || !staticsAnalysisOf(effectivePositionStatus(facts)).isEmpty();
}
