/*
 * Shows the menus and dialogs of the construction editor over a blank page, fed with sample
 * windows and demo catalog parts. The helper functions build that data afresh at each call, and
 * they are called inside the openers, so nothing is loaded while the exhibits register.
 */
#include "constructor/menus/corner_joint_dialog.h"
#include "constructor/menus/cut_adjustment_dialog.h"
#include "constructor/menus/extender_dialogs.h"
#include "constructor/menus/menu_entries.h"
#include "core/json.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tools/gallery/exhibit.h"

using namespace Qt::StringLiterals;

namespace {

QWidget* emptyCanvas()
{
    return new QWidget;
}

PositionFacts factsOf(QStringView sample)
{
    return {.draft = singlePositionDraft(sampleConstruction(sample))};
}

// Keeps only the catalog elements whose system_id is "system-70", in catalog order; an element
// without that id is left out.
ProfileElements demoElements()
{
    ProfileElements elements;
    const DemoCatalogs catalogs;
    for (const QJsonObject& element : catalogs.elements)
        if (textOf(element, u"system_id") == "system-70"_L1)
            elements.append(parseProfileCatalogElement(element));
    return elements;
}

// Puts two extenders on the left side, with 40 at index 0 and 60 at index 1. The side menu, picker
// and stack exhibits ask for the left side too, so they have these two to work with.
Construction extendedWindow()
{
    using enum AdditionalProfileSide;
    Construction window = sampleConstruction(u"mahogany");
    return withExtenders(window, left, {extender(left, 0, 40), extender(left, 1, 60)});
}

// The last argument depends on the height of the page: 800 gives 36, while 860 or more gives 48.
// The page therefore needs its final size before the opener runs.
const Exhibit areaMenu(u"menu-area"_s, emptyCanvas, [](QWidget& page) {
    PositionFacts facts = factsOf(u"turn");
    facts.production.elements = {demoElements(), u"1"_s};
    const AreaTarget area{.leafId = u"A"_s, .cellPath = u"0"_s};
    showMenuAt(page, QPoint(60, 20), areaMenuEntries(facts, area), page.height() < 860 ? 36 : 48);
});

// The node id is read from the sample's own root section, so the target still fits if the sample's
// ids change.
const Exhibit mullionMenu(u"menu-mullion"_s, emptyCanvas, [](QWidget& page) {
    const Construction window = sampleConstruction(u"three-parts");
    showMenuAt(page, QPoint(60, 20), sectionMullionMenuEntries(window, {.nodeId = window.rootSection.paneId}, 2));
});

const Exhibit sideMenu(u"menu-side"_s, emptyCanvas, [](QWidget& page) {
    const PositionFacts facts{.draft = singlePositionDraft(extendedWindow())};
    showMenuAt(page, QPoint(60, 20), sideFrameMenuEntries(facts, AdditionalProfileSide::left, true));
});

const Exhibit cutDialog(
    u"menu-cut-adjustment"_s, emptyCanvas, [](QWidget& page) { editMullionCutAdjustment(page, 0); });

const Exhibit picker(u"menu-extender-picker"_s, emptyCanvas,
    [](QWidget& page) { showExtenderPicker(page, demoElements(), extendedWindow(), AdditionalProfileSide::left); });

const Exhibit stack(u"menu-extender-stack"_s, emptyCanvas, [](QWidget& page) {
    showExtenderStackDialog(page, demoElements(), extendedWindow(), AdditionalProfileSide::left);
});

// The two corner exhibits differ in both corner and policy: this one passes horizontalExtends, the
// next one none.
const Exhibit cornerTop(u"menu-corner-top-left"_s, emptyCanvas, [](QWidget& page) {
    showCornerJointDialog(
        page, AdditionalProfileCorner::topLeft, AdditionalProfileCornerJointPolicy::horizontalExtends);
});

const Exhibit cornerBottom(u"menu-corner-bottom-right"_s, emptyCanvas, [](QWidget& page) {
    showCornerJointDialog(page, AdditionalProfileCorner::bottomRight, AdditionalProfileCornerJointPolicy::none);
});

} // namespace
