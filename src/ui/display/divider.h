#pragma once

#include "ui/theme/colors.h"

#include <QPainter>
#include <QWidget>

// A hairline between two groups of a column.
class Divider : public QWidget {
public:
    explicit Divider(int space = 0, QWidget* parent = nullptr) : QWidget(parent) // above and below the line
    {
        setFixedHeight(2 * space + 1);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter(this).fillRect(0, height() / 2, width(), 1, colorsOf(this).outline);
    }
};
