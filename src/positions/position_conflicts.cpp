#include "core/busy.h"
#include "editing/save_readiness.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "positions/position_editor_state.h"
#include "positions/replaced_parts.h"
#include "positions/save_answers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// What others have done to the order while the member drew: his drawing survives all of it.

static bool isRefused(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && (refusal->statusCode == 403 || refusal->statusCode == 404);
}

Task<bool> PositionEditorState::answerSaveFailure(SaveFailure failure)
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
Task<bool> PositionEditorState::resolveSaveConflict(QString text)
{
    isOrderRefreshNeeded_ = true;
    const std::optional<int> named = api_.revisions().afterOwnWrites(request_.orderId, revision_);
    std::optional<QJsonObject> order;
    std::optional<OpenedPosition> now;
    bool isMissing = false;
    {
        const BusyGuard reading = marked(isSaving_); // nothing is edited meanwhile
        try {
            if (co_await findUnansweredSave()) // nobody else was faster
                co_return true;
            order = co_await fetchOrder(api_, request_.orderId); // first: no later revision may be named than is read
            if (const std::optional<QJsonObject> position = co_await fetchPosition())
                now = openedFrom(*position);
        } catch (const std::exception& failure) {
            isMissing = isRefused(failure);
        }
    }
    if (isMissing)
        co_return co_await answerMissingPosition(text);
    if (!order || (!now && !request_.isNew()) || readRevision(*order) == named) {
        notices_.tell(text, TopToastType::error);
        co_return false;
    }
    if (!orderAccessOf(*order).canEdit) {
        loseRights(u"Права изменились: конструкция доступна только для просмотра"_s);
        co_return false;
    }
    if (textOf(*order, u"production_id") != textOf(order_, u"production_id")) { // it offers other profiles
        co_await loadConstructorBootstrap();
        if (!loadFailure_)
            notices_.tell(u"Заказ обновлён, ваши изменения остались. Сохраните ещё раз."_s);
        co_return false;
    }
    if (now)
        co_return co_await mergeWith(*order, *now);
    takeOrder(*order);
    co_return true;
}

static bool isJoinedWhole(const PositionDraft& draft)
{
    return !draft.isAssembly || assemblyConnectorsComplete(draft);
}

// A colleague's changes stay, and the member's come on top. Only what both have decided is asked about; who then saves
// again replaces it knowingly.
Task<bool> PositionEditorState::mergeWith(QJsonObject order, OpenedPosition now)
{
    QList<PositionContent> attempts;
    for (const UnansweredSave& save : unanswered_)
        attempts.append(save.content);
    const PositionVersions versions{.opened = stored_,
        .mine = content(),
        .now = {now.draft, now.notes, now.quantity},
        .production = facts().production,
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
    if (now.draft.isAssembly && !stored_.draft.isAssembly && request_.assemblyGroupId.isEmpty() && !isOwnJoin)
        told.append(u"Это изделие уже стоит в сборной позиции: его добавил туда другой сотрудник."_s);
    if (!isJoinedWhole(result.draft) && isJoinedWhole(versions.mine.draft) && isJoinedWhole(now.draft))
        told.append(u"Система или цвет изделий изменились: выберите соединители заново."_s);
    const bool isSettled = !isAsked && told.isEmpty();
    takeOrder(order);
    goOnFrom(now, merged.mine);
    if (isAsked)
        takeTheirs(result, told);
    else if (!isSettled)
        notices_.tell((told << u"Ваши изменения остались, сохраните ещё раз."_s).join(u' '), TopToastType::warning);
    co_return isSettled;
}

void PositionEditorState::goOnFrom(const OpenedPosition& now, const PositionContent& content)
{
    const SpecProgress progress = facts().progress;
    takePosition(now);
    unanswered_.clear(); // the order has moved on, so the server refuses them
    position_.takeDraft(u"Ваши изменения"_s, content.draft);
    position_.setProgress(progress);
    notes_ = content.notes;
    quantity_ = content.quantity;
    touch();
}

// A step of its own: taking it back brings the member's drawing back.
void PositionEditorState::takeTheirs(const PositionContent& content, QStringList told)
{
    const bool isRedrawn = position_.takeDraft(u"Загрузка из заказа"_s, content.draft);
    notes_ = content.notes;
    quantity_ = content.quantity;
    told.append(u"Загружено то, что сохранено в заказе."_s);
    if (isRedrawn)
        told.append(u"Свой чертёж вернёт кнопка «Отменить»."_s);
    if (hasUnsavedWork())
        told.append(u"Остальные ваши изменения остались, сохраните ещё раз."_s);
    notices_.tell(told.join(u' '));
    touch();
}

// The drawing stays in sight, to look at and to copy from, until the member closes it.
void PositionEditorState::loseRights(const QString& message)
{
    access_.canEdit = false;
    isOrderRefreshNeeded_ = true;
    notices_.tell(message, TopToastType::warning);
    touch();
}

// They were perhaps taken by mistake: whoever gets them back saves what he has drawn.
Task<> PositionEditorState::askForRightsAgain()
{
    const BusyGuard reading = marked(isSaving_);
    notices_.tryAgain();
    try {
        access_ = orderAccessOf(co_await fetchOrder(api_, request_.orderId));
    } catch (const std::exception& failure) {
        notices_.tell(saveErrorMessage(failure), TopToastType::error);
        co_return;
    }
    if (!access_.canEdit)
        loseRights(u"Права изменились: конструкция доступна только для просмотра"_s);
    settle(); // what he has drawn may still have to follow the catalogs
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
Task<bool> PositionEditorState::answerMissingPosition(QString text)
{
    std::optional<QJsonObject> order;
    bool isOrderGone = false;
    {
        const BusyGuard reading = marked(isSaving_); // else another save begins that knows nothing of this
        try {
            order = co_await fetchOrderFull(api_, request_.orderId);
        } catch (const std::exception& failure) { // else the next attempt will tell
            isOrderGone = isRefused(failure);
        }
    }
    isOrderRefreshNeeded_ = true;
    const QStringList ids = order ? positionIdsIn(*order) : QStringList();
    const QString& id = request_.assemblyGroupId.isEmpty() ? request_.itemId : request_.assemblyGroupId;
    const auto left = std::ranges::find_if(
        stored_.draft.modules, [&ids](const AssemblyModule& module) { return ids.contains(module.orderItemId); });
    if (!request_.assemblyGroupId.isEmpty() && !ids.contains(id) && left != stored_.draft.modules.end()) {
        request_.itemId = left->orderItemId;
        request_.assemblyGroupId.clear();
        co_return co_await resolveSaveConflict(text);
    }
    if (isOrderGone && hasUnsavedWork()) {
        loseRights(u"Заказ больше недоступен"_s);
    } else if (isOrderGone) {
        isFinished_ = true;
        notices_.tell(u"Заказ больше недоступен"_s, TopToastType::warning);
        emit orderGone();
    } else if (order && !request_.isNew() && !ids.contains(id)) {
        takeOrder(orderSummaryForEditor(*order));
        stored_ = {};
        formerIds_ = ids;
        request_.itemId.clear();
        request_.assemblyGroupId.clear();
        notices_.tell(u"Позиция удалена другим сотрудником. Сохраните ещё раз, чтобы добавить её заново."_s,
            TopToastType::warning);
        touch();
    } else {
        notices_.tell(text, TopToastType::error);
    }
    co_return false;
}
