/*
 * Turns a position's status JSON into the line, colour, reasons, remarks and codes to show. The
 * code may first be softened by blockedAsInputRequired, then gets its look, and two special cases
 * replace the line. The caller's parts decide whether remarks and codes are included.
 */
#include "specification/status/position_status_text.h"

#include "core/json.h"
#include "editing/position_status.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool isChoiceReason(const QString& reason)
{
    const QString text = reason.toLower();
    // The reason is lowered first, so these phrases must be in lower case. Spellings with "ё" and
    // "е" are both listed because contains() tells them apart.
    return std::ranges::any_of(
        QStringList{u"выберите"_s, u"ещё не выбран"_s, u"еще не выбран"_s, u"не выбран"_s,
            u"отсутствует толщина стеклопакета"_s, u"отсутствуют сохранённые данные стеклопакета"_s,
            u"отсутствуют сохраненные данные стеклопакета"_s},
        [&](const QString& words) { return text.contains(words); });
}

struct StatusLook {
    QString label;
    QColor color;
};

StatusLook lookOf(const QString& status)
{
    if (status == "ready"_L1)
        return {u"Готово"_s, 0x2E7D32};
    if (status == "input_required"_L1)
        return {u"Ожидает ввода пользователя"_s, 0x8D6E4F};
    if (status == "review"_L1)
        return {u"Нужна проверка"_s, 0xF57C00};
    if (status == "blocked"_L1)
        return {u"Не поддерживается"_s, 0xC62828};
    return {u"Статус неизвестен"_s, 0x9E9E9E};
}

} // namespace

QString blockedAsInputRequired(const QString& status, const QStringList& reasons)
{
    // all_of is true for an empty list, so without the first test a "blocked" that gives no
    // reasons would turn into "input_required".
    const bool isChoiceOnly = !reasons.isEmpty() && std::ranges::all_of(reasons, isChoiceReason);
    return status == "blocked"_L1 && isChoiceOnly ? u"input_required"_s : status;
}

PositionStatusText positionStatusText(const QJsonObject& status, PositionStatusParts parts)
{
    const QString code = textOf(status, u"status");
    if (code.isEmpty())
        return {};
    const QStringList reasons = textsOf(listOf(status, u"reasons"));
    const QStringList messages = textsOf(listOf(status, u"info_messages"));
    const QString shown = blockedAsInputRequired(code, reasons);
    const StatusLook look = lookOf(shown);
    PositionStatusText text{.line = look.label, .color = look.color, .reasons = reasons};
    // As the only reason, a running check becomes the line itself and is not repeated below it.
    if (reasons == QStringList{checkUnderWay})
        std::tie(text.line, text.reasons) = std::pair(checkUnderWay, QStringList());
    // Asks the reasons as they came, not text.reasons, which may just have been emptied. Otherwise
    // a running check on a "ready" position would lose its line here.
    if (shown == "ready"_L1 && reasons.isEmpty())
        text.line = !parts.isWhole ? u"Замечаний пока нет."_s
            : messages.isEmpty()   ? u"Позиция собрана без замечаний."_s
                                   : u"Позиция собрана."_s;
    if (parts.hasMessages)
        text.messages = messages;
    if (parts.hasCodes)
        text.codes = textsOf(listOf(status, u"reason_codes")) + textsOf(listOf(status, u"info_codes"));
    return text;
}
