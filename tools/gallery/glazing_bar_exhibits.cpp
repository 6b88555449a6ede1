/*
 * Opens the glazing bar editor on chosen sample constructions, and its view settings dialog on
 * default values. Each entry makes an empty page and, once that can be seen, picks a target from a
 * sample order by a condition and shows the editor over it.
 */
#include "demo/orders/order_products.h"
#include "glazing_bars/editor/bar_editor.h"
#include "glazing_bars/editor/view_settings_dialog.h"
#include "tests/support/sample_bars.h"
#include "tools/gallery/exhibit.h"

#include <QSettings>

using namespace Qt::StringLiterals;

namespace {

template <typename IsWanted> void openEditor(QWidget& page, SampleOrder order, IsWanted isWanted)
{
    // Static, so the settings outlive this call and the editor may go on using the reference. The
    // null device keeps nothing between runs.
    static QSettings preferences(u"/dev/null"_s, QSettings::IniFormat);
    const SampleBars facade(order);
    // The condition must match at least one target, because the search result is dereferenced
    // directly.
    const EditorOpening opening = facade.opening(*std::ranges::find_if(facade.order.targets, isWanted));
    showGlazingBarPositionEditor(page, opening.scene, opening.document, {}, preferences);
}

void openEditorOf(QWidget& page, const QString& sample)
{
    const QList<DemoProduct>& products = demoProducts();
    // Positions count from one, hence the added 1: a product at index 2 is looked for as position
    // number 3. The name has to be one of the demo products.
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
const Exhibit extendedBars(
    u"bar-editor-extenders"_s, pageUnderBars, [](QWidget& page) { openEditorOf(page, u"extenders"_s); });
const Exhibit slantedBars(
    u"bar-editor-slanted"_s, pageUnderBars, [](QWidget& page) { openEditorOf(page, u"trapezoid-grid"_s); });
const Exhibit barView(
    u"bar-view-settings"_s, pageUnderBars, [](QWidget& page) { openDialog(page, new BarViewDialog({})); });

} // namespace
