#include "catalogs/settings_dialog/allowance_hint.h"

#include "catalogs/settings/setting_values.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

static QString nameOfSource(const QString& source)
{
    if (source == "production_default"_L1)
        return u"настройка производства"_s;
    return source == "legacy_setting"_L1 ? u"прежняя настройка профиля или компании"_s : u"наследуемая настройка"_s;
}

QString allowanceHint(const ProfileSettings& settings, ProfileSetting allowance)
{
    const QString key = keyOf(allowance).word;
    if (!allowanceText(settings.entry[key]).isEmpty())
        return u"Очистите поле, чтобы использовать наследуемую настройку."_s;
    const QString effective = allowanceText(settings.entry["effective_"_L1 + key]);
    if (effective.isEmpty())
        return allowance == ProfileSetting::mullionAllowance
            ? u"Пусто — используется точный каталожный припуск конкретного узла."_s
            : u"Оставьте пустым, чтобы наследовать значение; сейчас оно не настроено."_s;
    const QString source = textOf(settings.entry, QString(key).replace("_per_end_mm"_L1, "_source"_L1));
    return u"Пусто — используется %1 мм (%2)."_s.arg(effective, nameOfSource(source));
}
