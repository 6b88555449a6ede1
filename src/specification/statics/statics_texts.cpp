/*
 * Words the server's wind check of a position: a headline with detail and colour, and the rows of
 * the details tables. Each function works from its arguments alone and keeps no state. The row
 * functions pass each value through addRow, which drops blank ones, so the formatters answer an
 * empty string for whatever cannot be shown. Codes without a wording are mostly handed through as
 * they came.
 */
#include "specification/statics/statics_texts.h"

#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Either field is enough. The answer only picks between two grey labels in labelOfStatus.
bool isLocationOpen(const QJsonObject& settings)
{
    return textOf(settings, u"location_resolution_status") == "needs_location"_L1
        || textOf(settings, u"wind_region_selection") == "unresolved"_L1;
}

// The status decides first, the settings only where it leaves the question open. An
// "advisory_pass" is therefore shown as passing even when the module is switched off in the
// settings.
std::pair<QString, QColor> labelOfStatus(const QString& status, const QJsonObject& settings)
{
    const QString notCalculated = u"Статика не рассчитана"_s;
    const QString needsLocation = u"Нужно уточнить местоположение"_s;
    if (status == "advisory_pass"_L1)
        return {u"Предварительно проходит"_s, StaticsColors::passes};
    if (status == "advisory_near_limit"_L1)
        return {u"Предварительно проходит, близко к пределу"_s, StaticsColors::nearLimit};
    if (status == "advisory_fail"_L1)
        return {u"Предварительно не проходит"_s, StaticsColors::fails};
    if (status == "stale"_L1)
        return {u"Расчёт статики устарел"_s, StaticsColors::nearLimit};

    const auto unknown = [](const QString& label) { return std::pair(label, StaticsColors::unknown); };
    if (status == "disabled"_L1)
        return unknown(u"Модуль статики отключён"_s);
    if (status == "input_required"_L1)
        return unknown(isLocationOpen(settings) ? needsLocation : notCalculated);
    if (status == "unsupported"_L1)
        return unknown(notCalculated);
    if (status == "catalog_data_missing"_L1)
        return unknown(u"Нет подтверждённых каталожных данных"_s);
    if (status == "error"_L1)
        return unknown(u"Не удалось рассчитать статику"_s);
    // From here on the status is empty or has no wording. The load error is asked before
    // `enabled`, because settings that failed to load would otherwise be told as a switched-off
    // module.
    if (isTrue(settings, u"_load_error"))
        return unknown(notCalculated);
    if (!isTrue(settings, u"enabled"))
        return unknown(u"Модуль статики отключён"_s);
    return unknown(isLocationOpen(settings) ? needsLocation : notCalculated);
}

// Values of a table, each with its unit and how exactly it is written.
struct QuantityColumn {
    // Label, key and unit are views that own no text, so they have to be made from literals or
    // from something that outlives the column.
    QStringView label;
    QLatin1StringView key;
    // The most digits after the comma: zeros at the end are cut off.
    int decimals;
    // Empty for a plain factor, which is then written without a unit.
    QStringView unit;
};

// Leaves out a row whose value is blank, so callers can pass whatever they found without asking
// first.
void addRow(StaticsDetailsRows& rows, QStringView label, const QString& value)
{
    if (!value.trimmed().isEmpty())
        rows.append({label.toString(), value.trimmed()});
}

void addQuantity(StaticsDetailsRows& rows, const QJsonObject& json, const QuantityColumn& column)
{
    const QJsonValue value = json.value(column.key);
    // Both formatters answer an empty string for a missing or unreadable number, and addRow then
    // drops the row. No label is left with a bare unit behind it.
    addRow(rows, column.label,
        column.unit.isEmpty() ? formatStaticsNumber(value, column.decimals)
                              : formatStaticsQuantity(value, column.unit.toString(), column.decimals));
}

} // namespace

