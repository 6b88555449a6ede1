#include "api/api_client.h"

#include "api/access_token_store.h"
#include "api/desktop_cache.h"
#include "api/sent_once.h"
#include "core/answer.h"

#include <QDeadlineTimer>
#include <QNetworkReply>
#include <QSslError>
#include <QtConcurrentRun>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

constexpr auto generationHeader = "X-Rivton-Auth-Context-Generation";

ApiReply read(QNetworkReply& reply, std::optional<int> generation)
{
    ApiReply answer{.status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt()};
    for (const auto& [name, value] : reply.rawHeaderPairs())
        answer.headers.insert(name.toLower(), value);
    answer.body = reply.readAll();
    answer.authContextGeneration = generation;
    return answer;
}

std::optional<int> generationOf(const ApiHeaders& headers)
{
    for (const auto& [name, value] : headers)
        if (name == generationHeader)
            return value.toInt();
    return std::nullopt;
}

constexpr char sentAt[] = "sentAt"; // of a read

qint64 nowInMs()
{
    return QDeadlineTimer::current().deadline();
}

QByteArray bodyText(const QJsonValue& body)
{
    return body.isUndefined() ? QByteArray() : encodeJson(body);
}

} // namespace

ApiClient::ApiClient(QString baseUrl, AccessTokenStore* tokenStore, QObject* parent)
    : QObject(parent), baseUrl_(std::move(baseUrl)), tokenStore_(tokenStore), reading_(newConnections()),
      writing_(newConnections())
{
}

ApiClient::~ApiClient()
{
    for (auto* reply : findChildren<QNetworkReply*>()) {
        reply->disconnect(this);
        reply->abort();
    }
}

QNetworkAccessManager* ApiClient::newConnections()
{
    auto* connections = new QNetworkAccessManager(this);
    // A redirect must not carry the token to another server.
    connections->setRedirectPolicy(QNetworkRequest::SameOriginRedirectPolicy);
    return connections;
}

// After a change of network every connection that was open is dead, and each read that takes one waits in vain.
// Clearing them would end the reads that are still under way on others.
void ApiClient::leaveConnections()
{
    QNetworkAccessManager* left = std::exchange(reading_, newConnections());
    const auto endWhenIdle = [left] {
        if (std::ranges::all_of(left->findChildren<QNetworkReply*>(), &QNetworkReply::isFinished))
            left->deleteLater();
    };
    connect(left, &QNetworkAccessManager::finished, left, endWhenIdle);
    endWhenIdle(); // the read that timed out may have been the only one
}

// Qt keeps six connections to a server. Reads of a page that was left may hold all of them for half a minute, for many
// a save reads first and goes on without its page, so nobody may break them off. The next page gets connections of its
// own.
void ApiClient::passHeldConnections()
{
    constexpr int connectionsToAServer = 6, mostSets = 4; // a server that is merely slow is not flooded
    const auto isHeld = [](const QNetworkReply* reply) {
        constexpr qint64 aWhile = 1000; // ms; what one page asks for at once waits its turn
        return !reply->isFinished() && nowInMs() - reply->property(sentAt).toLongLong() >= aWhile;
    };
    const auto reads = reading_->findChildren<QNetworkReply*>();
    if (std::ranges::count_if(reads, isHeld) >= connectionsToAServer
        && findChildren<QNetworkAccessManager*>(Qt::FindDirectChildrenOnly).size() <= mostSets)
        leaveConnections();
}

Task<QJsonObject> ApiClient::get(QString path, QUrlQuery query)
{
    const ApiReply reply = co_await send({.path = path, .query = query, .headers = sessionHeaders()});
    checkApiResponse(reply);
    co_return requiredObject(co_await readAnswer(reply));
}

Task<QJsonArray> ApiClient::getList(QString path, QUrlQuery query)
{
    const ApiReply reply = co_await send({.path = path, .query = query, .headers = sessionHeaders()});
    checkApiResponse(reply);
    co_return unwrapListResponse(co_await readAnswer(reply));
}

namespace {

// Many writes answer nothing, or a list that nobody reads.
QJsonObject objectOrNothing(const ApiReply& reply)
{
    return reply.body.trimmed().isEmpty() ? QJsonObject() : responseJson(reply).toObject();
}

} // namespace

Task<QJsonObject> ApiClient::post(QString path, QJsonValue body)
{
    const ApiReply reply =
        co_await send({.method = "POST", .path = path, .headers = sessionHeaders(), .body = bodyText(body)});
    checkApiResponse(reply);
    co_return objectOrNothing(reply);
}

