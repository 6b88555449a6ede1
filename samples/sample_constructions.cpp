/*
 * Builds the sample windows and doors, a group of related ones in each helper, and finds one by
 * its name. They start from window() or officeDoor(), which return a construction with glass and
 * profiles; the helpers then change single fields of their own copy. Where a change touches the
 * outline or the additional profiles, initConstruction runs again over the result.
 * sampleConstructions joins the groups into one list, in which sampleConstruction looks up a name;
 * the rare ones are kept apart, and the lookup doesn't see them.
 */
#include "samples/sample_constructions.h"

#include "construction/edits/mirror.h"
#include "construction/hardware/patio.h"
#include "core/json.h"
#include "samples/sample_parts.h"

using namespace Qt::StringLiterals;

namespace {

using enum OpeningType;

QList<SampleConstruction> plainWindows()
{
    SectionNode withNet = sash(u"A"_s, turnTilt, u"left"_s);
    withNet.hasMosquitoNet = true;
    Construction withoutGlass = window(900, 1400, sash(u"A"_s, turnTilt));
    // window() puts double glazing into every construction, so having none takes two steps: the
    // snapshot goes, and glass is marked as not applicable.
    withoutGlass.glassSnapshot.reset();
    withoutGlass.glassApplicability = ConfigApplicability::notApplicable;
    Construction mahogany =
        window(1400, 1400, columns({0.35}, {sash(u"A"_s, turnTilt), sash(u"B"_s, turn, u"left"_s)}));
    mahogany.lamination = LaminationColor::mahogany;
    mahogany.laminationType = LaminationType::inside;
    Construction lastYears = window(700, 1400, sash(u"A"_s, turn));
    // This unit is 20 mm thick, while the profile has glazing beads for 24, 32 and 40 mm.
    lastYears.glassSnapshot = discontinuedGlazing();
    return {
        {u"fixed"_s, window(900, 1400, fixedPane(u"A"_s))},
        {u"turn"_s, lastYears},
        {u"tilt"_s, window(1100, 600, sash(u"A"_s, tilt))},
        {u"tilt-turn"_s, window(900, 1400, sash(u"A"_s, turnTilt))},
        {u"mosquito-net"_s, window(900, 1400, withNet)},
        {u"without-glass"_s, withoutGlass},
        {u"two-parts"_s, window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, turnTilt, u"left"_s)}))},
        {u"three-parts"_s,
            window(2050, 1450,
                columns({0.333, 0.667}, {sash(u"A"_s, turnTilt), fixedPane(u"B"_s), sash(u"C"_s, turn, u"left"_s)}))},
        {u"transom"_s,
            window(1300, 1800,
                rows({0.3},
                    {sash(u"A"_s, tilt), columns({0.5}, {fixedPane(u"B"_s), sash(u"C"_s, turnTilt, u"left"_s)})}))},
        {u"smallest"_s, window(300, 300, fixedPane(u"A"_s))},
        {u"smallest-sash"_s, window(400, 300, sash(u"A"_s, turnTilt))},
        {u"low-tilt"_s, window(2200, 450, sash(u"A"_s, tilt))},
        {u"mahogany"_s, mahogany},
    };
}

QList<SampleConstruction> shtulpWindows()
{
    // Both leaves of a shtulp pair are one node with one pane id, so the inner division of each
    // leaf has fields of its own. The left leaf is cut horizontally at 0.6, the right vertically
    // at 0.5; only the right one gets a dimension mode.
    SectionNode divided = shtulpPair(u"A"_s, u"right"_s, 0.4);
    divided.shtulpLeftInnerDirection = u"horizontal"_s;
    divided.shtulpLeftInnerRatios = {0.6};
    divided.shtulpRightInnerDirection = u"vertical"_s;
    divided.shtulpRightInnerRatios = {0.5};
    divided.shtulpRightInnerDimMode = u"sash"_s;
    return {
        {u"shtulp-left"_s, window(1300, 1400, shtulpPair(u"A"_s, u"left"_s))},
        {u"shtulp-right"_s, window(1300, 1400, shtulpPair(u"A"_s, u"right"_s))},
        {u"shtulp-divided"_s, window(1500, 2100, divided)},
    };
}

