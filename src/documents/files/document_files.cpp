#include "documents/files/document_files.h"

#include "core/files.h"
#include "documents/files/file_names.h"
#include "documents/platform/desktop.h"
#include "ui/dialogs/pick_file.h"
#include "ui/dialogs/system_dialog.h"

#include <QCoreApplication>
#include <QDesktopServices>
#include <QDir>
#include <QFileDialog>
#include <QStandardPaths>
#include <QtConcurrentRun>
#include <QTimer>
#include <QUrl>

using namespace Qt::StringLiterals;

QString& documentsFolder()
{
    // The test mode of the toolkit moves every place but this one.
    static QString folder = QStandardPaths::isTestModeEnabled()
        ? QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + u'/'
            + QCoreApplication::organizationName() + u"/Documents"_s
        : QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    return folder;
}

static QString madeQuickSaveFolder(const QString& documents)
{
    if (documents.isEmpty())
        throw FileError(u"не найдена папка «Документы»"_s);
    const QString folder = documents + u"/Rivton"_s;
    makeFolder(folder);
    return folder;
}

Task<QString> quickSaveFolder()
{
    co_return co_await QtConcurrent::run(madeQuickSaveFolder, documentsFolder());
}

// The system opens a file by its extension, and the server may name any.
static QString pdfFileName(const QString& name)
{
    const QString safe = safeFileName(name);
    return fileExtensionOf(safe).toLower() == u".pdf" ? safe : safe + u".pdf"_s;
}

static QString writeUnderFreeName(const QDir& folder, const DownloadedFile& file)
{
    const QString name = pdfFileName(file.fileName), extension = fileExtensionOf(name);
    const QString stem = name.chopped(extension.size());
    constexpr int mostNames = 10000;
    for (int number = 1; number <= mostNames; ++number) {
        const QString path =
            folder.filePath(number == 1 ? name : u"%1 (%2)%3"_s.arg(stem, QString::number(number), extension));
        if (writeNewFile(path, file.bytes))
            return path;
    }
    throw FileError(u"Не удалось подобрать свободное имя файла"_s);
}

Task<QString> quickSaveDocument(DownloadedFile file)
{
    co_return co_await QtConcurrent::run(
        [file, documents = documentsFolder()] { return writeUnderFreeName(madeQuickSaveFolder(documents), file); });
}

static QString writeChosenFile(const QString& path, const QByteArray& bytes)
{
    const QFileInfo chosen(path);
    makeFolder(chosen.path());
    if (fileExtensionOf(path).toLower() != u".pdf") // the member was asked about another name than this file gets
        return writeUnderFreeName(chosen.path(), {bytes, chosen.fileName()});
    replaceFile(path, bytes);
    return path;
}

Task<std::optional<QString>> saveDocumentAs(QWidget& screen, DownloadedFile file)
{
    const QString folder = co_await quickSaveFolder();
    auto* dialog = new QFileDialog(&screen, u"Сохранить документ Rivton"_s, folder, fileFilter(u"PDF"_s, {u"pdf"_s}));
    dialog->setAcceptMode(QFileDialog::AcceptSave);
    dialog->setDefaultSuffix(u"pdf"_s);
    dialog->selectFile(pdfFileName(file.fileName));
    const auto path = co_await openSystemDialog<QString>(dialog, [dialog] { return dialog->selectedFiles().value(0); });
    if (!path)
        co_return std::nullopt;
    co_return co_await QtConcurrent::run(writeChosenFile, *path, file.bytes);
}

bool revealInExplorer(const QString& path)
{
    return QFileInfo(path).isFile() && showInFolder(path);
}

bool openFileWithSystem(const QString& path)
{
    return QFileInfo(path).isFile() && QDesktopServices::openUrl(QUrl::fromLocalFile(path));
}

void removeTemporaryDocuments(std::chrono::seconds age)
{
    const QDateTime limit = QDateTime::currentDateTime().addSecs(-age.count());
    for (const QFileInfo& file : QDir(temporaryDocumentsFolder()).entryInfoList(QDir::Files | QDir::Hidden))
        if (file.lastModified() <= limit)
            deleteTemporaryFile(file.filePath());
}

QString writeTemporaryPdf(const DownloadedFile& file)
{
    const QDir folder(temporaryDocumentsFolder());
    makeFolder(folder.path());
    removeTemporaryDocuments(std::chrono::hours(6));
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const qint64 microseconds = std::chrono::duration_cast<std::chrono::microseconds>(now).count();
    const QString path = folder.filePath(QString::number(microseconds) + u'-' + pdfFileName(file.fileName));
    replaceFile(path, file.bytes);
    return path;
}

void deleteTemporaryFile(const QString& path)
{
    QFile::remove(path); // a program that still shows it may hold it; a later opening removes it then
}

Task<bool> openPdfTemporarily(DownloadedFile file)
{
    const QString path = co_await QtConcurrent::run(writeTemporaryPdf, file);
    QTimer::singleShot(temporaryFileLife, qApp, [path] { deleteTemporaryFile(path); });
    co_return openFileWithSystem(path);
}
