#pragma once

#include "construction/profiles/choice_rows.h"

// How profiles are named where they are chosen.

QString profileElementTitle(const ProfileCatalogElement& element); // "S-70 - оконная створка"
QString profileStripSubtitle(const ProfileChoiceRow& row);
QString profileGalleryKey(const ProfileChoiceRow& row); // the fixed name of what opens its gallery
QString profileRoleTitle(ProfileSystemElementRole role); // "Створки системы"
