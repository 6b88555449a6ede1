#include "glazing_bars/screen/layout_operations.h"

#include "core/json.h"
#include "core/text.h"
#include "glazing_bars/editor/bar_editor.h"
#include "glazing_bars/plan_changes.h"
#include "glazing_bars/sketch/guides.h"
#include "ui/dialogs/questions.h"
#include "ui/dialogs/toast.h"
#include "ui/overlays/overlay_host.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Whether the order is as it was to become: the bars that were drawn, in the same places of the same panes, or none.
bool isDone(const OrderBars& order, const LayoutWrite& write, const QHash<QString, QJsonObject>& drawn)
{
    const auto placesIn = [](const QJsonObject& layout) {
        QStringList places;
        const QJsonObject panes = objectOf(layout, u"panes");
        for (const QString& key : panes.keys())
            for (const QJsonObject& axis : objectsOf(listOf(objectOf(panes, key), u"axes")))
                places << key + u'/' + axisValueKey(GlazingBarAxisRecord::fromJson(axis, BarEdge::bottom, 0));
        places.sort();
        if (!places.isEmpty()) // a window that gets no bars has no layout either
            places << textOf(objectOf(layout, u"variant"), u"id");
        return places;
    };
    const bool isApplied = write.kind == LayoutWriteKind::apply;
    const QStringList itemIds = isApplied ? textsOf(listOf(write.request, u"item_ids")) : write.itemIds;
    return std::ranges::all_of(itemIds, [&](const QString& id) {
        const QJsonObject wanted = write.kind == LayoutWriteKind::remove ? QJsonObject() : drawn.value(id);
        return placesIn(order.items.value(id).storedLayout) == placesIn(wanted);
    });
}

QString noDimensionsText()
{
    return u"Не удалось загрузить закреплённые размеры. Повторите попытку."_s;
}

QString outdatedText()
{
    return u"За время подтверждения раскладка или версия заказа изменилась. Проверьте актуальный предпросмотр и "
           "повторите применение."_s;
}

int countBars(const OrderBars& order, const GlazingBarLayoutTarget& target)
{
    qsizetype count = 0;
    for (const QString& itemId : itemIdsOf(target))
        for (const QJsonValue& pane : objectOf(order.items.value(itemId).storedLayout, u"panes"))
            count += listOf(pane.toObject(), u"axes").size();
    return int(count);
}

// The member's plan on an order that somebody else has changed. Bars that he has moved stay where the glass does.
struct PlanAfterChange {
    LayoutPlan plan;
    QStringList lostItemIds = {}; // whose bars he had moved, and whose glass is another one now
};
PlanAfterChange planFor(const OrderBars& now, const OrderBars& before, LayoutPlan plan)
{
    QStringList lost;
    for (const GlazingBarLayoutTarget& target : before.targets) {
        const QStringList itemIds = itemIdsOf(target);
        const bool isEdited = plan.edits.value(target.key).hasAxes;
        const bool hasGlass = hasSameGlass(before, now, target);
        const bool hasBars = std::ranges::all_of(itemIds,
            [&](const QString& id) { return now.items.value(id).storedLayout == before.items.value(id).storedLayout; });
        if (hasGlass && hasBars)
            continue;
        for (const QString& itemId : itemIds)
            plan.relayoutItemIds.remove(itemId); // bars that a colleague has laid there are in sight first
        if (hasGlass && isEdited) {
            plan.edits[target.key].barsOfOthers = countBars(now, target);
            continue;
        }
        if (isEdited)
            lost << itemIds;
        plan.edits.remove(target.key);
        for (const QString& itemId : itemIds)
            plan.selectedPanes.remove(itemId);
    }
    const QStringList wanted = selectedLayoutItemIds(before, plan);
    plan.targetKeys.clear(); // a window that was joined to others, or taken out of an assembly, stays ticked
    for (const GlazingBarLayoutTarget& target : now.targets)
        if (std::ranges::any_of(itemIdsOf(target), [&](const QString& id) { return wanted.contains(id); }))
            plan.targetKeys.insert(target.key);
    return {withValidReference(now, plan), lost};
}

QString lostEditsText(const OrderBars& before, const QStringList& itemIds)
{
    return itemIds.isEmpty()
        ? QString()
        : u"Ручная правка сброшена, потому что изменились сами окна: "_s + targetTitles(before, itemIds) + u'.';
}

} // namespace

