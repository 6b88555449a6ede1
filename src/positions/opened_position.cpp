#include "positions/opened_position.h"

#include "core/json.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// Broken, not missing: older positions have none.
static bool hasUnreadableConfiguration(const QJsonObject& item)
{
    const QJsonValue stored = item.value(u"configuration");
    if (!stored.isObject())
        return false;
    try {
        Construction::fromJson(stored.toObject());
        return false;
    } catch (const FormatError&) {
        return true;
    }
}

OpenedPosition openedItem(const QJsonObject& item)
{
    return {.draft = draftOfPosition(item),
        .number = wholeNumber(std::round(numberOf(item, u"position_number"))),
        .notes = textOf(item, u"notes"),
        .quantity = std::max(1, integerOf(item, u"quantity", 1)),
        .status = objectOf(item, u"position_status"),
        .isGuessed = hasUnreadableConfiguration(item)};
}

OpenedPosition openedGroup(const QJsonObject& json, std::optional<int> focusModuleIndex)
{
    const AssemblyGroup group = AssemblyGroup::fromJson(json);
    if (group.modules.isEmpty())
        throw FormatError(u"В сборной позиции нет изделий"_s);
    OpenedPosition opened{.draft = {.modules = group.modules, .connections = group.connections, .isAssembly = true},
        .assemblyGroupId = textOf(json, u"id"),
        .notes = group.name,
        .quantity = group.quantity,
        .isLegacyAssembly = group.isLegacy};
    const AssemblyModule* focused = focusModuleIndex ? opened.draft.module(*focusModuleIndex) : nullptr;
    opened.draft.activeModuleIndex = focused ? focused->moduleIndex : group.modules.first().moduleIndex;
    for (const QJsonObject& module : objectsOf(listOf(json, u"modules")))
        opened.isGuessed |= hasUnreadableConfiguration(objectOf(module, u"item"));
    return opened;
}
