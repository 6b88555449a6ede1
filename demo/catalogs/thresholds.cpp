#include "demo/catalogs/catalogs.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// Aluminium thresholds of office doors: what the supplier offers for each frame, what the production has chosen, and
// whether that can be made and priced.

namespace {

struct Connector {
    QString article;
    QString name;
    double quantity;
    double price; // roubles each; 0: nobody has entered it
    QString review = u"verified"_s;
};

struct ThresholdRow {
    QString frame; // the end of its id: "", "U", "R"
    QString code;
    QString name;
    QString threshold;
    double heightMm;
    QString method;
    QString review;
    double sideMm, lengthMm; // shorter than the door by that; 0: not known
    double price; // roubles a metre
    QList<Connector> connectors = {};
    bool isActive = true;
    QString evidence = {};
};

const QList<ThresholdRow>& thresholdRows()
{
    const QString milled = u"with_frame_milling"_s, plain = u"without_frame_milling"_s;
    const Connector left{u"AT-K1L"_s, u"Соединитель порога левый"_s, 1, 145};
    const Connector right{u"AT-K1R"_s, u"Соединитель порога правый"_s, 1, 145};
    static const QList<ThresholdRow> rows{
        {{}, u"AT-20M"_s, u"Порог 20 мм"_s, u"Порог дверной с терморазрывом 20 мм"_s, 20, milled, u"verified"_s, 45,
            120, 999, {left, right, {u"AT-S39"_s, u"Саморез 3,9×25"_s, 8, 2.4}}},
        {{}, u"AT-20P"_s, u"Порог 20 мм, накладной"_s, u"Порог дверной накладной"_s, 20, plain, u"conflict"_s, 20, 104,
            780, {{u"AT-K2"_s, u"Соединитель накладного порога"_s, 2, 0, u"draft"_s}}, true,
            u"В каталоге порог короче двери на 104 мм, в листе монтажа — на 110 мм. Поставщик ещё не ответил."_s},
        {u"U"_s, u"AT-24U"_s, u"Порог 24 мм для усиленной рамы"_s, u"Порог дверной усиленный 24 мм"_s, 24, milled,
            u"verified"_s, 0, 0, 0},
        {u"U"_s, u"AT-24D"_s, u"Порог 24 мм с адаптером"_s, u"Порог дверной усиленный 24 мм"_s, 24, {}, u"draft"_s, 48,
            130, 0},
        {u"R"_s, u"AT-24R"_s, u"Порог 24 мм для рамы реновации"_s, u"Порог дверной 24 мм"_s, 24, plain, u"verified"_s,
            52, 168, 1240, {left, right}},
        {u"R"_s, u"AT-30R"_s, u"Порог 30 мм, снят с поставки"_s, u"Порог дверной 30 мм"_s, 30, milled, u"verified"_s,
            60, 168, 1310, {left, right}, false},
    };
    return rows;
}

QJsonValue knownOrNull(double number)
{
    return number > 0 ? QJsonValue(number) : QJsonValue();
}

QJsonObject connectorJson(const Connector& connector)
{
    return {{u"article"_s, connector.article}, {u"name"_s, connector.name}, {u"quantity"_s, connector.quantity},
        {u"unit"_s, u"шт"_s}, {u"price_per_unit"_s, knownOrNull(connector.price)}, {u"is_active"_s, true},
        {u"production_is_enabled"_s, true}, {u"review_status"_s, connector.review}};
}

// Only the two systems that the door shop works with have thresholds.
QList<QJsonObject> variantsOf(const QJsonObject& system)
{
    const int depthMm = system["thickness_mm"_L1].toInt();
    QList<QJsonObject> variants;
    if (!listOf(system, u"production_ids").contains(demoDoorProduction))
        return variants;
    const QHash<QString, QString> frames{
        {{}, u"Рама %1 мм"_s.arg(depthMm)}, {u"U"_s, u"Рама усиленная"_s}, {u"R"_s, u"Рама реновации"_s}};
    for (const ThresholdRow& row : thresholdRows()) {
        const QString article = u"F-%1%2"_s.arg(depthMm).arg(row.frame);
        QJsonArray components;
        for (const Connector& connector : row.connectors)
            components.append(connectorJson(connector));
        const bool isFirst = variants.isEmpty() || textOf(variants.last(), u"frame_article") != article;
        variants.append({{u"id"_s, u"threshold-%1-%2"_s.arg(depthMm).arg(row.code)},
            {u"frame_element_id"_s, u"element-"_s + article}, {u"frame_article"_s, article},
            {u"frame_name"_s, frames[row.frame]}, {u"code"_s, row.code}, {u"name"_s, row.name},
            {u"is_active"_s, row.isActive}, {u"is_default"_s, isFirst},
            {u"connection_method"_s, textOrNull(row.method)}, {u"review_status"_s, row.review},
            {u"components"_s, components}, {u"threshold_article"_s, row.code.left(5)},
            {u"threshold_name"_s, row.threshold}, {u"physical_height_mm"_s, row.heightMm},
            {u"source_side_frame_reduction_mm"_s, knownOrNull(row.sideMm)},
            {u"source_threshold_length_deduction_mm"_s, knownOrNull(row.lengthMm)},
            {u"source_document"_s, u"Каталог дверных порогов"_s}, {u"source_revision"_s, u"3.2"_s},
            {u"source_page"_s, 12 + variants.size()}, {u"evidence_note"_s, textOrNull(row.evidence)},
            {u"source_url"_s,
                row.connectors.isEmpty() ? QJsonValue() : u"https://catalog.rivton.example/thresholds#12"_s},
            {u"threshold_price_per_meter"_s, knownOrNull(row.price)}});
    }
    return variants;
}

QJsonObject issue(const QString& frameElementId, const QString& code, const QString& message)
{
    return {{u"frame_element_id"_s, textOrNull(frameElementId)}, {u"code"_s, u"aluminum_threshold_"_s + code},
        {u"message"_s, message}};
}

QJsonArray blockersOf(const QJsonObject& rule, const QJsonObject& variant)
{
    const QString frame = textOf(rule, u"frame_element_id");
    QJsonArray blockers;
    if (!isTrue(variant, u"is_active"))
        blockers.append(issue(frame, u"inactive"_s, u"Выбранный порог снят с поставки."_s));
    if (textOf(variant, u"review_status") != "verified"_L1)
        blockers.append(issue(frame, u"unconfirmed"_s, u"Поставщик не подтвердил вариант соединения."_s));
    if (listOf(variant, u"components").isEmpty())
        blockers.append(issue(frame, u"kit_missing"_s, u"Нет подтверждённого комплекта соединителей."_s));
    if (rule["effective_side_frame_reduction_mm"_L1].isNull()
        || rule["effective_threshold_length_deduction_mm"_L1].isNull())
        blockers.append(issue(frame, u"lengths_missing"_s, u"Укажите уменьшение стоек и длину порога."_s));
    return blockers;
}

QJsonArray priceBlockersOf(const QJsonObject& rule, const QJsonObject& variant)
{
    const QString frame = textOf(rule, u"frame_element_id");
    QJsonArray blockers;
    if (variant["threshold_price_per_meter"_L1].isNull())
        blockers.append(issue(frame, u"price_missing"_s, u"Не задана цена погонного метра порога."_s));
    for (const QJsonValue& connector : listOf(variant, u"components"))
        if (connector["price_per_unit"_L1].isNull())
            blockers.append(issue(frame, u"connector_price_missing"_s,
                u"Не задана цена соединителя %1."_s.arg(connector["article"_L1].toString())));
    return blockers;
}

// A rule as it was written, with what follows from it.
QJsonObject ruleJson(const QJsonObject& written, const QList<QJsonObject>& variants)
{
    const QJsonObject* chosen = withId(variants, textOf(written, u"threshold_variant_id"));
    const QJsonObject variant = chosen ? *chosen : QJsonObject();
    QJsonObject rule{{u"frame_element_id"_s, written["frame_element_id"_L1]},
        {u"selected_variant_id"_s, written["threshold_variant_id"_L1]}, {u"notes"_s, written["notes"_L1]},
        {u"threshold_price_per_meter"_s, variant["threshold_price_per_meter"_L1]}};
    for (const QString& length : {u"side_frame_reduction_mm"_s, u"threshold_length_deduction_mm"_s}) {
        const QJsonValue own = written[length];
        rule.insert(u"configured_"_s + length, own);
        rule.insert(u"effective_"_s + length, own.isDouble() ? own : variant[u"source_"_s + length]);
    }
    const QJsonArray blockers = blockersOf(rule, variant), priceBlockers = priceBlockersOf(rule, variant);
    rule.insert("blockers"_L1, blockers);
    rule.insert("price_blockers"_L1, priceBlockers);
    rule.insert("readiness_status"_L1, blockers.isEmpty() ? u"ready"_s : u"blocked"_s);
    rule.insert("commercial_price_status"_L1, priceBlockers.isEmpty() ? u"price_ready"_s : u"price_blocked"_s);
    return rule;
}

QList<QJsonObject> rulesOf(const QJsonObject& system, const QList<QJsonObject>& variants)
{
    QList<QJsonObject> rules;
    for (const QJsonObject& written : objectsOf(listOf(objectOf(system, u"threshold_settings"), u"rules")))
        rules.append(ruleJson(written, variants));
    return rules;
}

void settleNode(QJsonObject& system)
{
    const QList<QJsonObject> variants = variantsOf(system);
    QJsonObject byFrame;
    if (isTrue(objectOf(system, u"threshold_settings"), u"is_enabled"))
        for (const QJsonObject& rule : rulesOf(system, variants)) {
            const QJsonObject* variant = withId(variants, textOf(rule, u"selected_variant_id"));
            byFrame.insert(textOf(rule, u"frame_element_id"),
                QJsonObject{{u"ready"_s, textOf(rule, u"readiness_status") == "ready"_L1},
                    {u"selected_variant"_s, variant ? QJsonValue(*variant) : QJsonValue()},
                    {u"blockers"_s, rule["blockers"_L1]}});
        }
    system.insert("aluminum_threshold_node"_L1, QJsonObject{{u"rules_by_frame_element_id"_s, byFrame}});
}

QJsonObject entryOf(const DemoCatalogs& catalogs, const QJsonObject& system, const QString& productionId)
{
    const QJsonObject settings = objectOf(system, u"threshold_settings");
    const QList<QJsonObject> variants = variantsOf(system), rules = rulesOf(system, variants);
    const auto areAll = [&rules](QStringView key, QLatin1StringView wanted) {
        return !rules.isEmpty()
            && std::ranges::all_of(rules, [=](const QJsonObject& rule) { return textOf(rule, key) == wanted; });
    };
    const bool isEnabled = isTrue(settings, u"is_enabled"), isReady = areAll(u"readiness_status", "ready"_L1);
    const bool isPriced = areAll(u"commercial_price_status", "price_ready"_L1);
    QJsonArray blockers, priceBlockers;
    if (isEnabled && !isReady)
        blockers.append(issue({}, u"not_ready"_s, u"Двери с порогом пока нельзя передать в производство."_s));
    for (const QJsonObject& rule : rules) {
        for (const QJsonValue& one : listOf(rule, u"blockers"))
            blockers.append(one);
        for (const QJsonValue& one : listOf(rule, u"price_blockers"))
            priceBlockers.append(one);
    }
    const auto production = std::ranges::find(
        catalogs.productions, productionId, [](const QJsonValue& one) { return one["id"_L1].toString(); });
    return {{u"profile_system_id"_s, system["id"_L1]},
        {u"profile_system_label"_s, textOf(system, u"brand") + u' ' + textOf(system, u"series")},
        {u"production_name"_s, production == catalogs.productions.end() ? QJsonValue() : (*production)["name"_L1]},
        {u"is_enabled"_s, isEnabled}, {u"notes"_s, settings["notes"_L1]}, {u"rules"_s, listToJson(rules)},
        {u"variants"_s, listToJson(variants)},
        {u"readiness_status"_s,
            !isEnabled    ? u"disabled"_s
                : isReady ? u"ready"_s
                          : u"blocked"_s},
        {u"commercial_price_status"_s,
            variants.isEmpty() ? QJsonValue()
                : isPriced     ? u"price_ready"_s
                               : u"price_blocked"_s},
        {u"blockers"_s, blockers}, {u"price_blockers"_s, priceBlockers}};
}

DemoReply listThresholds(DemoCatalogs& catalogs, const DemoRequest& request)
{
    QJsonArray entries;
    for (const QJsonObject& system : std::as_const(catalogs.profileSystems))
        if (listOf(system, u"production_ids").contains(request.id()))
            entries.append(entryOf(catalogs, system, request.id()));
    return {.json = entries};
}

DemoReply writeThresholds(DemoCatalogs& catalogs, const DemoRequest& request)
{
    if (!mayManageProduction(*request.member))
        return DemoReply::failure(403, u"Производство настраивает руководитель компании"_s);
    QJsonObject* system = withId(catalogs.profileSystems, request.id(1));
    if (!system)
        return DemoReply::failure(404, u"Профильная система не найдена"_s);
    system->insert("threshold_settings"_L1, request.json());
    settleNode(*system);
    return {.json = entryOf(catalogs, *system, request.id())};
}

} // namespace

