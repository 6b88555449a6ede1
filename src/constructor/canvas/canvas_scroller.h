#pragma once

#include <QScrollArea>

class ConstructorCanvas;

// Gives the canvas the room that there is. An assembled position may need more: then it scrolls, to the module that is
// edited and to what the keyboard reaches.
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
