#pragma once

#include "api/api_client.h"
#include "positions/position_pictures.h"

#include <QFuture>

// One save of a position, with everything that it needs: it runs to its end although the page has gone.
struct PositionWrite {
    QString orderId;
    // Where the position stands: both empty for a new one. With both an assembled position has lost all modules but
    // this one, and becomes a single position again.
    QString itemId = {};
    QString assemblyGroupId = {};
    int keptModuleIndex = 1; // then: as the group numbers it
    bool isAssembly = false; // what the body is
    QJsonObject body;
    QFuture<PicturedPosition> picture = {}; // of a single position: still being made, and then put into the body
    std::optional<int> revision = {}; // of the order, as the page loaded it
    // What the order held when the position had gone that is now added anew: there may be copies of it among these.
    QStringList formerIds = {};
};

// Nobody knows whether the position was saved. Ask `findWrittenPosition` before it is written again.
struct UnansweredWrite : std::runtime_error {
    UnansweredWrite();
};

// Answers the position as it was stored, with the order's revision. A write whose answer got lost is looked for in the
// order: a repetition could make a second position.
Task<QJsonObject> writePosition(ApiClient& api, PositionWrite write);

// The stored position when an unanswered write has arrived, else nothing. Throws `UnansweredWrite` while the server is
// still silent.
Task<std::optional<QJsonObject>> findWrittenPosition(ApiClient& api, PositionWrite write);
