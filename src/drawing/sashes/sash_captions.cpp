#include "drawing/sashes/sash_captions.h"

#include "drawing/sashes/sash_side.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

double areaOf(const GlassCell& cell)
{
    return cell.rect.width() * cell.rect.height();
}

class Remarks {
public:
    Remarks(const DrawingContext& context, const SashArea& sash, CaptionSpace& space)
        : context_(context), sash_(sash), space_(space), margin_(std::max(6 * context.scale, 5.0)),
          glass_(glassRoom(sash)), onGlass_{10, 700, remarkColor(glassBackground(context))},
          onProfile_{10, 700, remarkColor(context.profileColor)}
    {
    }

    // In the middle of the top or bottom band, or inside of the glass where the band is too low.
    void inBand(bool isTop, const QString& text)
    {
        const double maxWidth = sash_.visibleGlass.width() - std::max(12 * context_.scale, 8.0);
        if (maxWidth <= 12)
            return;
        const QString shown = Canvas::elided(text, onProfile_, maxWidth);
        if (shown.size() < 0.7 * double(text.size()))
            return; // a few letters tell nothing
        const QSizeF size = Canvas::textSize(shown, onProfile_);
        const double x = sash_.visibleGlass.center().x();
        if (const auto band = bandRoom(isTop, size.height())) {
            write(shown, {x, band->rect.center().y()}, *band, onProfile_);
            return;
        }
        const double inset = std::max(4 * context_.scale, 3.0) + size.height() / 2;
        const QRectF& rect = glass_.rect;
        write(shown, {x, isTop ? rect.top() + inset : rect.bottom() - inset}, glass_, onGlass_);
    }

    // At the hinges' end of the top or bottom band.
    void atHinge(bool isTop, const QString& text)
    {
        const QSizeF size = Canvas::textSize(text, onProfile_);
        const auto band = bandRoom(isTop, size.height());
        if (text.isEmpty() || !band)
            return;
        const double inset = margin_ + size.width() / 2;
        const double x = sash_.isHandleLeft ? band->rect.right() - inset : band->rect.left() + inset;
        write(text, {x, band->rect.center().y()}, *band, onProfile_);
    }

    // Upwards along the left or right edge of the glass, between these heights.
    void alongEdge(bool isLeft, const QString& text, double centerY, double top, double bottom)
    {
        const QSizeF size = Canvas::textSize(text, onGlass_);
        CaptionRoom room = glass_;
        room.rect.setTop(std::max(top, room.rect.top() + margin_));
        room.rect.setBottom(std::min(bottom, room.rect.bottom() - margin_));
        const double inset = margin_ + size.height() / 2;
        const double x = isLeft ? room.rect.left() + inset : room.rect.right() - inset;
        QRectF box({}, size.transposed());
        box.moveCenter({x, centerY});
        const auto place = space_.nearestFree(box, room, Qt::Vertical);
        if (!place)
            return;
        context_.canvas.upwardText(place->center(), text, onGlass_);
        space_.take(*place);
    }

    double widthOf(const QString& text) const { return Canvas::textSize(text, onGlass_).width(); }

private:
    // The profile between its corner joints and without the bead's line, where it is level and high enough.
    std::optional<CaptionRoom> bandRoom(bool isTop, double textHeight) const
    {
        const QRectF& outer = sash_.outer;
        const QRectF& glass = sash_.visibleGlass;
        const double height = isTop ? sash_.profile.top() - outer.top() : outer.bottom() - sash_.profile.bottom();
        if (height < textHeight + 2)
            return {};
        if (sash_.contour) {
            const double edge = isTop ? outer.top() : outer.bottom();
            for (double x : {glass.left(), glass.right()}) {
                const auto [top, bottom] = crossings(sash_.contour->outer, x, Qt::Vertical);
                if (std::abs((isTop ? top : bottom).position - edge) > 0.75)
                    return {};
            }
        }
        return CaptionRoom{{glass.left(), isTop ? outer.top() : sash_.profile.bottom(), glass.width(), height}, {}};
    }

    void write(const QString& text, QPointF center, const CaptionRoom& room, const TextStyle& style)
    {
        QRectF box({}, Canvas::textSize(text, style));
        box.moveCenter(center);
        const auto place = space_.nearestFree(box, room, Qt::Horizontal);
        if (!place)
            return;
        context_.canvas.text(place->topLeft(), text, style);
        space_.take(*place);
    }

    const DrawingContext& context_;
    const SashArea& sash_;
    CaptionSpace& space_;
    double margin_;
    CaptionRoom glass_;
    TextStyle onGlass_;
    TextStyle onProfile_;
};

void drawHiddenHingesCaption(Remarks& remarks, const SashArea& sash)
{
    const QString text = u"скрытые петли"_s;
    const QRectF& glass = sash.visibleGlass;
    if (sash.openingType == OpeningType::tilt)
        remarks.inBand(false, text);
    else
        remarks.alongEdge(!sash.isHandleLeft, text, glass.center().y(), glass.top(), glass.bottom());
}

// The blocker's name stands above the handle, the one of the locks against burglars below it.
void drawSecurityCaptions(Remarks& remarks, const DrawingContext& context, const SashArea& sash,
    const HandlePlace& handle, bool hasBlocker, bool hasSecurity)
{
    const QString blocker = u"блокиратор"_s;
    const QString security = u"антивзлом"_s;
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

static void drawGlassSizeLabels(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    const SashArea& sash = leaf.sashes[index];
    const double hidden = std::max(0.0, context.metrics().frameGlazingBeadMm - context.metrics().glazingGapMm);
    for (const GlassCell& cell : sash.cells)
        drawGlassSizeLabel(context, space, {cell.rect, glassRoom(sash).outline},
            areaGlassCaption(context, leaf, &cell, index), {hidden, hidden, hidden, hidden});
}

// The sash's number, or the numbers of its cells when it is divided. The halves of a shtulp leaf keep theirs.
static void drawPaneLabels(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    const SashArea& sash = leaf.sashes[index];
    const Contour outline = glassRoom(sash).outline;
    if (!sash.imposts.isEmpty() && leaf.sashes.size() == 1) {
        for (const GlassCell& cell : sash.cells)
            drawPaneLabel(context, space, {cell.rect, outline}, cell.path);
        return;
    }
    const bool isVented = context.drawing.hardware.microventSashes.contains(sash.number);
    drawPaneLabel(context, space, {largestGlassCell(sash).rect, outline}, sash.number,
        isVented ? u"микровентиляция"_s : QString());
}

void drawGlassCaptions(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& space)
{
    if (context.drawing.compact || leaf.sashes[index].cells.isEmpty())
        return;
    drawGlassSizeLabels(context, leaf, index, space);
    drawPaneLabels(context, leaf, index, space);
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
        remarks.inBand(false, u"регулируемые петли"_s);
    if (hardware.additionalScissorsSashes.contains(number) && !sash.isPassive)
        remarks.inBand(true, u"доп. ножницы"_s);

    const bool hasBlocker = hardware.mishandlingDeviceSashes.contains(number);
    const bool hasSecurity = hardware.securitySashes.contains(number);
    if ((hasBlocker || hasSecurity) && sash.openingType != OpeningType::tilt && !sash.isPassive)
        drawSecurityCaptions(remarks, context, sash, handle, hasBlocker, hasSecurity);
}
