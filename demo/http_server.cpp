#include "demo/http_server.h"

#include <QPointer>
#include <QTcpSocket>
#include <QUrl>

namespace {

// Takes one whole request from the front of what was received, or nothing while parts are missing.
std::optional<HttpRequest> takeRequest(QByteArray& received)
{
    const auto headEnd = received.indexOf("\r\n\r\n");
    if (headEnd < 0)
        return std::nullopt;
    const QList<QByteArray> lines = received.left(headEnd).split('\n');
    HttpRequest request;
    for (const QByteArray& line : lines.sliced(1)) {
        const auto colon = line.indexOf(':');
        if (colon > 0)
            request.headers.insert(line.left(colon).trimmed().toLower(), line.mid(colon + 1).trimmed());
    }
    const auto length = request.headers.value("content-length").toLongLong();
    const auto bodyStart = headEnd + 4;
    if (received.size() < bodyStart + length)
        return std::nullopt;

    const QList<QByteArray> start = lines.first().trimmed().split(' ');
    request.method = start.value(0);
    const QUrl url = QUrl::fromEncoded(start.value(1));
    request.path = url.path(QUrl::FullyDecoded);
    request.query = QUrlQuery(url);
    request.body = received.mid(bodyStart, length);
    received.remove(0, bodyStart + length);
    return request;
}

void write(QTcpSocket& socket, const HttpReply& reply, bool isToRead)
{
    QByteArray head = "HTTP/1.1 " + QByteArray::number(reply.status) + " Demo\r\n";
    for (const auto& [name, value] : reply.headers)
        head += name + ": " + value + "\r\n";
    head += "Content-Length: " + QByteArray::number(reply.body.size()) + "\r\n\r\n";
    const QByteArray answer = head + reply.body;
    if (!reply.breaksOff) {
        socket.write(answer);
        return;
    }
    if (isToRead) // when nothing has come at all a client may ask again by itself
        socket.write(answer.chopped(1));
    socket.disconnectFromHost();
}

} // namespace

HttpServer::HttpServer(Handler handler, QObject* parent) : QTcpServer(parent), handler_(std::move(handler))
{
    connect(this, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket* socket = nextPendingConnection())
            accept(socket);
    });
}

void HttpServer::accept(QTcpSocket* socket)
{
    const auto connection = std::make_shared<Connection>();
    connect(socket, &QTcpSocket::readyRead, this, [this, socket, connection] {
        connection->received += socket->readAll();
        readRequests(socket, connection);
    });
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
}

void HttpServer::readRequests(QTcpSocket* socket, const std::shared_ptr<Connection>& connection)
{
    if (connection->isAnswering)
        return; // answers leave in the order of the requests
    auto request = takeRequest(connection->received);
    if (!request)
        return;
    connection->isAnswering = true;
    const QPointer<HttpServer> server = this;
    const bool isRead = request->method == "GET";
    handler_(std::move(*request), [server, client = QPointer(socket), connection, isRead](const HttpReply& reply) {
        if (!server || !client)
            return;
        write(*client, reply, isRead);
        connection->isAnswering = false;
        server->readRequests(client, connection);
    });
}
