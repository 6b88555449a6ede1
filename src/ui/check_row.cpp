/*
 * Puts a tick mark before the text of a toggle row and adds a third, partly checked state. The
 * mark reads the checked state from the row and holds just the partly flag itself.
 */
#include "ui/check_row.h"

#include "ui/colors.h"
#include "ui/marks.h"

#include <QPainter>

// Must be the direct child of a QAbstractButton, as painting casts the parent unchecked.
class TickMark : public QWidget {
public:
    TickMark() { setFixedSize(tickSize, tickSize); }

    bool isPartly = false;

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const bool isChecked = static_cast<const QAbstractButton*>(parentWidget())->isChecked();
        const auto state = isPartly ? Qt::PartiallyChecked : isChecked ? Qt::Checked : Qt::Unchecked;
        QPainter painter(this);
        drawTick(painter, rect(), state, colorsOf(this), isEnabled());
    }
};

static ToggleRowOptions markFirst(ToggleRowOptions options)
{
    options.isMarkFirst = true;
    return options;
}

CheckRow::CheckRow(ToggleRowOptions options, QWidget* parent)
    : ToggleRow(markFirst(std::move(options)), new TickMark, parent)
{
    connect(this, &CheckRow::toggled, this, [this] { setPartly(false); });
}

void CheckRow::setPartly(bool isPartly)
{
    // Unchecking a checked row emits toggled, whose handler clears the flag, so this has to come
    // before the flag is set.
    if (isPartly)
        setChecked(false);
    static_cast<TickMark*>(mark())->isPartly = isPartly;
    mark()->update();
}
