#pragma once

#include "ui/pages/page_bar.h"

class IconButton;
class PositionEditorState;
class QuantityStepper;
class TextField;

// The bar of the position editor: the way out, the title, pieces of an assembled position, the look of the constructor.
class PositionPageBar : public PageBar {
    Q_OBJECT

public:
    explicit PositionPageBar(PositionEditorState& state, QWidget* parent = nullptr);

    void refresh();

signals:
    void closePressed(); // also while the position is saved: the page says why it stays
    void viewPressed();

private:
    PositionEditorState& state_;
    IconButton *close_, *view_;
    QuantityStepper* quantity_;
};

// "Примечание (гостиная, 2 этаж...)": in the bar of a wide window, below it in a narrow one.
TextField* makePositionNotesField(PositionEditorState& state);
