#pragma once

#include <QScrollArea>

class ConstructorCanvas;

// Gives the canvas the room that there is. An assembled position may be wider: then it scrolls sideways, to the module
// that is edited.
class CanvasScroller : public QScrollArea {
    Q_OBJECT

public:
    explicit CanvasScroller(ConstructorCanvas* canvas, QWidget* parent = nullptr);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void scrollToActiveModule();

    ConstructorCanvas* canvas_;
};
