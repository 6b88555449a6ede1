#include "catalogs/settings/production_element.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

bool ProductionElement::canBeDefault() const
{
    using enum ProfileSystemElementRole;
    return role == frame || role == sash || role == mullion || role == stulp || role == glazingBead;
}

bool ProductionElement::lacksThickness() const
{
    return role == ProfileSystemElementRole::glazingBead && glassUnitThicknessesMm.isEmpty();
}

QString elementDisplayName(const QJsonObject& element)
{
    for (const auto& key : {u"name"_s, u"article"_s})
        if (const QString name = trimmedTextOf(element, key); !name.isEmpty())
            return name;
    return u"Элемент профиля"_s;
}

std::optional<ProfileSystemElementRole> roleKey(QStringView role)
{
    const ProfileSystemElementRole known = parseElementRole(role);
    return nameOf(known) == role ? std::optional(known) : std::nullopt;
}

static ProductionElement readProductionElement(const QJsonObject& entry)
{
    const QJsonObject element = objectOf(entry, u"element");
    const QString id = textOf(entry, u"element_id");
    ProductionElement read{.id = id.isEmpty() ? textOf(element, u"id") : id,
        .role = roleKey(textOf(element, u"role")),
        .name = elementDisplayName(element),
        .article = trimmedTextOf(element, u"article"),
        .glassUnitThicknessesMm = parseGlassThicknessList(element["glass_unit_thicknesses_mm"_L1]),
        .isEnabled = isTrue(entry, u"is_enabled"),
        .isDefault = isTrue(entry, u"is_default")};
    if (read.glassUnitThicknessesMm.isEmpty())
        read.glassUnitThicknessesMm = parseGlassThicknessList(QJsonArray{element["glass_unit_thickness_mm"_L1]});
    for (const auto& key : {u"price_per_meter"_s, u"price_per_meter_colored"_s, u"notes"_s})
        read.kept.insert(key, entry.contains(key) ? entry[key] : QJsonValue());
    return read;
}

QList<ProductionElement> readProductionElements(const QList<QJsonObject>& entries)
{
    QList<ProductionElement> elements;
    for (const QJsonObject& entry : entries)
        if (const ProductionElement element = readProductionElement(entry); !element.id.isEmpty())
            elements.append(element);
    return elements;
}
