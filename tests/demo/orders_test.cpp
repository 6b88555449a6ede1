#include "construction/construction.h"
#include "demo/orders/orders.h"

#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace orders_test {

using namespace Qt::StringLiterals;

namespace {

class DemoOrdersTest : public testing::Test {
protected:
    void SetUp() override { service.takeAnyBody(); }
    static QString pathOf(SampleOrder order, const QString& rest = {})
    {
        return u"/api/orders/"_s + sampleOrderId(order) + rest;
    }
    // 200, or the status and the code of the refusal: "409 order_revision_conflict".
    QString outcomeOf(ApiClient& api, const QByteArray& method, const QString& path, std::optional<int> revision,
        const QJsonObject& body = {})
    {
        ApiHeaders headers = api.sessionHeaders();
        if (revision)
            headers.emplaceBack("If-Match", QByteArray::number(*revision));
        const ApiReply reply =
            finished(api.send({.method = method, .path = path, .headers = headers, .body = encodeJson(body)}));
        const QString code = textOf(apiErrorDetail(reply).toObject(), u"code");
        return QString::number(reply.status) + (code.isEmpty() ? QString() : u' ' + code);
    }
    static int revisionOf(ApiClient& api, SampleOrder order) { return *readRevision(finished(api.get(pathOf(order)))); }
    double totalOf(SampleOrder order) { return numberOf(finished(manager.get(pathOf(order))), u"total_price"); }
    QJsonObject termsOf(SampleOrder order)
    {
        return finished(manager.getRevisioned(pathOf(order, u"/pricing-terms"_s), sampleOrderId(order)));
    }
    QJsonObject changeTerms(SampleOrder order, const QString& key, const QJsonValue& value)
    {
        QJsonObject terms = objectOf(termsOf(order), u"pricing_terms");
        terms.insert(key, value);
        return finished(manager.write("PUT", pathOf(order, u"/pricing-terms"_s), {sampleOrderId(order)}, terms));
    }

    // "Количество: 1 → 2", as its history tells the last thing that was done with it.
    QString newestChangesOf(SampleOrder order)
    {
        const QJsonArray history = listOf(finished(owner.get(pathOf(order, u"/change-history"_s))), u"items");
        QStringList changes;
        for (const QJsonObject& one : objectsOf(history[0]["changes"_L1].toArray()))
            changes.append(u"%1: %2 → %3"_s.arg(
                textOf(one, u"label"), textOf(one, u"before_display"), textOf(one, u"after_display")));
        return changes.join(u", "_s);
    }

    DemoService service;
    SignedInClient manager{service};
    SignedInClient owner{service, u"owner@rivton.test"_s};
};

} // namespace

TEST_F(DemoOrdersTest, everyWriteNeedsTheCurrentRevision)
{
    const std::tuple<QByteArray, QString, SampleOrder> writes[] = {
        {"PUT", {}, SampleOrder::assemblies},
        {"DELETE", {}, SampleOrder::assemblies},
        {"PATCH", u"/status"_s, SampleOrder::assemblies},
        {"POST", u"/release"_s, SampleOrder::readyForPickup},
        {"POST", u"/release/revoke"_s, SampleOrder::readyForPickup},
        {"POST", u"/reopen"_s, SampleOrder::cancelled},
        {"POST", u"/restore"_s, SampleOrder::archived},
        {"DELETE", u"/archive"_s, SampleOrder::archived},
        {"PUT", u"/responsible-manager"_s, SampleOrder::assemblies},
        {"POST", u"/recalculate"_s, SampleOrder::assemblies},
        {"POST", u"/commercial-offers/issue"_s, SampleOrder::assemblies},
        {"PUT", u"/pricing-terms"_s, SampleOrder::assemblies},
        {"PUT", u"/items/7"_s, SampleOrder::assemblies},
        {"DELETE", u"/items/7"_s, SampleOrder::assemblies},
        {"POST", u"/items/7/duplicate"_s, SampleOrder::assemblies},
        {"PATCH", u"/items/7/position"_s, SampleOrder::assemblies},
        {"POST", u"/items/renumber"_s, SampleOrder::assemblies},
        {"DELETE", u"/assembly-groups/7"_s, SampleOrder::assemblies},
    };
    for (const auto& [method, rest, order] : writes) {
        const int revision = revisionOf(owner, order);
        EXPECT_EQ(outcomeOf(owner, method, pathOf(order, rest), revision - 1), u"409 order_revision_conflict"_s)
            << method.toStdString() << " " << rest.toStdString();
        EXPECT_EQ(outcomeOf(owner, method, pathOf(order, rest), {}), u"428"_s)
            << method.toStdString() << " " << rest.toStdString();
        EXPECT_EQ(revisionOf(owner, order), revision);
    }
}