StaticsStatusView staticsStatusOf(const QJsonObject& analysis, const QJsonObject& settings)
{
    // One of these marks is enough to override the status of the analysis: "advisory_pass"
    // together with `location_stale` in the settings is shown as outdated.
    const bool isOutdated = isTrue(analysis, u"is_stale") || isTrue(settings, u"location_stale")
        || isTrue(settings, u"recalculation_required");
    const auto [label, color] = labelOfStatus(isOutdated ? u"stale"_s : trimmedTextOf(analysis, u"status"), settings);

    // An outdated check always gets its detail here, since staticsStaleReasonText has a sentence
    // even for an empty reason. The server's message is thus shown only for a check that is not
    // outdated.
    QString detail = isOutdated ? staticsStaleReasonText(textOf(analysis, u"stale_reason")) : QString();
    if (detail.isEmpty())
        detail = trimmedTextOf(analysis, u"message");
    // Reached without any message. When the settings loaded and the module is not enabled, the
    // detail stays empty.
    if (detail.isEmpty() && isTrue(settings, u"_load_error"))
        detail = u"Не удалось загрузить настройки статики."_s;
    else if (detail.isEmpty() && isTrue(settings, u"enabled"))
        detail = u"Ожидаем актуальный результат проверки позиции."_s;
    return {label, detail, color};
}

QString staticsStaleReasonText(const QString& reason)
{
    const QString code = reason.trimmed();
    if (code.isEmpty())
        return u"Выполните повторный расчёт с текущими исходными данными."_s;
    // Codes are compared whole and by case, after trimming. Each occurs once, so the order of the
    // pairs has no effect.
    constexpr std::pair<QLatin1StringView, QStringView> texts[] = {
        {"location_changed"_L1, u"Местоположение объекта изменилось. Выполните повторный расчёт."},
        {"settings_changed"_L1, u"Исходные данные изменились. Выполните повторный расчёт."},
        {"wind_dataset_changed"_L1, u"Обновился справочник ветровых районов. Выполните повторный расчёт."},
        {"wind_resolver_changed"_L1, u"Обновился алгоритм определения района. Выполните повторный расчёт."},
        {"catalog_data_changed"_L1, u"Обновились каталожные данные статики. Выполните повторный расчёт."},
        {"calculation_engine_changed"_L1, u"Обновилась расчётная методика. Выполните повторный расчёт."},
        {"geometry_changed"_L1, u"Геометрия позиции изменилась. Выполните повторный расчёт."},
        {"settings_reconfirmation_required"_L1, u"Подтвердите исходные данные и выполните повторный расчёт."},
    };
    for (const auto& [known, text] : texts)
        if (code == known)
            return text.toString();
    // A code without a sentence here is shown as it came, so that the reason is not lost.
    return code;
}

QString staticsMethodology(const QJsonObject& analysis)
{
    return trimmedOrNull(analysis, u"methodology_label").value_or(u"По каталогу системодателя"_s);
}

QString staticsDisclaimer()
{
    return u"Предварительный рекомендательный расчёт. Не является проектным расчётом и не заменяет проверку "
           "конструктора или системодателя. Не использовать на ответственных объектах и объектах с обязательными "
           "требованиями по статике без отдельного проектного расчёта."_s;
}

// Rounds to `decimals` digits and then drops the zeros at the end. With two decimals 4.1 goes
// through "4.10" and "4.1" to "4,1", and 5 goes through "5.00" and "5." to "5".
QString formatStaticsNumber(const QJsonValue& value, int decimals)
{
    bool isNumber = value.isDouble();
    const double number = isNumber ? value.toDouble() : value.toString().toDouble(&isNumber);
    if (!isNumber || !std::isfinite(number))
        return {};
    QString text = QString::number(number, 'f', decimals);
    // Without decimals there is no point, and the loop would eat zeros of the number itself:
    // "210000" would become "21".
    if (decimals > 0) {
        while (text.endsWith(u'0'))
            text.chop(1);
        if (text.endsWith(u'.'))
            text.chop(1);
    }
    return text.replace(u'.', u',');
}

