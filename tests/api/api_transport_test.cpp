#include "api/api_client.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QNetworkAccessManager>
#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTest>
#include <QTimer>

#include <list>

namespace api_transport_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

// A server behind a network that changes: what was open then falls silent, and new connections are served.
class FarServer : public QTcpServer {
public:
    FarServer()
    {
        EXPECT_TRUE(listen(QHostAddress::LocalHost));
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket* socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, socket, [this, socket, from = network_] {
                requests.append(socket->readAll().split(' ').first());
                if (requests.size() > 1 && !whileBusy.isEmpty())
                    return void(socket->write(whileBusy));
                QTimer::singleShot(work, socket, [this, socket, from] {
                    if (from == network_)
                        socket->write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}");
                });
            });
        });
    }
    QString url() const { return u"http://127.0.0.1:%1"_s.arg(serverPort()); }
    void changeNetwork() { ++network_; }

    std::chrono::milliseconds work{20}; // before each answer
    QByteArray whileBusy; // answers whatever comes after the first request
    QByteArrayList requests; // their methods

private:
    int network_ = 1;
};

const ApiRequest reading{.path = u"/"_s};
const ApiRequest calculation{.method = "POST", .path = u"/"_s, .storesNothing = true, .isRepeatable = true};
const ApiRequest document{.method = "POST", .path = u"/"_s, .storesNothing = true};
const ApiRequest change{.method = "PUT", .path = u"/"_s};

void openSeveral(ApiClient& api)
{
    std::list<Task<ApiReply>> atOnce;
    for (int i = 0; i < 2; ++i)
        for (const ApiRequest& request : {reading, calculation, change})
            atOnce.push_back(api.send(request));
    for (const Task<ApiReply>& one : atOnce)
        finished(one);
}

} // namespace

TEST(ApiConnection, afterAChangeOfNetworkEverythingArrivesSoon)
{
    for (const ApiRequest& request : {calculation, change, document, reading}) {
        FarServer server;
        ApiClient api(server.url());
        api.patience.doubting = 300ms;
        openSeveral(api);
        server.work = 150ms;
        const Task<ApiReply> read = api.send(reading), calculated = api.send(calculation);
        QTest::qWait(100);
        server.changeNetwork(); // while they are under way
        server.work = 20ms;
        server.requests.clear();
        EXPECT_EQ(finished(api.send(request)).status, 200) << request.method.constData();
        EXPECT_EQ(finished(read).status, 200);
        EXPECT_EQ(finished(calculated).status, 200);
        if (!request.isRepeatable && request.method != "GET")
            EXPECT_EQ(server.requests.count(request.method), request.method == "PUT" ? 1 : 2);
    }
}

TEST(ApiConnection, aSlowServerIsAskedTwiceOnlyOnce)
{
    for (const ApiRequest& request : {reading, calculation}) {
        FarServer server;
        server.work = 500ms;
        ApiClient api(server.url());
        api.patience.doubting = 300ms;
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(finished(api.send(request)).status, 200);
        EXPECT_EQ(server.requests.size(), 4);
    }
}

TEST(ApiConnection, aServerThatRefusesTheSecondQuestionStillAnswersTheFirst)
{
    for (const ApiRequest& request : {reading, calculation})
        for (const QByteArray status : {"429 Too Many Requests", "503 Service Unavailable"}) {
            FarServer server;
            server.work = 600ms;
            server.whileBusy = "HTTP/1.1 " + status + "\r\nContent-Length: 0\r\n\r\n";
            ApiClient api(server.url());
            api.patience.doubting = 300ms;
            EXPECT_EQ(finished(api.send(request)).status, 200);
            EXPECT_EQ(server.requests.size(), 2);
        }
}

// A page may ask for thirty things at once: those that wait their turn would hold the others up if they came twice.
TEST(ApiConnection, aReadThatWaitsForAConnectionIsNotAskedTwice)
{
    FarServer server;
    server.work = 100ms;
    ApiClient api(server.url());
    api.patience.doubting = 500ms;
    std::list<Task<ApiReply>> atOnce;
    for (int i = 0; i < 48; ++i)
        atOnce.push_back(api.send(reading));
    for (const Task<ApiReply>& one : atOnce)
        EXPECT_EQ(finished(one).status, 200);
    EXPECT_EQ(server.requests.size(), 48);
}

