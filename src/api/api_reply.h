#pragma once

#include "core/json.h"
#include "core/task.h"

#include <QByteArray>
#include <QHash>
#include <QJsonArray>
#include <QJsonObject>

#include <optional>
#include <stdexcept>

// One whole answer of the server.
struct ApiReply {
    int status = 0;
    QHash<QByteArray, QByteArray> headers; // names in lower case
    QByteArray body;
    std::optional<int> authContextGeneration; // of the request that it answers; nothing for calls without a session

    QByteArray header(const QByteArray& lowerCaseName) const { return headers.value(lowerCaseName); }
};

// What the server did not like in a body: {"loc": ["body", "name"], "msg": "Value error, Склад закрыт"}.
struct RefusedField {
    QStringList path; // keys, and places in a list from 0
    QString words; // for people; empty: the server has none, and the log has what it said
    QString label = {}; // how the form names the field; empty: nobody has said so yet
};

using FieldLabels = QHash<QString, QString>; // by key

// Every answer outside 200 to 299.
class ApiException : public std::runtime_error {
public:
    ApiException(int status, QString text, QJsonValue reason);

    int statusCode;
    bool hasServersWords; // false: the message tells the status, or which fields were refused
    QString message; // for people; never empty
    QJsonValue detail; // as sent; undefined when there is none
    QList<RefusedField> refusedFields;

    // The same, naming the refused fields as the form does that was sent.
    ApiException naming(const FieldLabels& labels) const;
};

QList<RefusedField> refusedFieldsOf(const std::exception& failure);

// Whoever knows the labels of a form sends through this.
template <typename T> Task<T> namingFields(Task<T> write, FieldLabels labels)
{
    try {
        co_return co_await write;
    } catch (const ApiException& refusal) {
        throw refusal.naming(labels);
    }
}

// The request did not reach the server, or its answer did not reach us.
class ConnectionError : public std::runtime_error {
public:
    enum class Cause {
        brokenOff,
        timeout,
        unreachable, // nobody was there to take the request
        certificateDate, // by this computer's clock the server's certificate is not valid
    };

    explicit ConnectionError(const QString& text, Cause why = Cause::brokenOff);

    Cause cause;
};

// The answer belongs to a session that is over. No std::exception: whoever waited ends without a word.
struct AuthContextChangedError : Abandoned { };

// What to tell the member: the server's message, or `otherwise` for any other failure. A refusal without words adds its
// status: "Не удалось сохранить: ошибка сервера (502)".
QString messageOf(const std::exception& failure, const QString& otherwise);

// Whether the server may have done a write that failed like this: no answer came, or only that of a gateway which gave
// up on it. Whoever looks before he repeats makes one position with one click.
bool mayHaveArrived(const std::exception& failure);

// Whether the server itself said no. Not the opposite of mayHaveArrived(): a request that never reached the server has
// not arrived, and nobody has refused it.
bool isRefusedByServer(const std::exception& failure);

// Whether a read would be refused again however often it is tried: the member may not see that, or this server knows
// nothing of it. That is an answer, and stops nobody.
bool isRefusedForGood(const std::exception& failure);

// The reason in words that a member understands, for sentences that end with it: "Не удалось удалить: " + ... It begins
// with a small letter unless the server wrote it. What exactly was wrong with a damaged answer goes to the log.
QString failureText(const std::exception& failure);

// For a line of its own. The server's own words stand alone; any other failure follows what it kept from happening: "Не
// удалось удалить артикул: нет соединения с сервером".
QString wordsOfFailure(const std::exception& failure, const QString& whatFailed);

struct DownloadedFile {
    QByteArray bytes;
    QString fileName;
};

QByteArray responseUtf8(const ApiReply& reply); // the body, whatever its encoding was
// They throw FormatError. A large answer takes as long as a frame or more: ApiClient::readAnswer is for those.
QJsonValue responseJson(const ApiReply& reply);
QJsonObject responseObject(const ApiReply& reply);
QJsonObject requiredObject(const QJsonValue& answer);
// Many writes answer nothing. This is for one whose answer is shown: throws FormatError when there is none.
QJsonObject requiredAnswer(const QJsonObject& answer);
// The server's message when it is a short text for people, else nothing.
QString apiErrorMessage(const ApiReply& reply);
QJsonValue apiErrorDetail(const ApiReply& reply);

// The list inside an answer: the answer itself, or its member "items", "results", "lines", "suggestions" or "data".
QJsonArray unwrapListResponse(const QJsonValue& answer);

QString fileNameFromContentDisposition(const QByteArray& header, const QString& fallback);

// For ids inside a path: a slash in an id must not become a folder.
QString encodeUriComponent(const QString& text);
