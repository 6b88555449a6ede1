#include "core/text.h"
#include "tests/support/signed_in_client.h"

#include <QBuffer>
#include <QPdfDocument>
#include <QPdfSelection>

#include <gtest/gtest.h>

namespace documents_test {

using namespace Qt::StringLiterals;

namespace {

// What can be read in a PDF, with single blanks.
QString textOfPdf(const QByteArray& pdf)
{
    QBuffer buffer;
    buffer.setData(pdf);
    buffer.open(QIODevice::ReadOnly);
    QPdfDocument document;
    document.load(&buffer);
    QString text;
    for (int page = 0; page < document.pageCount(); ++page)
        text += document.getAllText(page).text() + u' ';
    return text.simplified();
}

class DemoDocumentsTest : public testing::Test {
protected:
    void SetUp() override { service.takeAnyBody(); }
    static QString pathOf(SampleOrder order, const QString& rest)
    {
        return u"/api/orders/"_s + sampleOrderId(order) + u'/' + rest;
    }
    // Its text, or the status of the refusal.
    QString print(const QString& path, const QJsonValue& body = {})
    {
        const ApiReply reply = finished(manager.send({.method = body.isNull() ? "GET" : "POST",
            .path = path,
            .headers = manager.sessionHeaders(),
            .body = body.isNull() ? QByteArray() : encodeJson(body)}));
        fileName = fileNameFromContentDisposition(reply.header("content-disposition"), {});
        return reply.status == 200 ? textOfPdf(reply.body) : QString::number(reply.status);
    }
    QString print(SampleOrder order, const QString& type, const QJsonObject& options, const QStringList& itemIds = {})
    {
        const QJsonObject context{{u"document_type"_s, type}, {u"order_id"_s, sampleOrderId(order)},
            {u"scope"_s, itemIds.isEmpty() ? u"order"_s : u"selected_items"_s},
            {u"item_ids"_s, QJsonArray::fromStringList(itemIds)}};
        return print(pathOf(order, u"production-specification/export-pdf"_s),
            QJsonObject{{u"context"_s, context}, {u"options"_s, options}});
    }
    static QString money(double amount) { return formatMoney(amount).simplified(); }

