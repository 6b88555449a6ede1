#include "documents/print_dialog/edited_document.h"

#include "order_data/commercial_state.h"
#include "order_data/order_record.h"
#include "ui/dialogs/notices.h"

#include <algorithm>

using namespace Qt::StringLiterals;

void PrintOptionsDialogArgs::take(const QJsonObject& order)
{
    items = orderItemsOf(order);
    assemblies = assemblyGroupsOf(order);
    savedOptions = objectOf(order, u"financial_print_options");
    hasActiveOffer = ::hasActiveOffer(order);
    hasIssuedOfferWithLines = ::hasIssuedOfferWithLines(commercialStateOf(order));
    lineStates = lineStatesByItemId(order);
    for (const QJsonObject& item : std::as_const(items))
        if (const QString id = textOf(item, u"id");
            lineStates.value(id) == "frozen"_L1 && item.contains("preview_base_unit_price"_L1))
            lineStates.insert(id, u"changed"_s); // the offer has another price than the one in sight
    offerVersion = offerStateOf(order).version;
    revision = readRevision(order);
}

EditedDocument::EditedDocument(Notices& notices, PrintOptionsDialogArgs args)
    : notices_(notices), args_(std::move(args)),
      request_(args_.family == DocumentFamily::financial
              ? offerOfOrder()
              : PrintRequest{presetPrintOptionsFor(documentChoicesForFamily(args_.family).first()), {}}),
      kept_(request_), issuedDiscount_(discountPercent())
{
    showDiscountPercent();
}

void EditedDocument::change()
{
    ++edits_;
    emit edited();
    touch();
}

void EditedDocument::reshape()
{
    change();
    emit reshaped();
}

// Its parts.

void EditedDocument::changeDocumentType(DocumentType type)
{
    if (type == options().documentType)
        return;
    request_.options = presetPrintOptionsFor(type, options().scope);
    reshape();
    showDiscountPercent();
}

void EditedDocument::leavePreset()
{
    request_.options.presetId = u"custom"_s;
    request_.options = reconcileCustomerDiscount(options(), state_.value_or(PrintDialogState()));
}

void EditedDocument::setSectionOption(bool PrintOptions::*part, bool isOn)
{
    request_.options.*part = isOn;
    if (isGlassOrderType(options().documentType)) // one switch for all its prices
        request_.options.showPositionPrices = isOn;
    leavePreset();
    reshape();
    showDiscountPercent();
}

void EditedDocument::setAssemblySketchMode(const QString& mode)
{
    request_.options.assemblySketchMode = mode;
    leavePreset();
    reshape();
}

void EditedDocument::setFooterText(const QString& text)
{
    request_.options.footerText = text;
    change();
}

// The client's personal discount.

void EditedDocument::setDiscount(bool isOn, double percent)
{
    if (!args_.mayPrice)
        return;
    request_.options.hasCustomerDiscount = isOn;
    request_.options.customerDiscountPercent = percent;
    leavePreset();
    change();
}

void EditedDocument::setCustomerDiscount(bool isOn)
{
    setDiscount(isOn, options().customerDiscountPercent);
    showDiscountPercent(); // not the one from before it was switched off
}

void EditedDocument::typeDiscountPercent(const QString& text)
{
    const double typed = parseNumericText(QStringView(text)).value_or(0);
    discountText_ = text;
    const bool isReadable = discountProblem().isEmpty(); // else the order keeps the one that it has
    setDiscount(options().hasCustomerDiscount, isReadable ? typed : kept_.options.customerDiscountPercent);
    if (typed > clampCustomerDiscount(typed, state_))
        showDiscountPercent();
}

QString EditedDocument::discountProblem() const
{
    if (!options().hasCustomerDiscount || discountText_.trimmed().isEmpty())
        return {};
    const std::optional<double> typed = parseNumericText(QStringView(discountText_));
    return !typed ? u"Укажите число"_s : *typed < 0 ? u"Укажите число от 0"_s : QString();
}

void EditedDocument::showDiscountPercent()
{
    if (discountProblem().isEmpty()) // else the member has yet to mend what he typed
        discountText_ = formatDiscountPercent(clampCustomerDiscount(options().customerDiscountPercent, state_));
    touch();
}

// The positions of an offer.

void EditedDocument::changePrintScope(const QString& scope)
{
    if (scope == options().scope)
        return;
    request_.options.scope = scope;
    if (request_.itemIds.isEmpty())
        request_.itemIds = allOrderItemIds();
    reshape();
}

