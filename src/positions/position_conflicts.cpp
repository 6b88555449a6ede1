#include "core/busy.h"
#include "editing/save_readiness.h"
#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "positions/position_saving.h"
#include "positions/replaced_parts.h"
#include "positions/save_answers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// What others have done to the order while the member drew: his drawing survives all of it.

Task<bool> PositionSaving::answerSaveFailure(SaveFailure failure)
{
    switch (failure.refusal) {
    case OrderWriteRefusal::conflict:
        co_return co_await resolveSaveConflict(failure.text);
    case OrderWriteRefusal::readOnly:
        loseRights(u"Права изменились: конструкция доступна только для просмотра"_s);
        break;
    case OrderWriteRefusal::gone:
        co_return co_await answerMissingPosition(failure.text);
    case OrderWriteRefusal::other:
        notices_.tell(failure.text, TopToastType::error);
    }
    co_return false;
}

// The order has moved on since the position was read. `text` says so when nothing can be done about it.
Task<bool> PositionSaving::resolveSaveConflict(QString text)
{
    isOrderChanged_ = true;
    const std::optional<int> named = revision();
    std::optional<QJsonObject> order;
    std::optional<OpenedPosition> now;
    bool isMissing = false;
    {
        const BusyGuard reading = marked(isSaving_); // nothing is edited meanwhile
        try {
            if (co_await findUnansweredSave()) // nobody else was faster
                co_return true;
            // First: no later revision may be named than is read.
            order = co_await fetchOrder(api_, position_.request().orderId);
            if (const std::optional<QJsonObject> position = co_await fetchPosition(api_, position_.request()))
                now = position_.openedFrom(*position);
        } catch (const std::exception& failure) {
            isMissing = isRefusedForGood(failure);
        }
    }
    if (isMissing)
        co_return co_await answerMissingPosition(text);
    if (!order || (!now && !position_.request().isNew()) || readRevision(*order) == named) {
        notices_.tell(text, TopToastType::error);
        co_return false;
    }
    if (!orderAccessOf(*order).canEdit) {
        loseRights(u"Права изменились: конструкция доступна только для просмотра"_s);
        co_return false;
    }
    if (textOf(*order, u"production_id") != textOf(position_.order(), u"production_id")) {
        emit productionChanged();
        co_return false;
    }
    if (now)
        co_return co_await mergeWith(*order, *now);
    position_.takeOrder(*order);
    co_return true;
}

static bool isJoinedWhole(const PositionDraft& draft)
{
    return !draft.isAssembly || assemblyConnectorsComplete(draft);
}

// A colleague's changes stay, and the member's come on top. Only what both have decided is asked about; who then saves
// again replaces it knowingly.
Task<bool> PositionSaving::mergeWith(QJsonObject order, OpenedPosition now)
{
    QList<PositionContent> attempts;
    for (const UnansweredSave& save : unanswered_)
        attempts.append(save.content);
    const PositionVersions versions{.opened = stored_,
        .mine = content(),
        .now = {now.draft, now.notes, now.quantity},
        .production = position_.facts().production,
        .told = told_,
        .attempts = attempts};
    const MergedPosition merged = mergedPosition(versions);
    const QStringList replaced = replacedParts(versions, merged);
    const bool isAsked = !replaced.isEmpty();
    if (isAsked) {
        told_ += merged.replaced;
        colleaguesText_ = replaced.join(u'\n');
        const BusyGuard asking = marked(isAskingToSave_);
        const bool takesTheirs = co_await dialogs_.confirm({.title = u"Заказ уже изменён"_s,
            .text = u"В другом окне или другим сотрудником уже сохранено другое:\n%1\n\nКнопка «Загрузить заново» "
                    u"возьмёт это вместо вашего, остальные ваши изменения останутся. Чтобы оставить своё, вернитесь и "
                    u"сохраните позицию ещё раз."_s.arg(colleaguesText_),
            .confirmText = u"Загрузить заново"_s,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true});
        if (!takesTheirs)
            co_return false;
    }
    const PositionContent& result = isAsked ? merged.theirs : merged.mine;
    QStringList told;
    const bool isOwnJoin = std::ranges::any_of( // perhaps
        attempts, [](const PositionContent& attempt) { return attempt.draft.isAssembly; });
    const bool wasAlone = !stored_.draft.isAssembly && position_.request().assemblyGroupId.isEmpty();
    if (now.draft.isAssembly && wasAlone && !isOwnJoin)
        told.append(u"Это изделие уже стоит в сборной позиции: его добавил туда другой сотрудник."_s);
    if (!isJoinedWhole(result.draft) && isJoinedWhole(versions.mine.draft) && isJoinedWhole(now.draft))
        told.append(u"Система или цвет изделий изменились: выберите соединители заново."_s);
    const bool isSettled = !isAsked && told.isEmpty();
    position_.takeOrder(order);
    position_.goOnFrom(now, merged.mine);
    unanswered_.clear(); // the order has moved on, so the server refuses them
    if (isAsked)
        takeTheirs(result, told);
    else if (!isSettled)
        notices_.tell((told << u"Ваши изменения остались, сохраните ещё раз."_s).join(u' '), TopToastType::warning);
    co_return isSettled;
}

