#include "installations/settings/works_price_list_state.h"

#include "api/lost_answer.h"
#include "catalog_data/saving_record.h"
#include "core/busy.h"
#include "installations/records/catalog_requests.h"
#include "installations/settings/work_fields.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A work as its form sends it, with its id.
QJsonObject recordOfWork(const InstallationCatalogItem& work)
{
    QJsonObject record = WorkFields::of(work).record();
    record.insert("id"_L1, work.id);
    return record;
}

// What the form doesn't show stays as the server has it.
QJsonObject storedWork(const QJsonObject& stored)
{
    QJsonObject record = recordOfWork(parseInstallationCatalogItem(stored));
    for (const QLatin1StringView key : {"suggestion_rule"_L1, "coefficient"_L1, "waste_percent"_L1, "rounding_step"_L1})
        if (const QJsonValue value = firstOf(stored, {key}); !value.isUndefined())
            record.insert(key, value);
    return record;
}

QList<QJsonObject> recordsOfWorks(const QList<InstallationCatalogItem>& works)
{
    QList<QJsonObject> records;
    for (const InstallationCatalogItem& work : works)
        records.append(recordOfWork(work));
    return records;
}

Task<QList<QJsonObject>> fetchWorkRecords(ApiClient& api)
{
    QList<QJsonObject> records = co_await fetchInstallationCatalogRecords(api, true);
    std::ranges::transform(records, records.begin(), storedWork);
    co_return records;
}

Task<QJsonObject> createWork(ApiClient& api, QJsonObject record)
{
    co_return recordOfWork(co_await createInstallationCatalogItem(api, record));
}

Task<QJsonObject> updateWork(ApiClient& api, QString id, QJsonObject record)
{
    co_return recordOfWork(co_await updateInstallationCatalogItem(api, id, record));
}

} // namespace

std::optional<InstallationCatalogItem> WorksPriceListState::workWithId(const QString& id) const
{
    const auto found = std::ranges::find(works_, id, &InstallationCatalogItem::id);
    return id.isEmpty() || found == works_.end() ? std::nullopt : std::optional(*found);
}

void WorksPriceListState::showInactive(bool isShown)
{
    showsInactive_ = isShown;
    loadWorksPriceList();
}

Task<> WorksPriceListState::loadWorksPriceList()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString error;
    QList<InstallationCatalogItem> loaded;
    try {
        loaded = co_await fetchInstallationCatalogItems(api_, showsInactive_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить виды монтажных работ"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty())
        works_ = loaded;
    else if (!works_.isEmpty()) // they stay; else the error stands in their place
        notices_.tell(error, TopToastType::error);
    touch();
}

WorksPriceListState::Save WorksPriceListState::savingOf(const QString& id)
{
    const SaveRecord save = savingRecord(api_, id,
        {.create = [&api = api_](const QJsonObject& record) { return createWork(api, record); },
            .update = [&api = api_](
                          const QString& of, const QJsonObject& record) { return updateWork(api, of, record); },
            .read = [&api = api_] { return fetchWorkRecords(api); },
            .formOf = [](const QJsonObject& stored) { return stored; },
            .labels = {{u"name"_s, u"Наименование"_s}, {u"description"_s, u"Описание"_s}, {u"unit"_s, u"Единица"_s},
                {u"default_sale_price"_s, u"Цена клиенту, ₽"_s},
                {u"default_cost_price"_s, u"Внутренняя стоимость, ₽"_s},
                {u"sort_order"_s, u"Порядок"_s}, {u"item_type"_s, {}}, {u"suggestion_rule"_s, {}},
                {u"coefficient"_s, {}}, {u"waste_percent"_s, {}}, {u"rounding_step"_s, {}}},
            .shown = recordsOfWorks(works_)});
    return [this, save](const QJsonObject& record) { return reloadAfter(save(record)); };
}

Task<> WorksPriceListState::reloadAfter(Task<QJsonObject> write)
{
    const Task<> writing = written(write);
    co_await allEnded(writing);
    loadWorksPriceList(); // also after a failure: the server may have done it
    co_await writing;
}

template <typename Result> Task<> WorksPriceListState::written(Task<Result> write)
{
    ++writesUnderWay_;
    touch();
    const BusyGuard writing(this, [this] {
        --writesUnderWay_;
        touch();
    });
    try {
        co_await write;
    } catch (const std::exception& failure) {
        hasChanged_ = hasChanged_ || mayHaveArrived(failure);
        throw;
    }
    hasChanged_ = true;
}

Task<> WorksPriceListState::writeDisabled(QString id)
{
    co_await written(deleteInstallationCatalogItem(api_, id));
    co_await loadWorksPriceList();
}

Task<> WorksPriceListState::disableWorksPriceListItem(QString id)
{
    const auto work = workWithId(id);
    if (!work || isWriting()
        || !co_await dialogs_.confirm({.title = u"Отключить позицию?"_s,
            .text =
                u"«%1» перестанет быть доступна для новых строк монтажа. Ранее сохранённые сметы не изменятся."_s.arg(
                    work->name),
            .confirmText = u"Отключить"_s}))
        co_return;
    const auto isSeen = [this, id] {
        const auto now = workWithId(id);
        return !now || !now->isActive;
    };
    const QString problem = co_await whyNotDone(*this, writeDisabled(id),
        {.whatFailed = u"Не удалось отключить позицию"_s,
            .readAgain = [this] { return finishReading(*this, loadWorksPriceList(), load_); },
            .isSeen = isSeen,
            .isAlwaysNamed = true});
    if (!problem.isEmpty())
        notices_.tell(problem, TopToastType::error);
}
