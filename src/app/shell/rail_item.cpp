#include "app/shell/rail_item.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

namespace {
constexpr int pillWidth = 56, pictogram = 22;
constexpr int wrapped = Qt::AlignHCenter | Qt::AlignTop | Qt::TextWordWrap;
} // namespace

RailItem::RailItem(const ShellDestination& destination, QWidget* parent) : Pressable(parent), destination_(destination)
{
    setText(destination.label);
    setAccessibleName(destination.label);
    setObjectName("rail-" + destination.path.sliced(1).replace(u'/', u'-'));
}

void RailItem::setSelected(bool isSelected)
{
    if (isSelected == isSelected_)
        return;
    isSelected_ = isSelected;
    setAccessibleDescription(isSelected ? QStringLiteral("Выбрано") : QString());
    update();
}

void RailItem::setTight(bool isTight)
{
    if (std::exchange(isTight_, isTight) != isTight)
        updateGeometry();
}

int RailItem::textHeight() const
{
    const QFontMetrics metrics(textFont(12, Weight::bold)); // the wider of the two, so that choosing moves nothing
    return metrics.boundingRect(QRect(0, 0, itemWidth - 12, 100), wrapped, destination_.label).height();
}

QSize RailItem::sizeHint() const
{
    const auto [edge, pill, gap] = heights();
    return {itemWidth, edge + pill + gap + textHeight() + edge};
}

void RailItem::paintEvent(QPaintEvent*)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const auto [edge, pillHeight, gap] = heights();
    const QRectF pill((itemWidth - pillWidth) / 2.0, edge, pillWidth, pillHeight);
    if (isSelected_)
        drawBox(painter, pill, pillHeight / 2.0, colors.rail.indicator);
    if (const QColor layer = stateLayer(colors.text); layer.alpha() > 0)
        drawBox(painter, pill, pillHeight / 2.0, layer);
    if (showsFocus())
        drawFocusRing(painter, QRectF(rect()).adjusted(2, 0, -2, 0), 8, colors);

    const QRectF icon(pill.center() - QPointF(pictogram, pictogram) / 2, QSizeF(pictogram, pictogram));
    drawIcon(painter, icon, isSelected_ ? destination_.selectedIcon : destination_.icon,
        isSelected_ ? colors.rail.chosenIcon : legible(colors.rail.other, colors));
    painter.setFont(textFont(12, isSelected_ ? Weight::bold : Weight::normal));
    painter.setPen(isSelected_ ? colors.rail.chosenText : legible(colors.rail.other, colors));
    painter.drawText(QRectF(6, pill.bottom() + gap, itemWidth - 12, textHeight() + 2), wrapped, destination_.label);
}
