#pragma once

#include "api/api_client.h"

#include <memory>

// Writes the quantities that are clicked in one open order: a run of clicks becomes one write, and the writes go out
// one after another, each under the revision that the one before it left. It outlives the page: what was clicked is
// written although the page has closed, and the program waits for it.
//
//     const std::unique_ptr<QuantitySaveQueue, CloseQuantitySaveQueue> quantities_{new QuantitySaveQueue(api, id)};
class QuantitySaveQueue : public QObject {
    Q_OBJECT

public:
    QuantitySaveQueue(ApiClient& api, QString orderId); // belongs to the client until everything is written

    void scheduleQuantitySave(const QString& itemId, int quantity);
    Task<bool> flushAllQuantitySaves(); // writes now; false: a quantity is lost, and `failed` has said so
    bool hasPendingQuantities() const { return !wanted_.isEmpty(); }
    std::optional<int> pendingQuantityOf(const QString& itemId) const; // not confirmed yet
    void closeQuantitySaveQueue(); // nobody is told any more; what is left is written at once

    // The revision of the order that the member sees. The page says which one it shows; each write moves it on. It
    // never goes back: an answer may come after the page has loaded a later state.
    std::optional<int> orderRevision() const { return revision_; }
    void raiseOrderRevision(std::optional<int> revision);

    std::chrono::milliseconds debounceDelay{450}; // after the last click on a position

signals:
    // `isStillWanted`: no other number was clicked meanwhile. `orderRevision` has moved on.
    void saved(const QString& itemId, int quantity, bool isStillWanted);
    void failed(const QString& itemId, int quantity, const std::exception& failure);

private:
    struct Wanted {
        QString itemId;
        int quantity = 0;
        bool isDue = false; // its pause is over
        int change = 0; // tells whether it is still the same click
    };
    Wanted* wantedOf(const QString& itemId);
    void makeDue(const QString& itemId, int change);
    void startWriting();
    Task<> writeDueQuantities();
    Task<> write(Wanted sent);
    Task<QJsonObject> sendQuantity(Wanted sent);
    Task<bool> hasUnansweredArrived();
    void settle(const Wanted& sent);
    void forget();
    Task<> endWhenWritten();

    ApiClient& api_;
    QString orderId_;
    std::optional<int> revision_;
    QList<Wanted> wanted_; // in the order of the first click
    std::shared_ptr<void> announcedWrite_; // held while something is wanted
    std::optional<Task<>> writing_;
    std::optional<Wanted> unanswered_; // sent, but the connection broke: the server may have it or not
    int generation_; // of the session that clicks
    int changes_ = 0;
    int lostQuantities_ = 0;
    bool isClosed_ = false;
};

struct CloseQuantitySaveQueue {
    void operator()(QuantitySaveQueue* queue) const { queue->closeQuantitySaveQueue(); }
};
