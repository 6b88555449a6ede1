#include "catalogs/hardware/door_catalog_state.h"

#include "api/access_rules.h"
#include "api/api_reply.h"
#include "catalog_data/changed_record.h"
#include "catalog_data/created_record.h"
#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/door_component_form.h"
#include "construction/hardware/door_component_kinds.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

QString idOfDoorPart(const QJsonObject& component)
{
    return textOf(component, u"id");
}

// "other" takes whatever the other groups do not know.
bool isInDoorGroup(const QJsonObject& component, const QString& key)
{
    const QString group = textOf(component, u"component_group");
    const bool isOther = group == "custom"_L1 || !doorComponentGroup(group);
    return key == "other"_L1 ? isOther : group == key;
}

Confirmation questionBeforeDeletion(const QJsonObject& component)
{
    const QString name = isNonBlank(textOf(component, u"name")) ? textOf(component, u"name") : u"Комплектующая"_s;
    const QString article = trimmedTextOf(component, u"article");
    return {.title = u"Удалить артикул навсегда?"_s,
        .text = u"Удалить «"_s + name + (article.isEmpty() ? QString() : u" / "_s + article)
            + u"» из master-справочника?\n\nЭто действие нельзя отменить. Связанные production-правила и цены будут "
              "удалены вместе с артикулом."_s,
        .confirmText = u"Удалить навсегда"_s,
        .confirmKey = u"door-component-delete-confirmation"_s,
        .isDestructive = true};
}

// A write that failed may have been done all the same, or a colleague has deleted the part.
bool leavesListOutdated(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return mayHaveArrived(failure) || refusal->statusCode == 404;
}

} // namespace

QJsonObject DoorHardwareCatalogState::componentWithId(const QString& id) const
{
    const auto found = std::ranges::find(components_, id, idOfDoorPart);
    return id.isEmpty() || found == components_.end() ? QJsonObject() : *found;
}

bool DoorHardwareCatalogState::sessionMayManageMasterCatalog() const
{
    return isMasterCatalogDeveloper(session_.state());
}

void DoorHardwareCatalogState::chooseGroup(const QString& group)
{
    group_ = group;
    touch();
}

QString DoorHardwareCatalogState::supplier() const
{
    const QList<SupplierFilterOption> all = suppliers();
    return std::ranges::find(all, supplier_, &SupplierFilterOption::key) == all.end() ? QString() : supplier_;
}

void DoorHardwareCatalogState::chooseSupplier(const QString& key)
{
    supplier_ = key;
    touch();
}

QList<QJsonObject> DoorHardwareCatalogState::visibleDoorCatalogComponents() const
{
    const QString supplier = this->supplier();
    QList<QJsonObject> visible = components_;
    visible.removeIf([&](const QJsonObject& component) {
        return !isInDoorGroup(component, group_)
            || (!supplier.isEmpty() && doorSupplierKey(textOf(component, u"supplier_name")) != supplier);
    });
    sortDoorComponents(visible);
    return visible;
}

Task<> DoorHardwareCatalogState::loadDoorHardwareCatalog()
{
    const int load = load_.begin();
    touch();
    QString error;
    QList<QJsonObject> systems, components;
    try {
        // Nobody may edit yesterday's list. Who only reads gets it at once, also without a connection.
        const bool isFresh = sessionMayManageMasterCatalog();
        const auto readingSystems = fetchHardwareCatalogSystems(api_, u"door"_s, isFresh);
        const auto readingComponents = fetchDoorHardwareCatalogComponents(api_, isFresh);
        co_await allEnded(readingSystems, readingComponents);
        systems = co_await readingSystems;
        components = co_await readingComponents;
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        systems_ = systems;
        components_ = components;
        hasLoaded_ = true;
    }
    touch();
}

// The part as the server has it now; an empty id: a new one.
void DoorHardwareCatalogState::keep(const QString& id, const QJsonObject& stored)
{
    const QString storedId = idOfDoorPart(stored);
    const auto known = std::ranges::find(components_, id.isEmpty() ? storedId : id, idOfDoorPart);
    if (known != components_.end())
        *known = stored;
    else
        components_.append(stored);
    ++writes_;
    touch();
    const QString system = textOf(stored, u"system_id");
    const bool isOfNewSystem =
        id.isEmpty() && !system.isEmpty() && std::ranges::find(systems_, system, idOfDoorPart) == systems_.end();
    if (isOfNewSystem || storedId.isEmpty() || load_.isRunning()) // a list under way may not know of it yet
        loadDoorHardwareCatalog();
}