TEST_F(DemoOrdersTest, rightsFollowTheRoleAndTheOrder)
{
    struct Case {
        QString email;
        SampleOrder order;
        QString outcome; // of changing the notes
    };
    const Case cases[] = {
        {u"manager@rivton.test"_s, SampleOrder::assemblies, u"200"_s},
        {u"manager@rivton.test"_s, SampleOrder::ofColleague, u"403 order_read_only"_s},
        {u"production@rivton.test"_s, SampleOrder::assemblies, u"403 order_read_only"_s},
        {u"production@rivton.test"_s, SampleOrder::readyUndecided, u"200"_s},
        {u"senior@rivton.test"_s, SampleOrder::assemblies, u"200"_s},
        {u"senior@rivton.test"_s, SampleOrder::archived, u"403 order_read_only"_s},
        {u"measurer@rivton.test"_s, SampleOrder::empty, u"200"_s},
        {u"measurer@rivton.test"_s, SampleOrder::assemblies, u"403 order_read_only"_s},
        {u"warehouse@rivton.test"_s, SampleOrder::assemblies, u"403 order_read_only"_s},
        {u"warehouse@rivton.test"_s, SampleOrder::readyForInstallation, u"403 order_read_only"_s},
        {u"warehouse@rivton.test"_s, SampleOrder::readyForPickup, u"200"_s},
        {u"production@rivton.test"_s, SampleOrder::readyForPickup, u"200"_s},
        {u"installer@rivton.test"_s, SampleOrder::assemblies, u"404"_s},
        {u"start@rivton.test"_s, SampleOrder::assemblies, u"404"_s}, // another company
    };
    for (const Case& one : cases) {
        SignedInClient member(service, one.email);
        EXPECT_EQ(outcomeOf(member, "PUT", pathOf(one.order), revisionOf(owner, one.order), {{u"notes"_s, u"Да"_s}}),
            one.outcome)
            << one.email.toStdString() << " " << int(one.order);
    }
}

TEST_F(DemoOrdersTest, whoSellsSetsTermsAndIssuesOffers)
{
    SignedInClient measurer(service, u"measurer@rivton.test"_s);
    DemoOrder& order = *service.data<DemoOrders>().find(sampleOrderId(SampleOrder::assemblies));
    order.status = u"measurement"_s; // he may edit it
    const auto issue = [&](ApiClient& api) {
        return outcomeOf(api, "POST", pathOf(SampleOrder::assemblies, u"/commercial-offers/issue"_s), order.revision,
            {{u"pricing_terms_mode"_s, u"order_terms"_s}});
    };
    EXPECT_EQ(issue(measurer), u"403"_s);
    EXPECT_EQ(
        outcomeOf(measurer, "PUT", pathOf(SampleOrder::assemblies, u"/pricing-terms"_s), order.revision), u"403"_s);
    EXPECT_EQ(issue(manager), u"201"_s);
}

