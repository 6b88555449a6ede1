#include "documents/screen_outlet.h"

#include "documents/files/document_files.h"
#include "documents/files/pdf_preview_dialog.h"
#include "documents/files/printing.h"
#include "documents/files/saved_file_notice.h"
#include "ui/dialogs/toast.h"

using namespace Qt::StringLiterals;

static Task<bool> deliverFrom(QWidget& screen, DocumentAction action, DownloadedFile file)
{
    switch (action) {
    case DocumentAction::open:
        if (co_await openPdfTemporarily(file))
            co_return true;
        showTopToast(screen, u"Не удалось открыть файл"_s, {.type = TopToastType::error});
        co_return false;
    case DocumentAction::preview:
        co_await showPdfPreview(screen, file);
        co_return true;
    case DocumentAction::print:
        co_return co_await printPdfDocument(screen, file.bytes);
    case DocumentAction::save:
        co_return co_await quickSaveWithNotice(screen, file);
    }
    co_return false;
}

Task<bool> ScreenOutlet::deliver(DocumentAction action, DownloadedFile file)
{
    return deliverFrom(screen_, action, std::move(file));
}
