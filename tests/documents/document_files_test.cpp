#include "core/files.h"
#include "documents/files/document_files.h"
#include "documents/platform/desktop.h"
#include "documents/screen_outlet.h"
#include "tests/support/finished.h"
#include "tests/support/opened_files.h"
#include "tests/support/screen_driver.h"
#include "tests/support/system_dialogs.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

namespace document_files_test {

using namespace Qt::StringLiterals;

class DocumentFiles : public testing::Test {
protected:
    DocumentFiles() { documentsFolder() = documents.path(); }
    ~DocumentFiles() override
    {
        documentsFolder() = usual;
        QDir(temporaryDocumentsFolder()).removeRecursively();
    }

    QStringList saved() const { return QDir(documents.filePath(u"Rivton"_s)).entryList(QDir::Files); }
    QByteArray textOf(const QString& name) const { return readFile(documents.filePath(u"Rivton/"_s + name), 1000); }

    const QString usual = documentsFolder();
    const QTemporaryDir documents;
    const DownloadedFile offer{"%PDF-offer", u"КП.pdf"_s};
};

TEST_F(DocumentFiles, SavingTheSameDocumentAgainKeepsTheFirstOne)
{
    for (const QByteArray text : {"1", "2", "3"})
        finished(quickSaveDocument({text, u"КП.pdf"_s}));
    EXPECT_EQ(saved(), (QStringList{u"КП (2).pdf"_s, u"КП (3).pdf"_s, u"КП.pdf"_s}));
    EXPECT_EQ(textOf(u"КП.pdf"_s), "1");
    EXPECT_EQ(textOf(u"КП (3).pdf"_s), "3");

    EXPECT_TRUE(finished(quickSaveDocument({"%PDF-", u"assignment.bat"_s})).endsWith(u"/assignment.bat.pdf"_s));

    const auto first = quickSaveDocument(offer), second = quickSaveDocument(offer); // at the same moment
    EXPECT_NE(finished(first), finished(second));
}

TEST_F(DocumentFiles, AFolderOfThatNameOrAMissingDocumentsFolderIsToldInWords)
{
    QDir(documents.path()).mkpath(u"Rivton/КП.pdf"_s);
    EXPECT_THROW(finished(quickSaveDocument(offer)), FileError);
    documentsFolder().clear();
    try {
        finished(quickSaveDocument(offer));
        ADD_FAILURE();
    } catch (const FileError& failure) {
        EXPECT_EQ(failureText(failure), u"не найдена папка «Документы»"_s);
    }
}

TEST_F(DocumentFiles, TheNoticeLeadsToTheSavedFileAndToAnotherPlace)
{
    OpenedFiles opened;
    TestWindow window(new QWidget);
    ScreenOutlet outlet(window);
    finished(quickSaveDocument(offer));

    auto saving = outlet.deliver(DocumentAction::save, offer);
    ASSERT_TRUE(shows(window, u"КП (2).pdf"_s));
    click(window, u"Открыть"_s);
    EXPECT_TRUE(finished(saving));
    EXPECT_EQ(opened.paths, QStringList{documents.filePath(u"Rivton/КП (2).pdf"_s)});

    saving = outlet.deliver(DocumentAction::save, offer);
    click(window, u"Сохранить как"_s);
    EXPECT_EQ(openedSystemDialog<QFileDialog>()->selectedFiles(),
        QStringList{documents.filePath(u"Rivton/КП.pdf"_s)}); // the name that was given, not the one that was free
    answerFileDialog(documents.filePath(u"Другое.pdf"_s));
    EXPECT_TRUE(finished(saving));
    EXPECT_EQ(readFile(documents.filePath(u"Другое.pdf"_s), 100), offer.bytes);

    saving = outlet.deliver(DocumentAction::save, offer);
    ASSERT_TRUE(shows(window, u"КП (4).pdf"_s));
    QFile::remove(documents.filePath(u"Rivton/КП (4).pdf"_s));
    click(window, u"Открыть"_s);
    EXPECT_TRUE(shows(window, u"Не удалось открыть файл"_s));
}

TEST_F(DocumentFiles, AChosenNameWithoutItsExtensionGetsIt)
{
    TestWindow window(new QWidget);
    for (const auto& [typed, name] : {std::pair(u"Другое"_s, u"Другое.pdf"_s),
             std::pair(u"КП 12.05"_s, u"КП 12.05.pdf"_s), std::pair(u"КП 12.05"_s, u"КП 12.05 (2).pdf"_s)}) {
        const auto saving = saveDocumentAs(window, offer);
        answerFileDialog(documents.filePath(typed));
        EXPECT_EQ(finished(saving), documents.filePath(name));
        EXPECT_EQ(readFile(documents.filePath(name), 100), offer.bytes);
    }
}

TEST_F(DocumentFiles, ACancelledDialogWritesNothing)
{
    TestWindow window(new QWidget);
    const auto saving = saveDocumentAs(window, offer);
    answerFileDialog({});
    EXPECT_EQ(finished(saving), std::nullopt);
    EXPECT_EQ(saved(), QStringList());
}

TEST_F(DocumentFiles, ADocumentThatIsOnlyLookedAtGoesByItself)
{
    OpenedFiles opened;
    const auto usualLife = std::exchange(temporaryFileLife, std::chrono::milliseconds(50));
    const QDir folder(temporaryDocumentsFolder());
    makeFolder(folder.path());
    const auto leave = [&](const QString& name, int minutesAgo) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-60 * minutesAgo), QFileDevice::FileModificationTime);
    };
    leave(u"old.pdf"_s, 6 * 60 + 1);
    leave(u"recent.pdf"_s, 6 * 60 - 1);

    EXPECT_TRUE(finished(openPdfTemporarily({"%PDF-", u"offer.txt"_s})));
    ASSERT_EQ(opened.paths.size(), 1);
    EXPECT_TRUE(opened.paths.first().endsWith(u"-offer.txt.pdf"_s));
    EXPECT_FALSE(folder.exists(u"old.pdf"_s));
    EXPECT_TRUE(folder.exists(u"recent.pdf"_s));
    EXPECT_TRUE(waitFor([&] { return !QFile::exists(opened.paths.first()); }));
    removeTemporaryDocuments();
    EXPECT_TRUE(folder.isEmpty());
    temporaryFileLife = usualLife;
}

} // namespace document_files_test