TEST_F(DemoOrdersTest, whoMayNotSeePurchasePricesGetsNone)
{
    for (const QString& email : {u"measurer@rivton.test"_s, u"warehouse@rivton.test"_s, u"manager@rivton.test"_s}) {
        SignedInClient member(service, email);
        for (const QString& rest : {QString(), u"/full"_s, u"/pricing-terms"_s}) {
            const QByteArray answer = encodeJson(finished(member.get(pathOf(SampleOrder::assemblies, rest))));
            const bool hasCosts =
                answer.contains("_cost\"") || answer.contains("purchase_costs") || answer.contains("price_parts");
            EXPECT_EQ(hasCosts, email == "manager@rivton.test"_L1) << email.toStdString() << " " << rest.toStdString();
        }
    }
}

TEST_F(DemoOrdersTest, theStoremanHandsOutWhatIsReady)
{
    SignedInClient storeman(service, u"warehouse@rivton.test"_s);
    const SampleOrder order = SampleOrder::readyForPickup;
    EXPECT_TRUE(isTrue(objectOf(finished(storeman.get(pathOf(order))), u"access"), u"can_edit"));
    EXPECT_EQ(outcomeOf(storeman, "POST", pathOf(order, u"/release"_s), revisionOf(storeman, order),
                  {{u"note"_s, u"Отдали соседу"_s}}),
        u"200"_s);
    EXPECT_EQ(textOf(finished(storeman.get(pathOf(order))), u"status"), u"completed"_s);
    EXPECT_EQ(newestChangesOf(order), u"Статус: Готовность → Завершено, Примечание к выдаче:  → Отдали соседу"_s);
}

TEST_F(DemoOrdersTest, whoeverCalledAnOrderReadyTakesItBack)
{
    SignedInClient production(service, u"production@rivton.test"_s);
    const SampleOrder order = SampleOrder::readyUndecided;
    EXPECT_EQ(outcomeOf(production, "PATCH", pathOf(order, u"/status"_s), revisionOf(production, order),
                  {{u"new_status"_s, u"production"_s}, {u"reason"_s, u"Нет петель"_s}}),
        u"200"_s);
}

TEST_F(DemoOrdersTest, aChangeOfAWindowIsToldWithItsSizeAndTime)
{
    const SampleOrder order = SampleOrder::changedSinceOffer;
    const auto read = [&] { return finished(manager.getRevisioned(pathOf(order, u"/full"_s), sampleOrderId(order))); };
    const QJsonObject item = listOf(read(), u"items")[1].toObject();
    Construction wider = Construction::fromJson(objectOf(item, u"configuration"));
    const QString size = u"%1 × %2 мм"_s, before = size.arg(wider.width).arg(wider.height);
    wider.width += 50;
    const QDateTime start = QDateTime::currentDateTimeUtc();
    finished(manager.write("PUT", pathOf(order, u"/items/"_s + textOf(item, u"id")), {sampleOrderId(order)},
        QJsonObject{{u"configuration"_s, wider.toJson()}, {u"notes"_s, QString()}}));
    EXPECT_EQ(newestChangesOf(order), u"Размер: %1 → %2"_s.arg(before, size.arg(wider.width).arg(wider.height)));

    const QJsonObject details = objectOf(objectOf(read(), u"commercial_state"), u"line_change_details_by_item_id");
    const QJsonArray events = listOf(objectOf(details, textOf(item, u"id")), u"events");
    ASSERT_EQ(events.size(), 1);
    EXPECT_GE(QDateTime::fromString(events[0]["created_at"_L1].toString(), Qt::ISODate), start);

    const QJsonObject journal = finished(manager.get(u"/api/activity/events?scope=self&limit=20"_s));
    EXPECT_EQ(listOf(journal, u"items")[0]["summary"_L1].toString(),
        u"Позиция изменена: "_s + textOf(item, u"position_display_label"));
}

