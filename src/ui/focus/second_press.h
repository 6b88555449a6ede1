#pragma once

class QWidget;

// A double click on this control counts once: the second press would meet what the first has brought. Not for a "+"
// that counts.
void ignoreSecondPress(QWidget* control);
