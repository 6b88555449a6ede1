#pragma once

#include <QHash>
#include <QTcpServer>
#include <QUrlQuery>

#include <functional>

class QTcpSocket;

struct HttpRequest {
    QByteArray method;
    QString path; // decoded, without the query
    QUrlQuery query;
    QHash<QByteArray, QByteArray> headers; // names in lower case
    QByteArray body;
};

struct HttpReply {
    int status = 200;
    QList<QPair<QByteArray, QByteArray>> headers;
    QByteArray body;
    bool breaksOff = false; // the connection closes instead of an answer, or in the middle of one to a read
};

// As much HTTP/1.1 as our own client speaks, on the loopback address. Unlike a full server it lets a test keep an
// answer back or break it off.
class HttpServer : public QTcpServer {
    Q_OBJECT

public:
    using Respond = std::function<void(HttpReply)>; // may be called later, also after the connection has gone
    using Handler = std::function<void(HttpRequest, Respond)>;

    explicit HttpServer(Handler handler, QObject* parent = nullptr);

private:
    struct Connection {
        QByteArray received;
        bool isAnswering = false;
    };
    void accept(QTcpSocket* socket);
    void readRequests(QTcpSocket* socket, const std::shared_ptr<Connection>& connection);

    Handler handler_;
};
