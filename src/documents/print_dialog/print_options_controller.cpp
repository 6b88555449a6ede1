#include "documents/print_dialog/print_options_controller.h"

#include "core/answer.h"
#include "core/pause.h"
#include "documents/print_dialog/kept_offer.h"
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

static const QString changedOrder =
    u"заказ уже изменён в другом окне или другим сотрудником. Проверьте состав КП и повторите."_s;

PrintOptionsDialogController::PrintOptionsDialogController(
    ApiClient& api, Notices& notices, DocumentOutlet& outlet, PrintOptionsDialogArgs args)
    : api_(api), notices_(notices), args_(std::move(args)), actions_(outlet, notices)
{
    takePositions();
    request_.options = presetPrintOptionsFor(documentChoicesForFamily(args_.family).first());
    if (args_.family == DocumentFamily::financial)
        shown_ = request_ = offerOfOrder();
    offeredDiscount_ = personalDiscountOf(options());
    showDiscountPercent();
    saveTimer_.setSingleShot(true);
    connect(&saveTimer_, &QTimer::timeout, this, [this] { startSave(); });
    connect(&actions_, &State::changed, this, &PrintOptionsDialogController::touch);
    loadPrintDialogState();
}

// Edits.

void PrintOptionsDialogController::change(PrintRequest request, Concerns concerns)
{
    request_ = std::move(request);
    ++edits_;
    if (syncsOfferOptions() && colleaguesText_.isEmpty())
        saveTimer_.start(saveDelay);
    if (concerns == Concerns::documentAndOffer && (!asking_ || asking_->isReady()))
        asking_ = keepStateCurrent(true);
    touch();
}

void PrintOptionsDialogController::changeDocumentType(DocumentType type)
{
    if (type == options().documentType)
        return;
    change({presetPrintOptionsFor(type, options().scope), request_.itemIds});
    showDiscountPercent();
}

void PrintOptionsDialogController::setSectionOption(bool PrintOptions::*part, bool isOn)
{
    PrintRequest request = request_;
    request.options.*part = isOn;
    request.options.presetId = u"custom"_s;
    if (!request.options.showTotalPrice) { // it is printed below the total
        request.options.hasCustomerDiscount = false;
        request.options.customerDiscountPercent = 0;
    }
    change(request);
    showDiscountPercent();
}

void PrintOptionsDialogController::showPrices(bool isOn)
{
    request_.options.showPositionPrices = isOn;
    setSectionOption(&PrintOptions::showTotalPrice, isOn);
}

void PrintOptionsDialogController::setAssemblySketchMode(const QString& mode)
{
    PrintRequest request = request_;
    request.options.assemblySketchMode = mode;
    request.options.presetId = u"custom"_s;
    change(request);
}

void PrintOptionsDialogController::setFooterText(const QString& text)
{
    PrintRequest request = request_;
    request.options.footerText = text;
    change(request, Concerns::offerOnly);
}

void PrintOptionsDialogController::setDiscount(bool isOn, double percent)
{
    if (!args_.mayPrice)
        return;
    PrintRequest request = request_;
    request.options.presetId = u"custom"_s;
    request.options.hasCustomerDiscount = isOn && customerDiscountAvailable(options(), state_);
    request.options.customerDiscountPercent =
        request.options.hasCustomerDiscount ? clampCustomerDiscount(percent, state_) : 0;
    change(request, Concerns::offerOnly);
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
    setDiscount(options().hasCustomerDiscount, isReadable ? typed : shown_.options.customerDiscountPercent);
    if (typed > clampCustomerDiscount(typed, state_))
        showDiscountPercent();
}

