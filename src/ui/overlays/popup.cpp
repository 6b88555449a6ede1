/*
 * Places and paints the panel of a list layer, either as a menu at a point or button or as a
 * drop-down as wide as its field. OverlayLayer calls place() when the layer appears and on each
 * resize while it is open; paintBehind() then draws shadow and box around the geometry set there.
 */
#include "ui/overlays/popup.h"

#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"

#include <QPainter>
#include <QStyle>

static constexpr int gap = 4, edge = 8, leastHeight = 44, enoughHeight = 160;

DropDownPlace dropDownPlace(int fieldTop, int fieldHeight, int wantedHeight, int windowHeight)
{
    const int below = windowHeight - fieldTop - fieldHeight - gap;
    const int above = fieldTop - gap;
    // Opens upwards only if the room below is short of both the wanted height and 160, and there
    // is more above. A field at 500, 40 high, in a window of 600 has 56 below and 496 above: a
    // list of 300 goes up to 196.
    const bool opensUp = below < std::min(wantedHeight, enoughHeight) && above > below;
    const int height = std::max(leastHeight, std::min(wantedHeight, opensUp ? above : below));
    return {opensUp ? fieldTop - height - gap : fieldTop + fieldHeight + gap, height};
}

// Under the point or button, else above it, else wherever it fits.
static QRect menuPlace(const QRect& anchor, QSize size, QSize window)
{
    // Bounding the size first keeps the limits of both clamps below in order.
    size = size.boundedTo(window - QSize(2 * edge, 2 * edge));
    int top = anchor.bottom() + 1;
    if (top + size.height() > window.height() - edge)
        top = anchor.top() - size.height();
    top = std::clamp(top, edge, window.height() - edge - size.height());
    return {QPoint(std::clamp(anchor.left(), edge, window.width() - edge - size.width()), top), size};
}

Popup::Popup(QWidget& opener, QWidget* panel, PopupOptions options)
    : OverlayLayer(opener, panel, Kind::list), options_(options)
{
}

QSize Popup::wantedSize(int width) const
{
    const QSize hint = panel()->sizeHint();
    return {width, panel()->hasHeightForWidth() ? panel()->heightForWidth(width) : hint.height()};
}

void Popup::place()
{
    // The opener may be gone already, since the layer closes only in a later turn of the event
    // loop.
    const QWidget* anchor = opener();
    if (!anchor)
        return;
    const QRect inside = options_.at.isNull() ? anchor->rect() : options_.at;
    const QRect field(anchor->mapTo(parentWidget(), inside.topLeft()), inside.size());
    if (options_.place == PopupPlace::menu) {
        QSize wanted = wantedSize(panel()->sizeHint().width());
        if (wanted.height() > height() - 2 * edge) // its scroll bar takes no room from the texts
            wanted.rwidth() += style()->pixelMetric(QStyle::PM_ScrollBarExtent);
        panel()->setGeometry(menuPlace(field, wanted, size()));
        return;
    }
    const int wanted = std::clamp(wantedSize(field.width()).height(), leastHeight, options_.mostHeight);
    const auto [top, height] = dropDownPlace(field.top(), field.height(), wanted, this->height());
    panel()->setGeometry(field.left(), top, field.width(), height);
}

void Popup::paintBehind(QPainter& painter)
{
    const QRect box = panel()->geometry();
    drawShadow(painter, box, radius, 14);
    drawBox(painter, box, radius, colors().surface, colors().outline);
}
