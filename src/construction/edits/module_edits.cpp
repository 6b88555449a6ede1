#include "construction/edits/module_edits.h"

#include "construction/edits/mirror.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/settled_construction.h"
#include "core/numbers.h"
#include "core/text.h"

#include <QHash>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Side = AdditionalProfileSide;

Side oppositeSide(Side side)
{
    switch (side) {
    case Side::top:
        return Side::bottom;
    case Side::right:
        return Side::left;
    case Side::bottom:
        return Side::top;
    case Side::left:
        return Side::right;
    }
    return side;
}

Side frameSideOf(const AssemblyConnection& connection)
{
    return connection.side == "left"_L1 ? Side::left : connection.side == "top"_L1 ? Side::top : Side::right;
}

// Numbers the modules from 1 in their order; the connectors and the active index follow.
void reindexAssemblyModules(PositionDraft& draft)
{
    std::ranges::sort(draft.modules, {}, &AssemblyModule::moduleIndex);
    QHash<int, int> newIndex;
    for (AssemblyModule& module : draft.modules) {
        const int index = int(newIndex.size()) + 1;
        newIndex.insert(module.moduleIndex, index);
        module.moduleIndex = index;
    }
    for (AssemblyConnection& connection : draft.connections) {
        connection.fromModuleIndex = newIndex.value(connection.fromModuleIndex);
        connection.toModuleIndex = newIndex.value(connection.toModuleIndex);
    }
    draft.activeModuleIndex = newIndex.value(draft.activeModuleIndex, 1);
}

template <typename Change> PositionDraft withChangedConnection(PositionDraft draft, ConnectorKey key, Change change)
{
    if (const AssemblyConnection* found = findConnection(draft, key)) {
        const qsizetype place = found - draft.connections.constData();
        change(draft.connections[place]);
        placeAssemblyModules(draft.modules, draft.connections);
    }
    return draft;
}

} // namespace

QString connectorSide(Side frameSide)
{
    switch (frameSide) {
    case Side::top:
        return u"top"_s;
    case Side::right:
        return u"right"_s;
    case Side::left:
        return u"left"_s;
    case Side::bottom:
        break;
    }
    return {};
}

QString connectorFinishOf(const Construction& construction)
{
    return isColored(construction) ? u"matching_frame"_s : u"white"_s;
}

// Empty while some are white and others aren't.
static QString connectorFinishOf(const PositionDraft& draft)
{
    const QString finish = connectorFinishOf(draft.construction());
    const bool isCommon = std::ranges::all_of(draft.modules,
        [&finish](const AssemblyModule& module) { return connectorFinishOf(module.construction) == finish; });
    return isCommon ? finish : QString();
}

AssemblyConnection withColorOfFrames(
    AssemblyConnection connection, const PositionDraft& chosenIn, const PositionDraft& now)
{
    const QString finish = connectorFinishOf(now);
    if (finish.isEmpty() || finish == connectorFinishOf(chosenIn))
        return connection;
    const ConnectorSetAside setAside = connection.setAside;
    if (!connection.profileSystemElementId.isEmpty() && connection.finishMode != finish) {
        const ConnectorSetAside chosen{
            connection.connectorName, connection.profileSystemElementId, connection.jointGapMm};
        connection.forgetProfile();
        connection.setAside = chosen;
    } else if (!setAside.elementId.isEmpty() && connection.finishMode == finish) {
        connection.connectorName = setAside.name;
        connection.profileSystemElementId = setAside.elementId;
        connection.jointGapMm = setAside.jointGapMm;
        connection.setAside = {};
    }
    return connection;
}

QSet<Side> occupiedModuleSides(const PositionDraft& draft)
{
    QSet<Side> sides;
    const int active = draft.activeModule().moduleIndex;
    for (const AssemblyConnection& connection : draft.connections) {
        if (connection.fromModuleIndex == active)
            sides.insert(frameSideOf(connection));
        if (connection.toModuleIndex == active)
            sides.insert(oppositeSide(frameSideOf(connection)));
    }
    return sides;
}

QString whyNoModuleOnSide(const PositionDraft& draft, Side side)
{
    if (occupiedModuleSides(draft).contains(side))
        return u"Эта сторона уже занята межрамным соединителем."_s;
    if (!additionalProfilesOnSide(draft.construction().additionalProfiles, side).isEmpty())
        return u"Сначала удалите расширитель с выбранной стороны рамы."_s;
    if (!hasStraightSide(draft.construction(), side))
        return u"Соединитель ставится только на прямую сторону рамы. Выберите другую сторону."_s;
    return {};
}

bool suitsConnectors(const PositionDraft& draft, const OuterShape& outline)
{
    Construction reshaped = draft.construction();
    reshaped.outerShape = outline;
    return std::ranges::all_of(
        occupiedModuleSides(draft), [&reshaped](Side side) { return hasStraightSide(reshaped, side); });
}

