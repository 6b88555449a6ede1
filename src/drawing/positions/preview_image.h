#pragma once

#include "drawing/positions/assembly_layout.h"

// Pictures that are stored with a saved position: PNG files of at most 4096 pixels a side.

struct PictureOptions {
    SashHardware hardware;
    bool showHandleDimension = false; // only where handle heights are known
    HandleDimensionBase handleDimensionBase = HandleDimensionBase::sashBottom;
    bool centerHandles = false;
    bool showHardware = false; // a door with door hardware always shows it
    double density = 1; // pixels per unit: a larger picture of the same drawing, its texts included
};

// Nothing when the picture cannot be made.
QByteArray renderConstructionPng(const Construction& construction, const PictureOptions& options = {});
QByteArray renderAssemblyPng(const QList<AssemblyConnectorView>& connectors, const QList<AssemblyModuleView>& modules);

QString pngDataUrl(const QByteArray& png);

// 1400 on the longer side; the other one follows the proportions, but is never below 420.
QSizeF constructionPreviewCanvasSize(const Construction& construction);
QSizeF assemblyCanvasSize(const QList<AssemblyModuleView>& modules);

// A position with a sliding kit cannot be drawn by everyone who reads it: it is saved with its picture or not at all.
bool needsPatioSketch(const QJsonObject& item);
