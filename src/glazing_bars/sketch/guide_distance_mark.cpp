#include "glazing_bars/sketch/guide_distance_mark.h"

#include "drawing/glazing_bars/glazing_bar_marks.h"
#include "glazing_bars/layout_colors.h"
#include "ui/overlays/hint.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

using namespace Qt::StringLiterals;

GuideDistanceMark::GuideDistanceMark(GuideSide side, QWidget* parent) : Pressable(parent), side_(side)
{
    setHint(this, u"Нажмите, чтобы изменить расстояние"_s);
}

void GuideDistanceMark::show(double distanceMm, double firstY, double secondY, QRect area, int left)
{
    box_ = guideDistanceBox(firstY, secondY, area.height());
    label_ = QString::number(std::round(distanceMm)) + u" мм"_s;
    setAccessibleName((side_ == GuideSide::top ? u"До жёлтой линии "_s : u"До зелёной линии "_s) + label_);
    setGeometry(area.left() + left, area.top() + qRound(box_.top), width, qRound(box_.height));
    QWidget::show();
    update();
}

void GuideDistanceMark::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor color = side_ == GuideSide::top ? colors.secondaryText : bottomGuideColor(colors);
    QPainter painter(this);
    drawBox(painter, rect(), 4, stateLayer(colors.text, 2));
    GuideDistanceMarkPainter{.color = color, .firstY = box_.firstEnd, .secondY = box_.secondEnd}.paint(painter, size());
    drawLabel(painter, color);
    if (showsFocus())
        drawFocusRing(painter, rect(), 4, colors);
}

// Upwards along a long mark, beside a short one; with a soft edge, because guides and bars run below it.
void GuideDistanceMark::drawLabel(QPainter& painter, const QColor& color) const
{
    constexpr double lengthForUpright = 42, besideLine = 16, lineHeight = 20;
    const QFont font = textFont(11, Weight::bold);
    QPainterPath letters;
    letters.addText(0, 0, font, label_);
    const QRectF bounds = letters.boundingRect();
    const double middle = std::clamp((box_.firstEnd + box_.secondEnd) / 2, 0.0, box_.height);
    if (std::abs(box_.firstEnd - box_.secondEnd) >= lengthForUpright) {
        const double half = lengthForUpright / 2;
        painter.translate(besideLine + 8, std::clamp(middle, half, std::max(half, box_.height - half)));
        painter.rotate(-90);
        painter.translate(-bounds.center());
    } else {
        const double half = lineHeight / 2;
        const double place = std::clamp(middle, half, std::max(half, box_.height - half));
        painter.translate(besideLine + 2 - bounds.left(), place - bounds.center().y());
    }
    painter.setRenderHint(QPainter::Antialiasing);
    painter.strokePath(
        letters, QPen(faded(colorsOf(this).surface, 0.9), 3, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(letters, color);
}
