#include "catalogs/profiles/profile_systems_state.h"

#include "api/access_rules.h"
#include "api/lost_answer.h"
#include "catalog_data/productions.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/profile_system_entry.h"
#include "catalogs/profiles/profile_system_fields.h"

using namespace Qt::StringLiterals;

// Not every server lists doors here; the windows stay then.
static Task<QList<QJsonObject>> fetchDoorEntries(ApiClient& api, QString productionId)
{
    try {
        co_return co_await fetchProductionProfileSystems(api, productionId, {.systemType = u"door"_s});
    } catch (const ApiException& refusal) {
        if (mayHaveArrived(refusal)) // next time it may answer
            throw;
    }
    co_return {};
}

static Task<QList<QJsonObject>> fetchEntriesOfBothTypes(ApiClient& api, QString productionId)
{
    if (productionId.isEmpty())
        co_return {};
    const auto windows = fetchProductionProfileSystems(api, productionId, {.systemType = u"window"_s});
    const auto doors = fetchDoorEntries(api, productionId);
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
    touch();
    const int load = co_await load_.begin(api_);
    QString production, error;
    QList<QJsonObject> loaded;
    try {
        const auto catalog = fetchProfileSystemCatalog(api_);
        const auto productions = fetchProductions();
        co_await allEnded(catalog, productions);
        production = pickDefaultProductionId(co_await productions);
        loaded = withProductionEntries(co_await catalog, co_await fetchEntriesOfBothTypes(api_, production));
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить профильные системы"_s);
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

static Task<QJsonObject> switchEntry(ApiClient& api, QString productionId, QString id, ProductionSwitch wanted)
{
    const auto underWay = api.announceWrite(); // from the reading on
    const auto entries = co_await fetchEntriesOfBothTypes(api, productionId);
    const auto entry = std::ranges::find(entries, id, profileSystemIdOf);
    co_return co_await putProductionProfileSystem(
        api, productionId, id, wanted.bodyFor(entry == entries.end() ? QJsonObject() : *entry));
}

Task<> ProfileSystemsState::write(QString id, ProductionSwitch wanted)
{
    const QJsonObject entry = co_await switchEntry(api_, productionId_, id, wanted);
    const bool concernsOthers = wanted.key == "is_default"_L1; // there is one default only
    if (concernsOthers || entry.isEmpty() || load_.isRunning()) { // a load under way may not know of it yet
        co_await loadProductionProfileSystems();
        co_return;
    }
    for (QJsonObject& system : systems_)
        if (textOf(system, u"id") == id)
            system.insert("production_entry"_L1, entry);
}

// Changes what the production does with a system, and tells how that ended.
Task<> ProfileSystemsState::switchSystem(QString id, ProductionSwitch wanted, QString whatIsDone, QString whatFailed)
{
    const BusyGuard writing = marked(busyIds_, id);
    const auto isSeen = [this, id, wanted] {
        const QJsonObject system = systemWithId(id);
        return !system.isEmpty() && wanted.isSeenIn(productionEntryOf(system));
    };
    const QString problem = co_await whyNotDone(*this, write(id, wanted),
        {.whatFailed = whatFailed,
            .readAgain = [this] { return finishReading(*this, loadProductionProfileSystems(), load_); },
            .isSeen = isSeen});
    emit told(problem.isEmpty() ? whatIsDone : problem, !problem.isEmpty());
}

Task<> ProfileSystemsState::setProductionProfileSystemEnabled(QString id, bool isEnabled)
{
    if (isBusy(id) || !maySwitch(systemWithId(id)))
        co_return;
    co_await switchSystem(id, {u"is_enabled"_s, isEnabled},
        isEnabled ? u"Профильная система включена"_s : u"Профильная система выключена"_s,
        isEnabled ? u"Не удалось включить профильную систему"_s : u"Не удалось выключить профильную систему"_s);
}

Task<> ProfileSystemsState::setProductionProfileSystemDefault(QString id, bool isDefault)
{
    const QJsonObject system = systemWithId(id);
    if (isBusy(id) || !maySwitch(system) || !isEnabledInProduction(system))
        co_return;
    co_await switchSystem(id, {u"is_default"_s, isDefault},
        isDefault ? u"Профильная система выбрана по умолчанию"_s : u"Выбор профильной системы по умолчанию снят"_s,
        u"Не удалось изменить выбор по умолчанию"_s);
}

SaveRecord ProfileSystemsState::savingOf(const QString& id)
{
    const SaveRecord save = savingRecord(api_, id,
        {.create = [&api = api_](const QJsonObject& record) { return createMasterProfileSystem(api, record); },
            .update = [&api = api_](const QString& of,
                          const QJsonObject& record) { return updateMasterProfileSystem(api, of, record); },
            .read = [&api = api_] { return fetchProfileSystemCatalog(api); },
            .formOf = [](const QJsonObject& stored) { return ProfileSystemFields::of(stored).record(stored); },
            .labels = {{u"brand"_s, u"Бренд"_s}, {u"series"_s, u"Серия"_s}, {u"notes"_s, u"Примечание"_s},
                {u"profile_strike_seal_thickness_mm"_s, u"Толщина уплотнения для ответок, мм"_s},
                {u"system_type"_s, u"Тип системы"_s}, {u"hardware_groove_axis_mm"_s, u"Ось фурнитурного паза"_s},
                {u"is_active"_s, u"Система активна"_s}},
            .words = {{u"system_type"_s, {{u"window"_s, u"Окно"_s}, {u"door"_s, u"Дверь"_s}}},
                {u"hardware_groove_axis_mm"_s, {{u"9"_s, u"9 мм"_s}, {u"13"_s, u"13 мм"_s}}}},
            .shown = systems_});
    return [this, save](const QJsonObject& record) { return listedAfter(save(record)); };
}

// Also when the form was closed before a slow server had answered.
Task<QJsonObject> ProfileSystemsState::listedAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    loadProductionProfileSystems(); // also after a failure: the server may have done it
    co_return co_await write;
}
