#include "positions/save_answers.h"

#include "order_data/order_errors.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool isUnsupportedShtulpError(const QJsonObject& error)
{
    QStringList place;
    for (const QJsonValue& step : listOf(error, u"loc"))
        place << textOf(step);
    const qsizetype body = place.indexOf(u"body"_s), sashes = place.indexOf(u"sashes"_s);
    return textOf(error, u"input") == "shtulp"_L1 && body >= 0 && body < sashes
        && sashes < place.indexOf(u"opening_type"_s);
}

QString unprocessableText(const QJsonValue& detail)
{
    const std::optional<QString> code = apiErrorCode(detail);
    if (code == u"profile_supplier_assortment_blocked"_s)
        return u"В позиции сохранён профиль, которого нет в рабочем ассортименте поставщика. Выберите доступную замену "
               u"в "
               u"блоке «Выбранные профили»."_s;
    if (code == u"nonstandard_geometry_blocked"_s)
        for (const QJsonObject& issue : objectsOf(listOf(detail.toObject(), u"issues")))
            if (const QString message = trimmedTextOf(issue, u"message"); !message.isEmpty())
                return message;
    if (std::ranges::any_of(objectsOf(detail.toArray()), isUnsupportedShtulpError))
        return u"Штульповая створка пока не поддерживается для сохранения. Сейчас доступны: глухое, поворотное, "
               u"откидное "
               u"и поворотно-откидное открывание."_s;
    return {};
}

QStringList linesOf(const QJsonObject& blocker)
{
    QStringList lines;
    for (const QJsonObject& module : objectsOf(listOf(blocker, u"modules")))
        if (const QStringList reasons = textsOf(listOf(module, u"completionReasons")); !reasons.isEmpty())
            lines << u"Позиция %1: %2"_s.arg(textOr(module.value("moduleIndex"_L1), u"—"_s), reasons.join(u", "_s));
    if (const QStringList messages = textsOf(listOf(blocker, u"messages")); !messages.isEmpty())
        lines << messages.join(u", "_s);
    else if (const QString message = trimmedTextOf(blocker, u"message");
             !message.isEmpty() && !blocker.value("modules"_L1).isArray())
        lines << message;
    return lines;
}

} // namespace

QString saveErrorMessage(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    if (const QString text = refusal && refusal->statusCode == 422 ? unprocessableText(refusal->detail) : QString();
        !text.isEmpty())
        return text;
    QString reason = !refusal      ? u"Ошибка: "_s + failureText(failure)
        : refusal->hasServersWords ? u"Ошибка %1: %2"_s.arg(refusal->statusCode).arg(refusal->message)
                                   : refusal->message;
    if (!reason.endsWith(u'.'))
        reason += u'.';
    if (isRefusedByServer(failure)) // as it would be once more
        return reason + u" Позиция не сохранена, изменения остались на странице."_s;
    return reason
        + (mayHaveArrived(failure)
                ? u" Возможно, позиция ещё сохраняется. Сохраните её ещё раз: второй такой же не появится."_s
                : u" Позиция не сохранена, сохраните её ещё раз."_s);
}

QString assemblyCompletionBlockersText(const QJsonObject& preview)
{
    QStringList lines;
    for (const QJsonObject& blocker : objectsOf(listOf(preview, u"blockers")))
        lines << linesOf(blocker);
    if (lines.isEmpty())
        return u"Нельзя завершить сборку: проверьте изделия и соединители."_s;
    return u"Нельзя завершить сборку. "_s + lines.first(std::min<qsizetype>(lines.size(), 4)).join(u"; "_s);
}
