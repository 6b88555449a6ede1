#include "orders/positions/position_operations.h"

#include "construction/position_record.h"
#include "core/replaced_words.h"
#include "core/text.h"
#include "order_data/order_item_requests.h"
#include "orders/materials/additional_materials_dialog.h"
#include "orders/open_order/order_page_state.h"
#include "orders/positions/position_number_dialog.h"
#include "orders/positions/position_texts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

using Revision = std::optional<int>;

QList<MenuEntry<PositionAction>> positionActionMenuEntries(bool isModule)
{
    QList<MenuEntry<PositionAction>> entries{
        {PositionAction::additionalMaterials, {.text = u"Дополнительные материалы"_s, .icon = u"inventory_2"_s}},
        {{}, PopupRow::divider()},
        {PositionAction::duplicate, {.text = u"Дублировать позицию"_s, .icon = u"content_copy"_s}},
        {PositionAction::number, {.text = u"Изменить № / метку"_s, .icon = u"tag"_s}},
        {PositionAction::comment, {.text = u"Добавить комментарий"_s, .icon = u"comment"_s}},
        {PositionAction::remove, {.text = u"Удалить"_s, .icon = u"delete"_s, .isDestructive = true}},
    };
    if (isModule)
        entries.removeIf([](const MenuEntry<PositionAction>& entry) {
            return entry.value == PositionAction::duplicate || entry.value == PositionAction::remove;
        });
    return entries;
}

static Confirmation confirmDeleteAssemblyGroup(const QJsonObject& group)
{
    const auto products = listOf(group, u"modules").size(), connectors = listOf(group, u"connections").size();
    return {.title = u"Удалить сборную позицию?"_s,
        .text = u"Будет удалена вся сборная позиция: %1 и %2. Это действие нельзя отменить."_s.arg(
            russianCountPhrase(products, u"изделие", u"изделия", u"изделий"),
            russianCountPhrase(connectors, u"соединитель", u"соединителя", u"соединителей")),
        .confirmText = u"Удалить всё"_s,
        .isDestructive = true};
}

PositionOperations::PositionOperations(OrderPageState& state, QWidget& screen)
    : QObject(&screen), state_(state), screen_(screen)
{
}

void PositionOperations::dispatchPositionAction(PositionAction action, const QString& itemId)
{
    switch (action) {
    case PositionAction::additionalMaterials:
        showAdditionalMaterials(itemId);
        break;
    case PositionAction::duplicate:
        duplicateOrderItem(itemId);
        break;
    case PositionAction::number:
        setItemPositionNumber(itemId);
        break;
    case PositionAction::comment:
        saveItemComment(itemId);
        break;
    case PositionAction::remove:
        deleteOrderItem(itemId);
        break;
    }
}

std::optional<QJsonObject> PositionOperations::itemOf(const QString& itemId) const
{
    return itemId.isEmpty() ? std::nullopt : findMapById(state_.order().value("items"_L1), itemId);
}

void PositionOperations::finish(const QString& message)
{
    state_.notices().tell(message, TopToastType::success);
    state_.reloadOrderDetail();
}

// The positions that the member has not seen yet.
static QList<QJsonObject> newItemsOf(const QJsonObject& order, const QList<QJsonObject>& seen)
{
    QList<QJsonObject> items = orderItemsOf(order);
    items.removeIf(
        [&](const QJsonObject& item) { return std::ranges::find(seen, orderIdOf(item), &orderIdOf) != seen.end(); });
    return items;
}

// What tells one window from another, whatever the server has already said of it.
static QStringList lookOf(QJsonObject item)
{
    item.remove("position_status"_L1);
    const PositionSummary summary = itemSummaryOf(item, constructionFromPositionRecord(item));
    return QStringList{itemSizesText(item), summary.title} + summaryLinesOf(summary);
}

