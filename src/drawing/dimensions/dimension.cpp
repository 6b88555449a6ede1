#include "drawing/dimensions/dimension.h"

#include <algorithm>

QRectF Dimension::bounds() const
{
    QRectF bounds = QRectF(line.p1(), line.p2()).normalized();
    const auto include = [&bounds](const QRectF& rect) {
        bounds.setCoords(std::min(bounds.left(), rect.left()), std::min(bounds.top(), rect.top()),
            std::max(bounds.right(), rect.right()), std::max(bounds.bottom(), rect.bottom()));
    };
    for (const QLineF& extension : extensions)
        include(QRectF(extension.p1(), extension.p2()).normalized());
    if (!text.isEmpty())
        include(textBox);
    return bounds;
}
