#pragma once

#include "drawing/positions/assembly_views.h"

#include <QSizeF>

class QPainter;

// A small picture of an assembled position, as large as the box allows. False when there is nothing to draw: then the
// stored picture takes its place, or a pictogram.
bool paintAssemblyThumbnail(QPainter& painter, QSizeF box, const QList<AssemblyConnectorView>& connectors,
    const QList<AssemblyModuleView>& modules);
