#pragma once

#include "demo/orders/orders.h"

// An offer as the assistant opens it in a tab. `question` names the conversation and, in its `correlation`, the tab.
QJsonObject issuedOfferArtifact(const QJsonObject& question, const DemoOrder& order, const DemoOffer& offer);
QJsonObject offerPreviewArtifact(const QJsonObject& question, const DemoOrder& order);
