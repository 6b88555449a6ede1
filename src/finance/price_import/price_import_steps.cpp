#include "finance/price_import/price_import_steps.h"

using namespace Qt::StringLiterals;

namespace {

void tellWhatFailed(FinanceScreenState& state, ImportStep step)
{
    const QString error = state.priceImport().error();
    state.setError(FinanceSource::priceImport, error);
    if (!error.isEmpty())
        emit state.importFailed(step);
}

// The answer got lost: the member sees what became of the prices before he is told. Which of them are from this list
// nobody can say.
Task<std::optional<QJsonObject>> showPricesAsTheyAre(FinanceScreenState& state)
{
    co_await state.prices().loadPriceCoverage();
    co_return std::nullopt;
}

} // namespace

Task<> uploadPurchasePriceList(FinanceScreenState& state, PickedFile file)
{
    state.setError(FinanceSource::priceImport, {});
    co_await state.priceImport().upload(file);
    tellWhatFailed(state, ImportStep::upload);
}

Task<> previewPurchasePriceImport(FinanceScreenState& state)
{
    state.setError(FinanceSource::priceImport, {});
    co_await state.priceImport().check();
    tellWhatFailed(state, ImportStep::check);
}

Task<> applyPurchasePriceImport(FinanceScreenState& state)
{
    state.setError(FinanceSource::priceImport, {});
    const auto applied =
        co_await state.priceImport().write(u"apply"_s, {}, [&state] { return showPricesAsTheyAre(state); });
    if (applied) {
        co_await state.prices().loadPriceCoverage();
        state.notices().tell(u"Цены обновлены: "_s + textOr(applied->value("applied_count"_L1), u"0"_s));
    } else {
        tellWhatFailed(state, ImportStep::write);
    }
}

void togglePreviewRowSelection(PriceListImport& priceList, const QString& rowId, bool isTicked)
{
    QStringList ids = priceList.draft().selectedRowIds;
    ids.removeAll(rowId);
    if (isTicked)
        ids.append(rowId);
    priceList.change([&ids](PriceImportDraft& draft) { draft.selectedRowIds = ids; });
}

void setStickLength(PriceListImport& priceList, const QString& text)
{
    if (!parseNumericText(QStringView(text)))
        return;
    priceList.change([&text](PriceImportDraft& draft) { draft.stickLength = text; });
}