QString formatStaticsQuantity(const QJsonValue& value, const QString& unit, int decimals)
{
    const QString number = formatStaticsNumber(value, decimals);
    // No number, no unit: the empty string lets addRow leave the row out.
    return number.isEmpty() ? QString() : number + u' ' + unit;
}

QString terrainCategoryText(const QString& category)
{
    if (category == "A"_L1)
        return u"A — открытая местность / побережье"_s;
    if (category == "B"_L1)
        return u"B — обычная городская застройка"_s;
    // Anything but the three known letters is returned unchanged, an empty text included.
    return category == "C"_L1 ? u"C — плотная высотная застройка"_s : category;
}

// The category in force wins over the chosen one. Chosen "unknown" with "B" in force gives "Не
// знаю → B — обычная городская застройка"; chosen "A" with "B" in force gives only the text for B.
QString staticsTerrainText(const QString& chosen, const QString& effective)
{
    const QString inForce = effective.trimmed();
    const QString text = terrainCategoryText(inForce.isEmpty() ? chosen.trimmed() : inForce);
    return chosen.trimmed() == "unknown"_L1 && !inForce.isEmpty() ? u"Не знаю → "_s + text : text;
}

QString windRegionSourceText(const QString& source)
{
    const QString code = source.trimmed();
    if (code.isEmpty())
        return {};
    if (code == "manual_override"_L1)
        return u"Выбрано вручную (override)"_s;
    // Any other code that is not blank counts as found automatically, so a new kind of manual
    // source would need its own case above.
    return code == "saved_settings"_L1 ? u"Сохранённые настройки"_s : u"Определено автоматически"_s;
}

QString spanSourceText(const QString& source)
{
    const QString code = source.trimmed();
    // Only this one code has a wording; others appear as they are, and a blank one gives no row.
    return code == "full_mullion_length"_L1 ? u"Полная длина импоста — промежуточные опоры/соединители не заданы"_s
                                            : code;
}

// Blank parts are dropped before joining, so no separator is doubled or left at an end: "a", " "
// and "b" joined by ", " give "a, b".
QString joinPresentTexts(const QString& separator, const QStringList& parts)
{
    QStringList present;
    for (const QString& part : parts)
        if (const QString text = part.trimmed(); !text.isEmpty())
            present.append(text);
    return present.join(separator);
}

StaticsDetailsRows staticsMethodologyRows(const QJsonObject& analysis)
{
    const QJsonObject methodology = objectOf(objectOf(analysis, u"calculation_snapshot"), u"methodology");
    // The analysis's own field comes first, and the methodology in its snapshot fills in when that
    // is blank. The two may use different keys, as the label does.
    const auto ownOr = [&](QStringView own, QStringView general) {
        const QString text = trimmedTextOf(analysis, own);
        return text.isEmpty() ? trimmedTextOf(methodology, general) : text;
    };
    const QString label = ownOr(u"methodology_label", u"label");
    StaticsDetailsRows rows;
    // Both sources of the label have been tried by now, so the empty object is passed just to get
    // the default name.
    addRow(rows, u"Методика", label.isEmpty() ? staticsMethodology({}) : label);
    // A fixed text, not read from the analysis. This row and the one above are there even when the
    // analysis is empty.
    addRow(rows, u"Статус методики", u"Активна"_s);
    addRow(rows, u"Версия движка", ownOr(u"engine_version", u"engine_version"));
    addRow(rows, u"Версия каталожного метода", textOf(methodology, u"catalog_method_version"));
    return rows;
}

