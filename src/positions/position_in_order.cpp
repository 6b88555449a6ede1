#include "positions/position_in_order.h"

#include "order_data/order_access.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_record.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// A window that a colleague has joined to others is no position of its own any more: the assembled one is.
Task<std::optional<QJsonObject>> fetchPosition(ApiClient& api, PositionRequest request)
{
    QString groupId = request.assemblyGroupId;
    if (!request.itemId.isEmpty()) {
        const QJsonObject item = co_await fetchOrderItemRecord(api, request.orderId, request.itemId);
        groupId = textOf(item, u"assembly_group_id");
        if (groupId.isEmpty())
            co_return item;
    }
    if (!groupId.isEmpty())
        co_return co_await fetchAssemblyGroupRecord(api, request.orderId, groupId);
    co_return std::nullopt;
}

PositionInOrder::PositionInOrder(ApiClient& api, PositionRequest request) : request_(std::move(request)), edited_(api)
{
    if (!request_.seed)
        return;
    takeOrder(request_.seed->orderSummary);
    const auto& [item, group] = std::tie(request_.seed->item, request_.seed->assemblyGroup);
    try {
        if (item || group)
            takePosition(openedFrom(item ? *item : *group));
    } catch (const FormatError&) { // the server's own answer will show what can be shown
    }
}

void PositionInOrder::setNotes(const QString& notes)
{
    if (std::exchange(notes_, notes) != notes)
        emit changed();
}

void PositionInOrder::setQuantity(int quantity)
{
    if (std::exchange(quantity_, quantity) != quantity)
        emit changed();
}

bool PositionInOrder::hasUnsavedWork() const
{
    const ConstructorStore& store = edited_.store();
    // Not after a colleague's was taken.
    const bool isRedrawn = store.isChanged() && store.draft() != edited_.opened();
    return !isFinished_ && hasContent_
        && (isDeleted() || isRedrawn || notes_ != opened_.notes || quantity_ != opened_.quantity);
}

OpenedPosition PositionInOrder::openedFrom(const QJsonObject& position) const
{
    const QList<QJsonObject> modules = objectsOf(listOf(position, u"modules"));
    if (request_.assemblyGroupId.isEmpty() && modules.isEmpty())
        return openedItem(position);
    const auto own = std::ranges::find(modules, request_.itemId, moduleItemIdOf);
    return openedGroup(
        position, own == modules.end() ? request_.focusModuleIndex : integerOf(*own, u"module_index", 1));
}

void PositionInOrder::takeOrder(const QJsonObject& order)
{
    order_ = order;
    revision_ = readRevision(order);
    setViewOnly(!orderAccessOf(order).canEdit);
}

void PositionInOrder::setViewOnly(bool isViewOnly)
{
    isViewOnly_ = isViewOnly;
    emit changed();
}

void PositionInOrder::takePosition(const OpenedPosition& opened)
{
    if (!opened.assemblyGroupId.isEmpty()) // perhaps only by now
        moveTo({}, opened.assemblyGroupId);
    opened_ = opened;
    notes_ = opened.notes;
    quantity_ = opened.quantity;
    hasContent_ = true;
    edited_.open(opened.draft);
    emit taken();
}

void PositionInOrder::renew(
    const QJsonObject& order, const ConstructorCatalogs& catalogs, const std::optional<OpenedPosition>& now)
{
    // A note that was typed meanwhile lies on top of the position, whatever else is new in it.
    const bool isNoteKnown = now && now->notes == opened_.notes;
    const QString note = isNoteKnown ? std::exchange(notes_, opened_.notes) : notes_;
    // What the member has drawn stays, on top of the version that he was shown: saving merges.
    const bool keepsWork = now && hasUnsavedWork();
    const std::optional<int> shown = revision_;
    takeOrder(order);
    edited_.production().setCatalogs(textOf(order, u"production_id"), catalogs);
    if (keepsWork)
        revision_ = shown;
    else if (now)
        takePosition(*now);
    else
        hasContent_ = true; // a new position keeps what was drawn meanwhile
    if (isNoteKnown)
        notes_ = note;
}

void PositionInOrder::goOnFrom(const OpenedPosition& now, const PositionContent& content)
{
    const SpecProgress progress = facts().progress;
    takePosition(now);
    takeContent(u"Ваши изменения"_s, content);
    edited_.setProgress(progress);
}

bool PositionInOrder::takeContent(const QString& label, const PositionContent& content)
{
    const bool isRedrawn = edited_.takeDraft(label, content.draft);
    notes_ = content.notes;
    quantity_ = content.quantity;
    emit changed();
    return isRedrawn;
}

void PositionInOrder::moveTo(const QString& itemId, const QString& assemblyGroupId)
{
    request_.itemId = itemId;
    request_.assemblyGroupId = assemblyGroupId;
    emit changed();
}
