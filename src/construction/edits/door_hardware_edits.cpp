#include "construction/edits/door_hardware_edits.h"

#include "core/json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr auto hingeSlot = DoorHardwarePresentationSlot::hinge;

DoorHardwarePresentationSlot slotOf(const DoorHardwareComponent& component)
{
    return doorHardwareSlot(component.componentGroup, component.componentKind);
}

// Only of three hinges can two hang at the top.
void settlePlacement(DoorHardwareComponent& hinges)
{
    if (hinges.quantityPerDoor != 3)
        hinges.hingePlacement = {};
}

DoorHardwareComponent componentFromCatalog(const QJsonObject& entry)
{
    DoorHardwareComponent component = DoorHardwareComponent::fromJson(entry);
    component.componentId = textOf(firstOf(entry, {"id"_L1, "component_id"_L1}));
    if (slotOf(component) != hingeSlot)
        return component;
    const double quantity = component.quantityPerDoor;
    if (quantity != std::floor(quantity) || quantity < 2 || quantity > 4)
        component.quantityPerDoor = 3;
    settlePlacement(component);
    return component;
}

} // namespace

QString doorComponentKey(const DoorHardwareComponent& component)
{
    const QString id = component.componentId.trimmed();
    return !id.isEmpty() ? id
                         : QStringList{u"snapshot"_s, component.componentGroup, component.componentKind,
                             component.article, component.name}
                               .join(u':');
}

Construction toggleDoorComponent(Construction construction, const QJsonObject& entry, bool isPicked)
{
    DoorHardwareComponent picked = componentFromCatalog(entry);
    if (!isDoorConstruction(construction) || picked.componentId.isEmpty())
        return construction;
    const DoorHardwarePresentationSlot slot = slotOf(picked);
    const bool isOnlyOne = isPicked && slot != DoorHardwarePresentationSlot::custom;
    for (const DoorHardwareComponent& other : construction.doorHardwareComponents)
        if (slot == hingeSlot && slotOf(other) == hingeSlot) { // another model hangs as the last one did
            picked.quantityPerDoor = other.quantityPerDoor;
            picked.hingePlacement = other.hingePlacement;
        }
    construction.doorHardwareComponents.removeIf([&](const DoorHardwareComponent& other) {
        return isKnownDoorComponent(entry, other.componentId.trimmed()) || (isOnlyOne && slotOf(other) == slot);
    });
    if (isPicked)
        construction.doorHardwareComponents.append(picked);
    construction.hardwareSelection.reset(); // of the time when the door was a window
    construction.hardwareApplicability = ConfigApplicability::applicable;
    return construction;
}

Construction pickDoorComponent(Construction construction, const QJsonObject& entry)
{
    const bool isThere =
        std::ranges::any_of(construction.doorHardwareComponents, [&](const DoorHardwareComponent& component) {
            return isKnownDoorComponent(entry, component.componentId.trimmed());
        });
    const bool isCustom = slotOf(componentFromCatalog(entry)) == DoorHardwarePresentationSlot::custom;
    return toggleDoorComponent(std::move(construction), entry, !(isCustom && isThere));
}

Construction setDoorComponentQuantity(Construction construction, const QString& key, double quantity)
{
    if (!isDoorConstruction(construction))
        return construction;
    const double wanted = quantity > 0 ? quantity : 1;
    for (DoorHardwareComponent& component : construction.doorHardwareComponents) {
        if (doorComponentKey(component) != key)
            continue;
        const bool isHinge = slotOf(component) == hingeSlot;
        component.quantityPerDoor = isHinge ? std::clamp(std::round(wanted), 2.0, 4.0) : wanted;
        if (isHinge)
            settlePlacement(component);
    }
    return construction;
}

Construction setHingePlacement(Construction construction, const QString& key, const HingePlacement& placement)
{
    if (!isDoorConstruction(construction))
        return construction;
    for (DoorHardwareComponent& component : construction.doorHardwareComponents)
        if (doorComponentKey(component) == key && slotOf(component) == hingeSlot) {
            component.hingePlacement = placement;
            settlePlacement(component);
        }
    return construction;
}

Construction removeDoorComponent(Construction construction, const QString& key)
{
    if (isDoorConstruction(construction))
        construction.doorHardwareComponents.removeIf(
            [&](const DoorHardwareComponent& component) { return doorComponentKey(component) == key; });
    return construction;
}
