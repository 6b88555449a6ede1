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

std::optional<double> ownMarkupOf(const QJsonObject& rule)
{
    if (followsDefaultMarkup(rule))
        return std::nullopt;
    return parseNumericText(firstOf(rule, {"markup_percent"_L1, "effective_markup_percent"_L1}));
}

QJsonObject rulesInForce(QJsonObject categoryRules, double percent, const QString& source)
{
    const auto follow = [](QJsonObject& rule, double inForce) {
        rule.insert("markup_percent"_L1, QJsonValue::Null);
        rule.insert("effective_markup_percent"_L1, inForce);
    };
    for (auto category = categoryRules.begin(); category != categoryRules.end(); ++category) {
        QJsonObject json = category.value().toObject();
        if (!json.value("rules"_L1).isObject())
            continue;
        QJsonObject rules = objectOf(json, u"rules");
        QJsonObject base = rules.value(categoryDefault).toObject();
        if (followsDefaultMarkup(base)) {
            base.insert("group_key"_L1, categoryDefault);
            base.insert("use_default"_L1, true);
            base.insert("source"_L1, source);
            follow(base, percent);
        }
        rules.insert(categoryDefault, base);
        for (auto entry = rules.begin(); entry != rules.end(); ++entry) {
            QJsonObject rule = entry.value().toObject();
            if (entry.key() == categoryDefault || !entry.value().isObject() || !followsDefaultMarkup(rule))
                continue;
            follow(rule, ownMarkupOf(base).value_or(percent));
            entry.value() = rule;
        }
        json.insert("rules"_L1, rules);
        category.value() = json;
    }
    return categoryRules;
}

QString markupProblemOf(std::optional<double> typed)
{
    return typed >= 0 ? QString() : u"Наценка должна быть числом не меньше 0."_s;
}

QString formatMarkupPercent(const QJsonValue& percent)
{
    const double value = parseNumericText(percent).value_or(0);
    return formatNumber(value, value == std::round(value) ? 0 : 2, 2, false).replace(u',', u'.');
}

QString formatRoublesOrDash(std::optional<double> amount)
{
    return amount ? formatMoney(*amount) : u"— ₽"_s;
}
