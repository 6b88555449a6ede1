#pragma once

#include "api/api_transport.h"
#include "api/client_info.h"
#include "api/form_data.h"
#include "api/revisions.h"
#include "core/task.h"
#include "core/typed_memory.h"

#include <functional>
#include <memory>

class AccessTokenStore;
enum class StoredSession;
class DesktopCache;

// A write inside an order. The server refuses it when somebody else saved since the revision that it names.
struct Guard {
    QString entityKey; // the order's id, also for its positions, offers, installations
    std::optional<int> revision = {}; // nothing: the highest one seen
};

// The one way to the company's server. It sends, checks and remembers; each operation of the server is a free function
// in a `*_requests` file. It owns the session's token and the generation that tells late answers from current ones.
class ApiClient : public QObject {
    Q_OBJECT

public:
    explicit ApiClient(QString baseUrl, AccessTokenStore* tokenStore = nullptr, QObject* parent = nullptr);

    // The usual calls: session headers, answer checked, body read. They throw ApiException, ConnectionError,
    // FormatError.
    Task<QJsonObject> get(QString path, QUrlQuery query = {});
    Task<QJsonArray> getList(QString path, QUrlQuery query = {}); // the list inside the answer, objects only
    Task<QJsonObject> post(QString path, QJsonValue body = QJsonValue::Undefined);
    Task<QJsonObject> calculate(QString path, QJsonValue body = QJsonValue::Undefined); // a POST that stores nothing
    Task<QJsonObject> put(QString path, QJsonValue body, QUrlQuery query = {});
    Task<QJsonObject> patch(QString path, QJsonValue body, QUrlQuery query = {});
    Task<> remove(QString path, QUrlQuery query = {});
    Task<DownloadedFile> download(QString path, QUrlQuery query, QString defaultFileName);
    Task<QJsonObject> upload(QString path, QList<FormPart> form);

    // Writes inside an order, with its revision; the new one is remembered and stands in the answer.
    Task<QJsonObject> write(QByteArray method, QString path, Guard guard, QJsonValue body = QJsonValue::Undefined);
    // Reads an order or something inside it and remembers its revision.
    Task<QJsonObject> getRevisioned(QString path, QString entityKey, QUrlQuery query = {});

    // The pieces, for calls that differ.
    Task<ApiReply> send(ApiRequest request);
    // The answer to a read. A large one is decoded on another thread, while the window goes on. Throws FormatError.
    Task<QJsonValue> readAnswer(ApiReply reply);
    ApiHeaders clientInfoHeaders() const;
    ApiHeaders publicRequestHeaders() const; // sign-in and invitations: no session
    ApiHeaders sessionHeaders() const;
    ApiHeaders authHeadersWithoutContentType() const; // uploads and downloads
    ApiHeaders sessionHeadersWithIfMatch(const Guard& guard) const;
    void checkApiResponse(const ApiReply& reply, bool autoSignOut = true);
    void ensureCurrentAuthContext(const ApiReply& reply) const;
    void adoptRotatedToken(const ApiReply& reply);

    // The session. Whoever holds a stale generation after a wait stops with AuthContextChangedError.
    int authContextGeneration() const { return authContextGeneration_; }
    void ensureGeneration(int generation) const;
    QString accessToken() const { return accessToken_; }
    bool hasToken() const { return !accessToken_.isEmpty(); }
    // Installs a token, or none, as a new session: nothing remembered of the old one survives.
    void beginSession(QString token);
    void resetAuthentication(); // beginSession({}), and its token goes from the store
    Task<bool> restoreStoredToken(); // begins the session of the last run; false: there is none
    Task<> persistTokenSerially(QString token, StoredSession replaced);
    Task<> deleteStoredTokenSerially(StoredSession removed);
    std::function<void()> onUnauthorized; // the server no longer knows the session
    std::function<void()> onForbidden; // perhaps a right has gone that the client still counts on
    Patience patience;

    // Answers kept on this computer; the cache outlives the client. Without one every read asks the server.
    void useDesktopCache(DesktopCache* cache) { cache_ = cache; }
    DesktopCache* desktopCache() const; // nothing while it is closed
    // Opens the cache for who is signed in now. Whoever may not see finance keeps no prices on this computer.
    void switchClientContext(const QString& companyId, bool canReadFinance, const QString& userId);

    template <typename Memory> std::shared_ptr<Memory> memory() { return memory_.of<Memory>(); }
    Revisions& revisions() { return revisions_; }
    const Revisions& revisions() const { return revisions_; }

    void setClientInfo(ClientInfo info) { clientInfo_ = std::move(info); }
    const ClientInfo& clientInfo() const { return clientInfo_; }
    QString baseUrl() const { return baseUrl_; }
    QUrl urlOf(const QString& path, const QUrlQuery& query = {}) const;
    // The program does not end while somebody holds one of these: changes that wait to be sent, or are under way.
    std::shared_ptr<void> announceWrite(const QString& order = {}); // the order that it changes
    int writesUnderWay() const { return writesUnderWay_; }
    bool isChanging(const QString& order) const { return writesInside_.value(order) > 0; }
    Task<> finishWrites(); // waits for them, but not for ever
    // For a page that reads a list: what was changed there right before it was left is in it then. Each change may be
    // in the list, so it waits for all of them, but for none longer than its first second. Those inside the given order
    // it awaits to their end: what is counted on from an old quantity would replace the newer one.
    Task<> finishChanges(QString order = {});
    // Called once when the writes under way have ended, if there are any: whoever did not wait for them reads again.
    void afterWrites(QObject* owner, std::function<void()> readAgain);

signals:
    void writesEnded();
    void newWritesEnded(); // or are older than a second
    void changeTaken(); // the server has what the member changed
    void writeFailed(); // the member's work was refused, or has no answer; whoever sent it tells
    void workLost(const QString& message); // a change failed whose page has closed: the window tells
    void sessionBegan(); // the token changed hands

private:
    std::shared_ptr<void> counted(int& underWay, void (ApiClient::*ended)());
    QNetworkRequest requestFor(const ApiRequest& request) const;

    QString baseUrl_;
    AccessTokenStore* tokenStore_; // not owned; none: the token lives in memory only
    DesktopCache* cache_ = nullptr; // not owned
    ApiTransport transport_{patience, this};
    ClientInfo clientInfo_;
    QString accessToken_;
    int authContextGeneration_ = 0;
    int writesUnderWay_ = 0, newWrites_ = 0;
    QHash<QString, int> writesInside_; // by order
    TypedMemory memory_;
    Revisions revisions_;
};
