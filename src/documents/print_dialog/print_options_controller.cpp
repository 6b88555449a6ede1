#include "documents/print_dialog/print_options_controller.h"

#include "core/pause.h"
#include "documents/print_dialog/print_requests.h"

using namespace Qt::StringLiterals;

PrintOptionsDialogController::PrintOptionsDialogController(
    ApiClient& api, Notices& notices, DocumentOutlet& outlet, EditedDocument& document)
    : api_(api), document_(document), offer_(api, notices, document), actions_(outlet, notices)
{
    for (const State* part : std::initializer_list<const State*>{&document, &offer_, &actions_})
        connect(part, &State::changed, this, &PrintOptionsDialogController::touch);
    connect(&document, &EditedDocument::reshaped, this, [this] { ask(true); });
    loadPrintDialogState();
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
        edits = document_.edits();
        if (std::exchange(isPausing, true))
            co_await pause(stateDelay);
        if (edits == document_.edits())
            co_await askForState(edits);
    } while (edits != document_.edits());
}

Task<> PrintOptionsDialogController::askForState(int edits)
{
    loadError_.clear();
    touch();
    const PrintRequest asked = document_.request();
    const QString orderId = document_.args().orderId;
    if (asked.options.documentType == DocumentType::assemblySpecification)
        co_return document_.takePrintState({.options = asked.options, .canExportPdf = true});
    QString failure;
    try {
        const QJsonObject answer = co_await fetchPrintDialogState(api_, orderId, printRequestBody(asked, orderId));
        if (edits == document_.edits())
            document_.takePrintState(parsePrintDialogState(answer));
    } catch (const ApiException& refusal) {
        failure = refusal.message;
    } catch (const std::exception& error) {
        failure = u"Не удалось получить состояние печати: "_s + failureText(error);
    }
    if (failure.isEmpty() || edits != document_.edits())
        co_return;
    loadError_ = failure;
    document_.dropForeignPrintState();
    touch();
}

// Documents.

bool PrintOptionsDialogController::canRunActions() const
{
    return !isBusy()
        && canRunDocumentAction(
            document_.options().documentType, document_.args().hasIssuedOfferWithLines, document_.printState());
}

Task<> PrintOptionsDialogController::runDocumentAction(DocumentAction action)
{
    if (canRunActions())
        co_await actions_.run(
            action, [this] { return fetchDocument(); }, doneText(action));
}

Task<DownloadedFile> PrintOptionsDialogController::fetchDocument()
{
    co_await offer_.saveNow();
    hasPrintedOffer_ |= document_.isKeptWithOrder();
    const PrintRequest& request = document_.request();
    const QString orderId = document_.args().orderId;
    if (request.options.documentType == DocumentType::assemblySpecification)
        co_return co_await exportAssemblySpecificationPdf(api_, orderId, printOptionsJson(request.options));
    co_return co_await exportProductionSpecificationPdf(api_, orderId, printRequestBody(request, orderId));
}

// Once it is issued an offer is printed as it was. Only chosen positions that it lacks come from the order.
bool PrintOptionsDialogController::printsFormerOrder() const
{
    const PrintOptionsDialogArgs& order = document_.args();
    if (!document_.isOffer() || !order.hasIssuedOfferWithLines)
        return false;
    QStringList states;
    for (auto line = order.lineStates.begin(); line != order.lineStates.end(); ++line)
        if (document_.isInOffer(line.key()))
            states << *line;
    return states.contains("new"_L1) ? document_.request().isWholeOrder()
                                     : states.contains("changed"_L1) || states.contains("removed"_L1);
}

QString PrintOptionsDialogController::doneText(DocumentAction action) const
{
    const DocumentType type = document_.options().documentType;
    const bool lacksSketch = document_.options().showDrawing && !isGlassOrderType(type) && !document_.isOffer();
    QString note = lacksSketch ? u" Эскиз изделия пока не входит в PDF V1."_s : QString();
    if (printsFormerOrder())
        note += u" Заказ или его цены изменились после выдачи КП. Изменения войдут в документ с новой редакцией КП."_s;
    if (document_.hasUnissuedDiscount())
        note += u" Персональная скидка в нём: %1%. В заказ она войдёт с новой редакцией КП."_s.arg(
            formatDiscountPercent(document_.discountPercent()));
    if (action == DocumentAction::save)
        return documentTitle(type) + u" сохранён."_s + note;
    return (action == DocumentAction::print ? u"Документ отправлен в печать."_s : u"Предпросмотр открыт."_s) + note;
}

bool PrintOptionsDialogController::canIssueOffer() const
{
    const KnownPrintState& state = document_.printState();
    return document_.isKeptWithOrder() && document_.args().mayPrice && state && state->canExportPdf && !isBusy();
}

Task<> PrintOptionsDialogController::issueOfferFromPrintDialog(OfferTermsMode terms)
{
    if (!canIssueOffer())
        co_return;
    const BusyGuard issuing = marked(isIssuing_);
    co_await offer_.issueOffer(terms);
    co_await loadPrintDialogState(); // the issued offer has limits of its own
}

Task<DocumentDialogOutcome> PrintOptionsDialogController::closePrintOptionsDialog()
{
    co_await offer_.saveNow();
    const bool offerIssued = offer_.hasIssued() || isIssuing_; // perhaps: the member waits no longer for the answer
    co_return {
        .mustReadOrder = offerIssued || hasPrintedOffer_ || offer_.hasChangedOrder(), .offerIssued = offerIssued};
}
