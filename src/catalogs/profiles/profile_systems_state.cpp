#include "catalogs/profiles/profile_systems_state.h"

#include "api/access_rules.h"
#include "catalog_data/changed_record.h"
#include "catalog_data/created_record.h"
#include "catalog_data/productions.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/profile_system_entry.h"
#include "catalogs/profiles/profile_system_fields.h"

using namespace Qt::StringLiterals;

static Task<QList<QJsonObject>> fetchEntriesOfBothTypes(ApiClient& api, QString productionId)
{
    if (productionId.isEmpty())
        co_return {};
    const auto windows = fetchProductionProfileSystems(api, productionId, {.systemType = u"window"_s});
    const auto doors = fetchProductionProfileSystems(api, productionId, {.systemType = u"door"_s});
    co_await allEnded(windows, doors);
    co_return co_await windows + co_await doors;
}

QJsonObject ProfileSystemsState::systemWithId(const QString& id) const
{
    for (const QJsonObject& system : systems_)
        if (!id.isEmpty() && textOf(system, u"id") == id)
            return system;
    return {};
}

bool ProfileSystemsState::maySwitch(const QJsonObject& system) const
{
    return hasProduction() && isActiveSystem(system) && !textOf(system, u"id").isEmpty()
        && canManageProductionCatalog(session_.state());
}

void ProfileSystemsState::selectProfileSystem(const QString& id)
{
    selectedId_ = id;
    touch();
}

// Those who look after the master catalog may have no company, and nothing to ask for.
Task<QList<QJsonObject>> ProfileSystemsState::fetchProductions()
{
    if (!hasCompanyContext(session_.state()))
        co_return {};
    co_return co_await fetchActiveProductions(api_);
}

Task<> ProfileSystemsState::loadProductionProfileSystems()
{
    const int load = load_.begin();
    touch();
    QString production, error;
    QList<QJsonObject> loaded;
    try {
        const auto catalog = fetchProfileSystemCatalog(api_);
        const auto productions = fetchProductions();
        co_await allEnded(catalog, productions);
        production = pickDefaultProductionId(co_await productions);
        loaded = withProductionEntries(co_await catalog, co_await fetchEntriesOfBothTypes(api_, production));
    } catch (const ApiException& refusal) {
        error = refusal.message;
    } catch (const std::exception& failure) {
        error = u"Ошибка загрузки: "_s + failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        productionId_ = production;
        systems_ = loaded;
        if (selectedProfileSystemEntry().isEmpty())
            selectedId_.clear();
    }
    touch();
}

BusyGuard ProfileSystemsState::busyWith(const QString& id)
{
    busyIds_.insert(id);
    touch();
    return {this, [this, id] {
                busyIds_.remove(id);
                touch();
            }};
}

// The server takes an entry without its notes for one whose notes were emptied.
QJsonObject ProfileSystemsState::withNotes(const QString& id, QJsonObject changes) const
{
    const QJsonValue notes = productionEntryOf(systemWithId(id)).value("notes"_L1);
    changes.insert("notes"_L1, notes.isUndefined() ? QJsonValue() : notes);
    return changes;
}

// The production's entry of a system after a change of switches; nothing when that failed, which has been told then.
// After a lost answer the list tells whether the server did it.
Task<std::optional<QJsonObject>> ProfileSystemsState::writtenEntry(
    QString id, QJsonObject changes, QString failureOfConnection)
{
    QString problem;
    try {
        co_return co_await putProductionProfileSystem(api_, productionId_, id, withNotes(id, changes));
    } catch (const std::exception& failure) {
        problem =
            (dynamic_cast<const ApiException*>(&failure) ? u"Ошибка: "_s : failureOfConnection) + failureText(failure);
        if (!mayHaveArrived(failure)) {
            emit told(problem, true);
            co_return std::nullopt;
        }
    }
    co_await loadProductionProfileSystems();
    const QJsonObject entry = productionEntryOf(systemWithId(id));
    const auto isDone = [&](const QString& key) { return isTrue(entry, key) == isTrue(changes, key); };
    if (load_.error().isEmpty() && std::ranges::all_of(changes.keys(), isDone))
        co_return entry;
    emit told(problem, true);
    co_return std::nullopt;
}

Task<> ProfileSystemsState::setProductionProfileSystemEnabled(QString id, bool isEnabled)
{
    if (isBusy(id) || !maySwitch(systemWithId(id)))
        co_return;
    const BusyGuard writing = busyWith(id);
    const auto entry = co_await writtenEntry(id, {{u"is_enabled"_s, isEnabled}}, u"Ошибка: "_s);
    if (!entry)
        co_return;
    if (entry->isEmpty() || load_.isRunning()) { // a load under way may not know of it yet
        co_await loadProductionProfileSystems();
    } else {
        for (QJsonObject& system : systems_)
            if (textOf(system, u"id") == id)
                system.insert("production_entry"_L1, *entry);
    }
    emit told(isEnabled ? u"Профильная система включена"_s : u"Профильная система выключена"_s, false);
}

Task<> ProfileSystemsState::setProductionProfileSystemDefault(QString id, bool isDefault)
{
    const QJsonObject system = systemWithId(id);
    if (isBusy(id) || !maySwitch(system) || !isEnabledInProduction(system))
        co_return;
    const BusyGuard writing = busyWith(id);
    if (!co_await writtenEntry(
            id, {{u"is_enabled"_s, true}, {u"is_default"_s, isDefault}}, u"Не удалось изменить выбор по умолчанию: "_s))
        co_return;
    co_await loadProductionProfileSystems(); // another system may have been the default
    emit told(
        isDefault ? u"Профильная система выбрана по умолчанию"_s : u"Выбор профильной системы по умолчанию снят"_s,
        false);
}

ProfileSystemsState::Save ProfileSystemsState::savingOf(const QString& id)
{
    if (!id.isEmpty()) {
        const auto change = std::make_shared<RecordChange>(RecordChange{
            .update = [&api = api_, id](
                          const QJsonObject& record) { return updateMasterProfileSystem(api, id, record); },
            .read = [&api = api_] { return fetchProfileSystemCatalog(api); },
            .formOf = [](const QJsonObject& stored) { return ProfileSystemFields::of(stored).record(stored); },
            .labels = {{u"brand"_s, u"бренд"_s}, {u"series"_s, u"серию"_s}, {u"notes"_s, u"примечание"_s},
                {u"profile_strike_seal_thickness_mm"_s, u"толщину уплотнения, мм"_s}},
            .opened = systemWithId(id)});
        return [this, change](const QJsonObject& record) { return listedAfter(changeKnowingly(change, record)); };
    }
    const auto creation = std::make_shared<RecordCreation>(RecordCreation{
        .create = [&api = api_](const QJsonObject& record) { return createMasterProfileSystem(api, record); },
        .update = [&api = api_](const QString& made,
                      const QJsonObject& record) { return updateMasterProfileSystem(api, made, record); },
        .read = [&api = api_] { return fetchProfileSystemCatalog(api); },
        .before = systems_});
    return [this, creation](const QJsonObject& record) { return listedAfter(createOnce(creation, record)); };
}

// Also when the form was closed before a slow server had answered.
Task<QJsonObject> ProfileSystemsState::listedAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    loadProductionProfileSystems(); // also after a failure: the server may have done it
    co_return co_await write;
}
