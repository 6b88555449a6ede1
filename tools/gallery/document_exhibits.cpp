/*
 * Composes a sample offer as a PDF in memory and sends it through the ways a document can leave
 * the program. One page has a button per action and hands the work to DocumentOperations, whose
 * change signal drives the busy look of the buttons. The other entries start from an empty widget
 * and, once it can be seen, open a preview or a saved-file notice over it.
 */
#include "demo/documents/demo_paper.h"
#include "documents/document_operations.h"
#include "documents/files/pdf_preview_dialog.h"
#include "documents/files/saved_file_notice.h"
#include "documents/screen_outlet.h"
#include "tools/gallery/exhibit.h"
#include "ui/controls/button.h"
#include "ui/dialogs/notices.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

// Builds the document anew on every call. The break comes before each part except the first, so
// twelve parts take eleven breaks and no blank page leads the file.
DownloadedFile offer()
{
    DemoPaper paper({.companyName = u"Окна Поволжья"_s}, u"КП 1042"_s);
    paper.header();
    for (int page = 1; page <= 12; ++page) {
        if (page > 1)
            paper.pageBreak();
        paper.heading(u"Коммерческое предложение № 1042"_s, u"Часть %1"_s.arg(page));
        for (int line = 0; line < 20; ++line)
            paper.text(u"Окно с двумя створками 1400 × 1500 мм · 2 шт · 42 800 ₽"_s);
    }
    return {paper.finish(), u"КП 1042 v2.pdf"_s};
}

// Every way of a document out of the program, to be tried by hand.
class DocumentWays : public QWidget {
public:
    DocumentWays()
    {
        auto* column = columnIn(this, 12, {24, 24, 24, 24});
        const std::pair<QString, DocumentAction> ways[]{{u"Открыть"_s, DocumentAction::open},
            {u"Показать"_s, DocumentAction::preview}, {u"Напечатать"_s, DocumentAction::print},
            {u"Сохранить"_s, DocumentAction::save}};
        for (const auto& [text, action] : ways) {
            auto* button = new Button({.text = text});
            column->addWidget(button, 0, Qt::AlignLeft);
            // The action is copied into the lambda because the loop variable is gone by the time
            // of a click. The inner coroutine captures nothing, so it can't be left with a
            // dangling capture when its lambda is destroyed.
            connect(button, &Button::clicked, this, [this, pressed = action] {
                actions_.run(
                    pressed, []() -> Task<DownloadedFile> { co_return offer(); }, u"Готово"_s);
            });
            // Each button compares the running action with its own on every change, so one signal
            // both sets the busy look and clears it again.
            connect(&actions_, &DocumentOperations::changed, button,
                [this, button, own = action] { button->setBusy(actions_.running() == own); });
        }
        column->addStretch(1);
    }

private:
    // The order matters: actions_ is built from the two members above it, so they must be
    // constructed before it and destroyed after it.
    ScreenOutlet outlet_{*this};
    ScreenNotices notices_{*this};
    DocumentOperations actions_{outlet_, notices_};
};

const Exhibit ways(u"pdf-ways"_s, [] { return new DocumentWays; });
const Exhibit preview(
    u"pdf-preview"_s, [] { return new QWidget; }, [](QWidget& page) { showPdfPreview(page, offer()); });
const Exhibit broken(
    u"pdf-broken"_s, [] { return new QWidget; },
    [](QWidget& page) {
        // Keeps only the first 200 bytes, so the preview gets the start of a PDF without its end
        // and has to show how it treats a damaged file.
        showPdfPreview(page, {offer().bytes.first(200), u"КП 1042 v2.pdf"_s});
    });
const Exhibit saved(
    u"pdf-saved"_s, [] { return new QWidget; },
    [](QWidget& page) { showSavedFileNotice(page, offer(), u"/КП 1042 v2 (2).pdf"_s); });

} // namespace
