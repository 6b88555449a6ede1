/*
 * Reads the construction for an order position's picture and falls back to a turn-tilt window of
 * the position's size when the record has a format error. The cache keeps one result per id, next
 * to the item it was read from.
 */
#include "drawing/positions/position_thumbnail.h"

#include "construction/position_record.h"
#include "core/json.h"

Construction orderItemThumbnailConfig(const QJsonObject& item)
{
    try {
        return constructionFromPositionRecord(item);
    } catch (const FormatError&) {
        const QSizeF size = itemSizeOrDefault(item);
        return {
            .width = size.width(),
            .height = size.height(),
            .rootSection = {.openingType = OpeningType::turnTilt},
        };
    }
}

QSizeF itemSizeOrDefault(const QJsonObject& item)
{
    return {numberOf(item, u"width_mm", 1300), numberOf(item, u"height_mm", 1400)};
}

Construction ThumbnailConstructionCache::of(const QJsonObject& item)
{
    Read& read = read_[textOf(item, u"id")];
    // A new entry holds an empty item, which would equal an empty argument; the first test makes
    // sure that this is read too.
    if (read.item.isEmpty() || read.item != item)
        read.construction = orderItemThumbnailConfig(item);
    read.item = item; // copies of one object are told to be equal without a look at their content
    return read.construction;
}
