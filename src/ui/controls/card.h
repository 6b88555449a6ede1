#pragma once

#include "ui/pressable.h"
#include "ui/theme/colors.h"

struct CardOptions {
    bool isClickable = false;
    bool isRaised = false; // with a soft shadow, which takes 8 px around the box
    int padding = 12;
    int radius = 8;
    bool isTinted = false; // a quiet box inside another card
};

// A rounded box around other controls; give it a layout. One that is clickable is pressed anywhere but on the controls
// inside it, and says what it does through setAccessibleName.
class Card : public Pressable {
    Q_OBJECT

public:
    explicit Card(CardOptions options = {}, QWidget* parent = nullptr);

    void setClickable(bool isClickable);
    bool isClickable() const { return options_.isClickable; }
    void setChosen(bool isChosen); // a border in the main colour
    void setFilling(const QColor& color); // a tint of its own; an invalid colour takes it back
    void setEdge(QColor UiColors::*color); // a thin border in that colour of the theme

protected:
    bool takesPresses() const override { return options_.isClickable; }
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    CardOptions options_;
    QColor filling_;
    QColor UiColors::*edge_ = nullptr;
    bool isChosen_ = false;
};
