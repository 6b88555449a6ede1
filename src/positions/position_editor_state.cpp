#include "positions/position_editor_state.h"

#include "catalog_data/constructor_requests.h"
#include "construction/position_body.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "positions/position_writes.h"

using namespace Qt::StringLiterals;

PositionEditorState::PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request)
    : api_(api), notices_(notices), dialogs_(dialogs), request_(std::move(request)), position_(api)
{
    connect(&position_, &State::changed, this, [this] { touch(); });
}

Task<> PositionEditorState::loadConstructorBootstrap()
{
    const int generation = ++loadGeneration_;
    isLoading_ = true;
    error_.clear();
    touch();
    QString error;
    try {
        const QJsonObject order = co_await fetchOrder(api_, request_.orderId);
        const QString productionId = textOf(order, u"production_id");
        const ConstructorCatalogs catalogs = co_await loadConstructorCatalogs(api_, productionId);
        QJsonObject item;
        if (!request_.itemId.isEmpty())
            item = co_await fetchOrderItemRecord(api_, request_.orderId, request_.itemId);
        if (generation != loadGeneration_)
            co_return;
        order_ = order;
        item_ = item;
        position_.production().setCatalogs(productionId, catalogs);
        position_.open(item.isEmpty() ? singlePositionDraft(Construction()) : draftOfPosition(item));
        position_.setHost({.orderId = request_.orderId,
            .productionId = productionId,
            .savedStatus = objectOf(item, u"position_status"),
            .isExisting = !item.isEmpty(),
            .isViewOnly = !orderAccessOf(order).canEdit});
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (generation != loadGeneration_)
        co_return;
    error_ = error;
    isLoading_ = false;
    touch();
}

Task<> PositionEditorState::savePositionFlow()
{
    if (isSaving_ || position_.facts().host.isViewOnly)
        co_return;
    position_.store().endStep();
    isSaving_ = true;
    touch();
    QString error;
    std::optional<int> revision;
    try {
        const QJsonObject saved = co_await writePosition(api_,
            {.orderId = request_.orderId,
                .itemId = request_.itemId,
                .body = positionBody(item_, position_.store().construction()),
                .revision = readRevision(order_)});
        revision = readRevision(saved);
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    isSaving_ = false;
    touch();
    if (error.isEmpty())
        emit this->saved({revision});
    else
        notices_.tell(error, TopToastType::error);
}
