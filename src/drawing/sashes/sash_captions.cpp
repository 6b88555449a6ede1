#include "drawing/sashes/sash_captions.h"

#include "drawing/sashes/sash_side.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString ventilation = u"микровентиляция"_s;
const QString hiddenHinges = u"скрытые петли"_s;
const QString adjustableHinges = u"регулируемые петли"_s;
const QString scissors = u"доп. ножницы"_s;
const QString blocker = u"блокиратор"_s;
const QString security = u"антивзлом"_s;

CaptionRoom cellRoom(const GlassCell& cell)
{
    return cell.contour ? CaptionRoom{boundsOf(*cell.contour), *cell.contour} : CaptionRoom{cell.rect, Contour()};
}

double areaOf(const GlassCell& cell)
{
    const QRectF visible = cellRoom(cell).rect;
    return visible.width() * visible.height();
}

CaptionRoom roomOf(const SashArea& sash, const GlassCell& cell)
{
    return sash.imposts.isEmpty() ? glassRoom(sash) : cellRoom(cell);
}

class Remarks {
public:
    Remarks(const DrawingContext& context, const SashArea& sash, CaptionSpace& space)
        : sash_(sash), space_(space),
          margin_(std::max(6 * context.scale, 5.0)), onGlass_{10, 700, remarkColor(context.paneColor)},
          onProfile_{10, 700, remarkColor(context.profileColor)}
    {
    }

    // In the middle of the top or bottom band, or on the glass beside it.
    void inBand(bool isTop, const QString& text)
    {
        const QRectF& glass = sash_.visibleGlass;
        const QString shown = Canvas::elided(text, onProfile_, glass.width() - 2 * margin_);
        const bool tellsEnough = shown.size() >= 0.7 * double(text.size()); // a few letters tell nothing
        const QSizeF size = Canvas::textSize(shown, onProfile_);
        const double x = glass.center().x();
        if (tellsEnough && isBandHigh(isTop, size.height()) && isBandLevel(isTop)) {
            const CaptionRoom band = bandRoom(isTop);
            if (const auto place = space_.nearestFree(around({x, band.rect.center().y()}, size), band, Qt::Horizontal))
                return space_.write(shown, *place, onProfile_);
        }
        const QPointF wanted(x, isTop ? glass.top() + 12 : glass.bottom() - 12);
        writeOnGlass(text, wanted, false) || writeOnGlass(text, wanted, true);
    }

    // At the hinges' end of the top or bottom band. Where that is slanted or round, on the glass beside it.
    void atHinge(bool isTop, const QString& text)
    {
        const QSizeF size = Canvas::textSize(text, onProfile_);
        if (text.isEmpty() || !isBandHigh(isTop, size.height()))
            return;
        const CaptionRoom band = bandRoom(isTop);
        const double inset = margin_ + size.width() / 2;
        const double x = sash_.isHandleLeft ? band.rect.right() - inset : band.rect.left() + inset;
        if (!isBandLevel(isTop))
            writeOnGlass(text, {x, isTop ? sash_.visibleGlass.top() : sash_.visibleGlass.bottom()}, false);
        else if (const auto place = space_.nearestFree(around({x, band.rect.center().y()}, size), band, Qt::Horizontal))
            space_.write(text, *place, onProfile_);
    }

    // Upwards along the left or right edge of the glass, between these heights when there is room.
    void alongEdge(bool isLeft, const QString& text, double centerY, double top, double bottom)
    {
        const QSizeF size = Canvas::textSize(text, onGlass_).transposed();
        const QRectF& glass = sash_.visibleGlass;
        const double inset = margin_ + size.width() / 2;
        const QPointF wanted(isLeft ? glass.left() + inset : glass.right() - inset, centerY);
        for (const GlassCell& cell : sash_.cells) {
            CaptionRoom room = roomOf(sash_, cell);
            if (wanted.x() < room.rect.left() || wanted.x() > room.rect.right())
                continue; // another cell stands at this edge
            room.rect.setTop(std::max(top, room.rect.top() + margin_));
            room.rect.setBottom(std::min(bottom, room.rect.bottom() - margin_));
            if (const auto place = space_.nearestFree(around(wanted, size), room, Qt::Vertical))
                return space_.write(text, *place, onGlass_);
        }
        writeOnGlass(text, wanted, true) || writeOnGlass(text, wanted, false);
    }

