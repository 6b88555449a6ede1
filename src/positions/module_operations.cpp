#include "positions/module_operations.h"

#include "core/busy.h"
#include "order_data/position_save_requests.h"
#include "positions/connector_dialogs.h"
#include "positions/position_editor_state.h"
#include "ui/controls/menu.h"

#include <algorithm>

using namespace Qt::StringLiterals;

ModuleOperations::ModuleOperations(QWidget& page, PositionEditorState& state, Notices& notices, Dialogs& dialogs)
    : QObject(&page), page_(page), state_(state), notices_(notices), dialogs_(dialogs)
{
}

Task<ModuleOperations::Options> ModuleOperations::cachedConnectorOptions(
    QString profileSystemId, QString side, QString finish)
{
    const QString key = profileSystemId + u'|' + side + u'|' + finish;
    if (!connectorOptions_.contains(key)) {
        const QList<QJsonObject> rows =
            co_await fetchConnectorOptions(state_.api(), state_.request().orderId, {profileSystemId, side, finish});
        Options options;
        for (const QJsonObject& row : rows)
            options.append(ConnectorProfileOption::fromJson(row));
        connectorOptions_.insert(key, options);
    }
    co_return connectorOptions_.value(key);
}

Task<std::optional<ModuleOperations::Options>> ModuleOperations::offeredConnectors(
    QString profileSystemId, QString side, QStringList finishes, Wish wish)
{
    Options all;
    QString error;
    for (const QString& finish : finishes) {
        if (wish == Wish::firstThatSuits && std::ranges::any_of(all, &ConnectorProfileOption::isSelectable))
            break;
        try {
            for (const ConnectorProfileOption& option : co_await cachedConnectorOptions(profileSystemId, side, finish))
                if (!all.contains(option))
                    all.append(option);
        } catch (const std::exception& failure) {
            error = failureText(failure);
        }
        if (wish == Wish::firstThatSuits && !error.isEmpty())
            break; // another colour must not take the place of what could not be asked for
    }
    if (!error.isEmpty())
        notices_.tell(u"Не удалось загрузить соединители: "_s + error, TopToastType::error);
    else if (all.isEmpty())
        notices_.tell(u"Для этой системы не подключены соединительные профили."_s, TopToastType::warning);
    co_return all.isEmpty() ? std::nullopt : std::optional(all);
}

Task<> ModuleOperations::addModule(AdditionalProfileSide side)
{
    ConstructorStore& store = state_.position().store();
    if (state_.isEditingLocked() || connectorSide(side).isEmpty() || std::exchange(isChoosing_, true))
        co_return;
    const BusyGuard adding(this, [this] { isChoosing_ = false; });
    store.endStep();
    if (const QString reason = whyNoModuleOnSide(store.draft(), side); !reason.isEmpty()) {
        notices_.tell(reason, TopToastType::warning);
        co_return;
    }
    const AssemblyModule source = store.draft().activeModule();
    if (source.profileSystemId.isEmpty() || !co_await state_.position().becomeSettled(std::chrono::seconds(10))) {
        notices_.tell(
            u"Сначала задайте профильную систему и корректные размеры активного изделия."_s, TopToastType::warning);
        co_return;
    }
    const QString finish = connectorFinishOf(source.construction);
    const QString otherFinish = finish == "white"_L1 ? u"matching_frame"_s : u"white"_s;
    const auto options = co_await offeredConnectors(
        source.profileSystemId, connectorSide(side), {finish, otherFinish}, Wish::firstThatSuits);
    if (!options || state_.isEditingLocked())
        co_return;
    const std::optional<ConnectorChoice> choice =
        co_await openDialog(page_, new ConnectorChoiceDialog(connectorSide(side), finish, *options));
    if (!choice || state_.isEditingLocked())
        co_return;
    const bool isAdded = store.editDraft(u"Добавление позиции"_s, [&](PositionDraft draft) {
        draft.activeModuleIndex = source.moduleIndex;
        return addAssemblyModule(std::move(draft), side, choice->option, choice->seedMode);
    });
    if (!isAdded)
        notices_.tell(u"Этот соединитель пока нельзя использовать."_s, TopToastType::warning);
}

