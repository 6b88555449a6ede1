#include "construction/profiles/connector_profile.h"

#include "core/json.h"
#include "core/numbers.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

static std::optional<int> wholeMm(const QJsonObject& json, QStringView key)
{
    const std::optional<double> number = parseNumeric(json.value(key));
    return number ? std::optional(wholeNumber(std::round(*number))) : std::nullopt;
}

ConnectorProfileOption ConnectorProfileOption::fromJson(const QJsonObject& json)
{
    const ConnectorProfileOption usual;
    return {
        .id = textOf(json, u"id"),
        .article = textOf(json, u"article"),
        .name = textOr(json.value("name"_L1), usual.name),
        .sectionDepthMm = wholeMm(json, u"section_depth_mm"),
        .jointGapMm = wholeMm(json, u"joint_gap_mm"),
        .finishMode = textOr(json.value("finish_mode"_L1), usual.finishMode),
        .pricePerMeter = parseNumeric(json.value("price_per_meter"_L1)),
        .pricingStatus = textOr(json.value("pricing_status"_L1), usual.pricingStatus),
        .pricingIssues = textsOf(listOf(json, u"pricing_issues")),
        .reinforcementStatus = textOf(json, u"reinforcement_status"),
        .reinforcementArticle = trimmedTextOf(json, u"reinforcement_article"),
        .reinforcementName = trimmedTextOf(json, u"reinforcement_name"),
        .isSelectable = strictBool(json.value("is_selectable"_L1), false),
        .blockers = textsOf(listOf(json, u"blockers")),
    };
}

static QString joinedTexts(QStringList texts)
{
    texts.removeAll({});
    return texts.join(u" · "_s);
}

QString connectorDisplayName(const ConnectorProfileOption& option)
{
    return joinedTexts({option.article, option.name});
}

QString connectorReinforcementLabel(const ConnectorProfileOption& option)
{
    if (option.reinforcementStatus == "not_required"_L1)
        return u"Без армирования"_s;
    if (option.reinforcementStatus == "required"_L1)
        return joinedTexts({u"Армирование обязательно"_s, option.reinforcementArticle, option.reinforcementName});
    return u"Правило армирования не подтверждено"_s;
}
