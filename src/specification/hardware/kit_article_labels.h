#pragma once

#include <QString>

// What parts of a window's hardware are called by their codes; empty for an unknown one.
QString kitFamilyLabel(const QString& familyCode);
QString kitTypeLabel(const QString& typeCode);
