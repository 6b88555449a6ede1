#include "positions/position_editor_state.h"

#include "catalog_data/constructor_requests.h"
#include "core/busy.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "positions/position_log.h"

#include <QDebug>

#include <algorithm>

using namespace Qt::StringLiterals;

// What a position needs before it can be edited. With what the order's page already knew all of it is asked for at
// once, and that position is shown until the answers are there.

namespace {

const QString loadErrorMark = u"_load_error"_s; // in place of settings that could not be loaded

struct LoadFailure : std::exception {
    explicit LoadFailure(ConstructorLoadFailureKind cause) : kind(cause) { }
    ConstructorLoadFailureKind kind;
};

void logFailedLoad(const std::exception& failure)
{
    qDebug("[constructor] catalog load failed %s", qPrintable(describeLoadError(failure)));
}

// Of the order, or of the position in it.
LoadFailure failedLoad(const std::exception& failure, ConstructorLoadFailureKind whenRefused)
{
    logFailedLoad(failure);
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    const bool isRefused = refusal && (refusal->statusCode == 403 || refusal->statusCode == 404);
    return LoadFailure(isRefused ? whenRefused : ConstructorLoadFailureKind::catalog);
}

} // namespace

struct PositionEditorState::Answers {
    QJsonObject order;
    ConstructorCatalogs catalogs;
    std::optional<QJsonObject> position; // or the assembled one
    std::optional<OpenedPosition> opened; // the same, ready to be shown
};

void PositionEditorState::showSeed()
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

void PositionEditorState::takeOrder(const QJsonObject& order)
{
    order_ = order;
    access_ = orderAccessOf(order);
    revision_ = readRevision(order);
}

void PositionEditorState::takePosition(const OpenedPosition& opened)
{
    if (!opened.assemblyGroupId.isEmpty()) { // perhaps only by now
        request_.assemblyGroupId = opened.assemblyGroupId;
        request_.itemId.clear();
    }
    opened_ = opened;
    stored_ = {opened.draft, opened.notes, opened.quantity};
    told_.clear();
    colleaguesText_.clear();
    notes_ = opened.notes;
    quantity_ = opened.quantity;
    hasContent_ = true;
    position_.open(opened.draft);
}

OpenedPosition PositionEditorState::openedFrom(const QJsonObject& position) const
{
    const QList<QJsonObject> modules = objectsOf(listOf(position, u"modules"));
    if (request_.assemblyGroupId.isEmpty() && modules.isEmpty())
        return openedItem(position);
    const auto own = std::ranges::find(modules, request_.itemId, moduleItemIdOf);
    return openedGroup(
        position, own == modules.end() ? request_.focusModuleIndex : integerOf(*own, u"module_index", 1));
}

// What a colleague has changed meanwhile counts at once, also when the rest never comes.
void PositionEditorState::noteFreshOrder(const QJsonObject& order)
{
    if (!request_.seed || !orderChangedSinceEditorOpened({request_.seed->orderSummary}, {order}))
        return;
    isOrderRefreshNeeded_ = true;
    access_ = orderAccessOf(order);
    touch();
}

// A window that a colleague has joined to others is no position of its own any more: the assembled one is.
Task<std::optional<QJsonObject>> PositionEditorState::fetchPosition()
{
    QString groupId = request_.assemblyGroupId;
    if (!request_.itemId.isEmpty()) {
        const QJsonObject item = co_await fetchOrderItemRecord(api_, request_.orderId, request_.itemId);
        groupId = textOf(item, u"assembly_group_id");
        if (groupId.isEmpty())
            co_return item;
    }
    if (!groupId.isEmpty())
        co_return co_await fetchAssemblyGroupRecord(api_, request_.orderId, groupId);
    co_return std::nullopt;
}

Task<PositionEditorState::Answers> PositionEditorState::askServer(int load)
{
    const std::optional<int> seedRevision = request_.seed ? readRevision(request_.seed->orderSummary) : std::nullopt;
    const QString expectedProduction = textOf(order_, u"production_id");
    std::optional<Task<std::optional<QJsonObject>>> position;
    std::optional<Task<ConstructorCatalogs>> catalogs;
    if (seedRevision)
        position = fetchPosition();
    if (!expectedProduction.isEmpty())
        catalogs = loadConstructorCatalogs(api_, expectedProduction);
    // Without the order nobody asks for the other answers, and their failures are no errors of the program.
    if (position)
        waitForEnd(*position);
    if (catalogs)
        waitForEnd(*catalogs);

    Answers answers;
    try {
        answers.order = co_await fetchOrder(api_, request_.orderId);
    } catch (const std::exception& failure) {
        throw failedLoad(failure, ConstructorLoadFailureKind::orderUnavailable);
    }
    if (load == load_.newest())
        noteFreshOrder(answers.order);
    // A position that was read before a colleague saved must not be written back under the revision that he made.
    if (!position || seedRevision != readRevision(answers.order))
        position = fetchPosition();
    if (!catalogs || textOf(answers.order, u"production_id") != expectedProduction)
        catalogs = loadConstructorCatalogs(api_, textOf(answers.order, u"production_id"));
    co_await allEnded(*position, *catalogs);
    answers.catalogs = co_await *catalogs;
    try {
        answers.position = co_await *position;
    } catch (const std::exception& failure) {
        throw failedLoad(failure, ConstructorLoadFailureKind::itemUnavailable);
    }
    try {
        if (answers.position)
            answers.opened = openedFrom(*answers.position);
    } catch (const FormatError& failure) { // nothing that another attempt could mend
        logFailedLoad(failure);
        throw LoadFailure(ConstructorLoadFailureKind::itemUnavailable);
    }
    co_return answers;
}

