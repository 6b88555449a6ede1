#include "construction/assembly.h"

#include "construction/position_body.h"
#include "construction/position_draft.h"
#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <QHash>
#include <QRectF>
#include <QSet>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<AssemblyPortPolicy> portPolicies[] = {
    {AssemblyPortPolicy::frameEdge, "frame_edge"_L1},
    {AssemblyPortPolicy::mountingEdge, "mounting_edge"_L1},
};
static_assert(isComplete(portPolicies));

AssemblyPortPolicy parsePortPolicy(const QJsonValue& value)
{
    return memberOf(portPolicies, textOf(value)).value_or(AssemblyPortPolicy::mountingEdge);
}

// One that this client doesn't know stays as it is stored until somebody chooses another one.
QJsonValue policyCode(AssemblyPortPolicy policy, const QJsonValue& stored)
{
    return !textOf(stored).isEmpty() && parsePortPolicy(stored) == policy ? stored : codeOf(portPolicies, policy);
}

std::optional<int> roundedMm(const QJsonValue& value)
{
    const std::optional<double> number = parseNumeric(value);
    return number ? std::optional(wholeNumber(std::round(*number))) : std::nullopt;
}

// Indices join modules with connectors: a wrong one must not be guessed.
std::optional<int> strictIndex(const QJsonObject& json, QLatin1StringView key)
{
    const std::optional<double> number = strictNumber(json.value(key));
    if (number && *number != wholeNumber(*number))
        throw FormatError(u"Номер «%1» в сборной позиции записан неверно"_s.arg(key));
    return number ? std::optional(wholeNumber(*number)) : std::nullopt;
}

QString firstText(const QString& preferred, const QString& other)
{
    return preferred.isEmpty() ? other : preferred;
}

// Moves the module that hangs on a connector, and tells whether it moved.
bool place(const AssemblyModule& from, AssemblyModule& to, AssemblyConnection& connection)
{
    const double gap = connection.jointGapMm.value_or(0);
    double x = from.x;
    double y = from.y;
    if (connection.side == "top"_L1)
        y -= to.height + gap;
    else if (connection.side == "left"_L1)
        x -= to.width + gap;
    else
        x += from.width + gap;
    connection.lengthMm = wholeNumber(std::round(joinedLengthMm(from, to, connection.side)));
    const bool isMoved = to.x != x || to.y != y;
    to.x = x;
    to.y = y;
    return isMoved;
}

void normalizeModuleOrigin(QList<AssemblyModule>& modules)
{
    const double x = std::ranges::min_element(modules, {}, &AssemblyModule::x)->x;
    const double y = std::ranges::min_element(modules, {}, &AssemblyModule::y)->y;
    for (AssemblyModule& module : modules) {
        module.x -= x;
        module.y -= y;
    }
}

} // namespace

// Where all carry the number of the whole position, their places tell them apart.
static void forgetSharedNumbers(QList<AssemblyModule>& modules)
{
    QSet<int> numbers;
    for (const AssemblyModule& module : std::as_const(modules))
        numbers.insert(module.positionNumber.value_or(module.moduleIndex));
    if (numbers.size() == modules.size())
        return;
    for (AssemblyModule& module : modules)
        module.positionNumber.reset();
}

QString labelOf(AssemblyPortPolicy policy)
{
    return policy == AssemblyPortPolicy::frameEdge ? u"До края рамы"_s : u"До монтажного края"_s;
}

AssemblyModule AssemblyModule::fromJson(const QJsonObject& json, int place)
{
    const QJsonValue stored = json.value("item"_L1);
    if (!stored.isObject())
        throw FormatError(u"В сборной позиции есть модуль без изделия"_s);
    const QJsonObject item = stored.toObject();
    const Construction construction = draftOfPosition(item).construction();
    const QString status = textOf(objectOf(item, u"position_status"), u"status");
    const QString profileId = construction.profileSnapshot ? construction.profileSnapshot->id : QString();
    const QString glassId = construction.glassSnapshot ? construction.glassSnapshot->id : QString();
    const QString orderItemId = firstText(textOf(json, u"order_item_id"), textOf(item, u"id"));
    return {
        .id = firstText(textOf(json, u"id"), firstText(orderItemId, newAssemblyModuleId())),
        .orderItemId = orderItemId,
        .positionNumber = strictIndex(item, "position_number"_L1),
        .moduleIndex = strictIndex(json, "module_index"_L1).value_or(place),
        .x = numberOf(json, u"x_mm", 0),
        .y = numberOf(json, u"y_mm", 0),
        .width = numberOf(json, u"width_mm", construction.width),
        .height = numberOf(json, u"height_mm", construction.height),
        .construction = construction,
        .profileSystemId = firstText(profileId, textOf(item, u"profile_system_id")),
        .glassTypeId = firstText(glassId, textOf(item, u"glass_type_id")),
        .item = item,
        .isReady = textOf(item, u"completion_status") == "complete"_L1 || status == "ready"_L1,
        .status = firstText(status, u"draft"_s),
    };
}

