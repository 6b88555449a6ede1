/*
 * Tests how the page state loads, saves and reloads default markup rules, without a window. The
 * fixture loads the finance screen in its constructor, so a test begins with the table of the
 * standard windows in memory. Changes by a colleague go straight to the shared demo service
 * through a second client, which leaves that table out of date on purpose. Saves then go through
 * the state, and the tests compare its table, its error text and the requests that the service has
 * recorded.
 */
#include "demo/catalogs/catalogs.h"
#include "finance/finance_screen_state.h"
#include "finance/markups/pricing_rules_requests.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace markup_rules_state_test {

using namespace Qt::StringLiterals;

namespace {

const QString rulesPath = u"/api/finance/pricing-rules"_s;
const QString windows = u"standard_windows"_s;

class MarkupRulesStateTest : public testing::Test {
protected:
    MarkupRulesStateTest() { finished(page.loadFinanceScreen()); }

    // Looks the group up in the table that the state holds now. With no table, or no such group,
    // it returns a default rule, so a check for an empty label or percent also tells that the row
    // is absent.
    DefaultMarkupRule rule(const QString& group) const
    {
        for (const DefaultMarkupRule& one : state.markups() ? state.markups()->rules : QList<DefaultMarkupRule>())
            if (one.groupKey == group)
                return one;
        return {};
    }
    // Starts from the loaded rule and changes two fields, so the rest of the rule still says what
    // the page knew when this was called. Call it before a colleague writes to get a rule that is
    // out of date.
    DefaultMarkupRule ruleWith(const QString& group, const QString& percent) const
    {
        DefaultMarkupRule changed = rule(group);
        changed.inherits = false;
        changed.percent = percent;
        return changed;
    }
    bool isSettled()
    {
        // A save may be followed by another load, so both flags have to be down before the table
        // is compared.
        return waitFor([this] { return !state.isLoading() && !state.isSaving(); });
    }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    AnsweredDialogs notices;
    FinanceScreenState page{api, notices};
    // A reference into page, which therefore has to be declared first.
    MarkupRulesState& state = page.markupRules();
};

} // namespace

TEST_F(MarkupRulesStateTest, aSaveKeepsWhatAColleagueHasSetMeanwhile)
{
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    // Written past the page: its own table still has the old profiles markup when it saves below.
    finished(changeDefaultMarkup(colleague, demoMainProduction, windows, ruleWith(u"profiles"_s, u"20"_s), {}));
    finished(changeDefaultMarkup(colleague, demoMainProduction, u"global"_s,
        {.categoryKey = u"global"_s, .groupKey = u"default"_s, .percent = u"33"_s}, {}));
    // The save concerns glass_units alone. Profiles must keep the colleague's 20, and
    // reinforcements, which inherits, must show the new general 33 instead of what was loaded at
    // the start.
    EXPECT_TRUE(finished(state.saveMarkupRules(ruleWith(u"glass_units"_s, u"12,5"_s))));
    EXPECT_EQ(rule(u"glass_units"_s).percentInForce, u"12.5"_s);
    EXPECT_EQ(rule(u"profiles"_s).percentInForce, u"20"_s);
    EXPECT_EQ(rule(u"reinforcements"_s).percentInForce, u"33"_s);
    EXPECT_EQ(notices.told, QStringList{u"Наценки сохранены"_s});
}

TEST_F(MarkupRulesStateTest, theSameMarkupOfAColleagueIsToldBeforeItIsWrittenOver)
{
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    // Built before the colleague writes, so it carries the profiles rule as the page first loaded
    // it.
    const DefaultMarkupRule typed = ruleWith(u"profiles"_s, u"25"_s);
    finished(changeDefaultMarkup(colleague, demoMainProduction, windows, ruleWith(u"profiles"_s, u"20"_s), {}));
    // The first save is refused because the stored markup is no longer the one the user saw. The
    // table is then loaded again and shows 20, and saving the same rule a second time counts as
    // consent and writes 25.
    EXPECT_FALSE(finished(state.saveMarkupRules(typed)));
    EXPECT_EQ(state.saveError(),
        u"В другом окне или другим сотрудником уже сохранено 20%. Чтобы оставить своё, сохраните ещё раз."_s);
    ASSERT_TRUE(isSettled());
    EXPECT_EQ(rule(u"profiles"_s).percent, u"20"_s);
    EXPECT_TRUE(finished(state.saveMarkupRules(typed)));
    EXPECT_EQ(rule(u"profiles"_s).percent, u"25"_s);
}

