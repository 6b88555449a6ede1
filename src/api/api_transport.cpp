#include "api/api_transport.h"

#include "api/sent_once.h"
#include "core/answer.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QSslError>
#include <QTimer>

#include <algorithm>
#include <variant>

using namespace Qt::StringLiterals;

// One request on its way to its answer, perhaps twice.
struct ApiTransport::Exchange : QObject {
    Exchange(const QNetworkRequest& to, ApiRequest what, QObject* parent)
        : QObject(parent), prepared(to), request(std::move(what))
    {
        silence.setSingleShot(true);
    }
    ~Exchange() override { breakOff(); }

    void breakOff(const QNetworkReply* except = nullptr)
    {
        const auto others = std::exchange(replies, {});
        for (QNetworkReply* reply : others) {
            if (reply == except) {
                replies.append(reply);
                continue;
            }
            reply->disconnect(this);
            reply->abort();
        }
    }
    void end(std::optional<std::variant<ApiReply, ConnectionError>> how)
    {
        silence.stop();
        breakOff();
        outcome.give(std::move(how));
        deleteLater();
    }

    QNetworkRequest prepared;
    ApiRequest request;
    QList<QNetworkReply*> replies; // under way
    int askings = 0; // that may have reached the server
    bool isSent = false; // else it waits for one of the shared connections
    QTimer silence; // since something was sent
    std::optional<ConnectionError> problem; // that explains why a reply was broken off
    Answer<std::variant<ApiReply, ConnectionError>> outcome;
};

namespace {

constexpr char sentAt[] = "sentAt"; // of a reply
constexpr char answeredAt[] = "answeredAt"; // of connections: when the last answer began

qint64 nowInMs()
{
    return QDeadlineTimer::current().deadline();
}

std::chrono::milliseconds since(const QObject* one, const char* moment)
{
    return std::chrono::milliseconds(nowInMs() - one->property(moment).toLongLong());
}

QNetworkAccessManager* newConnections(QObject* owner)
{
    auto* connections = new QNetworkAccessManager(owner);
    // A redirect must not carry the token to another server.
    connections->setRedirectPolicy(QNetworkRequest::SameOriginRedirectPolicy);
    connections->setAutoDeleteReplies(true);
    return connections;
}

QNetworkReply* sendOnce(QNetworkAccessManager& connections, QNetworkRequest prepared, const ApiRequest& request)
{
    prepared.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
    prepared.setHeader(QNetworkRequest::ContentLengthHeader, request.body.size());
    // Qt would read the other address instead, and that answer would pass for the one to the change.
    prepared.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    auto* body = new SentOnce(request.body);
    QNetworkReply* reply = connections.sendCustomRequest(prepared, request.method, body);
    body->setParent(reply);
    return reply;
}

ApiReply read(QNetworkReply& reply)
{
    ApiReply answer{.status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt()};
    for (const auto& [name, value] : reply.rawHeaderPairs())
        answer.headers.insert(name.toLower(), value);
    answer.body = reply.readAll();
    return answer;
}

// Errors from 201 on are statuses of an answer that arrived whole; below stand broken connections, and an answer that
// broke off has a status, too.
bool isWhole(const QNetworkReply& reply)
{
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).isValid()
        && (reply.error() == QNetworkReply::NoError || reply.error() >= QNetworkReply::ContentAccessDenied);
}

// Perhaps only because it works on the same question already.
bool isTooBusy(const QNetworkReply& reply)
{
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    return status == 429 || status == 503;
}

ConnectionError::Cause causeOf(QNetworkReply::NetworkError error)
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

bool isAboutDates(const QSslError& error)
{
    return error.error() == QSslError::CertificateNotYetValid || error.error() == QSslError::CertificateExpired;
}

} // namespace

ApiTransport::ApiTransport(const Patience& patience, QObject* parent)
    : QObject(parent), patience_(patience), shared_(newConnections(this))
{
}

Task<ApiReply> ApiTransport::send(QNetworkRequest prepared, ApiRequest request)
{
    auto* exchange = new Exchange(prepared, request, &exchanges_);
    const auto outcome = exchange->outcome.future();
    const Slowness slow = slowness_.value(request.method);
    exchange->silence.setInterval(slow.lasts.hasExpired() ? patience_.doubting : slow.doubting);
    connect(&exchange->silence, &QTimer::timeout, exchange, [this, exchange] { askOnceMore(*exchange); });
    if (request.timeout.count() > 0)
        QTimer::singleShot(request.timeout, exchange, [this, exchange] {
            leaveConnections();
            exchange->end(ConnectionError(u"The answer takes too long"_s, ConnectionError::Cause::timeout));
        });
    if (request.asker)
        connect(request.asker, &QObject::destroyed, exchange, [exchange] { exchange->end(std::nullopt); });
    transmit(*exchange);

    auto answer = co_await outcome;
    if (!answer)
        throw ConnectionError(u"Соединение прервано"_s);
    if (const auto* failure = std::get_if<ConnectionError>(&*answer))
        throw *failure;
    co_return std::get<ApiReply>(std::move(*answer));
}

