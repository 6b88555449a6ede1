#pragma once

#include "construction/edits/size_edits.h"
#include "constructor/canvas/canvas_view.h"

#include <optional>

// What clicks and keys act on.

// By a click: a size to type, a line to move, another module. Nothing for what only has a menu.
std::optional<CanvasHit> pressedAmong(const QList<CanvasHit>& hits);

// By a right click: whether this has a menu of its own.
bool hasMenu(const CanvasView& view, const CanvasHit& hit);

// The overall size that a dimension shows; nothing for the others.
std::optional<OverallSizeKind> overallSizeOf(const Dimension& dimension);
bool isTypedSize(const Dimension& dimension); // can be typed over

// The first or last size of a chain inside of a sash: those two depend on where the chain begins.
bool isInnerChainEnd(const CanvasView& view, const Dimension& dimension);

QList<CanvasHit> linesOf(const CanvasView& view); // mullions, imposts, meeting lines

// The keyboard walks over panes, lines, sizes, the frame and other modules: everything that the pointer can reach.
QList<CanvasHit> keyboardStops(const CanvasView& view);
std::optional<CanvasHit> nextStop(const QList<CanvasHit>& stops, const QRectF& from, Qt::Key arrow);

// The same thing in a view that was made anew, or nothing when it has gone.
std::optional<CanvasHit> foundAgain(const CanvasView& view, const CanvasHit& hit);
// Or else the pane that took its place, where the keyboard goes on: a pane was opened or divided, a line deleted.
std::optional<CanvasHit> heirOf(const CanvasView& view, const CanvasHit& hit);

// Where Tab leads from a size: the overall ones come first.
std::optional<CanvasHit> neighbourSize(const CanvasView& view, const CanvasHit& size, bool isBack);

QString areaLabel(const CanvasView& view, const AreaTarget& area); // "Проём 1.1, левая половина 2"
QString spokenName(const CanvasView& view, const CanvasHit& hit);
