#include "construction/edits/area_actions.h"
#include "construction/settled_construction.h"
#include "demo/catalogs/offered_production.h"
#include "editing/constructor_store.h"
#include "samples/sample_constructions.h"

#include <gtest/gtest.h>

#include <random>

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

// A position with things that the production has stopped offering, edited without a plan: each step back gives exactly
// what was there, and the last one what was opened.
TEST(EveryEdit, canBeTakenBackStepByStep)
{
    const ProductionData production = demoProductionData();
    std::mt19937 chance(30);
    const auto oneOf = [&chance](const auto& list) { return list[qsizetype(chance() % uint(list.size()))]; };
    int edits = 0;
    for (const auto& [name, sample] : sampleConstructions()) {
        Construction opened = sample;
        if (opened.hardwareSelection)
            opened.hardwareSelection->hingeCoverFinish = u"bronze"_s;
        ConstructorStore store;
        store.open(singlePositionDraft(opened));
        store.setConsequences([&](const AssemblyModule& module) {
            return settledConstruction(module.construction, {.production = production, .opened = &opened});
        });
        QList<PositionDraft> drafts{store.draft()};
        for (int turn = 0; turn < 15; ++turn) {
            const QString leaf = oneOf(leavesOf(store.construction().rootSection));
            const auto command = AreaCommand(chance() % (uint(AreaCommand::openOfficeDoor) + 1));
            if (store.edit({},
                    [&](const Construction&) { return applyAreaMenuAction(store.draft(), {.leafId = leaf}, command); }))
                drafts.append(store.draft());
        }
        edits += int(drafts.size()) - 1;
        for (qsizetype step = drafts.size() - 2; step >= 0; --step) {
            ASSERT_TRUE(store.undoEdit());
            EXPECT_EQ(store.draft(), drafts[step]) << qPrintable(name) << step;
        }
        EXPECT_FALSE(store.isChanged());
        for (qsizetype step = 1; step < drafts.size(); ++step) {
            ASSERT_TRUE(store.redoEdit());
            EXPECT_EQ(store.draft(), drafts[step]) << qPrintable(name) << step;
        }
    }
    EXPECT_GT(edits, 100);
}

} // namespace every_edit_settles_test
