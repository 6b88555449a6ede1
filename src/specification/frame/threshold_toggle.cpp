#include "specification/frame/threshold_toggle.h"

#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QLayout>
#include <QPainter>

using namespace Qt::StringLiterals;

AluminiumThresholdToggle::AluminiumThresholdToggle(QWidget* parent) : CheckRow({.text = u"Алюминиевый порог"_s}, parent)
{
    layout()->setContentsMargins(12, 10, 12, 10);
}

void AluminiumThresholdToggle::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 10, colors.surface, isChecked() ? colors.main : colors.outline, isChecked() ? 1.5 : 1);
    drawBox(painter, rect(), 10, stateLayer(colors.text));
}
