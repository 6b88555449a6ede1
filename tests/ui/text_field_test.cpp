#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/fields/growing_text_edit.h"
#include "ui/fields/text_field.h"

#include <gtest/gtest.h>
#include <QClipboard>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QSignalSpy>
#include <QTest>
#include <QValidator>

namespace text_field_test {

using namespace Qt::StringLiterals;

TEST(TextField, anEqualTextLeavesTheCursorAndOnlyPeopleEdit)
{
    TextField field;
    QSignalSpy edits(&field, &TextField::edited);
    field.setText(u"Иванов"_s);
    EXPECT_EQ(edits.count(), 0);
    auto* line = field.findChild<QLineEdit*>();
    line->setCursorPosition(2);
    QTest::keyClicks(line, u"xy"_s);
    EXPECT_EQ(edits.count(), 2);
    field.setText(field.text()); // what a screen does on each refresh
    EXPECT_EQ(line->cursorPosition(), 4);
}

TEST(TextField, whoGoesOnTypingInAFilledFormAddsToItsText)
{
    auto* field = new TextField;
    field->setText(u"Иванов"_s);
    const TestWindow window(field);
    field->editor()->setFocus();
    typeKeys(window, u" А"_s);
    EXPECT_EQ(field->text(), u"Иванов А"_s);
}

TEST(TextField, aHelpThatJustDoesNotFitTakesTwoLines)
{
    const QString help = u"Оставьте пустым, чтобы наследовать значение; сейчас оно не настроено."_s;
    TextField field({.help = help});
    field.resize(400, 120);
    field.show();
    for (const QLabel* label : field.findChildren<QLabel*>())
        if (label->text() == help)
            EXPECT_GE(label->height(), label->heightForWidth(label->width()));
}

// Takes the letters out, as the field of a phone number does.
class WithoutLetters : public QValidator {
public:
    using QValidator::QValidator;
    State validate(QString& input, int& cursor) const override
    {
        input.removeIf([](QChar sign) { return sign.isLetter(); });
        cursor = std::min(cursor, int(input.size()));
        return Acceptable;
    }
};

TEST(TextField, isMeasuredWhenItIsCleanAndTellsWhatDidNotFit)
{
    auto* field = new TextField({.limit = 17});
    const TestWindow window(field);
    auto* line = field->findChild<QLineEdit*>();
    line->setValidator(new WithoutLetters(line));
    line->insert(u"Телефон+7917 123-45-67"_s);
    EXPECT_EQ(field->text(), u"+7917 123-45-67"_s);
    field->editor()->setFocus();
    line->setCursorPosition(0);
    typeKeys(window, u"123"_s);
    EXPECT_EQ(field->text(), u"12+7917 123-45-67"_s);
    EXPECT_TRUE(findShown(window, u"Не больше 17 символов"_s));
}

TEST(TextField, severalLinesGrowWithTheTextAndStopAtTheLimit)
{
    TextField field({.limit = 10, .leastLines = 1, .mostLines = 3});
    field.resize(300, 100);
    field.show();
    auto* lines = field.findChild<QPlainTextEdit*>();
    const int one = field.sizeHint().height();
    field.setText(u"a\nb"_s);
    const int two = field.sizeHint().height();
    EXPECT_GT(two, one);
    field.setText(u"a\nb\nc\nd\ne"_s);
    EXPECT_EQ(field.sizeHint().height() - two, two - one); // three lines, then it scrolls

    lines->moveCursor(QTextCursor::Start);
    QTest::keyClicks(lines, u"123"_s);
    EXPECT_EQ(field.text(), u"1a\nb\nc\nd\ne"_s); // the surplus of what was typed goes, never the end of the text
}

TEST(TextField, aTextThatTookSeveralLinesLeavesNoRoomBehind)
{
    TextField field({.leastLines = 1, .mostLines = 5});
    field.resize(200, 100);
    field.show();
    const int one = field.sizeHint().height();
    field.setText(u"окно 1300 на 1400, две створки, правая поворотно-откидная"_s);
    EXPECT_GT(field.sizeHint().height(), one);
    field.setText({});
    EXPECT_EQ(field.sizeHint().height(), one);
}

TEST(TextField, anEmptyClipboardPastesNothing)
{
    TextField field({.leastLines = 1, .mostLines = 3});
    field.setText(u"Позвонить"_s);
    QGuiApplication::clipboard()->setMimeData(new QMimeData);
    QTest::keyClick(field.findChild<QPlainTextEdit*>(), Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(field.text(), u"Позвонить"_s);
}

TEST(TextField, aLongHintIsNotCutAndTheFieldDoesNotShrinkBelowIt)
{
    TextField field({.hint = u"Спросите о доступных данных компании"_s, .leastLines = 1, .mostLines = 3});
    TextField other({.leastLines = 1, .mostLines = 3});
    for (TextField* each : {&field, &other}) {
        each->resize(200, 100);
        each->show();
    }
    const int height = field.sizeHint().height();
    EXPECT_GT(height, other.sizeHint().height());
    field.setText(u"Да"_s);
    EXPECT_EQ(field.sizeHint().height(), height);
}

// As in the assistant, whose window was widened: the chat moves beside the drawing.
TEST(TextField, aHintThatNeedsAnotherLineInANarrowerFieldIsPaintedWhole)
{
    GrowingTextEdit field(1, 3, 0);
    QObject::connect(&field, &GrowingTextEdit::heightWanted, &field, [&](int height) { field.setFixedHeight(height); });
    field.setHintText(u"Спросите о доступных данных компании"_s);
    field.resize(600, 19);
    field.show();
    const int one = field.viewport()->height();
    field.resize(200, one);
    EXPECT_GT(field.viewport()->height(), one);
    EXPECT_EQ(field.viewport()->height(), field.height());
}

} // namespace text_field_test
