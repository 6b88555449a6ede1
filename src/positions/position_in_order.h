#pragma once

#include "editing/edited_position.h"
#include "order_data/order_routes.h"
#include "positions/merged_position.h"

// What the page was asked to open.
struct PositionRequest {
    QString orderId;
    QString itemId = {}; // empty: a new position, or an assembled one
    QString assemblyGroupId = {};
    std::optional<int> focusModuleIndex = {};
    std::optional<PositionEditorRouteSeed> seed = {}; // what the order's page already knows

    bool isNew() const { return itemId.isEmpty() && assemblyGroupId.isEmpty(); }
};

// As the order holds it; nothing: it is new.
Task<std::optional<QJsonObject>> fetchPosition(ApiClient& api, PositionRequest request);

// A position of an order while a member edits it: what he was shown, and what he has made of it. Others read the order
// and save; they bring here what it holds by now.
class PositionInOrder : public QObject {
    Q_OBJECT

public:
    PositionInOrder(ApiClient& api, PositionRequest request);

    const PositionRequest& request() const { return request_; } // names where the position stands by now
    const QJsonObject& order() const { return order_; }
    std::optional<int> revision() const { return revision_; } // of the order, as the member was shown the position
    const OpenedPosition& opened() const { return opened_; }
    bool hasContent() const { return hasContent_; } // something to show, if only what the order's page knew
    bool isViewOnly() const { return isViewOnly_; }

    EditedPosition& edited() { return edited_; }
    const PositionFacts& facts() const { return edited_.facts(); }
    const PositionDraft& draft() const { return edited_.store().draft(); }
    const QString& notes() const { return notes_; }
    int quantity() const { return quantity_; } // pieces
    void setNotes(const QString& notes);
    void setQuantity(int quantity);
    bool hasUnsavedWork() const;
    // By a colleague: saving adds it anew.
    bool isDeleted() const { return request_.isNew() && !opened_.draft.modules.isEmpty(); }

    OpenedPosition openedFrom(const QJsonObject& position) const; // throws FormatError
    void takeOrder(const QJsonObject& order);
    void setViewOnly(bool isViewOnly);
    // Both as they are by now, under what the member has made.
    void renew(const QJsonObject& order, const ConstructorCatalogs& catalogs, const std::optional<OpenedPosition>& now);
    void goOnFrom(const OpenedPosition& now, const PositionContent& content); // that he has made, merged with it
    bool takeContent(const QString& label, const PositionContent& content); // false: the drawing is the same
    void moveTo(const QString& itemId, const QString& assemblyGroupId); // both empty: it is in the order no more
    void finish() { isFinished_ = true; }

signals:
    void changed();
    void taken(); // anew, as the order holds it

private:
    void takePosition(const OpenedPosition& opened);

    PositionRequest request_;
    EditedPosition edited_;
    QJsonObject order_;
    std::optional<int> revision_;
    OpenedPosition opened_;
    QString notes_;
    int quantity_ = 1;
    bool hasContent_ = false;
    bool isViewOnly_ = false;
    bool isFinished_ = false; // saved, or there is nothing left to save to
};
