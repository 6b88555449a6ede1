/*
 * Builds a small in-memory set of production data: two profile systems, three glass types, and the
 * elements, finishes, rules and hardware of one system. The small builders each fill one catalog
 * record, and productionWith assembles their results and then links records by id strings. Nothing
 * is shared or cached, so each call returns independent values.
 */
#include "tests/construction/small_production.h"

using namespace Qt::StringLiterals;

ProfileCatalogElement catalogElement(const QString& id, ProfileSystemElementRole role, int widthMm, bool isDefault)
{
    return {.id = id, .role = role, .article = id.toUpper(), .widthMm = widthMm, .isDefault = isDefault};
}

// Bead width is fixed at 20 mm; the thickness list is what tells beads apart.
ProfileCatalogElement catalogBead(const QString& id, const QList<int>& thicknessesMm)
{
    ProfileCatalogElement bead = catalogElement(id, ProfileSystemElementRole::glazingBead, 20);
    bead.glassUnitThicknessesMm = thicknessesMm;
    return bead;
}

// The usage travels inside the notes text, so "door_sash_inward" becomes
// "[PROFILE_USAGE:door_sash_inward]".
ProfileCatalogElement catalogDoorSash(const QString& id, const QString& usage)
{
    ProfileCatalogElement sash = catalogElement(id, ProfileSystemElementRole::sash, 105);
    sash.notes = u"[PROFILE_USAGE:%1]"_s.arg(usage);
    return sash;
}

// Each system carries a threshold rule keyed by "f-heavy", which must match the heavy frame's id
// in productionWith. The height is a string with padding spaces and a decimal comma, not a JSON
// number.
ConstructorCatalogItem catalogSystem(const QString& id, bool isDefault)
{
    return {.id = id,
        .name = id.toUpper(),
        .frameWidthMm = 60,
        .aluminumThresholdNode = {{u"rules_by_frame_element_id"_s,
            QJsonObject{{u"f-heavy"_s,
                QJsonObject{{u"selected_variant"_s, QJsonObject{{u"physical_height_mm"_s, u" 35,5 "_s}}}}}}}},
        .isDefault = isDefault};
}

ConstructorCatalogItem catalogGlass(const QString& id, int thicknessMm)
{
    return {.id = id, .name = id, .formula = id, .thicknessMm = thicknessMm};
}

// Only the key depends on systemId; the catalog lists s60 and s70 whatever is passed.
ProductionData productionWith(const QString& systemId)
{
    // One key tags elements, finishes, rules and hardware alike, so they all belong to the same
    // system.
    const QString key = productionKey({}, systemId);
    ProfileCatalogElement frame = catalogElement(u"f-light"_s, ProfileSystemElementRole::frame, 65, true);
    // These ids must match the reinforcement elements added below; f-light accepts both, f-heavy
    // only r-thick.
    frame.reinforcementElementIds = {u"r-thin"_s, u"r-thick"_s};
    frame.defaultReinforcementElementId = u"r-thin"_s;
    frame.glazingBeadMm = 45;
    ProfileCatalogElement heavy = catalogElement(u"f-heavy"_s, ProfileSystemElementRole::frame, 74);
    heavy.reinforcementElementIds = {u"r-thick"_s};
    ProfileCatalogElement cross = catalogElement(u"m"_s, ProfileSystemElementRole::mullion, 64);
    // Visible width differs from the 64 mm element width, so mixing up the two fields changes
    // results.
    cross.profileVisibleMm = 76;
    cross.glazingBeadMm = 20;
    return {.catalogs = {.profileSystems = {catalogSystem(u"s60"_s), catalogSystem(u"s70"_s, true)},
                .glassTypes = {catalogGlass(u"g24"_s, 24), catalogGlass(u"g32"_s, 32), catalogGlass(u"g48"_s, 48)}},
        .elements = {{frame, heavy, catalogElement(u"s"_s, ProfileSystemElementRole::sash, 77),
                         catalogElement(u"s-heavy"_s, ProfileSystemElementRole::sash, 86),
                         catalogDoorSash(u"d-in"_s, u"door_sash_inward"_s),
                         catalogDoorSash(u"d-out"_s, u"door_sash_outward"_s),
                         catalogElement(u"t"_s, ProfileSystemElementRole::stulp, 64), cross,
                         catalogBead(u"b24"_s, {24}), catalogBead(u"b32"_s, {24, 32}),
                         catalogElement(u"r-thin"_s, ProfileSystemElementRole::reinforcement, 30),
                         catalogElement(u"r-thick"_s, ProfileSystemElementRole::reinforcement, 30)},
            key},
        .finishes = {{builtInProfileFinishOption()}, key},
        .rules = {{}, key},
        .hardwareSystems = {{{{u"system_code"_s, u"futuruss-v1"_s}},
                                {{u"is_default"_s, true}, {u"system_code"_s, u"maco-multi-matic-v1"_s}}},
            key}};
}
