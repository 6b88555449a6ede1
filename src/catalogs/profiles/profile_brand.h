#pragma once

#include "ui/display/brand_badge.h"

// Catalogs spell one brand in many ways.
QString normalizeProfileBrand(const QString& brand); // "veka", "grain", else the text in small letters
QString profileBrandLabel(const QString& brand); // as people are used to read it

// The maker of a profile system.
class ProfileSystemBrandBadge : public BrandBadge {
public:
    using BrandBadge::BrandBadge;

    void setBrand(const QString& brand); // as a catalog writes it
};
