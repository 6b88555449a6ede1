#pragma once

#include "construction/assembly.h"
#include "drawing/sashes/sash_hardware.h"

// What is drawn of an assembled position. Editors, preview images and thumbnails all work on these two records and
// never on the modules that are being edited.

struct AssemblyModuleView {
    int moduleIndex = 1;
    std::optional<int> positionNumber;
    Construction construction;
    double x = 0; // mm, the frame's top-left corner, y downwards
    double y = 0;
    double width = 0; // mm, the frame's size
    double height = 0;
    std::optional<SashHardware> hardware; // of the last hardware preview, while it still answers the module
};

struct AssemblyConnectorView {
    int fromModuleIndex = 0;
    int toModuleIndex = 0;
    QString side = QStringLiteral("right"); // of the `from` module, on which the other stands: "right", "left", "top"
    std::optional<double> gapMm;
    QString connectorName;
    QString profileElementId;
    AssemblyPortPolicy startPolicy = AssemblyPortPolicy::mountingEdge;
    AssemblyPortPolicy endPolicy = AssemblyPortPolicy::mountingEdge;
};

// The caller adds the hardware where a preview of the module is at hand.
QList<AssemblyModuleView> buildAssemblyModuleViews(const QList<AssemblyModule>& modules);
QList<AssemblyConnectorView> buildAssemblyConnectorViews(const QList<AssemblyConnection>& connections);

// Of an assembled position as the order lists it. Entries that cannot be read are left out.
class ThumbnailConstructionCache;
QList<AssemblyModuleView> parseAssemblyPreviewModules(
    const QJsonObject& record, ThumbnailConstructionCache& constructions);
QList<AssemblyConnectorView> parseAssemblyPreviewConnections(const QJsonObject& record);
