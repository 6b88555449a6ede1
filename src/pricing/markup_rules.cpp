#include "pricing/markup_rules.h"

#include "core/json.h"
#include "core/text.h"

#include <cmath>

using namespace Qt::StringLiterals;

bool followsDefaultMarkup(const QJsonObject& rule)
{
    const QJsonValue useDefault = rule.value("use_default"_L1);
    return !useDefault.isBool() || useDefault.toBool();
}

double markupOf(const QJsonObject& rule, double defaultPercent)
{
    if (followsDefaultMarkup(rule))
        return defaultPercent;
    return parseNumericText(firstOf(rule, {"markup_percent"_L1, "effective_markup_percent"_L1})).value_or(0);
}

QJsonObject withDefaultMarkup(QJsonObject categoryRules, double percent, const QString& source)
{
    for (auto category = categoryRules.begin(); category != categoryRules.end(); ++category) {
        QJsonObject json = category.value().toObject();
        if (!json.value("rules"_L1).isObject())
            continue;
        QJsonObject rules = objectOf(json, u"rules");
        QJsonObject base = objectOf(rules, u"category_default");
        base.insert("group_key"_L1, u"category_default"_s);
        base.insert("use_default"_L1, true);
        base.insert("markup_percent"_L1, QJsonValue::Null);
        base.insert("effective_markup_percent"_L1, percent);
        base.insert("source"_L1, source);
        rules.insert("category_default"_L1, base);
        json.insert("rules"_L1, rules);
        category.value() = json;
    }
    return categoryRules;
}

QJsonObject rulesInForce(QJsonObject categoryRules, double percent, const QString& source)
{
    categoryRules = withDefaultMarkup(categoryRules, percent, source);
    for (auto category = categoryRules.begin(); category != categoryRules.end(); ++category) {
        QJsonObject json = category.value().toObject();
        if (!json.value("rules"_L1).isObject())
            continue;
        QJsonObject rules = objectOf(json, u"rules");
        for (auto entry = rules.begin(); entry != rules.end(); ++entry) {
            if (!entry.value().isObject())
                continue;
            QJsonObject rule = entry.value().toObject();
            const double markup = markupOf(rule, percent);
            rule.insert("markup_percent"_L1, followsDefaultMarkup(rule) ? QJsonValue() : QJsonValue(markup));
            rule.insert("effective_markup_percent"_L1, markup);
            entry.value() = rule;
        }
        json.insert("rules"_L1, rules);
        category.value() = json;
    }
    return categoryRules;
}

double parseDecimalInput(const QString& typed)
{
    return parseNumericText(QStringView(typed)).value_or(0);
}

QString formatMarkupPercent(const QJsonValue& percent)
{
    const double value = parseNumericText(percent).value_or(0);
    const bool isWhole = value == std::round(value);
    return QString::number(value, 'f', isWhole ? 0 : 2);
}

QString formatRoublesOrDash(std::optional<double> amount)
{
    return amount ? formatMoney(*amount) : u"— ₽"_s;
}
