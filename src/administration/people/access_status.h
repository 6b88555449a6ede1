#pragma once

#include "ui/display/status_chip.h"

// How the state of a membership or an invitation looks and reads: "Ждёт активации", "Приостановлен". A word that we
// don't know yet stands as it is.
StatusChipOptions accessStatusOf(const QString& status);
