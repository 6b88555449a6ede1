#include "glazing_bars/bar_scene.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QJsonObject axesJsonOf(const BarDocument& document)
{
    QJsonObject items;
    for (auto pane = document.axes.begin(); pane != document.axes.end(); ++pane) {
        QList<GlazingBarAxisRecord> sorted = *pane;
        std::ranges::sort(sorted, compareGlazingBarAxes);
        QJsonObject panes = objectOf(items, pane.key().itemId);
        panes.insert(pane.key().paneKey, listToJson(sorted));
        items.insert(pane.key().itemId, panes);
    }
    return {{u"individualModeRequired"_s, document.individualEditRequired}, {u"axes"_s, items}};
}

} // namespace

const GlazingBarPane* BarScene::pane(const PaneRef& ref) const
{
    const auto found = std::ranges::find(panes, ref, &GlazingBarPane::ref);
    return found == panes.end() ? nullptr : &*found;
}

BarScene barSceneOf(QString title, QList<GlazingBarEditorModule> modules, BarProfile bar, BarEdge usualEdge)
{
    BarScene scene{.title = std::move(title), .bar = std::move(bar), .usualEdge = usualEdge};
    double width = 1, height = 1;
    for (const GlazingBarEditorModule& module : modules) {
        width = std::max(width, module.cornerMm.x() + module.sizeMm.width());
        height = std::max(height, module.cornerMm.y() + module.sizeMm.height());
    }
    scene.sizeMm = {width, height};
    scene.coveredMm = QRectF({}, scene.sizeMm);
    for (const GlazingBarEditorModule& module : modules)
        scene.coveredMm |= withExtenders({module.cornerMm, module.sizeMm}, module.construction);
    for (const GlazingBarEditorModule& module : modules)
        scene.panes << glazingBarPanes(module, height);
    scene.modules = std::move(modules);
    return scene;
}

BarDocument firstBarDocument(const BarScene& scene, QList<GlazingBarMeasurement> measurements, bool isIndividual)
{
    BarDocument document{.individualEditRequired = isIndividual, .measurements = std::move(measurements)};
    int nextNumber = 0;
    for (const GlazingBarEditorModule& module : scene.modules)
        document.axes.insert(barAxesOf(module, scene.usualEdge, nextNumber));
    return document;
}

QJsonObject savedPartOf(const BarDocument& document)
{
    return {{u"axes"_s, axesJsonOf(document)}, {u"measurements"_s, pinnedMeasurementsToJson(document.measurements)}};
}

GlazingBarEditorResult editorResultOf(const BarScene& scene, const BarDocument& first, const BarDocument& edited)
{
    GlazingBarEditorResult result{.individualEditRequired = edited.individualEditRequired,
        .axesChanged = axesJsonOf(first) != axesJsonOf(edited),
        .measurementsChanged =
            pinnedMeasurementsToJson(first.measurements) != pinnedMeasurementsToJson(edited.measurements)};
    for (auto bars = edited.axes.begin(); bars != edited.axes.end(); ++bars) {
        QList<GlazingBarAxisRecord> sorted = *bars;
        std::ranges::sort(sorted, compareGlazingBarAxes);
        if (const GlazingBarPane* pane = scene.pane(bars.key()))
            for (GlazingBarAxisRecord& axis : sorted)
                axis.constructionOffsetMm =
                    roundTo001Mm(paneToConstructionOffset(*pane, axis.orientation, axis.referenceEdge, axis.offsetMm));
        result.axes.insert(bars.key(), sorted);
    }
    for (const GlazingBarMeasurement& measurement : edited.measurements)
        if (measurement.pinned)
            result.measurements.append(measurement);
    return result;
}
