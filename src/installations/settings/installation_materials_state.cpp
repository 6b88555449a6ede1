#include "installations/settings/installation_materials_state.h"

#include "catalog_data/changed_record.h"
#include "catalog_data/created_record.h"
#include "catalog_data/productions.h"
#include "installations/records/catalog_requests.h"
#include "installations/settings/installation_material.h"

using namespace Qt::StringLiterals;

namespace {

const QString materialsNotLoaded = u"Не удалось загрузить монтажные материалы"_s;

QString idOfMaterial(const QJsonObject& material)
{
    return textOf(material, u"id");
}

// Deleting one only switches it off, and answers nothing.
Task<QJsonObject> disabledMaterial(ApiClient& api, QJsonObject material)
{
    co_await deleteInstallationMaterial(api, idOfMaterial(material));
    material.insert("is_active"_L1, false);
    co_return material;
}

// A write that failed may have been done all the same, or a colleague has removed the material.
bool leavesMaterialsOutdated(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return mayHaveArrived(failure) || (refusal && refusal->statusCode == 404);
}

} // namespace

QJsonObject InstallationMaterialsState::materialWithId(const QString& id) const
{
    const auto found = std::ranges::find(materials_, id, idOfMaterial);
    return id.isEmpty() || found == materials_.end() ? QJsonObject() : *found;
}

Task<> InstallationMaterialsState::loadInstallationMaterialsCatalog()
{
    const int load = load_.begin();
    touch();
    QString error;
    QList<QJsonObject> productions;
    try {
        productions = co_await fetchActiveProductions(api_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, materialsNotLoaded);
    }
    if (!load_.end(load, error))
        co_return;
    touch();
    if (!error.isEmpty())
        co_return;
    productions_ = productions;
    productionId_ = pickDefaultProductionId(productions);
    if (!productionId_.isEmpty())
        co_await readMaterials(materialsNotLoaded);
}

Task<> InstallationMaterialsState::refreshInstallationMaterials()
{
    if (!productionId_.isEmpty())
        co_await readMaterials(u"Не удалось обновить монтажные материалы"_s);
}

void InstallationMaterialsState::switchMaterialsProduction(const QString& productionId)
{
    if (productionId.isEmpty() || productionId == productionId_)
        return;
    productionId_ = productionId;
    materials_.clear();
    readMaterials(materialsNotLoaded);
}

// Without words for it, a failure leaves the list as it is.
Task<> InstallationMaterialsState::readMaterials(QString whatFailed)
{
    const int load = load_.begin();
    touch();
    QString error;
    std::optional<QList<QJsonObject>> loaded;
    try {
        loaded = co_await fetchInstallationMaterials(api_, productionId_, true);
    } catch (const std::exception& failure) {
        if (!whatFailed.isEmpty())
            error = wordsOfFailure(failure, whatFailed);
    }
    if (!load_.end(load, error))
        co_return;
    if (loaded)
        materials_ = sortInstallationMaterials(*loaded);
    touch();
}

// A material as the server has it now.
void InstallationMaterialsState::keep(const QJsonObject& stored)
{
    if (idOfMaterial(stored).isEmpty()) { // it was written, but the answer does not tell what
        readMaterials({});
        return;
    }
    const auto known = std::ranges::find(materials_, idOfMaterial(stored), idOfMaterial);
    if (known != materials_.end())
        *known = stored;
    else
        materials_.append(stored);
    materials_ = sortInstallationMaterials(materials_);
    touch();
    if (load_.isRunning()) // that list may not know of it yet
        readMaterials({});
}

