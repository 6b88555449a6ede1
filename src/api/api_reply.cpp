#include "api/api_reply.h"

#include "core/text.h"

#include <QRegularExpression>
#include <QUrl>

#include <algorithm>

using namespace Qt::StringLiterals;

static QString statusMessage(int status)
{
    switch (status) {
    case 403:
        return u"Недостаточно прав для этого действия"_s;
    case 404:
        return u"Запись не найдена, возможно, её уже удалили"_s;
    case 422:
        return u"Сервер не принял данные, проверьте поля"_s;
    default:
        return u"Ошибка сервера (%1)"_s.arg(status);
    }
}

ApiException::ApiException(int status, QString text, QJsonValue reason)
    : std::runtime_error(u"ApiException(%1): %2"_s.arg(status).arg(text).toStdString()), statusCode(status),
      hasServersWords(!text.isEmpty()), message(hasServersWords ? std::move(text) : statusMessage(status)),
      detail(std::move(reason))
{
}

ConnectionError::ConnectionError(const QString& text, Cause why)
    : std::runtime_error(text.toStdString()), cause(why) { }

static QString connectionText(ConnectionError::Cause cause)
{
    switch (cause) {
    case ConnectionError::Cause::timeout:
        return u"сервер не ответил вовремя"_s;
    case ConnectionError::Cause::certificateDate:
        return u"защищённое соединение не установлено, проверьте дату и время на компьютере"_s;
    case ConnectionError::Cause::brokenOff:
    case ConnectionError::Cause::unreachable:
        break;
    }
    return u"нет соединения с сервером"_s;
}

QString messageOf(const std::exception& failure, const QString& otherwise)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    if (!answer)
        return otherwise;
    if (answer->hasServersWords || otherwise.isEmpty())
        return answer->message;
    return otherwise + u": "_s + failureText(failure);
}

bool mayHaveArrived(const std::exception& failure)
{
    using Cause = ConnectionError::Cause;
    if (const auto* connection = dynamic_cast<const ConnectionError*>(&failure))
        return connection->cause != Cause::unreachable && connection->cause != Cause::certificateDate;
    return !isRefusedByServer(failure);
}

bool isRefusedByServer(const std::exception& failure)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    return answer && answer->statusCode < 500;
}

QString failureText(const std::exception& failure)
{
    if (const auto* answer = dynamic_cast<const ApiException*>(&failure))
        return answer->hasServersWords ? answer->message : uncapitalized(answer->message);
    if (const auto* connection = dynamic_cast<const ConnectionError*>(&failure))
        return connectionText(connection->cause);
    if (dynamic_cast<const FormatError*>(&failure)) {
        qWarning("An answer of the server cannot be used: %s", failure.what());
        return u"сервер прислал повреждённый ответ, повторите позже"_s;
    }
    return QString::fromUtf8(failure.what());
}

QString wordsOfFailure(const std::exception& failure, const QString& whatFailed)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && refusal->hasServersWords ? refusal->message : whatFailed + u": "_s + failureText(failure);
}

namespace {

QByteArray charsetOf(const QByteArray& contentType)
{
    static const QRegularExpression charset(
        u"charset\\s*=\\s*\"?([^\";\\s]+)"_s, QRegularExpression::CaseInsensitiveOption);
    return charset.match(QString::fromLatin1(contentType)).captured(1).toLatin1().toLower();
}

} // namespace

QByteArray responseUtf8(const ApiReply& reply)
{
    const QByteArray contentType = reply.header("content-type");
    const QByteArray charset = charsetOf(contentType);
    const bool isJson = contentType.split(';').first().trimmed().toLower() == "application/json";
    const bool isUtf8 = charset == "utf-8" || charset == "utf8" || (charset.isEmpty() && isJson);
    return isUtf8 ? reply.body : QString::fromLatin1(reply.body).toUtf8();
}

QJsonValue responseJson(const ApiReply& reply)
{
    return decodeJson(responseUtf8(reply));
}

static const QString unexpectedAnswer = u"Сервер прислал не то, что ожидалось"_s;

QJsonObject responseObject(const ApiReply& reply)
{
    return requiredObject(responseJson(reply));
}

QJsonObject requiredObject(const QJsonValue& answer)
{
    if (!answer.isObject())
        throw FormatError(unexpectedAnswer);
    return answer.toObject();
}

QJsonObject requiredAnswer(const QJsonObject& answer)
{
    if (answer.isEmpty())
        throw FormatError(unexpectedAnswer);
    return answer;
}

QJsonValue apiErrorDetail(const ApiReply& reply)
{
    try {
        return std::as_const(reply).body.isEmpty() ? QJsonValue(QJsonValue::Undefined)
                                                   : responseJson(reply).toObject().value(u"detail");
    } catch (const FormatError&) {
        return QJsonValue::Undefined;
    }
}

namespace {

// Proxies send whole pages, frameworks lists of what was wrong with which field or "Internal Server Error": none of it
// is for a member, and laying out a text of megabytes stops the window.
QString readableMessageIn(const QJsonValue& detail)
{
    constexpr int longest = 400;
    const QString text = (detail.isObject() ? detail.toObject().value(u"message") : detail).toString().trimmed();
    const bool isMarkup = text.startsWith(u'<') || text.startsWith(u'{') || text.startsWith(u'[');
    const auto isRussian = [](QChar letter) { return letter.script() == QChar::Script_Cyrillic; };
    return text.size() > longest || isMarkup || std::ranges::none_of(text, isRussian) ? QString() : text;
}

} // namespace

QString apiErrorMessage(const ApiReply& reply)
{
    const QJsonValue detail = apiErrorDetail(reply);
    const bool hasDetail = !detail.isUndefined() && !detail.isNull();
    return readableMessageIn(hasDetail ? detail : QString::fromUtf8(reply.body));
}

QJsonArray unwrapListResponse(const QJsonValue& answer)
{
    const QJsonValue list = answer.isObject()
        ? firstOf(answer.toObject(), {"items"_L1, "results"_L1, "lines"_L1, "suggestions"_L1, "data"_L1})
        : answer;
    QJsonArray objects;
    for (const QJsonValue& item : list.toArray())
        if (item.isObject())
            objects.append(item);
    return objects;
}

QString fileNameFromContentDisposition(const QByteArray& header, const QString& fallback)
{
    static const QRegularExpression quoted(u"filename=\"([^\"]+)\""_s);
    static const QRegularExpression unfit(
        u"[<>:\"/\\\\|?*\\x00-\\x1f]"_s); // in a file name; some lead to other folders
    const QString name = quoted.match(QString::fromUtf8(header)).captured(1).replace(unfit, u"_"_s);
    return name.isEmpty() || name == u"." || name == u".." ? fallback : name;
}

QString encodeUriComponent(const QString& text)
{
    return QString::fromLatin1(QUrl::toPercentEncoding(text, "!'()*")); // the rest of the unreserved set is kept anyway
}
