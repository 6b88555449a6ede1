#include "catalogs/profiles/element_notes.h"

using namespace Qt::StringLiterals;

static const QString unavailableMarker = u"[TEMPORARILY_UNAVAILABLE]"_s;
static const QString noReinforcementMarker = u"[NO_REINFORCEMENT_REQUIRED]"_s;

bool isTemporarilyUnavailable(const ProfileCatalogElement& element)
{
    return !element.isEnabledForProduction && element.notes.contains(unavailableMarker);
}

bool hasNoReinforcementMarker(const ProfileCatalogElement& element)
{
    return element.notes.contains(noReinforcementMarker);
}

QString cleanedElementNotes(const QString& notes)
{
    QStringList lines;
    for (const QString& line : notes.split(u'\n'))
        if (const QString text = line.trimmed();
            !text.isEmpty() && text != unavailableMarker && text != noReinforcementMarker)
            lines.append(text);
    return lines.join(u'\n');
}

QJsonValue rewriteNotesWithoutUnavailableMarker(const ProfileCatalogElement& element)
{
    QStringList lines;
    if (hasNoReinforcementMarker(element))
        lines.append(noReinforcementMarker);
    if (const QString text = cleanedElementNotes(element.notes); !text.isEmpty())
        lines.append(text);
    return lines.isEmpty() ? QJsonValue() : QJsonValue(lines.join(u'\n'));
}