    double widthOf(const QString& text) const { return Canvas::textSize(text, onGlass_).width(); }

private:
    static QRectF around(QPointF center, QSizeF size)
    {
        return {center - QPointF(size.width() / 2, size.height() / 2), size};
    }

    // The profile between its corner joints and without the bead's line.
    CaptionRoom bandRoom(bool isTop) const
    {
        const QRectF& glass = sash_.visibleGlass;
        const double top = isTop ? sash_.outer.top() : sash_.profile.bottom();
        const double bottom = isTop ? sash_.profile.top() : sash_.outer.bottom();
        return {{glass.left(), top, glass.width(), bottom - top}, {}};
    }

    bool isBandHigh(bool isTop, double textHeight) const { return bandRoom(isTop).rect.height() >= textHeight + 2; }

    bool isBandLevel(bool isTop) const
    {
        if (!sash_.contour)
            return true;
        const double edge = isTop ? sash_.outer.top() : sash_.outer.bottom();
        const QRectF& glass = sash_.visibleGlass;
        return std::ranges::all_of(std::array{glass.left(), glass.right()}, [&](double x) {
            const auto [top, bottom] = crossings(sash_.contour->outer, x, Qt::Vertical);
            return std::abs((isTop ? top : bottom).position - edge) <= 0.75;
        });
    }

    // In the free place of all cells that is nearest to the wanted one.
    bool writeOnGlass(const QString& text, QPointF center, bool isUpward)
    {
        const QSizeF size = Canvas::textSize(text, onGlass_);
        const QRectF wanted = around(center, isUpward ? size.transposed() : size);
        std::optional<QRectF> nearest;
        const auto wayTo = [&](const QRectF& place) { return (place.center() - center).manhattanLength(); };
        for (const GlassCell& cell : sash_.cells) {
            CaptionRoom room = roomOf(sash_, cell);
            room.rect.adjust(3, 3, -3, -3);
            const auto place = space_.nearestFree(wanted, room);
            if (place && (!nearest || wayTo(*place) < wayTo(*nearest)))
                nearest = place;
        }
        if (nearest)
            space_.write(text, *nearest, onGlass_);
        return nearest.has_value();
    }

    const SashArea& sash_;
    CaptionSpace& space_;
    double margin_;
    TextStyle onGlass_;
    TextStyle onProfile_;
};

void drawHiddenHingesCaption(Remarks& remarks, const SashArea& sash)
{
    const QRectF& glass = sash.visibleGlass;
    if (traitsOf(sash.openingType).hasHandleOnTop())
        remarks.inBand(false, hiddenHinges);
    else
        remarks.alongEdge(!sash.isHandleLeft, hiddenHinges, glass.center().y(), glass.top(), glass.bottom());
}

// The blocker's name stands above the handle, the one of the locks against burglars below it.
void drawSecurityCaptions(Remarks& remarks, const DrawingContext& context, const SashArea& sash,
    const HandlePlace& handle, bool hasBlocker, bool hasSecurity)
{
    const double scale = context.scale;
    const double y = handle.center.y();
    const double clear = std::max(12 * scale, 7.0);
    const double lift = std::max(18 * scale, 8.0);
    double above = y - handle.rosetteLength / 2 - clear - 42 * scale - lift;
    double below = y + handle.leverLength + clear + 36 * scale - lift;
    if (hasBlocker && hasSecurity) {
        const double length = (remarks.widthOf(blocker) + remarks.widthOf(security)) / 2;
        const double missing = std::max(length + std::max(6 * scale, 10.0) - (below - above), 0.0);
        above -= missing / 2;
        below += missing / 2;
    }
    const QRectF& glass = sash.visibleGlass;
    if (hasBlocker)
        remarks.alongEdge(sash.isHandleLeft, blocker, above, glass.top(), y);
    if (hasSecurity)
        remarks.alongEdge(sash.isHandleLeft, security, below, y, glass.bottom());
}

} // namespace

