#pragma once

#include "core/json.h"
#include "core/typed_memory.h"
#include "demo/http_server.h"

#include <QJsonArray>
#include <QJsonObject>

#include <chrono>
#include <deque>

struct DemoMember;

struct DemoRequest : HttpRequest {
    QStringList ids; // what stood in the place of ":id" in the path, in order
    DemoMember* member = nullptr; // who asks; nothing for operations that are open to all
    qint64 answerSize = 0; // bytes

    QJsonObject json() const { return decodeJson(body.isEmpty() ? "{}" : body).toObject(); }
    QString id(int index = 0) const { return ids.value(index); }
};

struct DemoReply {
    int status = 200;
    QJsonValue json = QJsonValue::Undefined;
    QByteArray raw = {}; // instead of json: a file, or something that is no JSON
    QList<QPair<QByteArray, QByteArray>> headers = {};

    static DemoReply failure(int status, const QString& message, const QString& code = {});
    static DemoReply file(const QByteArray& bytes, const QByteArray& type, const QByteArray& name);
};

// Lets go of an answer that was held back.
class HeldAnswer {
public:
    bool hasArrived() const { return bool(send_); } // the request is here and its work is done
    void letGo();

private:
    friend class DemoService;
    std::function<void()> send_;
    bool isOpen_ = false;
};

// A stand-in for the company's server: real HTTP on the loopback address, a small company in memory. It runs as a
// program of its own or inside a test. Each feature adds its operations in a file of its own.
class DemoService : public QObject {
    Q_OBJECT

public:
    using Operation = std::function<DemoReply(const DemoRequest&)>;

    explicit DemoService(quint16 port = 0, QObject* parent = nullptr); // 0: a free one
    ~DemoService() override;
    QString url() const;

    // Operations. A pattern reads "/api/orders/:id/items/:id"; the same one again replaces the operation.
    void on(const QByteArray& method, const QString& pattern, Operation operation); // signed-in members only
    void onPublic(const QByteArray& method, const QString& pattern, Operation operation); // without a session
    template <typename Data> Data& data() // what a feature keeps, made when first asked for
    {
        return *data_.of<Data>();
    }

    // For tests. Each of these meets one request of that method and exact path, in the order in which they were given.
    void answer(const QByteArray& method, const QString& path, int status, const QJsonValue& json);
    void answer(const QByteArray& method, const QString& path, DemoReply reply);
    void breakOff(const QByteArray& method, const QString& path); // the work is done, the answer is lost
    std::shared_ptr<HeldAnswer> hold(
        const QByteArray& method, const QString& path); // the work is done, the answer waits
    QList<DemoRequest> requests(const QByteArray& method = {}, const QString& path = {}) const; // all that came
    void forgetRequests() { requests_.clear(); }

    // Takes any body from now on: for tests that write a part of a record by hand. See `expectedBodies`.
    void takeAnyBody() { isStrict_ = false; }

    void setDelay(std::chrono::milliseconds delay) { delay_ = delay; } // before each answer, so that busy states show

private:
    struct Route {
        QByteArray method;
        QStringList pattern;
        Operation operation;
        bool isPublic;
        QList<QStringList> bodies; // see `expectedBodies`
    };
    struct Scripted {
        QByteArray method;
        QString path;
        std::optional<DemoReply> reply;
        std::shared_ptr<HeldAnswer> held;
        bool breaksOff = false;
    };

    void add(const QByteArray& method, const QString& pattern, Operation operation, bool isPublic);
    void handle(HttpRequest request, const HttpServer::Respond& respond);
    DemoReply perform(DemoRequest& request);
    std::optional<Scripted> takeScripted(const DemoRequest& request);

    HttpServer server_;
    QList<Route> routes_;
    QHash<QByteArray, qsizetype> places_; // among them, by method and pattern
    std::deque<Scripted> scripted_;
    QList<DemoRequest> requests_;
    TypedMemory data_;
    std::chrono::milliseconds delay_{0};
    bool isStrict_ = true;
};
