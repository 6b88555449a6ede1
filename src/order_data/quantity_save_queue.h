#pragma once

#include "api/api_client.h"

#include <memory>

// Writes the quantities that are clicked in one open order: a run of clicks becomes one write, and the writes go out
// one after another. It outlives the page: what was clicked is written although the page has closed, and the program
// waits for it.
//
//     const std::unique_ptr<QuantitySaveQueue, CloseQuantitySaveQueue> quantities_{new QuantitySaveQueue(api, id)};
class QuantitySaveQueue : public QObject {
    Q_OBJECT

public:
    QuantitySaveQueue(ApiClient& api, QString orderId); // belongs to the client until everything is written

    // `shownRevision`: of the order in which the member saw the number that he changes.
    void scheduleQuantitySave(const QString& itemId, int quantity, std::optional<int> shownRevision);
    Task<bool> flushAllQuantitySaves(); // writes now; false: a quantity is lost, and `failed` has said so
    bool hasPendingQuantities() const { return !wanted_.isEmpty(); }
    std::optional<int> pendingQuantityOf(const QString& itemId) const; // not confirmed yet
    // What is left is written at once. The page hears no more of it; a quantity that is lost now tells the window.
    void closeQuantitySaveQueue();

    std::chrono::milliseconds debounceDelay{450}; // after the last click on a position
    QString orderNumber; // names the order once its page has closed

signals:
    // `isStillWanted`: no other number was clicked meanwhile.
    void saved(const QString& itemId, int quantity, bool isStillWanted);
    void failed(const QString& itemId, int quantity, const std::exception& failure);

private:
    struct Wanted {
        QString itemId;
        int quantity = 0;
        std::optional<int> shownRevision;
        bool isDue = false; // its pause is over
        int change = 0; // tells whether it is still the same click
    };
    Wanted* wantedOf(const QString& itemId);
    void makeDue(const QString& itemId, int change);
    void startWriting();
    Task<> writeDueQuantities();
    Task<> write(Wanted sent);
    Task<QJsonObject> sendQuantity(const Wanted& sent);
    void settle(const Wanted& sent);
    void forget();
    Task<> endWhenWritten();

    ApiClient& api_;
    QString orderId_;
    QList<Wanted> wanted_; // in the order of the first click
    std::shared_ptr<void> announcedWrite_; // held while something is wanted
    std::optional<Task<>> writing_;
    int generation_; // of the session that clicks
    int changes_ = 0;
    int lostQuantities_ = 0;
    bool isClosed_ = false;
};

struct CloseQuantitySaveQueue {
    void operator()(QuantitySaveQueue* queue) const { queue->closeQuantitySaveQueue(); }
};
