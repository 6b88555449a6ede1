#include "construction/edits/area_actions.h"
#include "construction/settled_construction.h"
#include "demo/catalogs/offered_production.h"
#include "samples/sample_constructions.h"

#include <gtest/gtest.h>

namespace every_edit_settles_test {

using namespace Qt::StringLiterals;

namespace {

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
    const ProductionData production = demoProductionData();
    const QList<AreaCommand> actions{AreaCommand::splitIntoColumns, AreaCommand::divideSashIntoRows,
        AreaCommand::openFixed, AreaCommand::openTurnTilt, AreaCommand::openShtulp, AreaCommand::openOfficeDoor};
    int edits = 0;
    for (const auto& [name, sample] : sampleConstructions()) {
        const PositionDraft draft = singlePositionDraft(sample);
        for (const QString& leaf : leavesOf(sample.rootSection))
            for (const AreaCommand action : actions) {
                const SettlingFacts facts{.production = production, .opened = &sample};
                const Construction edited = applyAreaMenuAction(draft, {.leafId = leaf}, action);
                if (edited == sample)
                    continue;
                const Construction settled = settledConstruction(edited, facts);
                const QString what = name + u' ' + leaf + u' ' + QString::number(int(action));
                EXPECT_EQ(settledConstruction(settled, facts), settled) << qPrintable(what);
                EXPECT_EQ(Construction::fromJson(settled.toJson(false)).toJson(false), settled.toJson(false))
                    << qPrintable(what);
                ++edits;
            }
    }
    EXPECT_GT(edits, 300);
}

} // namespace every_edit_settles_test
