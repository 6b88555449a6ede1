/*
 * Shows one offer tab: a header with its title, description and buttons, two notes for a stale or
 * failed document, and a stack of pages, waiting ring and empty panel. The view keeps little state
 * of its own: the tab, the assistant and the document actions all signal changes to refresh(),
 * which sets every widget anew from them. Buttons call back into the tab or the assistant, whose
 * changes come round again through refresh(). Saving and printing use the bytes already loaded.
 */
#include "assistant/offers/commercial_offer_pdf_view.h"

#include "assistant/assistant_controller.h"
#include "assistant/offers/offer_versions_sheet.h"
#include "core/busy.h"
#include "core/text.h"
#include "documents/files/pdf_view.h"
#include "documents/offer_versions/offer_version.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

#include <QPainter>
#include <QStackedLayout>

using namespace Qt::StringLiterals;

namespace {

// From this width on the texts and buttons stand side by side: at 620 they share a row, at 619 the
// buttons go below.
constexpr int wideHeader = 620;

QString descriptionOf(const AiCommercialArtifactTab& tab)
{
    const AiCommercialArtifact& offer = tab.artifact();
    // A preview is described by its order's state and revision, with 0 shown when it has none; an
    // issued offer by its version, status and date.
    if (tab.isPreview())
        return u"%1 • Не выдано • %2 • Ревизия заказа %3"_s.arg(offer.orderNumberDisplay,
            tab.isStale() ? u"прежнее состояние"_s : u"текущее состояние"_s,
            QString::number(offer.orderRevision.value_or(0)));
    return QStringList{offer.orderNumberDisplay, u"Версия %1"_s.arg(offer.offerVersion), offerStatusLabel(offer.status),
        u"Выдано "_s + formatDate(offer.issuedAt)}
        .join(u" • "_s);
}

// Puts a file that is already in memory into a task, the form in which deliver() hands it to
// DocumentOperations. Nothing is fetched here.
Task<DownloadedFile> readyFile(DownloadedFile file)
{
    co_return file;
}

} // namespace

CommercialOfferPdfView::CommercialOfferPdfView(AiAssistantController& assistant, AiCommercialArtifactTab& tab)
    : assistant_(assistant), tab_(&tab), outlet_(*this), notices_(*this), actions_(outlet_, notices_)
{
    setElementKey(this, u"ai-commercial-artifact-viewer"_s);
    auto* column = columnIn(this, 0);
    addHeader(column);
    stale_ = new NoteBox({.text = u"Текущее состояние заказа изменилось. Откройте новый предпросмотр."_s,
        .tone = NoteTone::attention,
        .buttonText = u"Открыть заново"_s});
    failed_ = new NoteBox({.tone = NoteTone::error, .buttonText = u"Повторить"_s});
    setElementKey(failed_->button(), u"ai-commercial-pdf-retry"_s);
    auto* notes = addColumn(column, 8);
    notes->setContentsMargins(10, 0, 10, 0);
    // Both notes lead to reload(), which decides by the kind of offer rather than by which button
    // was pressed.
    for (NoteBox* note : {stale_, failed_}) {
        notes->addWidget(note);
        connect(note, &NoteBox::pressed, this, &CommercialOfferPdfView::reload);
    }
    addPages(column);
    connect(&tab, &State::changed, this, &CommercialOfferPdfView::refresh);
    connect(&assistant, &State::changed, this, &CommercialOfferPdfView::refresh);
    connect(&actions_, &State::changed, this, &CommercialOfferPdfView::refresh);
    // The first filling. It needs every widget made above, so it must stay last.
    refresh();
}

void CommercialOfferPdfView::addHeader(QBoxLayout* column)
{
    header_ = withGap(new QBoxLayout(QBoxLayout::LeftToRight), 4, {10, 10, 10, 10});
    column->addLayout(header_);
    auto* texts = addColumn(header_, 2, 1);
    texts->addWidget(setElementKey(
        new ElidedLabel(tab_->title(), {.size = 16, .weight = Weight::bold}), u"ai-commercial-artifact-title"_s));
    description_ = new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 2});
    texts->addWidget(description_);

    auto* buttons = addRow(header_, 4);
    // Keeps the buttons at the right end of their row.
    buttons->addStretch();
    versions_ = new Button({.text = u"Версии"_s, .icon = u"history"_s, .kind = ButtonKind::text});
    save_ = new IconButton({.icon = u"download"_s, .hint = u"Скачать PDF"_s});
    print_ = new IconButton({.icon = u"print"_s, .hint = u"Печать"_s});
    buttons->addWidget(setElementKey(versions_, u"ai-commercial-version-picker"_s));
    buttons->addWidget(setElementKey(save_, u"ai-commercial-download"_s));
    buttons->addWidget(setElementKey(print_, u"ai-commercial-print"_s));
    connect(versions_, &Button::clicked, this, &CommercialOfferPdfView::openOfferVersions);
    connect(save_, &IconButton::clicked, this, &CommercialOfferPdfView::saveCommercialOfferTabPdf);
    connect(print_, &IconButton::clicked, this, &CommercialOfferPdfView::printCommercialOfferTabPdf);
}