Task<QJsonObject> ApiClient::calculate(QString path, QJsonValue body)
{
    const ApiReply reply = co_await send({.method = "POST",
        .path = path,
        .headers = sessionHeaders(),
        .body = bodyText(body),
        .storesNothing = true,
        .isRepeatable = true});
    checkApiResponse(reply);
    co_return objectOrNothing(reply);
}

Task<QJsonObject> ApiClient::put(QString path, QJsonValue body, QUrlQuery query)
{
    const ApiReply reply = co_await send(
        {.method = "PUT", .path = path, .query = query, .headers = sessionHeaders(), .body = bodyText(body)});
    checkApiResponse(reply);
    co_return objectOrNothing(reply);
}

Task<QJsonObject> ApiClient::patch(QString path, QJsonValue body, QUrlQuery query)
{
    const ApiReply reply = co_await send(
        {.method = "PATCH", .path = path, .query = query, .headers = sessionHeaders(), .body = bodyText(body)});
    checkApiResponse(reply);
    co_return objectOrNothing(reply);
}

Task<> ApiClient::remove(QString path, QUrlQuery query)
{
    checkApiResponse(co_await send({.method = "DELETE", .path = path, .query = query, .headers = sessionHeaders()}));
}

Task<DownloadedFile> ApiClient::download(QString path, QUrlQuery query, QString defaultFileName)
{
    const ApiReply reply = co_await send(
        {.path = path, .query = query, .headers = authHeadersWithoutContentType(), .patience = patience.working});
    checkApiResponse(reply);
    co_return DownloadedFile{
        reply.body, fileNameFromContentDisposition(reply.header("content-disposition"), defaultFileName)};
}

Task<QJsonObject> ApiClient::upload(QString path, QList<FormPart> form)
{
    const FormData data = formData(form);
    ApiHeaders headers = authHeadersWithoutContentType();
    headers.prepend({"Content-Type", data.contentType});
    const ApiReply reply = co_await send({.method = "POST", .path = path, .headers = headers, .body = data.body});
    checkApiResponse(reply);
    co_return objectOrNothing(reply);
}

Task<QJsonObject> ApiClient::write(QByteArray method, QString path, Guard guard, QJsonValue body)
{
    if (!guard.revision)
        guard.revision = revisions_.of(guard.entityKey);
    const auto underWay = announceWrite(guard.entityKey);
    const ApiReply reply = co_await send(
        {.method = method, .path = path, .headers = sessionHeadersWithIfMatch(guard), .body = bodyText(body)});
    checkApiResponse(reply);
    const QJsonObject answer = revisions_.apply(guard.entityKey, objectOrNothing(reply), &reply);
    revisions_.noteOwnWrite(guard.entityKey, guard.revision, readRevision(answer));
    co_return answer;
}

Task<QJsonObject> ApiClient::getRevisioned(QString path, QString entityKey, QUrlQuery query)
{
    const ApiReply reply = co_await send({.path = path, .query = query, .headers = sessionHeaders()});
    checkApiResponse(reply);
    co_return revisions_.apply(entityKey, requiredObject(co_await readAnswer(reply)), &reply);
}

QUrl ApiClient::urlOf(const QString& path, const QUrlQuery& query) const
{
    QUrl url(baseUrl_ + path);
    if (!query.isEmpty()) // a plus would reach the server as a blank
        url.setQuery(query.toString(QUrl::FullyEncoded).replace(u'+', "%2B"_L1));
    return url;
}

QNetworkRequest ApiClient::requestFor(const ApiRequest& request) const
{
    QNetworkRequest prepared(request.url.isEmpty() ? urlOf(request.path, request.query) : request.url);
    for (const auto& [name, value] : request.headers)
        prepared.setRawHeader(name, value);
    // The token alone says who is asking: a cookie would outlive the session.
    prepared.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    prepared.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    // Ten reads would take half the time with HTTP/2, but the one of Qt 6.4 loses reads: all on a connection that the
    // server has just closed, and most of several with megabytes in their answers.
    prepared.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    return prepared;
}

