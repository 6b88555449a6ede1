#pragma once

#include <QList>
#include <QStringList>

// Glass formulas are written by hand in many styles (4-16-4, 4и-16Ar-4, 6x12x44.1, 4 / 16 / 4).

// The distinct glass thicknesses in whole mm, in order of appearance; empty when the text is no valid formula.
QList<int> parseGlassFormula(const QString& formula);
QString glassThicknessPhrase(const QString& formula);

QString normalizeYoLowercase(const QString& text); // lower case with "е" for "ё"
QStringList glassNameTokens(const QString& text); // runs of letters and digits

// "Энергосберегающий", "Мультифункциональный", "Солнцезащитный" or "Обычный", as far as a name tells.
QStringList classifyGlassKinds(const QString& name);
// The catalog's own tags, else what the name tells.
QStringList glassCharacteristics(const QString& name, const QStringList& featureTags);
// "энергосберегающий стеклопакет, стёкла толщиной 4 мм, с заполнением газом аргон"
QString glassUnitDescription(const QString& name, const QStringList& characteristics);
