#include "installations/settings/installation_materials_state.h"

#include "api/lost_answer.h"
#include "catalog_data/productions.h"
#include "catalog_data/saving_record.h"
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
Task<QJsonObject> disableMaterial(ApiClient& api, QJsonObject material)
{
    co_await deleteInstallationMaterial(api, idOfMaterial(material));
    material.insert("is_active"_L1, false);
    co_return material;
}

QHash<QString, QString> wordsOfRules()
{
    QHash<QString, QString> words;
    for (const Choice& rule : suggestionRules({}))
        words.insert(rule.key, rule.text);
    return words;
}

} // namespace

QJsonObject InstallationMaterialsState::materialWithId(const QString& id) const
{
    const auto found = std::ranges::find(materials_, id, idOfMaterial);
    return id.isEmpty() || found == materials_.end() ? QJsonObject() : *found;
}

Task<> InstallationMaterialsState::loadInstallationMaterialsCatalog()
{
    touch();
    const int load = co_await load_.begin(api_);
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

Task<> InstallationMaterialsState::read()
{
    return productionId_.isEmpty() ? loadInstallationMaterialsCatalog() : readMaterials(materialsNotLoaded);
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
    touch();
    const int load = co_await load_.begin(api_);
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
    const QString production = productionId_;
    const SaveRecord save = savingRecord(api_, materialId,
        {.create =
                [&api = api_, production](QJsonObject record) {
                    record.insert("production_id"_L1, production); // it stays there: no change names it
                    return createInstallationMaterial(api, record);
                },
            .update = [&api = api_](const QString& id,
                          const QJsonObject& record) { return updateInstallationMaterial(api, id, record); },
            .read = [&api = api_, production] { return fetchInstallationMaterials(api, production, true); },
            .formOf = [](const QJsonObject& stored) { return MaterialFields::of(stored).record(); },
            .labels = {{u"name"_s, u"Наименование"_s}, {u"description"_s, u"Описание"_s},
                {u"unit"_s, u"Единица измерения"_s}, {u"suggestion_rule"_s, u"Правило расчёта"_s},
                {u"coefficient"_s, u"Коэффициент"_s}, {u"waste_percent"_s, u"Запас, %"_s},
                {u"rounding_step"_s, u"Шаг округления"_s}, {u"sort_order"_s, u"Порядок сортировки"_s}},
            .words = {{u"suggestion_rule"_s, wordsOfRules()}},
            .shown = materials_});
    return [this, save, production, isNew = materialId.isEmpty()](const QJsonObject& record) {
        return listedAfter(
            production, save(record), isNew ? u"Монтажный материал добавлен"_s : u"Монтажный материал обновлён"_s);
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
        if (leavesListOutdated(failure))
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
        co_await bringTo(id, false, disableMaterial(api_, material), u"Монтажный материал отключён"_s,
            u"Не удалось отключить материал"_s);
}

Task<> InstallationMaterialsState::keepAfter(Task<QJsonObject> write)
{
    keep(co_await write);
}

Task<> InstallationMaterialsState::bringTo(
    QString id, bool isActive, Task<QJsonObject> write, QString whatIsDone, QString whatFailed)
{
    const BusyGuard writing = marked(busyIds_, id);
    const auto isSeen = [this, id, isActive] {
        const QJsonObject now = materialWithId(id);
        return !now.isEmpty() && isTrue(now, u"is_active") == isActive;
    };
    const QString problem = co_await whyNotDone(*this, keepAfter(write),
        {.whatFailed = whatFailed,
            .readAgain = [this] { return finishReading(*this, readMaterials({}), load_); },
            .isSeen = isSeen});
    notices_.tell(
        problem.isEmpty() ? whatIsDone : problem, problem.isEmpty() ? TopToastType::success : TopToastType::error);
}
