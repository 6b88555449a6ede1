#pragma once

#include "drawing/glazing_bars/decorative_bars.h"
#include "glazing_bars/order_bars.h"

#include <QPixmap>

// The drawing of one target with the bars on show. It is kept until its bars, the scale or the screen's density change.
class SketchPicture {
public:
    static constexpr int margin = 3; // px around the drawing: strokes are wider than what they go round

    // `marked` are level bars to look at, by item.
    const QPixmap& of(const OrderBars& order, const GlazingBarLayoutTarget& target,
        const QHash<QString, QJsonObject>& drawn, const QHash<QString, BarSelection>& marked, double scale,
        double pixelRatio);

    QPointF corner() const { return corner_; } // of that picture, from the target's: extenders reach beyond it

private:
    struct Key {
        std::optional<int> revision; // of the order: a colleague may have changed the window itself
        QList<QJsonObject> layouts;
        QList<DoorThreshold> thresholds; // may come after the order
        QHash<QString, BarSelection> marked;
        double scale = 0, pixelRatio = 0;

        bool operator==(const Key&) const = default;
    };
    Key key_;
    QPixmap picture_;
    QPointF corner_;
};
