#pragma once

#include "api/page_load.h"
#include "core/busy.h"
#include "core/state.h"
#include "order_data/lost_write.h"
#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_routes.h"
#include "order_data/quantity_save_queue.h"
#include "orders/open_order/order_operation_tracker.h"
#include "ui/dialogs/notices.h"
#include "ui/navigation.h"

#include <QSet>
#include <QTimer>

enum class OrderDetailLoadOutcome {
    applied,
    superseded, // a newer load has taken over
    failed,
    unavailable // the order has gone, and the page goes
};

struct OrderReload {
    bool keepRecalcResults = false;
    bool keepPreview = false; // nothing has changed that a price depends on
    std::optional<int> minRevision = {}; // what a save is known to have made
};

struct FailureWords {
    QString prefix = QStringLiteral("Ошибка: "); // before the reason
    QString withoutReason = {}; // in place of both when the server gives none
    bool isSilent = false; // only what concerns the whole order is told
};

// One order on its page: what is shown of it, its loads, and the order in which everything that changes it takes place.
// The parts of the page read it and call its operations:
//
//     const bool isDone = co_await state.write([=, &api](std::optional<int> revision) {
//         return postItemDuplicate(api, orderId, itemId, revision);
//     });
//     if (isDone) {
//         state.notices().tell(u"Позиция продублирована"_s, TopToastType::success);
//         state.reloadOrderDetail();
//     }
class OrderPageState : public State {
    Q_OBJECT

public:
    // `summary` is what the list knew of the order; empty: nothing.
    OrderPageState(ApiClient& api, Navigation& navigation, Notices& notices, Dialogs& dialogs, QString orderId,
        QJsonObject summary = {}, QObject* parent = nullptr);

    ApiClient& api() const { return api_; }
    Notices& notices() const { return notices_; }
    Dialogs& dialogs() const { return dialogs_; }

    // The order.
    const QString& orderId() const { return orderId_; }
    const QJsonObject& order() const { return order_; } // empty: nothing known yet
    bool isFullOrderLoaded() const { return isFullOrderLoaded_; } // until then the positions are missing
    bool isLoading() const { return load_.isRunning(); }
    QString loadErrorText() const { return isLoading() ? QString() : load_.error(); }
    std::optional<int> orderRevision() const; // for writes: of what is shown, with our own changes since
    QJsonObject orderAsWeKnowIt() const; // with that revision, for a screen that writes by itself

    // What is possible now.
    bool canEdit() const { return orderAccessOf(order_).canEdit; }
    bool isOrderPageBlocked() const;
    bool isHeldUp() const { return isBlocked_ && !blink_.isActive(); } // blocked for longer than a blink: show it
    bool isWaiting() const { return isWaiting_; } // for a server that takes its time: the page says so
    bool takesChanges() const { return canEdit() && !isOrderPageBlocked(); }

    // Quantities show at once and are written a moment later. `quantityChanged` tells them, `changed` does not.
    int shownQuantityOf(const QJsonObject& item) const;
    void changeItemQuantity(const QString& itemId, int quantity);
    // The server's total belongs to the shown quantities. Until then nobody should rely on it.
    bool isTotalSettled() const { return !hasPendingQuantities() && confirmedQuantities_.isEmpty(); }
    bool hasPendingQuantities() const { return quantities_->hasPendingQuantities(); }
    Task<bool> writeQuantities() { return quantities_->flushAllQuantitySaves(); } // now: the page is being left
    // Before everything that goes on with the order on the server: the quantities are written, and an order that could
    // not be loaded is read first. False: that failed, and the member has been told.
    Task<bool> flushPendingQuantities();

    // Loads the order anew. What is older than what is shown never replaces it.
    Task<OrderDetailLoadOutcome> reloadOrderDetail(OrderReload options = {});
    // When the page comes into sight again: a colleague or another page may have changed anything. While there is
    // nothing to wait for the member goes on, and a failure leaves the order as it is.
    Task<> comeIntoSight();
    void setInSight(bool isInSight) { isInSight_ = isInSight; } // else what is told and asked names the order
    bool isOutdated() const; // this computer has seen a newer revision than the page shows

    // A write inside the order, after the quantities, under the order's revision: `send` takes the revision and answers
    // the request's task. False: it did not happen, and the member has been told why. `isThere` looks for it in the
    // full order when the answer is lost, even when the page has closed. `arrivedLate`: see OrderWrite.
    using LooksForWrite = std::function<bool(const QJsonObject& order)>;
    static bool cannotBeSeen(const QJsonObject& /*order*/) { return false; }
    template <typename Send>
    Task<bool> write(Send send, LooksForWrite isThere = cannotBeSeen, FailureWords words = {},
        std::function<void()> arrivedLate = {})
    {
        return writeInOrder({.send = [send](std::optional<int> revision) { return sent(send(revision)); },
                                .isThere = isThere,
                                .arrivedLate = arrivedLate},
            words);
    }
    // Tells what a failed operation means: the words and the reason, unless the order's own troubles ask for more.
    Task<> tellFailure(std::exception_ptr failure, FailureWords words = {});
    Task<bool> handleOrderApiError(ApiException failure); // false: the caller tells it in words of his own
    Task<> tellProblem(QString message); // once the page can be used again: it keeps off the buttons that are there

