#pragma once

#include "construction/profiles/profile_element.h"

// Where a snapshot keeps one profile with what belongs to it.
struct ProfilePlace {
    ProfileSystemElementRole role;
    std::optional<ProfileElementSnapshot> ProfileSnapshot::*element;
    QString ProfileSnapshot::*article;
    std::optional<double> ProfileSnapshot::*widthMm;
    std::optional<ProfileElementSnapshot> ProfileSnapshot::*reinforcement; // none for a stulp
};

inline constexpr ProfilePlace profilePlaces[] = {
    {ProfileSystemElementRole::frame, &ProfileSnapshot::frameElement, &ProfileSnapshot::frameArticle,
        &ProfileSnapshot::frameWidthMm, &ProfileSnapshot::frameReinforcementElement},
    {ProfileSystemElementRole::sash, &ProfileSnapshot::sashElement, &ProfileSnapshot::sashArticle,
        &ProfileSnapshot::sashWidthMm, &ProfileSnapshot::sashReinforcementElement},
    {ProfileSystemElementRole::stulp, &ProfileSnapshot::stulpElement, &ProfileSnapshot::stulpArticle,
        &ProfileSnapshot::stulpWidthMm, nullptr},
    {ProfileSystemElementRole::mullion, &ProfileSnapshot::mullionElement, &ProfileSnapshot::mullionArticle,
        &ProfileSnapshot::mullionWidthMm, &ProfileSnapshot::mullionReinforcementElement},
};
