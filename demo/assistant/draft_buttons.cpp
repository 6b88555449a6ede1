#include "construction/edits/filling_edits.h"
#include "construction/position_record.h"
#include "construction/profiles/chosen_profiles.h"
#include "demo/assistant/assistant.h"
#include "demo/checks/checks.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/order_products.h"
#include "demo/orders/pricing_rules.h"

#include <QDateTime>

using namespace Qt::StringLiterals;

namespace {

constexpr int largestSideMm = 3000; // the calculator builds nothing larger

QString idOf(const QJsonObject& draft, QStringView match)
{
    return textOf(objectOf(draft, match), u"id");
}

QJsonObject reason(const QString& code, const QString& message, bool isError)
{
    return {{u"code"_s, code}, {u"message"_s, message}, {u"severity"_s, isError ? u"error"_s : u"warning"_s},
        {u"source"_s, u"resolved_core"_s}};
}

struct Verdict {
    QString status, resolved, pricing;
    QJsonArray blockers = {}, warnings = {};
};

Verdict verdictOn(const Construction& construction, const QJsonObject& draft)
{
    if (std::max(construction.width, construction.height) > largestSideMm)
        return {.status = u"incomplete"_s,
            .resolved = u"blocked"_s,
            .pricing = u"price_incomplete"_s,
            .blockers = {reason(u"size_blocked"_s, u"Сторона окна длиннее 3000 мм: разделите окно на части."_s, true)}};
    const QList<DemoSash> sashes = demoSashes(construction);
    if (std::ranges::any_of(sashes, &DemoSash::opens) && idOf(draft, u"hardware_system").isEmpty())
        return {.status = u"partial"_s,
            .resolved = u"needs_review"_s,
            .pricing = u"price_partial"_s,
            .blockers = {reason(u"hardware_missing"_s, u"Для открывающейся створки не выбрана фурнитура."_s, true)}};
    Verdict verdict{.status = u"ready"_s, .resolved = u"ready"_s, .pricing = u"price_ready"_s};
    if (std::ranges::any_of(sashes, [](const DemoSash& sash) { return sash.opens() && sash.weightKg >= heavySashKg; }))
        verdict.warnings = {reason(u"heavy_sash"_s, u"Створка тяжелее 80 кг: проверьте петли."_s, false)};
    return verdict;
}

QJsonObject notBuilt()
{
    return {{u"status"_s, u"incomplete"_s}, {u"resolved_status"_s, u"not_built"_s},
        {u"pricing_status"_s, u"not_calculated"_s}, {u"amount"_s, QJsonValue()}, {u"warnings"_s, QJsonArray()},
        {u"blockers"_s, QJsonArray{reason(u"draft_incomplete"_s, u"Черновик описан не до конца."_s, true)}},
        {u"provenance"_s, QJsonValue()}};
}

QJsonObject calculated(DemoService& service, const QJsonObject& draft)
{
    const QJsonObject position = demoPositionOf(service, draft);
    const Verdict verdict = verdictOn(constructionFromPositionRecord(position), draft);
    const QJsonObject amount{{u"currency"_s, u"RUB"_s}, {u"quantity"_s, 1},
        {u"unit_price"_s, position.value("unit_price"_L1)}, {u"total_price"_s, position.value("unit_price"_L1)}};
    return {{u"status"_s, verdict.status}, {u"resolved_status"_s, verdict.resolved},
        {u"pricing_status"_s, verdict.pricing},
        {u"amount"_s, verdict.status == "ready"_L1 ? QJsonValue(amount) : QJsonValue()},
        {u"warnings"_s, verdict.warnings}, {u"blockers"_s, verdict.blockers},
        {u"provenance"_s,
            QJsonObject{{u"resolved_builder_version"_s, u"7"_s}, {u"pricing_engine"_s, u"pricing_engine_v2"_s},
                {u"pricing_category"_s, position.value("price_category"_L1)},
                {u"production_id"_s, draft.value("production_id"_L1)},
                {u"profile_system_id"_s, idOf(draft, u"profile_system")},
                {u"glass_type_id"_s, idOf(draft, u"glass_type")},
                {u"hardware_system_id"_s, textOrNull(idOf(draft, u"hardware_system"))}}}};
}

QJsonObject resolve(const DemoCatalogs& catalogs, const QJsonObject& question)
{
    return demoDraft(catalogs, demoDraftScope(question), objectOf(question, u"intent"));
}

QJsonObject resolveInContext(const DemoCatalogs& catalogs, const QJsonObject& question)
{
    const QJsonObject draft = resolve(catalogs, question);
    return {{u"contract_version"_s, u"2"_s}, {u"draft"_s, draft},
        {u"origin"_s, demoOrigin(objectOf(question, u"artifact_context"), draft)}};
}

} // namespace

QJsonObject demoCalculation(DemoService& service, const QJsonObject& question)
{
    const QJsonObject draft =
        demoDraft(service.data<DemoCatalogs>(), demoDraftScope(question), objectOf(question, u"intent"));
    QJsonObject card = textOf(draft, u"status") == "valid"_L1 ? calculated(service, draft) : notBuilt();
    card.insert("contract_version"_L1, u"1"_s);
    card.insert("type"_L1, u"calculation_card"_s);
    card.insert("calculated_at"_L1, QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs));
    for (const auto key : {"conversation_id"_L1, "request_id"_L1, "production_id"_L1, "draft_id"_L1})
        card.insert(key, question.value(key));
    return card;
}

QJsonObject demoPositionOf(DemoService& service, const QJsonObject& draft)
{
    const auto& catalogs = service.data<DemoCatalogs>();
    Construction construction = Construction::fromJson(objectOf(objectOf(draft, u"preview"), u"window_config"));
    if (const QJsonObject* system = withId(catalogs.profileSystems, idOf(draft, u"profile_system")))
        construction = withProfileSystem(construction, parseProfileSystemCatalogItem(*system));
    if (const QJsonObject* filling = withId(catalogs.fillings, idOf(draft, u"glass_type")))
        construction = applyFillingChoice(construction, parseGlassTypeCatalogItem(*filling));
    const QJsonObject record{{u"lamination"_s, draft.value("finish_code"_L1)},
        {u"lamination_type"_s, nameOf(construction.laminationType)},
        {u"profile_system_id"_s, idOf(draft, u"profile_system")}, {u"glass_type_id"_s, idOf(draft, u"glass_type")}};
    QJsonObject position = positionPayloadWithConstruction(record, construction);
    completePosition(catalogs, position);
    priceItem(position, startingTermsOf(service, textOf(draft, u"production_id")));
    return position;
}

void addDraftButtons(DemoService& service)
{
    onDraft(service, u"calculate"_s, [&service](const DemoCatalogs& /*catalogs*/, const QJsonObject& question) {
        return demoCalculation(service, question);
    });
    onDraft(service, u"resolve"_s, resolve);
    onDraft(service, u"resolve-context"_s, resolveInContext);
}
