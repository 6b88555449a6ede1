#pragma once

#include <QStringList>

// A title with a few lines below it.
struct SummaryBlock {
    QString title;
    QStringList lines;
    bool operator==(const SummaryBlock&) const = default;
};

// Trimmed, without the blank ones, and each once however it is capitalised.
QStringList dedupeSummaryLines(const QStringList& lines);
