#pragma once

#include <QWidget>

class ElidedLabel;
class QSlider;

struct SliderFieldOptions {
    QString title;
    QString hint = {}; // below the title
    QString unit = {}; // after the value, with the blank that belongs there: " мм", "%"
    int least = 0;
    int most = 100;
    int steps = 100; // places between the two where the slider can be put
};

// A number that is set by sliding. It shows the value that it was given, also one between its own steps.
class SliderField : public QWidget {
    Q_OBJECT

public:
    explicit SliderField(const SliderFieldOptions& options, QWidget* parent = nullptr);

    void setValue(int value);
    int value() const { return value_; }

signals:
    void moved(int value); // by a person, on every step of the way
    void released(); // the way has ended

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void take(int place);
    void showValue();

    SliderFieldOptions options_;
    QSlider* slider_;
    ElidedLabel* shown_;
    int value_ = 0;
    bool isMoving_ = false;
};
