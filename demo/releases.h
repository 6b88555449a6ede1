#pragma once

#include "demo/demo_service.h"

#include <QSet>

// What the server knows of the program itself: its newest release, and what changed in it.
struct DemoReleases {
    DemoReleases();

    QJsonObject newest; // as the client asks for it
    QJsonArray notes; // none at first: unread ones open over whatever a test looks at
    QHash<QString, QSet<QString>> readBy; // ids of notes, by the member's user id
};

QJsonArray sampleUpdateNotes();

void addReleaseOperations(DemoService& service); // and the place for reports of faults
