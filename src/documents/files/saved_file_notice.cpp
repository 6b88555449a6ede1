#include "documents/files/saved_file_notice.h"

#include "documents/files/document_files.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"

#include <QFileInfo>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

enum class SavedFileAction { saveAs, open, showInFolder };

class SavedFileNotice : public DialogOf<SavedFileAction> {
public:
    explicit SavedFileNotice(const QString& fileName)
        : DialogOf({.title = u"Файл сохранён"_s, .width = 600, .gap = 16, .hasCross = false})
    {
        body()->addWidget(new ElidedLabel(fileName, {.weight = Weight::medium, .lines = 0}));
        body()->addWidget(paragraphLabel(u"Папка быстрого сохранения: «Документы\\Rivton»."_s));
        addCancelButton(u"Готово"_s);
        offer(u"Показать в папке"_s, ButtonKind::text, SavedFileAction::showInFolder);
        offer(u"Сохранить как"_s, ButtonKind::text, SavedFileAction::saveAs);
        offer(u"Открыть"_s, ButtonKind::filled, SavedFileAction::open)->setFocus();
    }

private:
    Button* offer(const QString& text, ButtonKind kind, SavedFileAction action)
    {
        Button* button = addButton({.text = text, .kind = kind});
        connect(button, &Button::clicked, this, [=, this] { closeWith(action); });
        return button;
    }
};

} // namespace

Task<> showSavedFileNotice(QWidget& screen, DownloadedFile file, QString savedPath)
{
    const auto action = co_await openDialog(screen, new SavedFileNotice(QFileInfo(savedPath).fileName()));
    if (action == SavedFileAction::saveAs)
        co_await saveDocumentAs(screen, file);
    else if (action == SavedFileAction::open && !openFileWithSystem(savedPath))
        showTopToast(screen, u"Не удалось открыть файл"_s, {.type = TopToastType::error});
    else if (action == SavedFileAction::showInFolder && !revealInExplorer(savedPath))
        showTopToast(screen, u"Не удалось показать файл в папке"_s, {.type = TopToastType::error});
}

Task<bool> quickSaveWithNotice(QWidget& screen, DownloadedFile file)
{
    const QString path = co_await quickSaveDocument(file);
    co_await showSavedFileNotice(screen, file, path);
    co_return true;
}