CaptionRoom glassRoom(const SashArea& sash)
{
    return {sash.visibleGlass, sash.contour ? sash.contour->glass : Contour()};
}

static const GlassCell& largestGlassCell(const SashArea& sash)
{
    return *std::max_element(sash.cells.begin(), sash.cells.end(),
        [](const GlassCell& a, const GlassCell& b) { return areaOf(a) < areaOf(b); });
}

// In the middle of a low tilting sash the text would hide both opening lines: it stands below their meeting point.
static CaptionRoom sizeRoom(const SashArea& sash, const GlassCell& cell)
{
    constexpr double low = 80, leastText = 38;
    CaptionRoom room = cellRoom(cell);
    const double height = room.rect.height();
    if (traitsOf(sash.openingType).hasHandleOnTop() && !cell.contour && height > leastText && height < low)
        room.rect.setTop(room.rect.top() + std::min(0.4 * height, height - leastText));
    return room;
}

static void drawGlassSizeLabels(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    const SashArea& sash = leaf.sashes[index];
    for (const GlassCell& cell : sash.cells)
        drawGlassSizeLabel(
            context, space, sizeRoom(sash, cell), areaGlassCaption(context, leaf, &cell, index), cell.unitMm);
}

// The sash's number, or the numbers of its cells when it is divided: beside other panes they begin with the sash's own.
// The halves of a shtulp leaf keep theirs.
static void drawPaneLabels(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    const SashArea& sash = leaf.sashes[index];
    if (!sash.imposts.isEmpty() && leaf.sashes.size() == 1) {
        const QString prefix = leaf.parentId.isEmpty() ? QString() : sash.number + u'.';
        for (const GlassCell& cell : sash.cells)
            drawPaneLabel(context, space, roomOf(sash, cell), prefix + cell.path);
        return; // "микровентиляция" belongs beside the number of a sash
    }
    const CaptionRoom room = roomOf(sash, largestGlassCell(sash));
    if (context.drawing.hardware.microventSashes.contains(sash.number))
        drawPaneLabel(context, space, room, sash.number, ventilation);
    else
        drawPaneLabel(context, space, room, sash.number);
}

void drawGlassCaptions(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    if (context.drawing.compact || leaf.sashes[index].cells.isEmpty())
        return;
    drawGlassSizeLabels(context, leaf, index, space);
    drawPaneLabels(context, leaf, index, space);
}

void drawUnknownOpeningCaption(const DrawingContext& context, const SashArea& sash, CaptionSpace& space)
{
    Remarks(context, sash, space).inBand(true, u"открывание неизвестно"_s);
}

void drawHardwareCaptions(
    const DrawingContext& context, const SashArea& sash, const HandlePlace& handle, CaptionSpace& space)
{
    if (context.drawing.compact)
        return;
    const SashHardware& hardware = context.drawing.hardware;
    const QString& number = sash.number;
    Remarks remarks(context, sash, space);
    remarks.atHinge(true, hardware.upperHingeLimitBySash.value(number).trimmed());
    remarks.atHinge(false, hardware.lowerHingeLimitBySash.value(number).trimmed());
    if (hardware.hiddenHingeSashes.contains(number))
        drawHiddenHingesCaption(remarks, sash);
    if (hardware.adjustableTiltHingeSashes.contains(number))
        remarks.inBand(false, adjustableHinges);
    if (hardware.additionalScissorsSashes.contains(number) && !sash.isPassive)
        remarks.inBand(true, scissors);

    const bool hasBlocker = hardware.mishandlingDeviceSashes.contains(number);
    const bool hasSecurity = hardware.securitySashes.contains(number);
    if ((hasBlocker || hasSecurity) && !traitsOf(sash.openingType).hasHandleOnTop() && !sash.isPassive)
        drawSecurityCaptions(remarks, context, sash, handle, hasBlocker, hasSecurity);
}