LayoutOperations::LayoutOperations(
    GlazingBarLayoutState& state, QWidget& screen, QSettings& preferences, QString userId)
    : QObject(&screen), state_(state), screen_(screen), preferences_(preferences), userId_(std::move(userId)),
      dimensions_(state)
{
    dimensions_.load();
}

Task<bool> LayoutOperations::fetchAnswer()
{
    if (!state_.verified() && state_.request())
        co_await state_.previews().requestLayoutPreview(*state_.request());
    co_return state_.verified() != nullptr;
}

Task<> LayoutOperations::applyGlazingBarLayout()
{
    if (state_.isWritten() || state_.isBusy())
        co_return;
    const OrderBars& order = state_.order();
    LayoutWrite write{.orderId = order.orderId, .revision = order.revision};
    Confirmation question{.cancelText = u"Нет"_s};
    if (state_.isReplacementReady()) {
        write.kind = LayoutWriteKind::replaceProfile;
        write.itemIds = state_.replacement()->itemIds;
        write.barId = state_.replacement()->barId;
        question.title = u"Заменить профиль шпроса?"_s;
        question.text = u"Профиль шпроса будет заменён в: "_s + targetTitles(order, write.itemIds)
            + u".\n\nПоложение осей, размеры ячеек, край отсчёта и режим раскладки останутся без изменений."_s;
        question.confirmText = u"Да, заменить профиль"_s;
    } else {
        if (const QString refusal = refusalToApply(order, state_.plan(), state_.catalog(), nullptr); !refusal.isEmpty())
            co_return state_.tellError(refusal);
        if (!co_await fetchAnswer())
            co_return; // the banner says why
        if (const QString refusal = refusalToApply(order, state_.plan(), state_.catalog(), state_.verified());
            !refusal.isEmpty())
            co_return state_.tellError(refusal);
        write.request = state_.request()->body;
        question.title = u"Применить раскладку?"_s;
        question.text = applyQuestionText(order, state_.plan(), state_.catalog(), *state_.verified());
        question.confirmText = u"Да, применить"_s;
    }
    const LayoutRequest wanted = state_.request().value_or(LayoutRequest());
    const Task<bool> dimensions = dimensions_.load(); // the write takes them away: who has pinned some meanwhile?
    if (!co_await confirmDialog(screen_, question))
        co_return;
    const BusyGuard operation = state_.beginOperation();
    if (!co_await dimensions && write.kind == LayoutWriteKind::apply)
        co_return state_.tellError(noDimensionsText());
    if (state_.request().value_or(LayoutRequest()) != wanted || state_.order().revision != write.revision)
        co_return state_.tellError(write.kind == LayoutWriteKind::apply ? outdatedText()
                                                                        : u"За время подтверждения выбор профиля или "
                                                                          "версия заказа изменились. Проверьте "
                                                                          "предпросмотр и повторите применение."_s);
    write.dimensions = dimensions_.toWrite(write.kind);
    co_await this->write(write);
}

Task<> LayoutOperations::deleteGlazingBarLayouts()
{
    const QStringList itemIds = selectedLayoutItemIds(state_.order(), state_.plan());
    if (itemIds.isEmpty() || state_.isWritten() || state_.isBusy())
        co_return;
    const std::optional<int> revision = state_.order().revision;
    const qsizetype count = state_.plan().targetKeys.size();
    const bool isSure = co_await confirmDialog(screen_,
        {.title = u"Удалить раскладку?"_s,
            .text =
                u"Шпросы будут удалены со всех стеклопакетов в %1 %2, включая все модули выбранных сборок."_s.arg(count)
                    .arg(pluralOf(count, u"выбранной позиции", u"выбранных позициях", u"выбранных позициях")),
            .confirmText = u"Удалить"_s,
            .isDestructive = true});
    if (isSure)
        co_await write({.kind = LayoutWriteKind::remove,
            .orderId = state_.order().orderId,
            .revision = revision,
            .itemIds = itemIds,
            .dimensions = dimensions_.toWrite(LayoutWriteKind::remove)});
}

