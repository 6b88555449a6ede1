/*
 * Serves the elements of profile systems and the links between them, in two layers. Master records
 * stand in `elements` and `elementLinks`; what a production changes is kept apart in
 * `productionRows`, under its id and that of the record, and `productionRow` lays it over the
 * master values. Routes for a production read and write through that layer, while the master
 * routes touch the records themselves. `isElementUsed` and `offeredElements` give other code the
 * outcome, with the delivered goods of `isDelivered` taken into account.
 */
#include "demo/catalogs/price_lists.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// The elements of the profile systems and what goes with them: in the master catalog, and as a production uses them.

namespace {

// Starts from what the master record says and applies the production's own changes last, so they
// win. Without a stored row the master values stand.
QJsonObject productionRow(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& record)
{
    // A link is in use unless the production has yet to say how much is needed.
    const bool isElement = record.contains("role"_L1);
    // Only an explicit null quantity switches a link off; a link that has no such key counts as in
    // use.
    const bool isOffered = isElement ? isTrue(record, u"is_enabled_for_production") : !record["quantity"_L1].isNull();
    QJsonObject row{{u"is_enabled"_s, isOffered}, {u"is_default"_s, isTrue(record, u"is_default")}};
    applyChanges(row, catalogs.productionRows.value(productionId + u'|' + textOf(record, u"id")));
    return row;
}

// Puts the whole records beside the ids of both ends. An end whose element is not in the catalog
// is left out, and its id stays.
QJsonObject withElements(const DemoCatalogs& catalogs, QJsonObject link)
{
    for (const QString& end : {u"source_element"_s, u"target_element"_s})
        if (const QJsonObject* element = withId(catalogs.elements, textOf(link, end + u"_id"_s)))
            link.insert(end, *element);
    return link;
}

// The production's values go on the outer entry. The nested element keeps the master ones, so the
// two `is_default` may differ.
QJsonObject elementEntry(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& element)
{
    QJsonObject entry{{u"element_id"_s, element["id"_L1]}, {u"element"_s, element}};
    applyChanges(entry, productionRow(catalogs, productionId, element));
    return entry;
}

QJsonObject linkEntry(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& link)
{
    QJsonObject entry{{u"profile_element_link_id"_s, link["id"_L1]}, {u"link"_s, withElements(catalogs, link)}};
    applyChanges(entry, productionRow(catalogs, productionId, link));
    return entry;
}

// Goes by the source end only: a steel that is merely the target of links has none here.
QList<QJsonObject> linksOf(const DemoCatalogs& catalogs, const QString& elementId)
{
    QList<QJsonObject> links;
    for (const QJsonObject& link : catalogs.elementLinks)
        if (textOf(link, u"source_element_id") == elementId)
            links.append(link);
    return links;
}

DemoReply masterElements(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonArray elements;
    for (QJsonObject element : std::as_const(catalogs.elements)) {
        if (textOf(element, u"system_id") != request.id())
            continue;
        // The loop works on a copy, so the drawing goes into the answer and not into the catalog.
        addSectionDrawing(element);
        elements.append(element);
    }
    return {.json = elements};
}

DemoReply masterLinks(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonArray links;
    for (const QJsonObject& link : linksOf(catalogs, request.id()))
        links.append(withElements(catalogs, link));
    return {.json = links};
}

DemoReply changeMasterElement(DemoCatalogs& catalogs, const DemoRequest& request)
{
    if (!mayManageMasterCatalog(*request.member))
        return DemoReply::failure(403, u"Мастер-каталог меняют только его разработчики"_s);
    QJsonObject* element = withId(catalogs.elements, request.id());
    if (!element)
        return DemoReply::failure(404, u"Элемент не найден"_s);
    applyChanges(*element, request.json());
    // A copy again, taken after the changes, to keep the drawing out of the stored record.
    QJsonObject answer = *element;
    addSectionDrawing(answer);
    return {.json = answer};
}

DemoReply productionElements(DemoCatalogs& catalogs, const DemoRequest& request)
{
    const bool isActiveOnly = request.query.queryItemValue(u"master_is_active"_s) == "true"_L1;
    QJsonArray entries;
    // Of the two ids in the path, `id()` is the production and `id(1)` the system; in the other
    // production routes `id(1)` is the element or the link.
    for (const QJsonObject& element : std::as_const(catalogs.elements))
        if (textOf(element, u"system_id") == request.id(1) && (!isActiveOnly || isTrue(element, u"is_active")))
            entries.append(elementEntry(catalogs, request.id(), element));
    return {.json = entries};
}

DemoReply productionLinks(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonArray entries;
    for (const QJsonObject& link : linksOf(catalogs, request.id(1)))
        entries.append(linkEntry(catalogs, request.id(), link));
    return {.json = entries};
}

// Frames, sashes and the like have no glass thickness; there both sides are undefined and compare
// equal, so system and role decide. Beads for 24 and 28 mm differ in it and each thickness can
// have its own default.
bool haveOneDefault(const QJsonObject& one, const QJsonObject& other)
{
    return one["system_id"_L1] == other["system_id"_L1] && one["role"_L1] == other["role"_L1]
        && one["glass_unit_thickness_mm"_L1] == other["glass_unit_thickness_mm"_L1]; // of glazing beads
}

// As the server keeps it; which links compete is the client's matter.
void leaveOneDefault(DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& chosen)
{
    // The false is written out even for elements without a row so far, since their master record
    // may say true and would show through otherwise. The chosen element is skipped, as its row has
    // been written already.
    for (const QJsonObject& other : std::as_const(catalogs.elements))
        if (other["id"_L1] != chosen["id"_L1] && haveOneDefault(other, chosen))
            catalogs.productionRows[productionId + u'|' + textOf(other, u"id")].insert("is_default"_L1, false);
}

// Shared by elements and links; `entry` builds the matching answer. The record is looked up before
// the row is touched, because `operator[]` would create a row for an unknown id.
template <typename Entry>
DemoReply changeRow(DemoCatalogs& catalogs, const DemoRequest& request, const QList<QJsonObject>& records, Entry entry)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    const QJsonObject* record = withId(records, request.id(1));
    if (!record)
        return DemoReply::failure(404, u"Элемент не найден"_s);
    applyChanges(catalogs.productionRows[request.id() + u'|' + request.id(1)], request.json());
    // Only elements have a role, so a link made the default leaves the others as they are.
    if (record->contains("role"_L1) && isTrue(request.json(), u"is_default"))
        leaveOneDefault(catalogs, request.id(), *record);
    return {.json = entry(catalogs, request.id(), *record)};
}

} // namespace

