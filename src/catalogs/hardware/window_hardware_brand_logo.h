#pragma once

#include "ui/display/brand_badge.h"

class QJsonObject;

std::optional<Brand> hardwareBrandOf(const QJsonObject& system); // nothing for a maker without a logo

// The maker of a system of window hardware.
class WindowHardwareBrandLogo : public BrandBadge {
public:
    using BrandBadge::BrandBadge;

    void setSystem(const QJsonObject& system);
};
