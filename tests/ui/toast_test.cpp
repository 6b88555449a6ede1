#include "tests/support/heard_texts.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/notices.h"
#include "ui/dialogs/toast.h"
#include "ui/navigation.h"
#include "ui/pages/set_blocked.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QTest>

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

namespace toast_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

struct ToastPage : QWidget {
    QPushButton* under = new QPushButton(u"Кнопка под уведомлением"_s, this); // where the toast comes
    int presses = 0;
    ToastPage()
    {
        under->setGeometry(540, 10, 200, 60);
        connect(under, &QPushButton::clicked, this, [this] { ++presses; });
    }
};

static QRect boxOf(const QWidget& window) // without the room for its shadow
{
    return findShown(window, u"top-toast"_s)->geometry().adjusted(16, 16, -16, -16);
}

TEST(TopToast, aNewerOneReplacesItAndTheOldTimerDoesNotRemoveThat)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    showTopToast(*page, u"Первое"_s, {.duration = 60ms});
    showTopToast(*page, u"Второе"_s, {.duration = 10s});
    QTest::qWait(120);
    EXPECT_FALSE(findShown(window, u"Первое"_s));
    EXPECT_TRUE(findShown(window, u"Второе"_s));
    dismissTopToast(*page);
    dismissTopToast(*page);
    EXPECT_FALSE(findShown(window, u"Второе"_s));
    showTopToast(*page, u"Третье"_s, {.duration = 60ms});
    EXPECT_TRUE(hides(window, u"Третье"_s));
    const QWidget nowhere;
    showTopToast(nowhere, u"Никуда"_s);
}

TEST(TopToast, clicksGoThroughUnlessItHasAnAction)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    const QPoint middle(640, 40);
    showTopToast(*page, u"Заказ сохранён"_s);
    ASSERT_TRUE(boxOf(window).contains(middle));
    clickAt(window, middle);
    EXPECT_EQ(page->presses, 1);

    QStringList order;
    showTopToast(*page, u"Импост удалён"_s,
        {.action = {u"Вернуть"_s, [&] {
                        order << (findShown(window, u"Импост удалён"_s) ? u"shown"_s : u"gone"_s);
                        showTopToast(*page, u"Импост на месте"_s); // an action may tell something itself
                    }}});
    clickAt(window, middle);
    EXPECT_EQ(page->presses, 1);
    click(window, u"Вернуть"_s);
    EXPECT_EQ(order, QStringList(u"gone"_s));
    EXPECT_TRUE(shows(window, u"Импост на месте"_s));
}

TEST(TopToast, isAsWideAsTheWindowAllowsAndLiesOverDialogs)
{
    const QString text = u"Не удалось сохранить заказ: сервер не отвечает, попробуйте ещё раз через минуту"_s;
    for (const auto [windowWidth, width] : {std::pair(300, 268), {240, 220}, {500, 360}}) {
        auto* page = new ToastPage;
        const TestWindow window(page, {windowWidth, 500});
        showDialog(*page, new DialogOf<bool>({.title = u"Диалог"_s}));
        showTopToast(*page, text);
        EXPECT_EQ(boxOf(window).width(), width);
        EXPECT_EQ(boxOf(window).top(), 20);
        EXPECT_GT(window.children().indexOf(findShown(window, u"top-toast"_s)),
            window.children().indexOf(findShown(window, u"Диалог"_s)));
    }
}

TEST(TopToast, isHeardAndIsShownAsLongAsItsTextTakesToRead)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    HeardTexts heard;
    const QString text = u"Права изменились: конструкция доступна только для просмотра"_s;
    showTopToast(*page, text, {.type = TopToastType::warning});
    showSnackBar(*page, u"Ссылка скопирована"_s);
    EXPECT_TRUE(heard.hears(text + u". Ссылка скопирована"_s));
    EXPECT_TRUE(hides(window, u"Ссылка скопирована"_s));
    EXPECT_TRUE(findShown(window, text));
}

TEST(TopToast, aFailureStaysUntilItIsClosedReplacedOrMended)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    const QString text = u"Нет связи"_s;
    const std::function<void()> ends[] = {
        [&] { click(window, u"Закрыть уведомление"_s); },
        [&] { press(window, Qt::Key_Escape); },
        [&] { showTopToast(*page, u"Сохранено"_s); },
        [&] { letFailuresGo(*page); },
    };
    for (const auto& end : ends) {
        showTopToast(*page, text, {.type = TopToastType::error, .duration = 30ms});
        QTest::qWait(60);
        EXPECT_TRUE(findShown(window, text));
        end();
        EXPECT_TRUE(hides(window, text));
        EXPECT_TRUE(hides(window, u"Закрыть уведомление"_s));
    }
}

