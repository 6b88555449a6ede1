#include "ui/dialogs/pick_file.h"

#include "core/busy.h"
#include "core/files.h"
#include "ui/controls/button.h"
#include "ui/dialogs/system_dialog.h"

#include <QFileDialog>
#include <QStandardPaths>
#include <QtConcurrentRun>

using namespace Qt::StringLiterals;

QString fileFilter(const QString& kind, const QStringList& extensions)
{
    return u"%1 (*.%2)"_s.arg(kind, extensions.join(u" *."_s));
}

// Where the last one lay, else where mail and browsers put what comes in: without a folder the system begins in the
// program's own.
static QString& lastFolder()
{
    static QString folder = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    return folder;
}

Task<std::optional<PickedFile>> pickFile(QWidget& screen, FileQuestion question)
{
    const QPointer<Button> pressed = qobject_cast<Button*>(screen.window()->focusWidget());
    auto* dialog =
        new QFileDialog(&screen, question.title, lastFolder(), fileFilter(question.kind, question.extensions));
    dialog->setFileMode(QFileDialog::ExistingFile);
    const auto path = co_await openSystemDialog<QString>(dialog, [dialog] { return dialog->selectedFiles().value(0); });
    if (!path)
        co_return std::nullopt;
    lastFolder() = QFileInfo(*path).path();
    if (pressed)
        pressed->setBusy(true); // a slow drive takes its time
    const BusyGuard reading(pressed, [pressed] { pressed->setBusy(false); });
    const QByteArray bytes = co_await QtConcurrent::run(readFile, *path, question.mostBytes);
    co_return PickedFile{bytes, QFileInfo(*path).fileName()};
}
