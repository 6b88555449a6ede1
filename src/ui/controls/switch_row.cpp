/*
 * Adds a sliding switch to a toggle row: the row holds the state, and the mark glides after it.
 */
#include "ui/controls/switch_row.h"

#include "ui/theme/animate.h"
#include "ui/theme/colors.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

class SwitchMark : public QWidget {
public:
    SwitchMark() { setFixedSize(switchWidth, switchHeight); }
    void turn(bool isOn) { position_.glideTo(isOn); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawSwitch(painter, rect(), position_, colorsOf(this), isEnabled());
        // The cast relies on the mark being a direct child of its row.
        if (static_cast<const Pressable*>(parentWidget())->showsFocus())
            drawFocusRing(painter, rect(), switchHeight / 2.0, colorsOf(this));
    }

private:
    GlidingValue position_{this, 120};
};

SwitchRow::SwitchRow(const ToggleRowOptions& options, QWidget* parent) : ToggleRow(options, new SwitchMark, parent)
{
    // Listening to toggled moves the switch for changes made from code too.
    connect(this, &SwitchRow::toggled, this, [this](bool isOn) { static_cast<SwitchMark*>(mark())->turn(isOn); });
}