QJsonObject AssemblyModule::toJson() const
{
    QJsonObject position = positionBody(item, construction);
    position["quantity"_L1] = 1; // the group carries the number of pieces
    position["statics_methodology"_L1] = staticsMethodology;
    for (const QLatin1StringView key : {"notes"_L1, "constructor_preview_data_url"_L1})
        if (item.contains(key))
            position[key] = item.value(key);
    QJsonObject json{
        {u"module_index"_s, moduleIndex},
        {u"x_mm"_s, wholeNumber(std::round(x))},
        {u"y_mm"_s, wholeNumber(std::round(y))},
        {u"width_mm"_s, wholeNumber(std::round(width))},
        {u"height_mm"_s, wholeNumber(std::round(height))},
        {u"item"_s, position},
    };
    if (!orderItemId.isEmpty())
        json["item_id"_L1] = orderItemId;
    return json;
}

AssemblyConnection AssemblyConnection::fromJson(const QJsonObject& json)
{
    const std::optional<int> gap = roundedMm(json.value("joint_gap_mm"_L1));
    return {
        .fromModuleIndex = strictIndex(json, "from_module_index"_L1).value_or(0),
        .toModuleIndex = strictIndex(json, "to_module_index"_L1).value_or(0),
        .side = firstText(textOf(json, u"side"), u"right"_s),
        .lengthMm = roundedMm(json.value("length_mm"_L1)).value_or(0),
        .profileSystemElementId = textOf(json, u"profile_system_element_id"),
        .jointGapMm = gap ? gap : roundedMm(json.value("connector_width_mm"_L1)),
        .connectorName = textOf(json, u"connector_name"),
        .finishMode = firstText(textOf(json, u"finish_mode"), u"white"_s),
        .startPolicy = parsePortPolicy(json.value("start_policy"_L1)),
        .endPolicy = parsePortPolicy(json.value("end_policy"_L1)),
        .item = json,
    };
}

QJsonObject AssemblyConnection::toJson() const
{
    QJsonObject json{
        {u"from_module_index"_s, fromModuleIndex},
        {u"to_module_index"_s, toModuleIndex},
        {u"side"_s, side},
        {u"finish_mode"_s, finishMode},
        {u"start_policy"_s, policyCode(startPolicy, item.value("start_policy"_L1))},
        {u"end_policy"_s, policyCode(endPolicy, item.value("end_policy"_L1))},
    };
    if (!profileSystemElementId.isEmpty())
        json["profile_system_element_id"_L1] = profileSystemElementId;
    return json;
}

void AssemblyConnection::forgetProfile()
{
    setAside.elementId.clear();
    if (!connectorName.isEmpty())
        setAside.name = std::exchange(connectorName, {});
    profileSystemElementId.clear();
    jointGapMm.reset();
}

AssemblyGroup AssemblyGroup::fromJson(const QJsonObject& json)
{
    AssemblyGroup group{
        .quantity = roundedMm(json.value("quantity"_L1)).value_or(1),
        .name = textOf(json, u"name"),
        .isLegacy = roundedMm(json.value("schema_version"_L1)).value_or(1) < 2,
    };
    for (const QJsonValue& module : listOf(json, u"modules"))
        group.modules.append(AssemblyModule::fromJson(module.toObject(), int(group.modules.size()) + 1));
    std::ranges::sort(group.modules, {}, &AssemblyModule::moduleIndex);
    forgetSharedNumbers(group.modules);
    group.connections = recordsOf<AssemblyConnection>(listOf(json, u"connections"));
    if (group.isLegacy)
        for (AssemblyConnection& connection : group.connections)
            connection.profileSystemElementId.clear();
    placeAssemblyModules(group.modules, group.connections);
    return group;
}

QJsonObject AssemblyGroup::toJson(bool isComplete, const QString& previewDataUrl) const
{
    QJsonArray moduleList;
    for (const AssemblyModule& module : modules)
        moduleList.append(module.toJson());
    QJsonArray connectionList;
    for (const AssemblyConnection& connection : connections)
        connectionList.append(connection.toJson());
    const AssemblySize size = assemblyOverallSize(modules);
    return {
        {u"schema_version"_s, 2},
        {u"save_mode"_s, isComplete ? u"complete"_s : u"draft"_s},
        {u"quantity"_s, quantity},
        {u"name"_s, firstText(name.trimmed(), usualAssemblyName)},
        {u"width_mm"_s, size.widthMm},
        {u"height_mm"_s, size.heightMm},
        {u"constructor_preview_data_url"_s, textOrNull(previewDataUrl)},
        {u"modules"_s, moduleList},
        {u"connections"_s, connectionList},
    };
}

