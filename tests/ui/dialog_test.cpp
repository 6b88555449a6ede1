#include "tests/support/finished.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/questions.h"
#include "ui/fields/text_field.h"
#include "ui/navigation.h"
#include "ui/overlays/overlay_layer.h"
#include "ui/pages/shortcut.h"
#include "ui/theme/animate.h"

#include <QApplication>
#include <QLineEdit>
#include <QTest>
#include <QVBoxLayout>

#include <gtest/gtest.h>

namespace dialog_test {

using namespace Qt::StringLiterals;

// A dialog that opens the next one, as deep as one likes.
class NestedDialog : public DialogOf<QString> {
public:
    explicit NestedDialog(int depth) : DialogOf({.title = u"Диалог %1"_s.arg(depth)}), depth_(depth)
    {
        field->setObjectName(u"field-%1"_s.arg(depth));
        body()->addWidget(field);
        addCancelButton();
        connect(addButton({.text = u"Дальше %1"_s.arg(depth)}), &Button::clicked, this, [this] { openNext(); });
    }

    TextField* field = new TextField({.label = u"Поле"_s});

private:
    Task<> openNext()
    {
        const auto text = co_await openDialog(*this, new NestedDialog(depth_ + 1));
        field->setText(text.value_or(u"ничего"_s));
    }
    int depth_;
};

struct Form : QWidget {
    QLineEdit* field = new QLineEdit;
    Form()
    {
        (new QVBoxLayout(this))->addWidget(field);
        field->setObjectName(u"page-field"_s);
    }
};

TEST(Dialog, escapeClosesTheTopOneAndTheFocusGoesBackStepByStep)
{
    auto* page = new Form;
    const TestWindow window(page);
    click(window, u"page-field"_s);
    showDialog(*page, new NestedDialog(1));
    for (int depth = 1; depth < 3; ++depth)
        click(window, u"Дальше %1"_s.arg(depth));
    ASSERT_TRUE(shows(window, u"Диалог 3"_s));

    for (int i = 0; i < 12; ++i) { // the Tab key goes round inside the top dialog
        press(window, i < 6 ? Qt::Key_Tab : Qt::Key_Backtab);
        EXPECT_EQ(OverlayLayer::of(QApplication::focusWidget()), window.topLayer());
    }
    page->field->setFocus(); // a page that has finished loading
    EXPECT_FALSE(page->field->hasFocus());

    for (int depth = 3; depth > 0; --depth) {
        EXPECT_TRUE(shows(window, u"Диалог %1"_s.arg(depth)));
        press(window, Qt::Key_Escape);
        EXPECT_TRUE(hides(window, u"Диалог %1"_s.arg(depth)));
    }
    EXPECT_TRUE(page->field->hasFocus());
}

struct AskingPage : QWidget {
    std::optional<bool> isConfirmed;
    Task<> ask()
    {
        isConfirmed = co_await confirmDialog(
            *this, {.title = u"Удалить заказ?"_s, .confirmText = u"Удалить"_s, .isDestructive = true});
    }
};

TEST(Dialog, onlyTheConfirmButtonConfirms)
{
    using Answer = std::pair<std::function<void(const QWidget&)>, bool>;
    const Answer answers[] = {
        {[](const QWidget& window) { click(window, u"Удалить"_s); }, true},
        {[](const QWidget& window) { click(window, u"Отмена"_s); }, false},
        {[](const QWidget& window) { press(window, Qt::Key_Escape); }, false},
        {[](const QWidget& window) { press(window, Qt::Key_Return); }, false}, // a hasty one
        {[](const QWidget& window) {
             clickAt(window, {20, 20});
         },
            false},
    };
    for (const auto& [answer, isConfirmed] : answers) {
        auto* page = new AskingPage;
        const TestWindow window(page);
        page->ask();
        ASSERT_TRUE(shows(window, u"Удалить заказ?"_s));
        answer(window);
        ASSERT_TRUE(waitFor([page] { return page->isConfirmed.has_value(); }));
        EXPECT_EQ(page->isConfirmed, isConfirmed);
    }
}

TEST(Dialog, goesWithThePageThatOpenedIt)
{
    auto* page = new Form;
    const TestWindow window(page);
    auto* asking = new AskingPage;
    asking->setParent(page);
    asking->show();
    asking->ask();
    showDialog(*asking, new NestedDialog(1));
    click(window, u"Дальше 1"_s);
    ASSERT_TRUE(shows(window, u"Диалог 2"_s));
    delete asking; // three dialogs, two of them one out of the other
    for (const auto& title : {u"Диалог 2"_s, u"Диалог 1"_s, u"Удалить заказ?"_s})
        EXPECT_TRUE(hides(window, title));
    EXPECT_FALSE(window.topLayer());
    type(window, u"page-field"_s, u"Живо"_s); // and the window works again
    EXPECT_EQ(page->field->text(), u"Живо"_s);
}

// By accident nothing typed is lost; "Отмена" is a decision.
TEST(Dialog, escapeAsksBeforeTypedTextIsLost)
{
    auto* page = new Form;
    const TestWindow window(page);
    for (const QString& way : {u"Закрыть"_s, u"Отмена"_s}) {
        showDialog(*page, new NestedDialog(1));
        type(window, u"field-1"_s, u"Анна"_s);
        clickAt(window, {20, 20});
        press(window, Qt::Key_Escape);
        ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
        press(window, Qt::Key_Escape);
        ASSERT_TRUE(hides(window, u"Закрыть без сохранения?"_s));
        EXPECT_TRUE(shows(window, u"Анна"_s));
        if (way != u"Отмена"_s)
            press(window, Qt::Key_Escape);
        click(window, way);
        EXPECT_TRUE(hides(window, u"Диалог 1"_s));
        EXPECT_FALSE(findShown(window, u"Закрыть без сохранения?"_s));
    }
}

TEST(Dialog, staysWhileItIsBusy)
{
    auto* page = new Form;
    const TestWindow window(page);
    auto* dialog = new DialogOf<bool>({.title = u"Сохранение"_s});
    auto* field = new TextField({.label = u"Имя"_s});
    dialog->body()->addWidget(field);
    dialog->addCancelButton();
    int presses = 0;
    QObject::connect(dialog->addButton({.text = u"Сохранить"_s}), &Button::clicked, dialog, [&] {
        ++presses;
        dialog->setBusy(true);
    });
    showDialog(*page, dialog);
    type(window, u"Имя"_s, u"Анна\n"_s);
    press(window, Qt::Key_Return);
    press(window, Qt::Key_Escape);
    clickAt(window, {20, 20});
    EXPECT_EQ(presses, 1);
    EXPECT_FALSE(field->editor()->isEnabled());
    dialog->setBusy(false);
    EXPECT_TRUE(field->editor()->hasFocus());
    click(window, u"Отмена"_s);
    EXPECT_TRUE(hides(window, u"Имя"_s));
}

TEST(Dialog, leavesTheFocusToThePageWhenItsWorkEndsAfterClosing)
{
    auto* page = new Form;
    const TestWindow window(page);
    click(window, u"page-field"_s);
    auto* dialog = new NestedDialog(1);
    showDialog(*page, dialog);
    dialog->setBusy(true);
    closeDialog(dialog);
    dialog->setBusy(false);
    EXPECT_TRUE(page->field->hasFocus());
}

TEST(Dialog, canBeLeftWhenItsWorkDoesNotEnd)
{
    auto* page = new Form;
    const TestWindow window(page);
    auto* dialog = new DialogOf<bool>({.title = u"Сохранение"_s});
    dialog->body()->addWidget(new TextField({.label = u"Имя"_s}));
    dialog->addButton({.text = u"Сохранить"_s});
    dialog->patience = std::chrono::milliseconds(50);
    showDialog(*page, dialog);
    ASSERT_TRUE(shows(window, u"Имя"_s));
    dialog->setBusy(true);
    const Task<bool> question = confirmDialog(*dialog, {.title = u"Точно?"_s}); // a part of the work
    ASSERT_TRUE(shows(window, u"Точно?"_s));
    QTest::qWait(150);
    EXPECT_FALSE(dialog->mayClose()); // it waits for the member, not for the server
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return dialog->mayClose(); }));
    click(window, u"Закрыть"_s);
    EXPECT_TRUE(hides(window, u"Имя"_s));
}

