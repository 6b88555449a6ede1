#include "price_lists/price_list_import.h"

#include "api/lost_answer.h"
#include "core/busy.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

QString whatFailed(ImportStep step, ImportUse use, bool isPerhapsDone)
{
    switch (step) {
    case ImportStep::upload:
        return u"Не удалось загрузить прайс"_s;
    case ImportStep::check:
        return u"Не удалось проверить прайс"_s;
    case ImportStep::write:
        if (use == ImportUse::assortment)
            return u"Не удалось подтвердить прайс"_s;
        return isPerhapsDone ? u"Цены могли примениться, проверьте их в таблице"_s : u"Не удалось применить цены"_s;
    case ImportStep::withdraw:
        break;
    }
    return u"Не удалось отключить ограничение"_s;
}

QString importIdOf(const std::optional<QJsonObject>& answer)
{
    return answer ? textOf(*answer, u"import_id") : QString();
}

std::optional<double> stickLengthOf(const PriceImportDraft& draft)
{
    return parseNumericText(QStringView(draft.stickLength));
}

} // namespace

QList<QJsonObject> previewRowsOf(const QJsonObject& preview)
{
    return objectsOf(listOf(preview, u"rows"));
}

QString rowIdText(const QJsonObject& row)
{
    return textOf(row, u"id");
}

bool isMatchedRow(const QJsonObject& row)
{
    return textOf(row, u"status") == "matched"_L1;
}

void PriceListImport::beginAnew(const PriceListTarget& target)
{
    PriceImportDraft draft;
    if (target.use == ImportUse::prices) { // how this supplier writes his prices does not depend on the system
        draft.unitMode = draft_.unitMode;
        draft.stickLength = draft_.stickLength;
    }
    draft_ = draft;
    target_ = target;
    ++generation_;
    error_.clear();
    setRunning({});
}

void PriceListImport::change(const std::function<void(PriceImportDraft&)>& edit)
{
    const auto howRead = [this] { return std::tuple(draft_.columns, draft_.unitMode, draft_.stickLength); };
    const auto before = howRead();
    edit(draft_);
    if (howRead() != before)
        dropPreview();
    touch();
}

void PriceListImport::dropPreview()
{
    draft_.preview.reset();
    draft_.selectedRowIds.clear();
    draft_.applied.reset(); // it was about prices that were read otherwise
}

void PriceListImport::setError(const QString& error)
{
    error_ = error;
    touch();
}

void PriceListImport::setRunning(std::optional<ImportStep> step)
{
    touch();
    if (std::exchange(running_, step) != step)
        emit runningChanged();
}

Task<std::optional<QJsonObject>> PriceListImport::run(ImportStep step, Request request, LookAgain lookAgain)
{
    if (running_)
        co_return std::nullopt;
    error_.clear();
    setRunning(step);
    const int generation = generation_;
    const BusyGuard running(this, [this, generation] {
        if (generation == generation_)
            setRunning({});
    });
    const bool isTold = step == ImportStep::write; // whatever the member looks at by now
    try {
        QJsonObject answer = lookAgain ? co_await answerOrFound(*this, request(), lookAgain) : co_await request();
        if (generation == generation_ || isTold)
            co_return answer;
    } catch (const std::exception& failure) {
        if (generation == generation_ || isTold)
            setError(wordsOfFailure(failure, whatFailed(step, target_.use, mayHaveArrived(failure))));
    }
    co_return std::nullopt;
}

Task<bool> PriceListImport::upload(PickedFile file)
{
    if (running_)
        co_return false;
    dropPreview();
    const auto answer = co_await run(ImportStep::upload, [this, file] { return uploadPriceList(api_, target_, file); });
    if (!answer)
        co_return false;
    const QStringList headers = importHeadersOf(*answer);
    draft_.uploaded = answer;
    draft_.columns = target_.use == ImportUse::prices ? autoMapPriceColumns(headers) : pickPriceColumns(headers);
    co_return true;
}

QString PriceListImport::problemOfColumns() const
{
    const ColumnRoles roles = columnRolesOf(target_.kind);
    const auto isOpen = [this](ColumnRole role) { return draft_.columns.value(role).isEmpty(); };
    if (importIdOf(draft_.uploaded).isEmpty() || isOpen(roles.key) || isOpen(roles.price))
        return roles.key == ColumnRole::formula ? u"Укажите колонки формулы и цены"_s
                                                : u"Укажите колонки артикула и цены"_s;
    const bool isPerStick = target_.kind == PriceListKind::profiles && draft_.unitMode == "stick"_L1;
    return isPerStick && stickLengthOf(draft_).value_or(0) <= 0 ? u"Укажите длину хлыста больше нуля"_s : QString();
}

QJsonObject PriceListImport::columnsToCheck() const
{
    const ColumnRoles roles = columnRolesOf(target_.kind);
    QJsonObject columns;
    for (const ColumnRole role : {roles.key, roles.price, roles.optional})
        if (const QString header = draft_.columns.value(role); isNonBlank(header))
            columns.insert(columnKey(role), header);
    if (target_.kind == PriceListKind::profiles) {
        constexpr double usualStick = 6;
        columns.insert("unit_mode"_L1, draft_.unitMode);
        columns.insert("stick_length_m"_L1, stickLengthOf(draft_).value_or(usualStick));
    }
    return columns;
}

QStringList PriceListImport::rowsToTick(const QJsonObject& preview) const
{
    // What a price was taken from before is delivered all the same.
    const bool isAppliedWanted = target_.use == ImportUse::assortment && target_.kind == PriceListKind::profiles;
    QStringList ids;
    for (const QJsonObject& row : previewRowsOf(preview))
        if (isMatchedRow(row) || (isAppliedWanted && textOf(row, u"status") == "applied"_L1))
            ids.append(rowIdText(row));
    ids.removeAll(QString());
    ids.removeDuplicates();
    return ids;
}

Task<bool> PriceListImport::check()
{
    if (running_)
        co_return false;
    if (const QString problem = problemOfColumns(); !problem.isEmpty()) {
        setError(problem);
        co_return false;
    }
    dropPreview(); // the server forgets the old one with this request, whether its answer arrives or not
    const auto answer = co_await run(ImportStep::check,
        [this] { return previewPriceImport(api_, target_.kind, importIdOf(draft_.uploaded), columnsToCheck()); });
    if (!answer)
        co_return false;
    draft_.preview = answer;
    draft_.selectedRowIds = rowsToTick(*answer);
    co_return true;
}

Task<std::optional<QJsonObject>> PriceListImport::write(QString action, QJsonObject settings, LookAgain lookAgain)
{
    const QString importId = importIdOf(draft_.preview);
    if (importId.isEmpty() || draft_.selectedRowIds.isEmpty())
        co_return std::nullopt;
    settings.insert("row_ids"_L1, QJsonArray::fromStringList(draft_.selectedRowIds));
    const int generation = generation_;
    const auto answer = co_await run(
        ImportStep::write,
        [this, importId, action, settings] { return writePriceImport(api_, target_, importId, action, settings); },
        lookAgain);
    if (!answer || generation != generation_)
        co_return answer;
    if (target_.use == ImportUse::prices) {
        draft_.applied = answer;
        draft_.selectedRowIds.clear();
    } else {
        draft_ = {};
    }
    co_return answer;
}
