/*
 * Paints a picture in a widget of fixed size, or initials or an icon on a tinted box when there is
 * none to draw. Decoding happens inside the paint event, on the GUI thread; the shared cache
 * spares later paints the work. The bytes and their key must change together, because the cache is
 * asked by key alone.
 */
#include "ui/display/picture_view.h"

#include "ui/display/pictures.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

PictureView::PictureView(const PictureViewOptions& options, QWidget* parent) : QWidget(parent), options_(options)
{
    setFixedSize(options.size);
}

void PictureView::setBytes(const QByteArray& bytes)
{
    bytes_ = bytes;
    key_ = pictureKey(bytes);
    update();
}

void PictureView::setInitials(const QString& initials)
{
    options_.initials = initials;
    update();
}

void PictureView::paintEvent(QPaintEvent* /*event*/)
{
    const QPixmap picture = decodedPicture(bytes_, key_, size(), devicePixelRatioF());
    QPainter painter(this);
    if (picture.isNull())
        return drawFallback(painter);
    if (options_.radius) {
        QPainterPath shape;
        shape.addRoundedRect(rect(), options_.radius, options_.radius);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setClipPath(shape);
    }
    // The picture fills the box in one direction at least: one of 100x50 becomes 48x24 in a box of
    // 48x48 and is placed 12 from the top.
    QRectF place({}, picture.deviceIndependentSize());
    place.moveCenter(QRectF(rect()).center());
    painter.drawPixmap(place.topLeft(), picture);
}

void PictureView::drawFallback(QPainter& painter) const
{
    const UiColors& colors = colorsOf(this);
    if (options_.icon.isEmpty() && options_.initials.isEmpty())
        return;
    drawBox(painter, rect(), options_.radius, faded(colors.main, choiceShare));
    const int less = std::min(width(), height());
    // Initials win over the icon when both are set.
    if (options_.initials.isEmpty()) {
        QRectF place(0, 0, less / 2, less / 2);
        place.moveCenter(QRectF(rect()).center());
        return drawIcon(painter, place, options_.icon, colors.main);
    }
    // The text grows with the shorter side, 18 for a side of 48, but never falls below 10.
    painter.setFont(textFont(std::max(10, less * 3 / 8), Weight::medium));
    painter.setPen(colors.main);
    painter.drawText(rect(), Qt::AlignCenter, options_.initials);
}
