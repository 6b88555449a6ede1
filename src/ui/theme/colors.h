#pragma once

#include <QColor>

class QWidget;

// A navigation rail or a bottom bar.
struct NavigationColors {
    QColor background;
    QColor indicator; // the pill behind the chosen section
    QColor chosenText;
    QColor chosenIcon;
    QColor other; // text and icon of the sections that are not chosen
};

// What colours mean, never what they are: a control asks for "error", the theme says which red.
struct UiColors {
    QColor page; // behind everything
    QColor surface; // cards, dialogs, fields
    QColor text;
    QColor secondaryText; // second lines, units, hints
    QColor outline; // hairlines and borders
    QColor fieldOutline; // around what is filled in or ticked: must be found at a glance
    QColor field; // inside of such a box
    QColor main; // the one main button of a view, what is chosen
    QColor onMain;
    QColor accent;
    QColor onAccent;
    QColor error; // what destroys, and what went wrong
    QColor onError;
    QColor attention;
    QColor success;
    QColor bar; // page bars
    QColor onBar;
    QColor barLine; // under a page bar; transparent where the bar's own colour is edge enough
    NavigationColors rail;
    NavigationColors bottomBar;
    bool isDark = false;
};

// A widget that gives everything inside it other colours than the window's theme: the main window itself, and the
// panels of the constructor. Its children repaint when it sends them a palette change.
class ColorSource {
public:
    virtual ~ColorSource() = default;
    virtual const UiColors& colors() const = 0;
};

// Those of the nearest source above the widget; the light theme's where there is none.
const UiColors& colorsOf(const QWidget* widget);

QColor mixed(const QColor& under, const QColor& over, qreal share); // opaque: how `over` looks at that opacity

qreal contrastOf(const QColor& a, const QColor& b); // 1 to 21; small texts need 4.5

// The colour itself, or as much of the theme's text colour in it as small texts need on the theme's surface. For
// colours that come from elsewhere, as those of an order's status, and were chosen for white.
QColor legible(const QColor& color, const UiColors& colors);