QList<SampleConstruction> dividedSashes()
{
    // An inner division can be given in three ways, each used below: one direction with its
    // ratios, separate lists for both directions, or a tree of cells.
    SectionNode row = sash(u"A"_s, turnTilt);
    row.innerSplitDirection = u"horizontal"_s;
    row.innerSplitRatios = {0.65};
    // One horizontal and two vertical cuts make 2 × 3 = 6 cells.
    SectionNode grid = sash(u"A"_s, turnTilt);
    grid.innerHorizontalSplitRatios = {0.5};
    grid.innerVerticalSplitRatios = {0.3, 0.7};
    SectionNode uneven = sash(u"A"_s, turn);
    // The tree allows cells that don't line up: a horizontal cut at 0.7, and a vertical one only
    // in the upper part. The cells are A-1 and A-2 above and A-3 below; the nodes that are split
    // have ids as well.
    uneven.innerLayout = InnerLayoutNode{.paneId = u"A-cells"_s,
        .splitDirection = SplitDirection::horizontal,
        .splitRatios = {0.7},
        .children = {{.paneId = u"A-upper"_s,
                         .splitDirection = SplitDirection::vertical,
                         .splitRatios = {0.5},
                         .children = {{.paneId = u"A-1"_s}, {.paneId = u"A-2"_s}}},
            {.paneId = u"A-3"_s}}};

    Construction balconyDoor = window(750, 2150, initSectionNode(row));
    // This key means the second cell of sash A, the one below the cut at 0.65. It holds the pane
    // id, so if the id changes, the key must change with it.
    balconyDoor.fillingOverrides = {{u"inner:A:2"_s, sandwichPanel()}};
    Construction mixedFillings =
        window(1800, 1400, columns({0.333, 0.667}, {fixedPane(u"A"_s), fixedPane(u"B"_s), fixedPane(u"C"_s)}));
    // Whole panes are keyed by their pane id alone. B has no entry and keeps the double glazing.
    mixedFillings.fillingOverrides = {{u"section:A"_s, sandwichPanel()}, {u"section:C"_s, sandwichPanel()}};
    return {
        {u"balcony-door"_s, balconyDoor},
        {u"mixed-fillings"_s, mixedFillings},
        {u"inner-grid"_s, window(1000, 1600, initSectionNode(grid))},
        {u"inner-uneven"_s, window(1000, 2000, initSectionNode(uneven))},
    };
}

// window() has finished a plain rectangle by the time the shape is set, so initConstruction has to
// run a second time to take the shape in.
Construction outlined(double width, double height, const OuterShape& shape, const SectionNode& root = fixedPane(u"A"_s))
{
    Construction construction = window(width, height, root);
    construction.outerShape = shape;
    return initConstruction(construction);
}

