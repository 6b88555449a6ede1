/*
 * Shows one picture that can be zoomed and moved. The view is held in zoom_ and middle_; whatever
 * changes it goes through lookAt(), which keeps both in range, asks for a paint and restarts a
 * timer. When that runs out, drawSharply() has the visible part drawn on another thread. A paint
 * uses this drawing as it is while its Sight equals the current one, and stretched material
 * otherwise.
 */
#include "ui/display/picture_viewer.h"

#include "core/busy.h"
#include "ui/display/pictures.h"
#include "ui/focus/tab_order.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>
#include <QPainterPath>
#include <QtConcurrentRun>

#include <cmath>

using namespace Qt::StringLiterals;

static constexpr double mostZoom = 16;
static constexpr int viewerPadding = 16, viewerRadius = 8;

PictureViewer::PictureViewer(const QString& url, QWidget* parent)
    : QWidget(parent), bytes_(bytesOfDataUrl(url)), spinner_(this)
{
    setFocusPolicy(Qt::StrongFocus);
    setMinimumSize(120, 120);
    rest_.setSingleShot(true);
    // Every lookAt() starts the 120 ms afresh, so a quick run of wheel or mouse events does not
    // ask for a drawing at each step.
    rest_.setInterval(120);
    connect(&rest_, &QTimer::timeout, this, &PictureViewer::drawSharply);
}

QSizeF PictureViewer::room() const
{
    return QSizeF(size()).shrunkBy({viewerPadding, viewerPadding, viewerPadding, viewerPadding});
}

// On whole pixels, so that the sharp drawing is shown as it is.
QRectF PictureViewer::place() const
{
    // At zoom 1 the picture fits the room, and zoom_ multiplies that size. In a widget of 432x232
    // the room is 400x200; a picture of these proportions is 800x400 at zoom 2, and with middle_
    // at 0.5 its corner lies at (-184, -84).
    const QSizeF size = whole_.deviceIndependentSize().scaled(room(), Qt::KeepAspectRatio) * zoom_;
    const QPointF corner = QRectF(rect()).center() - QPointF(middle_.x() * size.width(), middle_.y() * size.height());
    return {corner.toPoint(), size.toSize().expandedTo({1, 1})};
}

QRectF PictureViewer::placeOf(const QRectF& part) const
{
    const QRectF whole = place();
    return {whole.left() + part.left() * whole.width(), whole.top() + part.top() * whole.height(),
        part.width() * whole.width(), part.height() * whole.height()};
}

PictureViewer::Sight PictureViewer::sight() const
{
    // Cuts the picture to the widget, padding included. In the example of place() the part starts
    // at 184 / 800 = 0.23 of the width and is 432 / 800 = 0.54 wide.
    const QRectF whole = place(), seen = whole & QRectF(rect());
    return {.part = {(seen.left() - whole.left()) / whole.width(), (seen.top() - whole.top()) / whole.height(),
                seen.width() / whole.width(), seen.height() / whole.height()},
        .pixels = (seen.size() * devicePixelRatioF()).toSize()};
}

void PictureViewer::lookAt(double zoom, QPointF middle)
{
    zoom_ = std::clamp(zoom, 1.0, mostZoom);
    // At zoom 2 the middle may lie between 0.25 and 0.75. At zoom 1 both limits are 0.5, so
    // callers that show the whole can pass an empty point.
    const double edge = 0.5 / zoom_; // no more empty border than around the whole
    middle_ = {std::clamp(middle.x(), edge, 1 - edge), std::clamp(middle.y(), edge, 1 - edge)};
    if (zoom_ > 1)
        setCursor(grip_.isNull() ? Qt::OpenHandCursor : Qt::ClosedHandCursor);
    else
        unsetCursor();
    rest_.start();
    update();
}

void PictureViewer::zoomBy(double factor, QPointF fixed)
{
    const QRectF before = place();
    // Limited here as well as in lookAt(), because the new middle must be worked out for the zoom
    // that is really reached; otherwise the picture would slide at either limit.
    const double zoom = std::clamp(zoom_ * factor, 1.0, mostZoom);
    const QSizeF after = before.size() * (zoom / zoom_);
    const QPointF onPicture = fixed - before.topLeft(), fromMiddle = fixed - QRectF(rect()).center();
    // The share of the picture under the fixed point, less its distance from the centre in shares
    // of the new size. With a width of 400 from 0 to 400, a fixed x of 100 and a doubled zoom:
    // 0.25 + 100 / 800 = 0.375, which puts the left edge at -100 and the same share at 100 again.
    // Near an edge lookAt() may still shift it.
    lookAt(zoom,
        {onPicture.x() / before.width() - fromMiddle.x() / after.width(),
            onPicture.y() / before.height() - fromMiddle.y() / after.height()});
}

void PictureViewer::moveBy(QPointF distance)
{
    const QSizeF size = place().size();
    // The picture follows the distance, so the middle goes the other way.
    lookAt(zoom_, middle_ - QPointF(distance.x() / size.width(), distance.y() / size.height()));
}

