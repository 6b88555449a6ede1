#include "installations/settings/installation_material.h"

#include "core/json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QList<Choice> suggestionRules(const QString& presentCode)
{
    QList<Choice> rules{{.key = u"manual"_s, .text = u"Вручную"_s}, {.key = u"per_order"_s, .text = u"На заказ"_s},
        {.key = u"per_product_unit"_s, .text = u"На изделие"_s},
        {.key = u"per_perimeter_m"_s, .text = u"По периметру"_s}, {.key = u"per_area_m2"_s, .text = u"По площади"_s}};
    if (!presentCode.isEmpty() && std::ranges::find(rules, presentCode, &Choice::key) == rules.end())
        rules.append({.key = presentCode, .text = u"Другое правило"_s});
    return rules;
}

QString suggestionRuleLabel(const QString& code)
{
    const QList<Choice> rules = suggestionRules(code);
    return code.isEmpty() ? rules.first().text : std::ranges::find(rules, code, &Choice::key)->text;
}

QString formatTrimmedDecimal(const QJsonValue& value, int mostDecimals)
{
    return formatNumber(parseNumericText(value).value_or(0), 0, mostDecimals, false);
}

QList<QJsonObject> sortInstallationMaterials(QList<QJsonObject> materials)
{
    std::ranges::sort(materials, {}, [](const QJsonObject& material) {
        return std::tuple(parseLooseInt(material.value("sort_order"_L1)).value_or(0),
            textOf(material, u"name").toLower(), textOf(material, u"id"));
    });
    return materials;
}

MaterialFields MaterialFields::of(const QJsonObject& material)
{
    MaterialFields fields;
    fields.name = textOf(material, u"name");
    fields.description = textOf(material, u"description");
    fields.unit = textOf(material, u"unit");
    if (const QString rule = textOf(material, u"suggestion_rule"); !rule.isEmpty())
        fields.rule = rule;
    for (const auto& [text, key] :
        std::initializer_list<std::pair<QString&, QLatin1StringView>>{{fields.coefficient, "coefficient"_L1},
            {fields.wastePercent, "waste_percent"_L1}, {fields.roundingStep, "rounding_step"_L1}}) {
        constexpr int allDecimals = 10; // what nobody touches must come back as it was
        const QJsonValue value = material.value(key);
        if (!value.isUndefined() && !value.isNull())
            text = formatTrimmedDecimal(value, allDecimals);
    }
    fields.sortOrder = textOr(material.value("sort_order"_L1), fields.sortOrder);
    fields.isActive = boolOf(material, u"is_active", true);
    return fields;
}

QJsonObject MaterialFields::record() const
{
    return {{u"name"_s, name.trimmed()}, {u"description"_s, textOrNull(description.trimmed())},
        {u"unit"_s, unit.trimmed()}, {u"suggestion_rule"_s, rule},
        {u"coefficient"_s, numberOrNull(parseNumericText(QStringView(coefficient)))},
        {u"waste_percent"_s, numberOrNull(parseNumericText(QStringView(wastePercent)))},
        {u"rounding_step"_s, numberOrNull(parseNumericText(QStringView(roundingStep)))},
        {u"sort_order"_s, parseInteger(sortOrder.trimmed()).value_or(0)}, {u"is_active"_s, isActive}};
}

QString validateMaterialNumber(const QString& typed, NumberRule rule)
{
    const auto number = parseNumericText(QStringView(typed));
    const bool isEmpty = !isNonBlank(typed);
    if (isEmpty ? rule.mayBeEmpty : number && (*number > 0 || (*number == 0 && rule.mayBeZero)))
        return {};
    return rule.mayBeZero ? u"Введите число не меньше 0"_s : u"Введите число больше 0"_s;
}

QString validateSortOrder(const QString& typed)
{
    const auto number = parseInteger(typed.trimmed());
    return number && *number >= 0 && *number <= 100'000 ? QString() : u"Введите целое число от 0 до 100000"_s;
}
