#pragma once

#include "core/merged_changes.h"

#include <QHash>

// How a member is told what a colleague has saved and his own would replace: "Количество: 3, у вас 2". Every form, card
// and dialog says it like this; an empty value is "пусто", whatever is no longer there "удалено".
QString replacedText(const QString& label, const QString& theirs, const QString& mine);

using WordsOfCodes = QHash<QString, QHash<QString, QString>>; // by field

// The same for values of a merge, by the labels that the screen has for their keys and ids. What has no label isn't on
// the screen, and isn't told.
QStringList replacedTexts(
    const QList<ReplacedValue>& replaced, const QHash<QString, QString>& labels, const WordsOfCodes& words = {});
