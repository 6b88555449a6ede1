/*
 * A toggle row whose mark is a painted switch.
 */
#include "ui/switch_row.h"

#include "ui/colors.h"
#include "ui/marks.h"

#include <QPainter>

class SwitchMark : public QWidget {
public:
    SwitchMark() { setFixedSize(switchWidth, switchHeight); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        // The mark keeps no state and asks the button at each paint. The cast is unchecked, so the
        // direct parent must be a QAbstractButton.
        const bool isOn = static_cast<const QAbstractButton*>(parentWidget())->isChecked();
        QPainter painter(this);
        drawSwitch(painter, rect(), isOn, colorsOf(this), isEnabled());
    }
};

SwitchRow::SwitchRow(const ToggleRowOptions& options, QWidget* parent) : ToggleRow(options, new SwitchMark, parent) { }