// One drawing at a time; afterwards it looks whether something has moved.
Task<> PictureViewer::drawSharply()
{
    if (isDrawing_ || bytes_.isEmpty() || room().isEmpty())
        co_return;
    isDrawing_ = true;
    const BusyGuard drawing(this, [this] { isDrawing_ = false; });
    // Decoded once and kept through later resizes: place() needs only its proportions, and the
    // sharp part covers the loss of detail.
    if (whole_.isNull()) {
        spinner_.setActive(true);
        whole_ = co_await decodePicture(bytes_, pictureKey(bytes_), room().toSize(), devicePixelRatioF());
        spinner_.setActive(false);
        if (whole_.isNull())
            bytes_.clear(); // it is no picture
        update();
    }
    while (!whole_.isNull() && sight() != sharp_) {
        // Remembered before the wait, since the view can move during it. sharp_ must describe what
        // the image really holds; the loop then draws again until it equals the current view.
        const Sight wanted = sight();
        const QImage image = co_await QtConcurrent::run(drawnPart, bytes_, wanted.part, wanted.pixels);
        sharp_ = wanted;
        sharpImage_ = image;
        sharpImage_.setDevicePixelRatio(devicePixelRatioF());
        update();
    }
}

void PictureViewer::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), viewerRadius, pictureSheet(colors), colors.outline);
    QRectF sign(0, 0, 32, 32);
    sign.moveCenter(QRectF(rect()).center());
    if (bytes_.isEmpty())
        drawIcon(painter, sign, u"image_not_supported"_s, colors.secondaryText);
    else if (whole_.isNull())
        spinner_.draw(painter, sign, colors.accent);
    else
        drawPicture(painter);
    if (showsFocusRing(*this))
        drawFocusRing(painter, rect(), viewerRadius, colors);
}

void PictureViewer::drawPicture(QPainter& painter) const
{
    QPainterPath inside;
    // One pixel smaller on each side, so that the picture does not cover the outline.
    inside.addRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), viewerRadius - 1, viewerRadius - 1);
    painter.save();
    painter.setClipPath(inside);
    if (sharp_ == sight()) {
        painter.drawImage((place() & QRectF(rect())).topLeft(), sharpImage_);
    } else {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawPixmap(place(), whole_, whole_.rect());
        // The last sharp part is laid where it belongs in the present view. The sheet goes under
        // it because its background is transparent and the coarse lines would show through.
        const QRectF part = placeOf(sharp_.part);
        painter.fillRect(part, pictureSheet(colorsOf(this)));
        painter.drawImage(part, sharpImage_, sharpImage_.rect());
    }
    painter.restore();
}

void PictureViewer::resizeEvent(QResizeEvent* /*event*/)
{
    // The same view, but its size in pixels has changed, so the timer has to lead to a new sharp
    // drawing.
    lookAt(zoom_, middle_);
    if (whole_.isNull())
        drawSharply(); // at once
}

void PictureViewer::wheelEvent(QWheelEvent* event)
{
    constexpr double notchesToDouble = 4, notch = 120;
    // One notch multiplies the zoom by the fourth root of 2, about 1.19. Being a power, the same
    // turn back undoes it exactly, unless a limit was met.
    zoomBy(std::exp2(event->angleDelta().y() / notch / notchesToDouble), event->position());
    event->accept();
}

void PictureViewer::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    grip_ = event->position();
    // Changes nothing in the view; it is called for the cursor, which depends on grip_.
    lookAt(zoom_, middle_);
}

void PictureViewer::mouseMoveEvent(QMouseEvent* event)
{
    // The grip moves along with the mouse, so each event passes on only the distance since the one
    // before.
    if (!grip_.isNull())
        moveBy(event->position() - std::exchange(grip_, event->position()));
}

void PictureViewer::mouseReleaseEvent(QMouseEvent* /*event*/)
{
    grip_ = {};
    lookAt(zoom_, middle_);
}

void PictureViewer::mouseDoubleClickEvent(QMouseEvent* event)
{
    if (zoom_ > 1)
        lookAt(1, {});
    else
        zoomBy(3, event->position());
}

void PictureViewer::keyPressEvent(QKeyEvent* event)
{
    constexpr double step = 1.5, way = 60;
    const QPointF middle = QRectF(rect()).center();
    switch (event->key()) {
    case Qt::Key_Plus:
    case Qt::Key_Equal: // the same key without Shift
        return zoomBy(step, middle);
    case Qt::Key_Minus:
        return zoomBy(1 / step, middle);
    case Qt::Key_0:
        return lookAt(1, {});
    case Qt::Key_Left:
        return moveBy({way, 0});
    case Qt::Key_Right:
        return moveBy({-way, 0});
    case Qt::Key_Up:
        return moveBy({0, way});
    case Qt::Key_Down:
        return moveBy({0, -way});
    default:
        QWidget::keyPressEvent(event);
    }
}