TEST(TopToast, nothingTakesAFailureAwayBeforeItCanHaveBeenRead)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    const QString text = u"Не удалось изменить количество"_s;
    showTopToast(*page, text, {.type = TopToastType::error, .duration = 10s});
    showTopToast(*page, u"Позиция удалена"_s, {.type = TopToastType::error, .isFailure = false});
    letFailuresGo(*page);
    QCoreApplication::processEvents();
    const QWidget* failure = findShown(window, text);
    const QWidget* newer = findShown(window, u"Позиция удалена"_s);
    ASSERT_TRUE(failure && newer);
    EXPECT_FALSE(QRect(failure->mapTo(&window, QPoint()), failure->size())
                     .intersects({newer->mapTo(&window, QPoint()), newer->size()}));
    EXPECT_TRUE(hides(window, u"Позиция удалена"_s)) << "red, but nothing has failed";
    EXPECT_TRUE(findShown(window, text));
}

// "Сохраните её ещё раз" would stand over the next page, where it has just been saved.
TEST(TopToast, whoTriesAgainHasReadWhyItFailed)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    ScreenNotices notices(*page);
    notices.tell(u"Позиция не сохранена"_s, TopToastType::error);
    showTopToast(window, u"Другой заказ не сохранён"_s, {.type = TopToastType::error});
    letFailuresGo(*page); // as the button does
    notices.tryAgain();
    EXPECT_FALSE(findShown(window, u"Позиция не сохранена"_s));
    EXPECT_TRUE(findShown(window, u"Другой заказ не сохранён"_s));
}

TEST(TopToast, severalFailuresStandBelowEachOther)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    const auto tell = [&](const QString& text, std::chrono::milliseconds duration) {
        showTopToast(*page, text, {.type = TopToastType::error, .duration = duration});
    };
    tell(u"Первое"_s, 30ms);
    tell(u"Второе"_s, 10s);
    ASSERT_TRUE(hides(window, u"Первое"_s));
    tell(u"Третье"_s, 10s); // where the first one stood
    tell(u"Четвёртое"_s, 10s);
    int below = 0;
    for (const QString& text : {u"Третье"_s, u"Второе"_s, u"Четвёртое"_s}) {
        const QWidget* notice = findShown(window, text);
        ASSERT_TRUE(notice) << text.toStdString();
        const QPoint place = notice->mapTo(&window, notice->rect().center());
        EXPECT_GT(place.y(), below + 30) << text.toStdString();
        EXPECT_NEAR(place.x(), window.width() / 2, 20);
        below = place.y();
    }
}

// What was told in a dialog would be taken for the next one's.
TEST(TopToast, aFailureGoesWhenTheMemberGoesOn)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    auto* dialog = new DialogOf<bool>({.title = u"Диалог"_s});
    dialog->addButton({.text = u"Сохранить"_s});
    showDialog(*page, dialog);
    for (const QString& next : {u"Сохранить"_s, u"Закрыть"_s}) {
        showTopToast(*page, u"Не сохранено"_s, {.type = TopToastType::warning, .duration = 30ms, .isFailure = true});
        QTest::qWait(60);
        EXPECT_TRUE(findShown(window, u"Не сохранено"_s));
        click(window, next);
        EXPECT_TRUE(hides(window, u"Не сохранено"_s)) << next.toStdString();
    }
}

// "Не удалось сохранить количество" under another order would be taken for that one's.
TEST(TopToast, aFailureGoesWithThePageThatToldIt)
{
    auto* shell = new QWidget;
    const TestWindow window(shell);
    Page one(shell), other(shell);
    one.show();
    const TopToastOptions failure{.type = TopToastType::error, .duration = 30ms};
    showTopToast(other, u"В другом заказе"_s, failure); // told by a page that was left before
    one.hide();
    QTest::qWait(60);
    EXPECT_TRUE(findShown(window, u"В другом заказе"_s));
    one.show();
    showTopToast(one, u"Здесь"_s, failure);
    QTest::qWait(60);
    EXPECT_TRUE(findShown(window, u"Здесь"_s));
    one.hide();
    EXPECT_TRUE(hides(window, u"Здесь"_s));
}