// A step of its own: taking it back brings the member's drawing back.
void PositionSaving::takeTheirs(const PositionContent& content, QStringList told)
{
    const bool isRedrawn = position_.takeContent(u"Загрузка из заказа"_s, content);
    told.append(u"Загружено то, что сохранено в заказе."_s);
    if (isRedrawn)
        told.append(u"Свой чертёж вернёт кнопка «Отменить»."_s);
    if (position_.hasUnsavedWork())
        told.append(u"Остальные ваши изменения остались, сохраните ещё раз."_s);
    notices_.tell(told.join(u' '));
}

// The drawing stays in sight, to look at and to copy from, until the member closes it.
void PositionSaving::loseRights(const QString& message)
{
    position_.setViewOnly(true);
    isOrderChanged_ = true;
    notices_.tell(message, TopToastType::warning);
}

// They were perhaps taken by mistake: whoever gets them back saves what he has drawn.
Task<> PositionSaving::askForRightsAgain()
{
    const BusyGuard reading = marked(isSaving_);
    notices_.tryAgain();
    try {
        position_.setViewOnly(!orderAccessOf(co_await fetchOrder(api_, position_.request().orderId)).canEdit);
    } catch (const std::exception& failure) {
        notices_.tell(saveErrorMessage(failure), TopToastType::error);
        co_return;
    }
    if (position_.isViewOnly())
        loseRights(u"Права изменились: конструкция доступна только для просмотра"_s);
}

static QStringList positionIdsIn(const QJsonObject& order)
{
    QStringList ids;
    for (const QJsonObject& position : orderItemsOf(order) + assemblyGroupsOf(order))
        ids << textOf(position, u"id");
    return ids;
}

// The order has gone, or only this position, or something that the position names: a profile system, say. While the
// position is there, adding it anew would make a second one; so would an assembled one that was taken apart.
Task<bool> PositionSaving::answerMissingPosition(QString text)
{
    std::optional<QJsonObject> order;
    bool isOrderGone = false;
    {
        const BusyGuard reading = marked(isSaving_); // else another save begins that knows nothing of this
        try {
            order = co_await fetchOrderFull(api_, position_.request().orderId);
        } catch (const std::exception& failure) { // else the next attempt will tell
            isOrderGone = isRefusedForGood(failure);
        }
    }
    isOrderChanged_ = true;
    const QStringList ids = order ? positionIdsIn(*order) : QStringList();
    const PositionRequest& place = position_.request();
    const bool isAssembly = !place.assemblyGroupId.isEmpty();
    const bool isThere = ids.contains(isAssembly ? place.assemblyGroupId : place.itemId);
    const auto left = std::ranges::find_if(
        stored_.draft.modules, [&ids](const AssemblyModule& module) { return ids.contains(module.orderItemId); });
    if (isAssembly && !isThere && left != stored_.draft.modules.end()) {
        position_.moveTo(left->orderItemId, {});
        co_return co_await resolveSaveConflict(text);
    }
    if (isOrderGone && position_.hasUnsavedWork()) {
        loseRights(u"Заказ больше недоступен"_s);
    } else if (isOrderGone) {
        position_.finish();
        notices_.tell(u"Заказ больше недоступен"_s, TopToastType::warning);
        emit orderGone();
    } else if (order && !place.isNew() && !isThere) {
        position_.takeOrder(orderSummaryForEditor(*order));
        position_.moveTo({}, {});
        stored_ = {};
        formerIds_ = ids;
        notices_.tell(u"Позиция удалена другим сотрудником. Сохраните ещё раз, чтобы добавить её заново."_s,
            TopToastType::warning);
    } else {
        notices_.tell(text, TopToastType::error);
    }
    co_return false;
}
