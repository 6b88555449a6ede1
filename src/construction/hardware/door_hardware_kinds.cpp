/*
 * Maps the handle and lock slots to the few kinds a user can choose from, each with the component
 * kind codes of the catalog that it covers.
 */
#include "construction/hardware/door_hardware_kinds.h"

using namespace Qt::StringLiterals;

QList<DoorHardwareKindOption> doorHardwareKindsFor(DoorHardwarePresentationSlot slot)
{
    switch (slot) {
    case DoorHardwarePresentationSlot::handle:
        // The codes must match those in doorComponentKinds(). Each handle code there appears under
        // one option; decorative and other handles fall under the office handle.
        return {
            {DoorHardwareKind::handleLever, u"Нажимной гарнитур"_s, u"Классическая ручка с нажимом и накладками."_s,
                {u"lever_handle_set"_s}},
            {DoorHardwareKind::handleOffice, u"Офисная ручка"_s, u"Скоба или поручень для проходной двери."_s,
                {u"office_pull_handle"_s, u"decorative_handle"_s, u"other_handle"_s}},
            {DoorHardwareKind::handleTube, u"Ручка-труба"_s, u"Вертикальная трубчатая ручка на стойках."_s,
                {u"stainless_tube_handle"_s}},
        };
    case DoorHardwarePresentationSlot::lock:
        // Multipoint locks are sorted by how they hold the door, with a latch or with a roller.
        return {
            {DoorHardwareKind::lockLatch, u"С фалевой защёлкой"_s, u"Язычок работает от нажимной ручки."_s,
                {u"latch_lock"_s, u"multipoint_handle_drive"_s}},
            {DoorHardwareKind::lockRoller, u"С роликом"_s, u"Ролик фиксирует дверь без нажима ручки."_s,
                {u"roller_lock"_s, u"multipoint_roller"_s}},
            {DoorHardwareKind::lockOther, u"Другой замок"_s, u"Специальное исполнение из дверного каталога."_s,
                {u"other_lock"_s}},
        };
    // Cylinders end up here too: their group is "lock", but they have a slot of their own.
    default:
        return {};
    }
}
