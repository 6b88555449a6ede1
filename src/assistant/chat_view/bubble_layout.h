#pragma once

#include "ui/pages/centred_layout.h"

// Puts a bubble on its author's side, no wider than the longest line of its texts.
class BubbleLayout : public CentredLayout {
public:
    BubbleLayout(QWidget* message, bool isOwn);

    int heightForWidth(int width) const override;
    void setGeometry(const QRect& place) override;

private:
    int fittingWidth(int width) const;

    bool isOwn_;
    mutable int measuredFor_ = -1, measured_ = 0; // the texts of a message never change
};
