#pragma once

#include "core/newest_load.h"
#include "drawing/positions/preview_image.h"
#include "editing/edited_position.h"
#include "order_data/order_access.h"
#include "order_data/order_comparison.h"
#include "order_data/order_errors.h"
#include "order_data/order_routes.h"
#include "positions/merged_position.h"
#include "positions/position_writes.h"
#include "ui/dialogs/notices.h"

// What the page was asked to open.
struct PositionRequest {
    QString orderId;
    QString itemId = {}; // empty: a new position, or an assembled one
    QString assemblyGroupId = {};
    std::optional<int> focusModuleIndex = {};
    std::optional<PositionEditorRouteSeed> seed = {}; // what the order's page already knows

    bool isNew() const { return itemId.isEmpty() && assemblyGroupId.isEmpty(); }
};

enum class ConstructorLoadFailureKind {
    catalog, // or the network, or anything else
    orderUnavailable,
    itemUnavailable,
};

// One position of an order while it is edited: what the order says about it, the position itself, and saving it under
// the revision that this page loaded.
class PositionEditorState : public State {
    Q_OBJECT

public:
    PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request);

    ApiClient& api() { return api_; }
    EditedPosition& position() { return position_; }
    const PositionFacts& facts() const { return position_.facts(); }
    const PositionRequest& request() const { return request_; }

    bool isLoading() const { return load_.isRunning() || load_.newest() == 0; } // also before the first one begins
    bool isSaving() const { return isSaving_; }
    bool hasContent() const { return hasContent_; } // something to show, if only what the order's page knew
    std::optional<ConstructorLoadFailureKind> loadFailure() const { return loadFailure_; }
    bool isViewOnly() const { return !access_.canEdit; }
    bool isEditingLocked() const { return isViewOnly() || isLoading() || isSaving_; }
    bool isOrderRefreshNeeded() const { return isOrderRefreshNeeded_; } // the order changed while the page was open
    bool isProfileReady() const; // false while the profiles of the chosen system are on their way
    bool isGuessed() const { return opened_.isGuessed; }
    QString title() const;
    QString orderAddress() const;

    QString notes() const { return notes_; }
    void setNotes(const QString& notes);
    int quantity() const { return quantity_; } // pieces
    void setQuantity(int quantity);
    const ConstructorViewSettings& viewSettings() const { return viewSettings_; }
    void setViewSettings(const ConstructorViewSettings& settings);
    bool hasUnsavedWork() const;
    bool isDeleted() const; // by a colleague: saving adds it anew
    // What a colleague has made of the same as the member, in words: the next save replaces it. Empty: nothing.
    const QString& colleaguesText() const { return colleaguesText_; }

    Task<> loadConstructorBootstrap();
    // `picture`: how the canvas shows the construction. A save of an assembled position makes a draft of it, unless it
    // is complete.
    Task<> savePositionFlow(PictureOptions picture = {});
    Task<> saveAssemblyFlow(bool isComplete, PictureOptions picture = {});
    // The settings belong to the order. Nothing when they cannot be loaded; then the member was told.
    Task<std::optional<QJsonObject>> usableStaticsSettings();
    void takeStaticsSettings(const QJsonObject& saved); // as the server answered them

signals:
    void saved(const PositionEditorResult& result);
    void orderGone(); // there is nothing left to save to

protected:
    void settle() override;

private:
    struct Answers; // of one load

    Task<Answers> askServer(int load);
    Task<std::optional<QJsonObject>> fetchPosition(); // nothing: it is new
    void noteFreshOrder(const QJsonObject& order);
    Task<> loadStaticsSettings(int load);
    void take(const Answers& answers);
    void takeOrder(const QJsonObject& order);
    void takePosition(const OpenedPosition& opened);
    OpenedPosition openedFrom(const QJsonObject& position) const;
    void showSeed();

    // Whether it has arrived, or will, nobody knows.
    struct UnansweredSave {
        PositionWrite write;
        PositionContent content;
    };
    struct SaveFailure {
        OrderWriteRefusal refusal = OrderWriteRefusal::other;
        QString text;
    };
    Task<> save(bool isComplete, PictureOptions picture);
    Task<bool> checkProfileReady(); // waits for it, and tells when it doesn't become so
    Task<bool> prepareSave(bool isComplete);
    Task<> applySystemToAssembly();
    Task<bool> dropLostBars();
    Task<bool> findUnansweredSave();
    Task<std::optional<PositionWrite>> preparedWrite(bool isComplete, PictureOptions picture);
    PositionContent content() const; // as it would be saved now
    QJsonObject singleBody(const AssemblyModule& module) const;
    Task<bool> runPreflight(QJsonObject group, bool isComplete);
    void finishPositionSave(const QJsonObject& answer, bool isComplete);
    SaveFailure failureOf(const std::exception& error);
    // True: what stood against the save has been settled, and it may begin anew.
    Task<bool> answerSaveFailure(SaveFailure failure);
    Task<bool> resolveSaveConflict(QString text);
    Task<bool> mergeWith(QJsonObject order, OpenedPosition now);
    void goOnFrom(const OpenedPosition& now, const PositionContent& content);
    void takeTheirs(const PositionContent& content, QStringList told);
    Task<bool> answerMissingPosition(QString text);
    void loseRights(const QString& message);
    Task<> askForRightsAgain();

    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    PositionRequest request_;
    EditedPosition position_;

    QJsonObject order_;
    OrderAccess access_;
    std::optional<int> revision_; // of the order, as this page loaded it
    OpenedPosition opened_;
    QString notes_;
    int quantity_ = 1;
    ConstructorViewSettings viewSettings_;
    QJsonObject staticsSettings_;
    int staticsSettingsVersion_ = 0;

    NewestLoad load_;
    bool isSaving_ = false;
    bool isAskingToSave_ = false;
    QSet<QString> mayLoseBars_; // the windows of which the member has agreed to it
    bool isFinished_ = false; // saved, or there is nothing left to save to
    // As the server has it under `revision_`, to our knowledge; without modules while it has none of them.
    PositionContent stored_;
    QList<ReplacedValue> told_; // what a colleague has changed and the member replaces knowingly
    QString colleaguesText_;
    QList<UnansweredSave> unanswered_; // until one of them is found
    QStringList formerIds_; // see PositionWrite
    bool hasContent_ = false;
    bool isOrderRefreshNeeded_ = false;
    std::optional<ConstructorLoadFailureKind> loadFailure_;
};
