#pragma once

#include "drawing/positions/preview_image.h"
#include "order_data/order_errors.h"
#include "positions/position_in_order.h"
#include "positions/position_writes.h"
#include "ui/dialogs/notices.h"

// How a position reaches its order: what the member has to decide first, the pictures, the write, and what its answer
// means. The write names the revision of what he was shown, so that nothing of a colleague's is overwritten unseen.
class PositionSaving : public State {
    Q_OBJECT

public:
    PositionSaving(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionInOrder& position);

    bool isSaving() const { return isSaving_; }
    // What a colleague has made of the same as the member, in words: the next save replaces it. Empty: nothing.
    const QString& colleaguesText() const { return colleaguesText_; }
    bool isOrderChanged() const { return isOrderChanged_; } // by others, as a save has found out

    Task<> askForRightsAgain();
    Task<> save(bool isComplete, PictureOptions picture);

signals:
    void saved(const PositionEditorResult& result);
    void orderGone(); // there is nothing left to save to
    void productionChanged(); // of the order: it offers other profiles, which have to be read before anything is saved

private:
    // Whether it has arrived, or will, nobody knows.
    struct UnansweredSave {
        PositionWrite write;
        PositionContent content;
    };
    struct SaveFailure {
        OrderWriteRefusal refusal = OrderWriteRefusal::other;
        QString text;
    };

    Task<bool> checkProfileReady(); // waits for it, and tells when it doesn't become so
    Task<bool> prepareSave(bool isComplete);
    Task<> applySystemToAssembly();
    Task<bool> dropLostBars();
    Task<bool> findUnansweredSave();
    Task<std::optional<PositionWrite>> prepareWrite(bool isComplete, PictureOptions picture);
    PositionContent content() const; // as it would be saved now
    std::optional<int> revision() const; // that a write names
    Task<bool> runPreflight(QJsonObject group, bool isComplete);
    void finishPositionSave(const QJsonObject& answer, bool isComplete);
    SaveFailure failureOf(const std::exception& error);

    // position_conflicts.cpp. True: what stood against the save has been settled, and it may begin anew.
    Task<bool> answerSaveFailure(SaveFailure failure);
    Task<bool> resolveSaveConflict(QString text);
    Task<bool> mergeWith(QJsonObject order, OpenedPosition now);
    void takeTheirs(const PositionContent& content, QStringList told);
    Task<bool> answerMissingPosition(QString text);
    void loseRights(const QString& message);

    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    PositionInOrder& position_;

    bool isAskingToSave_ = false;
    bool isSaving_ = false;
    QSet<QString> mayLoseBars_; // the windows of which the member has agreed to it
    // As the order holds it under the position's revision, to our knowledge; without modules while it has none of them.
    PositionContent stored_;
    QList<UnansweredSave> unanswered_; // until one of them is found
    QStringList formerIds_; // see PositionWrite
    QList<ReplacedValue> told_; // what a colleague has changed and the member replaces knowingly
    QString colleaguesText_;
    bool isOrderChanged_ = false;
};
