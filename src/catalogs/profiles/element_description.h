#pragma once

#include "catalog_data/profile_element_link.h"

#include <array>

constexpr std::array allElementRoles{ProfileSystemElementRole::frame, ProfileSystemElementRole::sash,
    ProfileSystemElementRole::stulp, ProfileSystemElementRole::mullion, ProfileSystemElementRole::glazingBead,
    ProfileSystemElementRole::reinforcement, ProfileSystemElementRole::component, ProfileSystemElementRole::additional};

// How the elements of one role are called.
struct ElementRoleTexts {
    QString tabLabel;
    QString pluralLabel;
    QString icon;
};
const ElementRoleTexts& textsOf(ProfileSystemElementRole role);

struct ElementChip {
    QString text;
    bool isWarning = false;

    bool operator==(const ElementChip&) const = default;
};

struct ElementFact {
    QString label;
    QString value;

    bool operator==(const ElementFact&) const = default;
};

struct ElementSection {
    QString heading; // bold; either of the two may be missing
    QString text;

    bool operator==(const ElementSection&) const = default;
};

// Everything that the card of an element says, in its order.
struct ElementDescription {
    QString title; // none on the card of a reinforcement: its article says it all
    QList<ElementChip> chips;
    QList<ElementFact> facts;
    QList<ElementSection> sections; // what goes with it
    QString notes;
    bool isDisabled = false; // in the master catalog
    bool isInProduction = true;
    bool isUnavailable = false; // for a time

    bool isDimmed() const { return isDisabled || !isInProduction; }
    bool operator==(const ElementDescription&) const = default;
};

// `links` are those of the whole system.
ElementDescription describeElement(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links);

QString elementCardTitle(const ProfileCatalogElement& element);
std::optional<double> reinforcementThickness(const ProfileCatalogElement& element); // mm
QString glassThicknessLabel(const ProfileCatalogElement& bead); // "24–26", "24, 32"
