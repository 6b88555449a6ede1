#include "ui/fields/number_field.h"

#include <QEvent>
#include <QLineEdit>
#include <QValidator>

using namespace Qt::StringLiterals;

// Refuses what is no number. "12 500 ₽" may be pasted, but "10-12" never becomes 1012.
class NumberFilter : public QValidator {
public:
    NumberFilter(Digits digits, QObject* parent) : QValidator(parent), digits_(digits) { }

    State validate(QString& input, int& cursor) const override
    {
        const auto isPart = [this](QChar c) { return isDigit(c) || isMark(c); };
        const qsizetype first = std::ranges::find_if(input, isPart) - input.cbegin();
        const qsizetype afterLast = std::find_if(input.crbegin(), input.crend(), isPart).base() - input.cbegin();
        QString kept;
        int keptCursor = 0;
        for (qsizetype i = first; i < afterLast; ++i) {
            const bool isLateSign = input[i] == u'-' && !kept.isEmpty();
            if (isLateSign || (!isPart(input[i]) && !input[i].isSpace()))
                return Invalid;
            if (isPart(input[i])) {
                kept += input[i];
                keptCursor += i < cursor;
            }
        }
        if (kept != input) {
            input = kept;
            cursor = keptCursor;
        }
        return Acceptable; // anything less would keep Enter from being told
    }

private:
    static bool isDigit(QChar c) { return c >= u'0' && c <= u'9'; }
    bool isMark(QChar c) const
    {
        const bool hasSign = digits_ == Digits::withSign || digits_ == Digits::withSignAndDecimals;
        const bool hasDecimals = digits_ == Digits::withDecimals || digits_ == Digits::withSignAndDecimals;
        return (hasDecimals && (c == u',' || c == u'.')) || (hasSign && c == u'-');
    }

    Digits digits_;
};

NumberField::NumberField(Digits digits, const TextFieldOptions& options, QWidget* parent) : TextField(options, parent)
{
    line()->setValidator(new NumberFilter(digits, this));
    line()->setInputMethodHints(digits == Digits::only ? Qt::ImhDigitsOnly : Qt::ImhFormattedNumbersOnly);
    line()->installEventFilter(this);
}

// The first click selects the number: whoever comes writes another one, and a "10" before the old "0" would be a
// hundred.
bool NumberField::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::FocusIn || event->type() == QEvent::KeyPress)
        isUntouched_ = event->type() == QEvent::FocusIn;
    else if (event->type() == QEvent::MouseButtonRelease && std::exchange(isUntouched_, false)
        && !line()->hasSelectedText())
        line()->selectAll();
    return TextField::eventFilter(watched, event);
}
