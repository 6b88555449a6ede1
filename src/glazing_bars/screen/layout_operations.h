#pragma once

#include "glazing_bars/bar_scene.h"
#include "glazing_bars/screen/pinned_dimensions.h"

class QSettings;

// What the screen for glazing bars asks, writes and opens. `closed` tells that everything is written.
class LayoutOperations : public QObject {
    Q_OBJECT

public:
    // What the member wants to see in the editor is kept in the preferences, by `userId`.
    LayoutOperations(GlazingBarLayoutState& state, QWidget& screen, QSettings& preferences, QString userId);

    Task<> applyGlazingBarLayout(); // or another profile, when that was chosen
    Task<> deleteGlazingBarLayouts();
    Task<> chooseBar(QString barId); // for new layouts, or in the places of the stored ones
    Task<> openGlazingBarPositionEditor(QString targetKey);

    // Pinned dimensions that the last write left behind.
    bool owesDimensions() const { return dimensions_.areOwed(); }
    Task<> retryEditorAnnotationWrites();

    // Whether closing the screen loses bars that were moved by hand, or pinned dimensions.
    bool hasUnsavedWork() const;

signals:
    void closed();

private:
    Task<> previewReplacement(ProfileReplacement wanted, LayoutPlan before);
    Task<bool> fetchAnswer(); // to just what is wanted now
    Task<> write(LayoutWrite write);
    Task<> finish(LayoutWriteKind kind, LayoutWriteOutcome outcome); // of a layout that is written
    Task<bool> goOn(LayoutPlan waiting); // with what was not ticked
    Task<> readOrderAgain(LayoutWrite write, QString failure);
    void tellChanges(const OrderBars& order, const LayoutPlan& plan, const QString& reason);

    GlazingBarLayoutState& state_;
    QWidget& screen_;
    QSettings& preferences_;
    QString userId_;
    PinnedDimensions dimensions_;
    bool isEditorOpen_ = false;
    bool isWritingTicked_ = false; // that goes on without the screen
};
