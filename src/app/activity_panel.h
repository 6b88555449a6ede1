#pragma once

#include "ui/services.h"

class QWidget;

// The activity journal beside whatever is open.
void openActivityPanel(QWidget& shell, const Services& services);