Construction seedNewModuleConstruction(Side side, AssemblyModuleSeedMode mode, const Construction& source)
{
    Construction seed = mirrorConstruction(source);
    if (side == Side::top) { // both stand in one opening
        seed.additionalProfiles = source.additionalProfiles;
        seed.setAside.extenders = source.setAside.extenders;
    }
    replaceSideAdditionalProfiles(seed.additionalProfiles, oppositeSide(side), {});
    if (mode == AssemblyModuleSeedMode::fixed) {
        seed.rootSection = SectionNode();
        seed.fillingOverrides.clear();
        seed.hardwareSelection.reset();
        seed.hardwareSetAside = {};
        seed.doorHardwareComponents.clear();
        seed.decorativeBars = {}; // they were laid over panes that have gone
    }
    return seed;
}

PositionDraft addAssemblyModule(
    PositionDraft draft, Side side, const ConnectorProfileOption& connector, AssemblyModuleSeedMode mode)
{
    const QString place = connectorSide(side);
    if (place.isEmpty() || !whyNoModuleOnSide(draft, side).isEmpty() || !connector.isSelectable
        || !connector.jointGapMm)
        return draft;
    const AssemblyModule source = draft.activeModule();
    AssemblyModule added =
        singlePositionDraft(seedNewModuleConstruction(side, mode, source.construction)).modules.first();
    added.copiedFrom = source.copiedFrom.isEmpty() ? source.id : source.copiedFrom;
    added.moduleIndex = std::ranges::max_element(draft.modules, {}, &AssemblyModule::moduleIndex)->moduleIndex + 1;
    draft.modules.append(added);
    draft.connections.append({
        .fromModuleIndex = source.moduleIndex,
        .toModuleIndex = added.moduleIndex,
        .side = place,
        .profileSystemElementId = connector.id,
        .jointGapMm = connector.jointGapMm,
        .connectorName = connectorDisplayName(connector),
        .finishMode = connector.finishMode,
    });
    draft.isAssembly = true;
    draft.activeModuleIndex = added.moduleIndex;
    placeAssemblyModules(draft.modules, draft.connections);
    return draft;
}

QList<int> assemblyBranch(const PositionDraft& draft, int moduleIndex)
{
    if (!draft.module(moduleIndex) || moduleIndex == assemblyRootModuleIndex(draft.modules, draft.connections))
        return {};
    QList<int> branch{moduleIndex};
    for (qsizetype at = 0; at < branch.size(); ++at)
        for (const AssemblyConnection& connection : draft.connections)
            if (connection.fromModuleIndex == branch[at] && !branch.contains(connection.toModuleIndex))
                branch.append(connection.toModuleIndex);
    return branch;
}

QString branchRemovalText(const PositionDraft& draft, int moduleIndex)
{
    const AssemblyModule* module = draft.module(moduleIndex);
    const int number = module ? shownModuleNumber(draft.modules, *module) : moduleIndex;
    const qsizetype others = assemblyBranch(draft, moduleIndex).size() - 1;
    if (others < 1)
        return u"Будет удалена Позиция %1 и её соединитель"_s.arg(number);
    return u"Будет удалена Позиция %1 и ещё %2 %3 вместе с соединителями"_s.arg(number).arg(others).arg(
        pluralOf(others, u"связанное изделие", u"связанных изделия", u"связанных изделий"));
}

PositionDraft deleteAssemblyBranch(PositionDraft draft, int moduleIndex)
{
    const QList<int> branch = assemblyBranch(draft, moduleIndex);
    const auto incoming = std::ranges::find(draft.connections, moduleIndex, &AssemblyConnection::toModuleIndex);
    if (branch.isEmpty() || incoming == draft.connections.end() || branch.size() == draft.modules.size())
        return draft;
    draft.activeModuleIndex = incoming->fromModuleIndex;
    draft.connections.removeIf([&](const AssemblyConnection& connection) {
        return branch.contains(connection.fromModuleIndex) || branch.contains(connection.toModuleIndex);
    });
    draft.modules.removeIf([&](const AssemblyModule& module) { return branch.contains(module.moduleIndex); });
    reindexAssemblyModules(draft);
    placeAssemblyModules(draft.modules, draft.connections);
    draft.isAssembly = draft.modules.size() > 1;
    return draft;
}

const AssemblyConnection* findConnection(const PositionDraft& draft, ConnectorKey key)
{
    const auto found = std::ranges::find_if(draft.connections, [key](const AssemblyConnection& connection) {
        return connection.fromModuleIndex == key.fromModuleIndex && connection.toModuleIndex == key.toModuleIndex;
    });
    return found == draft.connections.end() ? nullptr : &*found;
}

