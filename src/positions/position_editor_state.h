#pragma once

#include "core/newest_load.h"
#include "order_data/order_comparison.h"
#include "positions/position_saving.h"

enum class ConstructorLoadFailureKind {
    catalog, // or the network, or anything else
    orderUnavailable,
    itemUnavailable,
};

// The page of a position: opens it with all that editing needs, and has it saved (PositionSaving) on top of what the
// member was shown (PositionInOrder).
class PositionEditorState : public State {
    Q_OBJECT

public:
    PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request);

    ApiClient& api() { return api_; }
    EditedPosition& position() { return position_.edited(); }
    const PositionFacts& facts() const { return position_.facts(); }
    const PositionRequest& request() const { return position_.request(); }

    bool isLoading() const { return load_.isRunning() || load_.newest() == 0; } // also before the first one begins
    bool isSaving() const { return saving_.isSaving(); }
    bool hasContent() const { return position_.hasContent(); }
    std::optional<ConstructorLoadFailureKind> loadFailure() const { return loadFailure_; }
    bool isViewOnly() const { return position_.isViewOnly(); }
    bool isEditingLocked() const { return isViewOnly() || isLoading() || isSaving(); }
    bool isOrderRefreshNeeded() const { return isOrderRefreshNeeded_ || saving_.isOrderChanged(); }
    bool isProfileReady() const; // false while the profiles of the chosen system are on their way
    bool isGuessed() const { return position_.opened().isGuessed; }
    QString title() const;
    QString orderAddress() const { return trimmedTextOf(position_.order(), u"address"); }

    QString notes() const { return position_.notes(); }
    void setNotes(const QString& notes) { position_.setNotes(notes); }
    int quantity() const { return position_.quantity(); }
    void setQuantity(int quantity) { position_.setQuantity(quantity); }
    const ConstructorViewSettings& viewSettings() const { return viewSettings_; }
    void setViewSettings(const ConstructorViewSettings& settings);
    bool hasUnsavedWork() const { return position_.hasUnsavedWork(); }
    bool isDeleted() const { return position_.isDeleted(); }
    const QString& colleaguesText() const { return saving_.colleaguesText(); }

    Task<> loadConstructorBootstrap();
    // `picture`: how the canvas shows the construction. A save of an assembled position makes a draft of it, unless it
    // is complete.
    Task<> savePositionFlow(PictureOptions picture = {}) { return saveAssemblyFlow(false, std::move(picture)); }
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
    void noteFreshOrder(const QJsonObject& order);
    Task<> loadStaticsSettings(int load);
    void take(const Answers& answers);
    Task<> loadOtherProduction();

    ApiClient& api_;
    Notices& notices_;
    PositionInOrder position_;
    PositionSaving saving_;
    ConstructorViewSettings viewSettings_;
    QJsonObject staticsSettings_;
    int staticsSettingsVersion_ = 0;
    NewestLoad load_;
    std::optional<ConstructorLoadFailureKind> loadFailure_;
    bool isOrderRefreshNeeded_ = false; // the order changed while the page was open
};
