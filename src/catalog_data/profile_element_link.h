#pragma once

#include "construction/profiles/profile_element.h"

enum class ProfileElementLinkType { reinforcement, component };

// The master catalog lets this target go with this source: a steel into a profile, a connector to a mullion.
struct ProfileElementLink {
    QString sourceElementId;
    QString targetElementId;
    ProfileElementLinkType linkType = ProfileElementLinkType::reinforcement;
    std::optional<ProfileCatalogElement> sourceElement, targetElement; // when they came along

    bool operator==(const ProfileElementLink&) const = default;
};

// Throws FormatError when a value is of another kind, as `parseProfileCatalogElement` does.
ProfileElementLink parseProfileElementLink(const QJsonObject& json);

bool acceptsReinforcementLinks(ProfileSystemElementRole role);
bool acceptsComponentLinks(ProfileSystemElementRole role);
bool isProfileRoleElement(const ProfileCatalogElement& element); // one that can have links
