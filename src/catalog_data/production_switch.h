#pragma once

#include <QJsonObject>
#include <QString>

// One press on what a production does with a system of the catalog: "is_enabled", "is_default" or "default_microvent".
// Each needs those before it.
struct ProductionSwitch {
    QString key;
    bool isOn = false;

    bool isSeenIn(const QJsonObject& entry) const; // done already
    // What is written, on top of the entry as the server has it now. Throws, in words, when a colleague has taken away
    // meanwhile what it needs: the list on the screen may be old, and his choice would be undone.
    QJsonObject bodyFor(const QJsonObject& entryNow) const;
};