TEST_F(DemoOrdersTest, theJournalIsTheSameWhateverWasLookedAt)
{
    const auto read = [&] {
        QStringList events;
        for (QString cursor = u"0"_s; !cursor.isEmpty();) {
            const QJsonObject page =
                finished(owner.get(u"/api/activity/events?scope=company&limit=200&cursor="_s + cursor));
            for (const QJsonValue& event : listOf(page, u"items"))
                events << event["occurred_at"_L1].toString() + event["id"_L1].toString();
            cursor = textOf(page, u"next_cursor");
        }
        return events;
    };
    const QStringList events = read();
    EXPECT_GT(events.size(), 500);
    EXPECT_LT(events.first(), QDate::currentDate().startOfDay().toUTC().toString(Qt::ISODateWithMs)); // today is ours
    EXPECT_TRUE(std::ranges::is_sorted(events, std::greater()));
    finished(owner.get(u"/api/orders/page?skip=250&limit=200"_s));
    EXPECT_EQ(read(), events);
    EXPECT_EQ(outcomeOf(manager, "GET", u"/api/activity/events?scope=company&limit=20"_s, {}), u"403"_s);
}

TEST_F(DemoOrdersTest, theSumsOfPositionsMakeTheTotal)
{
    for (int sample = 0; sample < sampleOrderCount; ++sample) {
        const QJsonObject order = finished(owner.get(pathOf(SampleOrder(sample), u"/full"_s)));
        QSet<QString> joined;
        double total = 0;
        for (const QJsonValue& group : listOf(order, u"assembly_groups")) {
            total += group["total_price"_L1].toDouble();
            for (const QJsonValue& module : group["modules"_L1].toArray())
                joined.insert(module["order_item_id"_L1].toString());
        }
        for (const QJsonValue& item : listOf(order, u"items"))
            if (!joined.contains(item["id"_L1].toString()))
                total += item["total_price"_L1].toDouble();
        const double tax = numberOf(objectOf(objectOf(order, u"pricing_terms"), u"tax_terms"), u"rate_percent");
        EXPECT_NEAR(
            total * (1 + tax / 100) - numberOf(order, u"discount_amount"), numberOf(order, u"total_price"), 0.01)
            << sample;
    }
}

TEST_F(DemoOrdersTest, aConnectorCostsWhatItsDialogSays)
{
    const SampleOrder order = SampleOrder::assemblies;
    QHash<QString, QJsonValue> offered;
    for (const QJsonValue& one : finished(manager.getList(
             pathOf(order, u"/assembly-groups/connector-options"_s), {{u"profile_system_id"_s, u"system-70"_s}})))
        offered.insert(one["article"_L1].toString(), one["price_per_meter"_L1]);
    const QJsonObject prices = objectOf(termsOf(order), u"preview");
    int compared = 0;
    for (const QJsonValue& group : listOf(prices, u"assembly_groups"))
        for (const QJsonValue& line : group["breakdown"_L1]["assembly_connections"_L1].toArray()) {
            EXPECT_EQ(line["cost_per_meter"_L1], offered.value(line["article"_L1].toString()));
            ++compared;
        }
    EXPECT_GT(compared, 3);
}

TEST_F(DemoOrdersTest, aDraftOfAnAssembledPositionCostsNothingYet)
{
    const SampleOrder order = SampleOrder::assemblies;
    const double before = totalOf(order);
    const QJsonObject full = finished(manager.getRevisioned(pathOf(order, u"/full"_s), sampleOrderId(order)));
    QJsonObject group = listOf(full, u"assembly_groups").first().toObject();
    QJsonArray modules;
    for (QJsonObject module : objectsOf(listOf(group, u"modules"))) {
        module.insert("item_id"_L1, module.value("order_item_id"_L1));
        modules.append(module);
    }
    group.insert("modules"_L1, modules);
    group.insert("save_mode"_L1, u"draft"_s);
    finished(manager.write(
        "PUT", pathOf(order, u"/assembly-groups/"_s + textOf(group, u"id")), {sampleOrderId(order)}, group));
    EXPECT_DOUBLE_EQ(totalOf(order), before - numberOf(group, u"total_price"));
}

