#pragma once

#include "construction/geometry/pane_layout.h"

// An area key is the stored name of one glass area. Fillings of single areas and glazing bars are kept under it, by
// the server, too. Each area has two names, one by the id of its pane and one by its number.

QString sectionAreaKey(const QString& paneId); // a fixed pane, or the whole glass of a sash: "section:ID"
QString innerAreaKey(const QString& paneId, const QString& cell); // a cell of a divided sash: "inner:ID:2"
QString shtulpAreaKey(const QString& paneId, bool isLeft, const QString& cell); // "shtulp:ID:left:0"

// One glass area of a construction, as its menus and fillings name it.
struct AreaTarget {
    QString leafId;
    int sash = 0; // 1: the right half of a shtulp leaf
    QString cellId; // of the inner layout's node, for a cell of a divided sash
    QString cellPath; // as GlassCell::path; "0" for undivided glass

    bool operator==(const AreaTarget&) const = default;
};

// The name under which the filling of a single area is stored.
QString areaKeyOf(const Construction& construction, const AreaTarget& area);
// What fills an area in place of the common filling, or null: its own, or the one that a divided sash or a pair was
// given as a whole.
const GlassSnapshot* ownFillingOf(const Construction& construction, const AreaTarget& area);

// One piece of glass.
struct PaneGlass {
    QRectF rect; // its area
    QRectF visible; // without the beads over it; differs only for fixed glass in a frame that is not rectangular
    std::optional<Contour> contour = {}; // of what can be seen, where the outline of the frame cuts it
};

// Every glass area by both of its names. Glazing bars name the cells of a sash by a running number ("inner:ID:3");
// fillings name them by `GlassCell::path` ("inner:ID:2.1"). The two agree unless a cell is divided again.
QHash<QString, PaneGlass> paneGlassByKey(const PaneLayout& layout);
QHash<QString, QRectF> paneRectsByKey(const PaneLayout& layout);

// The same areas, each once: by the id of its pane and in the order of the section tree.
struct GlassArea {
    QString key;
    QRectF rect; // the visible glass
    bool isCut = false; // by the outline of a frame that is not rectangular
    AreaTarget place = {}; // by which its filling is found
};
QList<GlassArea> glassAreas(const PaneLayout& layout);

// The cells of a divided sash in the order of their running numbers, from 1. What the outline cuts away has none.
QList<GlassCell> numberedCells(const SashArea& sash, const Contour& frameContour);