Task<> PositionOperations::duplicateOrderItem(QString itemId)
{
    const std::optional<QJsonObject> original = itemOf(itemId);
    if (!original)
        co_return;
    const QList<QJsonObject> seen = orderItemsOf(state_.order());
    const auto isThere = [seen, look = lookOf(*original)](const QJsonObject& order) {
        return std::ranges::any_of(
            newItemsOf(order, seen), [&](const QJsonObject& item) { return lookOf(item) == look; });
    };
    const bool isDone =
        co_await state_.write([=, this](Revision revision) { return sendCopy(itemId, isThere, revision); }, isThere, {},
            [state = QPointer(&state_)] { // whoever sees it and presses wants another one
                if (state)
                    state->reloadOrderDetail();
            });
    if (!isDone)
        co_return;
    state_.notices().tell(u"Позиция продублирована"_s, TopToastType::success);
    co_await state_.reloadOrderDetail();
    for (const QJsonObject& item : newItemsOf(state_.order(), seen))
        state_.showPosition(orderIdOf(item));
}

// The quantities, which are written first, may have come upon a late copy: the page is reading it then.
Task<QJsonObject> PositionOperations::sendCopy(
    QString itemId, std::function<bool(const QJsonObject& order)> isThere, Revision revision)
{
    if (state_.isLoading()) {
        co_await state_.reloadOrderDetail();
        if (isThere(state_.order()))
            co_return QJsonObject();
    }
    co_return co_await postItemDuplicate(state_.api(), state_.orderId(), itemId, revision);
}

Task<> PositionOperations::deleteOrderItem(QString itemId)
{
    if (!itemOf(itemId)
        || !co_await state_.dialogs().confirm({.title = u"Удалить позицию?"_s,
            .text = u"Это действие нельзя отменить."_s,
            .confirmText = u"Удалить"_s,
            .isDestructive = true}))
        co_return;
    const bool isDone = co_await state_.write(
        [=, this](Revision revision) { return deleteItemRequest(state_.api(), state_.orderId(), itemId, revision); },
        [itemId](const QJsonObject& order) { return !findMapById(order.value("items"_L1), itemId); });
    if (!isDone)
        co_return;
    state_.notices().tell(u"Позиция удалена"_s, {.type = TopToastType::error, .isFailure = false});
    state_.reloadOrderDetail();
}

Task<> PositionOperations::deleteAssemblyGroup(QString groupId)
{
    const auto group = findMapById(state_.order().value("assembly_groups"_L1), groupId);
    if (!group || groupId.isEmpty())
        co_return;
    if (!co_await state_.dialogs().confirm(confirmDeleteAssemblyGroup(*group)))
        co_return;
    const bool isDone = co_await state_.write(
        [=, this](Revision revision) {
            return deleteAssemblyGroupRequest(state_.api(), state_.orderId(), groupId, revision);
        },
        [groupId](const QJsonObject& order) { return !findMapById(order.value("assembly_groups"_L1), groupId); });
    if (!isDone)
        co_return;
    if (state_.isAssemblyExpanded(groupId))
        state_.toggleExpandedAssembly(groupId);
    finish(u"Сборная позиция и все её изделия удалены"_s);
}

Task<> PositionOperations::saveItemComment(QString itemId)
{
    const auto item = itemOf(itemId);
    if (!item || !state_.canEdit())
        co_return;
    const QString before = trimmedTextOf(*item, u"notes");
    const auto colleaguesText = [=, this](const QString& typed) {
        const auto now = itemOf(itemId);
        const QString comment = now ? trimmedTextOf(*now, u"notes") : before;
        return comment == before || comment == typed ? QString() : replacedText(u"Комментарий"_s, comment, typed);
    };
    co_await state_.dialogs().prompt({.title = u"Комментарий к позиции"_s,
        .label = u"Комментарий"_s,
        .value = before,
        .lines = 4,
        .width = 480,
        .sending = {[=, this](QString comment) { return sendItemComment(itemId, comment); }, colleaguesText}});
}

Task<bool> PositionOperations::sendItemComment(QString itemId, QString comment)
{
    const bool isDone = co_await state_.write(
        [=, this](
            Revision revision) { return putItemComment(state_.api(), state_.orderId(), itemId, comment, revision); },
        [=](const QJsonObject& order) {
            const auto item = findMapById(order.value("items"_L1), itemId);
            return item && trimmedTextOf(*item, u"notes") == comment.trimmed();
        });
    if (isDone)
        finish(isNonBlank(comment) ? u"Комментарий позиции сохранён"_s : u"Комментарий позиции удалён"_s);
    co_return isDone;
}