Task<> ModuleOperations::showModuleMenu(QWidget& opener, int moduleIndex, QPoint at)
{
    if (state_.isEditingLocked())
        co_return;
    const bool isRoot = assemblyBranch(state_.position().store().draft(), moduleIndex).isEmpty();
    const auto chosen = co_await showMenuAt<bool>(opener, at,
        {{true,
            {.text = u"Удалить"_s,
                .detail = isRoot ? u"Корневая позиция сборки"_s : QString(),
                .icon = u"delete"_s,
                .isEnabled = !isRoot,
                .isDestructive = true}}});
    if (chosen)
        co_await deleteBranch(moduleIndex);
}

Task<> ModuleOperations::deleteBranch(int moduleIndex)
{
    ConstructorStore& store = state_.position().store();
    const bool isWanted = co_await dialogs_.confirm({.title = u"Удалить изделие?"_s,
        .text = branchRemovalText(store.draft(), moduleIndex),
        .confirmText = u"Удалить"_s,
        .isDestructive = true});
    if (isWanted && !state_.isEditingLocked())
        store.editDraft(u"Удаление ветки сборки"_s,
            [&](const PositionDraft& draft) { return deleteAssemblyBranch(draft, moduleIndex); });
}

Task<> ModuleOperations::showConnectorMenu(QWidget& opener, ConnectorKey key, QPoint at)
{
    if (state_.isEditingLocked())
        co_return;
    enum class Action { replace, length };
    const auto chosen = co_await showMenuAt<Action>(opener, at,
        {{Action::replace, {.text = u"Заменить соединитель"_s, .icon = u"swap_horiz"_s}},
            {Action::length, {.text = u"Настроить длину"_s, .icon = u"straighten"_s}}});
    if (chosen == Action::replace)
        co_await changeProfile(key);
    else if (chosen == Action::length)
        co_await changeLength(key);
}

Task<> ModuleOperations::changeProfile(ConnectorKey key)
{
    if (std::exchange(isChoosing_, true))
        co_return;
    const BusyGuard choosing(this, [this] { isChoosing_ = false; });
    ConstructorStore& store = state_.position().store();
    const AssemblyModule* from = store.draft().module(key.fromModuleIndex);
    const AssemblyConnection* found = findConnection(store.draft(), key);
    if (!from || !found || from->profileSystemId.isEmpty())
        co_return;
    AssemblyConnection connection = *found;
    if (connection.profileSystemElementId.isEmpty()) // it was chosen for frames of another colour or system
        connection.finishMode = connectorFinishOf(from->construction);
    const auto options = co_await offeredConnectors(
        from->profileSystemId, connection.side, {u"white"_s, u"matching_frame"_s}, Wish::both);
    if (!options || state_.isEditingLocked())
        co_return;
    const std::optional<ConnectorProfileOption> chosen =
        co_await openDialog(page_, new ReplaceConnectorDialog(connection, *options));
    if (chosen && !state_.isEditingLocked())
        store.editDraft(u"Изменение соединителя"_s,
            [&](const PositionDraft& draft) { return changeConnector(draft, key, *chosen); });
}

Task<> ModuleOperations::changeLength(ConnectorKey key)
{
    ConstructorStore& store = state_.position().store();
    const AssemblyConnection* connection = findConnection(store.draft(), key);
    if (!connection)
        co_return;
    const std::optional<ConnectorEnds> ends = co_await openDialog(
        page_, new ConnectorLengthDialog(*connection, calculatedConnectorLength(store.draft(), *connection)));
    if (ends && !state_.isEditingLocked())
        store.editDraft(u"Настройка длины соединителя"_s,
            [&](const PositionDraft& draft) { return changeConnectorEnds(draft, key, ends->start, ends->end); });
}
