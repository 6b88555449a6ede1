#pragma once

#include <QAccessible>

class QWidget;

// What a screen reader says about something that paints itself. Buttons, fields and labels of ours tell it themselves.
void setSpokenLabel(
    QWidget* widget, const QString& text, QAccessible::Role role = QAccessible::Button, bool isSelected = false);

// Where an arrow key has led inside such a widget: the name that it has from now on, and that is said aloud.
void setSpokenPlace(QWidget& widget, const QString& place);
