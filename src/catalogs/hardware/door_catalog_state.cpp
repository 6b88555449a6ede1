#include "catalogs/hardware/door_catalog_state.h"

#include "api/access_rules.h"
#include "api/api_reply.h"
#include "api/lost_answer.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/saving_record.h"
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

WordsOfCodes wordsOfDoorParts(const QList<QJsonObject>& systems)
{
    WordsOfCodes words;
    for (const QJsonObject& system : systems)
        words[u"system_id"_s].insert(idOfDoorPart(system), doorSystemLabel(system));
    for (const DoorComponentGroup& group : doorComponentGroups())
        words[u"component_group"_s].insert(group.code, group.catalogLabel);
    for (const DoorComponentKind& kind : doorComponentKinds())
        words[u"component_kind"_s].insert(kind.code, kind.catalogLabel);
    return words;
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
    touch();
    const int load = co_await load_.begin(api_);
    QString error;
    QList<QJsonObject> systems, components;
    try {
        // Nobody may edit yesterday's list. Who only reads gets it at once, also without a connection, and then the
        // latest one each time he comes back.
        const bool isFresh = hasLoaded_ || sessionMayManageMasterCatalog();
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
    touch();
    const QString system = textOf(stored, u"system_id");
    const bool isOfNewSystem =
        id.isEmpty() && !system.isEmpty() && std::ranges::find(systems_, system, idOfDoorPart) == systems_.end();
    if (isOfNewSystem || storedId.isEmpty() || load_.isRunning()) // a list under way may not know of it yet
        loadDoorHardwareCatalog();
}

DoorHardwareCatalogState::Save DoorHardwareCatalogState::savingOf(const QString& id)
{
    const SaveRecord save = savingRecord(api_, id,
        {.create = [&api = api_](const QJsonObject& record) { return createDoorHardwareCatalogComponent(api, record); },
            .update = [&api = api_](const QString& of,
                          const QJsonObject& record) { return updateDoorHardwareCatalogComponent(api, of, record); },
            .read = [&api = api_] { return fetchDoorHardwareCatalogComponents(api, true); },
            .formOf =
                [systems = systems_](const QJsonObject& stored) {
                    return doorComponentFormToJson(initDoorComponentEditor(stored, systems), stored);
                },
            .labels = {{u"name"_s, u"Название"_s}, {u"article"_s, u"Артикул"_s},
                {u"manufacturer"_s, u"Производитель"_s}, {u"supplier_name"_s, u"Поставщик"_s},
                {u"quantity_per_door"_s, u"Кол-во на дверь"_s}, {u"unit"_s, u"Ед."_s}, {u"backset_mm"_s, u"Дорн, мм"_s},
                {u"sort_order"_s, u"Сортировка"_s}, {u"notes"_s, u"Примечание"_s}, {u"system_id"_s, u"Система"_s},
                {u"component_group"_s, u"Группа"_s}, {u"component_kind"_s, u"Тип"_s}, {u"is_active"_s, u"Активна"_s}},
            .words = wordsOfDoorParts(systems_),
            .shown = components_});
    const QString whatIsDone = id.isEmpty() ? u"Комплектующая добавлена в справочник"_s : u"Комплектующая обновлена"_s;
    return
        [this, id, save, whatIsDone](const QJsonObject& record) { return listedAfter(id, save(record), whatIsDone); };
}

// Also when the editor was closed before a slow server had answered.
Task<> DoorHardwareCatalogState::listedAfter(QString id, Task<QJsonObject> write, QString whatIsDone)
{
    try {
        keep(id, co_await write);
    } catch (const std::exception& failure) {
        if (leavesListOutdated(failure))
            readAgain();
        throw;
    }
    notices_.tell(whatIsDone, TopToastType::success);
}

Task<> DoorHardwareCatalogState::change(QString id, QJsonObject changes)
{
    keep(id, co_await updateDoorHardwareCatalogComponent(api_, id, changes));
}

// Tells how a change of the list ended.
Task<bool> DoorHardwareCatalogState::finish(
    Task<> write, QString whatIsDone, QString whatFailed, std::function<bool()> isSeen)
{
    const QString problem = co_await whyNotDone(*this, write,
        {.whatFailed = whatFailed,
            .readAgain = [this] { return finishReading(*this, readAgain(), load_); },
            .isSeen = isSeen});
    notices_.tell(
        problem.isEmpty() ? whatIsDone : problem, problem.isEmpty() ? TopToastType::success : TopToastType::error);
    co_return problem.isEmpty();
}

Task<> DoorHardwareCatalogState::setDoorComponentActive(QString id, bool isActive)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard writing = marked(busyIds_, id);
    const auto isSeen = [this, id, isActive] {
        const QJsonObject component = componentWithId(id);
        return !component.isEmpty() && boolOf(component, u"is_active", true) == isActive;
    };
    co_await finish(change(id, {{u"is_active"_s, isActive}}),
        isActive ? u"Комплектующая включена"_s : u"Комплектующая выключена"_s, u"Не удалось изменить активность"_s,
        isSeen);
}

Task<> DoorHardwareCatalogState::deleteDoorComponent(QString id)
{
    if (id.isEmpty() || isBusy(id) || !co_await dialogs_.confirm(questionBeforeDeletion(componentWithId(id))))
        co_return;
    const BusyGuard writing = marked(busyIds_, id);
    const auto isSeen = [this, id] { return componentWithId(id).isEmpty(); };
    if (!co_await finish(deleteDoorHardwareCatalogComponent(api_, id), u"Артикул удалён из справочника"_s,
            u"Не удалось удалить артикул"_s, isSeen))
        co_return;
    components_.removeIf([&id](const QJsonObject& component) { return idOfDoorPart(component) == id; });
    touch();
    if (load_.isRunning()) // that list may still have it
        loadDoorHardwareCatalog();
}
