/*
 * Draws a chip with a label, a bold value in a colour of its own and a help icon at the right end.
 * set() changes value and colour; sizeHint() and paintEvent() measure the texts with the same
 * function, so the width that is asked for fits what is painted.
 */
#include "assistant/draft_view/workspace_link_chip.h"

#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QFontMetricsF>
#include <QPainter>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int chipHeight = 28, chipPadding = 8, widestChip = 280, textSize = 13, helpIcon = 16, helpGap = 6;

const QString separator = u" · "_s;

// Rounded up, so that a fraction of a pixel is not lost when the width becomes a whole number.
qreal textWidth(const QString& text, Weight weight)
{
    return std::ceil(QFontMetricsF(textFont(textSize, weight)).horizontalAdvance(text));
}

} // namespace

WorkspaceLinkChip::WorkspaceLinkChip(const QString& label, QWidget* parent) : Pressable(parent), label_(label)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setCursor(Qt::PointingHandCursor);
    set({}, color_);
}

void WorkspaceLinkChip::set(const QString& value, QColor UiColors::*color)
{
    // An unchanged value causes no new layout and no painting.
    if (value == value_ && color == color_)
        return;
    value_ = value;
    color_ = color;
    setAccessibleName(u"%1: %2. Открыть подробности."_s.arg(label_, value));
    // The width depends on the value, so the layout has to ask for the size again.
    updateGeometry();
    update();
}

QSize WorkspaceLinkChip::sizeHint() const
{
    const qreal texts = textWidth(label_ + separator, Weight::normal) + textWidth(value_, Weight::bold);
    // Texts of 100 pixels give 100 + 16 + 6 + 16 = 138. Texts of 300 would give 338 and are held
    // at 280.
    return {std::min(widestChip, int(texts) + 2 * chipPadding + helpGap + helpIcon), chipHeight};
}

void WorkspaceLinkChip::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 8, stateLayer(colors.text));
    // The right end is kept free for the icon, so a long value cannot run under it.
    QRectF inside = QRectF(rect()).adjusted(chipPadding, 0, -chipPadding - helpIcon - helpGap, 0);
    painter.setFont(textFont(textSize));
    painter.setPen(colors.text);
    drawLine(painter, inside, label_ + separator);
    inside.setLeft(inside.left() + textWidth(label_ + separator, Weight::normal));
    painter.setFont(textFont(textSize, Weight::bold));
    painter.setPen(legible(colors.*color_, colors));
    drawLine(painter, inside, value_);
    const QRectF icon(width() - chipPadding - helpIcon, (height() - helpIcon) / 2.0, helpIcon, helpIcon);
    drawIcon(painter, icon, u"help_outline"_s, colors.secondaryText);
    if (showsFocus())
        drawFocusRing(painter, rect(), 8, colors);
}