QList<SampleConstruction> outlines()
{
    const auto trapezoid = [](double left, double right) {
        return OuterShape{
            .kind = OuterShapeKind::trapezoid, .trapezoid = {{u"leftHeightMm"_s, left}, {u"rightHeightMm"_s, right}}};
    };
    // Arches with a subtype are written with schema version 2; those below that have a rise ratio
    // or no parameters keep the default version.
    const auto exactArch = [](const QJsonObject& parameters) {
        return OuterShape{.schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = parameters};
    };
    const SectionNode pair = columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)});
    const SectionNode sashes = columns({0.5}, {sash(u"A"_s, turnTilt), sash(u"B"_s, turn, u"left"_s)});
    SectionNode grid = sash(u"A"_s, turnTilt);
    grid.innerHorizontalSplitRatios = {0.5};
    grid.innerVerticalSplitRatios = {0.5};
    const SectionNode divided = initSectionNode(grid);
    // The arch with legs is 1000 wide, so its semicircle takes up the top 500 mm. The cut at 0.35
    // of 1800 lies 630 mm from the top, under the curve, and sash B below it has straight sides.
    return {
        {u"trapezoid"_s, outlined(1200, 1600, trapezoid(1600, 1100))},
        {u"trapezoid-divided"_s, outlined(1800, 1700, trapezoid(1000, 1700), pair)},
        {u"arch"_s, outlined(1200, 1500, {.kind = OuterShapeKind::arch, .arch = {{u"riseRatio"_s, 0.25}}})},
        {u"arch-with-legs"_s,
            outlined(1000, 1800, exactArch({{u"subtype"_s, u"semicircular_with_legs"_s}}),
                rows({0.35}, {fixedPane(u"A"_s), sash(u"B"_s, turnTilt)}))},
        {u"arch-segment"_s,
            outlined(1400, 700, exactArch({{u"subtype"_s, u"circular_segment"_s}, {u"riseMm"_s, 300}}))},
        {u"triangle"_s, outlined(1400, 1100, {.kind = OuterShapeKind::triangle, .triangle = {{u"apexXRatio"_s, 0.3}}})},
        {u"circle"_s, outlined(1000, 1000, circleOuterShape(1000))},
        {u"trapezoid-sashes"_s, outlined(1600, 1600, trapezoid(1600, 1200), sashes)},
        {u"trapezoid-steep"_s, outlined(1400, 1600, trapezoid(500, 1600), sash(u"A"_s, turnTilt, u"left"_s))},
        {u"trapezoid-shtulp"_s, outlined(1600, 1600, trapezoid(1200, 1600), shtulpPair(u"A"_s, u"left"_s, 0.4))},
        {u"arch-sashes"_s, outlined(1600, 1600, {.kind = OuterShapeKind::arch}, sashes)},
        {u"arch-shtulp"_s,
            outlined(
                1400, 1900, exactArch({{u"subtype"_s, u"semicircular_with_legs"_s}}), shtulpPair(u"A"_s, u"right"_s))},
        {u"triangle-tilt"_s,
            outlined(1600, 1200, {.kind = OuterShapeKind::triangle, .triangle = {{u"apexXRatio"_s, 0.5}}},
                sash(u"A"_s, tilt))},
        {u"triangle-turn"_s,
            outlined(1600, 1200, {.kind = OuterShapeKind::triangle, .triangle = {{u"apexXRatio"_s, 0.5}}},
                sash(u"A"_s, turn))},
        {u"circle-tilt"_s, outlined(1000, 1000, circleOuterShape(1000), sash(u"A"_s, tilt))},
        {u"circle-turn"_s, outlined(1000, 1000, circleOuterShape(1000), sash(u"A"_s, turn))},
        {u"trapezoid-grid"_s, outlined(1300, 1500, trapezoid(700, 1500), divided)},
        {u"arch-grid"_s,
            outlined(1300, 1500, {.kind = OuterShapeKind::arch, .arch = {{u"riseRatio"_s, 0.3}}}, divided)},
        {u"circle-grid"_s, outlined(1200, 1200, circleOuterShape(1200), divided)},
    };
}

Construction withExtenders(const QList<AdditionalProfileItem>& items, const CornerJoints& joints)
{
    Construction construction = window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, turnTilt)}));
    construction.additionalProfiles = {.items = items, .cornerJoints = joints};
    return initConstruction(construction);
}

QList<SampleConstruction> extendersAndFinishes()
{
    using enum AdditionalProfileSide;
    using Joint = AdditionalProfileCornerJointPolicy;

    // The sequence tells apart extenders on the same side: 30 mm and 60 mm at the bottom, 90 mm in
    // all.
    QList<AdditionalProfileItem> stacked{extender(bottom, 0, 30), extender(bottom, 1, 60), extender(left, 0, 100)};
    for (AdditionalProfileItem& item : stacked)
        item.finishMode = AdditionalProfileFinishMode::matchingFrame;
    Construction laminated = withExtenders(stacked, {});
    laminated.lamination = LaminationColor::goldenOak;
    laminated.laminationType = LaminationType::both;
    // Says the same as the lamination fields above, golden oak on both sides, so the two have to
    // be changed together.
    laminated.profileFinish = ProfileFinish{.code = u"film_golden_oak"_s,
        .label = u"Золотой дуб"_s,
        .finishType = ProfileFinishType::filmLamination,
        .applicationSource = ProfileFinishApplicationSource::productionLamination,
        .side = LaminationType::both,
        .colorCode = u"golden_oak"_s,
        .colorLabel = u"Золотой дуб"_s,
        .priceBasis = u"colored_profile"_s};
    return {
        {u"extenders"_s,
            withExtenders(
                {extender(top, 0, 60), extender(right, 0, 40), extender(bottom, 0, 30), extender(left, 0, 40)},
                {Joint::horizontalExtends, Joint::verticalExtends, Joint::none, Joint::horizontalExtends})},
        {u"golden-oak"_s, laminated},
    };
}

