#pragma once

#include "ui/dialogs/dialog.h"
#include "ui/overlays/overlay_layer.h"

// The dimmed window around a dialog.
class DialogLayer : public OverlayLayer {
    Q_OBJECT

public:
    DialogLayer(QWidget& opener, Dialog* dialog, DialogShape shape);

protected:
    void place() override;
    void paintBehind(QPainter& painter) override;
    void dismiss() override;
    void pressedOutside() override;
    void showEvent(QShowEvent* event) override;

private:
    QRect restingPlace();
    QRect centredPlace();

    Dialog* dialog_;
    DialogShape shape_;
    qreal shown_ = 0; // from 0 to 1 while it appears
    QRect centred_; // where a centred one stood last,
    QSize centredIn_; // and in a window of what size
};
