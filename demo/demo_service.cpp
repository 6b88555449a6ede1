/*
 * Serves the demo's operations over HTTP on the local machine and lets tests script particular
 * answers. A request enters at handle, which takes a scripted reply if there is one and otherwise
 * calls perform to find the route, check the member and the body and run the operation. The reply
 * is then written out, the request recorded, and the answer sent at once, after a delay or when a
 * held answer is let go. Routes are registered in the constructor, and their order decides which
 * one answers.
 */
#include "demo/demo_service.h"

#include "demo/activity.h"
#include "demo/assistant/assistant.h"
#include "demo/checks/checks.h"
#include "demo/documents/document_design.h"
#include "demo/documents/documents.h"
#include "demo/expected_bodies.h"
#include "demo/installations/installations.h"
#include "demo/releases.h"

#include <QCryptographicHash>
#include <QTimer>

using namespace Qt::StringLiterals;

DemoReply DemoReply::failure(int status, const QString& message, const QString& code)
{
    QJsonObject detail{{u"message"_s, message}};
    // The code key is left out when there is no code, so clients see its absence and not an empty
    // string.
    if (!code.isEmpty())
        detail.insert(u"code"_s, code);
    return {.status = status, .json = QJsonObject{{u"detail"_s, detail}}};
}

DemoReply DemoReply::file(const QByteArray& bytes, const QByteArray& type, const QByteArray& name)
{
    return {.raw = bytes,
        .headers = {{"Content-Type", type}, {"Content-Disposition", "attachment; filename=\"" + name + "\""}}};
}

void HeldAnswer::letGo()
{
    // Opening comes first, so a request that arrives after this call is no longer held. The
    // exchange empties send_, so a second call sends nothing.
    isOpen_ = true;
    if (const auto send = std::exchange(send_, {}))
        send();
}

DemoService::DemoService(quint16 port, QObject* parent)
    : QObject(parent),
      server_([this](HttpRequest request, const HttpServer::Respond& respond) { handle(std::move(request), respond); })
{
    // Without a port the service is of no use, so qFatal ends the program.
    if (!server_.listen(QHostAddress::LocalHost, port))
        qFatal("The demo service cannot listen on port %d: %s", port, qPrintable(server_.errorString()));
    addPeopleOperations(*this);
    addCatalogOperations(*this);
    addCheckOperations(*this);
    addOrderOperations(*this);
    addInstallationOperations(*this);
    addDocumentOperations(*this);
    addDocumentDesignOperations(*this);
    addReleaseOperations(*this);
    addActivityOperations(*this);
    addAssistantOperations(*this);
}

DemoService::~DemoService() = default;

QString DemoService::url() const
{
    // The port is asked of the server and not taken from the constructor's argument.
    return u"http://127.0.0.1:%1"_s.arg(server_.serverPort());
}

void DemoService::add(const QByteArray& method, const QString& pattern, Operation operation, bool isPublic)
{
    Route route{method, pattern.split(u'/'), std::move(operation), isPublic, expectedBodies(method, pattern)};
    const QByteArray key = method + pattern.toUtf8();
    // Adding the same method and pattern again replaces the route in its old place. Its rank among
    // the routes stays, which matters because perform takes the first that fits.
    if (const auto place = places_.constFind(key); place != places_.constEnd()) {
        routes_[*place] = std::move(route);
    } else {
        places_.insert(key, routes_.size());
        routes_.append(std::move(route));
    }
}

void DemoService::on(const QByteArray& method, const QString& pattern, Operation operation)
{
    add(method, pattern, std::move(operation), false);
}

void DemoService::onPublic(const QByteArray& method, const QString& pattern, Operation operation)
{
    add(method, pattern, std::move(operation), true);
}

void DemoService::answer(const QByteArray& method, const QString& path, int status, const QJsonValue& json)
{
    answer(method, path, {.status = status, .json = json});
}

void DemoService::answer(const QByteArray& method, const QString& path, DemoReply reply)
{
    // A scripted answer serves one request. Several for the same path are used up in the order
    // they were added.
    scripted_.push_back({.method = method, .path = path, .reply = std::move(reply)});
}

void DemoService::breakOff(const QByteArray& method, const QString& path)
{
    // No reply is set, so the operation still runs and has its effects; the break concerns the
    // answer alone.
    scripted_.push_back({.method = method, .path = path, .breaksOff = true});
}

std::shared_ptr<HeldAnswer> DemoService::hold(const QByteArray& method, const QString& path)
{
    // The operation runs when the request comes, and just the sending waits. Once the request is
    // handled the caller's pointer is what keeps the answer alive: dropping it before letGo loses
    // the answer.
    auto held = std::make_shared<HeldAnswer>();
    scripted_.push_back({.method = method, .path = path, .held = held});
    return held;
}