void PrintOptionsDialogController::submitDiscountPercent()
{
    typeDiscountPercent(discountText_);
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

bool PrintOptionsDialogController::showsOfferPositionSelection() const
{
    return isOffer() && allItemIds_.size() > 1;
}

bool PrintOptionsDialogController::isInOffer(const QString& itemId) const
{
    return options().scope != "selected_items"_L1 || request_.itemIds.contains(itemId);
}

bool PrintOptionsDialogController::offerSelectionValid() const
{
    return !showsOfferPositionSelection() || options().scope != "selected_items"_L1 || !request_.itemIds.isEmpty();
}

void PrintOptionsDialogController::changePrintScope(const QString& scope)
{
    if (isBusy() || scope == options().scope)
        return;
    PrintRequest request = request_;
    request.options.scope = scope;
    if (scope == "selected_items"_L1 && request.itemIds.isEmpty())
        request.itemIds = allItemIds_;
    change(request);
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
    QStringList ids = allItemIds_;
    ids.removeIf([&](const QString& id) {
        return std::ranges::none_of(positionOf(id), [&](const QString& one) { return chosen.contains(one); });
    });
    return ids;
}

PrintRequest PrintOptionsDialogController::offerOfOrder() const
{
    PrintRequest kept = keptOffer(args_.savedOptions, allItemIds_);
    kept.itemIds = wholePositions(kept.itemIds);
    return kept;
}

void PrintOptionsDialogController::toggleOfferPosition(const QString& itemId, bool isTicked)
{
    if (isBusy() || itemId.isEmpty())
        return;
    QStringList chosen = options().scope == "selected_items"_L1 ? request_.itemIds : allItemIds_;
    chosen.removeIf([position = positionOf(itemId)](const QString& id) { return position.contains(id); });
    if (isTicked)
        chosen << itemId;
    if (chosen.isEmpty()) {
        notices_.tell(u"В КП должна остаться хотя бы одна позиция."_s, TopToastType::warning);
        touch(); // the tick comes back
        return;
    }
    PrintRequest request{options(), wholePositions(chosen)};
    request.options.scope = u"selected_items"_s;
    change(request);
}

// What the server says.

Task<> PrintOptionsDialogController::loadPrintDialogState()
{
    if (!asking_ || asking_->isReady())
        asking_ = keepStateCurrent(false);
    const Task<> asking = *asking_;
    co_await asking;
}

Task<> PrintOptionsDialogController::keepStateCurrent(bool isPausing)
{
    for (;;) {
        const int edits = edits_;
        if (isPausing)
            co_await pause(stateDelay);
        if (edits == edits_)
            co_await askForState(edits);
        if (edits == edits_)
            co_return;
        isPausing = true;
    }
}

Task<> PrintOptionsDialogController::askForState(int edits)
{
    loadError_.clear();
    isLoading_ = !state_;
    touch();
    const BusyGuard loading(this, [this] {
        isLoading_ = false;
        touch();
    });
    if (options().documentType == DocumentType::assemblySpecification) {
        state_ = PrintDialogState{.options = options(), .canExportPdf = true};
        co_return;
    }
    QString failure;
    try {
        const QJsonObject answer = co_await fetchPrintDialogState(api_, args_.orderId, requestBody());
        if (edits == edits_)
            adoptState(parsePrintDialogState(answer));
    } catch (const ApiException& refusal) {
        failure = refusal.message;
    } catch (const std::exception& error) {
        failure = u"Не удалось получить состояние печати: "_s + failureText(error);
    }
    if (edits != edits_)
        co_return;
    loadError_ = failure;
    if (!failure.isEmpty() && state_ && state_->options.documentType != options().documentType)
        state_.reset(); // it says nothing about this document, and nobody would learn why nothing can be printed
}

void PrintOptionsDialogController::adoptState(const PrintDialogState& state)
{
    const QString typed = options().footerText;
    const double discount = personalDiscountOf(options());
    const bool isAsShown = !isSaveDue();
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
        change(request_, Concerns::offerOnly);
    else if (isAsShown)
        shown_ = request_;
    const double typedPercent = parseNumericText(QStringView(discountText_)).value_or(0);
    if (!options().hasCustomerDiscount || typedPercent != options().customerDiscountPercent)
        showDiscountPercent(); // else "2," stays, which is about to become "2,5"
}

// The options of an offer are kept with the order.

bool PrintOptionsDialogController::syncsOfferOptions() const
{
    return !args_.isReadOnly && isOffer();
}

QStringList PrintOptionsDialogController::itemIdsForRequest() const
{
    return options().scope == "selected_items"_L1 ? request_.itemIds : QStringList();
}

QJsonObject PrintOptionsDialogController::requestBody() const
{
    return printRequestBody({options(), itemIdsForRequest()}, args_.orderId);
}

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
    while (isSaveDue()) {
        const int edits = edits_;
        const PrintRequest offer = request_;
        bool isOld = false;
        attempts_ << offer;
        try {
            co_await putFinancialPrintOptions(api_, args_.orderId, requestBody(), revision());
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
            if (!colleaguesText_.isEmpty())
                co_return false; // the member has to see it first
            continue;
        }
        outcome_.mustReadOrder = true;
        savedEdits_ = edits;
        shown_ = offer;
        attempts_.clear();
    }
    co_return true;
}

