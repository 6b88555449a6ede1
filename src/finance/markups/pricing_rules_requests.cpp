#include "finance/markups/pricing_rules_requests.h"

#include "construction/catalog_item.h" // formatTrimmedNumber
#include "core/text.h"

using namespace Qt::StringLiterals;

static const QString pricingRulesPath = u"/api/finance/pricing-rules"_s;

static QUrlQuery markupQuery(const QString& productionId, const QString& categoryKey)
{
    return {{u"production_id"_s, productionId}, {u"category_key"_s, categoryKey}};
}

Task<QJsonObject> fetchPricingRules(ApiClient& api, QString productionId, QString categoryKey)
{
    co_return co_await api.get(pricingRulesPath, markupQuery(productionId, categoryKey));
}

Task<QJsonObject> fetchPricingReadiness(ApiClient& api, QString productionId)
{
    const QUrlQuery query{{u"production_id"_s, productionId}};
    co_return co_await api.get(u"/api/finance/pricing-readiness"_s, query);
}

Task<QJsonObject> putPricingRules(
    ApiClient& api, QString categoryKey, QString productionId, QJsonArray rows, double defaultMarkup)
{
    const QJsonObject body{
        {u"default_markup_percent"_s, defaultMarkup}, {u"rules"_s, rows}, {u"category_key"_s, categoryKey}};
    co_return co_await api.put(pricingRulesPath, body, markupQuery(productionId, categoryKey));
}

Task<> touchPricingReadiness(ApiClient& api, QString productionId)
{
    try {
        co_await fetchPricingReadiness(api, productionId);
    } catch (const std::exception&) { // see the header
    }
}

// Written by a colleague, or by the member himself when the answer got lost.
static QString markupSince(std::optional<double> percent)
{
    const QString what = percent
        ? u"В другом окне или другим сотрудником уже сохранено %1%."_s.arg(formatNumber(*percent, 0, 2))
        : u"В другом окне или другим сотрудником уже отменена индивидуальная наценка."_s;
    return what + u" Чтобы оставить своё, сохраните ещё раз."_s;
}

Task<DefaultMarkups> changeDefaultMarkup(ApiClient& api, QString productionId, QString categoryKey,
    DefaultMarkupRule changed, std::optional<DefaultMarkups> known)
{
    const auto underWay = api.announceWrite(); // from the reading on
    const QJsonObject latest = requiredAnswer(co_await fetchPricingRules(api, productionId, categoryKey));
    DefaultMarkups markups = DefaultMarkups::fromJson(latest);
    if (markups.generalPercent.isEmpty() && known)
        markups.generalPercent = known->generalPercent;
    const auto theirs = markups.ownPercentOf(changed);
    if (!markups.change(changed))
        throw MarkupRefusal(u"Этой наценки больше нет: правила изменены в другом окне или другим сотрудником."_s);
    if (known && theirs != known->ownPercentOf(changed) && theirs != markups.ownPercentOf(changed))
        throw MarkupRefusal(markupSince(theirs));
    const auto general = parseNumericText(QStringView(markups.generalInForce()));
    if (!general)
        throw MarkupRefusal(markupProblem);
    const QJsonArray rows = buildMarkupRulesPayload(markups, categoryKey);
    const QJsonObject answer = co_await putPricingRules(api, categoryKey, productionId, rows, *general);
    touchPricingReadiness(api, productionId);
    DefaultMarkups written = DefaultMarkups::fromJson(answer);
    if (written.generalPercent.isEmpty())
        written.generalPercent = formatTrimmedNumber(*general);
    co_return written;
}
