#include "documents/print_dialog/print_options_controller.h"

#include "core/answer.h"
#include "core/pause.h"
#include "documents/print_dialog/print_requests.h"
#include "order_data/commercial_state.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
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
    offerVersion = offerStateOf(order).version;
    revision = readRevision(order);
}

static double personalDiscountOf(const PrintOptions& options)
{
    return options.hasCustomerDiscount ? options.customerDiscountPercent : 0;
}

PrintOptionsDialogController::PrintOptionsDialogController(
    ApiClient& api, Notices& notices, DocumentOutlet& outlet, PrintOptionsDialogArgs args)
    : api_(api), notices_(notices), args_(std::move(args)), actions_(outlet, notices)
{
    request_.options = presetPrintOptionsFor(documentChoicesForFamily(args_.family).first());
    if (args_.family == DocumentFamily::financial)
        kept_ = request_ = offerOfOrder();
    issuedDiscount_ = personalDiscountOf(options());
    showDiscountPercent();
    saveTimer_.setSingleShot(true);
    connect(&saveTimer_, &QTimer::timeout, this, [this] { startSave(); });
    connect(&actions_, &State::changed, this, &PrintOptionsDialogController::touch);
    loadPrintDialogState();
}

// Edits.

void PrintOptionsDialogController::change()
{
    ++edits_;
    saveTimer_.start(saveDelay);
    touch();
}

void PrintOptionsDialogController::reshape()
{
    change();
    ask(true);
}

void PrintOptionsDialogController::changeDocumentType(DocumentType type)
{
    if (type == options().documentType)
        return;
    request_.options = presetPrintOptionsFor(type, options().scope);
    reshape();
    showDiscountPercent();
}

void PrintOptionsDialogController::leavePreset()
{
    request_.options.presetId = u"custom"_s;
    request_.options = reconcileCustomerDiscount(options(), state_.value_or(PrintDialogState()));
}

void PrintOptionsDialogController::setSectionOption(bool PrintOptions::*part, bool isOn)
{
    request_.options.*part = isOn;
    if (isGlassOrderType(options().documentType)) // one switch for all its prices
        request_.options.showPositionPrices = isOn;
    leavePreset();
    reshape();
    showDiscountPercent();
}

void PrintOptionsDialogController::setAssemblySketchMode(const QString& mode)
{
    request_.options.assemblySketchMode = mode;
    leavePreset();
    reshape();
}

void PrintOptionsDialogController::setFooterText(const QString& text)
{
    request_.options.footerText = text;
    change();
}

void PrintOptionsDialogController::setDiscount(bool isOn, double percent)
{
    if (!args_.mayPrice)
        return;
    request_.options.hasCustomerDiscount = isOn;
    request_.options.customerDiscountPercent = percent;
    leavePreset();
    change();
}

void PrintOptionsDialogController::setCustomerDiscount(bool isOn)
{
    setDiscount(isOn, options().customerDiscountPercent);
    showDiscountPercent(); // not the one from before it was switched off
}

void PrintOptionsDialogController::typeDiscountPercent(const QString& text)
{
    const double typed = parseNumericText(QStringView(text)).value_or(0);
    discountText_ = text;
    const bool isReadable = discountProblem().isEmpty(); // else the order keeps the one that it has
    setDiscount(options().hasCustomerDiscount, isReadable ? typed : kept_.options.customerDiscountPercent);
    if (typed > clampCustomerDiscount(typed, state_))
        showDiscountPercent();
}

QString PrintOptionsDialogController::discountProblem() const
{
    if (!options().hasCustomerDiscount || discountText_.trimmed().isEmpty())
        return {};
    const std::optional<double> typed = parseNumericText(QStringView(discountText_));
    return !typed ? u"Укажите число"_s : *typed < 0 ? u"Укажите число от 0"_s : QString();
}

void PrintOptionsDialogController::showDiscountPercent()
{
    if (discountProblem().isEmpty()) // else the member has yet to mend what he typed
        discountText_ = formatDiscountPercent(clampCustomerDiscount(options().customerDiscountPercent, state_));
    touch();
}

// The positions of an offer.

