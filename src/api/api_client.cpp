#include "api/api_client.h"

#include "api/access_token_store.h"
#include "api/desktop_cache.h"

#include <QtConcurrentRun>

using namespace Qt::StringLiterals;

namespace {

constexpr auto generationHeader = "X-Rivton-Auth-Context-Generation";

std::optional<int> generationOf(const ApiHeaders& headers)
{
    for (const auto& [name, value] : headers)
        if (name == generationHeader)
            return value.toInt();
    return std::nullopt;
}

QByteArray bodyText(const QJsonValue& body)
{
    return body.isUndefined() ? QByteArray() : encodeJson(body);
}

} // namespace

ApiClient::ApiClient(QString baseUrl, AccessTokenStore* tokenStore, QObject* parent)
    : QObject(parent), baseUrl_(std::move(baseUrl)), tokenStore_(tokenStore)
{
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
    prepared.setTransferTimeout(int(request.patience.count()));
    return prepared;
}

Task<ApiReply> ApiClient::send(ApiRequest request)
{
    const bool isRead = request.method == "GET";
    const bool isWrite = !isRead && !request.storesNothing;
    const bool tells = isWrite && request.isMembersWork;
    const std::optional<int> generation = generationOf(request.headers);
    if (request.patience.count() == 0)
        request.patience = isRead ? patience.reading : patience.working;
    if (isRead) // a document costs the server seconds: it is made once
        request.isRepeatable = request.patience <= patience.reading;
    const auto underWay = isWrite ? announceWrite() : nullptr;
    try {
        ApiReply reply = co_await transport_.send(requestFor(request), request);
        if (tells && reply.status < 300)
            emit changeTaken();
        else if (tells)
            emit writeFailed();
        reply.authContextGeneration = generation;
        co_return reply;
    } catch (const ConnectionError&) {
        if (tells)
            emit writeFailed();
        if (generation)
            ensureGeneration(*generation); // a lost connection of an old session is no news to the new one
        throw;
    }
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
    persistTokenSerially(token, StoredSession::ownOnly);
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
    beginSession({});
    deleteStoredTokenSerially(StoredSession::ownOnly);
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
Task<> ApiClient::persistTokenSerially(QString token, StoredSession replaced)
{
    const auto underWay = announceWrite();
    if (tokenStore_)
        co_await tokenStore_->writeToken(token, replaced);
}

Task<> ApiClient::deleteStoredTokenSerially(StoredSession removed)
{
    const auto underWay = announceWrite();
    if (tokenStore_)
        co_await tokenStore_->deleteToken(removed);
}
