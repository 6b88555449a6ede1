/*
 * Draws a rounded box for other controls, raised, tinted or chosen as asked, which can act as one
 * large button. Whether it is clickable decides on focus, cursor, the role told to screen readers
 * and whether mouse and key events are handled or passed on to the parent. The other setters keep
 * state that paintEvent() turns into colours.
 */
#include "ui/controls/card.h"

#include "ui/display/spoken_label.h"
#include "ui/theme/colors.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

static constexpr int shadow = 8;

Card::Card(CardOptions options, QWidget* parent) : Pressable(parent), options_(options)
{
    // A raised card gives up 8 px on each side to its shadow, so a padding of 12 makes margins of
    // 20 and the content keeps its distance from the box.
    const int inset = options.padding + (options.isRaised ? shadow : 0);
    setContentsMargins(inset, inset, inset, inset);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    setClickable(options.isClickable);
}

void Card::setClickable(bool isClickable)
{
    // The role is set when the card stops being clickable or becomes so. One that was clickable
    // already, as when the constructor passes its own option, skips this; exchange() has stored
    // the new value by then.
    if (!isClickable || !std::exchange(options_.isClickable, isClickable)) // else it is a button anyway
        setSpokenLabel(this, accessibleName(), isClickable ? QAccessible::Button : QAccessible::Grouping);
    options_.isClickable = isClickable;
    setFocusPolicy(isClickable ? Qt::StrongFocus : Qt::NoFocus);
    if (isClickable)
        setCursor(Qt::PointingHandCursor);
    else
        unsetCursor(); // it may stand in something clickable
}

void Card::setChosen(bool isChosen)
{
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

void Card::keyPressEvent(QKeyEvent* event)
{
    if (options_.isClickable)
        Pressable::keyPressEvent(event);
    else
        event->ignore(); // Enter in a field inside saves the form around it
}

// Keeps which colour of the theme is meant, not its value, so each paint looks it up in the theme
// that applies then.
void Card::setEdge(QColor UiColors::*color)
{
    edge_ = color;
    update();
}

void Card::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const int radius = options_.radius;
    QPainter painter(this);
    QRect place = rect();
    if (options_.isRaised) {
        place.adjust(shadow, shadow, -shadow, -shadow);
        drawShadow(painter, place, radius, shadow, 2, 0.15);
    }
    // The edge is 45 percent of the way from the surface to the given colour. Being chosen
    // outranks it, just as a filling of its own outranks the tint.
    const QColor quiet = edge_ ? mixed(colors.surface, colors.*edge_, 0.45) : colors.outline;
    const QColor edge = isChosen_ ? colors.main : quiet;
    const QColor usual = options_.isTinted ? mixed(colors.surface, colors.text, hoverShare) : colors.surface;
    drawBox(painter, place, radius, filling_.isValid() ? filling_ : usual, edge, isChosen_ ? 2 : 1);
    if (options_.isClickable)
        drawBox(painter, place, radius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, place, radius, colors);
}
