#pragma once

#include "glazing_bars/layout_state.h"
#include "glazing_bars/sketch/guides.h"
#include "glazing_bars/sketch/sketch_grid.h"
#include "glazing_bars/sketch/sketch_picture.h"
#include "glazing_bars/sketch/sketch_status.h"
#include "ui/lists/painted_parts.h"
#include "ui/pressable.h"

class GuideDistanceMark;

// One target in the overall sketch: its box to tick, how many panes get bars, and its drawing on the guides. A press
// opens it in its own editor. By keyboard the space bar ticks it and Enter opens it.
class SketchCard : public Pressable, public PaintedParts {
    Q_OBJECT

public:
    SketchCard(const GlazingBarLayoutState& state, const QString& targetKey, QWidget* parent);

    void refresh(double scale, const SketchExtent& extent);
    void setTabStop(bool isStop); // with the distances beside its window
    const QString& targetKey() const { return targetKey_; }
    PaintedPart findPart(const QString& textOrKey) override;

signals:
    void tickPressed();
    void guideMenuWanted(QPoint place);
    void distancePressed(GuideSide side);

protected:
    bool takesPresses() const override { return !state_.isBusy(); }
    bool event(QEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    class TickBox;
    class ReasonChip;
    struct Head; // where the parts above the drawing stand
    const GlazingBarLayoutTarget* target() const { return state_.order().target(targetKey_); }
    QRect drawingArea() const;
    QRectF targetBox() const; // in the drawing area
    struct GuideHeights {
        double green, yellow;
    };
    GuideHeights guideLines(const QRectF& targetBox) const;
    const Head& head() const;
    Head placeHead() const;
    void placeMarks();
    void drawHead(QPainter& painter) const;
    void drawSketch(QPainter& painter);

    const GlazingBarLayoutState& state_;
    QString targetKey_;
    double scale_ = 0.001;
    SketchExtent extent_;
    CardBadge badge_;
    QString reason_;
    QHash<QString, BarSelection> marked_; // bars that nearly meet
    SketchPicture picture_;
    mutable std::shared_ptr<const Head> head_; // until something in it changes
    TickBox* tick_;
    GuideDistanceMark *top_ = nullptr, *bottom_ = nullptr; // these are made when they are first needed
    ReasonChip* chip_ = nullptr;
};