Task<ApiReply> ApiClient::send(ApiRequest request)
{
    QNetworkRequest prepared = requestFor(request);
    const bool isWrite = request.method != "GET";
    const auto usual = isWrite ? patience.working : patience.reading;
    prepared.setTransferTimeout(int((request.patience.count() > 0 ? request.patience : usual).count()));
    QNetworkReply* reply = nullptr;
    if (request.isRepeatable) {
        reply = writing_->sendCustomRequest(prepared, request.method, request.body);
    } else if (isWrite) {
        prepared.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
        prepared.setHeader(QNetworkRequest::ContentLengthHeader, request.body.size());
        // Servers close an idle connection after some 5 s. A write that meets this is lost, for nobody may repeat it;
        // reads are repeated, and keep their connections.
        prepared.setAttribute(QNetworkRequest::ConnectionCacheExpiryTimeoutSecondsAttribute, 2);
        auto* body = new SentOnce(request.body);
        reply = writing_->sendCustomRequest(prepared, request.method, body);
        body->setParent(reply);
    } else {
        passHeldConnections();
        reply = reading_->get(prepared);
        reply->setProperty(sentAt, nowInMs());
    }
    if (request.timeout.count() > 0)
        QTimer::singleShot(request.timeout, reply, &QNetworkReply::abort);
    if (request.asker)
        connect(request.asker, &QObject::destroyed, reply, &QNetworkReply::abort);
    co_return co_await transmit(reply, std::move(request));
}

Task<QJsonValue> ApiClient::readAnswer(ApiReply reply)
{
    constexpr int large = 100'000; // bytes
    if (reply.body.size() < large)
        co_return responseJson(reply);
    const QJsonValue answer = co_await QtConcurrent::run(responseJson, reply);
    ensureCurrentAuthContext(reply); // the session may have ended meanwhile
    co_return answer;
}

static ConnectionError::Cause causeOf(QNetworkReply::NetworkError error)
{
    switch (error) {
    case QNetworkReply::OperationCanceledError:
    case QNetworkReply::TimeoutError:
        return ConnectionError::Cause::timeout;
    case QNetworkReply::ConnectionRefusedError:
    case QNetworkReply::HostNotFoundError:
    case QNetworkReply::ProxyConnectionRefusedError:
    case QNetworkReply::ProxyNotFoundError:
        return ConnectionError::Cause::unreachable;
    default:
        return ConnectionError::Cause::brokenOff;
    }
}

static bool isAboutDates(const QSslError& error)
{
    return error.error() == QSslError::CertificateNotYetValid || error.error() == QSslError::CertificateExpired;
}

Task<ApiReply> ApiClient::transmit(QNetworkReply* reply, ApiRequest request)
{
    const bool isWrite = request.method != "GET" && !request.storesNothing;
    const std::optional<int> generation = generationOf(request.headers);
    auto arrived = std::make_shared<Answer<ApiReply>>();
    const auto future = arrived->future();
    const auto failure = std::make_shared<std::optional<ConnectionError>>();
    connect(reply, &QNetworkReply::sslErrors, this, [failure](const QList<QSslError>& errors) {
        if (std::ranges::any_of(errors, isAboutDates))
            failure->emplace(errors.first().errorString(), ConnectionError::Cause::certificateDate);
    });
    if (request.longest > 0)
        connect(reply, &QNetworkReply::readyRead, this, [reply, failure, longest = request.longest] {
            if (reply->bytesAvailable() <= longest)
                return;
            failure->emplace(u"The answer is too long"_s);
            reply->abort();
        });
    connect(reply, &QNetworkReply::finished, this,
        [this, reply, arrived, failure, generation, tells = isWrite && request.isMembersWork,
            write = isWrite ? announceWrite() : nullptr] {
            reply->deleteLater();
            const bool hasStatus = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).isValid();
            const auto error = reply->error();
            // Errors from 201 on are statuses of an answer that arrived whole; below stand broken connections, and an
            // answer that broke off has a status, too.
            if (tells && error != QNetworkReply::NoError)
                emit writeFailed();
            else if (tells)
                emit changeTaken();
            if (hasStatus && (error == QNetworkReply::NoError || error >= QNetworkReply::ContentAccessDenied))
                arrived->give(read(*reply, generation));
            else {
                if (!*failure)
                    failure->emplace(reply->errorString(), causeOf(error));
                if ((*failure)->cause == ConnectionError::Cause::timeout && reply->manager() == reading_)
                    leaveConnections();
                arrived->give(std::nullopt);
            }
        });
    arrived.reset(); // the connection alone keeps it: when the client dies, whoever waits here ends, too
    auto answer = co_await future;
    if (!answer) {
        if (generation)
            ensureGeneration(*generation); // a lost connection of an old session is no news to the new one
        throw failure->value_or(ConnectionError(u"Соединение прервано"_s));
    }
    co_return std::move(*answer);
}