QList<SampleConstruction> glazingBars()
{
    Construction construction = window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, turnTilt)}));
    // Pane sizes and offsets are written out, not worked out from the window, so a change of its
    // size or columns has to be carried over by hand. The vertical bar stands at half the width
    // (542.5 / 2 = 271.25), the two horizontal ones at thirds of the height in whole mm (1270 / 3
    // ≈ 423). The panes are keyed as in fillingOverrides.
    construction.decorativeBars = {
        {u"variant"_s,
            QJsonObject{{u"id"_s, u"bar-1"_s}, {u"kind"_s, u"between_glass"_s}, {u"article"_s, u"G-18"_s},
                {u"name"_s, u"Шпрос 18 мм"_s}, {u"color"_s, u"Белый"_s}, {u"widthMm"_s, 18}}},
        {u"panes"_s,
            QJsonObject{{u"section:A"_s, barsOfPane(542.5, 1270, {271.25}, {423, 847})},
                {u"section:B"_s, barsOfPane(458.5, 1186, {229.25}, {395, 791})}}},
    };
    return {{u"glazing-bars"_s, construction}};
}

QList<SampleConstruction> largeConstructions()
{
    Construction patio = window(2400, 2100, columns({0.45}, {sash(u"A"_s, turnTilt), fixedPane(u"B"_s)}));
    // Runs on the finished construction, because the target pane and geometry key are copied from
    // what is detected there. With no candidate the sample is still listed, but without a hardware
    // selection.
    if (const auto candidate = detectPatioCandidate(patio))
        patio.hardwareSelection = HardwareSelection{.overlaySelections = {{.systemCode = u"patio-generic-v1"_s,
                                                        .targetPaneId = candidate->targetPaneId,
                                                        .geometryKey = candidate->geometryKey}}};

    std::vector<SectionNode> storeys;
    // Each storey has five panes with a sash only in third place. The ids run from A1 to C5: 15
    // panes, 3 of them sashes.
    for (const QChar storey : u"ABC"_s) {
        std::vector<SectionNode> panes;
        for (const QChar place : u"12345"_s)
            panes.push_back(
                place == u'3' ? sash(QString(storey) + place, turnTilt) : fixedPane(QString(storey) + place));
        storeys.push_back(columns({0.2, 0.4, 0.6, 0.8}, std::move(panes)));
    }
    const SectionNode upper = columns({0.333, 0.667}, {sash(u"A"_s, tilt), sash(u"B"_s, turn), sash(u"C"_s, turnTilt)});
    const SectionNode lower =
        columns({0.333, 0.667}, {sash(u"D"_s, turnTilt), sash(u"E"_s, turn, u"left"_s), sash(u"F"_s, turnTilt)});
    return {
        {u"six-sashes"_s, window(3000, 2600, rows({0.4}, {upper, lower}))},
        {u"patio-slider"_s, patio},
        {u"facade"_s, window(6000, 4500, rows({0.333, 0.667}, std::move(storeys)))},
    };
}

