#include "core/json.h"
#include "demo/orders/glazing_bars.h"
#include "demo/orders/order_products.h"
#include "glazing_bars/editor/position_editor.h"
#include "glazing_bars/editor/view_settings_dialog.h"
#include "glazing_bars/plan_changes.h"
#include "tools/gallery/exhibit.h"

#include <QSettings>

using namespace Qt::StringLiterals;

namespace {

// A sample order, with bars wherever they can be laid.
struct SampleFacade {
    explicit SampleFacade(SampleOrder which)
    {
        DemoOrder& sample = *orders.find(sampleOrderId(which));
        QJsonArray ids, items, groups;
        for (const QJsonObject& item : std::as_const(sample.items))
            ids.append(item["id"_L1]);
        const DemoCatalogs catalogs;
        storeGlazingBars(catalogs, sample,
            {{u"item_ids"_s, ids}, {u"decorative_bar_id"_s, catalogs.glazingBars[0]["id"_L1]}, {u"vertical_count"_s, 2},
                {u"horizontal_count"_s, 2}, {u"reference_mode"_s, u"bottom"_s}, {u"layout_mode"_s, u"continuous"_s}});
        for (const QJsonObject& item : std::as_const(sample.items))
            items.append(item);
        for (const QJsonObject& group : std::as_const(sample.groups))
            groups.append(group);
        order = OrderBars::fromOrder({{u"id"_s, sample.id}, {u"items"_s, items}, {u"assembly_groups"_s, groups}});
        for (const QJsonObject& bar : objectsOf(catalogs.glazingBars))
            catalog << BarProfile::fromJson(bar);
    }

    EditorOpening opening(const GlazingBarLayoutTarget& target) const
    {
        QHash<QString, QJsonObject> drawn;
        for (auto item = order.items.begin(); item != order.items.end(); ++item)
            drawn.insert(item.key(), item->storedLayout);
        EditorOpening opening =
            *editorOpeningFor(order, firstLayoutPlan(order, catalog), catalog, drawn, {}, {}, target);
        opening.scene.guideHeightMm = opening.scene.sizeMm.height();
        for (const GlazingBarLayoutTarget& other : order.targets)
            if (other.key != target.key)
                opening.scene.referenceFrames.append(
                    {.targetKey = other.key, .label = other.label, .barHeightsMm = {420, 910}});
        return opening;
    }

    DemoOrders orders;
    OrderBars order;
    QList<BarProfile> catalog;
};

template <typename IsWanted> void openEditor(QWidget& page, SampleOrder order, IsWanted isWanted)
{
    static QSettings preferences(u"/dev/null"_s, QSettings::IniFormat);
    const SampleFacade facade(order);
    const EditorOpening opening = facade.opening(*std::ranges::find_if(facade.order.targets, isWanted));
    showGlazingBarPositionEditor(page, opening.scene, opening.document, {}, preferences);
}

void openEditorOf(QWidget& page, const QString& sample)
{
    const QList<DemoProduct>& products = demoProducts();
    const auto number = std::ranges::find(products, sample, &DemoProduct::sample) - products.begin() + 1;
    openEditor(page, SampleOrder::everyConstruction, [=](const GlazingBarLayoutTarget& target) {
        return integerOf(target.modules.first().item, u"position_number") == number;
    });
}

QWidget* pageUnderBars()
{
    return new QWidget;
}

const Exhibit assembledBars(u"bar-editor-assembly"_s, pageUnderBars,
    [](QWidget& page) { openEditor(page, SampleOrder::glazingBars, &GlazingBarLayoutTarget::isAssembly); });
const Exhibit singleBars(
    u"bar-editor-single"_s, pageUnderBars, [](QWidget& page) { openEditorOf(page, u"two-parts"_s); });
const Exhibit doorBars(
    u"bar-editor-door"_s, pageUnderBars, [](QWidget& page) { openEditorOf(page, u"office-door"_s); });
const Exhibit slantedBars(
    u"bar-editor-slanted"_s, pageUnderBars, [](QWidget& page) { openEditorOf(page, u"trapezoid-grid"_s); });
const Exhibit barView(
    u"bar-view-settings"_s, pageUnderBars, [](QWidget& page) { openDialog(page, new BarViewDialog({})); });

} // namespace
