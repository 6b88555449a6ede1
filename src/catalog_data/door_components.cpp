/*
 * Reads and writes the door parts of the master catalog and gives the screens their order, labels
 * and supplier lists. Writes hand invalidateHardwareCatalogCache to the catalog helpers, which
 * purges the namespace that the read here fills. The other functions work on the JSON objects
 * alone: kinds and groups are looked up for weights and labels, and namesTbm joins the spellings
 * of one supplier. Filtering and picking have separate supplier lists, which treat parts without a
 * supplier differently.
 */
#include "catalog_data/door_components.h"

#include "api/cached_reads.h"
#include "catalog_data/catalog_write.h"
#include "catalog_data/hardware_systems.h"
#include "construction/hardware/door_component_kinds.h"
#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString componentsPath = u"/api/hardware-catalog/door-components"_s;
const QString withoutSupplier = u"Без поставщика"_s;

QString pathOfComponent(const QString& id)
{
    return componentsPath + u'/' + encodeUriComponent(id);
}

// Finds the letters anywhere, Latin or Cyrillic and in either case, so a longer name that contains
// them counts too.
bool namesTbm(const QString& text)
{
    const QString letters = text.toLower();
    return letters.contains("tbm"_L1) || letters.contains(u"тбм");
}

qint64 doorSortOrder(const QJsonObject& component)
{
    // A part without a readable order counts as 100: it comes after one with 20 and before one
    // with 200.
    return parseInteger(component.value("sort_order"_L1)).value_or(100);
}

} // namespace

Task<QList<QJsonObject>> fetchDoorHardwareCatalogComponents(ApiClient& api, bool isFresh)
{
    co_return strictObjects(co_await getCachedList(api,
        {.cacheNamespace = u"catalog:hardware"_s,
            .key = u"door-hardware-components"_s,
            .path = componentsPath,
            .forceNetwork = isFresh}));
}

Task<QJsonObject> createDoorHardwareCatalogComponent(ApiClient& api, QJsonObject component)
{
    co_return requiredAnswer(
        co_await writeToCatalog(api, api.post(componentsPath, component), &invalidateHardwareCatalogCache));
}

Task<QJsonObject> updateDoorHardwareCatalogComponent(ApiClient& api, QString id, QJsonObject changes)
{
    co_return requiredAnswer(
        co_await writeToCatalog(api, api.put(pathOfComponent(id), changes), &invalidateHardwareCatalogCache));
}

Task<> deleteDoorHardwareCatalogComponent(ApiClient& api, QString id)
{
    return removeFromCatalog(api, pathOfComponent(id), &invalidateHardwareCatalogCache);
}

// A known kind decides alone. An unknown one takes the weight of its group, and 90 serves when the
// group is unknown as well.
int doorComponentKindOrder(const QJsonObject& component)
{
    if (const DoorComponentKind* kind = doorComponentKind(textOf(component, u"component_kind")))
        return kind->sortWeight;
    const DoorComponentGroup* group = doorComponentGroup(textOf(component, u"component_group"));
    return group ? group->sortWeight : 90;
}

// Compares by kind, then sort order, name and article, each only when those before it are equal.
// It answers 0 when all four agree, even for different parts.
int compareDoorComponents(const QJsonObject& a, const QJsonObject& b)
{
    if (const int difference = doorComponentKindOrder(a) - doorComponentKindOrder(b))
        return difference;
    // These are 64-bit numbers, whose difference might not fit into the int that is returned, so
    // they are compared and not subtracted.
    if (const qint64 orderOfA = doorSortOrder(a), orderOfB = doorSortOrder(b); orderOfA != orderOfB)
        return orderOfA < orderOfB ? -1 : 1;
    if (const int difference = textOf(a, u"name").compare(textOf(b, u"name")))
        return difference;
    return textOf(a, u"article").compare(textOf(b, u"article"));
}

void sortDoorComponents(QList<QJsonObject>& components)
{
    // The sort needs a strict order, hence "< 0": with "<= 0" equal parts would each come before
    // the other. It is not stable, so equal parts may change places.
    std::ranges::sort(
        components, [](const QJsonObject& a, const QJsonObject& b) { return compareDoorComponents(a, b) < 0; });
}

QString doorComponentGroupLabel(const QString& group)
{
    if (group.isEmpty())
        return u"Группа"_s;
    // The code "other" is looked up as "custom". If that is not found, the label is still "other",
    // as it was given.
    const DoorComponentGroup* known = doorComponentGroup(group == "other"_L1 ? u"custom"_s : group);
    return known ? known->catalogLabel : group;
}

QString doorComponentKindLabel(const QString& kind)
{
    if (kind.isEmpty())
        return u"Тип"_s;
    const DoorComponentKind* known = doorComponentKind(kind);
    return known ? known->catalogLabel : kind;
}

QString normalizeSupplierText(const QString& text)
{
    return text.simplified();
}

// Outside the joined spellings, "  Two   Words " becomes "two words", so blanks and case make no
// difference. A blank supplier gives an empty key.
QString doorSupplierKey(const QString& supplier)
{
    return namesTbm(supplier) ? u"tbm"_s : normalizeSupplierText(supplier).toLower();
}

QString doorSupplierLabel(const QString& supplier)
{
    return namesTbm(supplier) ? u"TBM"_s : normalizeSupplierText(supplier);
}

QList<SupplierFilterOption> doorSupplierFilterOptions(const QList<QJsonObject>& components)
{
    QList<SupplierFilterOption> options;
    for (const QJsonObject& component : components) {
        const QString supplier = textOf(component, u"supplier_name");
        const QString key = doorSupplierKey(supplier);
        // Parts without a supplier add no option. The first spelling met gives the label: after
        // "Alfa", a part with "ALFA" adds nothing.
        if (!key.isEmpty() && std::ranges::find(options, key, &SupplierFilterOption::key) == options.end())
            options.append({key, doorSupplierLabel(supplier)});
    }
    std::ranges::sort(options, {}, &SupplierFilterOption::label);
    return options;
}

// A name that is given wins and is only trimmed, not brought to a common spelling. Failing that,
// the notes or the source address may tell the supplier.
QString doorComponentSupplier(const QJsonObject& component)
{
    const QString name = textOf(firstOf(component, {"supplier_name"_L1, "supplierName"_L1, "supplier"_L1})).trimmed();
    if (!name.isEmpty())
        return name;
    const QString source = textOf(firstOf(component, {"source_url"_L1, "sourceUrl"_L1})).toLower();
    return namesTbm(textOf(component, u"notes")) || source.contains("tbm."_L1) ? u"ТБМ"_s : withoutSupplier;
}

QStringList doorComponentSupplierOptions(const QList<QJsonObject>& components)
{
    QStringList suppliers;
    for (const QJsonObject& component : components)
        suppliers.append(doorComponentSupplier(component));
    suppliers.removeDuplicates();
    // False sorts before true, so the entry for no supplier comes last, and the others stand in
    // order regardless of case. Duplicates were removed by exact text, so "Alfa" and "ALFA" both
    // remain.
    std::ranges::sort(suppliers, {},
        [](const QString& supplier) { return std::pair(supplier == withoutSupplier, supplier.toLower()); });
    return suppliers;
}
