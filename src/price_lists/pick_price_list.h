#pragma once

#include "ui/dialogs/pick_file.h"

// Lets the member choose a supplier's price list. Throws a FileError as `pickFile` does.
Task<std::optional<PickedFile>> pickPriceList(QWidget& screen);