TEST(ApiConnection, afterALongCalculationReadsStillNoticeADeadConnection)
{
    FarServer server;
    ApiClient api(server.url());
    api.patience.doubting = 300ms;
    server.work = 600ms;
    finished(api.send(calculation));
    server.work = 20ms;
    openSeveral(api);
    server.changeNetwork();
    api.patience.reading = 1s;
    EXPECT_EQ(finished(api.send(reading)).status, 200);
}

TEST(ApiConnection, aTimeOutOfWhateverKindLeavesAllDeadConnectionsBehind)
{
    ApiRequest hurried = reading;
    hurried.timeout = 300ms;
    for (const ApiRequest& request : {reading, calculation, change, hurried}) {
        FarServer server;
        ApiClient api(server.url());
        openSeveral(api);
        server.work = 1min;
        api.patience.reading = api.patience.working = request.timeout.count() > 0 ? 1min : 300ms;
        const Task<ApiReply> lost = api.send(request);
        QTest::qWait(50);
        server.changeNetwork();
        EXPECT_THROW(finished(lost), ConnectionError);
        server.work = 20ms;
        api.patience.reading = api.patience.doubting = 1min; // a second question would hide a dead connection
        for (int again = 0; again < 3; ++again)
            EXPECT_EQ(finished(api.send(reading)).status, 200);
        // The others would count as held up, and no page could pass those any more.
        EXPECT_TRUE(waitFor([&] { return api.findChildren<QNetworkAccessManager*>().size() == 1; }));
    }
}

// Servers close idle connections right when the next request is on its way.
TEST(ApiConnection, aWriteMeetsNoConnectionThatTheServerCloses)
{
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        QTcpSocket* socket = server.nextPendingConnection();
        QObject::connect(socket, &QTcpSocket::readyRead, socket, [socket, isUsed = false]() mutable {
            socket->readAll();
            if (std::exchange(isUsed, true))
                return socket->disconnectFromHost();
            socket->write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}");
        });
    });
    ApiClient api(u"http://127.0.0.1:%1"_s.arg(server.serverPort()));
    for (int round = 0; round < 2; ++round)
        for (const ApiRequest& request : {reading, calculation, change, document})
            EXPECT_EQ(finished(api.send(request)).status, 200) << request.method.constData();
}

// One server says nothing at all, the other sends its answer drop by drop, for longer than the patience lasts.
TEST(ApiPatience, endsWithASilentServerButNotWithASlowOne)
{
    constexpr std::chrono::milliseconds patience{400};
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    bool isSilent = true;
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        QTcpSocket* socket = server.nextPendingConnection();
        if (isSilent)
            return;
        socket->write("HTTP/1.1 200 OK\r\nContent-Type: application/json\r\nContent-Length: 10\r\n\r\n{");
        auto* drops = new QTimer(socket);
        QObject::connect(drops, &QTimer::timeout, socket, [socket, drops, sent = 1]() mutable {
            socket->write(++sent < 10 ? " " : "}");
            if (sent == 10)
                drops->stop();
        });
        drops->start(patience / 4);
    });
    ApiClient api(u"http://127.0.0.1:%1"_s.arg(server.serverPort()));
    api.patience = {patience, patience, patience};
    for (const QByteArray& method : {"GET", "POST"}) {
        try {
            finished(api.send({.method = method, .path = u"/"_s}));
            ADD_FAILURE() << "an answer from nowhere";
        } catch (const ConnectionError& failure) {
            EXPECT_EQ(failure.cause, ConnectionError::Cause::timeout);
        }
    }
    isSilent = false;
    EXPECT_EQ(finished(api.send({.path = u"/"_s})).body.size(), 10);
}

