/*
 * Flattens a laid-out canvas into one list of keyed rectangles and gives a part its spoken Russian
 * name. The list starts with the panes and ends with the chain chips, so what comes later lies on
 * top, and searches that run forwards or backwards rely on that order. A part holds no data of its
 * own source, just a kind and an index, so spokenName needs the same layout and dimensions from
 * which the parts were made.
 */
#include "glazing_bars/editor/canvas_parts.h"

using namespace Qt::StringLiterals;

namespace {

// Built from ids and not from the position in the list, so the key stays the same when other bars
// come or go. The orientation keeps apart two bars of one pane that share an id.
QString keyOfBar(const GlazingBarAxisBox& bar)
{
    const QString orientation = bar.orientation == SplitDirection::vertical ? u"vertical"_s : u"horizontal"_s;
    return QStringList{bar.pane.itemId, bar.pane.paneKey, orientation, bar.barId}.join(u'-');
}

// The line may run in either direction, so the rectangle is normalized before it grows; otherwise
// the margin would shrink it. A line from (100, 200) to (100, 50) with margin 8 becomes x 92 to
// 108 and y 42 to 208.
QRectF around(const QLineF& line, double margin)
{
    return QRectF(line.p1(), line.p2()).normalized().adjusted(-margin, -margin, margin, margin);
}

} // namespace

QList<GlazingBarCanvasPart> canvasPartsOf(
    const GlazingBarCanvasLayout& layout, const QList<GlazingBarMeasurementDrawing>& dimensions)
{
    using enum GlazingBarCanvasPart::Kind;
    QList<GlazingBarCanvasPart> parts;
    // The index restarts at 0 for each list, so it has a meaning only together with the kind.
    const auto add = [&parts](GlazingBarCanvasPart::Kind kind, const auto& list, auto keyOf, auto placeOf) {
        for (qsizetype i = 0; i < list.size(); ++i)
            parts.append({kind, i, keyOf(list[i]), placeOf(list[i])});
    };
    add(
        pane, layout.paneBoxes,
        [](const GlazingBarPaneBox& one) {
            return u"spross-position-editor-pane-"_s + one.pane.itemId + u'-' + one.pane.paneKey;
        },
        [](const GlazingBarPaneBox& one) { return one.lightRect; });
    add(
        bar, layout.axisBoxes,
        [](const GlazingBarAxisBox& one) { return u"spross-position-editor-axis-"_s + keyOfBar(one); },
        [](const GlazingBarAxisBox& one) { return around(one.line, 8); });
    add(
        referenceMark, layout.referenceMarks,
        [](const GlazingBarReferenceMark& one) { return u"spross-position-reference-axis-"_s + one.key; },
        [](const GlazingBarReferenceMark& one) { return around(one.line, 10); });
    add(
        dimension, dimensions,
        [](const GlazingBarMeasurementDrawing& one) { return u"spross-user-measurement-"_s + one.measurement.id; },
        [](const GlazingBarMeasurementDrawing& one) { return one.labelRect; });
    add(
        cell, layout.cellDimensions,
        [](const GlazingBarCellDimension& one) { return u"spross-position-cell-dimension-"_s + one.key; },
        [](const GlazingBarCellDimension& one) { return one.chipRect; });
    // The segment's own key follows that of its bar, so two segments of one bar stay apart.
    add(
        chain, layout.chainSegments,
        [](const GlazingBarChainSegment& one) {
            return u"spross-position-axis-dimension-"_s + keyOfBar(one.bar) + u'-' + one.key;
        },
        [](const GlazingBarChainSegment& one) { return one.chipRect; });
    return parts;
}

QString spokenName(const GlazingBarCanvasPart& part, const GlazingBarCanvasLayout& layout,
    const QList<GlazingBarMeasurementDrawing>& dimensions)
{
    using enum GlazingBarCanvasPart::Kind;
    // The index isn't checked here: a part from an earlier layout could point past the end of a
    // list.
    switch (part.kind) {
    case pane:
        return u"Стеклопакет %1"_s.arg(part.index + 1);
    case bar:
        return layout.axisBoxes[part.index].orientation == SplitDirection::vertical ? u"Вертикальный шпрос"_s
                                                                                    : u"Горизонтальный шпрос"_s;
    case referenceMark:
        return u"Ось другой позиции"_s;
    case dimension:
        return u"Пользовательский размер "_s + dimensions[part.index].label;
    case cell:
        return u"Размер ячейки %1 мм"_s.arg(formatWholeMm(layout.cellDimensions[part.index].sizeMm));
    case chain:
        return u"Размер %1 мм"_s.arg(formatWholeMm(layout.chainSegments[part.index].lengthMm));
    }
    return {};
}