TEST(Dialog, aPromptAnswersTheTrimmedTextAndRefusesNone)
{
    struct Page : QWidget {
        std::optional<QString> reason;
        Task<> ask()
        {
            reason = co_await promptDialog(*this,
                {.title = u"Причина"_s,
                    .label = u"Причина возврата"_s,
                    .confirmText = u"Вернуть"_s,
                    .missingText = u"Укажите причину"_s});
        }
    };
    auto* page = new Page;
    const TestWindow window(page);
    page->ask();
    typeKeys(window, u"  \n"_s);
    EXPECT_TRUE(shows(window, u"Укажите причину"_s));
    typeKeys(window, u"Ошибка "_s);
    EXPECT_TRUE(hides(window, u"Укажите причину"_s));
    click(window, u"Вернуть"_s);
    ASSERT_TRUE(waitFor([page] { return page->reason.has_value(); }));
    EXPECT_EQ(page->reason, u"Ошибка"_s);
}

TEST(Dialog, shortcutsOfThePageAreSilentUnderIt)
{
    auto* page = new Form;
    int presses = 0;
    addPageShortcut(page, QKeySequence(u"Ctrl+D"_s), [&] { ++presses; });
    const TestWindow window(page);
    press(window, Qt::Key_D, Qt::ControlModifier);
    showDialog(*page, new NestedDialog(1));
    press(window, Qt::Key_D, Qt::ControlModifier);
    EXPECT_EQ(presses, 1);
    press(window, Qt::Key_Escape);
    press(window, Qt::Key_D, Qt::ControlModifier);
    EXPECT_EQ(presses, 2);
}

