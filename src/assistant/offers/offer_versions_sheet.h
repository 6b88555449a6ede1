#pragma once

#include "assistant/contracts/commercial_requests.h"
#include "ui/dialogs/dialog.h"

// The issues of an order's offer; answers the one to be opened. Those without a printed document cannot be chosen.
DialogOf<AiCommercialOfferVersion>* buildOfferVersionsSheet(const AiCommercialOfferVersions& versions);

QString formatOfferTotal(double roubles); // "1 234.50", "1 500"
