#pragma once

#include "ui/navigation.h"

// Stands where a section will be, and says what it will be good for.
class ComingPage : public Page {
public:
    ComingPage(const QString& title, const QString& icon, const QString& purpose, QWidget* parent = nullptr);
};
