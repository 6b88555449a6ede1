/*
 * Both functions take their arguments and return without drawing anything.
 */
#include "drawing/pane_captions.h"

void drawGlassSizeLabel(const DrawingContext&, const QRectF&, const QString&, const GlassAllowance&) { }

void drawPaneLabel(const DrawingContext&, const QRectF&, const QString&, const QString&) { }