DoorHardwareCatalogState::Save DoorHardwareCatalogState::savingOf(const QString& id)
{
    const auto update = [&api = api_](const QString& of, const QJsonObject& record) {
        return updateDoorHardwareCatalogComponent(api, of, record);
    };
    const auto read = [&api = api_] { return fetchDoorHardwareCatalogComponents(api, true); };
    if (!id.isEmpty()) {
        const auto change = std::make_shared<RecordChange>(RecordChange{
            .update = [id, update](const QJsonObject& record) { return update(id, record); },
            .read = read,
            .formOf =
                [systems = systems_](const QJsonObject& stored) {
                    return doorComponentFormToJson(initDoorComponentEditor(stored, systems), stored);
                },
            .labels = {{u"name"_s, u"название"_s}, {u"article"_s, u"артикул"_s},
                {u"manufacturer"_s, u"производителя"_s}, {u"supplier_name"_s, u"поставщика"_s},
                {u"quantity_per_door"_s, u"количество на дверь"_s}, {u"unit"_s, u"единицу"_s},
                {u"backset_mm"_s, u"дорн, мм"_s}, {u"sort_order"_s, u"сортировку"_s}, {u"notes"_s, u"примечание"_s}},
            .opened = componentWithId(id)});
        return [this, id, change](const QJsonObject& record) {
            return listedAfter(id, changeKnowingly(change, record), u"Комплектующая обновлена"_s);
        };
    }
    const auto creation = std::make_shared<RecordCreation>(RecordCreation{
        .create = [&api = api_](const QJsonObject& record) { return createDoorHardwareCatalogComponent(api, record); },
        .update = update,
        .read = read,
        .before = components_});
    return [this, creation](const QJsonObject& record) {
        return listedAfter({}, createOnce(creation, record), u"Комплектующая добавлена в справочник"_s);
    };
}

// Also when the editor was closed before a slow server had answered.
Task<> DoorHardwareCatalogState::listedAfter(QString id, Task<QJsonObject> write, QString whatIsDone)
{
    try {
        keep(id, co_await write);
    } catch (const std::exception& failure) {
        if (leavesListOutdated(failure))
            isReadAgain();
        throw;
    }
    notices_.tell(whatIsDone, TopToastType::success);
}

Task<> DoorHardwareCatalogState::change(QString id, QJsonObject changes)
{
    keep(id, co_await updateDoorHardwareCatalogComponent(api_, id, changes));
}

// False: the server cannot be asked, and the list stays as it was.
Task<bool> DoorHardwareCatalogState::isReadAgain()
{
    try {
        QList<QJsonObject> components;
        int writesBefore = 0;
        do {
            writesBefore = writes_;
            components = co_await fetchDoorHardwareCatalogComponents(api_, true);
        } while (writesBefore != writes_);
        components_ = components;
        touch();
        co_return true;
    } catch (const std::exception&) {
        co_return false;
    }
}

// Only what cannot be seen in the list counts as failed, and is told.
Task<bool> DoorHardwareCatalogState::hasHappened(Task<> write, QString whatFailed, std::function<bool()> isSeen)
{
    QString problem;
    bool isOutdated = false;
    try {
        co_await write;
        co_return true;
    } catch (const std::exception& failure) {
        problem = wordsOfFailure(failure, whatFailed);
        isOutdated = leavesListOutdated(failure);
    }
    if (isOutdated && co_await isReadAgain() && isSeen())
        co_return true;
    notices_.tell(problem, TopToastType::error);
    co_return false;
}

BusyGuard DoorHardwareCatalogState::busyWith(const QString& id)
{
    busyIds_.insert(id);
    touch();
    return {this, [this, id] {
                busyIds_.remove(id);
                touch();
            }};
}

Task<> DoorHardwareCatalogState::setDoorComponentActive(QString id, bool isActive)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard writing = busyWith(id);
    const auto isSeen = [this, id, isActive] {
        const QJsonObject component = componentWithId(id);
        return !component.isEmpty() && boolOf(component, u"is_active", true) == isActive;
    };
    if (co_await hasHappened(change(id, {{u"is_active"_s, isActive}}), u"Не удалось изменить активность"_s, isSeen))
        notices_.tell(isActive ? u"Комплектующая включена"_s : u"Комплектующая выключена"_s, TopToastType::success);
}

Task<> DoorHardwareCatalogState::deleteDoorComponent(QString id)
{
    if (id.isEmpty() || isBusy(id) || !co_await dialogs_.confirm(questionBeforeDeletion(componentWithId(id))))
        co_return;
    const BusyGuard writing = busyWith(id);
    const auto isSeen = [this, id] { return componentWithId(id).isEmpty(); };
    if (!co_await hasHappened(deleteDoorHardwareCatalogComponent(api_, id), u"Не удалось удалить артикул"_s, isSeen))
        co_return;
    components_.removeIf([&id](const QJsonObject& component) { return idOfDoorPart(component) == id; });
    ++writes_;
    if (load_.isRunning()) // that list may still have it
        loadDoorHardwareCatalog();
    notices_.tell(u"Артикул удалён из справочника"_s, TopToastType::success);
}
