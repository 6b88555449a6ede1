#include "pricing/pricing_issues.h"

#include "construction/hardware/hardware_summary.h"
#include "core/json.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

constexpr std::pair<QLatin1StringView, QStringView> priceRoles[] = {
    {"frame"_L1, u"рама"},
    {"sash"_L1, u"створка"},
    {"stulp"_L1, u"штульп"},
    {"mullion"_L1, u"импост"},
    {"glazing_bead"_L1, u"штапик"},
    {"reinforcement"_L1, u"армирование"},
    {"frame_reinforcement"_L1, u"армирование рамы"},
    {"sash_reinforcement"_L1, u"армирование створки"},
    {"mullion_reinforcement"_L1, u"армирование импоста"},
    {"connecting_profile"_L1, u"соединитель"},
    {"threshold"_L1, u"алюминиевый порог"},
    {"glass"_L1, u"заполнение"},
    {"hardware"_L1, u"фурнитура"},
};

std::optional<QString> firstIssueOf(const QJsonObject& result)
{
    for (const QJsonObject& issue : objectsOf(listOf(result, u"pricing_issues"))) {
        if (issue.value("code"_L1) == "price_missing"_L1)
            return u"нет цены: "_s + priceRoleLabel(trimmedTextOf(issue, u"related_role"));
        if (const auto message = trimmedOrNull(issue, u"message"))
            return message;
    }
    return std::nullopt;
}

std::optional<QString> taxTermsLabelOf(const QJsonObject& terms)
{
    return trimmedOrNull(objectOf(terms, u"tax_terms"), u"label");
}

} // namespace

std::optional<QString> describePricingIssuesLine(const std::optional<QJsonObject>& result)
{
    if (!result)
        return std::nullopt;
    const QString status = textOf(*result, u"pricing_status");
    if (!isTrue(*result, u"skipped") && status != "price_incomplete"_L1 && status != "price_partial"_L1)
        return std::nullopt;
    const QStringList lines = orderItemPriceLines(*result);
    if (lines.size() > 2)
        return lines.first(2).join(u", "_s) + u" и ещё %1"_s.arg(lines.size() - 2);
    if (!lines.isEmpty())
        return lines.join(u", "_s);
    if (const auto issue = firstIssueOf(*result))
        return issue;
    return pricingReasonText(trimmedTextOf(*result, u"reason"));
}

QString pricingReasonText(const QString& reason)
{
    if (reason == "price_partial"_L1)
        return u"Частичный расчёт"_s;
    if (reason == "price_incomplete"_L1)
        return u"Не хватает обязательных закупочных цен"_s;
    if (reason == "resolved build incomplete"_L1)
        return u"Позиция ещё не готова для расчёта"_s;
    return reason.isEmpty() ? u"Цена не рассчитана"_s : reason;
}

QStringList orderItemPriceLines(const QJsonObject& result)
{
    const QJsonObject breakdown = objectOf(result, u"breakdown");
    QStringList labels;
    for (const QString& group : {u"profiles"_s, u"glass_units"_s, u"hardware"_s, u"extras"_s})
        for (const QJsonObject& line : objectsOf(listOf(breakdown, group)))
            if (const auto label = breakdownLineLabel(group, line); label && !labels.contains(*label))
                labels << *label;
    return labels;
}

std::optional<QString> breakdownLineLabel(const QString& group, const QJsonObject& line)
{
    if (!lineHasNoPrice(line))
        return std::nullopt;
    const QString article = trimmedTextOf(line, u"article");
    if (group == "glass_units"_L1)
        return (u"заполнение "_s + glassLineName(line).value_or(QString())).trimmed();
    if (group == "hardware"_L1)
        return doorComponentLineLabel(line) + (article.isEmpty() ? QString() : u" · "_s + article);
    if (group == "extras"_L1)
        return trimmedOrNull(line, u"name").value_or(u"доп. материал"_s);
    return (priceRoleLabel(trimmedTextOf(line, u"role")) + u' ' + article).trimmed();
}

std::optional<QString> glassLineName(const QJsonObject& line)
{
    QStringList parts{trimmedOrNull(line, u"formula").value_or(trimmedTextOf(line, u"filling_type_name")),
        trimmedTextOf(line, u"filling_color_name")};
    parts.removeAll(QString());
    return parts.isEmpty() ? std::nullopt : std::optional(parts.join(u", "_s));
}

QString doorComponentLineLabel(const QJsonObject& line)
{
    if (const auto shown = trimmedOrNull(line, u"display_name"))
        return *shown;
    if (line.value("group_key"_L1) == "door_hardware"_L1 || line.value("opening_type"_L1) == "office_door"_L1)
        for (const QString& label : {doorComponentFamilyLabel(textOf(line, u"component_family_code")),
                 doorComponentTypeLabel(textOf(line, u"component_type_code"))})
            if (!label.isEmpty())
                return label;
    return trimmedOrNull(line, u"name").value_or(u"Комплектующая"_s);
}

QString priceRoleLabel(const QString& role)
{
    for (const auto& [code, word] : priceRoles)
        if (code == role)
            return word.toString();
    return role.isEmpty() ? u"материал"_s : role;
}

bool lineHasNoPrice(const QJsonObject& line)
{
    return firstOf(line, {"unit_price"_L1, "unit_price_per_sqm"_L1}).isUndefined();
}

std::optional<QString> pricingTermsSummaryText(const QJsonObject& order)
{
    const QJsonObject terms = objectOf(order, u"pricing_terms");
    for (const QJsonObject& source : {terms, objectOf(order, u"pricing_terms_summary")})
        if (const auto label = taxTermsLabelOf(source))
            return label;
    const double rate = textOf(objectOf(terms, u"tax_terms"), u"rate_percent").toDouble();
    return rate > 0 ? std::optional(u"НДС "_s + formatNumber(rate) + u'%') : std::nullopt;
}
