#include "documents/print_dialog/print_dialog_state.h"

#include "core/numbers.h"
#include "core/strict_json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

PrintDialogState parsePrintDialogState(const QJsonObject& answer)
{
    const QJsonValue given = answer.value("options"_L1);
    if (!given.isObject() && !given.isNull() && !given.isUndefined())
        throw FormatError(u"Настройки печати не читаются"_s);
    QJsonObject options = given.toObject();
    // What the answer is about stands beside the options; inside them may be what was asked for.
    for (const QLatin1StringView key : {"document_type"_L1, "scope"_L1, "preset_id"_L1})
        options.insert(key, answer.value(key));
    const auto count = [&](QLatin1StringView key) { return wholeNumber(strictNumber(answer.value(key)).value_or(0)); };
    return {.options = parsePrintOptions(options),
        .totalPositions = count("total_positions"_L1),
        .blockedPositions = count("blocked_positions"_L1),
        .canExportPdf = strictBool(answer.value("can_export_pdf"_L1), false),
        .requiresBlockedConfirmation = strictBool(answer.value("requires_blocked_confirmation"_L1), false),
        .discountLimitAmount = strictNumber(answer.value("customer_discount_limit_amount"_L1)),
        .discountMaxPercent = strictNumber(answer.value("customer_discount_max_percent"_L1)),
        .totalCost = strictNumber(answer.value("customer_discount_total_cost"_L1))};
}

bool canRunDocumentAction(DocumentType documentType, bool hasIssuedOfferWithLines, const KnownPrintState& state)
{
    if (!state || state->options.documentType != documentType)
        return false;
    const bool isBlocked = state->blockedPositions > 0 || state->requiresBlockedConfirmation;
    return state->canExportPdf
        || (documentType == DocumentType::commercialProposal && hasIssuedOfferWithLines
            && state->options.scope == "order"_L1 && state->totalPositions > 0 && isBlocked);
}

QString blockedPositionsHint(DocumentType documentType, const KnownPrintState& state)
{
    if (!state || state->canExportPdf || state->blockedPositions <= 0)
        return {};
    return u"Нет цены у %1: %2"_s.arg(russianCountPhrase(state->blockedPositions, u"позиции", u"позиций", u"позиций"),
        documentType == DocumentType::commercialProposal ? u"новое КП пока нельзя выдать"_s
                                                         : u"документ пока нельзя подготовить"_s);
}

double customerDiscountMaxPercent(const KnownPrintState& state)
{
    return state ? std::clamp(state->discountMaxPercent.value_or(0), 0.0, 100.0) : 0;
}

double customerDiscountLimitAmount(const KnownPrintState& state)
{
    return state ? std::max(0.0, state->discountLimitAmount.value_or(0)) : 0;
}

bool customerDiscountAvailable(const PrintOptions& options, const KnownPrintState& state)
{
    return options.showTotalPrice && customerDiscountMaxPercent(state) > 0;
}

double clampCustomerDiscount(double percent, const KnownPrintState& state)
{
    return std::clamp(percent, 0.0, customerDiscountMaxPercent(state));
}

PrintOptions reconcileCustomerDiscount(PrintOptions options, const PrintDialogState& state)
{
    options.hasCustomerDiscount = options.hasCustomerDiscount && customerDiscountAvailable(options, state);
    options.customerDiscountPercent =
        options.hasCustomerDiscount ? clampCustomerDiscount(options.customerDiscountPercent, state) : 0;
    return options;
}

QString customerDiscountHint(const PrintOptions& options, const KnownPrintState& state)
{
    if (!options.showTotalPrice)
        return u"Скидка печатается в итоговом блоке; включите итоговую сумму."_s;
    if (!state || !state->discountMaxPercent)
        return u"Скидка доступна после выдачи КП, когда известна себестоимость версии."_s;
    if (customerDiscountAvailable(options, state))
        return u"Максимум "_s + formatDiscountPercent(customerDiscountMaxPercent(state)) + u"% / "_s
            + formatMoney(customerDiscountLimitAmount(state));
    if (!state->totalCost)
        return u"Скидка недоступна: в версии КП нет зафиксированной себестоимости."_s;
    return u"Скидка недоступна: итог КП уже не выше себестоимости."_s;
}

QString formatDiscountPercent(double percent)
{
    return formatNumber(percent, 0, 2, false).replace(u',', u'.');
}
