#pragma once

#include "construction/geometry/sash_contour.h"
#include "construction/geometry/split_layout.h"

#include <QHash>

// Where everything inside of a frame lies: panes, sashes, their glass, and the mullions between them. `layoutPanes`
// calculates it in mm; sizes that people read or edit come from there. `scaled` makes of it what is painted, part by
// part in the same order. Take every rectangle from these two, for painting, for pointing and for glazing bars, so that
// what is hit is what is drawn.
//
// A layout is a value of its own: it stays valid when the construction changes or goes.
//
// Rectangles of a pane that is too small for its profiles have a width or height of 0 or less: skip those.

// A mullion between sections, or an impost inside of a sash.
struct MullionBand {
    QString nodeId; // of the section, or of the inner layout's node, that it cuts; empty in the half of a shtulp leaf
    int index = 0; // in that node's `splitRatios`
    SplitDirection direction = SplitDirection::vertical; // `vertical` is an upright mullion
    QRectF area; // that it cuts: its place there is the node's ratio
    QRectF rect; // the mullion between its glazing beads, as long as the area
    double position = 0; // of its centre line: x of an upright mullion, else y
    double start = 0; // at the frame its ends lie under the glazing bead, outside of the area
    double end = 0;
    bool startsAtFrame = false;
    bool endsAtFrame = false;
};

struct GlassCell {
    // The 1-based places in the inner division, "2" or "2.1"; "0" for undivided glass. Fillings of single areas are
    // stored under it.
    QString path;
    QString nodeId; // of the inner layout's node; empty for undivided glass and in the half of a shtulp leaf
    QRectF rect;
    std::optional<Contour> contour; // where the outline of the frame cuts it; empty when nothing is left
    QSizeF unitMm; // of its glass unit, with what the profiles hide of it; in mm at every scale
};

// A moving frame with its glass.
struct SashArea {
    QString number; // the pane's; the halves of a shtulp leaf add ".1" (left) and ".2"
    OpeningType openingType = OpeningType::turn; // turn, tilt or turnTilt
    bool isHandleLeft = true; // the hinges are on the other side
    bool isPassive = false; // the half of a shtulp leaf that opens after the other one
    bool hasBead = true; // on the side that is drawn; an outward door has its beads on the other one
    QRectF outer; // lies over the frame and the mullions around it
    QRectF profile; // inside of its band, without the glazing bead
    QRectF glass; // inside of its band and bead
    QRectF visibleGlass; // the same but for an outward door, whose band has a width of its own
    // In a frame that is not rectangular, where its outline cuts the sash. The rectangles above are its bounds then.
    std::optional<SashContour> contour;
    QList<GlassCell> cells;
    QList<MullionBand> imposts;
};

struct LeafArea {
    SectionNode node;
    QString number; // "1", "2.1": its place in the section tree, as people see it
    QString parentId; // empty for a construction of one pane
    int indexInParent = 0;
    // Between frame and mullions: the visible glass of a fixed pane, the opening that a sash covers.
    QRectF rect;
    // The same as the drawing shows it. It differs only for a fixed pane in a frame that is not rectangular: areas
    // there are measured to the mullion, though its glazing bead is visible.
    QRectF visibleRect;
    // Of the visible rectangle, where the outline of the frame cuts it. Empty when nothing is left.
    std::optional<Contour> contour;
    QSizeF unitMm; // of a fixed pane's glass unit, with what the profiles hide of it; in mm at every scale
    EdgeFlags onFrame; // its other edges lie on a mullion
    QList<SashArea> sashes; // none for a fixed pane, two for a shtulp leaf (left, right)
};

struct PaneLayout {
    FrameGeometry frame;
    QList<LeafArea> leaves; // in the order of the section tree
    QList<MullionBand> mullions; // a section's own before those inside of its parts

    const LeafArea* leaf(const QString& paneId) const; // or null

    QHash<QString, qsizetype> indexByPaneId;
};

PaneLayout layoutPanes(const Construction& construction, const FrameGeometry& frame); // in mm
PaneLayout layoutPanes(const Construction& construction); // with the sizes of its own profile system

// A layout in mm as it lies on a drawing with this many units per mm.
PaneLayout scaled(PaneLayout layout, double scale);

// The number of every pane by its id.
QHash<QString, QString> paneNumbering(const SectionNode& root);
