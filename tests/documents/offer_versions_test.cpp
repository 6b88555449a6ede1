#include "documents/offer_versions/offer_versions_dialog.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"

#include <gtest/gtest.h>

namespace offer_versions_test {

using namespace Qt::StringLiterals;

TEST(OfferVersion, isDescribedWithWhatIsKnown)
{
    const struct {
        const char* json;
        QString text;
        bool canBeOpened;
    } cases[] = {
        {R"({"offer_id":7,"status":"superseded","total_amount":"1234.5","scope":"selected_items",
             "pricing_terms_mode":"previous_offer_terms","issued_at":"2026-12-01T12:00:00","line_count":" 5 "})",
            u"предыдущая · 1 235 ₽ · выбранные позиции · условия прошлого КП\nВыдано 01.12.2026 · до — · 5 поз."_s,
            true},
        {R"({"offer_id":"a","status":"on_hold","total_amount":"?","valid_until":"soon"})",
            u"on_hold · — · весь заказ\nВыдано — · до — · кол-во не указано"_s, true},
        {R"({"offer_id":"a","lineCount":0})", u"— · — · весь заказ\nВыдано — · до — · 0 поз."_s, false},
        {R"({"offer_id":" ","line_count":2})", u"— · — · весь заказ\nВыдано — · до — · 2 поз."_s, false},
    };
    for (const auto& [json, text, canBeOpened] : cases) {
        const OfferVersion version = OfferVersion::fromJson(decodeJson(json).toObject());
        EXPECT_EQ(describeOfferVersion(version).replace(QChar::Nbsp, u' '), text) << json;
        EXPECT_EQ(version.canBeOpened(), canBeOpened) << json;
    }
}

namespace {

class OfferVersionsTest : public testing::Test {
protected:
    void open(const QString& currentOfferId = {})
    {
        showDialog(*page, new CommercialOfferVersionsDialog(api, orderId, currentOfferId, [this](const QString& id) {
            opened << id;
            return untilReady(ready.future());
        }));
    }
    static Task<> untilReady(QFuture<std::optional<bool>> ready) { co_await ready; }

    const QString orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    const QString path = u"/api/orders/"_s + orderId + u"/commercial-offers"_s;
    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page, {1024, 700}};
    QStringList opened;
    Answer<bool> ready;
};

} // namespace

TEST_F(OfferVersionsTest, oneIsOpenedAtATimeAndThenTheDialogCloses)
{
    open();
    ASSERT_TRUE(shows(window, u"КП v2"_s));
    const QWidget* other = findShown(window, u"КП v2"_s);
    const QPoint placeOfOther = other->mapTo(&window, other->rect().center());
    click(window, u"КП v1"_s);
    ASSERT_EQ(opened.size(), 1);
    EXPECT_FALSE(findShown(window, u"Закрыть"_s)->isEnabled());
    clickAt(window, placeOfOther);
    EXPECT_EQ(opened, QStringList{service.data<DemoOrders>().find(orderId)->offers.first().id});
    ready.give(true);
    EXPECT_TRUE(hides(window, u"Версии КП"_s));
}

TEST_F(OfferVersionsTest, theCurrentOneIsMarked)
{
    const auto version = [](const QString& id, const QJsonValue& isCurrent = QJsonValue::Undefined) {
        QJsonObject json{{u"offer_id"_s, id}, {u"version"_s, id}};
        if (!isCurrent.isUndefined())
            json.insert("is_current"_L1, isCurrent);
        return json;
    };
    const struct {
        QJsonArray offers;
        bool isMarked;
    } cases[] = {
        {{version(u"a"_s), version(u"b"_s)}, true}, // the order tells
        {{version(u"a"_s, false)}, false}, // the list knows better
        {{version(u"b"_s, true)}, true},
        {{version(u"b"_s)}, false},
    };
    for (const auto& [offers, isMarked] : cases) {
        service.answer("GET", path, 200, QJsonObject{{u"offers"_s, offers}});
        open(u" a "_s);
        ASSERT_TRUE(shows(window, u"весь заказ"_s));
        EXPECT_EQ(findShown(window, u"текущее"_s) != nullptr, isMarked);
        click(window, u"Закрыть"_s);
        ASSERT_TRUE(hides(window, u"Версии КП"_s));
    }
}

TEST_F(OfferVersionsTest, aListThatDoesNotComeIsTold)
{
    for (const QJsonValue& answer : {QJsonValue(QJsonObject{{u"offers"_s, u"none"_s}}), QJsonValue(u"<html>"_s)}) {
        service.answer("GET", path, 200, answer);
        open();
        EXPECT_TRUE(shows(window, u"Не удалось загрузить версии КП"_s));
        click(window, u"Закрыть"_s);
        ASSERT_TRUE(hides(window, u"Версии КП"_s));
    }
    service.answer("GET", path, 200, QJsonObject());
    open();
    EXPECT_TRUE(shows(window, u"Версий КП пока нет"_s));
}

} // namespace offer_versions_test
