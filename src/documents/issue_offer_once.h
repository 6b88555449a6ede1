#pragma once

#include "api/lost_answer.h"
#include "order_data/offer_issue.h"

// One offer, however many presses it takes to issue it: what was not answered is looked for before each further
// attempt. What was changed in between makes another version.

struct IssuedOffer {
    QJsonObject request; // that has made it
    QJsonObject answer;
};

// What the attempts have in common. Whoever offers the button keeps it between them.
using OfferIssuing = std::shared_ptr<Unanswered<IssuedOffer>>;
inline OfferIssuing newOfferIssuing()
{
    return std::make_shared<Unanswered<IssuedOffer>>();
}

struct OfferToIssue {
    QString orderId;
    OfferIssue issue;
    QString versionBefore; // of the offer that the order had; empty: none
    std::optional<int> revision; // of the order that the member sees
};

// Answers `version`, `valid_until` and, unless it had to be looked for, `pricing_terms_mode`.
Task<QJsonObject> issueOfferOnce(ApiClient& api, OfferIssuing earlier, OfferToIssue offer);
