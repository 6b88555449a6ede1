#include "finance/markups/default_markups.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString generalGroup = u"default"_s;

static QString percentIn(const QJsonObject& json, QStringView key)
{
    const auto percent = parseNumericText(json.value(key));
    return percent ? textOf(*percent) : textOf(json, key);
}

MarkupCategory MarkupCategory::fromJson(const QJsonObject& json)
{
    const QString key = textOf(json, u"category_key");
    return {.key = key, .label = textOr(json.value("label"_L1), key), .isEnabled = isTrue(json, u"enabled")};
}

DefaultMarkupRule DefaultMarkupRule::fromJson(const QJsonObject& json)
{
    const QJsonValue inherits = json.value("use_default"_L1);
    return {.categoryKey = textOf(json, u"category_key"),
        .groupKey = textOf(json, u"group_key"),
        .label = textOf(json, u"label"),
        .inherits = inherits.isBool() ? std::optional(inherits.toBool()) : std::nullopt,
        .percent = percentIn(json, u"markup_percent"),
        .percentInForce = percentIn(json, u"effective_markup_percent"),
        .isEnabled = isTrue(json, u"enabled")};
}

MarkupLevel DefaultMarkupRule::level() const
{
    if (categoryKey == "global"_L1 && groupKey == generalGroup)
        return MarkupLevel::production;
    return groupKey == "category_default"_L1 ? MarkupLevel::category : MarkupLevel::group;
}

DefaultMarkups DefaultMarkups::fromJson(const QJsonObject& json)
{
    return {.categories = recordsOf<MarkupCategory>(listOf(json, u"categories")),
        .rules = recordsOf<DefaultMarkupRule>(listOf(json, u"rules")),
        .generalPercent = percentIn(json, u"default_markup_percent"),
        .categoryKey = textOf(json, u"selected_category_key")};
}

bool DefaultMarkups::change(const DefaultMarkupRule& changed)
{
    if (changed.level() == MarkupLevel::production) {
        generalPercent = changed.percent;
        return true;
    }
    const auto rule = std::ranges::find(rules, changed.id(), &DefaultMarkupRule::id);
    if (rule == rules.end() || !rule->isEnabled)
        return false;
    rule->inherits = changed.inherits;
    rule->percent = changed.percent;
    return true;
}

QString DefaultMarkups::generalInForce() const
{
    if (!generalPercent.isEmpty())
        return generalPercent;
    const auto rule = std::ranges::find(rules, MarkupLevel::production, &DefaultMarkupRule::level);
    return rule == rules.end() || rule->percentInForce.isEmpty() ? usualMarkup : rule->percentInForce;
}

std::optional<double> DefaultMarkups::ownPercentOf(const DefaultMarkupRule& rule) const
{
    if (rule.level() == MarkupLevel::production)
        return parseNumericText(QStringView(generalPercent));
    const auto own = std::ranges::find(rules, rule.id(), &DefaultMarkupRule::id);
    return own != rules.end() && own->inherits == false ? parseNumericText(QStringView(own->percent)) : std::nullopt;
}

std::optional<double> parseMarkupPercent(const QString& text)
{
    const auto percent = parseNumericText(QStringView(text));
    return percent && *percent >= 0 ? percent : std::nullopt;
}

QJsonArray buildMarkupRulesPayload(const DefaultMarkups& markups, const QString& categoryKey)
{
    QJsonArray rows;
    for (const DefaultMarkupRule& rule : markups.rules) {
        if (!rule.isEnabled || rule.groupKey == generalGroup)
            continue;
        const bool hasOwn = rule.inherits == false;
        QJsonObject row{{u"category_key"_s, rule.categoryKey.isEmpty() ? categoryKey : rule.categoryKey},
            {u"group_key"_s, rule.groupKey}, {u"use_default"_s, !hasOwn}};
        if (hasOwn)
            row.insert("markup_percent"_L1, numberOrNull(parseNumericText(QStringView(rule.percent))));
        rows.append(row);
    }
    return rows;
}
