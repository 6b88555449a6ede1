/*
 * Turns the glazing bars of a construction into measures for assembly and draws them to scale.
 * barredUnitsOf collects the bar axes of each pane and leaves out panes without bars; it stores
 * levels upwards from the lower edge, whichever edge they were given from. paintBarredUnit relies
 * on this and subtracts them from the bottom of the drawing, where y grows downwards.
 */
#include "demo/documents/barred_unit.h"

#include "construction/geometry/glazing_bars.h"
#include "core/text.h"

#include <QPainter>

using namespace Qt::StringLiterals;

QList<DemoBarredUnit> barredUnitsOf(const Construction& construction)
{
    const GlazingBarEditorModule module{
        .construction = construction, .sizeMm = {construction.width, construction.height}};
    int number = 0;
    const BarAxes axes = barAxesOf(module, BarEdge::bottom, number);
    QList<DemoBarredUnit> units;
    QList<GlazingBarPane> panes = glazingBarPanes(module, construction.height);
    // By left edge, then by descending bounds.top; the labels below are numbered in this order.
    std::ranges::sort(
        panes, {}, [](const GlazingBarPane& pane) { return std::pair(pane.bounds.left, -pane.bounds.top); });
    for (const GlazingBarPane& pane : std::as_const(panes)) {
        // The number counts the units kept so far: of three panes with a bare one in the middle,
        // the outer two become 1 and 2.
        DemoBarredUnit unit{.label = u"Стеклопакет %1"_s.arg(units.size() + 1), .sizeMm = pane.sizeMm};
        // An axis given from the top is turned over: 300 from the top of a pane 1200 high becomes
        // 900 from its lower edge.
        for (const GlazingBarAxisRecord& axis : axes.value(pane.ref))
            if (axis.orientation == SplitDirection::vertical)
                unit.uprightsMm.append(axis.offsetMm);
            else
                unit.levelsMm.append(
                    axis.referenceEdge == BarEdge::top ? pane.sizeMm.height() - axis.offsetMm : axis.offsetMm);
        std::ranges::sort(unit.uprightsMm);
        std::ranges::sort(unit.levelsMm);
        if (!unit.uprightsMm.isEmpty() || !unit.levelsMm.isEmpty())
            units.append(unit);
    }
    return units;
}

void paintBarredUnit(QPainter& painter, QSizeF box, const DemoBarredUnit& unit, double barWidthMm)
{
    constexpr double title = 16, left = 34, below = 14; // room for the texts
    constexpr QColor ink(0x2F, 0x3A, 0x45), glass(0xEA, 0xF2, 0xF8), bar(0xC5, 0xCC, 0xD3);
    // The tighter direction decides: 1000 × 1000 mm in a box of 200 × 150 gets min(0.166, 0.12) =
    // 0.12. The unit must have a size above zero, and the box must be larger than the room for the
    // texts.
    const double scale =
        std::min((box.width() - left) / unit.sizeMm.width(), (box.height() - title - below) / unit.sizeMm.height());
    const QRectF pane(QPointF(left, title), unit.sizeMm * scale);

    QFont font(u"Rivton"_s);
    font.setPixelSize(8);
    font.setHintingPreference(QFont::PreferNoHinting);
    painter.setFont(font);
    painter.setPen(ink);
    painter.drawText(QRectF(0, 0, box.width(), title), Qt::AlignLeft | Qt::AlignTop,
        u"%1: %2 × %3 мм"_s.arg(
            unit.label, formatMillimetres(unit.sizeMm.width()), formatMillimetres(unit.sizeMm.height())));
    painter.fillRect(pane, glass);
    const double width = barWidthMm * scale;
    for (const double offset : unit.uprightsMm) {
        const double x = pane.left() + offset * scale;
        painter.fillRect(QRectF(x - width / 2, pane.top(), width, pane.height()), bar);
        painter.drawText(QRectF(x - left, pane.bottom() + 2, 2 * left, below), Qt::AlignHCenter | Qt::AlignTop,
            formatMillimetres(offset));
    }
    for (const double offset : unit.levelsMm) {
        const double y = pane.bottom() - offset * scale;
        painter.fillRect(QRectF(pane.left(), y - width / 2, pane.width(), width), bar);
        painter.drawText(
            QRectF(0, y - below / 2, left - 4, below), Qt::AlignRight | Qt::AlignVCenter, formatMillimetres(offset));
    }
    // Drawn last, so that the ends of the bars do not cover the outline.
    painter.setPen(QPen(ink, 0.6));
    painter.setBrush(Qt::NoBrush);
    painter.drawRect(pane);
}
