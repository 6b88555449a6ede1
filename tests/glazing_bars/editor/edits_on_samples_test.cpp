#include "glazing_bars/editor/bar_editor_state.h"
#include "tests/support/sample_bars.h"

#include <gtest/gtest.h>

#include <cmath>

namespace edits_on_samples_test {

using namespace Qt::StringLiterals;

namespace {

using Edit = std::function<BarEdit(const BarDocument&)>;

// Everything that a member can do to one pane and to the first bar in it.
QList<Edit> editsOf(const BarScene& scene, const GlazingBarPane& pane, const QString& barId)
{
    QList<Edit> edits;
    for (const Scope scope : {Scope::wholeLinkedLine, Scope::singlePane}) {
        for (const SplitDirection way : {SplitDirection::vertical, SplitDirection::horizontal}) {
            const bool isUpright = way == SplitDirection::vertical;
            const double start = isUpright ? pane.bounds.left : pane.bounds.bottom;
            const double size = isUpright ? pane.bounds.width() : pane.bounds.height();
            for (const double share : {0.02, 0.37}) {
                const double place = start + share * size;
                edits <<
                    [=, &scene](const BarDocument& one) { return addBarAt(scene, one, pane.ref, way, place, scope); };
                edits << [=, &scene](const BarDocument& one) { return moveBarAxis(scene, one, barId, place, scope); };
            }
            edits << [=, &scene](const BarDocument& one) { return equalizeCells(scene, one, pane.ref, way, scope); };
        }
        edits << [=, &scene](const BarDocument& one) { return deleteBar(scene, one, barId, scope); };
    }
    for (const GlazingBarPane& model : scene.panes)
        edits << [=, &scene](const BarDocument& one) { return alignPaneHorizontals(scene, one, pane.ref, model.ref); };
    return edits;
}

QStringList barsOf(const BarDocument& document)
{
    QStringList bars;
    for (auto pane = document.axes.begin(); pane != document.axes.end(); ++pane)
        for (const GlazingBarAxisRecord& bar : *pane)
            bars << pane.key().itemId + pane.key().paneKey + axisValueKey(bar);
    bars.sort();
    return bars;
}

// Saved into the constructions and opened again.
BarDocument openedAgain(BarScene scene, const GlazingBarEditorResult& result)
{
    for (GlazingBarEditorModule& module : scene.modules)
        module.construction.decorativeBars =
            withBarAxes(module.construction.decorativeBars, module.itemId, result.axes, scene.bar.widthMm);
    return firstBarDocument(scene, result.measurements, result.individualEditRequired);
}

} // namespace

TEST(EditsOnSamples, RefuseAndChangeNothingOrSurviveSavingAndUndo)
{
    const SampleBars samples(SampleOrder::glazingBars);
    int done = 0, refused = 0;
    for (const GlazingBarLayoutTarget& target : samples.order.targets) {
        const EditorOpening opening = samples.opening(target);
        for (const GlazingBarPane& pane :
            opening.scene.panes.first(std::min<qsizetype>(opening.scene.panes.size(), 2))) {
            const QList<GlazingBarAxisRecord> bars = opening.document.axes.value(pane.ref);
            for (const Edit& edit : editsOf(opening.scene, pane, bars.isEmpty() ? QString() : bars.first().id)) {
                GlazingBarPositionEditorState state(opening.scene, opening.document);
                if (!state.applyUndoableEdit(u"правка"_s, edit)) {
                    ++refused;
                    EXPECT_EQ(state.document(), opening.document);
                    continue;
                }
                done += state.canUndo();
                for (const GlazingBarAxisRecord& bar : state.document().axes.value(pane.ref))
                    EXPECT_TRUE(std::isfinite(bar.offsetMm) && bar.offsetMm > 0);
                EXPECT_EQ(barsOf(openedAgain(opening.scene, state.result())), barsOf(state.document()));
                if (state.canUndo())
                    state.undoGlazingBarEdit();
                EXPECT_EQ(state.document(), opening.document);
            }
        }
    }
    EXPECT_GT(done, 100);
    EXPECT_GT(refused, 100);
}

} // namespace edits_on_samples_test
