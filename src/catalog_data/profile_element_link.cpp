#include "catalog_data/profile_element_link.h"

#include "core/strict_json.h"

using namespace Qt::StringLiterals;

static QString requiredText(const QJsonObject& json, QStringView key)
{
    const QJsonValue value = json.value(key);
    if (!value.isString())
        throw FormatError(u"\"%1\" is not a text"_s.arg(key));
    return value.toString();
}

static std::optional<ProfileCatalogElement> embeddedElement(const QJsonValue& value)
{
    return value.isObject() ? std::optional(parseProfileCatalogElement(value.toObject())) : std::nullopt;
}

ProfileElementLink parseProfileElementLink(const QJsonObject& json)
{
    requiredText(json, u"id");
    ProfileElementLink link{.sourceElementId = requiredText(json, u"source_element_id"),
        .targetElementId = requiredText(json, u"target_element_id")};
    if (strictText(json["link_type"_L1]) == "component"_L1)
        link.linkType = ProfileElementLinkType::component;
    strictText(json["unit"_L1]);
    strictText(json["notes"_L1]);
    strictBool(json["is_default"_L1], false);
    link.sourceElement = embeddedElement(json["source_element"_L1]);
    link.targetElement = embeddedElement(json["target_element"_L1]);
    return link;
}

bool acceptsReinforcementLinks(ProfileSystemElementRole role)
{
    using enum ProfileSystemElementRole;
    return role == frame || role == sash || role == stulp || role == mullion || role == additional;
}

bool acceptsComponentLinks(ProfileSystemElementRole role)
{
    using enum ProfileSystemElementRole;
    return role == frame || role == sash || role == stulp || role == mullion || role == glazingBead;
}

bool isProfileRoleElement(const ProfileCatalogElement& element)
{
    return acceptsReinforcementLinks(element.role) || acceptsComponentLinks(element.role);
}
