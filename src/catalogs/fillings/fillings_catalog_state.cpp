#include "catalogs/fillings/fillings_catalog_state.h"

#include "catalog_data/created_record.h"
#include "catalog_data/glass_types.h"
#include "catalog_data/productions.h"
#include "catalogs/fillings/filling_record.h"

using namespace Qt::StringLiterals;

static const QString loadFailure = u"Не удалось загрузить заполнения: "_s;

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

void FillingsCatalogState::setFilter(const GlassCatalogFilterState& filter)
{
    filter_ = filter;
    visible_.reset();
    touch();
}

void FillingsCatalogState::setFillings(const QList<QJsonObject>& fillings)
{
    fillings_ = fillings;
    visible_.reset();
    touch();
}

Task<> FillingsCatalogState::loadFillingsCatalogScreen()
{
    if (productionId_.isEmpty()) {
        const int generation = ++loadGeneration_;
        isLoading_ = true;
        touch();
        QString production, error;
        try {
            production = pickDefaultProductionId(co_await fetchActiveProductions(api_));
        } catch (const std::exception& failure) {
            error = loadFailure + failureText(failure);
        }
        if (generation != loadGeneration_)
            co_return;
        productionId_ = production;
        errorText_ = error;
        isLoading_ = false;
        touch();
        if (!error.isEmpty())
            co_return;
    }
    co_await reloadFillingsCatalog();
}

Task<> FillingsCatalogState::reloadFillingsCatalog()
{
    if (productionId_.isEmpty())
        co_return;
    const int generation = ++loadGeneration_;
    isLoading_ = true;
    touch();
    const Task<QList<QJsonObject>> fillings = fetchGlassTypes(api_, productionId_, true);
    const Task<QList<QJsonObject>> types = fetchFillingTypes(api_, productionId_);
    const Task<QList<QJsonObject>> colors = fetchFillingColors(api_, productionId_);
    co_await allEnded(fillings, types, colors);
    if (generation != loadGeneration_)
        co_return;
    isLoading_ = false;
    errorText_.clear();
    touch();
    try {
        const QList<QJsonObject> loadedTypes = co_await types, loadedColors = co_await colors;
        setFillings(co_await fillings);
        types_ = loadedTypes;
        colors_ = loadedColors;
        hasLoaded_ = true;
    } catch (const std::exception& failure) {
        errorText_ = loadFailure + failureText(failure);
    }
}

BusyGuard FillingsCatalogState::markBusy(const QString& id)
{
    busyIds_.insert(id);
    touch();
    return BusyGuard(this, [this, id] {
        busyIds_.remove(id);
        touch();
        if (isLoading_) // that list may have been read before the write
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

// A write that failed may have been done all the same, or a colleague was faster. The list is read again, and only what
// cannot be seen there counts as failed.
Task<bool> FillingsCatalogState::hasHappened(
    std::exception_ptr failure, QString otherwise, std::function<bool()> isSeen)
{
    QString message;
    bool isOutdated = false;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& reason) {
        message = messageOf(reason, otherwise);
        const auto* refusal = dynamic_cast<const ApiException*>(&reason);
        isOutdated = mayHaveArrived(reason) || refusal->statusCode == 404;
    }
    if (isOutdated) {
        co_await reloadFillingsCatalog();
        if (errorText_.isEmpty() && isSeen())
            co_return true;
    }
    notices_.tell(message, TopToastType::error);
    co_return false;
}

Task<> FillingsCatalogState::setFillingActive(QString id, bool isActive)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const bool wasActive = isGlassActive(fillingWithId(id));
    const BusyGuard busy = markBusy(id);
    showActive(id, isActive);
    std::exception_ptr failure;
    try {
        co_await updateGlassType(api_, id, {{u"is_active"_s, isActive}});
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    showActive(id, failure ? wasActive : isActive); // a reload may have brought the old state meanwhile
    const auto isSeen = [this, id, isActive] {
        const QJsonObject filling = fillingWithId(id);
        return !filling.isEmpty() && isGlassActive(filling) == isActive;
    };
    if (!failure || co_await hasHappened(failure, u"Не удалось изменить статус заполнения"_s, isSeen))
        notices_.tell(isActive ? u"Заполнение включено"_s : u"Заполнение выключено"_s, TopToastType::success);
}

Task<> FillingsCatalogState::deleteFilling(QString id)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard busy = markBusy(id);
    std::exception_ptr failure;
    try {
        co_await deleteGlassType(api_, id);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    const auto isSeen = [this, id] { return fillingWithId(id).isEmpty(); };
    if (failure && !co_await hasHappened(failure, u"Не удалось удалить заполнение"_s, isSeen))
        co_return;
    QList<QJsonObject> fillings = fillings_;
    fillings.removeIf([&id](const QJsonObject& filling) { return idOfFilling(filling) == id; });
    setFillings(fillings);
    notices_.tell(u"Заполнение удалено"_s, TopToastType::success);
}

Task<> FillingsCatalogState::duplicateFilling(QString id)
{
    if (id.isEmpty() || isBusy(id))
        co_return;
    const BusyGuard busy = markBusy(id);
    const QList<QJsonObject> before = fillings_;
    QJsonObject sent, copy;
    for (const auto key : {"filling_type_id"_L1, "thickness_mm"_L1}) // the server may give it another name
        sent.insert(key, fillingWithId(id).value(key));
    std::exception_ptr failure;
    try {
        copy = requiredAnswer(co_await duplicateGlassType(api_, id));
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    const auto isSeen = [&] {
        copy = createdRecord(before, fillings_, sent).value_or(QJsonObject());
        return !copy.isEmpty();
    };
    if (failure && !co_await hasHappened(failure, u"Не удалось продублировать заполнение"_s, isSeen))
        co_return;
    if (fillingWithId(idOfFilling(copy)).isEmpty())
        setFillings(fillings_ + QList{copy});
    const QString formula = trimmedTextOf(copy, u"formula");
    notices_.tell(
        u"Заполнение продублировано"_s + (formula.isEmpty() ? QString() : u": "_s + formula), TopToastType::success);
}

Task<> FillingsCatalogState::importFillingPriceList(PickedFile file)
{
    if (productionId_.isEmpty() || std::exchange(isImporting_, true))
        co_return;
    touch();
    std::optional<BusyGuard> importing(std::in_place, this, [this] {
        isImporting_ = false;
        touch();
    });
    std::exception_ptr failure;
    QJsonObject answer;
    try {
        answer = co_await importGlassPriceListFile(api_, file.bytes, file.name, productionId_);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    importing.reset();
    if (failure) {
        co_await hasHappened(failure, u"Не удалось загрузить прайс заполнений"_s, [] { return false; });
        co_return;
    }
    co_await reloadFillingsCatalog();
    const auto countOf = [&answer](const QString& key) { return textOr(answer.value(key), u"0"_s); };
    notices_.tell(u"Справочник заполнен: добавлено %1, уже было %2. Цены применяются в разделе «Финансы»."_s.arg(
                      countOf(u"created_count"_s), countOf(u"existing_count"_s)),
        TopToastType::success);
}
