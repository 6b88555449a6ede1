/*
 * Fills the catalogs with their sample records and finds the production that a request is about.
 * The constructor takes most lists from the demo functions as they are, then derives elements,
 * production rows and links from them, so its steps depend on their order. equip adds one more
 * production, with its own copies of fillings, types and colours. The lookups at the end go
 * through the list of productions, where the order decides which is the main one.
 */
#include "demo/catalogs/catalogs.h"

#include "demo/people/people.h"

using namespace Qt::StringLiterals;

const QString demoMainProduction = u"f0000000-0000-0000-0000-000000000001"_s;
const QString demoDoorProduction = u"f0000000-0000-0000-0000-000000000002"_s;
const QString demoNewProduction = u"f0000000-0000-0000-0000-000000000003"_s;
const QString demoUnpricedSash = u"element-S-77"_s;

namespace {

QJsonObject production(const QString& id, const QString& companyId, const QString& code, const QString& name)
{
    return {{u"id"_s, id}, {u"company_id"_s, companyId}, {u"code"_s, code}, {u"name"_s, name}, {u"is_active"_s, true}};
}

// The number makes the id and also the default: bar 1 is the default one. The article comes from
// the width, so 18 gives "G-18", and two bars of equal width made here share an article.
QJsonObject bar(int number, const QString& name, const QString& color, double widthMm, bool isActive)
{
    return {{u"id"_s, u"bar-%1"_s.arg(number)}, {u"production_id"_s, demoMainProduction},
        {u"kind"_s, u"between_glass"_s}, {u"article"_s, u"G-%1"_s.arg(widthMm)}, {u"name"_s, name}, {u"color"_s, color},
        {u"width_mm"_s, widthMm}, {u"min_edge_axis_mm"_s, 50}, {u"min_axis_spacing_mm"_s, 100},
        {u"min_cavity_width_mm"_s, 8}, {u"max_cavity_width_mm"_s, 24}, {u"is_active"_s, isActive},
        {u"is_default"_s, number == 1}};
}

QJsonArray section(const QList<std::pair<QString, QString>>& values)
{
    QJsonArray settings;
    for (const auto& [key, value] : values)
        settings.append(QJsonObject{{u"key"_s, key}, {u"value"_s, value}});
    return settings;
}

// On both sides of the glass, in the colour of the frame.
QJsonObject overlayBar(int number, double widthMm)
{
    // Starts as a bar between the glasses and then replaces kind and article, since both would
    // otherwise describe the wrong sort: a width of 26 gives "N-26" instead of "G-26".
    QJsonObject json = bar(number, u"Накладной шпрос %1 мм"_s.arg(widthMm), {}, widthMm, true);
    json.insert("kind"_L1, u"overlay"_s);
    json.insert("article"_L1, u"N-%1"_s.arg(widthMm));
    return json;
}

// They differ from what a client takes that could not read them: else nobody would see that they got lost.
QJsonObject productionSettings()
{
    // Values are texts throughout, numbers too, and several choices share one text with commas
    // between them.
    return {{u"hardware"_s,
                section({{u"hardware_accado_handle_modes_enabled"_s, u"KYS,KYO"_s},
                    {u"hardware_accado_default_handle_mode"_s, u"KYS"_s},
                    {u"hardware_accado_hinge_cover_finish_none"_s, u"silver"_s},
                    {u"hardware_accado_hinge_cover_finish_golden_oak"_s, u"gold,dark_brown"_s}})},
        {u"nonstandard"_s,
            section({{u"nonstandard_system_min_acute_angle_deg"_s, u"20"_s},
                {u"nonstandard_mullion_min_acute_angle_deg"_s, u"30"_s},
                {u"nonstandard_sash_min_acute_angle_deg"_s, u"25"_s}, {u"nonstandard_validation_mode"_s, u"block"_s},
                {u"nonstandard_arch_fabrication_mode"_s, u"separate_segment"_s},
                {u"nonstandard_min_frame_bending_radius_mm"_s, u"250"_s}})}};
}

// Copies for another production.
QList<QJsonObject> copiedFor(const QString& productionId, QList<QJsonObject> records)
{
    for (QJsonObject& record : records) {
        record.insert("production_id"_L1, productionId);
        // The id and the reference to a filling type get the same prefix, so a copied filling
        // still points to the copied type; changing one without the other would break that link.
        // Records without a type reference do not gain one.
        for (const QLatin1StringView key : {"id"_L1, "filling_type_id"_L1})
            if (record.contains(key))
                record.insert(key, productionId + u'-' + textOf(record.value(key)));
    }
    return records;
}

} // namespace

