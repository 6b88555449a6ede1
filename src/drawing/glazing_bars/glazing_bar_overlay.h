#pragma once

#include <QColor>
#include <QLineF>
#include <QList>
#include <QRectF>
#include <QSet>
#include <QString>

class QPainter;

// What the glazing-bar editor draws over its constructions. Every position is on the editor's canvas and comes from
// the editor's layout.

// How a construction stands on the two guides that line up the positions of an order.
enum class SprossReferenceGuideAttachment { bottom, top, custom };

// The key of a pane among all panes of the editor.
QString joinWithNul(const QString& itemKey, const QString& paneKey);

struct GlazingBarPaneArea {
    QString itemKey;
    QString paneKey;
    QRectF rect;
};

struct GlazingBarAxisLine {
    QString axisId;
    QLineF line;
};

struct GlazingBarChainLine {
    QLineF line;
    QLineF firstExtension;
    QLineF secondExtension;
};

// The chosen pane and bar, the dimension chains, and arrows across the clear cells between bars.
struct GlazingBarCanvasOverlayPainter {
    QList<GlazingBarPaneArea> panes;
    QList<GlazingBarAxisLine> axes;
    QList<GlazingBarChainLine> chains;
    QList<QLineF> cellDimensions;
    QColor accentColor;
    bool showCellDimensions = true;
    QSet<QString> highlightedPanes; // keys by joinWithNul
    QSet<QString> highlightedAxes;

    void paint(QPainter& painter) const;
    bool shouldRepaint(const GlazingBarCanvasOverlayPainter& shown) const;
};

// The height of a horizontal bar of another position.
struct GlazingBarHeightLine {
    QString key;
    QLineF line;
};

struct GlazingBarGuideLine {
    SprossReferenceGuideAttachment attachment = SprossReferenceGuideAttachment::bottom;
    QLineF line;
    QString label;
};

struct GlazingBarGuidePainter {
    QList<GlazingBarHeightLine> heights;
    QList<GlazingBarGuideLine> guides;
    QColor heightColor;
    QColor bottomGuideColor;
    QColor topGuideColor;
    QString highlightedHeightMarkKey;

    void paint(QPainter& painter) const;
    bool shouldRepaint(const GlazingBarGuidePainter& shown) const;
};

// A size on the canvas that can be pressed.
struct GlazingBarSizeChip {
    QRectF rect;
    QString text;
    bool isUpright = false; // reads upwards
};

struct GlazingBarSizeChipPainter {
    QList<GlazingBarSizeChip> cells; // over the glass
    QList<GlazingBarSizeChip> chains; // outside of the constructions
    QColor accentColor;
    QRectF hovered; // the place of the chip under the pointer

    void paint(QPainter& painter) const;
};
