#pragma once

#include "core/task.h"
#include "order_data/offer_issue.h"

#include <functional>

class QWidget;

// What the member is asked before an offer is issued. Nothing: he thought better of it.

// Only a second offer leaves a choice.
Task<std::optional<OfferTermsMode>> chooseOfferTermsMode(QWidget& opener, bool hasActiveOffer);
// The text that closes the offer, at first that of the one before; empty: it ends without one. The question stays, with
// what was typed, until `issue` has answered true.
Task<> askOfferFooterText(QWidget& opener, QString earlierText, std::function<Task<bool>(QString)> issue);
