/*
 * Lays the modules and connectors out for the box and paints the result compactly, without labels,
 * dimensions or emphasis on the active module.
 */
#include "drawing/positions/assembly_thumbnail.h"

#include "drawing/positions/assembly_painter.h"

bool paintAssemblyThumbnail(QPainter& painter, QSizeF box, const QList<AssemblyConnectorView>& connectors,
    const QList<AssemblyModuleView>& modules)
{
    // The painter is not touched before the layout exists, so after false the caller can still
    // draw something else.
    const auto layout = layoutAssemblyThumbnail(connectors, modules, box);
    if (!layout)
        return false;
    const AssemblyLayoutPainter thumbnail{
        .layout = *layout,
        .drawing = {.compact = true},
        .highlightActiveModule = false,
        .showModuleLabels = false,
        .showDimensions = false,
        .fadeInactiveModules = false,
    };
    thumbnail.paint(painter);
    return true;
}
