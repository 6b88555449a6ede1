#include "positions/position_editor_state.h"

#include "catalog_data/constructor_requests.h"
#include "core/busy.h"
#include "editing/position_payload.h"
#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "positions/position_log.h"

#include <QDebug>

using namespace Qt::StringLiterals;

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
    return LoadFailure(isRefusedForGood(failure) ? whenRefused : ConstructorLoadFailureKind::catalog);
}

} // namespace

struct PositionEditorState::Answers {
    QJsonObject order;
    ConstructorCatalogs catalogs;
    std::optional<QJsonObject> position; // or the assembled one
    std::optional<OpenedPosition> opened; // the same, ready to be shown
};

PositionEditorState::PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request)
    : api_(api), notices_(notices), position_(api, std::move(request)), saving_(api, notices, dialogs, position_)
{
    connect(&position_, &PositionInOrder::changed, this, &PositionEditorState::touch);
    connect(&position_.edited(), &State::changed, this, &PositionEditorState::touch);
    connect(&saving_, &State::changed, this, &PositionEditorState::touch);
    connect(&saving_, &PositionSaving::saved, this, &PositionEditorState::saved);
    connect(&saving_, &PositionSaving::orderGone, this, &PositionEditorState::orderGone);
    connect(&saving_, &PositionSaving::productionChanged, this, &PositionEditorState::loadOtherProduction);
    settle();
}

void PositionEditorState::settle()
{
    const PositionHost host{.orderId = request().orderId,
        .productionId = textOf(position_.order(), u"production_id"),
        .savedStatus = position_.opened().status,
        .staticsSettings = staticsSettings_,
        .staticsSettingsVersion = staticsSettingsVersion_,
        .viewSettings = viewSettings_,
        .isExisting = !position_.opened().draft.modules.isEmpty(),
        .isViewOnly = isViewOnly(),
        .mayEditAgain = isViewOnly() && hasUnsavedWork(),
        .isLoading = isLoading(),
        .isSaving = isSaving()};
    if (host != facts().host)
        position_.edited().setHost(host);
}

QString PositionEditorState::title() const
{
    if (!request().assemblyGroupId.isEmpty())
        return facts().draft.isAssembly ? u"Сборная позиция — редактирование"_s : u"Позиция — редактирование"_s;
    if (facts().draft.isAssembly)
        return u"Сборная позиция — новая"_s;
    if (!request().itemId.isEmpty() && position_.opened().number == 0) // just saved: the order has not told it yet
        return u"Позиция — редактирование"_s;
    if (!request().itemId.isEmpty())
        return u"Позиция %1 — редактирование"_s.arg(position_.opened().number);
    return u"Позиция %1 — новая"_s.arg((request().seed ? qint64(request().seed->highestPositionNumber) : 0) + 1);
}

void PositionEditorState::setViewSettings(const ConstructorViewSettings& settings)
{
    if (std::exchange(viewSettings_, settings) != settings)
        touch();
}

bool PositionEditorState::isProfileReady() const
{
    return editorSavePayload(facts()).has_value();
}

// What a position needs before it can be edited. With what the order's page already knew all of it is asked for at
// once, and that position is shown until the answers are there.

// What a colleague has changed meanwhile counts at once, also when the rest never comes.
void PositionEditorState::noteFreshOrder(const QJsonObject& order)
{
    if (!request().seed || !orderChangedSinceEditorOpened({request().seed->orderSummary}, {order}))
        return;
    isOrderRefreshNeeded_ = true;
    position_.setViewOnly(!orderAccessOf(order).canEdit);
}

Task<PositionEditorState::Answers> PositionEditorState::askServer(int load)
{
    const std::optional<int> seedRevision = request().seed ? readRevision(request().seed->orderSummary) : std::nullopt;
    const QString expectedProduction = textOf(position_.order(), u"production_id");
    std::optional<Task<std::optional<QJsonObject>>> position;
    std::optional<Task<ConstructorCatalogs>> catalogs;
    if (seedRevision)
        position = fetchPosition(api_, request());
    if (!expectedProduction.isEmpty())
        catalogs = loadConstructorCatalogs(api_, expectedProduction);
    // Without the order nobody asks for the other answers, and their failures are no errors of the program.
    if (position)
        waitForEnd(*position);
    if (catalogs)
        waitForEnd(*catalogs);

    Answers answers;
    try {
        answers.order = co_await fetchOrder(api_, request().orderId);
    } catch (const std::exception& failure) {
        throw failedLoad(failure, ConstructorLoadFailureKind::orderUnavailable);
    }
    if (load == load_.newest())
        noteFreshOrder(answers.order);
    // A position that was read before a colleague saved must not be written back under the revision that he made.
    if (!position || seedRevision != readRevision(answers.order))
        position = fetchPosition(api_, request());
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
            answers.opened = position_.openedFrom(*answers.position);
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
    if (request().seed) {
        const auto& seed = *request().seed;
        OrderView fresh{answers.order};
        (isGroup ? fresh.assemblyGroup : fresh.item) = answers.position;
        isOrderRefreshNeeded_ |=
            orderChangedSinceEditorOpened({seed.orderSummary, seed.item, seed.assemblyGroup}, fresh);
    }
    position_.renew(answers.order, answers.catalogs, answers.opened);
    if (answers.opened && answers.opened->isLegacyAssembly)
        notices_.tell(u"Legacy-сборка открыта для явной конвертации. Выберите каждый соединитель заново."_s,
            TopToastType::warning);
    settle();
}

Task<> PositionEditorState::loadOtherProduction()
{
    co_await loadConstructorBootstrap();
    if (!loadFailure_)
        notices_.tell(u"Заказ обновлён, ваши изменения остались. Сохраните ещё раз."_s);
}

Task<> PositionEditorState::loadStaticsSettings(int load)
{
    QJsonObject settings;
    try {
        settings = co_await fetchStaticsSettings(api_, request().orderId);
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
        const QJsonObject settings = co_await fetchStaticsSettings(api_, request().orderId);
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

Task<> PositionEditorState::saveAssemblyFlow(bool isComplete, PictureOptions picture)
{
    if (isViewOnly() && hasUnsavedWork() && !isSaving()) {
        co_await saving_.askForRightsAgain();
        settle(); // what he has drawn may still have to follow the catalogs
    }
    if (!isEditingLocked() && !loadFailure_)
        co_await saving_.save(isComplete, std::move(picture));
}