QList<SampleConstruction> doors()
{
    Construction onThreshold = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    onThreshold.doorThreshold = DoorThreshold::aluminum();
    Construction withTransom = officeDoor(1000, 2600, rows({0.2}, {fixedPane(u"A"_s), doorLeaf(u"B"_s)}));
    withTransom.doorThreshold = DoorThreshold::aluminum();
    Construction entrance = officeDoor(
        2400, 2700, rows({0.25}, {fixedPane(u"A"_s), columns({0.45}, {doorLeaf(u"B"_s), fixedPane(u"C"_s)})}), true);
    // In the list that officeDoor() makes, entry 0 is the handle and entry 1 the hinge. This line
    // and the two below that replace a handle rely on that order.
    entrance.doorHardwareComponents[1].hingePlacement = {DoorHingePlacementPattern::upperPair, 350};
    Construction lever = officeDoor(900, 2100, doorLeaf(u"A"_s, u"left"_s));
    lever.doorHardwareComponents[0] = doorComponent(u"handle"_s, u"lever_handle_set"_s, u"Нажимной гарнитур"_s);
    // Added at the end, so the entries reached by number stay where they are. doorComponent()
    // takes the id from the kind, so these two share an id and differ by name.
    lever.doorHardwareComponents += {doorComponent(u"custom"_s, u"custom"_s, u"Отбойная пластина"_s),
        doorComponent(u"custom"_s, u"custom"_s, u"Дверной глазок"_s)};
    // The left leaf has its handle on the right and the right leaf on the left, so the handles
    // meet in the middle.
    Construction pair = officeDoor(1800, 2200, columns({0.5}, {doorLeaf(u"A"_s), doorLeaf(u"B"_s, u"left"_s)}));
    pair.doorHardwareComponents[0] = doorComponent(u"handle"_s, u"stainless_tube_handle"_s, u"Ручка-труба"_s);
    pair.lamination = LaminationColor::anthracite;
    pair.laminationType = LaminationType::both;
    return {{u"office-door"_s, onThreshold}, {u"door-transom"_s, withTransom}, {u"entrance"_s, entrance},
        {u"door-lever"_s, lever}, {u"double-door"_s, pair}};
}

} // namespace

QList<SampleConstruction> sampleConstructions()
{
    return plainWindows() + shtulpWindows() + dividedSashes() + outlines() + extendersAndFinishes() + glazingBars()
        + largeConstructions() + doors();
}

QList<SampleConstruction> rareConstructions()
{
    SectionNode panelled = doorLeaf(u"A"_s); // glass above, a panel below
    panelled.innerSplitDirection = u"horizontal"_s;
    panelled.innerSplitRatios = {0.6};
    panelled = initSectionNode(panelled);
    Construction panelledDoor = officeDoor(1000, 2100, panelled, true);
    panelledDoor.fillingOverrides.insert(u"inner:A:2"_s, sandwichPanel());
    // Of the two windows that use this, steep-turn has its handle on the low side of 600 mm and
    // steep-tilt-turn on the high side of 2000 mm.
    const auto slanted = [](double leftMm, double rightMm, OpeningType type, const QString& handleSide) {
        return outlined(900, 2000, trapezoidOuterShape(2000, leftMm, rightMm), sash(u"A"_s, type, handleSide));
    };
    // The leaf has its handle on the right by default, which is the side 700 mm high here. The
    // shape is set after officeDoor(), so initConstruction runs again in the list below.
    Construction lowAtTheHandle = officeDoor(1000, 2100, doorLeaf(u"A"_s));
    lowAtTheHandle.outerShape = trapezoidOuterShape(2100, 2100, 700);
    Construction slantedOutward = officeDoor(1000, 2100, panelled, true);
    slantedOutward.outerShape = trapezoidOuterShape(2100, 1500, 2100);
    return {
        {u"panelled-door"_s, panelledDoor},
        {u"slanted-door"_s, initConstruction(lowAtTheHandle)},
        {u"slanted-door-outward"_s, initConstruction(slantedOutward)},
        {u"steep-turn"_s, slanted(600, 2000, turn, u"left"_s)},
        {u"steep-tilt-turn"_s, slanted(2000, 600, turnTilt, u"left"_s)},
        {u"low-transom"_s,
            window(1100, 2100,
                rows({0.16}, {sash(u"A"_s, tilt), columns({0.5}, {fixedPane(u"B"_s), fixedPane(u"C"_s)})}))},
    };
}

// Builds the whole list on each call and returns a copy of the match, so a caller that needs many
// samples does less work by taking the list once.
Construction sampleConstruction(QStringView name)
{
    for (const SampleConstruction& sample : sampleConstructions())
        if (sample.name == name)
            return sample.construction;
    throw FormatError(u"Нет образца «%1»"_s.arg(name));
}
