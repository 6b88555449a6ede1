/*
 * Turns the status of a hardware system and its number of pending choices into the texts, icon and
 * attention flag shown for it. The number alters the text of a configurable system only, but a
 * pending choice raises the flag whatever the status.
 */
#include "catalogs/settings_dialog/strike_status.h"

using namespace Qt::StringLiterals;

static QString strikeStatusText(ProductionProfileStrikeHardwareStatus status, int pending)
{
    using enum ProductionProfileStrikeHardwareStatus;
    switch (status) {
    case configurable:
        return pending > 0 ? u"Требуется выбор: %1"_s.arg(pending) : u"Настроено для производства"_s;
    case automatic:
        return u"Подбирается автоматически"_s;
    case geometryMissing:
        return u"Не подтверждено соответствие профиля"_s;
    case catalogMissing:
        return u"Нет доступных вариантов в каталоге"_s;
    case unknown:
        break;
    }
    // Reached by `unknown` and by a value outside the enum.
    return u"Неизвестный статус настройки"_s;
}

StrikeStatus strikeStatus(const ProfileSettings& settings, const ProfileStrikeHardwareSystem& system)
{
    using enum ProductionProfileStrikeHardwareStatus;
    const int pending = pendingStrikeChoices(settings, system);
    const QString text = strikeStatusText(system.status, pending);
    // Decides whose words explain the status: with 2 choices pending a message from the server is
    // shown, with 0 it gives way to the text.
    const bool isSettled = system.status == configurable && pending == 0;
    const bool needsAttention = pending > 0 || strikeHardwareNeedsData(system);
    return {.text = text,
        .explanation = system.message.isEmpty() || isSettled ? text : system.message,
        .icon = needsAttention           ? u"error_outline"_s
            : system.status == automatic ? u"auto_awesome"_s
                                         : u"tune"_s,
        .needsAttention = needsAttention};
}
