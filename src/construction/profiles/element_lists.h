#pragma once

#include "construction/profiles/profile_element.h"

// The elements of a profile system by what they are for.

// By article: 1.9 stands before 1.10. Those without one come last, or where their name would stand among the articles.
enum class WithoutArticle { last, byName };
void sortElementsByCode(QList<ProfileCatalogElement>& elements, WithoutArticle place = WithoutArticle::last);

QList<ProfileCatalogElement> elementsWithRole(
    const QList<ProfileCatalogElement>& elements, ProfileSystemElementRole role);
// Those that can be chosen for a sash: doors have sashes of their own.
QList<ProfileCatalogElement> usableSashElements(const QList<ProfileCatalogElement>& elements, bool isDoor);
bool isOffered(const ProfileCatalogElement& element); // the catalog also shows some that can't be had
bool isDoorSashElement(const ProfileCatalogElement& element);

QList<int> supportedFillingThicknesses(const ProfileCatalogElement& bead); // mm, ascending
bool beadFitsThickness(const ProfileCatalogElement& bead, std::optional<int> thicknessMm);

ProfileElementSnapshot snapshotOf(const ProfileCatalogElement& element); // as a construction stores it

QString profileDrawingKey(const ProfileCatalogElement& element); // another one for each version of its section
