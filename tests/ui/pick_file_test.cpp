/*
 * Runs pickFile() against the file dialog of the system, which the test answers itself. Picking
 * starts first and yields a task, then the dialog is answered, and finished() gives the result or
 * throws. The tests cover the file that comes back, the limit on its size, the busy state of the
 * button and a screen that is deleted while its dialog is open.
 */
#include "ui/dialogs/pick_file.h"

#include "core/files.h"
#include "tests/support/finished.h"
#include "tests/support/system_dialogs.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

namespace pick_file_test {

using namespace Qt::StringLiterals;

TEST(PickFile, AnswersTheFileOrNothingAndRefusesALargeOne)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"Логотип.png"_s);
    writeNewFile(path, "picture");
    TestWindow window(new QWidget);
    // The dialog has to be asked for before it can be answered, hence this order. An empty answer
    // stands for a dialog that was cancelled.
    const auto picked = [&](const QString& answer, qint64 mostBytes) {
        const auto picking = pickFile(window,
            {.title = u"Логотип"_s, .kind = u"Картинки"_s, .extensions = {u"png"_s, u"jpg"_s}, .mostBytes = mostBytes});
        answerFileDialog(answer);
        return finished(picking);
    };
    const auto file = picked(path, 100);
    ASSERT_TRUE(file);
    EXPECT_EQ(file->name, u"Логотип.png"_s);
    EXPECT_EQ(file->bytes, "picture");
    EXPECT_FALSE(picked({}, 100));
    // The file has 7 bytes, more than the 3 allowed, and this is an error and not an empty answer.
    EXPECT_THROW(picked(path, 3), FileError);
}

// A price list on a slow drive: else it looks as if nothing had been chosen.
TEST(PickFile, TheButtonThatWasPressedShowsThatTheFileIsBeingRead)
{
    // Looks at the button at each event it receives and remembers whether it was ever busy. The
    // cast holds because the filter is installed on a Button only.
    struct BusyWatch : QObject { // also for a moment that is over before anybody can look
        bool eventFilter(QObject* button, QEvent* /*event*/) override
        {
            wasBusy |= static_cast<const Button*>(button)->isBusy();
            // The event goes on to the button as if nobody watched.
            return false;
        }
        bool wasBusy = false;
    };
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"Прайс.csv"_s);
    writeNewFile(path, "prices");
    auto* button = new Button({.text = u"Выбрать файл"_s});
    const TestWindow window(button);
    // Declared after the window, so it is destroyed first and its filter is gone before the window
    // is taken down.
    BusyWatch watch;
    button->installEventFilter(&watch);
    button->setFocus();
    const auto picking =
        pickFile(*button, {.title = u"Прайс"_s, .kind = u"Прайсы"_s, .extensions = {u"csv"_s}, .mostBytes = 100});
    answerFileDialog(path);
    EXPECT_TRUE(finished(picking));
    EXPECT_TRUE(watch.wasBusy);
    EXPECT_FALSE(button->isBusy());
}

TEST(PickFile, ADialogOfTheSystemEndsWithItsScreen)
{
    auto* screen = new QWidget;
    TestWindow window(screen);
    pickFile(*screen, {.title = u"Прайс"_s, .kind = u"Таблицы"_s, .extensions = {u"xlsx"_s}});
    ASSERT_TRUE(openedSystemDialog<QFileDialog>());
    // The dialog is still unanswered here. It is a window of its own, so the check goes through
    // all top-level widgets.
    delete screen;
    for (const QWidget* shown : QApplication::topLevelWidgets())
        EXPECT_FALSE(qobject_cast<const QFileDialog*>(shown));
}

} // namespace pick_file_test