void CommercialOfferPdfView::addPages(QBoxLayout* column)
{
    content_ = new QStackedLayout;
    column->addLayout(content_, 1);
    waiting_ = new QWidget;
    columnIn(waiting_)->addWidget(new BusyRing, 0, Qt::AlignCenter);
    missing_ = new StatePanel;
    content_->addWidget(waiting_);
    content_->addWidget(missing_);
}

void CommercialOfferPdfView::refresh()
{
    // The assistant and the actions can still signal after the tab is gone; the QPointer is null
    // then.
    if (!tab_)
        return;
    const bool isRunning = actions_.running().has_value();
    const bool hasPages = !tab_->pdf().isEmpty();
    description_->setText(descriptionOf(*tab_));
    versions_->setVisible(!tab_->isLoading());
    versions_->setEnabled(!isRunning);
    // The assistant names an opening only while the tab it was asked from is in front, so the
    // buttons are not busy for one begun elsewhere.
    const auto isOpening = [offer = assistant_.openingOffer()](
                               AiCommercialOpenMode mode) { return offer && offer->mode == mode; };
    // Busy through both waits: first for the list, then for the version chosen from it.
    versions_->setBusy(isListingVersions_ || isOpening(AiCommercialOpenMode::frozenVersion));
    for (NoteBox* note : {stale_, failed_})
        note->button()->setBusy(isOpening(AiCommercialOpenMode::currentPreview));
    // deliver() does not check for an empty PDF itself; this condition keeps its buttons off until
    // there are pages and while another action runs.
    save_->setEnabled(hasPages && !isRunning);
    print_->setEnabled(hasPages && !isRunning);

    stale_->setVisible(tab_->isStale());
    // A 409 or 422 leaves the tab with both an error text and the stale flag, and only stale_
    // appears. A 500 sets the text alone, so failed_ appears unless a newer revision makes the
    // preview stale anyway.
    failed_->setVisible(!tab_->errorText().isEmpty() && !tab_->isStale()); // the other one says the same
    failed_->set({.text = tab_->errorText(), .tone = NoteTone::error, .buttonText = u"Повторить"_s});
    missing_->set({.icon = u"picture_as_pdf"_s,
        .text = tab_->errorText().isEmpty() ? u"PDF пока не загружен."_s : tab_->errorText()});
    showPages();
}

void CommercialOfferPdfView::showPages()
{
    // Built once, at the first refresh that finds a PDF. That is enough because the tab does not
    // replace its bytes.
    if (!pages_ && !tab_->pdf().isEmpty()) {
        pages_ = setElementKey(new PdfView(tab_->pdf()), u"ai-commercial-pdf-"_s + tab_->id());
        pages_->setAccessibleName(tab_->artifact().fileName);
        content_->addWidget(pages_);
    }
    // Pages win over the ring, so a repeated load does not hide what can already be read. The
    // panel is left for a tab that has neither pages nor a load under way.
    content_->setCurrentWidget(pages_ ? pages_ : tab_->isLoading() ? waiting_ : missing_);
}

// What was issued never changes; of the order as it stands only a new preview can tell.
void CommercialOfferPdfView::reload()
{
    // No revision is passed for the preview, so the order is taken as it stands now and the result
    // opens in a tab of its own. An issued offer is loaded again in place. Neither task is
    // awaited.
    if (tab_->isPreview())
        assistant_.openCurrentCommercialPreview(tab_->artifact().orderId);
    else
        tab_->loadCommercialArtifactPdf(true);
}

Task<> CommercialOfferPdfView::openOfferVersions()
{
    // A second press while the list is on its way would otherwise bring up two sheets.
    if (isListingVersions_)
        co_return;
    isListingVersions_ = true;
    refresh();
    std::optional<AiCommercialOfferVersions> versions;
    {
        // The guard lives only in this block, so the listing is over and the button free again
        // before the sheet opens.
        const BusyGuard listing(this, [this] {
            isListingVersions_ = false;
            refresh();
        });
        versions = co_await assistant_.loadCommercialOfferVersions();
    }
    // The assistant has already told of a failure, or the user has gone to another tab; either way
    // no sheet is wanted.
    if (!versions)
        co_return;
    // Empty when the sheet was closed without a choice. The order id below comes from the list
    // itself, not from the tab, which may have been closed by then.
    const auto chosen = co_await openDialog(*this, buildOfferVersionsSheet(*versions));
    if (chosen)
        co_await assistant_.openCommercialOfferVersion(chosen->offerId, versions->orderId);
}

Task<> CommercialOfferPdfView::saveCommercialOfferTabPdf()
{
    return deliver(DocumentAction::save);
}

Task<> CommercialOfferPdfView::printCommercialOfferTabPdf()
{
    return deliver(DocumentAction::print);
}

Task<> CommercialOfferPdfView::deliver(DocumentAction action)
{
    // The lambda holds its own copy of the file, so the action does not depend on the tab staying
    // open. QByteArray shares its data, which makes the copy cheap.
    const DownloadedFile file{tab_->pdf(), tab_->artifact().fileName};
    return actions_.run(action, [file] { return readyFile(file); }, {});
}

void CommercialOfferPdfView::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    // Only the direction changes; the texts and buttons stay in the same layout and are not
    // rebuilt.
    header_->setDirection(width() >= wideHeader ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
}

void CommercialOfferPdfView::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colorsOf(this).surface);
}
