/*
 * Reads an order's statics settings from JSON into an editable form, writes the form back as a
 * request body, and words what is known about wind region and address. The form keeps only what
 * the user can edit and how the choice of region began; the functions that show pressures and
 * sources read the settings again at each call. Numbers may arrive as JSON numbers or as strings
 * with a point, and are shown with a comma.
 */
#include "specification/statics/statics_settings_form.h"

#include "core/json.h"
#include "specification/statics/statics_texts.h"

#include <cmath>

using namespace Qt::StringLiterals;

// Takes 0.38 as well as "0.38". A string with a comma, an empty one, null, infinity and NaN all
// give nothing, so callers need no check of their own.
static std::optional<double> standardNumber(const QJsonValue& value)
{
    bool isNumber = value.isDouble();
    const double number = isNumber ? value.toDouble() : value.toString().toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

StaticsSettingsForm initStaticsSettingsForm(const QJsonObject& settings)
{
    const QString selection = textOf(settings, u"wind_region_selection");
    const bool isKnown = selection == "auto"_L1 || selection == "manual_override"_L1;
    // Either sign is enough: with the flag set, a selection of "auto" still opens as manual. Both
    // fields below start equal; wasManual stays as the record of the start when isManual is
    // switched.
    const bool isManual = isTrue(settings, u"wind_region_override") || selection == "manual_override"_L1;
    return {.isEnabled = isTrue(settings, u"enabled"),
        .regionSelection = isKnown ? selection : u"unresolved"_s,
        .wasManual = isManual,
        .isManual = isManual,
        .windRegion = trimmedTextOf(settings, u"wind_region"),
        .terrainCategory = trimmedTextOf(settings, u"terrain_category"),
        .heightText = formatInstallationHeight(settings.value("installation_height_m"_L1))};
}

QJsonObject StaticsSettingsForm::body() const
{
    // The region is sent only when chosen by hand. Otherwise null goes out, although windRegion
    // may still hold the loaded one.
    return {{u"enabled"_s, isEnabled}, {u"wind_region"_s, isManual ? textOrNull(windRegion) : QJsonValue()},
        {u"wind_region_override"_s, isManual},
        {u"installation_height_m"_s, numberOrNull(parseNumericText(QStringView(heightText)))},
        {u"terrain_category"_s, textOrNull(terrainCategory)}, {u"control_policy"_s, u"warning"_s}};
}

QString formatInstallationHeight(const QJsonValue& value)
{
    const std::optional<double> height = standardNumber(value);
    // The shortest digits that read back as the same number: 2.50 becomes "2,5".
    return height ? QString::number(*height, 'g', QLocale::FloatingPointShortest).replace(u'.', u',') : QString();
}

QString installationHeightError(const QString& text)
{
    if (text.trimmed().isEmpty())
        return u"Укажите высоту установки."_s;
    // Text that cannot be parsed falls back to 0, and so gets the same message as zero or a
    // negative height.
    return parseNumericText(QStringView(text)).value_or(0) > 0 ? QString() : u"Укажите число больше нуля."_s;
}

const QStringList& windRegions()
{
    static const QStringList regions{u"Ia"_s, u"I"_s, u"II"_s, u"III"_s, u"IV"_s, u"V"_s, u"VI"_s, u"VII"_s};
    return regions;
}

QMap<QString, double> windRegionOptions(const QJsonObject& settings)
{
    const QJsonObject given = objectOf(settings, u"wind_region_options");
    // The map sorts its keys as text, which puts "IV" before "Ia". The order of the regions has to
    // be taken from windRegions().
    QMap<QString, double> options;
    for (const QString& region : windRegions())
        if (const auto w0Kpa = standardNumber(given.value(region)))
            options.insert(region, *w0Kpa);
    // The region in force stays on offer even when the options lack it, with the pressure from the
    // settings. A pressure given in the options wins over w0_kpa.
    const QString current = trimmedTextOf(settings, u"wind_region");
    if (const auto w0Kpa = standardNumber(settings.value("w0_kpa"_L1));
        w0Kpa && !current.isEmpty() && !options.contains(current))
        options.insert(current, *w0Kpa);
    return options;
}

QString windPressureText(std::optional<double> w0Kpa)
{
    return w0Kpa ? QString::number(*w0Kpa, 'f', 2).replace(u'.', u',') : u"—"_s;
}

WindResolutionView windResolutionOf(const StaticsSettingsForm& form, const QJsonObject& settings)
{
    using enum WindResolutionView::Tone;
    const auto regionText = [](const QString& region, std::optional<double> w0Kpa) {
        return u"Район %1 · w0 = %2 кПа"_s.arg(region, windPressureText(w0Kpa));
    };
    // The order of the cases matters: a choice by hand hides what was found before, and wasManual
    // counts only once the switch is off and the loaded selection was not "auto".
    if (form.isManual) {
        const QMap<QString, double> options = windRegionOptions(settings);
        // QMap::value would answer 0 for an absent region; this way it is shown as "—" and not as
        // "0,00".
        const auto w0Kpa =
            options.contains(form.windRegion) ? std::optional(options.value(form.windRegion)) : std::nullopt;
        return {form.windRegion.isEmpty() ? u"Выберите ветровой район вручную."_s : regionText(form.windRegion, w0Kpa),
            u"Выбрано вручную"_s, manual};
    }
    if (form.regionSelection == "auto"_L1) {
        const QString region = trimmedTextOf(settings, u"wind_region");
        return {region.isEmpty() ? u"Нужно уточнить местоположение"_s
                                 : regionText(region, standardNumber(settings.value("w0_kpa"_L1))),
            u"Определено автоматически"_s, found};
    }
    if (form.wasManual)
        return {u"Rivton повторно определит район по адресу после сохранения."_s, u"Автоопределение"_s, neutral};
    return {u"Нужно уточнить местоположение"_s, u"Не определено"_s, open};
}

QString windSourceLine(const QJsonObject& settings)
{
    const QString version = trimmedTextOf(settings, u"wind_dataset_version");
    // The word before the version is added only when there is one, as it would otherwise stand
    // alone in the line.
    const QString parts = joinPresentTexts(u" · "_s,
        {textOf(settings, u"wind_source_document"), textOf(settings, u"wind_source_edition"),
            version.isEmpty() ? QString() : u"данные "_s + version});
    return parts.isEmpty() ? QString() : u"Источник: "_s + parts;
}

QString staticsAddress(const QString& orderAddress, const QJsonObject& settings)
{
    for (const QString& address :
        {orderAddress.trimmed(), trimmedTextOf(objectOf(settings, u"display_context"), u"address"),
            trimmedTextOf(objectOf(settings, u"location_snapshot"), u"address")})
        if (!address.isEmpty())
            return address;
    return u"Адрес объекта в заказе не указан."_s;
}
