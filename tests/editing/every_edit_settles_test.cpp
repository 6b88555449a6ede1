#include "construction/catalog_item.h"
#include "construction/edits/area_actions.h"
#include "construction/position_body.h"
#include "construction/profiles/element_lists.h"
#include "construction/settled_construction.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"

#include <gtest/gtest.h>

namespace every_edit_settles_test {

using namespace Qt::StringLiterals;

namespace {

ProductionData sampleProduction()
{
    const DemoCatalogs catalogs;
    const QString key = productionKey({}, u"system-70"_s);
    ProductionData production{.elements = {.key = key}, .finishes = {.key = key}, .rules = {.key = key}};
    for (const QJsonObject& system : catalogs.profileSystems)
        production.catalogs.profileSystems.append(parseProfileSystemCatalogItem(system));
    for (const QJsonObject& element : catalogs.elements)
        if (textOf(element, u"system_id") == "system-70"_L1)
            production.elements.value.append(parseProfileCatalogElement(element));
    sortElementsByCode(production.elements.value);
    for (const QJsonObject& finish : catalogs.finishes)
        production.finishes.value.append(parseProfileFinishOption(finish));
    production.hardwareSystems = {.value = catalogs.hardwareSystems, .key = key};
    return production;
}

QStringList leavesOf(const SectionNode& node)
{
    if (isLeaf(node))
        return {node.paneId};
    QStringList ids;
    for (const SectionNode& child : node.children)
        ids += leavesOf(child);
    return ids;
}

} // namespace

// Whatever a menu does to whatever window: its consequences come at once, and reading it back gives the same.
TEST(EveryEdit, settlesAtOnceAndCanBeStored)
{
    const ProductionData production = sampleProduction();
    const QStringList actions{u"split_v"_s, u"inner_split_h"_s, u"type_fixed"_s, u"type_turnTilt"_s, u"type_shtulp"_s,
        u"type_office_door"_s};
    int edits = 0;
    for (const auto& [name, sample] : sampleConstructions()) {
        const PositionDraft draft = singlePositionDraft(sample);
        for (const QString& leaf : leavesOf(sample.rootSection))
            for (const QString& action : actions) {
                const SettlingFacts facts{.production = production, .opened = &sample};
                const Construction edited = applyAreaMenuAction(draft, {.leafId = leaf}, action);
                if (edited == sample)
                    continue;
                const Construction settled = settledConstruction(edited, facts);
                const QString what = name + u' ' + leaf + u' ' + action;
                EXPECT_EQ(settledConstruction(settled, facts), settled) << qPrintable(what);
                EXPECT_EQ(Construction::fromJson(settled.toJson(false)).toJson(false), settled.toJson(false))
                    << qPrintable(what);
                ++edits;
            }
    }
    EXPECT_GT(edits, 300);
}

} // namespace every_edit_settles_test
