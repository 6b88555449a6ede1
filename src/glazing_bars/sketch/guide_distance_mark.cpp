/*
 * Shows the distance between a target and a guide as a pressable mark with a line and a label.
 * show() does the reckoning: it stores the box and the text and places the widget, and painting
 * only reads them. Labels are drawn once into pictures that are shared through Qt's pixmap cache.
 */
#include "glazing_bars/sketch/guide_distance_mark.h"

#include "drawing/glazing_bars/glazing_bar_marks.h"
#include "glazing_bars/layout_colors.h"
#include "ui/overlays/hint.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>
#include <QPainterPath>
#include <QPixmapCache>

#include <cmath>

using namespace Qt::StringLiterals;

GuideDistanceMark::GuideDistanceMark(GuideSide side, QWidget* parent) : Pressable(parent), side_(side)
{
    setHint(this, u"Нажмите, чтобы изменить расстояние"_s);
}

// The heights are relative to the area, as is `left`, so the area's corner is added for the place
// in the parent. The text is rounded to whole millimetres: 149.6 reads as 150.
void GuideDistanceMark::show(double distanceMm, double firstY, double secondY, QRect area, int left)
{
    box_ = guideDistanceBox(firstY, secondY, area.height());
    label_ = QString::number(std::round(distanceMm)) + u" мм"_s;
    setAccessibleName((side_ == GuideSide::top ? u"До жёлтой линии "_s : u"До зелёной линии "_s) + label_);
    setGeometry(area.left() + left, area.top() + qRound(box_.top), width, qRound(box_.height));
    QWidget::show();
    // Needed when the mark is already visible and its text changes while its place does not.
    update();
}

void GuideDistanceMark::keyPressEvent(QKeyEvent* event)
{
    // Qt numbers the four arrow keys in a row, from Left to Down. An ignored event goes on to the
    // parent widget.
    const bool isArrow = event->key() >= Qt::Key_Left && event->key() <= Qt::Key_Down;
    if (isArrow)
        event->ignore(); // the sketch goes to the next card
    else
        Pressable::keyPressEvent(event);
}

void GuideDistanceMark::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor color = side_ == GuideSide::top ? colors.secondaryText : bottomGuideColor(colors);
    QPainter painter(this);
    drawBox(painter, rect(), 4, stateLayer(colors.text, 2));
    // Both ends count from the top of the box, which is also the top of this widget.
    GuideDistanceMarkPainter{
        .color = colorOverWindow(color, colors), .firstY = box_.firstEnd, .secondY = box_.secondEnd}
        .paint(painter, size());
    drawLabel(painter, color);
    if (showsFocus())
        drawFocusRing(painter, rect(), 4, colors);
}

// Upwards along a long mark, beside a short one.
void GuideDistanceMark::drawLabel(QPainter& painter, const QColor& color) const
{
    constexpr double lengthForUpright = 42, besideLine = 18;
    const QPixmap label = labelPicture(color);
    const QSizeF size = label.deviceIndependentSize();
    const bool isUpright = std::abs(box_.firstEnd - box_.secondEnd) >= lengthForUpright;
    const double half = (isUpright ? size.width() : size.height()) / 2;
    // Near the edge of the area an end can lie outside the box, so the middle is brought back into
    // it.
    const double middle = std::clamp((box_.firstEnd + box_.secondEnd) / 2, 0.0, box_.height);
    painter.save();
    // Keeps the whole label inside the box. If the box is too short for it, the upper limit rises
    // to the lower one: with a half of 30 in a box 50 high, both are 30. std::clamp needs them in
    // that order.
    painter.translate(besideLine, std::clamp(middle, half, std::max(half, box_.height - half)));
    if (isUpright)
        painter.rotate(-90);
    // After the turn, x runs up the screen and y to the right, so the half length centres the
    // label along the line.
    painter.drawPixmap(QPointF(isUpright ? -half : 0, isUpright ? 0 : -half), label);
    painter.restore();
}

// With a soft edge, because guides and bars run below it.
QPixmap GuideDistanceMark::labelPicture(const QColor& color) const
{
    constexpr double edge = 2;
    const QColor ground = faded(colorsOf(this).surface, 0.9);
    const qreal ratio = devicePixelRatioF();
    // Text, both colours and pixel ratio all change the picture, so each belongs in the key.
    const QString key = u"guide-distance/%1/%2/%3/%4"_s.arg(label_, color.name(), ground.name()).arg(ratio);
    QPixmap picture;
    if (QPixmapCache::find(key, &picture))
        return picture;
    QPainterPath letters;
    letters.addText(0, 0, textFont(11, Weight::bold), label_);
    const QRectF bounds = letters.boundingRect().adjusted(-edge, -edge, edge, edge);
    // toSize() rounds to the nearest pixel, and the extra one keeps a size such as 30.4 from being
    // cut.
    picture = QPixmap((bounds.size() * ratio).toSize() + QSize(1, 1));
    picture.setDevicePixelRatio(ratio);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    // The text starts at its baseline, with letters above zero; this moves them into the picture.
    painter.translate(-bounds.topLeft());
    // The pen is centred on the outline, so half its width, the edge, lies outside. The letters
    // are filled afterwards, or the stroke would cover part of them.
    painter.strokePath(letters, QPen(ground, 2 * edge, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.fillPath(letters, color);
    QPixmapCache::insert(key, picture);
    return picture;
}
