#pragma once

#include "glazing_bars/editor/bar_editor_state.h"
#include "glazing_bars/editor/canvas_parts.h"
#include "glazing_bars/editor/measure_tool.h"
#include "ui/lists/painted_parts.h"

#include <QPixmap>
#include <QWidget>

// The target with its bars under the member's pointer. Two pictures are kept: the constructions, until their bars
// change, and over them everything that rests. What follows the pointer is painted on top of them.
class GlazingBarEditorCanvas : public QWidget, public PaintedParts {
    Q_OBJECT

public:
    explicit GlazingBarEditorCanvas(GlazingBarPositionEditorState& state, QWidget* parent = nullptr);

    const GlazingBarCanvasLayout& canvasLayout() const { return layout_; }
    PaintedPart findPart(const QString& key) override;

protected:
    bool event(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    void renew(); // after every change of the state or the size
    const GlazingBarCanvasPart* partWithKey(const QString& key) const; // or null
    const GlazingBarCanvasPart* chipAt(QPointF point) const; // a size that takes the click itself, or null

    bool isMeasuring() const { return state_.toolAs<GlazingBarPositionEditorState::Measuring>(); }
    const GlazingBarSnapCandidate* firstPoint() const; // of the measure tool, or null
    void updateMeasureHover(QPointF point);
    void clearMeasureHover();
    void hover(QPointF point);
    void handleCanvasTap(QPointF point);
    void pressChip(const GlazingBarCanvasPart& chip);
    void pressFocused();
    void handleCanvasSecondaryTap(QPointF point);
    void openMenuOf(const GlazingBarCanvasPart& part, QPoint at);
    void walk(Qt::Key arrow);
    void startDimensionLineDrag(QPointF point); // when it is on the label of one
    void updateDimensionLineDrag(QPointF point);
    void finishDimensionLineDrag();

    void paintAnew(const QRegion& region); // what rests there has changed
    QRegion dimensionRegion() const;
    void setMeasureHover(std::optional<GlazingBarSnapHit> hit);
    void setHoveredChip(const QRectF& place);

    void paintModules(qreal density);
    void paintResting(qreal density);
    void paintLines(QPainter& painter);
    void paintChips(QPainter& painter, const QRectF& exposed);
    void paintMeasurePoints(QPainter& painter);

    GlazingBarPositionEditorState& state_;
    GlazingBarCanvasLayout layout_;
    QList<GlazingBarSnapCandidate> candidates_;
    QList<GlazingBarMeasurementDrawing> dimensions_;
    QList<GlazingBarCanvasPart> parts_; // from below to above

    QPixmap modules_;
    BarAxes drawnAxes_; // in that picture, at that scale and place
    double drawnScale_ = 0;
    QPointF drawnOrigin_;
    QPixmap resting_;
    QRegion stale_; // of the second picture

    std::optional<GlazingBarSnapHit> measureHover_;
    QRectF hoveredChip_;
    QString focusedKey_;

    struct Press {
        QPointF point;
        QString measurementId = {}; // whose label was pressed
        double lineOffsetMm = 0; // then
        bool isDrag = false;
        bool isMarked = false; // the canvas shows what is dragged
    };
    std::optional<Press> press_;
};
