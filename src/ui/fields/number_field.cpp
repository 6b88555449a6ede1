#include "ui/fields/number_field.h"

#include "core/json.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QRegularExpression>
#include <QValidator>

#include <algorithm>

using namespace Qt::StringLiterals;

static bool isWhole(Digits digits)
{
    return digits == Digits::only || digits == Digits::withSign;
}

static bool isDigit(QChar c)
{
    return c >= u'0' && c <= u'9';
}
static bool isMark(QChar c)
{
    return c == u',' || c == u'.' || c == u'-';
}

// One sign for each meaning. A tab or a line's end parts two cells of a table, so they are no blanks.
static QString plainSigns(QString text)
{
    for (QChar& c : text)
        if (c == u'\u2212' || c == u'\u2013')
            c = u'-';
        else if (c.isSpace() && c != u'\t' && c != u'\n' && c != u'\r')
            c = u' ';
    return text;
}

// Takes a number out of the words around it, "руб. 1500" or "1 234,50 руб.", and its groups of three together, also
// while they are being typed. What has something else between its digits is refused whole.
class NumberFilter : public QValidator {
public:
    NumberFilter(Digits digits, int limit, QObject* parent) : QValidator(parent), digits_(digits), limit_(limit) { }

    State validate(QString& input, int& cursor) const override
    {
        const QString text = plainSigns(input);
        const auto [first, end] = numberIn(text);
        const auto isPart = [](QChar c) { return isDigit(c) || isMark(c) || c == u' '; };
        const QString number = text.sliced(first, end - first);
        const bool hasSign = digits_ == Digits::withSign || digits_ == Digits::withSignAndDecimals;
        if (!std::ranges::all_of(number, isPart) || (number.isEmpty() && !text.trimmed().isEmpty())
            || (number.startsWith(u'-') && !hasSign))
            return Invalid;
        const qsizetype grouped = endOfGroups(number);
        QString kept;
        qsizetype before = 0; // the cursor
        for (qsizetype i = 0; i < number.size(); ++i) {
            if (number[i] == u' ' && (i < grouped || kept == u"-"))
                continue;
            kept += number[i];
            before += first + i < cursor;
        }
        if (limit_ && QStringView(kept).trimmed().size() > limit_)
            return Invalid;
        if (grouped)
            joined_ = number.first(grouped).remove(u' ');
        if (kept != input) {
            input = kept;
            cursor = int(before);
        }
        return Acceptable; // anything less would keep Enter from being told
    }

private:
    // Where groups of three end: "1 250 000", and the "1250 000" that comes of it when the second blank is typed.
    qsizetype endOfGroups(const QString& number) const
    {
        static const QRegularExpression groups(u"\\A-?\\d{1,3}( \\d{3})+(?!\\d| \\d)"_s);
        static const QRegularExpression next(u"\\A \\d{3}(?!\\d| \\d)"_s);
        if (const auto match = groups.match(number); match.hasMatch())
            return match.capturedLength();
        const bool goesOn = !joined_.isEmpty() && number.startsWith(joined_);
        const auto match = goesOn ? next.match(number.sliced(joined_.size())) : QRegularExpressionMatch();
        return match.hasMatch() ? joined_.size() + match.capturedLength() : 0;
    }

    // From its sign or mark, unless that ends a word, to its last digit, or to the end while it is still being typed.
    static std::pair<qsizetype, qsizetype> numberIn(const QString& text)
    {
        const qsizetype size = text.size(), digit = std::ranges::find_if(text, isDigit) - text.cbegin();
        qsizetype first = digit, end = size;
        while (first > 0 && isMark(text[first - 1]))
            --first;
        if (first > 0 && text[first - 1] != u' ')
            first = digit;
        if (const QString before = text.first(first).trimmed(); before == u"-") // as "− 5 %" is printed
            first = text.indexOf(u'-');
        while (end > first && (isMark(text[end - 1]) || text[end - 1] == u' '))
            --end;
        if (end > first && isDigit(text[end - 1]))
            return {first, size};
        while (end > first && !isDigit(text[end - 1]))
            --end;
        return {first, digit == size ? size : end};
    }

    Digits digits_;
    int limit_;
    mutable QString joined_; // the groups that were typed last, without their blanks
};

static TextFieldOptions withoutLimit(TextFieldOptions options)
{
    options.limit = 0; // cut after its last place a number would be another one
    return options;
}

NumberField::NumberField(Digits digits, const TextFieldOptions& options, QWidget* parent)
    : TextField(withoutLimit(options), parent), digits_(digits)
{
    line()->setValidator(new NumberFilter(digits, options.limit, this));
    line()->setInputMethodHints(digits == Digits::only ? Qt::ImhDigitsOnly : Qt::ImhFormattedNumbersOnly);
    line()->installEventFilter(this);
    connect(this, &TextField::changed, this, [this] { isRefused_ = false; });
    connect(line(), &QLineEdit::inputRejected, this, [this, limit = options.limit] {
        isRefused_ = true;
        refuse(limit && text().size() >= limit ? tooLongText(limit) : u"Укажите число"_s);
    });
}

QString NumberField::problem() const
{
    const QString typed = text().trimmed();
    if (typed.isEmpty())
        return {};
    if (isWhole(digits_))
        return parseInteger(typed) ? QString() : u"Укажите целое число"_s;
    return parseNumericText(QStringView(typed)) ? QString() : u"Укажите число"_s;
}

// A letter is refused alone. After a refused text the first Enter does nothing: it would confirm the old number.
bool NumberField::takeKey(const QKeyEvent& key)
{
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    const QString sign = plainSigns(key.text());
    if (isEnter && std::exchange(isRefused_, false)) {
        selectAll();
        return true;
    }
    if (key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier)) // it pastes, say
        return false;
    if (sign.isEmpty() || !sign[0].isPrint() || isDigit(sign[0]) || isMark(sign[0]) || sign[0] == u' ')
        return false;
    refuse(u"Укажите число"_s);
    return true;
}

// The first click selects the number, also with a hand that trembles, and beside it in the box: whoever comes writes
// another one, and a "10" before the old "0" would be a hundred. Whoever comes back from another window goes on typing.
bool NumberField::eventFilter(QObject* watched, QEvent* event)
{
    const auto place = [event] { return static_cast<const QMouseEvent*>(event)->position(); };
    if (event->type() == QEvent::FocusIn) {
        const Qt::FocusReason reason = static_cast<const QFocusEvent*>(event)->reason();
        isUntouched_ |= reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason;
        if (reason == Qt::MouseFocusReason)
            line()->selectAll();
    } else if (event->type() == QEvent::MouseButtonPress) {
        pressedAt_ = place();
    } else if (event->type() == QEvent::MouseButtonRelease) {
        const bool isClick = (place() - pressedAt_).manhattanLength() < QApplication::startDragDistance();
        if (std::exchange(isUntouched_, false) && isClick)
            line()->selectAll();
    } else if (event->type() == QEvent::KeyPress) {
        isUntouched_ = false;
        if (takeKey(static_cast<const QKeyEvent&>(*event)))
            return true;
    }
    return TextField::eventFilter(watched, event);
}