Task<std::optional<bool>> PositionOperations::confirmChangeAfterOffer(bool isRenumbering)
{
    if (!isNumberingFrozenAfterOffer(state_.order()))
        co_return false;
    const Confirmation renumbering{.title = u"Перенумеровать после КП?"_s,
        .text = u"По заказу уже выпущено КП. Номера позиций в заказе изменятся и могут отличаться от выданной "
                "редакции КП."_s,
        .confirmText = u"Перенумеровать"_s};
    const Confirmation onePosition{.title = u"Изменить после КП?"_s,
        .text = u"По заказу уже выпущено КП. Обозначение позиции изменится в заказе и может отличаться от выданной "
                "редакции КП."_s,
        .confirmText = u"Изменить"_s};
    const bool isConfirmed = co_await state_.dialogs().confirm(isRenumbering ? renumbering : onePosition);
    co_return isConfirmed ? std::optional(true) : std::nullopt;
}

static std::optional<PositionNumberChoice> numberIn(const QJsonObject& order, const QString& itemId)
{
    const auto item = findMapById(order.value("items"_L1), itemId);
    const auto number = item ? parseInteger(item->value("position_number"_L1)) : std::nullopt;
    if (!number)
        return std::nullopt;
    return PositionNumberChoice{.number = int(*number), .label = trimmedTextOf(*item, u"position_label")};
}

Task<> PositionOperations::setItemPositionNumber(QString itemId)
{
    const auto before = numberIn(state_.order(), itemId);
    if (!before || !state_.canEdit())
        co_return;
    const auto colleaguesText = [=, this](const PositionNumberChoice& typed) {
        const PositionNumberChoice now = numberIn(state_.order(), itemId).value_or(*before);
        const auto told = [](const PositionNumberChoice& choice) {
            return displayLabelOf(QString::number(choice.number), choice.label);
        };
        return now == *before || now == typed ? QString() : replacedText(u"Номер"_s, told(now), told(typed));
    };
    co_await openDialog(screen_,
        new PositionNumberDialog(*before,
            {[=, this](PositionNumberChoice choice) { return sendItemNumber(itemId, choice); }, colleaguesText}));
}

Task<bool> PositionOperations::sendItemNumber(QString itemId, PositionNumberChoice choice)
{
    const std::optional<bool> isAfterOffer = co_await confirmChangeAfterOffer(false);
    if (!isAfterOffer)
        co_return false;
    const bool isDone = co_await state_.write(
        [=, this](Revision revision) {
            return patchItemPosition(state_.api(), state_.orderId(), itemId, choice, *isAfterOffer, revision);
        },
        [=](const QJsonObject& order) { return numberIn(order, itemId) == choice; });
    if (isDone)
        finish(u"Номер позиции обновлён"_s);
    co_return isDone;
}

Task<> PositionOperations::renumberOrderItems()
{
    const std::optional<bool> isAfterOffer = co_await confirmChangeAfterOffer(true);
    if (!isAfterOffer)
        co_return;
    const bool isDone = co_await state_.write(
        [=, this](
            Revision revision) { return postItemsRenumber(state_.api(), state_.orderId(), *isAfterOffer, revision); },
        [](const QJsonObject& order) { return !isTrue(positionNumberingStatusOf(order), u"needs_attention"); });
    if (isDone)
        finish(u"Позиции перенумерованы"_s);
}

Task<> PositionOperations::showAdditionalMaterials(QString itemId)
{
    const auto item = itemOf(itemId);
    OrderPageState::OrderOperation operation = item ? state_.beginOrderOperation() : nullptr;
    if (!operation || !co_await state_.flushPendingQuantities())
        co_return;
    const bool wantsEditor = co_await openAdditionalMaterialsDialog(screen_, state_.api(), state_.orderId(), *item);
    operation.reset();
    if (wantsEditor)
        state_.openOrderItem(itemId);
}
