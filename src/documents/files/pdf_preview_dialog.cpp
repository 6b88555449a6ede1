#include "documents/files/pdf_preview_dialog.h"

#include "core/busy.h"
#include "documents/files/pdf_view.h"
#include "documents/files/printing.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/pages/state_panel.h"

#include <QHBoxLayout>

using namespace Qt::StringLiterals;

PdfPreviewDialog::PdfPreviewDialog(DownloadedFile file)
    : DialogOf({.title = file.fileName}), file_(std::move(file)), view_(new PdfView(file_.bytes))
{
    if (view_->isReadable()) {
        addTools();
        view_->setAccessibleName(u"Страницы документа"_s);
        setContent(view_);
        view_->setFocus();
    } else {
        delete view_;
        setContent(new StatePanel({.icon = u"error_outline"_s,
            .title = u"Документ не открывается"_s,
            .text = u"Файл повреждён. Закройте окно и откройте документ ещё раз."_s,
            .isError = true}));
    }
}

void PdfPreviewDialog::addTools()
{
    const auto addTool = [this](const QString& icon, const QString& hint, auto action) {
        auto* tool = new IconButton({.icon = icon, .hint = hint});
        header()->addWidget(tool);
        connect(tool, &IconButton::clicked, view_, action);
        return tool;
    };
    smaller_ = addTool(u"zoom_out"_s, u"Уменьшить масштаб"_s, &PdfView::zoomOut);
    percent_ = new ElidedLabel({}, {.alignment = Qt::AlignHCenter});
    percent_->setFixedWidth(52);
    header()->addWidget(percent_);
    larger_ = addTool(u"zoom_in"_s, u"Увеличить масштаб"_s, &PdfView::zoomIn);
    addTool(u"settings_overscan"_s, u"По ширине окна"_s, &PdfView::fitWidth);
    header()->addSpacing(12);
    paper_ = new SegmentedChoice({{u"A4"_s, u"A4"_s}, {u"Letter"_s, u"Letter"_s}});
    paper_->setCurrent(u"A4"_s);
    paper_->setToolTip(u"Бумага для печати"_s);
    header()->addWidget(paper_);
    header()->addSpacing(4);
    print_ = new Button({.text = u"Печать"_s, .icon = u"print"_s, .kind = ButtonKind::tonal});
    header()->addWidget(print_);
    header()->addSpacing(8);
    connect(print_, &Button::clicked, this, &PdfPreviewDialog::print);
    connect(view_, &PdfView::zoomChanged, this, &PdfPreviewDialog::refresh);
    refresh();
}

void PdfPreviewDialog::refresh()
{
    percent_->setText(u"%1%"_s.arg(qRound(view_->zoom() * 100)));
    smaller_->setEnabled(view_->canZoomOut());
    larger_->setEnabled(view_->canZoomIn());
}

Task<> PdfPreviewDialog::print()
{
    if (print_->isBusy())
        co_return;
    print_->setBusy(true);
    const BusyGuard printing(this, [this] { print_->setBusy(false); });
    const auto paper = paper_->current() == u"Letter" ? QPageSize::Letter : QPageSize::A4;
    try {
        if (co_await printPdfDocument(*this, file_.bytes, {.name = file_.fileName, .paper = paper}))
            showTopToast(*this, u"Документ отправлен в печать"_s, {.type = TopToastType::success});
    } catch (const std::exception& failure) {
        showTopToast(*this, u"Не удалось напечатать: "_s + failureText(failure), {.type = TopToastType::error});
    }
}

Task<> showPdfPreview(QWidget& screen, DownloadedFile file)
{
    co_await openDialog(screen, new PdfPreviewDialog(file), DialogShape::wholeWindow);
}
