/*
 * Turns a status word from the server into the text, icon and colour role of a chip.
 */
#include "administration/people/access_status.h"

using namespace Qt::StringLiterals;

StatusChipOptions accessStatusOf(const QString& status)
{
    constexpr auto good = &UiColors::main, waiting = &UiColors::attention, bad = &UiColors::error;
    // Built once, at the first call, and shared by later ones. The keys are compared exactly, so
    // "Active" would not be found.
    static const QHash<QString, StatusChipOptions> known{
        {u"active"_s, {.text = u"Активен"_s, .icon = u"check_circle"_s, .role = good}},
        {u"pending"_s, {.text = u"Ждёт активации"_s, .icon = u"schedule"_s, .role = waiting}},
        {u"blocked"_s, {.text = u"Заблокирован"_s, .icon = u"block"_s, .role = bad}},
        {u"suspended"_s, {.text = u"Приостановлен"_s, .icon = u"pause_circle_outline"_s, .role = bad}},
        {u"expired"_s, {.text = u"Срок истёк"_s, .icon = u"event_busy"_s, .role = bad}},
        {u"revoked"_s, {.text = u"Отозван"_s, .icon = u"link_off"_s, .role = bad}},
        {u"cancelled"_s, {.text = u"Отозван"_s, .icon = u"link_off"_s, .role = bad}},
        {u"removed"_s, {.text = u"Удалён из команды"_s, .icon = u"person_remove"_s, .role = bad}},
    };
    const auto found = known.constFind(status);
    // An unknown word, say "archived", becomes its own text with a neutral icon and no role set.
    return found == known.cend() ? StatusChipOptions{.text = status, .icon = u"info"_s} : *found;
}
