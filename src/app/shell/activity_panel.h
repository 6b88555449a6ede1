#pragma once

#include "ui/services.h"

class QWidget;

// The activity journal beside whatever is open, with the entries about that first.
void showActivityPanel(QWidget& shell, const Services& services);
