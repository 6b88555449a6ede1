#pragma once

#include <QString>

class QWidget;

// The program with which the master catalog is drawn runs beside this one, on the same computer.
extern const QString companionToolName;
void showCompanionToolNotice(const QWidget& screen); // where it is found
