/*
 * Makes a check box row from a toggle row by putting a tick mark first. The mark asks the row for
 * its checked state and focus at each paint, and keeps the partly state itself.
 */
#include "ui/controls/check_row.h"

#include "ui/theme/colors.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

// Casts its parent to Pressable unchecked, so it can stand directly in such a row and nowhere
// else.
class TickMark : public QWidget {
public:
    TickMark() { setFixedSize(tickSize, tickSize); }

    bool isPartly = false;

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const auto* row = static_cast<const Pressable*>(parentWidget());
        const auto state = isPartly ? Qt::PartiallyChecked : row->isChecked() ? Qt::Checked : Qt::Unchecked;
        QPainter painter(this);
        drawTick(painter, rect(), state, colorsOf(this), isEnabled());
        if (row->showsFocus())
            drawFocusRing(painter, rect(), 5, colorsOf(this));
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
    // A press on a partly chosen row checks it, and this then clears the partly flag.
    connect(this, &CheckRow::toggled, this, [this] { setPartly(false); });
}

void CheckRow::setPartly(bool isPartly)
{
    // Has to precede the flag: unchecking emits toggled, and the handler would clear the flag
    // again.
    if (isPartly)
        setChecked(false);
    static_cast<TickMark*>(mark())->isPartly = isPartly;
    mark()->update();
}