void EditedDocument::toggleOfferPosition(const QString& itemId, bool isTicked)
{
    QStringList chosen = allOrderItemIds();
    chosen.removeIf([&](const QString& id) { return !isInOffer(id) || positionOf(itemId).contains(id); });
    if (isTicked)
        chosen << itemId;
    if (chosen.isEmpty()) {
        notices_.tell(u"В КП должна остаться хотя бы одна позиция."_s, TopToastType::warning);
        touch(); // the tick comes back
        return;
    }
    request_.options.scope = u"selected_items"_s;
    request_.itemIds = wholePositions(chosen);
    reshape();
}

QStringList EditedDocument::positionOf(const QString& itemId) const
{
    for (const QJsonObject& assembly : args_.assemblies) {
        QStringList modules;
        for (const QJsonObject& module : objectsOf(listOf(assembly, u"modules")))
            modules << moduleItemIdOf(module);
        if (modules.contains(itemId))
            return modules;
    }
    return {itemId};
}

// An assembled one goes as a whole, also with a window that has joined it since it was chosen.
QStringList EditedDocument::wholePositions(const QStringList& chosen) const
{
    QStringList ids = allOrderItemIds();
    ids.removeIf([&](const QString& id) {
        return std::ranges::none_of(positionOf(id), [&](const QString& one) { return chosen.contains(one); });
    });
    return ids;
}

// What others bring.

void EditedDocument::takePrintState(const PrintDialogState& state)
{
    const QString typed = options().footerText;
    const double discount = discountPercent();
    state_ = state;
    touch();
    request_.options = reconcileCustomerDiscount(state.options, state);
    const bool isLowered = discountPercent() < discount;
    if (isLowered)
        notices_.tell(u"Персональная скидка снижена с %1% до %2%. "_s.arg(
                          formatDiscountPercent(discount), formatDiscountPercent(discountPercent()))
                + customerDiscountHint(options(), state_),
            TopToastType::warning);
    if (typed.trimmed() == state.options.footerText.trimmed())
        request_.options.footerText = typed; // with the line break that the member has just made
    if (isLowered && args_.mayPrice) // in the next offer that the order's page issues, too
        change();
    else if (!hasUnkeptEdits())
        kept_ = request_;
    const double typedPercent = parseNumericText(QStringView(discountText_)).value_or(0);
    if (!options().hasCustomerDiscount || typedPercent != options().customerDiscountPercent)
        showDiscountPercent(); // else "2," stays, which is about to become "2,5"
}

void EditedDocument::dropForeignPrintState()
{
    if (state_ && state_->options.documentType != options().documentType)
        state_.reset();
}

PrintRequest EditedDocument::offerToKeep() const
{
    PrintRequest offer = request_;
    if (!args_.mayPrice) {
        const PrintOptions ofOrder = offerOfOrder().options;
        offer.options.hasCustomerDiscount = ofOrder.hasCustomerDiscount;
        offer.options.customerDiscountPercent = ofOrder.customerDiscountPercent;
    }
    return offer;
}

void EditedDocument::noteKept(const PrintRequest& offer, int edits)
{
    kept_ = offer;
    keptEdits_ = edits;
}

void EditedDocument::noteIssued(const QString& version)
{
    args_.hasActiveOffer = args_.hasIssuedOfferWithLines = true;
    args_.offerVersion = version;
    args_.lineStates.clear();
    for (const QString& id : allOrderItemIds())
        if (!isInOffer(id))
            args_.lineStates.insert(id, u"new"_s);
    issuedDiscount_ = discountPercent();
}

PrintRequest EditedDocument::offerOfOrder() const
{
    PrintRequest kept = keptOffer(args_.savedOptions, allOrderItemIds());
    kept.itemIds = wholePositions(kept.itemIds);
    return kept;
}

QStringList EditedDocument::takeOrder(const QJsonObject& order, const QList<PrintRequest>& attempts)
{
    args_.take(order);
    const bool wasKept = !hasUnkeptEdits();
    PrintRequest mine = request_;
    mine.itemIds = wholePositions(mine.itemIds); // of those that there still are
    if (mine.itemIds.isEmpty())
        mine.options.scope = u"order"_s;
    const PrintRequest now = offerOfOrder();
    const MergedOffer merged =
        mergedOffer({.shown = kept_, .mine = mine, .now = now, .attempts = attempts, .items = args_.items});
    kept_ = now;
    if (merged.offer != request_) {
        request_ = merged.offer;
        reshape();
        showDiscountPercent();
    }
    if (wasKept)
        keptEdits_ = edits_;
    return merged.replaced;
}
