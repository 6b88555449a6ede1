#pragma once

#include <QList>

class QWidget;

// The Tab key goes through a screen as it is read: as the layouts place the controls, whenever they were made. No
// screen sets an order of its own.

// The controls inside that Tab stops at now.
QList<QWidget*> tabStopsIn(const QWidget& area);
bool isTabStop(const QWidget& widget);

// From the control that has the focus to the next one or the one before. `passOver` is left out.
bool moveFocusInOrder(const QWidget& area, bool isNext, const QWidget* passOver = nullptr);

// Gives the focus as a key does, and scrolls there.
void focusByKey(QWidget& control, Qt::FocusReason reason = Qt::ShortcutFocusReason);

// Whether the focus of this widget shows. It does for those who steer by keyboard, from their first key to their next
// click.
bool showsFocusRing(const QWidget& widget);
