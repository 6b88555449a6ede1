#include "ui/focus/arrow_step.h"

#include <algorithm>
#include <cmath>

qsizetype stepByArrow(const QList<QRectF>& places, const QRectF& from, Qt::Key arrow)
{
    const bool isLevel = arrow == Qt::Key_Left || arrow == Qt::Key_Right;
    const int way = arrow == Qt::Key_Left || arrow == Qt::Key_Up ? -1 : 1;
    qsizetype next = -1;
    double least = INFINITY;
    for (qsizetype i = 0; i < places.size(); ++i) {
        const QRectF& place = places[i];
        const QPointF to = place.center() - from.center();
        const double along = way * (isLevel ? to.x() : to.y());
        if (along < 1)
            continue;
        const double beside = isLevel ? std::max({place.top() - from.bottom(), from.top() - place.bottom(), 0.0})
                                      : std::max({place.left() - from.right(), from.left() - place.right(), 0.0});
        const double distance = (beside > 0 ? 1e5 : 0) + along + 3 * beside + 0.1 * std::abs(isLevel ? to.y() : to.x());
        if (distance < least) {
            least = distance;
            next = i;
        }
    }
    return next;
}