Task<> LayoutOperations::write(LayoutWrite write)
{
    const BusyGuard operation = state_.beginOperation();
    isWritingTicked_ = true;
    const BusyGuard writing(this, [this] { isWritingTicked_ = false; });
    const LayoutWriteOutcome outcome = co_await writeLayouts(state_.api(), write);
    isWritingTicked_ = outcome.isWritten;
    if (outcome.isWritten)
        co_await finish(write.kind, outcome);
    else if (outcome.mustReadOrder)
        co_await readOrderAgain(write, outcome.errorText);
    else
        state_.tellError(outcome.errorText);
}

bool LayoutOperations::hasUnsavedWork() const
{
    if (state_.isWritten())
        return false;
    if (isWritingTicked_)
        return hasManualAxes(afterWriting(state_.order(), state_.plan()));
    return hasManualAxes(state_.plan()) || owesDimensions();
}

// Bars that were moved by hand in other positions are still to be applied: then the screen stays.
Task<> LayoutOperations::finish(LayoutWriteKind kind, LayoutWriteOutcome outcome)
{
    dimensions_.owe(outcome.unwrittenDimensions);
    const LayoutPlan waiting = afterWriting(state_.order(), state_.plan());
    const bool isLast = !hasManualAxes(waiting);
    if (isLast)
        state_.markWritten();
    else if (!co_await goOn(waiting))
        co_return;
    if (!outcome.errorText.isEmpty())
        state_.tellError(outcome.errorText);
    else if (isLast)
        emit closed();
    else
        showSnackBar(screen_, doneText(kind) + u". Отметьте следующую позицию с правкой, чтобы применить её."_s);
}

Task<bool> LayoutOperations::goOn(LayoutPlan waiting)
{
    state_.doubtOrder();
    dimensions_.load(); // their records have begun anew
    try {
        const OrderBars order = co_await state_.readOrder();
        tellChanges(order, waiting, {});
        co_return true;
    } catch (const std::exception& failure) { // the next attempt sees that this one is written
        state_.tellError(u"Изменения сохранены, но не удалось загрузить заказ: "_s + failureText(failure)
            + u". Повторите попытку."_s);
    }
    co_return false;
}

// A colleague was faster, or the answer was lost. What is written already is not written twice.
Task<> LayoutOperations::readOrderAgain(LayoutWrite write, QString failure)
{
    const QHash<QString, QJsonObject> drawn = state_.drawnLayouts();
    state_.doubtOrder();
    OrderBars order;
    try {
        order = co_await state_.readOrder();
    } catch (const std::exception&) {
        state_.tellError(failure);
        co_return;
    }
    if (isDone(order, write, drawn)) {
        if (co_await dimensions_.load()) // an earlier attempt may have written them, too
            write.dimensions = dimensions_.withoutWritten(write.dimensions);
        const LayoutWriteOutcome outcome = co_await writeDimensions(state_.api(), write.orderId, write.dimensions);
        co_await finish(write.kind, outcome);
        co_return;
    }
    if (order.revision == write.revision) { // nobody was faster: the server has failed
        state_.tellError(failure);
        co_return;
    }
    tellChanges(order, state_.plan(), outdatedText());
}

// Shows the order as it is now, and names what that does to the member's own bars.
void LayoutOperations::tellChanges(const OrderBars& order, const LayoutPlan& plan, const QString& reason)
{
    const auto [kept, lostItemIds] = planFor(order, state_.order(), plan);
    QStringList texts{reason, lostEditsText(state_.order(), lostItemIds), barsOfOthersText(order, kept)};
    texts.removeAll(QString());
    state_.replaceOrder(order, kept);
    if (!texts.isEmpty())
        state_.tellError(texts.join(u' '));
}

Task<> LayoutOperations::chooseBar(QString barId)
{
    const bool isSame = barId == state_.plan().barId;
    if (state_.isBusy() || barId.isEmpty() || (isSame && state_.isReplacementReady()))
        co_return;
    const QStringList itemIds = selectedItemIdsForBars(state_.order(), state_.plan());
    const ProfileChange change = profileChangeFor(state_.order(), state_.plan());
    if (itemIds.isEmpty() || (isSame && change == ProfileChange::impossible)) // he stays with what he has
        co_return;
    if (change == ProfileChange::impossible)
        co_return state_.tellError(
            u"Часть выбранных позиций уже имеет сохранённую раскладку, а часть — новый черновик. Оставьте отмеченными "
            "позиции одного типа либо сначала выберите для всех единый шаблон."_s);
    const LayoutPlan before = state_.plan();
    const BarProfile* bar = barProfileById(state_.catalog(), barId);
    LayoutPlan plan = before;
    plan.barId = barId;
    plan.isBarChosen = !bar || bar->isOffered; // else these windows go back to the one that they have
    state_.setPlan(plan);
    if (plan.isBarChosen && change == ProfileChange::ofStoredLayouts)
        co_await previewReplacement({barId, itemIds}, before);
}

