/*
 * Answers what a setting, an element, a link or a strike choice is at the moment: the member's
 * change where there is one, else what the server has. Settings go through `settingText`, which
 * falls back to `storedSettingText`; elements and links go through `asSet`. Nothing is cached and
 * the given settings are never altered, so each answer fits the settings passed in.
 */
#include "catalogs/settings/profile_settings.h"

#include "catalogs/settings/setting_values.h"
#include "core/json.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// As the server has it: for the profile system, else for the production, else as it is usual.
QString resolveNonstandardSetting(const ProfileSettings& settings, ProfileSetting setting)
{
    // The inner lookup is handed to the outer one as its fallback: with neither an override nor a
    // production value, `sashMinAngle` gives "15".
    const SettingKey& key = keyOf(setting);
    return settingValueOf(settings.overrides, key.word,
        keyedSettingValueOf(listOf(settings.production, u"nonstandard"), key.word, key.usual));
}

QString oneOf(const QString& text, const QString& special, const QString& usual)
{
    // Text that is not exactly the special code becomes the default: "WARN" or an empty text gives
    // "block" for `validationMode`. So the screen gets a code that it has words for.
    return text == special ? special : usual;
}

QString flagText(bool isOn)
{
    return isOn ? u"true"_s : u"false"_s;
}

QString storedSettingText(const ProfileSettings& settings, ProfileSetting setting)
{
    using enum ProfileSetting;
    const SettingKey& key = keyOf(setting);
    // There is no `default`, so a compiler that checks switches over enums can point at a setting
    // that was added without a case.
    switch (setting) {
    case stockLength:
    case reinforcementStockLength:
        return QString::number(stockLengthOf(settings.entry[key.word], key.usual.toInt()));
    case weldAllowance:
    case mullionAllowance:
        return allowanceText(settings.entry[key.word]);
    case glazingGap: // what it inherits is the profile system's own
        // Asked in turn: the override, the member of the profile system, then "5". The
        // production's lists have no say here.
        return settingValueOf(settings.overrides, key.word,
            textOr(objectOf(settings.entry, u"profile_system").value(key.word), key.usual));
    case horizontalMullions:
        // Read from the section "profiles", not "nonstandard", and past the overrides, since it
        // holds for the whole production.
        return keyedSettingValueOf(listOf(settings.production, u"profiles"), key.word, key.usual);
    case bendingRadius:
        return bendingRadiusText(resolveNonstandardSetting(settings, setting));
    case validationMode:
        return oneOf(resolveNonstandardSetting(settings, setting), u"warn"_s, key.usual);
    case archFabrication:
        return oneOf(resolveNonstandardSetting(settings, setting), u"continuous_with_legs"_s, key.usual);
    case hardwareWarning:
    case archReinforcement:
        return flagText(parseSettingFlag(resolveNonstandardSetting(settings, setting), key.usual == "true"_L1));
    case systemMinAngle:
    case mullionMinAngle:
    case sashMinAngle:
        return resolveNonstandardSetting(settings, setting);
    }
    return {};
}

} // namespace

QString settingText(const ProfileSettings& settings, ProfileSetting setting)
{
    using enum ProfileSetting;
    // Wins over both a change and the server's value, so a stored "true" reads as "false" while
    // arches are made of segments. `hasArchesWithLegs` comes back into this function with another
    // setting, so the recursion ends there.
    if (setting == archReinforcement && !hasArchesWithLegs(settings))
        return flagText(false);
    const auto changed = settings.changes.settings.constFind(setting);
    return changed == settings.changes.settings.cend() ? storedSettingText(settings, setting) : *changed;
}

bool isSettingChanged(const ProfileSettings& settings, ProfileSetting setting)
{
    // Typing the stored text again is no change: 6500 to 6000 and back to 6500 gives false. After
    // a broken save the mere presence of an entry is enough.
    return settings.changes.settings.contains(setting)
        && (settings.mayBeStored || settingText(settings, setting) != storedSettingText(settings, setting));
}