// Valid in January 2020 only, as each certificate is for a computer whose clock is years off.
static const QByteArray keyOfOutdatedServer = R"(-----BEGIN EC PRIVATE KEY-----
MHcCAQEEIAbjuQ7vzd2OMxjgGD+fcmMacj/Ei86GID3lpaAP4z+boAoGCCqGSM49
AwEHoUQDQgAECB6CC3wNMQXHAPt3qzT7leakMgNxfXSLfSr0Uw77jCx6DJxj9H5R
H3AC+930bYiNlJQFTSsbPbzgMjVby8FW5w==
-----END EC PRIVATE KEY-----
)";
static const QByteArray certificateOfOutdatedServer = R"(-----BEGIN CERTIFICATE-----
MIIBEDCBtgIBATAKBggqhkjOPQQDAjAUMRIwEAYDVQQDDAkxMjcuMC4wLjEwHhcN
MjAwMTAxMDAwMDAwWhcNMjAwMjAxMDAwMDAwWjAUMRIwEAYDVQQDDAkxMjcuMC4w
LjEwWTATBgcqhkjOPQIBBggqhkjOPQMBBwNCAAQIHoILfA0xBccA+3erNPuV5qQy
A3F9dIt9KvRTDvuMLHoMnGP0flEfcAL73fRtiI2UlAVNKxs9vOAyNVvLwVbnMAoG
CCqGSM49BAMCA0kAMEYCIQCUbHSjmSQUzKE0k9Gga7g5y3PFKlOeckGgqfcuoADS
DgIhALO2N98PWApniEtF1WKb229+ac3+q8hWQuzkTLPxpXPc
-----END CERTIFICATE-----
)";

// The server is busy with what a page has asked for that was left meanwhile.
TEST(ApiConnection, readsThatNobodyWaitsForHoldUpNoOtherPage)
{
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        QTcpSocket* socket = server.nextPendingConnection();
        QObject::connect(socket, &QTcpSocket::readyRead, socket, [socket] {
            if (socket->readAll().startsWith("GET /next"))
                socket->write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}");
        });
    });
    ApiClient api(u"http://127.0.0.1:%1"_s.arg(server.serverPort()));
    std::list<Task<ApiReply>> left;
    for (int read = 0; read < 8; ++read)
        left.push_back(api.send({.path = u"/left"_s}));
    QTest::qWait(1100);
    EXPECT_EQ(finished(api.send({.path = u"/next"_s})).status, 200);
}

TEST(ApiConnection, anAnswerWithoutAnEndIsBrokenOff)
{
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        QTcpSocket* socket = server.nextPendingConnection();
        socket->write("HTTP/1.1 200 OK\r\nContent-Type: image/png\r\n\r\n");
        const auto more = [socket] { socket->write(QByteArray(100'000, 'x')); };
        // Queued: on Windows a socket that is always ready keeps the client's events waiting.
        QObject::connect(socket, &QTcpSocket::bytesWritten, socket, more, Qt::QueuedConnection);
        more();
    });
    ApiClient api(u"http://127.0.0.1:%1"_s.arg(server.serverPort()));
    EXPECT_THROW(finished(api.send({.path = u"/"_s, .longest = 1'000'000})), ConnectionError);
}

TEST(ApiConnection, tellsWhenNothingCanHaveArrived)
{
    QTcpServer closed;
    ASSERT_TRUE(closed.listen(QHostAddress::LocalHost));
    const QString nobody = u"http://127.0.0.1:%1"_s.arg(closed.serverPort());
    closed.close();

    QSslServer outdated;
    QSslConfiguration proof;
    proof.setPrivateKey(QSslKey(keyOfOutdatedServer, QSsl::Ec));
    proof.setLocalCertificate(QSslCertificate(certificateOfOutdatedServer));
    outdated.setSslConfiguration(proof);
    ASSERT_TRUE(outdated.listen(QHostAddress::LocalHost));

    const struct {
        QString server;
        QString text;
    } cases[] = {
        {nobody, u"нет соединения с сервером"_s},
        {u"https://127.0.0.1:%1"_s.arg(outdated.serverPort()),
            u"защищённое соединение не установлено, проверьте дату и время на компьютере"_s},
    };
    for (const auto& [server, text] : cases) {
        ApiClient api(server);
        try {
            finished(api.post(u"/"_s, QJsonObject()));
            ADD_FAILURE() << "an answer from nowhere";
        } catch (const ConnectionError& failure) {
            EXPECT_FALSE(mayHaveArrived(failure)) << failure.what();
            EXPECT_EQ(failureText(failure), text);
        }
    }
}

} // namespace api_transport_test
