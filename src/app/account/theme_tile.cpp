#include "app/account/theme_tile.h"

#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"
#include "ui/theme/theme.h"

#include <QPainter>
#include <QPainterPath>

ThemeTile::ThemeTile(int themeIndex, QWidget* parent) : Pressable(parent), themeIndex_(themeIndex)
{
    setAccessibleName(themeNames()[themeIndex]);
    setObjectName(QStringLiteral("theme-tile-%1").arg(themeIndex));
}

void ThemeTile::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    setAccessibleDescription(isSelected ? QStringLiteral("Выбрано") : QString());
    update();
}

void ThemeTile::paintEvent(QPaintEvent*)
{
    const UiColors& colors = colorsOf(this);
    const auto& [top, bottom, middle] = appThemes()[themeIndex_].swatches;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);

    const QRectF swatch((width() - 60) / 2.0, 2, 60, 44);
    QPainterPath rounded;
    rounded.addRoundedRect(swatch, 8, 8);
    painter.save();
    painter.setClipPath(rounded);
    painter.fillRect(swatch, middle);
    painter.fillRect(QRectF(swatch.topLeft(), QSizeF(60, 12)), top);
    painter.fillRect(QRectF(swatch.left(), swatch.bottom() - 4, 60, 4), bottom);
    painter.restore();
    drawBox(painter, swatch, 8, {}, isSelected_ ? colors.accent : colors.fieldOutline, isSelected_ ? 2 : 1);
    if (showsFocus())
        drawFocusRing(painter, QRectF(rect()), 8, colors);

    painter.setFont(textFont(11, isSelected_ ? Weight::bold : Weight::normal));
    painter.setPen(isSelected_ ? colors.accent : colors.secondaryText);
    painter.drawText(QRectF(0, 50, width(), 16), Qt::AlignCenter, themeNames()[themeIndex_]);
}