ApiHeaders ApiClient::clientInfoHeaders() const
{
    ApiHeaders headers{{"X-Rivton-Client-Platform", clientInfo_.platform.toUtf8()},
        {"X-Rivton-Client-Version", clientInfo_.version.toUtf8()},
        {"X-Rivton-Client-Build", clientInfo_.build.toUtf8()}};
    if (!clientInfo_.deviceName.isEmpty())
        headers.append({"X-Rivton-Device-Name", clientInfo_.deviceName.toUtf8()});
    return headers;
}

ApiHeaders ApiClient::publicRequestHeaders() const
{
    return ApiHeaders{{"Content-Type", "application/json"}} + clientInfoHeaders();
}

ApiHeaders ApiClient::authHeadersWithoutContentType() const
{
    ApiHeaders headers = clientInfoHeaders();
    headers.append({generationHeader, QByteArray::number(authContextGeneration_)});
    if (hasToken())
        headers.append({"Authorization", "Bearer " + accessToken_.toUtf8()});
    return headers;
}

ApiHeaders ApiClient::sessionHeaders() const
{
    return ApiHeaders{{"Content-Type", "application/json"}} + authHeadersWithoutContentType();
}

ApiHeaders ApiClient::sessionHeadersWithIfMatch(const Guard& guard) const
{
    ApiHeaders headers = sessionHeaders();
    if (const auto revision = guard.revision ? guard.revision : revisions_.of(guard.entityKey))
        headers.append({"If-Match", QByteArray::number(*revision)});
    return headers;
}

void ApiClient::checkApiResponse(const ApiReply& reply, bool autoSignOut)
{
    ensureCurrentAuthContext(reply);
    adoptRotatedToken(reply);
    if (reply.status >= 200 && reply.status <= 299)
        return;
    if (reply.status == 401 && autoSignOut && hasToken()) {
        resetAuthentication();
        if (onUnauthorized)
            onUnauthorized();
    }
    if (reply.status == 403 && hasToken() && onForbidden)
        onForbidden();
    throw ApiException(reply.status, apiErrorMessage(reply), apiErrorDetail(reply));
}

void ApiClient::ensureCurrentAuthContext(const ApiReply& reply) const
{
    if (reply.authContextGeneration)
        ensureGeneration(*reply.authContextGeneration);
}

void ApiClient::ensureGeneration(int generation) const
{
    if (generation != authContextGeneration_)
        throw AuthContextChangedError{};
}

void ApiClient::adoptRotatedToken(const ApiReply& reply)
{
    const QString token = QString::fromUtf8(reply.header("x-rivton-access-token")).trimmed();
    if (token.isEmpty())
        return;
    accessToken_ = token;
    persistTokenSerially(token);
}

void ApiClient::beginSession(QString token)
{
    ++authContextGeneration_;
    accessToken_ = std::move(token);
    memory_.forget();
    revisions_.forget();
    if (cache_)
        cache_->closeDesktopCache();
    emit sessionBegan();
}

DesktopCache* ApiClient::desktopCache() const
{
    return cache_ && cache_->isOpen() ? cache_ : nullptr;
}

void ApiClient::switchClientContext(const QString& companyId, bool canReadFinance, const QString& userId)
{
    if (!cache_)
        return;
    cache_->openDesktopCache(companyId, userId);
    if (!canReadFinance)
        cache_->purgeEncryptedCacheEntries();
}

void ApiClient::resetAuthentication()
{
    const QString ended = accessToken_;
    beginSession({});
    deleteStoredTokenSerially(ended);
}

Task<bool> ApiClient::restoreStoredToken()
{
    if (!tokenStore_)
        co_return false;
    const int generation = authContextGeneration_;
    const QString token = co_await tokenStore_->readToken();
    ensureGeneration(generation); // a member may have signed in meanwhile
    if (token.isEmpty())
        co_return false;
    beginSession(token);
    co_return true;
}

// These count as writes: a sign-out right before the program ends must not be undone by the next start.
Task<> ApiClient::persistTokenSerially(QString token)
{
    const auto underWay = announceWrite();
    if (tokenStore_)
        co_await tokenStore_->writeToken(token);
}

Task<> ApiClient::deleteStoredTokenSerially(QString token)
{
    const auto underWay = announceWrite();
    if (tokenStore_)
        co_await tokenStore_->deleteToken(token);
}