PositionDraft changeConnector(PositionDraft draft, ConnectorKey key, const ConnectorProfileOption& connector)
{
    return withChangedConnection(std::move(draft), key, [&connector](AssemblyConnection& connection) {
        connection.profileSystemElementId = connector.id;
        connection.jointGapMm = connector.jointGapMm;
        connection.connectorName = connectorDisplayName(connector);
        connection.setAside = {};
        connection.finishMode = connector.finishMode;
    });
}

PositionDraft changeConnectorEnds(
    PositionDraft draft, ConnectorKey key, AssemblyPortPolicy start, AssemblyPortPolicy end)
{
    return withChangedConnection(std::move(draft), key, [start, end](AssemblyConnection& connection) {
        connection.startPolicy = start;
        connection.endPolicy = end;
    });
}

int calculatedConnectorLength(const PositionDraft& draft, const AssemblyConnection& connection)
{
    const AssemblyModule* from = draft.module(connection.fromModuleIndex);
    const AssemblyModule* to = draft.module(connection.toModuleIndex);
    if (!from || !to)
        return connection.lengthMm;
    const auto extenders = [](const AssemblyModule& module, Side side) {
        return additionalProfilesWidthOnSide(module.construction.additionalProfiles, side);
    };
    const auto widest = [&](Side side) { return std::max(extenders(*from, side), extenders(*to, side)); };
    const bool isAbove = connection.side == "top"_L1;
    double lengthMm = joinedLengthMm(*from, *to, connection.side);
    if (connection.startPolicy == AssemblyPortPolicy::mountingEdge)
        lengthMm += widest(isAbove ? Side::left : Side::top);
    if (connection.endPolicy == AssemblyPortPolicy::mountingEdge) {
        // Beside a taller module the connector ends with the shorter one, on its own extenders.
        const bool isStepped = !isAbove && std::abs(from->height - to->height) >= 0.5;
        lengthMm += isStepped ? extenders(from->height >= to->height ? *to : *from, Side::bottom)
                              : widest(isAbove ? Side::right : Side::bottom);
    }
    return wholeNumber(std::round(lengthMm));
}

static bool isBuiltLike(const AssemblyModule& module, const AssemblyModule& model)
{
    return module.profileSystemId == model.profileSystemId && hasSameFinish(module.construction, model.construction);
}

bool hasSingleSystemAndFinish(const PositionDraft& draft)
{
    return std::ranges::all_of(
        draft.modules, [&](const AssemblyModule& module) { return isBuiltLike(module, draft.activeModule()); });
}

PositionDraft withConnectorsOfColor(PositionDraft draft, const PositionDraft& before)
{
    const QList<AssemblyConnection> chosen = draft.connections;
    for (AssemblyConnection& connection : draft.connections)
        connection = withColorOfFrames(connection, before, draft);
    if (draft.connections != chosen)
        placeAssemblyModules(draft.modules, draft.connections);
    return draft;
}

// All have the frame of the model. What else was chosen for this one in that system is there again.
static std::optional<ProfileSnapshot> profilesLike(const Construction& model, const Construction& construction)
{
    const auto& common = model.profileSnapshot;
    const auto own = construction.setAside.profiles.constFind(profileSystemIdOf(model));
    if (!common || own == construction.setAside.profiles.constEnd())
        return common;
    ProfileSnapshot profiles = *own;
    profiles.frameElement = common->frameElement;
    profiles.frameArticle = common->frameArticle;
    profiles.frameWidthMm = common->frameWidthMm;
    profiles.frameReinforcementElement = common->frameReinforcementElement;
    return profiles;
}

Construction builtLike(const AssemblyModule& module, const AssemblyModule& model, const ProductionData& production)
{
    if (isBuiltLike(module, model))
        return module.construction;
    Construction construction = module.construction;
    if (module.profileSystemId != model.profileSystemId) {
        takeOtherSystem(construction, profilesLike(model.construction, construction));
        construction.additionalProfiles = {}; // of the other system
    }
    const FrameColor color = frameColorOf(model.construction);
    takeFrameColor(construction, color);
    // A door has sashes of its own. What else was chosen for the module stays, offered or not, where it fits.
    construction =
        renewedConstruction(std::move(construction), {.production = production, .opened = &module.construction});
    takeFrameColor(construction, color); // also one that only the model still has
    return construction;
}

PositionDraft withSystemOfActiveModule(PositionDraft draft, const ProductionData& production)
{
    const AssemblyModule model = draft.activeModule();
    for (const AssemblyModule& module : QList(draft.modules))
        draft = withConstruction(std::move(draft), module.moduleIndex, builtLike(module, model, production));
    std::ranges::for_each(draft.connections, &AssemblyConnection::forgetProfile);
    placeAssemblyModules(draft.modules, draft.connections);
    return draft;
}
