/*
 * Turns day numbers and minutes into the short Russian texts of the planning panel and its dialog.
 */
#include "installations/settings/planning_settings_texts.h"

#include "ui/display/elided_label.h"

using namespace Qt::StringLiterals;

QString weekdayName(int day)
{
    static const QStringList names{u"Пн"_s, u"Вт"_s, u"Ср"_s, u"Чт"_s, u"Пт"_s, u"Сб"_s, u"Вс"_s};
    return names.value(day - 1, QString::number(day));
}

QString formatDurationMinutes(int minutes)
{
    const QString hours = u"%1 ч"_s.arg(minutes / 60), rest = u"%1 мин"_s.arg(minutes % 60);
    // 90 gives "1 ч 30 мин", 120 gives "2 ч" and 45 gives "45 мин".
    return minutes < 60 ? rest : minutes % 60 ? hours + u' ' + rest : hours;
}

ElidedLabel* workingDaysLabel()
{
    return new ElidedLabel(u"Рабочие дни"_s, {.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText});
}
