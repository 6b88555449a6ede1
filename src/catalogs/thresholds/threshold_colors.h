#pragma once

#include <QColor>

// The states of a threshold node. What is not ready has the theme's error colour.
constexpr QColor thresholdReady(0x33, 0x68, 0x3e);
constexpr QColor thresholdUnsaved(0x8a, 0x6a, 0x00);
