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
    case 413:
        return u"Файл или текст слишком большой для сервера"_s;
    case 422:
        return u"Сервер не принял данные, проверьте поля"_s;
    case 429:
        return u"Слишком много запросов подряд, подождите минуту и повторите"_s;
    default:
        return u"Ошибка сервера (%1)"_s.arg(status);
    }
}

// Proxies send whole pages, frameworks "Internal Server Error" or "Field required": none of it is for a member, and
// laying out a text of megabytes stops the window.
static QString readableText(const QJsonValue& value)
{
    constexpr int longest = 400;
    const QString text = value.toString().trimmed();
    const bool isMarkup = text.startsWith(u'<') || text.startsWith(u'{') || text.startsWith(u'[');
    const auto isRussian = [](QChar letter) { return letter.script() == QChar::Script_Cyrillic; };
    return text.size() > longest || isMarkup || std::ranges::none_of(text, isRussian) ? QString() : text;
}

static QList<RefusedField> refusedFieldsIn(const QJsonValue& detail)
{
    QList<RefusedField> fields;
    for (const QJsonValue& one : detail.toArray()) {
        QStringList path;
        for (const QJsonValue& part : one["loc"_L1].toArray())
            if (part != "body"_L1)
                path.append(textOf(part));
        const QString said = textOf(one.isObject() ? one["msg"_L1] : one);
        const QString words = readableText(said.startsWith("Value error, "_L1) ? said.mid(13) : said);
        if (words.isEmpty())
            qWarning("The server refused %s: %s", qPrintable(path.join(u'.')), qPrintable(said.left(400)));
        fields.append({path, words});
    }
    return fields;
}

static QString wordsOf(const QList<RefusedField>& fields)
{
    QStringList words;
    for (const RefusedField& field : fields)
        if (!field.words.isEmpty() && !words.contains(field.words))
            words.append(field.words);
    return words.join(u"; "_s);
}

ApiException::ApiException(int status, QString text, QJsonValue reason)
    : std::runtime_error(u"ApiException(%1): %2"_s.arg(status).arg(text).toStdString()), statusCode(status),
      detail(std::move(reason)), refusedFields(refusedFieldsIn(detail))
{
    message = text.isEmpty() ? wordsOf(refusedFields) : std::move(text);
    hasServersWords = !message.isEmpty();
    if (!hasServersWords)
        message = statusMessage(status);
}

ApiException ApiException::naming(const FieldLabels& labels) const
{
    ApiException named = *this;
    QStringList unexplained;
    for (RefusedField& field : named.refusedFields) {
        QString row, label;
        for (const QString& key : std::as_const(field.path)) {
            if (const auto place = parseInteger(key))
                row = u" (строка %1)"_s.arg(*place + 1);
            if (const QString shown = labels.value(key); !shown.isEmpty()) {
                field.label = shown; // the innermost one that the form has
                label = u'«' + shown + u'»' + row;
            }
        }
        if (field.words.isEmpty() && !label.isEmpty() && !unexplained.contains(label))
            unexplained.append(label);
    }
    const QString told = wordsOf(refusedFields);
    if (!unexplained.isEmpty())
        named.message = (told.isEmpty() ? u"Сервер не принял данные, "_s : told + u"; "_s) + u"проверьте: "_s
            + unexplained.join(u", "_s);
    return named;
}

QList<RefusedField> refusedFieldsOf(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal ? refusal->refusedFields : QList<RefusedField>();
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
    return answer && answer->statusCode >= 400 && answer->statusCode < 500; // below it leads elsewhere, done or not
}

bool isRefusedForGood(const std::exception& failure)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    return answer && (answer->statusCode == 403 || answer->statusCode == 404);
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

// The same under the names that gateways and other servers have for it.
static QString readableMessageIn(const QJsonValue& answer)
{
    if (!answer.isObject())
        return readableText(answer);
    for (const QLatin1StringView key : {"detail"_L1, "message"_L1, "error"_L1}) {
        const QJsonValue part = answer[key];
        if (const QString text = readableMessageIn(part); part.isArray() || !text.isEmpty())
            return text; // a list tells it field by field
    }
    return {};
}

QString apiErrorMessage(const ApiReply& reply)
{
    try {
        return readableMessageIn(responseJson(reply));
    } catch (const FormatError&) {
        return readableText(QString::fromUtf8(reply.body));
    }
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