InstallationMaterialsState::Save InstallationMaterialsState::savingOf(const QString& materialId)
{
    // These may outlive the screen.
    const auto update = [&api = api_](const QString& id, const QJsonObject& record) {
        return updateInstallationMaterial(api, id, record);
    };
    const auto read = [&api = api_, production = productionId_] {
        return fetchInstallationMaterials(api, production, true);
    };
    if (!materialId.isEmpty()) {
        const auto change = std::make_shared<RecordChange>(RecordChange{
            .update = [materialId, update](const QJsonObject& record) { return update(materialId, record); },
            .read = read,
            .formOf = [](const QJsonObject& stored) { return MaterialFields::of(stored).record(); },
            .labels = {{u"name"_s, u"наименование"_s}, {u"description"_s, u"описание"_s}, {u"unit"_s, u"единицу"_s},
                {u"coefficient"_s, u"коэффициент"_s}, {u"waste_percent"_s, u"запас, %"_s},
                {u"rounding_step"_s, u"шаг округления"_s}, {u"sort_order"_s, u"порядок сортировки"_s}},
            .opened = materialWithId(materialId)});
        return [this, change, production = productionId_](const QJsonObject& record) {
            return listedAfter(production, changeKnowingly(change, record), u"Монтажный материал обновлён"_s);
        };
    }
    const auto creation = std::make_shared<RecordCreation>(RecordCreation{
        .create = [&api = api_](const QJsonObject& record) { return createInstallationMaterial(api, record); },
        .update = update,
        .read = read,
        .before = materials_});
    return [this, creation, production = productionId_](QJsonObject record) {
        record.insert("production_id"_L1, production);
        return listedAfter(production, createOnce(creation, record), u"Монтажный материал добавлен"_s);
    };
}

// Also when the form was closed before a slow server had answered; another production may be in sight then.
Task<> InstallationMaterialsState::listedAfter(QString productionId, Task<QJsonObject> write, QString whatIsDone)
{
    try {
        const QJsonObject stored = co_await write;
        if (productionId == productionId_)
            keep(stored);
    } catch (const std::exception& failure) {
        if (leavesMaterialsOutdated(failure))
            readMaterials({});
        throw;
    }
    notices_.tell(whatIsDone, TopToastType::success);
}

Task<> InstallationMaterialsState::setInstallationMaterialActive(QString id, bool isActive)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    co_await bringTo(id, isActive, updateInstallationMaterial(api_, id, {{u"is_active"_s, isActive}}),
        isActive ? u"Материал включён"_s : u"Материал выключен"_s, u"Не удалось изменить активность"_s);
}

Task<> InstallationMaterialsState::disableInstallationMaterial(QString id)
{
    const QJsonObject material = materialWithId(id);
    if (!isTrue(material, u"is_active") || isBusy(id))
        co_return;
    const QString name = textOr(material.value("name"_L1), u"Материал"_s);
    if (co_await dialogs_.confirm({.title = u"Отключить материал?"_s,
            .text = u"«"_s + name + u"» перестанет предлагаться в новых монтажах."_s,
            .confirmText = u"Отключить"_s}))
        co_await bringTo(id, false, disabledMaterial(api_, material), u"Монтажный материал отключён"_s,
            u"Не удалось отключить материал"_s);
}

// Only what the list does not show afterwards counts as failed.
Task<> InstallationMaterialsState::bringTo(
    QString id, bool isActive, Task<QJsonObject> write, QString whatIsDone, QString whatFailed)
{
    busyIds_.insert(id);
    touch();
    const BusyGuard writing(this, [this, id] {
        busyIds_.remove(id);
        touch();
    });
    QString problem;
    bool isOutdated = false;
    try {
        keep(co_await write);
    } catch (const std::exception& failure) {
        problem = wordsOfFailure(failure, whatFailed);
        isOutdated = leavesMaterialsOutdated(failure);
    }
    if (isOutdated)
        co_await readMaterials({});
    const QJsonObject now = materialWithId(id);
    const bool isDone = problem.isEmpty() || (isOutdated && !now.isEmpty() && isTrue(now, u"is_active") == isActive);
    notices_.tell(isDone ? whatIsDone : problem, isDone ? TopToastType::success : TopToastType::error);
}