QList<DemoRequest> DemoService::requests(const QByteArray& method, const QString& path) const
{
    QList<DemoRequest> matching;
    // An empty method or path matches any.
    for (const DemoRequest& request : requests_)
        if ((method.isEmpty() || request.method == method) && (path.isEmpty() || request.path == path))
            matching.append(request);
    return matching;
}

std::optional<DemoService::Scripted> DemoService::takeScripted(const DemoRequest& request)
{
    for (auto entry = scripted_.begin(); entry != scripted_.end(); ++entry) {
        // The path is compared whole, not as a pattern, so the ids must be spelled out.
        if (entry->method == request.method && entry->path == request.path) {
            // The entry is moved out before erase, which ends the life of the iterator, hence the
            // return right after.
            Scripted taken = std::move(*entry);
            scripted_.erase(entry);
            return taken;
        }
    }
    return std::nullopt;
}

namespace {

// The ids in a path that fits the pattern.
std::optional<QStringList> match(const QStringList& pattern, const QStringList& path)
{
    // An empty list is a fit without ids, while nullopt is no fit. Pattern /a/:id takes /a/7 and
    // gives 7, but not /a/7/b, which has one part more.
    if (pattern.size() != path.size())
        return std::nullopt;
    QStringList ids;
    for (int i = 0; i < pattern.size(); ++i) {
        if (pattern[i].startsWith(u':'))
            ids.append(path[i]);
        else if (pattern[i] != path[i])
            return std::nullopt;
    }
    return ids;
}

HttpReply written(const DemoRequest& request, const DemoReply& reply)
{
    HttpReply out{.status = reply.status, .headers = reply.headers, .body = reply.raw};
    // A null value is still written as JSON; an undefined one leaves the raw bytes as the body.
    if (!reply.json.isUndefined()) {
        out.headers.emplaceBack("Content-Type", "application/json");
        out.body = encodeJson(reply.json);
    }
    if (request.method == "GET" && reply.status == 200) {
        // The tag comes from the body, so an unchanged answer gets the same tag and a client that
        // sends it back receives 304 without a body. The header is added last because the 304
        // replaces the whole reply.
        const QByteArray tag = "\"w" + QCryptographicHash::hash(out.body, QCryptographicHash::Md5).toHex() + '"';
        if (request.headers.value("if-none-match") == tag)
            out = {.status = 304, .headers = reply.headers};
        out.headers.emplaceBack("ETag", tag);
    }
    return out;
}

} // namespace

DemoReply DemoService::perform(DemoRequest& request)
{
    const QStringList path = request.path.split(u'/');
    for (const Route& route : std::as_const(routes_)) {
        const auto ids = route.method == request.method ? match(route.pattern, path) : std::nullopt;
        if (!ids)
            continue;
        request.ids = *ids;
        // The assignment is meant: the member is kept for the operation. A public route skips the
        // lookup and leaves it unset.
        if (!route.isPublic && !(request.member = memberOf(*this, request)))
            return DemoReply::failure(401, u"Требуется вход"_s);
        try {
            // In strict mode a faulty body is answered before the operation runs, so it changes
            // nothing.
            const QJsonArray faults = isStrict_ ? faultsOf(route.bodies, request.body) : QJsonArray();
            if (!faults.isEmpty())
                return {.status = 422, .json = QJsonObject{{u"detail"_s, faults}}};
            return route.operation(request);
        } catch (const FormatError&) {
            return DemoReply::failure(400, u"Запрос не читается"_s);
        }
    }
    // A known path with another method ends here too, as 404.
    return DemoReply::failure(
        404, u"Нет такой операции: "_s + QString::fromLatin1(request.method) + u' ' + request.path);
}

void DemoService::handle(HttpRequest httpRequest, const HttpServer::Respond& respond)
{
    DemoRequest request;
    static_cast<HttpRequest&>(request) = std::move(httpRequest);
    const auto scripted = takeScripted(request);
    const DemoReply reply = scripted && scripted->reply ? *scripted->reply : perform(request);
    HttpReply out = written(request, reply);
    request.member = nullptr; // may be gone when a test reads the list
    request.answerSize = out.body.size();
    // Recorded before sending, so a test that has its answer finds the request in the list.
    requests_.append(request);

    out.breaksOff = scripted && scripted->breaksOff;
    // The reply and the responder are copied, since sending may happen after this function has
    // returned.
    const auto send = [respond, out] { respond(out); };
    // Holding comes before the delay: a held answer goes out as soon as it is let go, while one
    // let go earlier still waits for delay_.
    if (scripted && scripted->held && !scripted->held->isOpen_)
        scripted->held->send_ = send;
    else if (delay_.count() > 0)
        QTimer::singleShot(delay_, this, send);
    else
        send();
}