TEST(Dialog, aSheetSlidesToTheEdgeWhileItAlreadyTakesKeys)
{
    const auto before = std::exchange(isMotionReduced, [] { return false; });
    auto* page = new Form;
    const TestWindow window(page);
    auto* sheet = new NestedDialog(1);
    openDialog(*page, sheet, DialogShape::rightSheet);
    EXPECT_EQ(sheet->x(), window.width());
    typeKeys(window, u"Анна"_s);
    EXPECT_EQ(sheet->field->text(), u"Анна"_s);
    EXPECT_TRUE(waitFor([&] { return sheet->geometry().right() == window.rect().right(); }));
    isMotionReduced = before;
}

TEST(Dialog, closingTheLowestTakesTheOthersAlongAndGivesThePageItsFocus)
{
    auto* page = new Form;
    const TestWindow window(page);
    click(window, u"page-field"_s);
    auto* lowest = new NestedDialog(1);
    showDialog(*page, lowest);
    for (int depth = 1; depth < 3; ++depth)
        click(window, u"Дальше %1"_s.arg(depth));
    ASSERT_TRUE(shows(window, u"Диалог 3"_s));
    closeDialog(lowest);
    EXPECT_TRUE(hides(window, u"Диалог 3"_s));
    EXPECT_TRUE(page->field->hasFocus());
}

TEST(Dialog, aCoveredPageTakesTheDialogsOfItsDialogsAlong)
{
    auto* page = new Page;
    const TestWindow window(page);
    auto* first = new DialogOf<bool>({.title = u"Первый"_s});
    openDialog(*page, first);
    openDialog(*first, new DialogOf<bool>({.title = u"Второй"_s}));
    page->hide();
    EXPECT_TRUE(hides(window, u"Второй"_s));
    page->show();
    EXPECT_TRUE(shows(window, u"Второй"_s));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(hides(window, u"Второй"_s));
    EXPECT_TRUE(findShown(window, u"Первый"_s)) << "the upper one has the keys again";
}

TEST(Dialog, waitsForThePageThatAsksWhileAnotherOneIsInFront)
{
    auto* both = new QWidget;
    auto* asking = new Page(both);
    auto* other = new Form;
    other->setParent(both);
    const TestWindow window(both);
    click(window, u"page-field"_s);
    asking->hide();
    const Task<bool> answer = confirmDialog(*asking, {.title = u"Изменить статус?"_s, .confirmText = u"Изменить"_s});
    QCoreApplication::processEvents();
    EXPECT_FALSE(findShown(window, u"Изменить статус?"_s));
    typeKeys(window, u"Анна\n"_s);
    EXPECT_EQ(other->field->text(), u"Анна"_s);
    EXPECT_FALSE(answer.isReady());

    asking->show();
    click(window, u"Изменить"_s);
    EXPECT_TRUE(finished(answer));
    EXPECT_TRUE(other->field->hasFocus());
}

TEST(Dialog, aQuestionGoesWhenItIsBesideThePoint)
{
    auto* page = new Form;
    const TestWindow window(page);
    bool isSaving = true;
    const auto ask = [&] { return confirmWhile(*page, [&] { return isSaving; }, {.title = u"Не ждать?"_s}); };
    const auto answered = ask();
    click(window, u"Продолжить"_s);
    EXPECT_EQ(finished(answered), true);
    const auto overtaken = ask();
    ASSERT_TRUE(shows(window, u"Не ждать?"_s));
    isSaving = false;
    EXPECT_EQ(finished(overtaken), std::nullopt);
    EXPECT_TRUE(hides(window, u"Не ждать?"_s));
}

TEST(Dialog, severalThatWaitForAPageLieThereAsTheyWereOpened)
{
    auto* page = new Page;
    const TestWindow window(page);
    auto* form = new DialogOf<bool>({.title = u"Первый"_s});
    showDialog(*page, form);
    page->hide();
    ASSERT_TRUE(hides(window, u"Первый"_s));
    auto* second = new DialogOf<bool>({.title = u"Второй"_s});
    showDialog(*form, second);
    showDialog(*second, new DialogOf<bool>({.title = u"Третий"_s}));
    page->show();
    for (const QString& next : {u"Третий"_s, u"Второй"_s, u"Первый"_s}) {
        ASSERT_TRUE(shows(window, next));
        press(window, Qt::Key_Escape);
        EXPECT_TRUE(hides(window, next)) << next.toStdString();
    }
}

TEST(Dialog, anErrorDoesNotMoveTheFields)
{
    auto* page = new Form;
    const TestWindow window(page);
    auto* dialog = new NestedDialog(1);
    showDialog(*page, dialog);
    const QPoint before = dialog->field->mapTo(&window, QPoint());
    const int height = dialog->height();
    dialog->setError(u"Клиент с таким телефоном уже есть"_s);
    QCoreApplication::processEvents();
    EXPECT_GT(dialog->height(), height);
    EXPECT_EQ(dialog->field->mapTo(&window, QPoint()), before);
}

} // namespace dialog_test
