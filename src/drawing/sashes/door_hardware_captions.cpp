/*
 * Writes the name of the lock and the names of further door hardware onto the glass of a sash.
 * Texts are measured and broken by textBlock, then a box for them is offered to the shared
 * CaptionSpace; if it finds a free place, that place is taken together with a function that draws
 * the text. The lock goes first and tries many sizes and positions, while the other components
 * share one box that gets a single try. Compact drawings get neither.
 */
#include "drawing/sashes/door_hardware_captions.h"

#include "drawing/sashes/sash_captions.h"

#include <algorithm>
#include <cmath>
#include <functional>

using namespace Qt::StringLiterals;

namespace {

struct TextBlock {
    QStringList lines;
    QSizeF size;
    double lineHeight = 0;
    // Set when letters were lost, not when the text was merely broken into two lines.
    bool isCut = false;
};

// Up to two lines, broken between words; the second one is cut.
TextBlock textBlock(const QString& text, const TextStyle& style, double maxWidth)
{
    TextBlock block{.lines = {text}, .lineHeight = Canvas::textSize(text, style).height()};
    const auto fits = [&](const QString& line) { return Canvas::textSize(line, style).width() <= maxWidth; };
    if (!fits(text)) {
        QList<qsizetype> ends; // of the words
        for (qsizetype end = text.indexOf(u' '); end >= 0; end = text.indexOf(u' ', end + 1))
            ends.append(end);
        // The binary search relies on longer beginnings of the text being wider. It finds the
        // first word end that no longer fits, and the one before it is where the line breaks.
        const auto tooLong = std::ranges::partition_point(ends, [&](qsizetype end) { return fits(text.left(end)); });
        const qsizetype end = tooLong == ends.begin() ? 0 : *std::prev(tooLong);
        // The space at the break is dropped. If not even the first word fits, the text stays on
        // one line and is shortened there.
        block.lines = end > 0 ? QStringList{text.left(end), text.mid(end + 1)} : QStringList{text};
        const QString rest = block.lines.last();
        block.lines.last() = Canvas::elided(rest, style, maxWidth);
        block.isCut = block.lines.last() != rest;
    }
    double width = 0;
    for (const QString& line : block.lines)
        width = std::max(width, Canvas::textSize(line, style).width());
    block.size = {width, block.lineHeight * double(block.lines.size())};
    return block;
}

void drawCentered(const Canvas& canvas, const TextBlock& block, QPointF center, const TextStyle& style)
{
    // The first line's centre lies half a line below the top of the block: two lines of 20 around
    // 0 are centred at -10 and 10.
    double y = center.y() - block.size.height() / 2 + block.lineHeight / 2;
    for (const QString& line : block.lines) {
        canvas.centeredText({center.x(), y}, line, style);
        y += block.lineHeight;
    }
}

enum class LockPlace { upwardsByTheHandle, upwards, level };

// False when there is no room.
bool writeLockName(const DrawingContext& context, const SashArea& sash, CaptionRoom room, const TextBlock& block,
    const TextStyle& style, LockPlace wanted, CaptionSpace& space)
{
    constexpr double edge = 4; // its ends stay clear of the glass's
    const bool isLevel = wanted == LockPlace::level;
    // The margin applies along the direction of writing: left and right for level text, top and
    // bottom for upright text.
    room.rect.adjust(isLevel ? edge : 0, edge, isLevel ? -edge : 0, -edge);
    const QRectF& glass = room.rect;
    // Half the block's height is added because the box is placed by its centre. At scale 1 a block
    // 20 high gets 20, so upright text starts 10 from the glass edge on the handle side.
    const double inset = std::max(10 * context.scale, 8.0) + block.size.height() / 2;
    // Upright text takes up its height as width, hence the swapped size.
    QRectF box({}, isLevel ? block.size : block.size.transposed());
    box.moveCenter({sash.isHandleLeft ? glass.left() + inset : glass.right() - inset, glass.center().y()});

    // The two upright places differ in this argument alone: by the handle the search is given a
    // vertical direction, otherwise it is free to choose.
    const auto place = wanted == LockPlace::upwardsByTheHandle ? space.nearestFree(box, room, Qt::Vertical)
                                                               : space.nearestFree(box, room);
    if (!place)
        return false;
    // Captures copies, so the drawing does not depend on this function's variables when it is run.
    space.take(*place, [=, center = place->center()](const Canvas& canvas) {
        QPainter& painter = canvas.painter();
        const QTransform before = painter.worldTransform();
        painter.translate(center);
        // A quarter turn anticlockwise, so the text reads from bottom to top. The origin has been
        // moved to the centre of the place, which is why the text is centred on the zero point.
        painter.rotate(isLevel ? 0 : -90);
        drawCentered(canvas, block, {}, style);
        // The painter is shared; without this, whatever is drawn next would be moved and turned as
        // well.
        painter.setWorldTransform(before);
    });
    return true;
}

// The lock is always named: where the usual letters find no room in smaller ones, then level, and cut at last.
void drawLockCaption(const DrawingContext& context, const SashArea& sash, const QString& name, CaptionSpace& space)
{
    QList<CaptionRoom> rooms; // an impost leaves several, the lower ones are as good
    if (sash.imposts.isEmpty())
        rooms.append(glassRoom(sash));
    else
        for (const GlassCell& cell : sash.cells)
            rooms.append({cell.rect, cell.contour.value_or(Contour())});
    // The tallest room is tried first, as it takes the longest upright text.
    std::ranges::sort(rooms, std::greater(), [](const CaptionRoom& room) { return room.rect.height(); });
    // The root softens the effect of the scale: 0.5 gives about 19.8, while 1 would give 28 and is
    // held at 24.
    const double usual = std::clamp(28 * std::sqrt(context.scale), 18.0, 24.0);
    const QColor color = context.isPaneDark() ? 0xE1B875 : 0x7A350E;
    // Tries one size and place in each room until one succeeds. The block must be cut exactly as
    // asked, so a shortened name is refused as long as isCut is false, and a complete one gets its
    // chance in every room first.
    const auto write = [&](double size, double share, LockPlace place, bool isCut = false) {
        const TextStyle style{size, 700, color};
        return std::ranges::any_of(rooms, [&](const CaptionRoom& room) {
            const double length = place == LockPlace::level ? room.rect.width() : room.rect.height();
            const TextBlock block = textBlock(name, style, std::max(share * length, 40.0));
            return block.isCut == isCut && writeLockName(context, sash, room, block, style, place, space);
        });
    };
    // On glass 1000 high the limits are 820 and 450: a name 700 long stays on one line with the
    // first and is broken with the second.
    constexpr double whole = 0.82; // of the height; half of it takes two lines
    constexpr double half = 0.45;
    using enum LockPlace;
    // Smaller letters by the handle come before usual ones elsewhere or in two lines, so this pair
    // is tried ahead of the loops.
    if (write(usual, whole, upwardsByTheHandle) || write(14, whole, upwardsByTheHandle))
        return;
    for (const double size : {usual, 14.0, 10.0})
        for (const double share : {whole, half})
            if (write(size, share, upwardsByTheHandle) || write(size, share, upwards))
                return;
    if (write(10, whole, level))
        return;
    // Last resort, at the smallest size: now only shortened names are accepted, upright before
    // level.
    for (const double share : {whole, half})
        if (write(10, share, upwards, true) || write(10, share, level, true))
            return;
}

void drawComponentCaptionBox(
    const DrawingContext& context, const SashArea& sash, const QStringList& captions, CaptionSpace& space)
{
    const QRectF& glass = sash.visibleGlass;
    const double scale = context.scale;
    const TextStyle style{std::clamp(10 * std::sqrt(scale), 8.0, 11.0), 600, 0x4F4F4F};
    // Unlike the lock's name, this text is used even if it was cut.
    const TextBlock block = textBlock(captions.join(u" · "_s), style, std::max(0.72 * glass.width(), 40.0));
    const double padding = std::max(5 * scale, 4.0);
    QRectF box({}, block.size + QSizeF(2 * padding, 1.4 * padding));
    // At scale 1 the text ends 16 above the lower edge of the glass and the plate 12.5 above it,
    // as its padding there is 3.5.
    box.moveCenter({glass.center().x(), glass.bottom() - block.size.height() / 2 - std::max(16 * scale, 10.0)});
    const auto place = space.nearestFree(box, glassRoom(sash), Qt::Vertical);
    if (!place)
        return;
    space.take(*place, [=, plate = *place](const Canvas& canvas) {
        QPainter& painter = canvas.painter();
        painter.setPen(QPen(QColor(0xB7B7B7), std::max(0.7 * scale, 0.5)));
        painter.setBrush(QColor(255, 255, 255, 217));
        const double radius = std::max(5 * scale, 3.0);
        painter.drawRoundedRect(plate, radius, radius);
        drawCentered(canvas, block, plate.center(), style);
    });
}

} // namespace

// The article is left out if the name already contains it, in whatever case: "Lock AB12" with
// "ab12" stays "Lock AB12". With both empty the result is empty, and the callers skip it.
QString componentCaption(const DoorHardwareComponent& component)
{
    const QString name = component.name.trimmed();
    const QString article = component.article.trimmed();
    if (name.isEmpty())
        return article;
    return article.isEmpty() || name.contains(article, Qt::CaseInsensitive) ? name : name + u" · "_s + article;
}

void drawDoorHardwareCaptions(
    const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware, CaptionSpace& space)
{
    if (context.drawing.compact)
        return;
    // The lock is placed before the other components, so their box has to make do with the space
    // that remains.
    if (const QString lock = hardware.lock ? componentCaption(*hardware.lock) : QString(); !lock.isEmpty())
        drawLockCaption(context, sash, lock, space);
    QStringList captions;
    for (const DoorHardwareComponent* component : hardware.custom)
        captions.append(componentCaption(*component));
    // Empty captions would leave separators with nothing between them, or an empty plate.
    captions.removeAll(QString());
    if (!captions.isEmpty())
        drawComponentCaptionBox(context, sash, captions, space);
}
