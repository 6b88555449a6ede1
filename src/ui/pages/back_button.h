#pragma once

#include "ui/controls/icon_button.h"

// The arrow that leads one step back, in a page's bar or inside a dialog. Alt+Left and the mouse's back button press
// it, too.
class BackButton : public IconButton {
    Q_OBJECT

public:
    explicit BackButton(const QString& hint = QStringLiteral("Назад"), QWidget* parent = nullptr)
        : IconButton({.icon = QStringLiteral("arrow_back"), .hint = hint}, parent)
    {
    }
};