TEST_F(MarkupRulesStateTest, aNewOrderStartsWithThem)
{
    EXPECT_TRUE(finished(state.saveMarkupRules(ruleWith(u"category_default"_s, u"20"_s))));
    const QString client = service.data<DemoOrders>().clients.constBegin().key();
    const QJsonObject order = finished(api.post(u"/api/orders/"_s, QJsonObject{{u"client_id"_s, client}}));
    const QJsonObject answer = finished(api.get(u"/api/orders/%1/pricing-terms"_s.arg(textOf(order, u"id"))));
    const QJsonValue rules = answer["pricing_terms"_L1]["category_rules"_L1]["standard_windows"_L1]["rules"_L1];
    // Profiles inherits, so the new category default of 20 reaches the order, while
    // window_hardware stays at 45 and does not follow it.
    EXPECT_EQ(rules["profiles"_L1]["markup_percent"_L1], 20);
    EXPECT_EQ(rules["window_hardware"_L1]["markup_percent"_L1], 45);
}

TEST_F(MarkupRulesStateTest, whatTheServerLeavesOpenIsWrittenAsInherited)
{
    // Builds a row as the server sends it. The mere presence of "enabled" in the given fields
    // makes the row disabled, whatever its value, and without it the row is enabled.
    const auto row = [](const QString& group, QJsonObject more) {
        more.insert("group_key"_L1, group);
        more.insert("enabled"_L1, !more.contains("enabled"_L1));
        return more;
    };
    // One row for each way a rule can arrive: of the global category, without use_default, with a
    // percent as text, with a negative percent, disabled, and the one to be changed. The 7 is no
    // object at all.
    const QJsonArray rules{row(u"default"_s, {{u"category_key"_s, u"global"_s}}), row(u"open"_s, {}),
        row(u"own"_s, {{u"use_default"_s, false}, {u"markup_percent"_s, u"12,5"_s}}),
        row(u"discounted"_s, {{u"use_default"_s, false}, {u"markup_percent"_s, -5}}),
        row(u"to-come"_s, {{u"enabled"_s, false}}), row(u"changed"_s, {{u"use_default"_s, false}}), 7};
    service.answer("GET", rulesPath, 200, QJsonObject{{u"rules"_s, rules}});
    service.answer("PUT", rulesPath, 200, QJsonObject());
    finished(changeDefaultMarkup(
        api, demoMainProduction, windows, {.groupKey = u"changed"_s, .inherits = true, .percent = u"5"_s}, {}));
    // An undefined percent leaves the key out of the object, which is not the same as sending
    // null.
    const auto sent = [](const QString& group, bool inherits, const QJsonValue& percent = QJsonValue::Undefined) {
        QJsonObject rule{{u"category_key"_s, windows}, {u"group_key"_s, group}, {u"use_default"_s, inherits}};
        if (!percent.isUndefined())
            rule.insert("markup_percent"_L1, percent);
        return rule;
    };
    // Four of the seven entries are written back. The global row, the disabled one and the 7 are
    // dropped. "open" becomes an explicit use_default, "12,5" becomes the number 12.5, and -5
    // passes unchanged. "changed" goes out without its 5, because a rule that inherits has no
    // percent of its own.
    const QJsonArray expected{
        sent(u"open"_s, true), sent(u"own"_s, false, 12.5), sent(u"discounted"_s, false, -5), sent(u"changed"_s, true)};
    EXPECT_EQ(service.requests("PUT", rulesPath).constLast().json(),
        (QJsonObject{{u"default_markup_percent"_s, 30}, {u"category_key"_s, windows}, {u"rules"_s, expected}}));
}