// The first door system can be made but for its strongest frame; of the other one nothing can.
void addDemoThresholds(QJsonObject& profileSystem)
{
    const int depthMm = profileSystem["thickness_mm"_L1].toInt();
    const auto rule = [depthMm](const QString& frame, const QString& code, QJsonValue lengthMm = {}) {
        return QJsonObject{{u"frame_element_id"_s, u"element-F-%1%2"_s.arg(depthMm).arg(frame)},
            {u"threshold_variant_id"_s, u"threshold-%1-%2"_s.arg(depthMm).arg(code)},
            {u"side_frame_reduction_mm"_s, QJsonValue()}, {u"threshold_length_deduction_mm"_s, lengthMm},
            {u"notes"_s, QJsonValue()}};
    };
    QJsonArray rules;
    if (depthMm == 70)
        rules = {rule({}, u"AT-20M"_s), rule(u"R"_s, u"AT-24R"_s, 170)};
    else if (!variantsOf(profileSystem).isEmpty())
        rules = {rule({}, u"AT-20P"_s), rule(u"U"_s, u"AT-24U"_s), rule(u"R"_s, u"AT-30R"_s)};
    profileSystem.insert("threshold_settings"_L1,
        QJsonObject{{u"is_enabled"_s, !rules.isEmpty()}, {u"notes"_s, QJsonValue()}, {u"rules"_s, rules}});
    settleNode(profileSystem);
}

void addThresholdCatalog(DemoService& service)
{
    const auto on = [&service](const QByteArray& method, const QString& path, auto answer) {
        service.on(method, path,
            [&service, answer](const DemoRequest& request) { return answer(service.data<DemoCatalogs>(), request); });
    };
    on("GET", u"/api/productions/:id/aluminum-threshold-settings"_s, listThresholds);
    on("PUT", u"/api/productions/:id/profile-systems/:id/aluminum-threshold-settings"_s, writeThresholds);
}
