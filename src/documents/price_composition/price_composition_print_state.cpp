#include "documents/price_composition/price_composition_print_state.h"

#include "core/busy.h"

#include <algorithm>

using namespace Qt::StringLiterals;

PriceCompositionPrintState::PriceCompositionPrintState(
    ApiClient& api, Notices& notices, DocumentOutlet& outlet, const PriceCompositionPrintArgs& args)
    : api_(api), orderId_(args.orderId), itemId_(args.itemId), offerId_(args.startingOfferId.trimmed()),
      actions_(outlet, notices)
{
    connect(&actions_, &DocumentOperations::changed, this, &PriceCompositionPrintState::touch);
    loadPriceCompositionDialogState();
}

Task<> PriceCompositionPrintState::loadPriceCompositionDialogState()
{
    isLoading_ = true;
    isLoaded_ = false;
    loadError_.clear();
    touch();
    const BusyGuard loading(this, [this] {
        isLoading_ = false;
        touch();
    });
    try {
        applyPriceCompositionDialogState(co_await fetchPriceCompositionDialogState(
            api_, orderId_, itemId_, priceCompositionRequestBody(offerId_, options_)));
        isLoaded_ = true;
    } catch (const std::exception& failure) {
        const bool isRefusal = dynamic_cast<const ApiException*>(&failure);
        loadError_ = (isRefusal ? QString() : u"Не удалось загрузить параметры печати: "_s) + failureText(failure);
    }
}

void PriceCompositionPrintState::applyPriceCompositionDialogState(const PriceCompositionDialogState& answer)
{
    dialogState_ = answer;
    options_ = parsePriceCompositionOptions(answer.options, options_.presetId);
    options_.showWarnings = options_.showWarnings || !answer.mandatoryWarnings.isEmpty();
}

bool PriceCompositionPrintState::includesAllGroups() const
{
    const QStringList keys = dialogState_.groupKeys();
    return !keys.isEmpty()
        && std::ranges::all_of(keys, [this](const QString& key) { return options_.includedGroupKeys.contains(key); });
}

void PriceCompositionPrintState::selectPriceCompositionSource(const QString& key)
{
    if (key == sourceKey() || runningAction() || isLoading_)
        return;
    offerId_ = offerIdOfSourceKey(key);
    loadPriceCompositionDialogState();
}

void PriceCompositionPrintState::applyPriceCompositionPreset(PriceCompositionPreset preset)
{
    options_ = optionsOf(preset, dialogState_.groupKeys());
    touch();
}

void PriceCompositionPrintState::changeByHand(PriceCompositionOptions options)
{
    options.presetId = u"custom"_s;
    options_ = std::move(options);
    touch();
}

void PriceCompositionPrintState::setPriceCompositionOption(bool PriceCompositionOptions::*part, bool isShown)
{
    PriceCompositionOptions options = options_;
    options.*part = isShown;
    changeByHand(options);
}

void PriceCompositionPrintState::includeGroup(const QString& key, bool isIncluded)
{
    PriceCompositionOptions options = options_;
    options.includedGroupKeys.removeAll(key);
    if (isIncluded && !key.isEmpty())
        options.includedGroupKeys.append(key);
    changeByHand(options);
}

void PriceCompositionPrintState::includeAllGroupsOrNone()
{
    PriceCompositionOptions options = options_;
    options.includedGroupKeys = includesAllGroups() ? QStringList() : dialogState_.groupKeys();
    changeByHand(options);
}

bool PriceCompositionPrintState::canExportPriceComposition() const
{
    return isLoaded_ && !runningAction() && options_.hasSection() && dialogState_.canExportPdf;
}

Task<> PriceCompositionPrintState::runPriceCompositionAction(DocumentAction action)
{
    if (!canExportPriceComposition())
        co_return;
    const QString doneText = action == DocumentAction::preview ? u"Предпросмотр открыт"_s
        : action == DocumentAction::print ? u"Документ отправлен в печать"_s
                                          : u"PDF состава позиции сохранён"_s;
    const auto fetch = [&api = api_, orderId = orderId_, itemId = itemId_,
                           body = priceCompositionRequestBody(offerId_, options_)] {
        return exportPriceCompositionPdf(api, orderId, itemId, body);
    };
    co_await actions_.run(action, fetch, doneText);
}
