/*
 * Holds the fixed tables of door component kinds and groups and looks entries up by code. Each
 * table is built on the first call and then lives until the program ends, so the pointers that the
 * lookups return stay valid and may be kept.
 */
#include "construction/hardware/door_component_kinds.h"

using namespace Qt::StringLiterals;

const QList<DoorComponentKind>& doorComponentKinds()
{
    static const QString handle = u"handle"_s, lock = u"lock"_s, hinge = u"hinge"_s, closer = u"closer"_s;
    // The texts of a row follow the fields of the struct: summary, picker, catalog. The order of
    // the rows is the order in which the kinds are offered and differs from the sort weights:
    // "other_lock" with 39 comes after the cylinders, which weigh up to 49. Cylinders have no
    // group of their own here but belong to "lock". A new row needs a code that is not in use yet,
    // since a lookup stops at the first match.
    static const QList<DoorComponentKind> kinds{
        {u"lever_handle_set"_s, handle, 10, u"Нажимной гарнитур"_s, u"Нажимной гарнитур"_s, u"Нажимной гарнитур"_s},
        {u"office_pull_handle"_s, handle, 11, u"Офисная скоба"_s, u"Офисная скоба"_s, u"Офисная скоба"_s},
        {u"stainless_tube_handle"_s, handle, 12, u"Ручка-труба"_s, u"Ручка-труба"_s, u"Ручка-труба нержавеющая"_s},
        {u"decorative_handle"_s, handle, 13, u"Декоративная ручка"_s, u"Декоративная ручка"_s, u"Декоративная ручка"_s},
        {u"other_handle"_s, handle, 19, u"Ручка"_s, u"Другая ручка"_s, u"Другая ручка"_s},
        {u"roller_lock"_s, lock, 30, u"Роликовый замок"_s, u"Роликовый замок"_s, u"Роликовый замок"_s},
        {u"latch_lock"_s, lock, 31, u"Замок с фалевой защёлкой"_s, u"Фалевая защёлка"_s, u"Замок с фалевой защёлкой"_s},
        {u"multipoint_handle_drive"_s, lock, 32, u"Многозапорный замок"_s, u"Многозапорный от ручки"_s,
            u"Многозапорный, привод от ручки"_s},
        {u"multipoint_roller"_s, lock, 33, u"Многозапорный роликовый замок"_s, u"Многозапорный роликовый"_s,
            u"Многозапорный роликовый"_s},
        {u"cylinder_key_key"_s, lock, 40, u"Цилиндровая вставка ключ-ключ"_s, u"Вставка ключ-ключ"_s,
            u"Вставка ключ-ключ"_s},
        {u"cylinder_key_thumbturn"_s, lock, 41, u"Цилиндровая вставка ключ-барашек"_s, u"Вставка ключ-барашек"_s,
            u"Вставка ключ-барашек"_s},
        {u"other_cylinder"_s, lock, 49, u"Цилиндровая вставка"_s, u"Другая вставка"_s, u"Другая вставка"_s},
        {u"other_lock"_s, lock, 39, u"Дверной замок"_s, u"Другой замок"_s, u"Другой замок"_s},
        {u"surface_hinge"_s, hinge, 20, u"Петля"_s, u"Накладная петля"_s, u"Накладная петля"_s},
        {u"other_hinge"_s, hinge, 29, u"Петля"_s, u"Другая петля"_s, u"Другая петля"_s},
        {u"door_closer"_s, closer, 50, u"Доводчик"_s, u"Доводчик"_s, u"Доводчик"_s},
        {u"other_closer"_s, closer, 59, u"Доводчик"_s, u"Другой доводчик"_s, u"Другой доводчик"_s},
        {u"custom"_s, u"custom"_s, 90, u"Комплектующая"_s, u"Произвольная строка"_s, u"Произвольная комплектующая"_s},
    };
    return kinds;
}

const QList<DoorComponentGroup>& doorComponentGroups()
{
    // Each weight equals the lowest one among the kinds of the group, so a part of unknown kind
    // sorts level with the first known kind of its group: an unknown lock gets 30, like
    // "roller_lock". The weights put hinges before locks, although the rows list locks first.
    static const QList<DoorComponentGroup> groups{
        {u"handle"_s, 10, u"Ручка"_s, u"Ручки"_s, u"Ручки"_s},
        {u"lock"_s, 30, u"Дверной замок"_s, u"Замки"_s, u"Замки"_s},
        {u"hinge"_s, 20, u"Петля"_s, u"Петли"_s, u"Петли"_s},
        {u"closer"_s, 50, u"Доводчик"_s, u"Доводчики"_s, u"Доводчики"_s},
        {u"custom"_s, 90, u"Комплектующая"_s, u"Прочее"_s, u"Другие"_s},
    };
    return groups;
}

// The result points into `entries`, so the list must outlive it; a temporary list would leave the
// pointer dangling. The comparison is exact: case and surrounding spaces count, and a code without
// an entry, such as an empty one, gives null.
template <typename Entry> static const Entry* doorEntryWithCode(const QList<Entry>& entries, const QString& code)
{
    for (const Entry& entry : entries)
        if (entry.code == code)
            return &entry;
    return nullptr;
}

const DoorComponentKind* doorComponentKind(const QString& code)
{
    return doorEntryWithCode(doorComponentKinds(), code);
}

const DoorComponentGroup* doorComponentGroup(const QString& code)
{
    return doorEntryWithCode(doorComponentGroups(), code);
}
