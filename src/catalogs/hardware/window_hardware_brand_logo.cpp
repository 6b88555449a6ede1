#include "catalogs/hardware/window_hardware_brand_logo.h"

#include "catalog_data/hardware_systems.h"
#include "core/json.h"
#include "ui/element_key.h"

using namespace Qt::StringLiterals;

std::optional<Brand> hardwareBrandOf(const QJsonObject& system)
{
    return resolveHardwareBrand(textOf(system, u"brand"), textOf(system, u"system_code"), textOf(system, u"series"));
}

void WindowHardwareBrandLogo::setSystem(const QJsonObject& system)
{
    static const QColor accadoRed(0xdd, 0x2b, 0x1c);
    const std::optional<Brand> brand = hardwareBrandOf(system);
    const QString label = trimmedOrNull(system, u"brand").value_or(hardwareEntryTitle(system));
    setBrand(brand, brand ? nameOf(*brand) : label, brand == Brand::accado ? accadoRed : QColor());
    setElementKey(this, u"window-hardware-brand-logo-"_s + (brand ? nameOf(*brand).toLower() : u"fallback"_s));
}
