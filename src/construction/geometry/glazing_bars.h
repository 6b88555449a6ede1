#pragma once

#include "construction/construction.h"
#include "construction/geometry/inner_layout.h"

#include <QMap>
#include <QRectF>
#include <QSizeF>

// Glazing bars ("шпросы") while they are laid out. A target is a position of the order, single or assembled; its
// modules are the windows and doors that it consists of. Stored boxes count downwards; here everything inside of a
// target counts from its left and UP from its bottom, in mm.

enum class BarEdge { left, bottom, top }; // of its pane, from which a bar's offset counts
QString codeOf(BarEdge edge);
std::optional<BarEdge> barEdgeNamed(QStringView code);

// One piece of glass among those of a whole order.
struct PaneRef {
    QString itemId;
    QString paneKey; // an area key of the construction

    bool operator==(const PaneRef&) const = default;
    friend bool operator<(const PaneRef& a, const PaneRef& b)
    {
        return a.itemId == b.itemId ? a.paneKey < b.paneKey : a.itemId < b.itemId;
    }
};

struct GlazingBarAxisRecord {
    QString id = {}; // while an editor is open; never written
    SplitDirection orientation = SplitDirection::vertical;
    BarEdge referenceEdge = BarEdge::left; // of a level bar the bottom or the top
    double offsetMm = 0; // of its axis, from that edge
    double lengthMm = 0;
    QString placementSource = QStringLiteral("manual"); // "local_draft", or what the server says
    std::optional<double> constructionOffsetMm = {}; // in the whole target: from its left, or up from its bottom

    // Reads both spellings. `usualEdge` is that of a level bar which names none.
    static GlazingBarAxisRecord fromJson(const QJsonObject& json, BarEdge usualEdge, double usualLengthMm);
    QJsonObject toJson() const; // "offset_mm": requests and results
    QJsonObject toStoredJson() const; // "offsetMm": inside of `decorativeBars`
    bool operator==(const GlazingBarAxisRecord&) const = default;
};
// Level bars first, then by offset. Everything that is written or compared stands in this order.
bool compareGlazingBarAxes(const GlazingBarAxisRecord& a, const GlazingBarAxisRecord& b);

using BarAxes = QMap<PaneRef, QList<GlazingBarAxisRecord>>;

struct MmBox {
    double left = 0, bottom = 0, right = 0, top = 0;

    double width() const { return right - left; }
    double height() const { return top - bottom; }
    bool operator==(const MmBox&) const = default;
};

struct GlazingBarPane {
    PaneRef ref;
    QSizeF sizeMm; // in which the bars' offsets count
    MmBox bounds; // the same piece of glass in its target
    MmBox light; // what of it can be seen
    QList<QPointF> outline = {}; // of that, where a slanted or round frame cuts it

    bool operator==(const GlazingBarPane&) const = default;
};

// One window or door of a target.
struct GlazingBarEditorModule {
    QString itemId;
    Construction construction; // its `decorativeBars` hold the panes and their bars
    QPointF cornerMm; // its top-left corner in the target, y downwards
    QSizeF sizeMm;
    QString label; // "Позиция 3"
};

// The panes that its `decorativeBars` list. One without a stored box lies where the construction has it.
QList<GlazingBarPane> glazingBarPanes(const GlazingBarEditorModule& module, double targetHeightMm);
// Each bar gets an id: the item's, "-", and a number that `nextNumber` counts on.
BarAxes barAxesOf(const GlazingBarEditorModule& module, BarEdge usualEdge, int& nextNumber);
// The block with these bars in its panes. Everything else in it stays.
QJsonObject withBarAxes(QJsonObject decorativeBars, const QString& itemId, const BarAxes& axes, double barWidthMm);
// A profile of the catalog as the block names it. One that is laid on the glass looks like the frame on either side.
QJsonObject glazingBarVariant(const QJsonObject& profile, const Construction& construction);
bool followsFrame(const QJsonObject& decorativeBars); // whether they are painted like it, as overlay bars are
QJsonObject withFinishOfFrame(QJsonObject decorativeBars, const Construction& construction); // once that has changed

// Where a bar stands in its target: from the left, or up from the bottom. And back.
double paneToConstructionOffset(
    const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge, double paneOffsetMm);
double constructionToPaneOffset(
    const GlazingBarPane& pane, SplitDirection orientation, BarEdge edge, double constructionOffsetMm);

// "horizontal:bottom:350.50": by its place dimensions find a bar again after it was stored.
QString axisValueKey(const GlazingBarAxisRecord& axis);
double roundTo001Mm(double mm); // 10.125 is 10.13
