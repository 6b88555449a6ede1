/*
 * Paints a target with its bars into a pixmap and hands the same one out until something in the
 * key differs, so that repainting a card stays cheap.
 */
#include "glazing_bars/sketch/sketch_picture.h"

#include "drawing/canvas/canvas.h"

#include <cmath>

// The returned reference is to the member, so the next call may repaint it. corner() belongs to
// the picture of the last call.
const QPixmap& SketchPicture::of(const OrderBars& order, const GlazingBarLayoutTarget& target,
    const QHash<QString, QJsonObject>& drawn, const QHash<QString, BarSelection>& marked, double scale,
    double pixelRatio)
{
    Key key{.revision = order.revision, .marked = marked, .scale = scale, .pixelRatio = pixelRatio};
    for (const GlazingBarLayoutModule& module : target.modules) {
        // A module without bars adds an empty object, which keeps one entry per module in the
        // target's order.
        key.layouts << drawn.value(module.itemId);
        if (const auto item = order.items.constFind(module.itemId); item != order.items.constEnd())
            key.thresholds << item->construction.doorThreshold;
    }
    if (!picture_.isNull() && key == key_)
        return picture_;
    key_ = key;

    const QRectF covered = order.coveredMm(target);
    corner_ = covered.topLeft() * scale - QPointF(margin, margin);
    const QSizeF size = covered.size() * scale + QSizeF(2 * margin, 2 * margin);
    // The pixmap is sized in device pixels: 100 × 50 at a ratio of 2 becomes 200 × 100. At least
    // one pixel is kept, since a null pixmap cannot be painted on.
    picture_ = QPixmap((size * pixelRatio).toSize().expandedTo({1, 1}));
    picture_.setDevicePixelRatio(pixelRatio);
    picture_.fill(Qt::transparent);
    QPainter painter(&picture_);
    for (const GlazingBarLayoutModule& module : target.modules) {
        const auto item = order.items.constFind(module.itemId);
        if (item == order.items.constEnd())
            continue;
        Construction construction = item->construction;
        // The copy gets the bars on show in place of its own, so the order stays unchanged.
        construction.decorativeBars = drawn.value(module.itemId);
        const ConstructionPainter drawing = constructionGeometry(construction, scale, 0);
        const QSizeF box = module.placeMm.size() * scale;
        painter.save();
        painter.translate(module.placeMm.topLeft() * scale - corner_);
        drawing.paint(painter, box);
        if (const BarSelection bars = marked.value(module.itemId); !bars.isEmpty())
            drawBarSelection(Canvas(painter), drawing, box, bars);
        painter.restore();
    }
    return picture_;
}
