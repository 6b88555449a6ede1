/*
 * Finds the size of a position in millimetres, then one scale for the whole table, then the pixels
 * of each picture.
 */
#include "orders/positions/position_sizes.h"

#include "core/json.h"
#include "core/numbers.h"
#include "drawing/positions/position_thumbnail.h"

#include <cmath>

// Each side is replaced on its own: 0 × 2000 becomes 1300 × 2000.
static QSizeF orUsual(QSizeF sizeMm)
{
    return {sizeMm.width() > 0 ? sizeMm.width() : 1300, sizeMm.height() > 0 ? sizeMm.height() : 1400};
}

QSizeF drawnSizeMm(const QJsonObject& item, ThumbnailConstructionCache& constructions)
{
    // Stored sizes count only as a pair; otherwise both sides come from the construction.
    const QSizeF stored(numberOf(item, u"width_mm"), numberOf(item, u"height_mm"));
    if (stored.width() > 0 && stored.height() > 0)
        return stored;
    const Construction drawn = constructions.of(item);
    return orUsual({drawn.width, drawn.height});
}

// Up to a height of 2240 mm the scale stays 100 / 1400. Beyond that the tallest position sets it
// for all: 2800 mm gives 160 / 2800, about 0.057.
double tableScale(const QList<QSizeF>& sizesMm)
{
    constexpr double usualMm = 1400, usualHeight = 100, mostHeight = 160; // pixels
    double tallest = usualMm;
    for (const QSizeF& size : sizesMm)
        tallest = std::max(tallest, size.height());
    return std::clamp(std::min(usualHeight / usualMm, mostHeight / tallest), 0.001, 2.0);
}

QSize sizeInTable(QSizeF sizeMm, double scale)
{
    const QSizeF size = orUsual(sizeMm) * scale;
    const auto pixels = [](double length) { // a mistyped width must not ask for a picture that no memory holds
        constexpr int most = 2000;
        return std::min(wholeNumber(std::ceil(length)), most) + 2 * pictureEdge;
    };
    return {pixels(size.width()), pixels(size.height())};
}
