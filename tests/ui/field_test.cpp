/*
 * Checks what input fields make of typed, pasted and clicked input, and when they report it. Most
 * tests put a field into a window, send keys and mouse events through that window as a user would,
 * and then read the field's value, its shown message or a signal spy. Spies count the reports, so
 * a report too many fails just as a missing one does. The search field's pause is a static value
 * shared by all search fields, so it is changed only under a guard that puts it back.
 */
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/fields/dropdown_field.h"
#include "ui/fields/number_field.h"
#include "ui/fields/search_field.h"

#include <gtest/gtest.h>
#include <QClipboard>
#include <QGuiApplication>
#include <QLineEdit>
#include <QScopedValueRollback>
#include <QSignalSpy>
#include <QTest>

namespace field_test {

using namespace Qt::StringLiterals;

TEST(NumberField, takesNumbersAsTheyAreTypedOrPastedAndNeverMakesUpOthers)
{
    // An empty expected text means that the input is refused as a whole and the field stays empty.
    // Where isGood is false the text is kept as it came, but the field has a problem to tell.
    struct Case {
        Digits digits;
        QString inserted, expected;
        bool isGood = true;
    };
    for (const auto& [digits, inserted, expected, isGood] : {
             Case{Digits::only, u"1200"_s, u"1200"_s},
             Case{Digits::only, u"12 500 ₽"_s, u"12500"_s},
             Case{Digits::only, u"1500\r\n"_s, u"1500"_s}, // a cell of a table
             Case{Digits::only, u"100\t200"_s, {}}, // two of them
             Case{Digits::only, u"10,5"_s, u"10,5"_s, false}, // neither 105 nor 10
             Case{Digits::only, u"700 5"_s, u"700 5"_s, false},
             Case{Digits::only, u"10x20"_s, {}},
             Case{Digits::only, u"Ширина, мм: 12345"_s, u"12345"_s}, // measured when it is clean
             Case{Digits::only, u"123456"_s, {}},
             Case{Digits::withDecimals, u"12 500,50"_s, u"12500,50"_s},
             Case{Digits::withDecimals, u"1 234,50 руб."_s, u"1234,50"_s},
             Case{Digits::withDecimals, u"руб. 1500"_s, u"1500"_s},
             Case{Digits::withDecimals, u"руб.1500"_s, u"1500"_s},
             Case{Digits::withDecimals, u"0.5"_s, u"0.5"_s},
             Case{Digits::withDecimals, u"-3"_s, {}},
             Case{Digits::withSignAndDecimals, u"-3,5"_s, u"-3,5"_s},
             Case{Digits::withSign, u"−5"_s, u"-5"_s}, // a true minus
             Case{Digits::withSignAndDecimals, u"− 5,5 %"_s, u"-5,5"_s}, // as a document prints it
             Case{Digits::withSign, u"3-4"_s, u"3-4"_s, false},
             Case{Digits::withDecimals, u"1,2,3"_s, u"1,2,3"_s, false},
             Case{Digits::withDecimals, u"текст"_s, {}},
         }) {
        // The limit is 5 for whole numbers and 8 for the other kinds. So 123456 is refused with
        // its six digits, while 12500,50 just fits with eight characters.
        NumberField field(digits, {.limit = 8 - 3 * (digits == Digits::only)});
        // The whole text goes in at once, as with a paste, so it is judged as one piece and not
        // key by key.
        field.findChild<QLineEdit*>()->insert(inserted);
        EXPECT_EQ(field.text(), expected) << inserted.toStdString();
        EXPECT_EQ(field.problem().isEmpty(), isGood) << inserted.toStdString();
    }
}

TEST(NumberField, groupsOfThreeAreTypedAsTheyAreWritten)
{
    // Typed key by key, 1 250 000 passes through 1 2 and 1 25, which are no groups of three yet.
    // The field must bear these halfway states and still end with 1250000. In 1500 20 the last
    // group never gets its third digit, so the space stays.
    for (const auto& [typed, expected] : {
             std::pair(u"1 250 000"_s, u"1250000"_s), {u"12 500 000,5"_s, u"12500000,5"_s},
             {u"- 1 250 000"_s, u"-1250000"_s}, {u"1500 20"_s, u"1500 20"_s}, // two of them
         }) {
        auto* field = new NumberField(Digits::withSignAndDecimals);
        const TestWindow window(field);
        field->editor()->setFocus();
        typeKeys(window, typed);
        EXPECT_EQ(field->text(), expected) << typed.toStdString();
    }
}

TEST(NumberField, theFirstEnterAfterARefusedTextDoesNotConfirmTheOldNumber)
{
    auto* field = new NumberField(Digits::withDecimals, {.label = u"Цена"_s});
    field->setText(u"100"_s);
    TestWindow window(field);
    field->editor()->setFocus();
    // With the old number marked, an accepted paste would replace it, so the refusal is what keeps
    // 100 in the field.
    field->selectAll();
    QSignalSpy confirmed(field, &TextField::submitted);
    QGuiApplication::clipboard()->setText(u"10x20"_s);
    press(window, Qt::Key_V, Qt::ControlModifier);
    EXPECT_TRUE(findShown(window, u"Укажите число"_s));
    // The user may press Enter without having seen that the paste was refused. This first Enter
    // must not submit 100; the second one may.
    press(window, Qt::Key_Return);
    EXPECT_EQ(confirmed.count(), 0);
    press(window, Qt::Key_Return);
    EXPECT_EQ(confirmed.count(), 1);
    // The result is 1234 with nothing left of 100, so typing has to replace the old number. The x
    // is refused and brings the message back, until the next good key takes it away.
    typeKeys(window, u"1 234x"_s);
    EXPECT_EQ(field->text(), u"1234"_s);
    EXPECT_TRUE(findShown(window, u"Укажите число"_s));
    typeKeys(window, u"5"_s);
    EXPECT_FALSE(findShown(window, u"Укажите число"_s));
}

TEST(NumberField, aClickIsFollowedByANewNumber)
{
    auto* field = new NumberField(Digits::withDecimals, {.label = u"Скидка"_s});
    field->setText(u"0"_s);
    TestWindow window(field);
    // One pixel from the left edge is in front of the 0. If the click only placed the cursor
    // there, typing 10 would give 100; the expected 10 shows that the 0 was replaced.
    clickAt(window, field->editor()->mapTo(&window, QPoint(1, 10)));
    typeKeys(window, u"10"_s);
    EXPECT_EQ(field->text(), u"10"_s);
    clickAt(window, field->editor()->mapTo(&window, QPoint(1, 10))); // now to a place in it
    // The second click does place the cursor: 2 typed in front of 10 gives 210.
    typeKeys(window, u"2"_s);
    EXPECT_EQ(field->text(), u"210"_s);

    // Both numbers are x positions in the editor, for the press and the release. Moving from 1 to
    // 7 still counts as a click, so 5 replaces everything. Moving from 1 to 18 marks the 12 of
    // 1200, and 5 typed over it gives 500.
    for (const auto& [what, from, to, expected] : QList<std::tuple<const char*, int, int, QString>>{
             {"a hand that trembles", 1, 7, u"5"_s},
             {"beside it in the box", -4, -4, u"5"_s},
             {"a part is marked", 1, 18, u"500"_s},
         }) {
        auto* number = new NumberField(Digits::only);
        number->setText(u"1200"_s);
        TestWindow other(number);
        number->editor()->clearFocus(); // that came with the window
        const auto place = [&](int x) { return number->editor()->mapTo(&other, QPoint(x, 10)); };
        // At x = -4 the press lands outside the editor, so the widget really under it is looked
        // up. Move and release go to that same widget, as they do while a button is held down.
        QWidget* hit = other.childAt(place(from));
        QTest::mousePress(hit, Qt::LeftButton, {}, hit->mapFrom(&other, place(from)));
        QTest::mouseMove(hit, hit->mapFrom(&other, place(to)));
        QTest::mouseRelease(hit, Qt::LeftButton, {}, hit->mapFrom(&other, place(to)));
        typeKeys(other, u"5"_s);
        EXPECT_EQ(number->text(), expected) << what;
    }
}

TEST(SearchField, searchesAfterAPauseAndAtOnceWhenCleared)
{
    // With a pause of an hour no search can start while the first letters are typed, however slow
    // the machine is. The guard restores the shared value at the end.
    const QScopedValueRollback<std::chrono::milliseconds> pause(SearchField::pause, std::chrono::hours(1));
    auto* field = new SearchField(u"Поиск заказа"_s);
    TestWindow window(field);
    QSignalSpy searches(field, &SearchField::searched);
    type(window, u"Поиск заказа"_s, u"окн"_s);
    EXPECT_EQ(searches.count(), 0);
    // The new pause counts from the next key on. Four letters have been typed by then, but they
    // must lead to one search only.
    SearchField::pause = std::chrono::milliseconds(80);
    typeKeys(window, u"о"_s);
    ASSERT_TRUE(waitFor([&] { return searches.count() > 0; }));
    EXPECT_EQ(searches.count(), 1);

    // This key starts a pause of 80 ms, and the click on the clear button falls into it. The
    // search for the empty text is checked without waiting, and the 120 ms below are long enough
    // for a forgotten pause to show itself.
    typeKeys(window, u"!"_s);
    click(window, u"Очистить"_s);
    EXPECT_EQ(searches.last().first().toString(), u""_s);
    const auto count = searches.count();
    QTest::qWait(120);
    EXPECT_EQ(searches.count(), count); // the pause of the last key is forgotten
}

TEST(DropdownField, showsTheFallbackForAnUnknownKeyAndTellsOnlyAnotherChoice)
{
    auto* field = new DropdownField({.label = u"Поставщик"_s});
    field->setChoices({{{}, u"Все поставщики"_s}, {u"a"_s, u"Стеклопром"_s}, {u"b"_s, u"Витраж"_s}});
    // No choice has this key, so the field shows the choice with the empty key. The first click
    // below finds the field by that text.
    field->setCurrent(u"gone"_s);
    TestWindow window(field);
    QSignalSpy choices(field, &DropdownField::chosen);
    click(window, u"Все поставщики"_s);
    click(window, u"Витраж"_s);
    ASSERT_TRUE(waitFor([&] { return choices.count() == 1; }));
    EXPECT_EQ(choices.last().first().toString(), u"b"_s);

    press(window, Qt::Key_Down); // the field has the focus again
    // Return takes the choice that is current already, which must not be told again: the count
    // stays at 1. The list is then opened once more and left with Escape, which must change
    // nothing either.
    press(window, Qt::Key_Return);
    press(window, Qt::Key_Down);
    ASSERT_TRUE(shows(window, u"Стеклопром"_s));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(hides(window, u"Стеклопром"_s));
    EXPECT_EQ(choices.count(), 1);
    EXPECT_EQ(field->current(), u"b"_s);
}

} // namespace field_test
