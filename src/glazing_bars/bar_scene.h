#pragma once

#include "glazing_bars/layout_plan.h"

// What the editor of one target works on: fixed while it is open.

// The height of another target's level bars, to line up with.
struct GlazingBarGuideFrame {
    QString targetKey;
    QString label;
    SprossReferenceGuideAttachment attachment = SprossReferenceGuideAttachment::bottom; // the guides that it hangs on
    QList<double> barHeightsMm = {}; // above the green guide
    double liftMm = 0; // of its lowest module above the green guide

    bool operator==(const GlazingBarGuideFrame&) const = default;
};

struct BarScene {
    QString title;
    QList<GlazingBarEditorModule> modules;
    QList<GlazingBarPane> panes; // of all modules
    QSizeF sizeMm; // of the target
    QRectF coveredMm = {}; // the same with its extenders, y downwards
    BarProfile bar;
    BarEdge usualEdge = BarEdge::bottom; // of new level bars
    double guideOffsetMm = 0; // the guides lie that far below the target's edges
    double guideHeightMm = 0; // of the yellow guide above the green one
    QList<GlazingBarGuideFrame> referenceFrames = {}; // the other targets

    const GlazingBarPane* pane(const PaneRef& ref) const; // or null
};
BarScene barSceneOf(QString title, QList<GlazingBarEditorModule> modules, BarProfile bar, BarEdge usualEdge);

// What is edited. A step of the history is a whole one.
struct BarDocument {
    BarAxes axes;
    bool individualEditRequired = false; // the panes no longer follow common lines
    QList<GlazingBarMeasurement> measurements = {}; // pinned ones are saved, the others end with the editor

    bool operator==(const BarDocument&) const = default;
};
BarDocument firstBarDocument(const BarScene& scene, QList<GlazingBarMeasurement> measurements, bool isIndividual);
QJsonObject savedPartOf(const BarDocument& document); // equal ones need no saving

struct GlazingBarEditorResult {
    BarAxes axes; // with their places in the target
    bool individualEditRequired = false;
    QList<GlazingBarMeasurement> measurements = {}; // the pinned ones
    bool axesChanged = false;
    bool measurementsChanged = false;
};
GlazingBarEditorResult editorResultOf(const BarScene& scene, const BarDocument& first, const BarDocument& edited);
