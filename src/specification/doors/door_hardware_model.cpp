#include "specification/doors/door_hardware_model.h"

#include "construction/edits/door_hardware_edits.h"
#include "core/json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

DoorSlot doorHardwareCategoryOf(const QJsonObject& entry)
{
    return doorHardwareSlot(textOf(firstOf(entry, {"component_group"_L1, "componentGroup"_L1})),
        textOf(firstOf(entry, {"component_kind"_L1, "componentKind"_L1})));
}

bool isSupportedLockKind(const QString& kind)
{
    const QStringList kinds{
        u"roller_lock"_s, u"latch_lock"_s, u"multipoint_handle_drive"_s, u"multipoint_roller"_s, u"other_lock"_s};
    return kinds.contains(kind.trimmed().toLower());
}

bool isSupportedCylinderKind(const QString& kind)
{
    const QString code = kind.trimmed().toLower();
    return code == "cylinder_key_key"_L1 || code == "cylinder_key_thumbturn"_L1;
}

QString detailsOf(DoorSlot slot, const QList<DoorHardwareComponent>& chosen)
{
    const DoorHardwareComponent& first = chosen.first();
    QStringList parts{first.article.trimmed(), first.manufacturer};
    if (slot == DoorSlot::hinge || first.quantityPerDoor != 1)
        parts.append(formatMillimetres(first.quantityPerDoor) + u' ' + first.unit);
    if (chosen.size() > 1)
        parts.append(u"ещё %1"_s.arg(chosen.size() - 1));
    parts.removeAll(QString());
    return parts.join(u" • "_s);
}

QString invalidMessageOf(const DoorHardwareSlotSpec& spec, const QList<DoorHardwareComponent>& chosen)
{
    const bool isValid = !spec.isRequired || std::ranges::any_of(chosen, [&](const DoorHardwareComponent& component) {
        return slotAcceptsComponent(spec.slot, component);
    });
    if (isValid)
        return {};
    return spec.slot == DoorSlot::cylinder
        ? u"Не закрывает обязательный выбор: нужна вставка ключ-ключ или ключ-барашек."_s
        : u"Не закрывает обязательный выбор: выберите поддерживаемый тип замка."_s;
}

DoorSlotModel doorSlotModel(
    const DoorHardwareSlotSpec& spec, const QList<QJsonObject>& offered, const QList<DoorHardwareComponent>& chosen)
{
    DoorSlotModel model{.spec = spec, .offered = offered};
    if (chosen.isEmpty()) {
        model.status = offered.isEmpty() ? u"Нет в справочнике"_s : spec.placeholder;
        return model;
    }
    for (const DoorHardwareComponent& component : chosen) {
        model.chosenKeys.append(doorComponentKey(component));
        if (const QString id = component.componentId.trimmed(); !id.isEmpty())
            model.chosenIds.append(id);
    }
    model.status = chosen.first().name;
    model.details = detailsOf(spec.slot, chosen);
    model.invalidMessage = invalidMessageOf(spec, chosen);
    if (spec.slot == DoorSlot::hinge)
        model.hinges = chosen.first();
    return model;
}

} // namespace

const QList<DoorHardwareSlotSpec>& doorHardwareSlotSpecs()
{
    static const QList<DoorHardwareSlotSpec> specs{
        {DoorSlot::handle, u"Ручка"_s, u"ручка"_s, u"Не выбрано"_s, u"touch_app"_s, true},
        {DoorSlot::hinge, u"Петли"_s, u"петли"_s, u"Не выбрано"_s, u"meeting_room"_s, true},
        {DoorSlot::lock, u"Замок"_s, u"замок"_s, u"Не выбран"_s, u"lock"_s, true},
        {DoorSlot::cylinder, u"Вставка замка"_s, u"вставка замка"_s, u"Не выбран"_s, u"vpn_key"_s, true},
        {DoorSlot::closer, u"Доводчик"_s, u"доводчик"_s, u"Не выбран"_s, u"vertical_align_top"_s, false},
        {DoorSlot::custom, u"Прочее"_s, u"прочее"_s, u"Не выбрано"_s, u"add_box"_s, false},
    };
    return specs;
}

QString nameOf(DoorSlot slot)
{
    switch (slot) {
    case DoorSlot::handle:
        return u"handle"_s;
    case DoorSlot::hinge:
        return u"hinge"_s;
    case DoorSlot::lock:
        return u"lock"_s;
    case DoorSlot::cylinder:
        return u"cylinder"_s;
    case DoorSlot::closer:
        return u"closer"_s;
    case DoorSlot::custom:
        break;
    }
    return u"custom"_s;
}

DoorHardwareModel doorHardwareModel(const Construction& construction, const Loaded<QList<QJsonObject>>& catalog)
{
    const QList<DoorHardwareComponent>& components = construction.doorHardwareComponents;
    DoorHardwareModel model{.isLoading = catalog.isLoading(),
        .error = catalog.error(),
        .isCatalogEmpty = catalog.shown().isEmpty(),
        .hasChosen = !components.isEmpty()};
    const QList<DoorSlot> missing = missingRequiredDoorCategories(components);
    const QMap<DoorSlot, QList<DoorHardwareComponent>> chosen = doorComponentsByCategory(components);
    for (const DoorSlot slot : missing)
        model.missing.append(std::ranges::find(doorHardwareSlotSpecs(), slot, &DoorHardwareSlotSpec::slot)->noun);
    for (const DoorHardwareSlotSpec& spec : doorHardwareSlotSpecs()) {
        QList<QJsonObject> offered = catalog.shown();
        offered.removeIf([&](const QJsonObject& entry) { return doorHardwareCategoryOf(entry) != spec.slot; });
        if (spec.isRequired || !offered.isEmpty() || chosen.contains(spec.slot))
            model.cards.append(doorSlotModel(spec, offered, chosen.value(spec.slot)));
    }
    return model;
}

QMap<DoorSlot, QList<DoorHardwareComponent>> doorComponentsByCategory(const QList<DoorHardwareComponent>& chosen)
{
    QMap<DoorSlot, QList<DoorHardwareComponent>> byCategory;
    for (const DoorHardwareComponent& component : chosen)
        if (!component.name.trimmed().isEmpty() || !component.article.trimmed().isEmpty())
            byCategory[doorHardwareSlot(component.componentGroup, component.componentKind)].append(component);
    return byCategory;
}

QList<DoorSlot> missingRequiredDoorCategories(const QList<DoorHardwareComponent>& chosen)
{
    const QMap<DoorSlot, QList<DoorHardwareComponent>> byCategory = doorComponentsByCategory(chosen);
    QList<DoorSlot> missing{DoorSlot::handle, DoorSlot::lock, DoorSlot::hinge, DoorSlot::cylinder};
    missing.removeIf([&](DoorSlot slot) {
        return std::ranges::any_of(byCategory.value(slot),
            [&](const DoorHardwareComponent& component) { return slotAcceptsComponent(slot, component); });
    });
    return missing;
}

bool slotAcceptsComponent(DoorSlot slot, const DoorHardwareComponent& component)
{
    if (slot == DoorSlot::cylinder)
        return isSupportedCylinderKind(component.componentKind);
    return slot != DoorSlot::lock || isSupportedLockKind(component.componentKind);
}

QString formatDoorNumber(const QJsonValue& number)
{
    return formatMillimetres(parseNumeric(number).value_or(1));
}