Task<> PositionEditorState::loadConstructorBootstrap()
{
    const int load = load_.begin();
    loadFailure_.reset();
    touch();
    const BusyGuard loading(this, [this, load] {
        if (load_.end(load, {}))
            touch();
    });
    std::optional<ConstructorLoadFailureKind> failure;
    try {
        const Answers answers = co_await askServer(load);
        if (load == load_.newest())
            take(answers);
    } catch (const LoadFailure& known) {
        failure = known.kind;
    } catch (const std::exception& other) {
        logFailedLoad(other);
        failure = ConstructorLoadFailureKind::catalog;
    }
    if (load != load_.newest())
        co_return;
    loadStaticsSettings(load); // nobody waits for them
    if (!failure)
        co_return;
    loadFailure_ = failure;
    isOrderRefreshNeeded_ |= failure != ConstructorLoadFailureKind::catalog;
}

void PositionEditorState::take(const Answers& answers)
{
    const bool isGroup = answers.opened && !answers.opened->assemblyGroupId.isEmpty();
    if (request_.seed) {
        const auto& seed = *request_.seed;
        OrderView fresh{answers.order};
        (isGroup ? fresh.assemblyGroup : fresh.item) = answers.position;
        isOrderRefreshNeeded_ |=
            orderChangedSinceEditorOpened({seed.orderSummary, seed.item, seed.assemblyGroup}, fresh);
    }
    // A note that was typed meanwhile lies on top of the position, whatever else is new in it.
    const bool isNoteKnown = answers.opened && answers.opened->notes == opened_.notes;
    const QString note = isNoteKnown ? std::exchange(notes_, opened_.notes) : notes_;
    // What the member has drawn stays, on top of the version that he was shown: saving merges.
    const bool keepsWork = answers.opened && hasUnsavedWork();
    const std::optional<int> shown = revision_;
    takeOrder(answers.order);
    position_.production().setCatalogs(textOf(answers.order, u"production_id"), answers.catalogs);
    if (keepsWork)
        revision_ = shown;
    else if (answers.opened)
        takePosition(*answers.opened);
    else
        hasContent_ = true; // a new position keeps what was drawn meanwhile
    if (isNoteKnown)
        notes_ = note;
    if (answers.opened && answers.opened->isLegacyAssembly)
        notices_.tell(u"Legacy-сборка открыта для явной конвертации. Выберите каждый соединитель заново."_s,
            TopToastType::warning);
    settle();
}

Task<> PositionEditorState::loadStaticsSettings(int load)
{
    QJsonObject settings;
    try {
        settings = co_await fetchStaticsSettings(api_, request_.orderId);
    } catch (const std::exception& failure) { // told when somebody wants to change them
        qDebug("[constructor] statics settings load failed %s", qPrintable(describeLoadError(failure)));
        settings = {{loadErrorMark, true}};
    }
    const bool isLoaded = !staticsSettings_.isEmpty() && !isTrue(staticsSettings_, loadErrorMark);
    if (load != load_.newest() || isLoaded)
        co_return;
    staticsSettings_ = settings; // the same by which the server judges already: nothing is asked again
    touch();
}

Task<std::optional<QJsonObject>> PositionEditorState::usableStaticsSettings()
{
    try { // a colleague may have changed them since
        const QJsonObject settings = co_await fetchStaticsSettings(api_, request_.orderId);
        if (std::exchange(staticsSettings_, settings) != settings) {
            ++staticsSettingsVersion_;
            touch();
        }
    } catch (const std::exception& failure) {
        qDebug("[constructor] statics settings reload failed %s", qPrintable(describeLoadError(failure)));
        notices_.tell(u"Не удалось загрузить настройки статики."_s, TopToastType::error);
        co_return std::nullopt;
    }
    co_return staticsSettings_;
}

// The next save of the position names the revision that this write made, as after all own writes. Not so when a
// colleague saved before the settings were read: the page still shows what was there before him.
void PositionEditorState::takeStaticsSettings(const QJsonObject& saved)
{
    staticsSettings_ = saved;
    ++staticsSettingsVersion_;
    isOrderRefreshNeeded_ = true;
    notices_.tell(
        isTrue(saved, u"enabled") ? u"Настройки статики сохранены."_s : u"Модуль статики отключён для заказа."_s,
        TopToastType::success);
    touch();
}
