#pragma once

#include "editing/edited_position.h"
#include "order_data/order_access.h"
#include "order_data/order_routes.h"
#include "ui/dialogs/notices.h"

// What the page was asked to open.
struct PositionRequest {
    QString orderId;
    QString itemId = {}; // empty: a new position, or an assembled one
    QString assemblyGroupId = {};
    std::optional<int> focusModuleIndex = {};
    std::optional<PositionEditorRouteSeed> seed = {}; // what the order's page already knows
};

// One position of an order while it is edited: loads what the constructor needs, and saves under the revision that it
// loaded.
class PositionEditorState : public State {
    Q_OBJECT

public:
    PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request);

    EditedPosition& position() { return position_; }
    const PositionRequest& request() const { return request_; }
    bool isLoading() const { return isLoading_; }
    bool isSaving() const { return isSaving_; }
    QString errorText() const { return error_; }

    Task<> loadConstructorBootstrap();
    Task<> savePositionFlow();

signals:
    void saved(const PositionEditorResult& result);

private:
    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    PositionRequest request_;
    EditedPosition position_;
    QJsonObject order_;
    QJsonObject item_; // as the server has it
    bool isLoading_ = true;
    bool isSaving_ = false;
    QString error_;
    int loadGeneration_ = 0;
};