// The main production has to stand before the door shop, because mainProductionOf takes the first
// one of a company.
DemoCatalogs::DemoCatalogs()
    : productions{production(demoMainProduction, demoCompany, u"main"_s, u"Основное производство"_s),
        production(demoDoorProduction, demoCompany, u"doors"_s, u"Дверной цех"_s)},
      glazingBars{bar(1, u"Шпрос 18 мм"_s, u"Белый"_s, 18, true), bar(2, u"Шпрос 26 мм"_s, u"Золотой дуб"_s, 26, true),
          bar(3, u"Шпрос 8 мм"_s, u"Золото"_s, 8, false)},
      profileSystems(demoProfileSystems()),
      // The door shop cuts these sashes with a better saw, and one system's glass stands on thicker pads.
      profileOverrides{{demoCompany + u"|system-76"_s, {{u"nonstandard_sash_min_acute_angle_deg"_s, u"20"_s}}},
          {demoCompany + u"|system-72"_s, {{u"glazing_gap_mm"_s, u"7"_s}}}},
      finishes(demoFinishes()), fillings(demoFillings(300)), fillingTypes(demoFillingTypes()),
      fillingColors(demoFillingColors()), doorHardwareSystems(demoDoorHardwareSystems()), doorParts(demoDoorParts()),
      installationMaterials(demoInstallationMaterials()), installationMarkups{{demoMainProduction, 35}},
      settings(productionSettings())
{
    for (const QJsonObject& system : std::as_const(profileSystems)) {
        elements += demoElementsOf(system);
        // One row for each production that works with the system, under the key
        // "production|system" that the list of profile systems looks up. The default flag starts
        // as that of the system.
        for (const QJsonValue& production : listOf(system, u"production_ids"))
            productionRows.insert(production.toString() + u'|' + textOf(system, u"id"),
                {{u"is_default"_s, system["is_default"_L1]}, {u"notes"_s, u"Хлысты 6500 мм"_s}});
    }
    // An entry without a value, which is not the same as having no entry: it records that this
    // price is empty.
    purchasePrices.insert(demoMainProduction + u'|' + demoUnpricedSash, std::nullopt);
    // Needs the elements of all systems, so it has to follow the loop above.
    elementLinks = demoElementLinks(elements);
    // Must run before equip, which adds a production together with its hardware; afterwards this
    // loop would give that production the same systems a second time.
    for (const QJsonObject& place : std::as_const(productions))
        hardwareSystems += demoHardwareSystems(textOf(place, u"id"));
    equip(demoNewCompany, demoNewProduction);
    // Numbers go on from the three bars already there, so these become bar-4 and bar-5, and
    // neither is a default.
    for (const double widthMm : {26, 40})
        glazingBars.append(overlayBar(int(glazingBars.size()) + 1, widthMm));
}

// Appends without looking for what is there, so calling it twice for one production would double
// its records.
void DemoCatalogs::equip(const QString& companyId, const QString& productionId)
{
    productions.append(production(productionId, companyId, u"main"_s, u"Основное производство"_s));
    hardwareSystems += demoHardwareSystems(productionId);
    // The first 40 of the sample fillings are enough here; the list they are taken from must hold
    // at least that many.
    fillings += copiedFor(productionId, demoFillings(300).first(40));
    fillingTypes += copiedFor(productionId, demoFillingTypes());
    fillingColors += copiedFor(productionId, demoFillingColors());
}

const DemoCatalogs& demoCatalogsAtFirst()
{
    // Built once, on the first call. That call must not come while globals are still being set up,
    // since the constructor reads the global ids above.
    static const DemoCatalogs catalogs;
    return catalogs;
}

QString mainProductionOf(const DemoCatalogs& catalogs, const QString& companyId)
{
    for (const QJsonObject& production : catalogs.productions)
        if (textOf(production, u"company_id") == companyId)
            return textOf(production, u"id");
    return {};
}

QString productionOf(const DemoCatalogs& catalogs, const DemoRequest& request)
{
    // An id in the query wins. The member is read only without one, so such a request must have a
    // member.
    const QString asked = request.query.queryItemValue(u"production_id"_s);
    return asked.isEmpty() ? mainProductionOf(catalogs, request.member->companyId) : asked;
}