TEST_F(MarkupRulesStateTest, theReadinessFailsNothing)
{
    // A prepared answer serves one request, so two are queued: the load and the save below may
    // both ask for the readiness.
    for (int i = 0; i < 2; ++i)
        service.answer("GET", u"/api/finance/pricing-readiness"_s, 500, QJsonObject());
    finished(state.loadPricingRules());
    EXPECT_TRUE(finished(state.saveMarkupRules(ruleWith(u"profiles"_s, u"20"_s))));
    finished(api.get(u"/auth/me"_s)); // the readiness has answered by now
    EXPECT_EQ(page.errorText(), QString());
    EXPECT_EQ(rule(u"profiles"_s).percent, u"20"_s);
}

TEST_F(MarkupRulesStateTest, theRulesOfAnotherProductionAreNeitherShownNorWritten)
{
    ASSERT_TRUE(state.markups());
    finished(page.selectFinanceProduction(demoDoorProduction));
    // The old table goes with the old production. The new one is loaded when the section is
    // opened, hence the selection below before anything is compared.
    EXPECT_FALSE(state.markups());
    page.selectFinanceSection(FinanceSection::pricingRules);
    ASSERT_TRUE(isSettled());
    ASSERT_TRUE(state.markups());
    EXPECT_EQ(
        service.requests("GET", rulesPath).constLast().query.queryItemValue(u"production_id"_s), demoDoorProduction);
}

TEST_F(MarkupRulesStateTest, aLateAnswerNeverTakesThePlaceOfTheChosenCategory)
{
    // Keeps the answer to the PUT back, so that the category can change while the save is under
    // way.
    const auto held = service.hold("PUT", rulesPath);
    const auto saving = state.saveMarkupRules(ruleWith(u"profiles"_s, u"20"_s));
    // Without this wait the category could change before the request has reached the service, and
    // the test would miss the case it is about.
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    state.selectMarkupCategory(u"doors"_s);
    EXPECT_FALSE(state.markups()) << "the table of the old category goes at once";
    held->letGo();
    EXPECT_TRUE(finished(saving));
    ASSERT_TRUE(isSettled());
    EXPECT_EQ(state.categoryKey(), u"doors"_s);
    // The label is filled if the door table is loaded. Had the late answer put the window rules
    // back, rule() would find no door_hardware and return an empty one.
    EXPECT_FALSE(rule(u"door_hardware"_s).label.isEmpty());
}

TEST_F(MarkupRulesStateTest, aFailureIsToldAndTheRulesStay)
{
    service.answer("PUT", rulesPath, 409, QJsonObject{{u"detail"_s, u"Идёт пересчёт"_s}});
    EXPECT_FALSE(finished(state.saveMarkupRules(ruleWith(u"profiles"_s, u"20"_s))));
    EXPECT_EQ(state.saveError(), u"Идёт пересчёт"_s);
    // The refused 20 must not stay in the table: the markup in force is still the loaded 56.25.
    EXPECT_EQ(rule(u"profiles"_s).percentInForce, u"56.25"_s);
    service.breakOff("PUT", rulesPath); // it was written all the same, and that is what shows
    EXPECT_FALSE(finished(state.saveMarkupRules(ruleWith(u"profiles"_s, u"20"_s))));
    ASSERT_TRUE(isSettled());
    EXPECT_EQ(rule(u"profiles"_s).percentInForce, u"20"_s);
    // A rule whose group is not in the table. It takes a real rule and renames its group, so
    // nothing else about it is unusual.
    DefaultMarkupRule gone = ruleWith(u"profiles"_s, u"20"_s);
    gone.groupKey = u"gone"_s;
    // Earlier saves in this test did send PUTs. Clearing the record lets the empty list below
    // speak for this save alone.
    service.forgetRequests();
    EXPECT_FALSE(finished(state.saveMarkupRules(gone)));
    EXPECT_TRUE(service.requests("PUT", rulesPath).isEmpty());
    EXPECT_FALSE(state.saveError().isEmpty());
}

} // namespace markup_rules_state_test
