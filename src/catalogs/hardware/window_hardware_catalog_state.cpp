#include "catalogs/hardware/window_hardware_catalog_state.h"

#include "api/access_rules.h"
#include "api/api_reply.h"
#include "api/lost_answer.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/productions.h"

using namespace Qt::StringLiterals;

static Task<QList<QJsonObject>> fetchMasterSystemsAsEntries(ApiClient& api, bool isFresh)
{
    QList<QJsonObject> entries;
    for (const QJsonObject& system : co_await fetchHardwareCatalogSystems(api, u"window"_s, isFresh))
        entries.append({{u"hardware_system_id"_s, system.value("id"_L1)}, {u"hardware_system"_s, system}});
    co_return entries;
}

bool WindowHardwareCatalogState::maySwitch() const
{
    return hasProduction() && canManageProductionCatalog(session_.state());
}

// Those who look after the master catalog may have no company, and nothing to ask for.
Task<QString> WindowHardwareCatalogState::findProduction()
{
    if (!hasCompanyContext(session_.state()))
        co_return QString();
    co_return pickDefaultProductionId(co_await fetchActiveProductions(api_));
}

Task<> WindowHardwareCatalogState::loadWindowHardwareCatalog()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString production, error;
    QList<QJsonObject> loaded;
    try {
        production = co_await findProduction();
        if (production.isEmpty())
            loaded = co_await fetchMasterSystemsAsEntries(api_, !entries_.isEmpty());
        else
            loaded = co_await fetchProductionHardwareSystems(api_, production, {.applicationScope = u"window"_s});
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        productionId_ = production;
        entries_ = loaded;
    }
    touch();
}

Task<> WindowHardwareCatalogState::setHardwareSystemEnabled(QString id, bool isEnabled)
{
    return changeEntry(id,
        {.wanted = {u"is_enabled"_s, isEnabled},
            .done = isEnabled ? u"Оконная фурнитура включена"_s : u"Оконная фурнитура выключена"_s,
            .failed = u"Не удалось изменить доступность для производства"_s});
}

Task<> WindowHardwareCatalogState::setHardwareSystemDefault(QString id, bool isDefault)
{
    if (!isTrue(hardwareEntryWithId(entries_, id), u"is_enabled"))
        co_return;
    co_await changeEntry(id,
        {.wanted = {u"is_default"_s, isDefault},
            .done = isDefault ? u"Оконная фурнитура выбрана по умолчанию"_s
                              : u"Выбор оконной фурнитуры по умолчанию снят"_s,
            .failed = u"Не удалось изменить выбор по умолчанию"_s});
}

Task<> WindowHardwareCatalogState::setHardwareSystemDefaultMicrovent(QString id, bool isOn)
{
    const QJsonObject entry = hardwareEntryWithId(entries_, id);
    if (!isTrue(entry, u"is_enabled") || !isTrue(entry, u"is_default"))
        co_return;
    co_await changeEntry(id,
        {.wanted = {u"default_microvent"_s, isOn},
            .done =
                isOn ? u"Микропроветривание включено по умолчанию"_s : u"Микропроветривание по умолчанию выключено"_s,
            .failed = u"Не удалось изменить микропроветривание по умолчанию"_s});
}

static Task<QJsonObject> switchSystem(ApiClient& api, QString productionId, QString id, ProductionSwitch wanted)
{
    const auto underWay = api.announceWrite(); // from the reading on
    const auto entries = co_await fetchProductionHardwareSystems(api, productionId, {.applicationScope = u"window"_s});
    co_return co_await putProductionHardwareSystem(
        api, productionId, id, wanted.bodyFor(hardwareEntryWithId(entries, id)));
}

Task<> WindowHardwareCatalogState::write(QString id, ProductionSwitch wanted)
{
    const QJsonObject written = co_await switchSystem(api_, productionId_, id, wanted);
    const bool concernsOthers = wanted.key != "is_enabled"_L1; // there is one default only
    if (concernsOthers || load_.isRunning()) // a load under way may not know of it yet
        co_await loadWindowHardwareCatalog();
    else
        std::ranges::replace_if(
            entries_, [&id](const QJsonObject& entry) { return hardwareSystemIdOfEntry(entry) == id; }, written);
}

Task<> WindowHardwareCatalogState::changeEntry(QString id, Change change)
{
    if (id.isEmpty() || isBusy(id) || !maySwitch())
        co_return;
    const BusyGuard writing = marked(busyIds_, id);
    const auto isSeen = [this, id, wanted = change.wanted] {
        const QJsonObject entry = hardwareEntryWithId(entries_, id);
        return !entry.isEmpty() && wanted.isSeenIn(entry);
    };
    const QString problem = co_await whyNotDone(*this, write(id, change.wanted),
        {.whatFailed = change.failed,
            .readAgain = [this] { return finishReading(*this, loadWindowHardwareCatalog(), load_); },
            .isSeen = isSeen});
    emit told(problem.isEmpty() ? change.done : problem, !problem.isEmpty());
}
