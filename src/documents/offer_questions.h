#pragma once

#include "core/task.h"
#include "order_data/offer_issue.h"

class QWidget;

// What the member is asked before an offer is issued. Nothing: he thought better of it.

// Only a second offer leaves a choice.
Task<std::optional<OfferTermsMode>> chooseOfferTermsMode(QWidget& opener, bool hasActiveOffer);
Task<std::optional<QString>> askOfferFooterText(QWidget& opener); // empty: the offer ends without one
