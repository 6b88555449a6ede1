/*
 * Shows the steps of the specification as a row of tabs, with the current one and those already
 * passed marked. The bar doesn't switch by itself: a press only emits selected(), and the marks
 * move when the owner calls show() with the new step. That call hands each tab its state, which
 * the tab keeps for painting.
 */
#include "specification/step_bar.h"

#include "ui/display/text_lines.h"
#include "ui/layouts.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

QString titleOf(SpecStep step)
{
    switch (step) {
    case SpecStep::frame:
        return u"Каркас"_s;
    case SpecStep::filling:
        return u"Заполнение"_s;
    case SpecStep::hardware:
        break;
    }
    return u"Фурнитура"_s;
}

class SpecificationStepBar::Tab : public Pressable {
public:
    explicit Tab(SpecStep ownStep) : step(ownStep)
    {
        setText(titleOf(step));
        setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // all are equally wide
        setCursor(Qt::PointingHandCursor);
    }

    const SpecStep step;

    // Hides QWidget::show() in this class; it sets the marks and has nothing to do with
    // visibility.
    void show(bool isCurrent, bool isPassed)
    {
        isCurrent_ = isCurrent;
        isPassed_ = isPassed;
        setAccessibleDescription(isCurrent ? u"Открыто"_s : QString());
        update();
    }

    QSize sizeHint() const override { return {100, 44}; }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        // Measured on the bar and not on the tab, so all tabs change their font size together.
        const bool isCompact = parentWidget()->width() < 380;
        QPainter painter(this);
        painter.fillRect(rect(), stateLayer(colors.text));
        // The current step wins over a passed one; a tab that is neither keeps a transparent line.
        const QColor line = isCurrent_ ? colors.main : isPassed_ ? faded(colors.main, 0.55) : QColor(Qt::transparent);
        painter.fillRect(QRect(0, height() - 2, width(), 2), line);
        TextLines lines;
        const int padding = 4;
        lines.layOut(text(), textFont(isCompact ? 12 : 13, isCurrent_ ? Weight::bold : Weight::normal),
            width() - 2 * padding, 2, Qt::AlignHCenter);
        // Being disabled decides the text colour first, even for the current step.
        painter.setPen(!isEnabled() ? faded(colors.text, disabledShare)
                : isCurrent_        ? colors.main
                : isPassed_         ? legible(mixed(colors.surface, colors.main, 0.72), colors)
                                    : colors.secondaryText);
        lines.draw(painter, QPointF(padding, std::round((height() - lines.height()) / 2.0)));
        if (showsFocus())
            drawFocusRing(painter, rect(), 4, colors);
    }

private:
    bool isCurrent_ = false;
    bool isPassed_ = false;
};

SpecificationStepBar::SpecificationStepBar(QWidget* parent) : QWidget(parent)
{
    auto* row = rowIn(this, 0);
    for (const SpecStep step : {SpecStep::frame, SpecStep::filling, SpecStep::hardware}) {
        auto* tab = new Tab(step);
        tabs_.append(tab);
        row->addWidget(tab, 1);
        // The step is captured by value, as the loop variable is gone by the time of a press.
        connect(tab, &Pressable::clicked, this, [this, step] { emit selected(step); });
    }
}

void SpecificationStepBar::show(SpecStep current, const QSet<SpecStep>& disabledSteps)
{
    for (Tab* tab : std::as_const(tabs_)) {
        // Must come before the next line, which asks isEnabled(). With hardware open and filling
        // disabled, frame is marked as passed and filling isn't.
        tab->setEnabled(!disabledSteps.contains(tab->step));
        tab->show(tab->step == current, tab->step < current && tab->isEnabled());
    }
}