bool isSettingOn(const ProfileSettings& settings, ProfileSetting setting)
{
    return settingText(settings, setting) == "true"_L1;
}

bool hasArchesWithLegs(const ProfileSettings& settings)
{
    return settingText(settings, ProfileSetting::archFabrication) == "continuous_with_legs"_L1;
}

std::optional<double> settingNumber(const ProfileSettings& settings, ProfileSetting setting)
{
    using enum ProfileSetting;
    const QString text = settingText(settings, setting);
    // A typed text is all there is to parse. An empty one is parsed as it stands, without a look
    // at the stored value behind it.
    if (text.isEmpty() || settings.changes.settings.contains(setting))
        return parseNumericText(QStringView(text));
    // The radius has to be resolved through its fallbacks, while an allowance is a plain member of
    // the entry.
    return parseNumericText(setting == bendingRadius ? QJsonValue(resolveNonstandardSetting(settings, setting))
                                                     : settings.entry[keyOf(setting).word]);
}

bool isVekaSoftline(const QJsonObject& profileSystem)
{
    // The brand must match as a whole once trimmed and lowered, in Latin or Cyrillic letters; the
    // series only has to contain the word, so "SOFTLINE 82" passes.
    const QString brand = trimmedTextOf(profileSystem, u"brand").toLower();
    return (brand == "veka"_L1 || brand == u"века")
        && textOf(profileSystem, u"series").contains("softline"_L1, Qt::CaseInsensitive);
}

ProductionElement asSet(const ProfileSettings& settings, ProductionElement element)
{
    // An id without changes yields an empty record, and each unset field then keeps the server's
    // value.
    const auto change = settings.changes.elements.value(element.id);
    element.isEnabled = change.isEnabled.value_or(element.isEnabled);
    element.isDefault = change.isDefault.value_or(element.isDefault);
    return element;
}

ProductionLink asSet(const ProfileSettings& settings, ProductionLink link)
{
    const auto change = settings.changes.links.value(link.id);
    link.isEnabled = change.isEnabled.value_or(link.isEnabled);
    link.isDefault = change.isDefault.value_or(link.isDefault);
    // A text that the member emptied counts as set: it replaces the stored quantity by an empty
    // one, which stands for the catalog's.
    link.quantity = change.quantity.value_or(link.quantity);
    link.unit = change.unit.value_or(link.unit);
    link.notes = change.notes.value_or(link.notes);
    return link;
}

QList<ProductionElement> elementsOfRole(const ProfileSettings& settings, std::optional<ProfileSystemElementRole> role)
{
    QList<ProductionElement> elements;
    for (const ProductionElement& element : settings.elements)
        if (element.role == role)
            elements.append(asSet(settings, element));
    return elements;
}

std::optional<ProductionElement> elementWithId(const ProfileSettings& settings, const QString& id)
{
    const auto element = std::ranges::find(settings.elements, id, &ProductionElement::id);
    return element == settings.elements.end() ? std::nullopt : std::optional(asSet(settings, *element));
}

bool isElementEnabled(const ProfileSettings& settings, const QString& elementId)
{
    // An id that isn't in the list counts as switched off, so a link to such an element is not
    // active either.
    const auto element = elementWithId(settings, elementId);
    return element && element->isEnabled;
}

bool isLinkActive(const ProfileSettings& settings, const ProductionLink& link)
{
    // Whether the link itself is switched on is not asked here.
    return isElementEnabled(settings, link.source.id) && isElementEnabled(settings, link.target.id);
}

QString strikeChoice(
    const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system, const ProfileStrikeSetting& setting)
{
    return settings.changes.strikeChoices.value(strikeSelectionKey(system, setting), setting.selectedChoiceCode);
}

int pendingStrikeChoices(const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system)
{
    return int(std::ranges::count_if(system.settings, [&](const ProfileStrikeSetting& setting) {
        // Goes by the choices with the member's changes on top: of three settings that require
        // one, with one chosen, two are pending.
        return requiresStrikeChoice(setting) && strikeChoice(settings, system, setting).isEmpty();
    }));
}
