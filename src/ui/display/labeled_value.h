#pragma once

#include "ui/theme/colors.h"

#include <QWidget>

class ElidedLabel;

// A small caption above its value.
class LabeledValue : public QWidget {
    Q_OBJECT

public:
    explicit LabeledValue(const QString& caption, const QString& value = {}, QWidget* parent = nullptr);

    LabeledValue(const QString& caption, ElidedLabel* value); // one that can be copied

    void setValue(const QString& value);
    void setColor(QColor UiColors::*color); // of the value
    void setLines(int most); // of the value; 0: all that it takes

private:
    ElidedLabel* value_;
};
