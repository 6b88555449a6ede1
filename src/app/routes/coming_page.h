#pragma once

#include "ui/navigation.h"

class PageBar;

// Stands where a section will be, and says what it will be good for.
class ComingPage : public Page {
public:
    ComingPage(Navigation& navigation, const QString& title, const QString& icon, const QString& purpose);

    void shown() override;

private:
    Navigation& navigation_;
    PageBar* bar_;
};
