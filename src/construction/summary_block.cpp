#include "construction/summary_block.h"

#include <QSet>

QStringList dedupeSummaryLines(const QStringList& lines)
{
    QStringList kept;
    QSet<QString> taken;
    for (const QString& line : lines) {
        const QString text = line.trimmed();
        if (text.isEmpty() || taken.contains(text.toLower()))
            continue;
        taken.insert(text.toLower());
        kept.append(text);
    }
    return kept;
}