// Whatever shows money of an order shows the same.
TEST_F(DemoOrdersTest, pricesFollowTheTermsEverywhere)
{
    const SampleOrder order = SampleOrder::assemblies; // without an offer
    const auto checkSums = [&](const QJsonObject& preview) {
        const double total = numberOf(preview, u"total_price");
        EXPECT_DOUBLE_EQ(totalOf(order), total);
        const QJsonObject summary = objectOf(preview, u"pricing_summary");
        EXPECT_DOUBLE_EQ(numberOf(summary, u"subtotal_before_tax") + numberOf(summary, u"tax_amount"), total);
        for (const QJsonValue& result : listOf(preview, u"items")) {
            double price = 0;
            for (const QJsonValue& part : result["breakdown"_L1]["markup"_L1]["groups"_L1].toArray())
                price += part["base"_L1].toDouble() + part["markup_amount"_L1].toDouble();
            EXPECT_EQ(result["unit_price"_L1], price);
        }
        return total;
    };
    double before = checkSums(objectOf(termsOf(order), u"preview"));
    const std::pair<QString, QJsonValue> dearer[] = {
        {u"tax_terms"_s, QJsonObject{{u"mode"_s, u"vat_22"_s}}},
        {u"stock_bar_pricing"_s, QJsonObject{{u"mode"_s, u"whole_bars_per_position"_s}}},
        {u"default_markup_percent"_s, 80},
    };
    for (const auto& [key, value] : dearer) {
        const double after = checkSums(objectOf(changeTerms(order, key, value), u"preview"));
        EXPECT_GT(after, before) << qPrintable(key);
        before = after;
    }
}

TEST_F(DemoOrdersTest, anIssuedOfferKeepsTheOrderAtItsPricesUntilTheNextOne)
{
    const SampleOrder order = SampleOrder::changedSinceOffer;
    const auto offers = [&] { return finished(manager.get(pathOf(order, u"/commercial-offers"_s))); };
    const auto newPrice = [&] {
        return numberOf(finished(manager.post(pathOf(order, u"/recalculate/preview"_s))), u"total_price");
    };
    const auto issue = [&](const QString& mode, const QJsonObject& printOptions = {}) {
        const QJsonObject body{{u"pricing_terms_mode"_s, mode}, {u"print_options"_s, printOptions}};
        const QJsonObject offer =
            finished(manager.write("POST", pathOf(order, u"/commercial-offers/issue"_s), {sampleOrderId(order)}, body));
        EXPECT_DOUBLE_EQ(totalOf(order), numberOf(offer, u"total_amount"));
        return numberOf(offer, u"total_amount");
    };
    const QJsonObject issued = offers();
    const double told = totalOf(order);
    const double dearer =
        numberOf(objectOf(changeTerms(order, u"tax_terms"_s, QJsonObject{{u"mode"_s, u"vat_22"_s}}), u"preview"),
            u"total_price");
    EXPECT_GT(dearer, told * 1.2);
    EXPECT_EQ(totalOf(order), told);
    EXPECT_EQ(offers(), issued);
    EXPECT_EQ(numberOf(objectOf(termsOf(order), u"preview"), u"total_price"), dearer);
    EXPECT_EQ(newPrice(), dearer);

    EXPECT_LT(issue(u"previous_offer_terms"_s), dearer);
    changeTerms(order, u"tax_terms"_s, QJsonObject{{u"mode"_s, u"vat_22"_s}});
    EXPECT_DOUBLE_EQ(issue(u"order_terms"_s), dearer);
    const QJsonObject discount{{u"customer_discount_enabled"_s, true}, {u"customer_discount_percent"_s, 10}};
    EXPECT_NEAR(issue(u"order_terms"_s, discount), dearer * 0.9, 1);
}

