#pragma once

#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class ElidedLabel;
class UpdateController;

// Which version runs, and whether there is a newer one.
class AppVersionPage : public Page {
public:
    AppVersionPage(const Services& services, UpdateController& updates, QWidget* parent = nullptr);

private:
    void refresh();

    UpdateController& updates_;
    ElidedLabel* status_;
    ElidedLabel* latest_;
    ElidedLabel* description_;
    Button* check_;
    Button* update_;
};