TEST(TopToast, escapeClosesTheFailureFirstAndThenTheDialogBelow)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    showDialog(*page, new DialogOf<bool>({.title = u"Диалог"_s}));
    showSnackBar(*page, u"Внизу"_s, true);
    showTopToast(*page, u"Вверху"_s, {.type = TopToastType::error});
    for (const QString& next : {u"Вверху"_s, u"Внизу"_s, u"Диалог"_s}) {
        EXPECT_TRUE(findShown(window, next));
        press(window, Qt::Key_Escape);
        EXPECT_TRUE(hides(window, next));
    }
}

// A failure may stay for an hour. Whoever opens something else meanwhile wants Escape for that.
TEST(TopToast, escapeFirstEndsWhatWasBegunAfterTheFailure)
{
    struct OwnEscape : QLineEdit {
        bool event(QEvent* event) override
        {
            const bool isKey = event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress;
            if (!isKey || static_cast<QKeyEvent*>(event)->key() != Qt::Key_Escape)
                return QLineEdit::event(event);
            event->accept();
            if (event->type() == QEvent::KeyPress)
                hide();
            return true;
        }
    };
    auto* page = new QWidget;
    auto* field = new OwnEscape;
    field->setParent(page);
    const TestWindow window(page);
    showSnackBar(*page, u"Не удалось сохранить"_s, true);
    field->setFocus();
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(field->isHidden());
    showDialog(*page, new DialogOf<bool>({.title = u"Диалог"_s}));
    for (const QString& next : {u"Диалог"_s, u"Не удалось сохранить"_s}) {
        EXPECT_TRUE(findShown(window, next));
        press(window, Qt::Key_Escape);
        EXPECT_TRUE(hides(window, next));
    }
}

// The page is mostly still blocked when a failure is told, and the button that one needs next disabled.
TEST(TopToast, aFailureKeepsOffWhatWaitsForItsWork)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    page->under->setEnabled(false);
    auto* rows = new QScrollArea(page);
    rows->setFocusPolicy(Qt::NoFocus);
    rows->setGeometry(0, 700, 1280, 100);
    auto* list = new QWidget;
    list->resize(1280, 600);
    (new QPushButton(u"Строка"_s, list))->setGeometry(0, 0, 1280, 200);
    rows->setWidget(list);
    rows->verticalScrollBar()->setValue(170); // of the row only an edge is left, where the notice may stand
    rows->show();
    setBlocked(rows, true);
    showTopToast(*page, u"Не удалось загрузить список менеджеров"_s, {.type = TopToastType::error});
    EXPECT_FALSE(boxOf(window).intersects(page->under->geometry()));
}

// "Сохраните её ещё раз", and over the button that does it.
TEST(TopToast, aFailureKeepsOffTheBarsOfAPage)
{
    auto* page = new QWidget;
    const auto add = [page](int left, int top) {
        (new QPushButton(u"Сохранить"_s, page))->setGeometry(left, top, 160, 44);
    };
    for (const int left : {10, 280, 550, 820, 1090})
        add(left, 10);
    for (const int left : {10, 280, 790, 1090}) // a part of the third lies under the middle of the edge
        add(left, 740);
    const TestWindow window(page);
    const QList<QPushButton*> buttons = page->findChildren<QPushButton*>();
    for (QPushButton* button : buttons)
        button->hide(); // as long as the work goes on, which ends right after its failure was told
    showTopToast(*page, u"Позиция не сохранена, сохраните её ещё раз"_s, {.type = TopToastType::error});
    for (QPushButton* button : buttons)
        button->show();
    EXPECT_TRUE(waitFor([&] {
        return std::ranges::none_of(
            buttons, [&](const QPushButton* button) { return boxOf(window).intersects(button->geometry()); });
    }));
}

TEST(TopToast, aFailureMovesAsideForWhatIsPressedAndLetsClicksThrough)
{
    auto* page = new ToastPage;
    const TestWindow window(page);
    showTopToast(*page, u"Не удалось сохранить"_s, {.type = TopToastType::error});
    EXPECT_FALSE(boxOf(window).intersects(page->under->geometry()));
    page->under->setGeometry(page->rect()); // now it lies on it wherever it stands
    clickAt(window, boxOf(window).center());
    EXPECT_EQ(page->presses, 1);
}

} // namespace toast_test
