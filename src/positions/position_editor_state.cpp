#include "positions/position_editor_state.h"

#include "editing/position_payload.h"

using namespace Qt::StringLiterals;

// Loads stand in position_loading.cpp, saving in position_saving.cpp.

PositionEditorState::PositionEditorState(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionRequest request)
    : api_(api), notices_(notices), dialogs_(dialogs), request_(std::move(request)), position_(api)
{
    connect(&position_, &State::changed, this, [this] { touch(); });
    showSeed();
    settle();
}

void PositionEditorState::settle()
{
    const PositionHost host{.orderId = request_.orderId,
        .productionId = textOf(order_, u"production_id"),
        .savedStatus = opened_.status,
        .staticsSettings = staticsSettings_,
        .staticsSettingsVersion = staticsSettingsVersion_,
        .viewSettings = viewSettings_,
        .isExisting = !opened_.draft.modules.isEmpty(),
        .isViewOnly = isViewOnly(),
        .mayEditAgain = isViewOnly() && hasUnsavedWork(),
        .isLoading = isLoading(),
        .isSaving = isSaving_};
    if (host != facts().host)
        position_.setHost(host);
}

QString PositionEditorState::title() const
{
    if (!request_.assemblyGroupId.isEmpty())
        return facts().draft.isAssembly ? u"Сборная позиция — редактирование"_s : u"Позиция — редактирование"_s;
    if (facts().draft.isAssembly)
        return u"Сборная позиция — новая"_s;
    if (!request_.itemId.isEmpty() && opened_.number == 0) // just saved: the order has not told it yet
        return u"Позиция — редактирование"_s;
    if (!request_.itemId.isEmpty())
        return u"Позиция %1 — редактирование"_s.arg(opened_.number);
    return u"Позиция %1 — новая"_s.arg((request_.seed ? qint64(request_.seed->highestPositionNumber) : 0) + 1);
}

QString PositionEditorState::orderAddress() const
{
    return trimmedTextOf(order_, u"address");
}

void PositionEditorState::setNotes(const QString& notes)
{
    if (std::exchange(notes_, notes) != notes)
        touch();
}

void PositionEditorState::setQuantity(int quantity)
{
    if (std::exchange(quantity_, quantity) != quantity)
        touch();
}

void PositionEditorState::setViewSettings(const ConstructorViewSettings& settings)
{
    if (std::exchange(viewSettings_, settings) != settings)
        touch();
}

bool PositionEditorState::hasUnsavedWork() const
{
    const ConstructorStore& store = position_.store();
    // Not after a colleague's was taken.
    const bool isRedrawn = store.isChanged() && store.draft() != position_.opened();
    return !isFinished_ && hasContent_
        && (isDeleted() || isRedrawn || notes_ != opened_.notes || quantity_ != opened_.quantity);
}

bool PositionEditorState::isDeleted() const
{
    return request_.isNew() && !opened_.draft.modules.isEmpty();
}

bool PositionEditorState::isProfileReady() const
{
    return editorSavePayload(facts()).has_value();
}
