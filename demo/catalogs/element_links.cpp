/*
 * Derives the links from profile elements to the steel and components that go with them. For each
 * element demoElementLinks first turns its own list of reinforcements into links, then adds the
 * rows of a fixed component table whose role matches the element's. Both kinds are built by linkOf
 * and share one counter, which sets their order.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

namespace {

// A component that goes with every element of one role, whatever its depth.
struct ComponentLink {
    QString sourceRole;
    QString article; // "element-K-10", of the 70 mm system
    double quantity; // 0: the catalog names none
    QString unit;
    // The conditions under which the component is used. Left empty, there are none, and the link
    // carries no "applicability" field.
    QJsonObject applicability = {};
    bool isDefault = false;
};

// Two connectors compete for the joint of an upright mullion with the frame, plug and sealant for a level one.
const QList<ComponentLink>& componentLinks()
{
    // Both upright connectors name the same slot, and K-10 is the default in it. The level
    // variants have no slot and are told apart by their mounting, so each can be the default for
    // its own.
    const QJsonObject upright{{u"component_selection_slot"_s, u"vertical_frame_connection"_s},
        {u"mullion_orientation"_s, QJsonArray{u"vertical"_s}}};
    const auto level = [](const QString& mounting) {
        return QJsonObject{
            {u"mullion_orientation"_s, QJsonArray{u"horizontal"_s}}, {u"mullion_horizontal_mounting"_s, mounting}};
    };
    static const QList<ComponentLink> links{
        {u"mullion"_s, u"element-K-10"_s, 2, u"шт"_s, upright, true},
        {u"mullion"_s, u"element-K-11"_s, 2, u"шт"_s, upright},
        {u"mullion"_s, u"element-K-20"_s, 2, u"шт"_s, level(u"with_plug"_s), true},
        {u"mullion"_s, u"element-K-21"_s, 0.05, u"м"_s, level(u"silicone"_s), true},
        {u"frame"_s, u"element-K-30"_s, 2, u"шт"_s, {}, true},
        {u"frame"_s, u"element-K-32"_s, 0, u"шт"_s}, // how many are needed depends on the wall
        {u"sash"_s, u"element-K-31"_s, 1, u"м"_s, {}, true},
    };
    return links;
}

// The id is built from both ends, so it is the same on every run, but two links between the same
// pair would share it.
QJsonObject linkOf(const QJsonObject& source, const QString& targetId, const QString& type, int place, bool isDefault)
{
    const QString sourceId = textOf(source, u"id");
    return {{u"id"_s, u"link-%1-%2"_s.arg(sourceId, targetId)}, {u"source_element_id"_s, sourceId},
        {u"target_element_id"_s, targetId}, {u"link_type"_s, type}, {u"is_default"_s, isDefault},
        {u"sort_order"_s, place * 10}};
}

} // namespace

QList<QJsonObject> demoElementLinks(const QList<QJsonObject>& elements)
{
    QList<QJsonObject> links;
    for (const QJsonObject& element : elements) {
        // Starts again for each element and runs on through both loops: with two reinforcements
        // they get sort orders 10 and 20, and the first component gets 30.
        int place = 0;
        const QJsonValue usual = element["default_reinforcement_element_id"_L1];
        for (const QJsonValue& steel : listOf(element, u"reinforcement_element_ids"))
            links.append(linkOf(element, steel.toString(), u"reinforcement"_s, ++place, steel == usual));
        for (const ComponentLink& component : componentLinks()) {
            if (component.sourceRole != textOf(element, u"role"))
                continue;
            const int depthMm = element["mounting_depth_mm"_L1].toInt();
            // The table names articles of the 70 mm system, so the target is worked out from the
            // element's own mounting depth. An element in another system then links to components
            // of that system.
            QJsonObject link =
                linkOf(element, demoArticle(component.article, depthMm), u"component"_s, ++place, component.isDefault);
            // A quantity of 0 in the table is sent as null, so that a reader does not take it for
            // "none needed".
            link.insert("quantity"_L1, component.quantity > 0 ? QJsonValue(component.quantity) : QJsonValue());
            link.insert("unit"_L1, component.unit);
            if (!component.applicability.isEmpty())
                link.insert("applicability"_L1, component.applicability);
            links.append(link);
        }
    }
    return links;
}