Task<> PrintOptionsDialogController::flushFinancialPrintOptions()
{
    saveTimer_.stop();
    if (!colleaguesText_.isEmpty()) { // he has read it and goes on
        colleaguesText_.clear();
        touch();
    }
    if (!co_await within(savePatience, startSave()))
        outcome_.mustReadOrder = true; // perhaps it is kept
}

// Documents.

bool PrintOptionsDialogController::canRunActions() const
{
    return !isBusy() && offerSelectionValid()
        && canRunDocumentAction(options().documentType, args_.hasIssuedOfferWithLines, state_);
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
    outcome_.mustReadOrder |= syncsOfferOptions();
    if (options().documentType == DocumentType::assemblySpecification)
        co_return co_await exportAssemblySpecificationPdf(api_, args_.orderId, printOptionsJson(options()));
    co_return co_await exportProductionSpecificationPdf(api_, args_.orderId, requestBody());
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
    return states.contains("new"_L1) ? options().scope != "selected_items"_L1
                                     : states.contains("changed"_L1) || states.contains("removed"_L1);
}

QString PrintOptionsDialogController::doneText(DocumentAction action) const
{
    const DocumentType type = options().documentType;
    const bool lacksSketch =
        options().showDrawing && !isGlassOrderType(type) && type != DocumentType::commercialProposal;
    QString note = lacksSketch ? u" Эскиз изделия пока не входит в PDF V1."_s : QString();
    if (printsFormerOrder())
        note += u" Заказ изменён после выдачи КП. Изменения войдут в документ с новой редакцией КП."_s;
    if (const double discount = personalDiscountOf(options()); isOffer() && discount != offeredDiscount_)
        note += u" Персональная скидка в нём: %1%. В заказ она войдёт с новой редакцией КП."_s.arg(
            formatDiscountPercent(discount));
    if (action == DocumentAction::save)
        return documentTitle(type) + u" сохранён."_s + note;
    return (action == DocumentAction::print ? u"Документ отправлен в печать."_s : u"Предпросмотр открыт."_s) + note;
}

bool PrintOptionsDialogController::canIssueOffer() const
{
    return isOffer() && !args_.isReadOnly && args_.mayPrice && state_ && state_->canExportPdf && !isBusy()
        && offerSelectionValid();
}

