/*
 * Makes each edit a function that takes the settings by value, writes to `changes` alone and
 * returns the result, so the lists read from the server stay as they were. Being switched on and
 * being the default are tied: switching off drops the default, and a new default is switched on
 * and takes the place of its rivals. `withDefaultsAgain` replays the latter on freshly read lists.
 */
#include "catalogs/settings/profile_settings.h"

#include <algorithm>

using namespace Qt::StringLiterals;

ProfileSettings withSetting(ProfileSettings settings, ProfileSetting setting, const QString& text)
{
    settings.changes.settings.insert(setting, text);
    // Without this, an earlier "true" would come back as soon as arches with legs are chosen
    // again.
    if (setting == ProfileSetting::archFabrication && text != "continuous_with_legs"_L1)
        settings.changes.settings.insert(ProfileSetting::archReinforcement, u"false"_s);
    return settings;
}

ProfileSettings withSetting(ProfileSettings settings, ProfileSetting setting, bool isOn)
{
    return withSetting(settings, setting, isOn ? u"true"_s : u"false"_s);
}

ProfileSettings withElementEnabled(ProfileSettings settings, const QString& elementId, bool isOn)
{
    const auto element = elementWithId(settings, elementId);
    // An element that lacks its thickness can't be switched on, but it can be switched off.
    if (!element || (isOn && element->lacksThickness()))
        return settings;
    auto& change = settings.changes.elements[elementId];
    change.isEnabled = isOn;
    if (!isOn)
        change.isDefault = false;
    return settings;
}

static bool competes(const ProductionElement& one, const ProductionElement& other)
{
    if (one.id == other.id || one.role != other.role)
        return false;
    // Beads are rivals only where they share a thickness: {24, 32} and {32, 40} are, {24} and {40}
    // are not, so both of those can be defaults. In any other role there is one default.
    return one.role != ProfileSystemElementRole::glazingBead
        || std::ranges::any_of(one.glassUnitThicknessesMm,
            [&other](int thickness) { return other.glassUnitThicknessesMm.contains(thickness); });
}

ProfileSettings withElementDefault(ProfileSettings settings, const QString& elementId, bool isOn)
{
    const auto element = elementWithId(settings, elementId);
    if (!element || !element->canBeDefault() || (isOn && element->lacksThickness()))
        return settings;
    settings.changes.elements[elementId].isDefault = isOn;
    // No other element moves up when a default is dropped.
    if (!isOn)
        return settings;
    settings.changes.elements[elementId].isEnabled = true;
    // Only rivals that are the default now get an entry; the others go on following the server.
    // `std::as_const` keeps the loop from detaching the list, which is shared with the caller's
    // copy.
    for (const ProductionElement& other : std::as_const(settings.elements))
        if (competes(*element, other) && asSet(settings, other).isDefault)
            settings.changes.elements[other.id].isDefault = false;
    return settings;
}

ProfileSettings withLinkEnabled(ProfileSettings settings, const QString& linkId, bool isOn)
{
    auto& change = settings.changes.links[linkId];
    change.isEnabled = isOn;
    if (!isOn)
        change.isDefault = false;
    return settings;
}

ProfileSettings withLinkDefault(ProfileSettings settings, const QString& linkId, bool isOn)
{
    const auto link = std::ranges::find(settings.links, linkId, &ProductionLink::id);
    if (link == settings.links.end())
        return settings;
    settings.changes.links[linkId].isDefault = isOn;
    if (!isOn)
        return settings;
    settings.changes.links[linkId].isEnabled = true;
    // The stored link will do for the key: changes don't touch the source, the type or the
    // applicability.
    const QString slot = linkSlotKey(*link);
    for (const ProductionLink& other : std::as_const(settings.links))
        if (other.id != linkId && asSet(settings, other).isDefault && linkSlotKey(other) == slot)
            settings.changes.links[other.id].isDefault = false;
    return settings;
}

ProfileSettings withLinkQuantity(ProfileSettings settings, const QString& linkId, const QString& typed)
{
    // Kept as typed, with no check; an empty text is a change too, and not a return to the stored
    // quantity.
    settings.changes.links[linkId].quantity = typed;
    return settings;
}

ProfileSettings withLinkUnit(ProfileSettings settings, const QString& linkId, const QString& typed)
{
    settings.changes.links[linkId].unit = typed;
    return settings;
}

ProfileSettings withLinkNotes(ProfileSettings settings, const QString& linkId, const QString& typed)
{
    settings.changes.links[linkId].notes = typed;
    return settings;
}

ProfileSettings withDefaultsAgain(ProfileSettings settings)
{
    // The loops run over a copy because the calls within them insert into `settings.changes`. If
    // the member made A the default and the new reading has B in the same slot, the replay
    // switches B's default off. Ids that the reading no longer has pass without effect.
    const ProfileSettingsChanges chosen = settings.changes;
    for (auto element = chosen.elements.begin(); element != chosen.elements.end(); ++element)
        if (element->isDefault.value_or(false))
            settings = withElementDefault(settings, element.key(), true);
    for (auto link = chosen.links.begin(); link != chosen.links.end(); ++link)
        if (link->isDefault.value_or(false))
            settings = withLinkDefault(settings, link.key(), true);
    return settings;
}

ProfileSettings withStrikeChoice(ProfileSettings settings, const QString& selectionKey, const QString& code)
{
    // An empty code is kept as well, and hides the one selected on the server.
    settings.changes.strikeChoices.insert(selectionKey, code);
    return settings;
}
