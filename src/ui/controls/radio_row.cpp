#include "ui/controls/radio_row.h"

#include "ui/theme/colors.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

class RadioMark : public QWidget {
public:
    RadioMark() { setFixedSize(tickSize, tickSize); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const auto* row = static_cast<const Pressable*>(parentWidget());
        QPainter painter(this);
        drawRadio(painter, rect(), row->isChecked(), colorsOf(this), isEnabled());
        if (row->showsFocus())
            drawFocusRing(painter, rect(), tickSize / 2.0, colorsOf(this));
    }
};

static ToggleRowOptions radioFirst(ToggleRowOptions options)
{
    options.isMarkFirst = true;
    return options;
}

RadioRow::RadioRow(ToggleRowOptions options, QWidget* parent)
    : ToggleRow(radioFirst(std::move(options)), new RadioMark, parent)
{
    setAutoExclusive(true);
    connect(this, &RadioRow::toggled, this, &RadioRow::takeTabFocus);
}

// Tab enters a group at what is chosen in it, not at its first row.
void RadioRow::takeTabFocus()
{
    if (!isChecked() || !parentWidget())
        return;
    for (RadioRow* row : parentWidget()->findChildren<RadioRow*>(Qt::FindDirectChildrenOnly))
        row->setFocusPolicy(row == this ? Qt::StrongFocus : Qt::ClickFocus);
}
