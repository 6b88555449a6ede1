#include "catalogs/fillings/fillings_catalog_state.h"

#include "api/lost_answer.h"
#include "catalog_data/glass_types.h"
#include "catalog_data/productions.h"
#include "catalogs/fillings/filling_form.h"
#include "catalogs/fillings/filling_record.h"

using namespace Qt::StringLiterals;

static const QString loadFailure = u"Не удалось загрузить заполнения: "_s;

// What the last visit has left, by production: thousands take the server a while.
struct LastFillings {
    QHash<QString, QList<QJsonObject>> shown;
};

static QString idOfFilling(const QJsonObject& filling)
{
    return textOf(filling, u"id");
}

const QList<QJsonObject>& FillingsCatalogState::visibleGlassRows() const
{
    if (!visible_)
        visible_ = ::visibleGlassRows(fillings_, filter_);
    return *visible_;
}

QJsonObject FillingsCatalogState::fillingWithId(const QString& id) const
{
    const auto found = std::ranges::find(fillings_, id, idOfFilling);
    return found == fillings_.end() ? QJsonObject() : *found;
}

bool FillingsCatalogState::mayLackFillings() const
{
    return mayLackGlassTypes(api_, productionId_);
}

void FillingsCatalogState::setFilter(const GlassCatalogFilterState& filter)
{
    filter_ = filter;
    visible_.reset();
    touch();
}

void FillingsCatalogState::setFillings(const QList<QJsonObject>& fillings)
{
    fillings_ = fillings;
    api_.memory<LastFillings>()->shown.insert(productionId_, fillings);
    visible_.reset();
    touch();
}

Task<> FillingsCatalogState::loadFillingsCatalogScreen()
{
    if (productionId_.isEmpty()) {
        touch();
        const int load = co_await load_.begin(api_);
        QString production, error;
        try {
            production = pickDefaultProductionId(co_await fetchActiveProductions(api_));
        } catch (const std::exception& failure) {
            error = loadFailure + failureText(failure);
        }
        if (!load_.end(load, error))
            co_return;
        productionId_ = production;
        touch();
    }
    co_await reloadFillingsCatalog();
}

Task<> FillingsCatalogState::reloadFillingsCatalog()
{
    if (productionId_.isEmpty())
        co_return;
    if (fillings_.isEmpty())
        setFillings(api_.memory<LastFillings>()->shown.value(productionId_));
    touch();
    const int load = co_await load_.begin(api_);
    const auto showFirst = [state = QPointer(this), load](const QList<QJsonObject>& first) {
        if (state && load == state->load_.newest() && state->fillings_.isEmpty())
            state->setFillings(first);
    };
    const Task<QList<QJsonObject>> fillings = fetchGlassTypes(api_, productionId_, true, showFirst);
    const Task<QList<QJsonObject>> types = fetchFillingTypes(api_, productionId_);
    const Task<QList<QJsonObject>> colors = fetchFillingColors(api_, productionId_);
    QList<QJsonObject> loaded, loadedTypes, loadedColors;
    QString error;
    co_await allEnded(fillings, types, colors);
    try {
        loaded = co_await fillings;
        loadedTypes = co_await types;
        loadedColors = co_await colors;
    } catch (const std::exception& failure) {
        error = loadFailure + failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    touch();
    if (!error.isEmpty())
        co_return;
    setFillings(loaded);
    types_ = loadedTypes;
    colors_ = loadedColors;
    hasLoaded_ = true;
}

BusyGuard FillingsCatalogState::markBusy(const QString& id)
{
    busyIds_.insert(id);
    touch();
    return BusyGuard(this, [this, id] {
        busyIds_.remove(id);
        touch();
        if (isLoading()) // that list may have been read before the write
            reloadFillingsCatalog();
    });
}

void FillingsCatalogState::showActive(const QString& id, bool isActive)
{
    QList<QJsonObject> fillings = fillings_;
    for (QJsonObject& filling : fillings)
        if (idOfFilling(filling) == id)
            filling.insert("is_active"_L1, isActive);
    setFillings(fillings);
}

Task<QString> FillingsCatalogState::problemOfWrite(Task<> write, QString whatFailed, std::function<bool()> isSeen)
{
    return whyNotDone(*this, std::move(write),
        {.whatFailed = whatFailed,
            .readAgain = [this] { return finishReading(*this, reloadFillingsCatalog(), load_); },
            .isSeen = std::move(isSeen)});
}

// Shows the switch as the member wants it, until the server says otherwise.
Task<> FillingsCatalogState::writeActive(QString id, bool isActive)
{
    const bool wasActive = isGlassActive(fillingWithId(id));
    showActive(id, isActive);
    try {
        co_await updateGlassType(api_, id, {{u"is_active"_s, isActive}});
    } catch (const std::exception&) {
        showActive(id, wasActive);
        throw;
    }
    showActive(id, isActive); // a reload may have brought the old state meanwhile
}

Task<> FillingsCatalogState::setFillingActive(QString id, bool isActive)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard busy = markBusy(id);
    const auto isSeen = [this, id, isActive] {
        const QJsonObject filling = fillingWithId(id);
        return !filling.isEmpty() && isGlassActive(filling) == isActive;
    };
    const QString problem =
        co_await problemOfWrite(writeActive(id, isActive), u"Не удалось изменить статус заполнения"_s, isSeen);
    if (!problem.isEmpty())
        co_return notices_.tell(problem, TopToastType::error);
    notices_.tell(isActive ? u"Заполнение включено"_s : u"Заполнение выключено"_s, TopToastType::success);
}

