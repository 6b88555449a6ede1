#pragma once

#include "construction/construction.h"
#include "construction/profiles/profile_element.h"

// Which extender profiles a production offers for a side of a frame, and what one of them becomes there.

using ProfileElements = QList<ProfileCatalogElement>;

ProfileElements offeredExpanderElements(const ProfileElements& elements); // from the narrowest on

// Only few extenders exist in the colour of a frame; without a known price none is offered.
bool isMatchingFrameVariantAllowed(const ProfileCatalogElement& expander, const Construction& construction);
bool isExpanderUsable(
    const ProfileCatalogElement& expander, AdditionalProfileFinishMode mode, const Construction& construction);
bool offersExtenderColorChoice(const Construction& construction); // not for white frames
QString expanderNote( // its price, or why it cannot be chosen
    const ProfileCatalogElement& expander, AdditionalProfileFinishMode mode, const Construction& construction);
QString formatPricePerMeter(std::optional<double> price); // "1234,50 ₽/м"

// Of a stored one; also while there are no elements yet that could tell.
bool isStillOffered(const AdditionalProfileItem& item, const ProfileElements& elements);

// The default one comes first.
ProfileElements reinforcementOptionsFor(const ProfileCatalogElement& expander, const ProfileElements& elements);
QString pickReinforcement(const ProfileCatalogElement& expander, const ProfileElements& options); // an id, or empty

// What the member has put together for one place in a stack.
struct ExtenderChoice {
    QString elementId;
    AdditionalProfileFinishMode mode = AdditionalProfileFinishMode::white;
    bool isReinforced = false;
    QString reinforcementId;

    bool operator==(const ExtenderChoice&) const = default;
};

ExtenderChoice choiceOf(const AdditionalProfileItem& item, const Construction& construction); // to exchange it
// Nothing while something is missing, or cannot be had.
std::optional<AdditionalProfileItem> extenderFrom(
    const ExtenderChoice& choice, const ProfileElements& elements, const Construction& construction);
