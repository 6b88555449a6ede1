/*
 * Draws a rounded box that can hold other controls and, if clickable, takes presses itself. The
 * setters keep the state and ask for a repaint, and paintEvent() derives the colours from it and
 * from the theme around the widget.
 */
#include "ui/card.h"

#include "ui/colors.h"
#include "ui/painting.h"

#include <QMouseEvent>
#include <QPainter>

Card::Card(CardOptions options, QWidget* parent) : Pressable(parent), options_(options)
{
    setContentsMargins(options.padding, options.padding, options.padding, options.padding);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    // Goes through the setter so that focus policy and cursor fit the option from the start.
    setClickable(options.isClickable);
}

void Card::setClickable(bool isClickable)
{
    options_.isClickable = isClickable;
    setFocusPolicy(isClickable ? Qt::StrongFocus : Qt::NoFocus);
    setCursor(isClickable ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void Card::setChosen(bool isChosen)
{
    // exchange() hands back the old value, so setting the same state again costs no repaint.
    if (std::exchange(isChosen_, isChosen) != isChosen)
        update();
}

void Card::setFilling(const QColor& color)
{
    if (std::exchange(filling_, color) != color)
        update();
}

void Card::mousePressEvent(QMouseEvent* event)
{
    if (options_.isClickable)
        Pressable::mousePressEvent(event);
    else
        event->ignore(); // something clickable may lie around it
}

void Card::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const int radius = options_.radius;
    QPainter painter(this);
    QColor edge = isChosen_ ? colors.main : colors.outline;
    // An invalid filling stands for the surface colour of the theme. The focus ring is painted
    // last, so that the box and the state layer do not cover it.
    drawBox(painter, rect(), radius, filling_.isValid() ? filling_ : colors.surface, edge, isChosen_ ? 2 : 1);
    if (options_.isClickable)
        drawBox(painter, rect(), radius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}