Task<> FillingsCatalogState::deleteFilling(QString id)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard busy = markBusy(id);
    const auto isSeen = [this, id] { return fillingWithId(id).isEmpty(); };
    const QString problem =
        co_await problemOfWrite(deleteGlassType(api_, id), u"Не удалось удалить заполнение"_s, isSeen);
    if (!problem.isEmpty())
        co_return notices_.tell(problem, TopToastType::error);
    QList<QJsonObject> fillings = fillings_;
    fillings.removeIf([&id](const QJsonObject& filling) { return idOfFilling(filling) == id; });
    setFillings(fillings);
    notices_.tell(u"Заполнение удалено"_s, TopToastType::success);
}

static QJsonObject copiedOf(const QJsonObject& filling)
{
    return initFillingEditorFields(filling, {}).record();
}

static bool isCopy(const QJsonObject& there, QJsonObject copied)
{
    const QString name = textOf(copied.take("formula"_L1)); // the server may add to it
    return textOf(there, u"formula").contains(name) && carriesAll(copiedOf(there), copied);
}

static Task<QJsonObject> writeCopy(ApiClient& api, QString id)
{
    co_return requiredAnswer(co_await duplicateGlassType(api, id));
}

Task<> FillingsCatalogState::duplicateFilling(QString id)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard busy = markBusy(id);
    const std::shared_ptr<RecordCreation> creation = copyingOf(id);
    creation->before = fillings_; // who sees a late copy and presses again wants another one
    try {
        showCopy(co_await createOnce(api_, creation, copiedOf(fillingWithId(id))));
    } catch (const std::exception& failure) {
        notices_.tell(wordsOfFailure(failure, u"Не удалось продублировать заполнение"_s), TopToastType::error);
        if (leavesListOutdated(failure))
            reloadFillingsCatalog();
    }
    if (!creation->earlier->find)
        unansweredCopies_.remove(id);
}

std::shared_ptr<RecordCreation> FillingsCatalogState::copyingOf(const QString& id)
{
    std::shared_ptr<RecordCreation>& copying = unansweredCopies_[id];
    if (!copying)
        copying = std::make_shared<RecordCreation>(
            RecordCreation{.create = [&api = api_, id](const QJsonObject&) { return writeCopy(api, id); },
                .read = [&api = api_, production = productionId_] { return fetchGlassTypes(api, production, true); },
                .isMade = isCopy});
    return copying;
}

void FillingsCatalogState::showCopy(const QJsonObject& copy)
{
    if (fillingWithId(idOfFilling(copy)).isEmpty())
        setFillings(fillings_ + QList{copy});
    const QString formula = trimmedTextOf(copy, u"formula");
    notices_.tell(
        u"Заполнение продублировано"_s + (formula.isEmpty() ? QString() : u": "_s + formula), TopToastType::success);
}

static Task<> writePriceList(ApiClient& api, PickedFile file, QString productionId, std::shared_ptr<QJsonObject> answer)
{
    *answer = co_await importGlassPriceListFile(api, file.bytes, file.name, productionId);
}

Task<> FillingsCatalogState::importFillingPriceList(PickedFile file)
{
    if (productionId_.isEmpty() || isImporting_)
        co_return;
    const BusyGuard importing = marked(isImporting_);
    const auto answer = std::make_shared<QJsonObject>();
    const QString problem = co_await problemOfWrite(writePriceList(api_, file, productionId_, answer),
        u"Не удалось загрузить прайс заполнений"_s, [] { return false; }); // the list alone doesn't tell
    if (!problem.isEmpty())
        co_return notices_.tell(problem, TopToastType::error);
    co_await reloadFillingsCatalog();
    const auto countOf = [&answer](const QString& key) { return textOr(answer->value(key), u"0"_s); };
    notices_.tell(u"Справочник заполнен: добавлено %1, уже было %2. Цены применяются в разделе «Финансы»."_s.arg(
                      countOf(u"created_count"_s), countOf(u"existing_count"_s)),
        TopToastType::success);
}
