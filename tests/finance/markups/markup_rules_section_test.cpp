/*
 * Clicks through the default markups as a user would, on a finance screen that talks to a demo
 * service. The fixture waits for the purchase prices, switches to the default markups and waits
 * for the profiles row, so a test body starts with the table on show. The service is declared
 * before the page services and the window because these are built from it in turn.
 */
#include "finance/finance_screen.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

namespace markup_rules_section_test {

using namespace Qt::StringLiterals;

namespace {

const QString rulesPath = u"/api/finance/pricing-rules"_s;

class MarkupRulesSectionTest : public testing::Test {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(shows(window, u"Закупочные цены"_s));
        click(window, u"Наценки по умолчанию"_s);
        ASSERT_TRUE(shows(window, u"markup-rule-profiles"_s));
    }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new FinanceScreen(member)};
};

} // namespace

TEST_F(MarkupRulesSectionTest, aGroupGetsAMarkupOfItsOwnAndGivesItBack)
{
    const QString toggle = u"Использовать базовую наценку категории"_s, field = u"Индивидуальная наценка"_s;
    click(window, u"markup-rule-profiles"_s);
    click(window, toggle);
    // A negative number and an empty field get the same message, and neither leaves the dialog:
    // the list of PUT requests is still empty afterwards.
    for (const QString& wrong : {u"-1"_s, QString()}) {
        type(window, field, wrong);
        click(window, u"Сохранить"_s);
        EXPECT_TRUE(shows(window, u"Наценка должна быть числом не меньше 0."_s));
    }
    EXPECT_TRUE(service.requests("PUT", rulesPath).isEmpty());
    // The prepared 409 serves one request, so the first Save fails with its text and the second
    // reaches the demo service.
    service.answer("PUT", rulesPath, 409, QJsonObject{{u"detail"_s, u"Идёт пересчёт"_s}});
    type(window, field, u"12,5"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Идёт пересчёт"_s));
    click(window, u"Сохранить"_s); // what was typed is still there
    ASSERT_TRUE(hides(window, field));
    EXPECT_TRUE(shows(window, u"12.5%"_s));
    // Clicking the toggle again gives the group back to the inherited markup, so 12.5% has to
    // leave the table.
    click(window, u"markup-rule-profiles"_s);
    click(window, toggle);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(hides(window, toggle));
    EXPECT_TRUE(hides(window, u"12.5%"_s));
}

TEST_F(MarkupRulesSectionTest, theGeneralMarkupReachesWhatInheritsIt)
{
    click(window, u"Общая наценка"_s);
    ASSERT_TRUE(shows(window, u"Как работают наценки по умолчанию"_s));
    click(window, u"markup-rule-default"_s);
    // The general markup is edited without the toggle for inheriting it.
    EXPECT_FALSE(findShown(window, u"Использовать общую наценку"_s));
    type(window, u"Наценка по умолчанию"_s, u"33"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"33%"_s));
    click(window, u"Стандартные окна"_s);
    ASSERT_TRUE(shows(window, u"markup-rule-profiles"_s));
    // Nobody typed 33% in this category: it shows here because its groups inherit the general
    // markup.
    EXPECT_TRUE(shows(window, u"33%"_s));
    EXPECT_TRUE(shows(window, u"Будущий раздел"_s));
}

} // namespace markup_rules_section_test
