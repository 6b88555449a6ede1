#pragma once

#include <QRegularExpression>
#include <QString>

// What the local rules about a message compare.

// Trimmed, with plain blanks only: the patterns know neither the no-break space nor other line breaks than "\n".
QString plainRuleText(const QString& text);
// In lower case and with "е" for "ё".
QString normalizedRuleText(const QString& text);

inline bool containsPattern(const QString& text, const QRegularExpression& pattern)
{
    return pattern.match(text).hasMatch();
}