QString newAssemblyModuleId()
{
    static std::atomic<uint> last = 0;
    return u"[#%1]"_s.arg(++last & 0xfffff, 5, 16, QChar(u'0'));
}

void placeAssemblyModules(QList<AssemblyModule>& modules, QList<AssemblyConnection>& connections)
{
    if (modules.isEmpty())
        return;
    QHash<int, AssemblyModule*> byIndex;
    for (AssemblyModule& module : modules)
        byIndex.insert(module.moduleIndex, &module);
    // A chain may be listed in any order: its last module is in place after as many rounds as there are modules.
    // Connectors in a circle never come to rest.
    bool isMoved = true;
    for (qsizetype round = 0; isMoved && round < modules.size(); ++round) {
        isMoved = false;
        for (AssemblyConnection& connection : connections) {
            const AssemblyModule* from = byIndex.value(connection.fromModuleIndex);
            AssemblyModule* to = byIndex.value(connection.toModuleIndex);
            if (from && to)
                isMoved |= place(*from, *to, connection);
        }
    }
    normalizeModuleOrigin(modules);
}

double joinedLengthMm(const AssemblyModule& from, const AssemblyModule& to, const QString& side)
{
    if (side == "top"_L1)
        return std::min(from.width, to.width);
    const bool isLeft = side == "left"_L1;
    const double top = std::max(sideTopMm(from.construction, isLeft), sideTopMm(to.construction, !isLeft));
    return std::max(std::min(from.height, to.height) - top, 0.0);
}

QStringList assemblyFaults(const QList<AssemblyModule>& modules, const QList<AssemblyConnection>& connections)
{
    constexpr double leastMm = 1;
    QStringList faults;
    const auto add = [&](const QString& fault, const AssemblyModule& one, const AssemblyModule& other) {
        faults.append(u"%1: Позиция %2 и Позиция %3"_s.arg(fault)
                          .arg(shownModuleNumber(modules, one))
                          .arg(shownModuleNumber(modules, other)));
    };
    const auto placeOf = [](const AssemblyModule& module) { // with its extenders
        const auto wide = [&module](AdditionalProfileSide side) {
            return additionalProfilesWidthOnSide(module.construction.additionalProfiles, side);
        };
        using enum AdditionalProfileSide;
        return QRectF(module.x, module.y, module.width, module.height)
            .adjusted(-wide(left), -wide(top), wide(right), wide(bottom));
    };
    for (auto one = modules.begin(); one != modules.end(); ++one)
        for (auto other = one + 1; other != modules.end(); ++other)
            if (const QRectF common = placeOf(*one) & placeOf(*other);
                common.width() >= leastMm && common.height() >= leastMm)
                add(u"накладываются друг на друга"_s, *one, *other);
    for (const AssemblyConnection& connection : connections) {
        const auto from = std::ranges::find(modules, connection.fromModuleIndex, &AssemblyModule::moduleIndex);
        const auto to = std::ranges::find(modules, connection.toModuleIndex, &AssemblyModule::moduleIndex);
        if (from != modules.end() && to != modules.end() && joinedLengthMm(*from, *to, connection.side) < leastMm)
            add(u"не осталось прямой стороны для соединителя"_s, *from, *to);
    }
    return faults;
}

int assemblyRootModuleIndex(const QList<AssemblyModule>& modules, const QList<AssemblyConnection>& connections)
{
    const auto root = std::ranges::find_if(modules, [&](const AssemblyModule& module) {
        return std::ranges::find(connections, module.moduleIndex, &AssemblyConnection::toModuleIndex)
            == connections.end();
    });
    return root == modules.end() ? modules.first().moduleIndex : root->moduleIndex;
}

AssemblySize assemblyOverallSize(const QList<AssemblyModule>& modules)
{
    if (modules.isEmpty())
        return {};
    const auto extent = [&](auto position, auto size, AdditionalProfileSide before, AdditionalProfileSide after) {
        double least = std::numeric_limits<double>::max();
        double most = std::numeric_limits<double>::lowest();
        for (const AssemblyModule& module : modules) {
            const AdditionalProfiles& extenders = module.construction.additionalProfiles;
            least = std::min(least, module.*position - additionalProfilesWidthOnSide(extenders, before));
            most = std::max(most, module.*position + module.*size + additionalProfilesWidthOnSide(extenders, after));
        }
        return wholeNumber(std::round(most - least));
    };
    return {
        extent(&AssemblyModule::x, &AssemblyModule::width, AdditionalProfileSide::left, AdditionalProfileSide::right),
        extent(&AssemblyModule::y, &AssemblyModule::height, AdditionalProfileSide::top, AdditionalProfileSide::bottom)};
}
