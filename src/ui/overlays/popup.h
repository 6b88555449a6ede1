#pragma once

#include "ui/overlays/overlay_layer.h"

enum class PopupPlace {
    dropDown, // over or under its field, as wide as the field, scrolling inside when the place is short
    menu // at a point or beside a button; it would rather cover what lies there than scroll
};

struct PopupOptions {
    PopupPlace place = PopupPlace::dropDown;
    QRect at = {}; // inside the opener; without one, the whole opener
    int mostHeight = 280;
};

// A small panel that floats beside its opener until something outside is pressed or scrolled.
//
//     auto* popup = new Popup(*button, new FilterPanel(filter));
//     popup->open();
class Popup : public OverlayLayer {
    Q_OBJECT

public:
    static constexpr int radius = 6;

    Popup(QWidget& opener, QWidget* panel, PopupOptions options = {});

protected:
    void place() override;
    void paintBehind(QPainter& painter) override;

private:
    QSize wantedSize(int width) const;
    PopupOptions options_;
};

// Where a list of that height goes beside its field, in a window of that height. The list is at least one row high.
struct DropDownPlace {
    int top;
    int height;
};
DropDownPlace dropDownPlace(int fieldTop, int fieldHeight, int wantedHeight, int windowHeight);
