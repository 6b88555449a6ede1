#pragma once

#include <QAccessible>

class QWidget;

// What a screen reader says about something that paints itself. Buttons, fields and labels of ours tell it themselves.
void setSpokenLabel(
    QWidget* widget, const QString& text, QAccessible::Role role = QAccessible::Button, bool isSelected = false);