void ApiTransport::transmit(Exchange& exchange)
{
    const ApiRequest& request = exchange.request;
    QNetworkReply* reply = nullptr;
    if (request.isRepeatable)
        passHeldConnections();
    QNetworkAccessManager& connections = request.isRepeatable ? *shared_ : *newConnections(&exchange);
    if (request.method == "GET")
        reply = connections.get(exchange.prepared);
    else if (request.isRepeatable)
        reply = connections.sendCustomRequest(exchange.prepared, request.method, request.body);
    else
        reply = sendOnce(connections, exchange.prepared, request);
    reply->setProperty(sentAt, nowInMs());
    exchange.replies.append(reply);
    ++exchange.askings;

    connect(reply, &QNetworkReply::sslErrors, &exchange, [&exchange](const QList<QSslError>& errors) {
        if (std::ranges::any_of(errors, isAboutDates))
            exchange.problem.emplace(errors.first().errorString(), ConnectionError::Cause::certificateDate);
    });
    if (request.longest > 0)
        connect(reply, &QNetworkReply::readyRead, &exchange, [&exchange, reply] {
            if (reply->bytesAvailable() <= exchange.request.longest)
                return;
            exchange.problem.emplace(u"The answer is too long"_s);
            reply->abort();
        });
    if (request.isRepeatable) {
        const auto noteSending = [&exchange, reply] { // first of all it may wait for a connection
            exchange.isSent = true;
            reply->setProperty(sentAt, nowInMs());
            exchange.silence.start();
        };
        connect(reply, &QNetworkReply::requestSent, &exchange.silence, noteSending);
        connect(reply, &QNetworkReply::uploadProgress, &exchange.silence, noteSending);
        exchange.silence.start();
    }
    connect(reply, &QNetworkReply::metaDataChanged, &exchange,
        [this, &exchange, reply] { noteBeginning(exchange, reply); });
    connect(reply, &QNetworkReply::finished, &exchange, [this, &exchange, reply] { finish(exchange, reply); });
}

void ApiTransport::noteBeginning(Exchange& exchange, QNetworkReply* reply)
{
    if (exchange.replies.size() > 1 && isTooBusy(*reply))
        return;
    reply->manager()->setProperty(answeredAt, nowInMs());
    if (const auto needed = since(reply, sentAt); exchange.request.isRepeatable && needed > patience_.doubting)
        slowness_[exchange.request.method] = {2 * needed, QDeadlineTimer(std::chrono::minutes(1))};
    reply->disconnect(&exchange.silence);
    exchange.silence.stop();
    exchange.breakOff(reply);
}

void ApiTransport::finish(Exchange& exchange, QNetworkReply* reply)
{
    exchange.replies.removeOne(reply);
    if (isWhole(*reply) && (exchange.replies.isEmpty() || !isTooBusy(*reply)))
        return exchange.end(read(*reply));
    const ConnectionError failure =
        exchange.problem.value_or(ConnectionError(reply->errorString(), causeOf(reply->error())));
    if (failure.cause == ConnectionError::Cause::timeout)
        leaveConnections();
    if (exchange.replies.isEmpty() || failure.cause == ConnectionError::Cause::timeout)
        return exchange.end(failure);
    if (failure.cause == ConnectionError::Cause::unreachable) { // a laptop that woke up has no network at first
        --exchange.askings;
        exchange.silence.start();
    }
}

void ApiTransport::askOnceMore(Exchange& exchange)
{
    if (exchange.askings > 1 || exchange.replies.isEmpty())
        return;
    const QNetworkAccessManager* connections = exchange.replies.first()->manager();
    if (!exchange.isSent && since(connections, answeredAt) < exchange.silence.intervalAsDuration())
        return exchange.silence.start(); // it waits its turn while others are answered
    if (connections == shared_)
        leaveConnections();
    transmit(exchange);
}

// What is asked from now on takes new ones. Clearing them would end what is still under way on them.
void ApiTransport::leaveConnections()
{
    QNetworkAccessManager* left = std::exchange(shared_, newConnections(this));
    const auto endWhenIdle = [left] {
        if (std::ranges::all_of(left->findChildren<QNetworkReply*>(), &QNetworkReply::isFinished))
            left->deleteLater();
    };
    connect(left, &QNetworkAccessManager::finished, left, endWhenIdle);
    endWhenIdle(); // perhaps nothing was
}

// Qt keeps six connections to a server. Reads of a page that was left may hold all of them for half a minute, for many
// a save reads first and goes on without its page, so nobody may break them off. The next page gets connections of its
// own.
void ApiTransport::passHeldConnections()
{
    constexpr int connectionsToAServer = 6, mostSets = 4; // a server that is merely slow is not flooded
    const auto isHeld = [](const QNetworkReply* reply) {
        constexpr auto aWhile = std::chrono::seconds(1); // what one page asks for at once waits its turn
        return !reply->isFinished() && since(reply, sentAt) >= aWhile;
    };
    if (std::ranges::count_if(shared_->findChildren<QNetworkReply*>(), isHeld) >= connectionsToAServer
        && findChildren<QNetworkAccessManager*>(Qt::FindDirectChildrenOnly).size() < mostSets)
        leaveConnections();
}