void PrintOptionsDialogController::changePrintScope(const QString& scope)
{
    if (isBusy() || scope == options().scope)
        return;
    request_.options.scope = scope;
    if (request_.itemIds.isEmpty())
        request_.itemIds = allOrderItemIds();
    reshape();
}

QStringList PrintOptionsDialogController::positionOf(const QString& itemId) const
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
QStringList PrintOptionsDialogController::wholePositions(const QStringList& chosen) const
{
    QStringList ids = allOrderItemIds();
    ids.removeIf([&](const QString& id) {
        return std::ranges::none_of(positionOf(id), [&](const QString& one) { return chosen.contains(one); });
    });
    return ids;
}

PrintRequest PrintOptionsDialogController::offerOfOrder() const
{
    PrintRequest kept = keptOffer(args_.savedOptions, allOrderItemIds());
    kept.itemIds = wholePositions(kept.itemIds);
    return kept;
}

void PrintOptionsDialogController::toggleOfferPosition(const QString& itemId, bool isTicked)
{
    if (isBusy())
        return;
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

// What the server says.

Task<> PrintOptionsDialogController::ask(bool isPausing)
{
    if (!asking_ || asking_->isReady())
        asking_ = keepStateCurrent(isPausing);
    return *asking_;
}

Task<> PrintOptionsDialogController::keepStateCurrent(bool isPausing)
{
    int edits;
    do {
        edits = edits_;
        if (std::exchange(isPausing, true))
            co_await pause(stateDelay);
        if (edits == edits_)
            co_await askForState(edits);
    } while (edits != edits_);
}

Task<> PrintOptionsDialogController::askForState(int edits)
{
    loadError_.clear();
    touch();
    const PrintRequest asked = request_;
    if (asked.options.documentType == DocumentType::assemblySpecification)
        co_return adoptState({.options = asked.options, .canExportPdf = true});
    QString failure;
    try {
        const QJsonObject answer =
            co_await fetchPrintDialogState(api_, args_.orderId, printRequestBody(asked, args_.orderId));
        if (edits == edits_)
            adoptState(parsePrintDialogState(answer));
    } catch (const ApiException& refusal) {
        failure = refusal.message;
    } catch (const std::exception& error) {
        failure = u"Не удалось получить состояние печати: "_s + failureText(error);
    }
    if (failure.isEmpty() || edits != edits_)
        co_return;
    loadError_ = failure;
    if (state_ && state_->options.documentType != options().documentType)
        state_.reset(); // it says nothing about this document, and nobody would learn why nothing can be printed
    touch();
}

void PrintOptionsDialogController::adoptState(const PrintDialogState& state)
{
    const QString typed = options().footerText;
    const double discount = personalDiscountOf(options());
    state_ = state;
    request_.options = reconcileCustomerDiscount(state.options, state);
    const bool isLowered = personalDiscountOf(options()) < discount;
    if (isLowered)
        notices_.tell(u"Персональная скидка снижена с %1% до %2%. "_s.arg(
                          formatDiscountPercent(discount), formatDiscountPercent(personalDiscountOf(options())))
                + customerDiscountHint(options(), state_),
            TopToastType::warning);
    if (typed.trimmed() == state.options.footerText.trimmed())
        request_.options.footerText = typed; // with the line break that the member has just made
    if (isLowered && args_.mayPrice) // in the next offer that the order's page issues, too
        change();
    else if (keptEdits_ == edits_)
        kept_ = request_;
    const double typedPercent = parseNumericText(QStringView(discountText_)).value_or(0);
    if (!options().hasCustomerDiscount || typedPercent != options().customerDiscountPercent)
        showDiscountPercent(); // else "2," stays, which is about to become "2,5"
}

// The options of an offer are kept with the order.

std::optional<int> PrintOptionsDialogController::revision() const
{
    return api_.revisions().afterOwnWrites(args_.orderId, args_.revision);
}

Task<bool> PrintOptionsDialogController::startSave()
{
    if (!saving_ || saving_->isReady())
        saving_ = syncFinancialPrintOptions();
    return *saving_;
}

// Nobody is told when it fails: the next edit, and closing, try again, and whatever is printed carries its own options.
Task<bool> PrintOptionsDialogController::syncFinancialPrintOptions()
{
    bool wasOld = false;
    while (isKeptWithOrder() && keptEdits_ != edits_ && colleaguesText_.isEmpty()) {
        const int edits = edits_;
        const PrintRequest offer = request_;
        bool isOld = false;
        attempts_ << offer;
        try {
            co_await putFinancialPrintOptions(api_, args_.orderId, printRequestBody(offer, args_.orderId), revision());
        } catch (const std::exception& failure) {
            if (!isOrderRevisionConflict(failure) || std::exchange(wasOld, true))
                co_return false;
            isOld = true;
        }
        if (isOld) {
            const QString offerBefore = args_.offerVersion;
            const int revisionBefore = revision().value_or(0);
            if (!co_await readOrderAgain())
                co_return false;
            // Nobody else is blamed for the offer whose answer was lost.
            const bool hasOwnOfferOnly =
                issuing_->find && args_.offerVersion != offerBefore && args_.revision == revisionBefore + 1;
            hasUnseenOrder_ |= !hasOwnOfferOnly;
            continue;
        }
        outcome_.mustReadOrder = true;
        kept_ = offer;
        keptEdits_ = edits;
        attempts_.clear();
    }
    co_return true;
}

Task<> PrintOptionsDialogController::flushFinancialPrintOptions()
{
    saveTimer_.stop();
    colleaguesText_.clear(); // he has read it and goes on
    touch();
    if (!co_await within(savePatience, startSave()))
        outcome_.mustReadOrder = true; // perhaps it is kept
}

// Documents.

bool PrintOptionsDialogController::canRunActions() const
{
    return !isBusy() && canRunDocumentAction(options().documentType, args_.hasIssuedOfferWithLines, state_);
}

Task<> PrintOptionsDialogController::runDocumentAction(DocumentAction action)
{
    if (canRunActions())
        co_await actions_.run(
            action, [this] { return fetchDocument(); }, doneText(action));
}

Task<DownloadedFile> PrintOptionsDialogController::fetchDocument()
{
    co_await flushFinancialPrintOptions();
    outcome_.mustReadOrder |= isKeptWithOrder();
    if (options().documentType == DocumentType::assemblySpecification)
        co_return co_await exportAssemblySpecificationPdf(api_, args_.orderId, printOptionsJson(options()));
    co_return co_await exportProductionSpecificationPdf(api_, args_.orderId, printRequestBody(request_, args_.orderId));
}

// Once it is issued an offer is printed as it was. Only chosen positions that it lacks come from the order.
bool PrintOptionsDialogController::printsFormerOrder() const
{
    if (!isOffer() || !args_.hasIssuedOfferWithLines)
        return false;
    QStringList states;
    for (auto line = args_.lineStates.begin(); line != args_.lineStates.end(); ++line)
        if (isInOffer(line.key()))
            states << *line;
    return states.contains("new"_L1) ? request_.isWholeOrder()
                                     : states.contains("changed"_L1) || states.contains("removed"_L1);
}

QString PrintOptionsDialogController::doneText(DocumentAction action) const
{
    const DocumentType type = options().documentType;
    const bool lacksSketch = options().showDrawing && !isGlassOrderType(type) && !isOffer();
    QString note = lacksSketch ? u" Эскиз изделия пока не входит в PDF V1."_s : QString();
    if (printsFormerOrder())
        note += u" Заказ изменён после выдачи КП. Изменения войдут в документ с новой редакцией КП."_s;
    if (isOffer() && personalDiscountOf(options()) != issuedDiscount_)
        note += u" Персональная скидка в нём: %1%. В заказ она войдёт с новой редакцией КП."_s.arg(
            formatDiscountPercent(personalDiscountOf(options())));
    if (action == DocumentAction::save)
        return documentTitle(type) + u" сохранён."_s + note;
    return (action == DocumentAction::print ? u"Документ отправлен в печать."_s : u"Предпросмотр открыт."_s) + note;
}

bool PrintOptionsDialogController::canIssueOffer() const
{
    return isKeptWithOrder() && args_.mayPrice && state_ && state_->canExportPdf && !isBusy();
}

Task<> PrintOptionsDialogController::issueOfferFromPrintDialog(OfferTermsMode terms)
{
    if (!canIssueOffer())
        co_return;
    const BusyGuard issuing = marked(isIssuing_);
    co_await issueOffer(terms);
    co_await loadPrintDialogState(); // the issued offer has limits of its own
}

Task<> PrintOptionsDialogController::issueOffer(OfferTermsMode terms)
{
    co_await flushFinancialPrintOptions();
    QString problem = u"заказ уже изменён в другом окне или другим сотрудником. Проверьте состав КП и повторите."_s;
    if (!std::exchange(hasUnseenOrder_, false)) {
        bool isOutdated = true;
        try {
            const QJsonObject answer = co_await issueOfferOnce(api_, issuing_, offerWith(terms));
            outcome_.offerIssued = true;
            noteIssued(textOf(answer, u"version"));
            co_return notices_.tell(u"КП v"_s + textOr(answer.value("version"_L1), u"—"_s) + u" выдано"_s
                    + offerTermsModeSuffix(textOf(answer, u"pricing_terms_mode")) + u'.',
                TopToastType::success);
        } catch (const std::exception& failure) {
            if (!isOrderRevisionConflict(failure)) {
                problem = failureText(failure);
                isOutdated = mayHaveArrived(failure);
            }
        }
        if (isOutdated) {
            outcome_.offerIssued = true; // perhaps: the page looks
            co_await readOrderAgain();
        }
    }
    notices_.tell(u"Не удалось выдать КП: "_s + problem, TopToastType::error);
}

void PrintOptionsDialogController::noteIssued(const QString& version)
{
    args_.hasActiveOffer = args_.hasIssuedOfferWithLines = true;
    args_.offerVersion = version;
    args_.lineStates.clear();
    for (const QString& id : allOrderItemIds())
        if (!isInOffer(id))
            args_.lineStates.insert(id, u"new"_s);
    issuedDiscount_ = personalDiscountOf(options());
}

OfferToIssue PrintOptionsDialogController::offerWith(OfferTermsMode terms) const
{
    return {.orderId = args_.orderId,
        .issue = {.termsMode = terms,
            .footerText = options().footerText,
            .itemIds = request_.namedItemIds(),
            .hasSelectedItemsOnly = !request_.isWholeOrder(),
            .printOptions = printOptionsJson(options())},
        .versionBefore = args_.offerVersion,
        .revision = revision()};
}

// A colleague has changed the order, or an answer was lost: the member goes on with what there is now.
Task<bool> PrintOptionsDialogController::readOrderAgain()
{
    QJsonObject order;
    try {
        order = co_await fetchOrderFull(api_, args_.orderId);
    } catch (const std::exception&) {
        co_return false;
    }
    outcome_.mustReadOrder = true; // the page shows the old one, too
    takeOrder(order);
    touch();
    co_return true;
}

// What only a colleague has changed comes into the offer; what the member has changed stays.
void PrintOptionsDialogController::takeOrder(const QJsonObject& order)
{
    args_.take(order);
    const bool wasKept = keptEdits_ == edits_;
    PrintRequest mine = request_;
    mine.itemIds = wholePositions(mine.itemIds); // of those that there still are
    if (mine.itemIds.isEmpty())
        mine.options.scope = u"order"_s;
    const PrintRequest now = offerOfOrder();
    const MergedOffer merged =
        mergedOffer({.shown = kept_, .mine = mine, .now = now, .attempts = attempts_, .items = args_.items});
    kept_ = now;
    colleaguesText_ = merged.replaced.join(u'\n');
    if (merged.offer != request_) {
        request_ = merged.offer;
        reshape();
        showDiscountPercent();
    }
    if (wasKept)
        keptEdits_ = edits_;
}

Task<DocumentDialogOutcome> PrintOptionsDialogController::closePrintOptionsDialog()
{
    outcome_.offerIssued |= isIssuing_; // or perhaps: the member waits no longer for the answer
    co_await flushFinancialPrintOptions();
    outcome_.mustReadOrder |= outcome_.offerIssued;
    co_return outcome_;
}