// Every condition must hold, so a production cannot switch on what the master catalog has off: the
// 120 mm mullion, not enabled there, stays unused even if its row says enabled. A missing master
// flag counts as true.
bool isElementUsed(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& element)
{
    return element["is_active"_L1].toBool(true) && element["is_enabled_for_production"_L1].toBool(true)
        && isTrue(productionRow(catalogs, productionId, element), u"is_enabled")
        && isDelivered(catalogs, productionId, textOf(element, u"system_id"), textOf(element, u"id"));
}

QList<QJsonObject> offeredElements(const DemoCatalogs& catalogs, const QString& systemId, const QString& productionId)
{
    QList<QJsonObject> offered;
    for (QJsonObject element : catalogs.elements) {
        if (textOf(element, u"system_id") != systemId || textOf(element, u"role") == "component"_L1
            || !isElementUsed(catalogs, productionId, element))
            continue;
        // From here on the copy is changed to show the production's view; the catalog keeps its
        // own values.
        const QJsonObject row = productionRow(catalogs, productionId, element);
        element.insert("is_default"_L1, row["is_default"_L1]);
        // Has to come after the check of use above, which would drop an element with this flag
        // off. So the renovation frame is listed, but marked as not enabled.
        if (isTrue(element, u"is_outside_assortment")) // to be looked at
            element.insert("is_enabled_for_production"_L1, false);
        QJsonArray steels;
        QJsonValue usual;
        for (const QJsonObject& link : linksOf(catalogs, textOf(element, u"id"))) {
            const QJsonObject use = productionRow(catalogs, productionId, link);
            const QJsonObject* steel = withId(catalogs.elements, textOf(link, u"target_element_id"));
            // A steel has to pass twice, by its link and as an element of its own. The test for
            // null stands before the steel is read.
            if (textOf(link, u"link_type") != "reinforcement"_L1 || !isTrue(use, u"is_enabled") || !steel
                || !isElementUsed(catalogs, productionId, *steel))
                continue;
            steels.append(steel->value("id"_L1));
            // If several links are marked, the last one counts; if none is, `usual` stays null and
            // so does the default in the answer.
            if (isTrue(use, u"is_default"))
                usual = steel->value("id"_L1);
        }
        // Only elements that list steels in the master catalog get the filtered list, which may
        // then be empty.
        if (element.contains("reinforcement_element_ids"_L1)) {
            element.insert("reinforcement_element_ids"_L1, steels);
            element.insert("default_reinforcement_element_id"_L1, usual);
        }
        offered.append(element);
    }
    return offered;
}

void addProfileElements(DemoService& service)
{
    using Answer = DemoReply (*)(DemoCatalogs&, const DemoRequest&);
    // `Answer` is a plain function pointer, so handlers may be functions or lambdas without
    // captures. The wrapper fetches the catalogs anew on each request.
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(method, path,
            [&service, answer](const DemoRequest& request) { return answer(service.data<DemoCatalogs>(), request); });
    };
    on("GET", u"/api/profile-systems/:id/elements"_s, masterElements);
    on("GET", u"/api/profile-systems/elements/:id/links"_s, masterLinks);
    on("PUT", u"/api/profile-systems/elements/:id"_s, changeMasterElement);
    on("GET", u"/api/productions/:id/profile-systems/:id/elements"_s, productionElements);
    on("GET", u"/api/productions/:id/profile-elements/:id/links"_s, productionLinks);
    // `changeRow` takes two arguments more than `Answer` allows, so a lambda binds the list and
    // the builder that belong together.
    on("PUT", u"/api/productions/:id/profile-elements/:id"_s, [](DemoCatalogs& catalogs, const DemoRequest& request) {
        return changeRow(catalogs, request, catalogs.elements, elementEntry);
    });
    on("PUT", u"/api/productions/:id/profile-element-links/:id"_s,
        [](DemoCatalogs& catalogs, const DemoRequest& request) {
            return changeRow(catalogs, request, catalogs.elementLinks, linkEntry);
        });
}