// Draws the stored layouts with another bar. Where the server can't say how, the one before is chosen again.
Task<> LayoutOperations::previewReplacement(ProfileReplacement wanted, LayoutPlan before)
{
    state_.setReplacement(wanted);
    const auto isWanted = [this, wanted] {
        const std::optional<ProfileReplacement>& now = state_.replacement();
        return now && now->barId == wanted.barId && now->itemIds == wanted.itemIds;
    };
    QString failure;
    try {
        wanted.layouts =
            co_await postGlazingBarVariantPreview(state_.api(), state_.order().orderId, wanted.itemIds, wanted.barId);
        const bool isWhole = wanted.layouts.size() == wanted.itemIds.size()
            && std::ranges::all_of(wanted.itemIds, [&](const QString& id) { return wanted.layouts.contains(id); });
        if (!isWhole)
            failure = u"Сервер вернул неполный предпросмотр замены профиля шпроса."_s;
    } catch (const std::exception& refusal) {
        failure = failureText(refusal);
    }
    if (!isWanted())
        co_return;
    if (failure.isEmpty())
        co_return state_.setReplacement(wanted);
    state_.setReplacement(std::nullopt);
    LayoutPlan plan = state_.plan(); // the guides may have moved meanwhile
    plan.barId = before.barId;
    plan.isBarChosen = before.isBarChosen;
    state_.setPlan(plan);
    state_.tellError(failure);
}

Task<> LayoutOperations::retryEditorAnnotationWrites()
{
    if (!owesDimensions() || state_.isBusy())
        co_return;
    const BusyGuard operation = state_.beginOperation();
    if (!co_await dimensions_.writeOwed())
        co_return;
    if (state_.isWritten())
        emit closed();
    else
        co_await dimensions_.load(); // their new revisions, which the next write names
}

// The editor of one position.

Task<> LayoutOperations::openGlazingBarPositionEditor(QString targetKey)
{
    if (state_.isWritten() || state_.isBusy() || std::exchange(isEditorOpen_, true)) // written: nobody could apply more
        co_return;
    const BusyGuard editor(this, [this] { isEditorOpen_ = false; });
    // Without them the next write would take them away.
    if (!dimensions_.areKnown() && !co_await dimensions_.load())
        co_return state_.tellError(noDimensionsText());
    if (const OverlayHost* host = OverlayHost::of(&screen_); host && !host->isOnTop(&screen_))
        co_return; // that took long, and the member has gone on to something else
    const GlazingBarLayoutTarget* target = state_.order().target(targetKey);
    auto opening = target ? editorOpeningFor(state_.order(), state_.plan(), state_.catalog(), state_.drawnLayouts(),
                       state_.knownItems(), dimensions_.storedFor(targetKey), *target)
                          : std::nullopt;
    if (!opening)
        co_return;
    addGuides(opening->scene, state_.order(), state_.plan(), state_.drawnLayouts(), *target);
    const auto result =
        co_await showGlazingBarPositionEditor(screen_, opening->scene, opening->document, userId_, preferences_);
    target = state_.order().target(targetKey);
    if (!result || !target)
        co_return;
    const bool hasDraft = state_.plan().edits.value(targetKey).hasAxes;
    const bool isTicked = state_.plan().targetKeys.contains(targetKey);
    state_.setPlan(withEditorResult(state_.order(), state_.plan(), state_.knownItems(), *target, *opening, *result));
    if (!result->axesChanged && !hasDraft)
        co_await dimensions_.save(targetKey, result->measurements);
    else if (result->axesChanged && !isTicked)
        showSnackBar(screen_, u"Правка сохранена как черновик. Отметьте позицию чекбоксом, чтобы применить её."_s);
}
