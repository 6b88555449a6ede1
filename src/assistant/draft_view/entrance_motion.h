#pragma once

#include <Qt>

class QWidget;

// A pane that is seen for the first time appears out of its background and slides into place by a few pixels.
void slideIn(QWidget* pane, Qt::Edge from);
