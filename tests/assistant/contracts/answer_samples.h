#pragma once

#include <QJsonObject>

// Whole answers of the AI service, with every member that its contracts know. They all speak of one conversation, one
// production, one draft and one tab.

namespace answer_samples {

QJsonObject draft(); // asks for the glass, with a preview
QJsonObject origin();
QJsonObject turn(); // changed the draft
QJsonObject unavailableTurn();
QJsonObject resolvedContext();
QJsonObject calculationCard();
QJsonObject previewArtifact();
QJsonObject frozenArtifact();
QJsonObject openedArtifact();
QJsonObject offerVersions();
QJsonObject chat(); // with a block of each kind that starts work
QJsonObject hardwarePrices(); // the answer to a question about the construction
QJsonObject materialPrices();
QJsonObject replacedWorkspace();
QJsonObject preparedAddition(); // these are about a draft of their own: its ids are UUIDs
QJsonObject addedPosition();
QJsonObject eligibleOrders();
QJsonObject preparedOrder();
QJsonObject createdOrder();

} // namespace answer_samples
