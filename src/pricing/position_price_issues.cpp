#include "pricing/position_price_issues.h"

#include "core/json.h"
#include "core/text.h"
#include "pricing/pricing_issues.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr std::pair<QStringView, QStringView> computedParts[] = {
    {u"profiles", u"Профильные элементы"},
    {u"glass_units", u"Заполнения"},
    {u"hardware", u"Фурнитура"},
    {u"extras", u"Дополнительные материалы"},
};

bool concernsPart(const QString& relatedRole, QStringView part, const QJsonObject& line)
{
    if (part == u"glass_units")
        return relatedRole == "glass"_L1;
    if (part == u"hardware")
        return relatedRole == "hardware"_L1 || relatedRole == "component"_L1;
    if (part == u"extras")
        return relatedRole == "extra"_L1 || relatedRole == "extras"_L1;
    return relatedRole == textOf(line, u"role");
}

// "10" is not named by a message about "100-20".
bool namesArticle(const QString& message, const QString& article)
{
    if (article.isEmpty())
        return false;
    const QString part = u"[\\w\\-./]"_s; // what articles are made of
    const QRegularExpression whole(u"(?<!%1)%2(?!\\w|[\\-./]\\w)"_s.arg(part, QRegularExpression::escape(article)),
        QRegularExpression::UseUnicodePropertiesOption);
    return whole.match(message).hasMatch();
}

bool isMissingPrice(const QJsonObject& issue)
{
    return issue.value("code"_L1) == "price_missing"_L1;
}

QString messageOfIssue(const QJsonObject& issue)
{
    QStringList lines{trimmedTextOf(issue, u"message")};
    if (const QString source = trimmedTextOf(issue, u"source"); !source.isEmpty())
        lines << u"Источник: "_s + source;
    lines.removeAll(QString());
    return lines.join(u'\n');
}

} // namespace

QStringList computedPartTotals(const QJsonObject& result)
{
    if (!result.value("breakdown"_L1).isObject())
        return {};
    const QJsonObject breakdown = objectOf(result, u"breakdown");
    QStringList texts;
    for (const auto& [part, label] : computedParts) {
        double sum = 0;
        for (const QJsonObject& line : objectsOf(listOf(breakdown, part)))
            sum += std::max(0.0, numberOf(line, u"total"));
        if (sum > 0)
            texts << label.toString() + u": "_s + formatMoney(sum);
    }
    if (const double markup = numberOf(objectOf(breakdown, u"markup"), u"total"); markup > 0)
        texts << u"Наценка: "_s + formatMoney(markup);
    return texts;
}

bool isIssueCoveredByMissingLine(const QJsonObject& result, const QJsonObject& issue)
{
    if (!isMissingPrice(issue))
        return false;
    const QJsonObject breakdown = objectOf(result, u"breakdown");
    const QString source = trimmedTextOf(issue, u"source");
    const QString role = trimmedTextOf(issue, u"related_role");
    return std::ranges::any_of(computedParts, [&](const auto& part) {
        return std::ranges::any_of(objectsOf(listOf(breakdown, part.first)), [&](const QJsonObject& line) {
            const bool isOfSameSource = !source.isEmpty() && source == trimmedTextOf(line, u"source");
            return lineHasNoPrice(line)
                && (namesArticle(textOf(issue, u"message"), trimmedTextOf(line, u"article"))
                    || (isOfSameSource && concernsPart(role, part.first, line)));
        });
    });
}

QStringList pricingIssueMessages(const QJsonObject& result)
{
    QStringList messages;
    for (const QJsonObject& issue : objectsOf(listOf(result, u"pricing_issues")))
        if (!isIssueCoveredByMissingLine(result, issue))
            messages << messageOfIssue(issue);
    messages.removeAll(QString());
    messages.removeDuplicates();
    if (messages.isEmpty() && orderItemPriceLines(result).isEmpty())
        messages << pricingReasonText(trimmedTextOf(result, u"reason"));
    return messages;
}

PositionPriceIssues positionPriceIssuesOf(const QJsonObject& position, const QJsonObject& result)
{
    PositionPriceIssues found{.isPartial = result.value("pricing_status"_L1) == "price_partial"_L1,
        .label = textOf(firstOf(position, {"position_display_label"_L1, "position_number"_L1})),
        .reason = pricingReasonText(trimmedTextOf(result, u"reason")),
        .missingLines = orderItemPriceLines(result)};
    found.mustEnterPrices = !found.missingLines.isEmpty()
        || std::ranges::any_of(objectsOf(listOf(result, u"pricing_issues")), isMissingPrice);
    if (found.missingLines.isEmpty())
        found.reason = describePricingIssuesLine(result).value_or(found.reason);
    if (found.isPartial) {
        found.computedParts = computedPartTotals(result);
        return found;
    }
    found.messages = pricingIssueMessages(result);
    found.messages.removeIf([&](const QString& message) { return message.section(u'\n', 0, 0) == found.reason; });
    return found;
}
