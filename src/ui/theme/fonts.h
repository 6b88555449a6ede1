#pragma once

#include <QFont>

// Puts the program's own fonts in place; once, after the application object was made.
void loadFonts();

enum class Weight { normal = 400, medium = 500, bold = 700 };

// The program's text font. Sizes are device-independent pixels: 11 notes, 12 second lines, 14 everything,
// 16 section titles, 20 dialog titles, 22 page titles.
QFont textFont(int pixels = 14, Weight weight = Weight::normal);
