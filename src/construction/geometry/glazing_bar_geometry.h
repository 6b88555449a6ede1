#pragma once

#include "construction/geometry/pane_layout.h"

// Where the glazing bars of a construction lie, as its `decorativeBars` say.

struct DecorativeBarPane {
    QRectF frameBounds; // the box in which the axes are measured: the glass unit, with what the profiles hide of it
    QRectF rect; // the visible glass
    std::optional<Contour> contour = {}; // of it, where a slanted or round frame cuts it
};

struct DecorativeBarSegment {
    QString paneKey;
    SplitDirection orientation = SplitDirection::vertical;
    int index = 0; // among the bars of this orientation in the pane
    QPointF start;
    QPointF end;
    QRectF clip; // the visible glass, to which the bar is cut
    std::optional<Contour> contour = {}; // of that glass, where it isn't the whole rectangle
};

// By area key, in the order of the stored `panes`. A pane that the construction no longer has keeps its stored box.
QMap<QString, DecorativeBarPane> decorativeBarRects(const QJsonObject& decorativeBars, const PaneLayout& layout);
QList<DecorativeBarSegment> decorativeBarAxes(const QJsonObject& decorativeBars, const PaneLayout& layout);

// The stored box of one pane in drawing units, or nothing.
std::optional<QRectF> paneFrameBounds(const QJsonObject& pane, double scale);
