#pragma once

#include "catalogs/settings/profile_settings.h"

// How the links between the elements are laid out for people.

// Why a link takes no effect, in words; empty: it does.
QString inactiveLinkNotice(const ProfileSettings& settings, const ProductionLink& link);

// The active links of one source.
struct LinkGroup {
    QString key; // `assignmentGroupKey`
    LinkedElement source;
    QList<ProductionLink> links = {}; // as the member has set them

    qsizetype countEnabledActiveLinks() const;
};
struct LinkAssignments {
    QList<LinkGroup> groups; // by the names of their sources
    int hiddenCount = 0; // links that take no effect
};
// Links from sources of the role `without` have a place of their own.
LinkAssignments linkAssignments(
    const ProfileSettings& settings, ProfileElementLinkType type, std::optional<ProfileSystemElementRole> without = {});

QList<ProductionLink> componentsOfMullion(const ProfileSettings& settings, const QString& elementId); // inactive too
