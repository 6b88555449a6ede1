/*
 * Checks the request for prices that a user composes for a supplier: the counting words, the
 * finished text, the way through the screen to the clipboard, and the button that starts it. The
 * first two tests call plain functions. The third clicks through the finance screen with a
 * prepared list of articles, and the last one holds back an answer to see the button while
 * articles are loading.
 */
#include "finance/supplier_requests/supplier_request.h"

#include "finance/finance_screen.h"
#include "finance/supplier_requests/supplier_request_bar.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "ui/controls/button.h"

#include <QClipboard>
#include <QGuiApplication>

#include <gtest/gtest.h>

namespace supplier_request_test {

using namespace Qt::StringLiterals;

TEST(SupplierRequest, countsPositionsInRussian)
{
    struct Case {
        int count;
        QString found, asked;
    };
    // The two cases differ only where the count takes the form of one, as with 1 and 21. 11 and
    // 111 also end in 1 but take the form of many.
    for (const Case& one : {Case{1, u"1 позиция"_s, u"1 позицию"_s}, Case{3, u"3 позиции"_s, u"3 позиции"_s},
             Case{11, u"11 позиций"_s, u"11 позиций"_s}, Case{21, u"21 позиция"_s, u"21 позицию"_s},
             Case{111, u"111 позиций"_s, u"111 позиций"_s}}) {
        EXPECT_EQ(positionCountNominative(one.count), one.found);
        EXPECT_EQ(positionCountAccusative(one.count), one.asked);
    }
}

TEST(SupplierRequest, listsWhatIsAskedFor)
{
    // The second article has a dash for its group, so its line must end after the name, without
    // the separating dot. No supplier is given, which the text has to say in words.
    const QList<PriceRow> articles{{.name = u"Петля"_s, .article = u"Д-1"_s, .group = u"Петли"_s},
        {.name = u"Замок"_s, .article = u"Д-2"_s, .group = u"—"_s}};
    const QString text = buildSupplierRequestText({articles, u"Тамбур Офис"_s}, QDate(2026, 3, 7));
    EXPECT_TRUE(text.startsWith(u"Здравствуйте.\n\nЭтот запрос"_s));
    EXPECT_TRUE(text.contains(u"\n\nДата запроса: 07.03.2026\nПоставщик: Без поставщика\n"
                              "Система дверной фурнитуры: Тамбур Офис\nКоличество позиций: 2\n\nАртикулы:\n"
                              "1. Д-1 — Петля · Петли\n2. Д-2 — Замок\n\nТакже"_s));
    EXPECT_TRUE(text.endsWith(u"цен.\n\nСпасибо.\n"_s));
}

// Two articles have no id but one code: they are asked for together.
TEST(SupplierRequest, isComposedOfTheTickedArticlesAndCopied)
{
    const auto article = [](const QJsonValue& id, const QString& code, const QString& name, const QString& supplier) {
        return QJsonObject{{u"article_id"_s, id}, {u"article_code"_s, code}, {u"display_name"_s, name},
            {u"supplier_name"_s, supplier}};
    };
    DemoService service;
    PageServices member(service, u"owner@rivton.test"_s);
    TestWindow window(new FinanceScreen(member));
    click(window, u"Фурнитура"_s);
    ASSERT_TRUE(shows(window, u"Артикулы оконной фурнитуры"_s));
    // Has to be prepared before the click on the door hardware, which asks for the coverage again.
    // Three of the four articles belong to Арго; the last has no supplier and drops out once the
    // filter is set.
    service.answer("GET", u"/api/finance/hardware-price-coverage"_s, 200,
        QJsonObject{{u"articles"_s,
            QJsonArray{article(1, u"Д-1"_s, u"Петля"_s, u"Арго"_s), article({}, u"Д-2"_s, u"Замок левый"_s, u"Арго"_s),
                article({}, u"Д-2"_s, u"Замок правый"_s, u"Арго"_s), article(4, u"Д-4"_s, u"Ручка"_s, {})}}});
    click(window, u"Дверная фурнитура"_s);
    ASSERT_TRUE(shows(window, u"Ручка"_s));
    EXPECT_TRUE(shows(window, u"Выберите поставщика"_s));
    click(window, u"Все поставщики"_s);
    click(window, u"Арго"_s);
    ASSERT_TRUE(shows(window, u"В фильтре: 3 позиции"_s));
    click(window, u"Запросить 3 позиции"_s);
    // Unticks both articles with the code Д-2, so the count goes from 3 to 1.
    click(window, u"Д-2 · Замок левый"_s);
    EXPECT_TRUE(shows(window, u"Арго · Тамбур Офис · 1 позиция"_s));
    click(window, u"Сформировать текст"_s);
    click(window, u"Скопировать"_s);
    EXPECT_TRUE(shows(window, u"Текст запроса скопирован"_s));
    EXPECT_TRUE(hides(window, u"Запрос поставщику"_s));
    const QString copied = QGuiApplication::clipboard()->text();
    EXPECT_TRUE(copied.contains(u"Поставщик: Арго\n"_s));
    // The empty line right after the first entry proves that neither Д-2 is in the list.
    EXPECT_TRUE(copied.contains(u"Артикулы:\n1. Д-1 — Петля\n\n"_s)) << copied.toStdString();
}

TEST(SupplierRequest, waitsForTheArticlesOfTheSystemThatWasChosen)
{
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    AnsweredDialogs notices;
    FinanceScreenState state(api, notices);
    finished(state.loadFinanceScreen());
    state.selectFinancePriceTab(FinancePriceTab::hardware);
    state.selectFinanceHardwareScope(FinanceHardwareScope::door);
    const SupplierRequestBar bar(state);
    ASSERT_TRUE(waitFor([&] { return !state.isLoadingCoverage(); }));
    const auto request = bar.findChild<Button*>();
    // Set up only after the first load is over, so that it catches the reload started below and
    // not the first request.
    const auto held = service.hold("GET", u"/api/finance/hardware-price-coverage"_s);
    state.prices().loadPriceCoverage();
    // The filter takes the supplier's name in lower case. With a supplier chosen, the pending
    // answer is what keeps the button disabled, and it must become enabled once that answer is let
    // go.
    state.selectHardwareSupplierFilter(state.prices().rows().value(0).supplier.toLower());
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_FALSE(request->isEnabled());
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return request->isEnabled(); }));
}

} // namespace supplier_request_test
