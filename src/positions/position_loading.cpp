#include "positions/position_editor_state.h"

#include "catalog_data/constructor_requests.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"

using namespace Qt::StringLiterals;

// What a position needs before it can be edited. With what the order's page already knew all of it is asked for at
// once, and that position is shown until the answers are there.

namespace {

const QString loadErrorMark = u"_load_error"_s; // in place of settings that could not be loaded

bool isGone(const std::exception& failure)
{
    const auto* refused = dynamic_cast<const ApiException*>(&failure);
    return refused && (refused->statusCode == 403 || refused->statusCode == 404);
}

struct LoadFailure : std::exception {
    explicit LoadFailure(ConstructorLoadFailureKind kind) : kind(kind) { }
    ConstructorLoadFailureKind kind;
};

Task<std::optional<QJsonObject>> fetchPosition(ApiClient& api, PositionRequest request)
{
    if (!request.itemId.isEmpty())
        co_return co_await fetchOrderItemRecord(api, request.orderId, request.itemId);
    if (!request.assemblyGroupId.isEmpty())
        co_return co_await fetchAssemblyGroupRecord(api, request.orderId, request.assemblyGroupId);
    co_return std::nullopt;
}

} // namespace

struct PositionEditorState::Load {
    QJsonObject order;
    ConstructorCatalogs catalogs;
    std::optional<QJsonObject> position; // or the assembled one
};

void PositionEditorState::showSeed()
{
    if (!request_.seed)
        return;
    takeOrder(request_.seed->orderSummary);
    try {
        if (request_.seed->item)
            takePosition(openedItem(*request_.seed->item));
        else if (request_.seed->assemblyGroup)
            takePosition(openedGroup(*request_.seed->assemblyGroup, request_.focusModuleIndex));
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
    opened_ = opened;
    notes_ = opened.notes;
    quantity_ = opened.quantity;
    hasContent_ = true;
    position_.open(opened.draft);
}

Task<PositionEditorState::Load> PositionEditorState::askServer()
{
    const std::optional<int> seedRevision = request_.seed ? readRevision(request_.seed->orderSummary) : std::nullopt;
    const QString expectedProduction = textOf(order_, u"production_id");
    std::optional<Task<std::optional<QJsonObject>>> position;
    std::optional<Task<ConstructorCatalogs>> catalogs;
    if (seedRevision)
        position = fetchPosition(api_, request_);
    if (!expectedProduction.isEmpty())
        catalogs = loadConstructorCatalogs(api_, expectedProduction);

    Load load;
    try {
        load.order = co_await fetchOrder(api_, request_.orderId);
    } catch (const std::exception& failure) {
        throw LoadFailure(
            isGone(failure) ? ConstructorLoadFailureKind::orderUnavailable : ConstructorLoadFailureKind::catalog);
    }
    // A position that was read before a colleague saved must not be written back under the revision that he made.
    if (!position || seedRevision != readRevision(load.order))
        position = fetchPosition(api_, request_);
    if (!catalogs || textOf(load.order, u"production_id") != expectedProduction)
        catalogs = loadConstructorCatalogs(api_, textOf(load.order, u"production_id"));
    co_await allEnded(*position, *catalogs);
    load.catalogs = co_await *catalogs;
    try {
        load.position = co_await *position;
    } catch (const std::exception& failure) {
        throw LoadFailure(
            isGone(failure) ? ConstructorLoadFailureKind::itemUnavailable : ConstructorLoadFailureKind::catalog);
    }
    co_return load;
}

Task<> PositionEditorState::loadConstructorBootstrap()
{
    const int generation = ++loadGeneration_;
    isLoading_ = true;
    loadFailure_.reset();
    touch();
    loadStaticsSettings(generation);
    std::optional<Load> load;
    auto failure = ConstructorLoadFailureKind::catalog;
    try {
        load = co_await askServer();
        if (generation == loadGeneration_)
            take(*load);
    } catch (const LoadFailure& known) {
        load.reset();
        failure = known.kind;
    } catch (const std::exception&) {
        load.reset();
    }
    if (generation != loadGeneration_)
        co_return;
    isLoading_ = false;
    if (!load) {
        loadFailure_ = failure;
        isOrderRefreshNeeded_ |= failure != ConstructorLoadFailureKind::catalog;
    }
    touch();
}

void PositionEditorState::take(const Load& load)
{
    const bool isGroup = !request_.assemblyGroupId.isEmpty();
    if (request_.seed) {
        const auto& seed = *request_.seed;
        OrderView fresh{load.order};
        (isGroup ? fresh.assemblyGroup : fresh.item) = load.position;
        isOrderRefreshNeeded_ |=
            orderChangedSinceEditorOpened({seed.orderSummary, seed.item, seed.assemblyGroup}, fresh);
    }
    const std::optional<OpenedPosition> opened = !load.position ? std::nullopt
        : isGroup ? std::optional(openedGroup(*load.position, request_.focusModuleIndex))
                  : std::optional(openedItem(*load.position));
    takeOrder(load.order);
    position_.production().setCatalogs(textOf(load.order, u"production_id"), load.catalogs);
    if (opened)
        takePosition(*opened);
    else
        hasContent_ = true; // a new position keeps what was drawn meanwhile
    if (opened && opened->isLegacyAssembly)
        notices_.tell(u"Legacy-сборка открыта для явной конвертации. Выберите каждый соединитель заново."_s,
            {.type = TopToastType::warning, .duration = std::chrono::seconds(6)});
    settle();
}

Task<> PositionEditorState::loadStaticsSettings(int generation)
{
    QJsonObject settings;
    try {
        settings = co_await fetchStaticsSettings(api_, request_.orderId);
    } catch (const std::exception&) { // told when somebody wants to change them
        settings = {{loadErrorMark, true}};
    }
    const bool isLoaded = !staticsSettings_.isEmpty() && !isTrue(staticsSettings_, loadErrorMark);
    if (generation != loadGeneration_ || isLoaded)
        co_return;
    staticsSettings_ = settings;
    ++staticsSettingsVersion_;
    touch();
}

Task<std::optional<QJsonObject>> PositionEditorState::usableStaticsSettings()
{
    if (staticsSettings_.isEmpty() || isTrue(staticsSettings_, loadErrorMark)) {
        try {
            staticsSettings_ = co_await fetchStaticsSettings(api_, request_.orderId);
            ++staticsSettingsVersion_;
            touch();
        } catch (const std::exception&) {
            notices_.tell(u"Не удалось загрузить настройки статики."_s, TopToastType::error);
            co_return std::nullopt;
        }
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