    DemoService service;
    SignedInClient manager{service};
    QString fileName;
};

} // namespace

TEST_F(DemoDocumentsTest, anIssuedOfferStaysAsItWas)
{
    const SampleOrder order = SampleOrder::changedSinceOffer;
    const QJsonObject now = finished(manager.get(u"/api/orders/"_s + sampleOrderId(order)));
    const QJsonObject offer =
        objectsOf(listOf(finished(manager.get(pathOf(order, u"commercial-offers"_s))), u"offers")).first();
    ASSERT_NE(numberOf(offer, u"total_amount"), numberOf(now, u"total_price"));

    const QString text = print(pathOf(order, u"commercial-offers/%1/export-pdf"_s.arg(textOf(offer, u"offer_id"))));
    EXPECT_TRUE(text.contains(u"Итого "_s + money(numberOf(offer, u"total_amount")))) << text.toStdString();
    EXPECT_FALSE(text.contains(money(numberOf(now, u"total_price"))));
    EXPECT_EQ(fileName, u"КП %1 v2.pdf"_s.arg(textOf(now, u"order_number_display")));
}

TEST_F(DemoDocumentsTest, theDiscountOfTheTermsIsShownAndChangesNoPrice)
{
    const SampleOrder order = SampleOrder::missingPrices; // without an offer
    const QString path = pathOf(order, u"pricing-terms"_s);
    QJsonObject terms = objectOf(finished(manager.getRevisioned(path, sampleOrderId(order))), u"pricing_terms");
    terms.insert("fake_discount"_L1, QJsonObject{{u"enabled"_s, true}, {u"percent"_s, 10}});
    const QJsonObject saved = finished(manager.write("PUT", path, {sampleOrderId(order)}, terms));
    const double total = numberOf(objectOf(saved, u"preview"), u"total_price");
    const QString text = print(order, u"commercial_proposal"_s, {});
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const double price = numberOf(listOf(full, u"items").last().toObject(), u"unit_price");
    for (const QString& line : {u"Цена за штуку "_s + money(price / 0.9), u"Цена до скидки "_s + money(total / 0.9),
             u"Скидка 10% "_s + money(-total / 9), u"Итого "_s + money(total)})
        EXPECT_TRUE(text.contains(line)) << qPrintable(line) << "\n" << text.toStdString();
}

TEST_F(DemoDocumentsTest, pricesIncludeTheTaxAsOnTheScreen)
{
    const SampleOrder order = SampleOrder::expiredOffer; // from a year with 20 %
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const QString text = print(order, u"commercial_proposal"_s, {});
    const double price = numberOf(listOf(full, u"items")[0].toObject(), u"unit_price");
    const double total = numberOf(full, u"total_price");
    for (const QString& line : {u"Цена за штуку "_s + money(price * 1.2),
             u"НДС 20% в составе цены "_s + money(total / 6) + u" Итого "_s + money(total)})
        EXPECT_TRUE(text.contains(line)) << qPrintable(line) << "\n" << text.toStdString();
}

TEST_F(DemoDocumentsTest, optionsDecideWhatIsPrinted)
{
    struct Case {
        QString type;
        QString option;
        QString words; // that come and go with it
    };
    const Case cases[] = {
        {u"commercial_proposal"_s, u"show_total_price"_s, u"Итого"_s},
        {u"commercial_proposal"_s, u"show_position_prices"_s, u"Цена за штуку"_s},
        {u"commercial_proposal"_s, u"show_glass_units"_s, u"Остекление"_s},
        {u"commercial_proposal"_s, u"show_hardware"_s, u"Оконная фурнитура"_s},
        {u"commercial_proposal"_s, u"show_header"_s, u"Самара, ул. Мичурина, 46"_s},
        {u"production_specification"_s, u"show_profile_cuts"_s, u"Профиль Артикул"_s},
        {u"production_specification"_s, u"show_drawing"_s, u"мм Элемент"_s}, // the width stands below the sketch
        {u"production_specification"_s, u"show_glass_units"_s, u"Стеклопакет"_s},
        {u"production_specification"_s, u"show_hardware"_s, u"Угловая передача A-CT "_s},
        {u"glass_order"_s, u"show_total_price"_s, u"Итого"_s},
    };
    for (const auto& [type, option, words] : cases) {
        const std::string about = (type + u' ' + option).toStdString();
        EXPECT_TRUE(print(SampleOrder::missingPrices, type, {{option, true}}).contains(words)) << about;
        EXPECT_FALSE(print(SampleOrder::missingPrices, type, {{option, false}}).contains(words)) << about;
    }
}

TEST_F(DemoDocumentsTest, theWorkshopReadsWhereEachGlazingBarStands)
{
    const SampleOrder order = SampleOrder::glazingBars;
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const QJsonObject bars =
        objectOf(objectOf(listOf(full, u"items")[0].toObject(), u"configuration"), u"decorativeBars");
    const QJsonObject pane = objectOf(bars, u"panes").begin()->toObject();
    const QString text = print(order, u"spross_layout"_s, {});
    EXPECT_TRUE(text.contains(textOf(objectOf(bars, u"variant"), u"article"))) << text.toStdString();
    for (const QJsonValue& axis : listOf(pane, u"axes"))
        EXPECT_TRUE(text.contains(formatMillimetres(axis["offsetMm"_L1].toDouble()))) << text.toStdString();
}

TEST_F(DemoDocumentsTest, chosenPositionsArePrintedAlone)
{
    const SampleOrder order = SampleOrder::everyConstruction;
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const QJsonObject second = listOf(full, u"items")[1].toObject();
    const QString text = print(order, u"commercial_proposal"_s, {}, {textOf(second, u"id")});
    EXPECT_TRUE(text.contains(textOf(second, u"position_display_label") + u" —"_s)) << text.toStdString();
    EXPECT_TRUE(text.contains(u"Итого "_s + money(numberOf(second, u"total_price")))) << text.toStdString();
    EXPECT_EQ(print(order, u"commercial_proposal"_s, {}, {u"unknown"_s}), u"422"_s);
}

TEST_F(DemoDocumentsTest, glassCostsWhatThePricesOfThePositionsSay)
{
    const SampleOrder order = SampleOrder::everyConstruction;
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const QJsonObject terms = finished(manager.getRevisioned(pathOf(order, u"pricing-terms"_s), sampleOrderId(order)));
    const QJsonArray results = listOf(objectOf(terms, u"preview"), u"items");
    double cost = 0;
    for (qsizetype i = 0; i < results.size(); ++i)
        for (const QJsonValue& group : results[i]["breakdown"_L1]["markup"_L1]["groups"_L1].toArray())
            if (group["group_key"_L1] == "glass_units"_L1)
                cost += group["base"_L1].toDouble() * listOf(full, u"items")[i]["quantity"_L1].toInt();
    EXPECT_TRUE(print(order, u"glass_order"_s, {}).contains(u"Итого "_s + money(cost)));
}

TEST_F(DemoDocumentsTest, thePriceOfAPositionIsPrinted)
{
    const SampleOrder order = SampleOrder::everyConstruction;
    const QJsonObject full = finished(manager.get(pathOf(order, u"full"_s)));
    const QJsonObject first = listOf(full, u"items")[0].toObject();
    const QString path = pathOf(order, u"items/%1/price-composition/export-pdf"_s.arg(textOf(first, u"id")));
    const QJsonObject options{{u"show_purchase_prices"_s, false}};
    const QString text = print(path, QJsonObject{{u"source"_s, u"current"_s}, {u"options"_s, options}});
    EXPECT_TRUE(text.contains(money(numberOf(first, u"unit_price")))) << text.toStdString();
    EXPECT_FALSE(text.contains(money(numberOf(first, u"unit_cost")))) << text.toStdString();
    EXPECT_EQ(fileName, u"Состав цены %1, позиция 1.pdf"_s.arg(textOf(full, u"order_number_display")));
}

} // namespace documents_test
