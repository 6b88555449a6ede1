#pragma once

#include "api/api_reply.h"
#include "core/task.h"

#include <QDeadlineTimer>
#include <QHash>
#include <QNetworkRequest>
#include <QUrl>
#include <QUrlQuery>

#include <chrono>

class QNetworkAccessManager;
class QNetworkReply;

using ApiHeaders = QList<QPair<QByteArray, QByteArray>>;

// How long the server may be silent, with nothing coming and nothing going, before a request counts as lost.
struct Patience {
    std::chrono::milliseconds opening{15'000}; // a session: the member sees nothing but a ring
    std::chrono::milliseconds reading{30'000};
    std::chrono::milliseconds working{90'000}; // writes and documents: the server calculates
    std::chrono::milliseconds doubting{4'000}; // before a read or a calculation is asked for once more
    std::chrono::milliseconds changing{1'000}; // before a page is read without a change that is under way
};

// One request. Most callers use the verbs of ApiClient and never see it.
struct ApiRequest {
    QByteArray method = "GET";
    QString path; // begins with "/"; ids in it went through encodeUriComponent
    QUrlQuery query = {};
    ApiHeaders headers = {};
    QByteArray body = {};
    std::chrono::milliseconds timeout{0}; // for the whole answer; 0: none
    std::chrono::milliseconds patience{0}; // with a silent server; 0: as usual for the method
    bool storesNothing = false; // a POST that only asks, for a calculation or a document: nobody waits for its end
    bool isRepeatable = false; // a POST that may reach the server twice, as most reads may
    bool isMembersWork = true; // else nobody is told, or called back, when a write fails
    const QObject* asker = nullptr; // the request is broken off when it goes
    qint64 longest = 0; // bytes of the answer, for one whose sender nobody knows; 0: any
    QUrl url = {}; // instead of the path: an address that the server named. Another host gets no session headers.
};

// How requests get their answers although connections die: after a change of network, or after sleep, all that were
// open are dead, and nothing tells so. Servers close idle ones, too, just when the next request is on its way.
//
// - What may reach the server only once, as each write, has a new connection to itself.
// - What is repeatable shares connections. Without a first byte for some seconds it is asked for once more, on new
//   ones, and the first answer counts, unless it says only that the server is too busy.
class ApiTransport : public QObject {
public:
    ApiTransport(const Patience& patience, QObject* parent);

    // The whole answer, whatever its status. Throws ConnectionError.
    Task<ApiReply> send(QNetworkRequest prepared, ApiRequest request);

private:
    struct Exchange;

    void transmit(Exchange& exchange);
    void noteBeginning(Exchange& exchange, QNetworkReply* reply);
    void finish(Exchange& exchange, QNetworkReply* reply);
    void askOnceMore(Exchange& exchange);
    void leaveConnections();
    void passHeldConnections();

    const Patience& patience_;
    QNetworkAccessManager* shared_;
    // An answer that comes late comes from a server that is merely slow. For a minute it gets twice the time that it
    // needed: a long calculation is not asked for twice each time, and the reads beside it still notice dead
    // connections.
    struct Slowness {
        std::chrono::milliseconds doubting{0};
        QDeadlineTimer lasts{0};
    };
    QHash<QByteArray, Slowness> slowness_; // by method
    QObject exchanges_; // owns what is under way, and breaks it off while there still are connections
};
