/*
 * Puts sample constructions together into assemblies of joined modules. Each sample lists its
 * constructions and the connections between them; assembly() numbers the constructions from 1 in
 * list order, passes each through a position record, and only then places the modules by their
 * connections. Connections refer to modules by those numbers, so reordering a list means
 * renumbering its joined() calls.
 */
#include "samples/sample_assemblies.h"

#include "construction/edits/size_edits.h"
#include "construction/position_record.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

using namespace Qt::StringLiterals;

namespace {

using enum OpeningType;

Construction pane(double width, double height)
{
    return window(width, height, fixedPane(u"A"_s));
}

Construction sashWindow(double width, double height, const QString& handleSide = u"right"_s)
{
    return window(width, height, sash(u"A"_s, turnTilt, handleSide));
}

// The second module stands on the given side of the first, both counted from 1. The gap also names
// the connector: 70 gives connector-70.
AssemblyConnection joined(int from, const QString& side, int to, int gapMm = 20)
{
    return {
        .fromModuleIndex = from,
        .toModuleIndex = to,
        .side = side,
        .profileSystemElementId = u"connector-%1"_s.arg(gapMm),
        .jointGapMm = gapMm,
        .connectorName = u"Соединитель %1 мм"_s.arg(gapMm),
    };
}

AssemblyGroup assembly(
    const QString& name, const QList<Construction>& constructions, const QList<AssemblyConnection>& connections)
{
    AssemblyGroup group{.name = name, .connections = connections};
    for (const Construction& construction : constructions) {
        const int index = int(group.modules.size()) + 1;
        // The module gets the construction as read back from this record, not the one passed in,
        // so its item and construction agree.
        const QJsonObject item = positionPayloadWithConstruction(
            {{u"position_number"_s, index}, {u"width_mm"_s, construction.width}, {u"height_mm"_s, construction.height}},
            construction);
        group.modules.append({
            .id = u"module-%1"_s.arg(index),
            .positionNumber = index,
            .moduleIndex = index,
            .width = construction.width,
            .height = construction.height,
            .construction = constructionFromPositionRecord(item), // with the usual hardware
            .item = item,
            .isReady = true,
            .status = u"ready"_s,
        });
    }
    // Runs after the loop because a connection may name any module of the list.
    placeAssemblyModules(group.modules, group.connections);
    return group;
}

// Extenders go on top, at the bottom and on the outer side only; the side towards the neighbour
// stays bare for the joint. initConstruction runs again because the profiles are added to a
// finished construction.
Construction extended(Construction construction, AdditionalProfileSide outerSide)
{
    using enum AdditionalProfileSide;
    construction.additionalProfiles.items = {extender(top, 0, 60), extender(bottom, 0, 30), extender(outerSide, 0, 40)};
    return initConstruction(construction);
}

} // namespace

QList<SampleAssembly> sampleAssemblies()
{
    const Construction pair =
        window(1300, 1400, columns({0.5}, {fixedPane(u"A"_s), sash(u"B"_s, turnTilt, u"left"_s)}));
    const Construction withTransom = window(1500, 1800,
        rows({0.3}, {fixedPane(u"A"_s), columns({0.5}, {sash(u"B"_s, turn), sash(u"C"_s, turnTilt, u"left"_s)})}));
    // In the shop front, panes 3 and 4 are 1500 and 700 wide like modules 1 and 2 below them, and
    // pane 5 is 1800 high like module 1. Neighbours may also differ in height: strip 3 is 1500
    // high between two of 1300.
    return {
        {u"balcony-block"_s,
            assembly(u"Балконный блок"_s, {pair, sampleConstruction(u"balcony-door")}, {joined(1, u"right"_s, 2)})},
        {u"window-with-fanlight"_s, assembly(u"Окно с фрамугой"_s, {pair, pane(1300, 500)}, {joined(1, u"top"_s, 2)})},
        {u"bay-window"_s,
            assembly(u"Эркер"_s, {withTransom, sashWindow(600, 1800, u"left"_s), sashWindow(600, 1800)},
                {joined(1, u"left"_s, 2, 70), joined(1, u"right"_s, 3, 70)})},
        {u"extended-pair"_s,
            assembly(u"С расширителями"_s,
                {extended(pair, AdditionalProfileSide::left),
                    extended(sashWindow(800, 1400), AdditionalProfileSide::right)},
                {joined(1, u"right"_s, 2, 60)})},
        {u"narrow-strips"_s,
            assembly(u"Лента"_s, {sashWindow(450, 1300), pane(350, 1300), pane(350, 1500), sashWindow(450, 1300)},
                {joined(1, u"right"_s, 2), joined(2, u"right"_s, 3), joined(3, u"right"_s, 4)})},
        {u"shop-front"_s,
            assembly(u"Витраж"_s,
                {withTransom, sashWindow(700, 2200), pane(1500, 500), pane(700, 500), pane(500, 1800)},
                {joined(1, u"right"_s, 2), joined(1, u"top"_s, 3), joined(2, u"top"_s, 4), joined(1, u"left"_s, 5)})},
    };
}

QList<SampleAssembly> rareAssemblies()
{
    Construction slim = sashWindow(1000, 1400); // its profiles have other widths than those of the window beside it
    // window() gives every construction a profile snapshot, so it can be reached here without a
    // check.
    slim.profileSnapshot->drawing.frameVisibleMm = 45;
    // In the gable below, the two edges that meet at the joint are both 1092 high: the right side
    // of one module and the left side of the other.
    const auto slanted = [](double leftMm, double rightMm) {
        Construction trapezoid = sashWindow(900, 1400);
        trapezoid.outerShape = trapezoidWithSideHeights({}, 1400, leftMm, rightMm);
        return trapezoid;
    };
    AssemblyGroup withoutConnector =
        assembly(u"Соединитель не выбран"_s, {pane(900, 1400), sashWindow(700, 1400)}, {joined(1, u"right"_s, 2)});
    // assembly() has already placed the modules by the connection as joined() made it, so after
    // this change they are placed once more.
    withoutConnector.connections.first().forgetProfile();
    placeAssemblyModules(withoutConnector.modules, withoutConnector.connections);
    return {
        {u"two-systems"_s, assembly(u"Две системы"_s, {sashWindow(1000, 1400), slim}, {joined(1, u"right"_s, 2)})},
        {u"without-connector"_s, withoutConnector},
        {u"tower"_s,
            assembly(u"Этажи"_s, {pane(1300, 600), sashWindow(1300, 700), pane(1300, 400), pane(1300, 500)},
                {joined(1, u"top"_s, 2), joined(2, u"top"_s, 3), joined(3, u"top"_s, 4)})},
        {u"gable"_s, assembly(u"Фронтон"_s, {slanted(1400, 1092), slanted(1092, 1400)}, {joined(1, u"right"_s, 2)})},
    };
}
