#include "catalogs/profiles/profile_brand.h"

#include "ui/element_key.h"

using namespace Qt::StringLiterals;

QString normalizeProfileBrand(const QString& brand)
{
    const QString name = brand.trimmed().toLower();
    if (name == "veka"_L1 || name == u"века"_s)
        return u"veka"_s;
    return name == "grain"_L1 || name == u"грайн"_s || name == "grand"_L1 ? u"grain"_s : name;
}

QString profileBrandLabel(const QString& brand)
{
    const QString key = normalizeProfileBrand(brand);
    if (key == "veka"_L1)
        return u"Века"_s;
    return key == "grain"_L1 ? u"Grain"_s : brand.trimmed();
}

void ProfileSystemBrandBadge::setBrand(const QString& brand)
{
    const QString key = normalizeProfileBrand(brand);
    const auto logo = key == "veka"_L1 ? std::optional(Brand::veka)
        : key == "grain"_L1            ? std::optional(Brand::grain)
                                       : std::nullopt;
    BrandBadge::setBrand(logo, key.isEmpty() ? u"Профиль"_s : profileBrandLabel(brand));
    setElementKey(this, u"profile-system-brand-logo-"_s + (logo ? key : u"fallback"_s));
}
