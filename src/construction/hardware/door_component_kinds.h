#pragma once

#include <QList>
#include <QString>

// What the parts of a door's hardware are called: by their kind ("latch_lock") and by their group ("lock"). Three
// places each have their own words; the kinds are the same.

struct DoorComponentKind {
    QString code;
    QString group;
    int sortWeight; // the same for every list of parts
    QString summaryLabel; // in summaries and prices: one part
    QString pickerLabel; // where a part is picked for a door
    QString catalogLabel; // where the catalog is maintained
};
const QList<DoorComponentKind>& doorComponentKinds(); // group by group, as they are offered
const DoorComponentKind* doorComponentKind(const QString& code); // or null

struct DoorComponentGroup {
    QString code;
    int sortWeight; // of a part whose kind is unknown
    QString summaryLabel;
    QString pickerLabel;
    QString catalogLabel;
};
const QList<DoorComponentGroup>& doorComponentGroups();
const DoorComponentGroup* doorComponentGroup(const QString& code); // or null
