#include "ui/fields/slider_field.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>
#include <QSignalBlocker>
#include <QSlider>
#include <QWheelEvent>

#include <cmath>

// The wheel scrolls the panel that the slider stands in. However long a key is held, it is one way.
class CalmSlider : public QSlider {
public:
    CalmSlider() : QSlider(Qt::Horizontal) { setFocusPolicy(Qt::StrongFocus); }

protected:
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }
    void mouseReleaseEvent(QMouseEvent* event) override
    {
        QSlider::mouseReleaseEvent(event);
        emit sliderReleased(); // also after a press beside the handle
    }
    void keyReleaseEvent(QKeyEvent* event) override
    {
        QSlider::keyReleaseEvent(event);
        if (!event->isAutoRepeat())
            emit sliderReleased();
    }
    void focusOutEvent(QFocusEvent* event) override
    {
        QSlider::focusOutEvent(event);
        emit sliderReleased();
    }
};

SliderField::SliderField(const SliderFieldOptions& options, QWidget* parent)
    : QWidget(parent), options_(options), slider_(new CalmSlider),
      shown_(new ElidedLabel({}, {.size = 13, .weight = Weight::bold, .color = &UiColors::accent}))
{
    auto* column = columnIn(this, 2, {12, 12, 12, 8});
    auto* head = addRow(column, 8);
    head->addWidget(new ElidedLabel(options.title, {.size = 13, .weight = Weight::bold}), 1);
    head->addWidget(shown_);
    if (!options.hint.isEmpty())
        column->addWidget(noteLabel(options.hint));
    column->addSpacing(4);
    column->addWidget(slider_);
    const int step = int(std::ceil(double(options.most - options.least) / options.steps));
    slider_->setRange(options.least, options.most);
    slider_->setSingleStep(step);
    slider_->setPageStep(5 * step);
    slider_->setAccessibleName(options.title);
    connect(slider_, &QSlider::valueChanged, this, &SliderField::take);
    connect(slider_, &QSlider::sliderReleased, this, [this] {
        if (std::exchange(isMoving_, false))
            emit released();
    });
    setValue(options.least);
}

void SliderField::setValue(int value)
{
    value_ = std::clamp(value, options_.least, options_.most);
    showValue();
}

void SliderField::take(int place)
{
    const double step = double(options_.most - options_.least) / options_.steps;
    const int value = int(std::round(options_.least + std::round((place - options_.least) / step) * step));
    const bool isNew = std::exchange(value_, value) != value;
    showValue();
    isMoving_ |= isNew;
    if (isNew)
        emit moved(value);
}

void SliderField::showValue()
{
    const QSignalBlocker quiet(slider_);
    slider_->setValue(value_);
    shown_->setText(QString::number(value_) + options_.unit);
}

void SliderField::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    drawBox(painter, rect(), 10, colorsOf(this).surface, colorsOf(this).outline);
}
