#pragma once

#include "constructor/canvas/canvas_state.h"

#include <QPixmap>
#include <QWidget>

// The drawing under the member's pointer. The construction is painted into a picture that is kept until it changes;
// what is highlighted or dragged lies over it.
class ConstructorCanvas : public QWidget {
    Q_OBJECT

public:
    explicit ConstructorCanvas(EditedPosition& position, QWidget* parent = nullptr);

    CanvasState& state() { return state_; }
    const CanvasView& view() const { return view_; }

protected:
    void changeEvent(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void renewView();

    EditedPosition& position_;
    CanvasState state_;
    CanvasView view_;
    QPixmap picture_;
};