StaticsDetailsRows staticsWindRows(const QJsonObject& analysis)
{
    const QJsonObject snapshot = objectOf(analysis, u"calculation_snapshot");
    const QJsonObject wind = objectOf(snapshot, u"wind");
    const QJsonObject location = objectOf(snapshot, u"location_snapshot");
    // The place is sought from the most direct source to the roughest: the wind's own, then the
    // address of the snapshot, then region and locality joined by a comma.
    QString place = trimmedTextOf(wind, u"place");
    if (place.isEmpty())
        place = trimmedTextOf(location, u"address");
    if (place.isEmpty())
        place = joinPresentTexts(u", "_s, {textOf(location, u"region"), textOf(location, u"locality")});

    StaticsDetailsRows rows;
    addRow(rows, u"Место", place);
    addRow(rows, u"Ветровой район", textOf(wind, u"wind_region"));
    addQuantity(rows, wind, {u"w0", "w0_kpa"_L1, 2, u"кПа"});
    addRow(rows, u"Выбор района", windRegionSourceText(textOf(wind, u"selection_source")));
    addRow(rows, u"Местность",
        staticsTerrainText(textOf(wind, u"terrain_category"), textOf(wind, u"effective_terrain_category")));
    // Rows appear in the order of this list. The three factors have no unit and keep three
    // decimals, while the height and the pressure are rounded to two.
    for (const QuantityColumn& column : {
             QuantityColumn{u"Высота установки", "installation_height_m"_L1, 2, u"м"},
             QuantityColumn{u"k(z)", "height_factor_k_z"_L1, 3, {}},
             QuantityColumn{u"c", "aerodynamic_coefficient_c"_L1, 3, {}},
             QuantityColumn{u"γf", "wind_reliability_factor_gamma_f"_L1, 3, {}},
             QuantityColumn{u"Расчётное давление", "pressure_pa"_L1, 2, u"Па"},
         })
        addQuantity(rows, wind, column);
    addRow(rows, u"Формула давления", textOf(wind, u"pressure_formula"));
    addRow(rows, u"Источник района",
        joinPresentTexts(u" · "_s, {textOf(wind, u"wind_source_document"), textOf(wind, u"wind_source_edition")}));
    addRow(rows, u"Версия справочника", textOf(wind, u"wind_dataset_version"));
    addRow(rows, u"Версия алгоритма района", textOf(wind, u"resolver_version"));
    return rows;
}

// The order of the calls is the order in the table. A member that lacks a field, such as the
// neighbour on one side, simply has fewer rows.
StaticsDetailsRows staticsMemberRows(const QJsonObject& member)
{
    StaticsDetailsRows rows;
    addQuantity(rows, member, {u"Пролёт", "span_mm"_L1, 2, u"мм"});
    addRow(rows, u"Опоры / пролёт", spanSourceText(textOf(member, u"span_source")));
    for (const QuantityColumn& column : {
             QuantityColumn{u"Соседнее поле слева", "adjacent_field_width_left_mm"_L1, 2, u"мм"},
             QuantityColumn{u"Соседнее поле справа", "adjacent_field_width_right_mm"_L1, 2, u"мм"},
             QuantityColumn{u"Полоса слева", "tributary_width_left_mm"_L1, 2, u"мм"},
             QuantityColumn{u"Полоса справа", "tributary_width_right_mm"_L1, 2, u"мм"},
             QuantityColumn{u"Давление", "wind_pressure_pa"_L1, 2, u"Па"},
             QuantityColumn{u"E стали", "elastic_modulus_mpa"_L1, 0, u"МПа"},
             QuantityColumn{u"Фактический Ix", "actual_ix_mm4"_L1, 2, u"мм⁴"},
             QuantityColumn{u"Требуемый Ix", "required_ix_mm4"_L1, 2, u"мм⁴"},
             QuantityColumn{u"Расчётный прогиб", "calculated_deflection_mm"_L1, 3, u"мм"},
             QuantityColumn{u"Допустимый прогиб", "allowable_deflection_mm"_L1, 3, u"мм"},
             QuantityColumn{u"Использование", "utilization_percent"_L1, 2, u"%"},
         })
        addQuantity(rows, member, column);
    return rows;
}