Task<> PrintOptionsDialogController::issueOfferFromPrintDialog(OfferTermsMode terms)
{
    if (!canIssueOffer())
        co_return;
    isIssuing_ = true;
    touch();
    const BusyGuard issuing(this, [this] {
        isIssuing_ = false;
        touch();
    });
    co_await flushFinancialPrintOptions();
    QString problem;
    bool isOutdated = false;
    if (std::exchange(hasUnseenOrder_, false)) {
        problem = changedOrder;
    } else {
        try {
            const QJsonObject answer = co_await issueOfferOnce(api_, issuing_, offerWith(terms));
            args_.hasActiveOffer = args_.hasIssuedOfferWithLines = true;
            args_.lineStates.clear();
            for (const QString& id : std::as_const(allItemIds_))
                if (!isInOffer(id))
                    args_.lineStates.insert(id, u"new"_s);
            args_.offerVersion = textOf(answer, u"version");
            offeredDiscount_ = personalDiscountOf(options());
            notices_.tell(u"КП v"_s + textOr(answer.value("version"_L1), u"—"_s) + u" выдано"_s
                    + offerTermsModeSuffix(textOf(answer, u"pricing_terms_mode")) + u'.',
                TopToastType::success);
        } catch (const std::exception& failure) {
            problem = isOrderRevisionConflict(failure) ? changedOrder : failureText(failure);
            isOutdated = isOrderRevisionConflict(failure) || mayHaveArrived(failure);
        }
        outcome_.offerIssued |= problem.isEmpty() || isOutdated; // or perhaps: the page looks
    }
    if (isOutdated)
        co_await readOrderAgain();
    if (!problem.isEmpty())
        notices_.tell(u"Не удалось выдать КП: "_s + problem, TopToastType::error);
    co_await loadPrintDialogState(); // the issued offer has limits of its own
}

OfferToIssue PrintOptionsDialogController::offerWith(OfferTermsMode terms) const
{
    return {.orderId = args_.orderId,
        .issue = {.termsMode = terms,
            .footerText = options().footerText,
            .itemIds = itemIdsForRequest(),
            .hasSelectedItemsOnly = options().scope == "selected_items"_L1,
            .printOptions = printOptionsJson(options())},
        .versionBefore = args_.offerVersion,
        .revision = revision()};
}

// A colleague has changed the order, or an answer was lost: the member goes on with what there is now.
Task<bool> PrintOptionsDialogController::readOrderAgain()
{
    try {
        args_.take(co_await fetchOrderFull(api_, args_.orderId));
    } catch (const std::exception&) {
        co_return false;
    }
    outcome_.mustReadOrder = true; // the page shows the old one, too
    takePositions();
    takeColleaguesOffer();
    touch();
    co_return true;
}

void PrintOptionsDialogController::takePositions()
{
    allItemIds_.clear();
    for (const QJsonObject& item : std::as_const(args_.items))
        if (const QString id = trimmedTextOf(item, u"id"); !id.isEmpty())
            allItemIds_ << id;
    PrintRequest request = request_;
    request.itemIds.removeIf([this](const QString& id) { return !allItemIds_.contains(id); });
    if (request.itemIds == request_.itemIds)
        return;
    if (request.itemIds.isEmpty())
        request.options.scope = u"order"_s;
    change(request);
}

// What only a colleague has changed comes into the offer; what the member has changed stays.
void PrintOptionsDialogController::takeColleaguesOffer()
{
    if (args_.family != DocumentFamily::financial || !isOffer())
        return;
    const PrintRequest now = offerOfOrder();
    const MergedOffer merged =
        mergedOffer({.shown = shown_, .mine = request_, .now = now, .attempts = attempts_, .items = args_.items});
    shown_ = now;
    colleaguesText_ = merged.replaced.join(u'\n');
    if (merged.offer == request_)
        return;
    const bool wasDue = isSaveDue();
    change(merged.offer);
    showDiscountPercent();
    if (!wasDue)
        savedEdits_ = edits_;
}

Task<DocumentDialogOutcome> PrintOptionsDialogController::closePrintOptionsDialog()
{
    outcome_.offerIssued |= isIssuing_; // or perhaps: the member waits no longer for the answer
    co_await flushFinancialPrintOptions();
    outcome_.mustReadOrder |= outcome_.offerIssued;
    co_return outcome_;
}