TEST_F(DemoOrdersTest, aPositionSavedAsItWasKeepsThePriceOfItsOffer)
{
    const SampleOrder order = SampleOrder::changedSinceOffer;
    const auto read = [&] { return finished(manager.getRevisioned(pathOf(order, u"/full"_s), sampleOrderId(order))); };
    const auto stateOf = [](const QJsonObject& full, const QString& id) {
        return textOf(objectOf(objectOf(full, u"commercial_state"), u"line_states_by_item_id"), id);
    };
    const QJsonObject before = read();
    const double price = numberOf(before, u"total_price");
    QJsonObject item;
    for (const QJsonObject& one : objectsOf(listOf(before, u"items")))
        if (stateOf(before, textOf(one, u"id")) == "frozen"_L1)
            item = one;
    const QString id = textOf(item, u"id"), path = pathOf(order, u"/items/"_s + id);
    const auto save = [&](const QJsonValue& notes) {
        const QJsonObject body{{u"configuration"_s, Construction::fromJson(objectOf(item, u"configuration")).toJson()},
            {u"notes"_s, notes}};
        finished(manager.write("PUT", path, {sampleOrderId(order)}, body));
        return stateOf(read(), id);
    };
    EXPECT_EQ(save(QJsonValue()), u"frozen"_s);
    EXPECT_EQ(save(u"С отливом"_s), u"changed"_s);
    EXPECT_EQ(totalOf(order), price);
}

TEST_F(DemoOrdersTest, anOfferNeedsPricesAndTakesThePrintOptionsOfItsOrder)
{
    const QJsonObject body{{u"pricing_terms_mode"_s, u"order_terms"_s}};
    const auto issue = [&](SampleOrder order) {
        return outcomeOf(
            manager, "POST", pathOf(order, u"/commercial-offers/issue"_s), revisionOf(manager, order), body);
    };
    EXPECT_EQ(issue(SampleOrder::missingPrices), u"422"_s);

    const SampleOrder order = SampleOrder::assemblies;
    const double price = totalOf(order);
    const QJsonObject options{{u"customer_discount_enabled"_s, true}, {u"customer_discount_percent"_s, 10}};
    outcomeOf(manager, "PUT", pathOf(order, u"/financial-print-options"_s), revisionOf(manager, order),
        {{u"options"_s, options}});
    EXPECT_EQ(issue(order), u"201"_s);
    EXPECT_NEAR(totalOf(order), price * 0.9, 1);
}

TEST_F(DemoOrdersTest, aCalculationSaysWhatMadeTheDifference)
{
    const SampleOrder order = SampleOrder::badNumbering; // offered at today's prices
    const auto reasons = [&] {
        const QJsonObject answer = finished(manager.post(pathOf(order, u"/recalculate/preview"_s)));
        return textsOf(listOf(objectOf(answer, u"diff"), u"reason_display"));
    };
    EXPECT_EQ(reasons(), QStringList());
    const QJsonObject item = listOf(finished(manager.get(pathOf(order, u"/full"_s))), u"items").first().toObject();
    outcomeOf(manager, "PUT", pathOf(order, u"/items/"_s + textOf(item, u"id")), revisionOf(manager, order),
        {{u"quantity"_s, integerOf(item, u"quantity") + 1}});
    EXPECT_EQ(reasons(), QStringList{u"изменились позиции"_s});
    changeTerms(order, u"default_markup_percent"_s, 80);
    EXPECT_EQ(reasons(), (QStringList{u"изменились условия заказа"_s, u"изменились позиции"_s}));
}

TEST_F(DemoOrdersTest, anOrderMovesOnlyAsItSays)
{
    const QString order = pathOf(SampleOrder::changedSinceOffer);
    const auto moveTo = [&](const QString& status, const QString& reason = {}) {
        return outcomeOf(manager, "PATCH", order + u"/status"_s, revisionOf(manager, SampleOrder::changedSinceOffer),
            {{u"new_status"_s, status}, {u"reason"_s, reason}});
    };
    EXPECT_EQ(moveTo(u"completed"_s), u"409"_s);
    EXPECT_EQ(moveTo(u"in_work"_s), u"200"_s);
    EXPECT_EQ(moveTo(u"calculation"_s), u"422"_s) << "a step back needs a reason";
    EXPECT_EQ(moveTo(u"calculation"_s, u"Клиент передумал"_s), u"200"_s);
    EXPECT_EQ(moveTo(u"cancelled"_s, u"Клиент отказался"_s), u"200"_s);
    EXPECT_EQ(moveTo(u"calculation"_s), u"409"_s);
}

} // namespace orders_test
