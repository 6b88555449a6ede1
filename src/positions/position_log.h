#pragma once

#include "positions/position_writes.h"

#include <QElapsedTimer>

// What helps to find out later why a position did not open or was not saved. Nothing of what it holds is written down.

QString describeLoadError(const std::exception& failure); // "status=404"

void logSaveTiming(bool isAssembly, const char* phase, const QElapsedTimer& timer);
void logPositionWrite(const PositionWrite& write);
void logWrittenPosition(const PositionWrite& write, const QJsonObject& answer);
void logFailedSave(const PositionWrite& write, const std::exception& failure);