    // Marks that something is being done in the order until the mark goes out of scope; none when it may not begin now.
    //
    //     const OrderOperation operation = state.beginOrderOperation();
    //     if (!operation || !co_await state.flushPendingQuantities())
    //         co_return;
    using OrderOperation = std::unique_ptr<BusyGuard>;
    [[nodiscard]] OrderOperation beginOrderOperation(); // together with others of its kind
    [[nodiscard]] OrderOperation takeQuantitySaveHold(); // has the whole order for itself: recalculation, offer
    // The PDF of an offer is under way; one at a time, whatever else happens in the order.
    [[nodiscard]] OrderOperation beginOfferDocument();
    bool offerDocumentBusy() const { return offerDocumentBusy_; }
    // Moves on with every position that the editor saved: what was calculated before is out of date.
    int operationEpoch() const { return tracker_.epoch(); }

    // The server may need more than a minute for it: the page says what it waits for.
    [[nodiscard]] BusyGuard markCalculating() { return marked(isCalculating_); }
    bool isCalculating() const { return isCalculating_; }

    // The last recalculation, by position, as far as it still belongs to what the order holds.
    const QHash<QString, QJsonObject>& lastRecalcResults() const { return lastRecalcResults_; }
    void replaceLastRecalcResults(QHash<QString, QJsonObject> byItemId);
    // `isPreview`: the server keeps the prices of the issued offer. They come back with the next change of a price.
    void showRecalculated(const QJsonObject& answer, bool isPreview);

    // The position editor. The page is blocked until it is closed and what it saved is shown.
    Task<> openOrderItem(QString itemId);
    Task<> openAssemblyModule(QString groupId, std::optional<int> moduleIndex = {});
    Task<> addOrderPosition();
    Task<> waitForSavedPosition(PositionEditorResult result);
    bool isWaitingForSavedPosition() const { return pendingEditorResult_.has_value(); }
    bool hasRefreshFailed() const { return refreshFailed_; }
    void retryPendingOrderRefresh();
    void showPosition(const QString& id); // a new one may stand out of sight

    // Assembled positions that show their modules.
    bool isAssemblyExpanded(const QString& groupId) const { return expandedAssemblyIds_.contains(groupId); }
    void toggleExpandedAssembly(const QString& groupId);

protected:
    void settle() override;

signals:
    void quantityChanged(const QString& itemId);
    void savedPositionShown(const QString& id); // single or assembled
    void orderGone(); // the page is to be left

private:
    struct OpenedPosition {
        QString itemId = {}; // one of the two, or neither for a new position
        QString groupId = {};
        QJsonObject order = {}; // as it was then
    };

    template <typename T> static Task<QJsonObject> sent(Task<T> request)
    {
        co_await request;
        co_return QJsonObject();
    }
    Task<bool> writeInOrder(OrderWrite write, FailureWords words);
    OrderOperation operationWith(std::optional<int> token);

    Task<bool> readAgain(); // blocks nothing; false: the order is as old as before
    Task<> readNewTotal(); // another quantity makes another one
    Task<bool> readTotalAlone(); // false: the positions have to be read, too
    Task<> settleTotal(std::optional<ApiException> refusal); // whichever write came last
    void apply(const QJsonObject& order, const OrderReload& options);
    void leave();
    Task<bool> resolveOrderRevisionConflict();
    void quantitySaved(const QString& itemId, int quantity);
    void quantityFailed(const QString& itemId, int quantity, const std::exception& failure);
    void repeatRefusedQuantities();

    Task<> openPosition(QString location, OpenedPosition opened);
    PositionEditorRouteSeed seedFor(const OpenedPosition& opened) const;
    Task<bool> editorReturnNeedsReload(OpenedPosition opened);

    ApiClient& api_;
    Navigation& navigation_;
    Notices& notices_;
    Dialogs& dialogs_;
    QString orderId_;

    QJsonObject order_;
    bool isFullOrderLoaded_ = false;
    bool isGone_ = false;
    bool isInSight_ = true;
    PageLoad load_{[this] { readAgain(); }};
    int readings_ = 0; // beside the loads
    std::optional<Task<bool>> conflictQuestion_; // one for all writes that fail meanwhile

    bool isBlocked_ = false; // as it was last shown
    QTimer blink_;
    bool isWaiting_ = false;
    QTimer slowness_; // looks, while the page is blocked, whether it waits for the server or for a question's answer

    OrderOperationTracker tracker_;
    bool offerDocumentBusy_ = false;
    bool isCalculating_ = false;
    std::unique_ptr<QuantitySaveQueue, CloseQuantitySaveQueue> quantities_;
    QHash<QString, int> confirmedQuantities_; // written since the order was loaded
    int quantityWrites_ = 0; // by which they were
    struct RefusedQuantity {
        int wanted;
        int before; // as the member saw it
    };
    QHash<QString, RefusedQuantity> refusedQuantities_; // because a colleague was faster
    QHash<QString, QJsonObject> lastRecalcResults_;
    QJsonObject preview_; // shown in place of the order's own prices
    QSet<QString> expandedAssemblyIds_;

    std::optional<PositionEditorResult> pendingEditorResult_; // saved, but not shown yet
    bool refreshFailed_ = false;
};
