#include "core/json.h"
#include "order_data/commercial_state.h"
#include "order_data/offer_changes.h"
#include "order_data/offer_issue.h"

#include <gtest/gtest.h>

namespace offer_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject json(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

} // namespace

TEST(Offer, isIssuedWhenItHasAnIdAndOneOfTheStatuses)
{
    const std::tuple<const char*, bool, bool> cases[] = {
        {R"({"offer_id": "7", "status": " expired "})", true, true},
        {R"({"offer_id": "7", "status": "draft", "raw_status": "accepted", "line_count": "many"})", true, true},
        {R"({"offer_id": "7", "status": "issued", "line_count": "0"})", true, false},
        {R"({"offer_id": "7", "status": "issued", "lineCount": 0})", true, false},
        {R"({"offer_id": "7", "status": "draft", "raw_status": "draft"})", false, false},
        {R"({"offer_id": " ", "status": "issued"})", false, false},
    };
    for (const auto& [state, isIssued, hasLines] : cases) {
        EXPECT_EQ(isIssuedOfferState(json(state)), isIssued) << state;
        EXPECT_EQ(hasIssuedOfferWithLines(json(state)), hasLines) << state;
    }
}

TEST(Offer, changesAreToldInWordsWithoutUnitPrices)
{
    const std::pair<const char*, QStringList> cases[] = {
        {R"({"changes": [{"field": "glass_label", "before_display": "Без стеклопакета", "after_display": " "},
             {"field": "unit_price"}, {"label": "Цена за шт."}, "text",
             {"label": "Размер", "before_display": 1300, "after_display": 1400, "reason_display": "замер"}]})",
            {u"Заполнение: Без заполнения → —"_s, u"Размер: 1300 → 1400 (замер)"_s}},
        {R"({"summary_lines": ["Стеклопакет: 4-16-4, Стеклопакет: 2", "ЦЕНА ЗА ШТ: 5", ""], "changes": [{}]})",
            {u"Заполнение: 4-16-4, Стеклопакет: 2"_s}},
        {R"({"summary_lines": [], "changes": [{"label": "Размер"}]})", {}},
    };
    for (const auto& [details, lines] : cases)
        EXPECT_EQ(offerChangeLines(json(details)), lines) << details;
    EXPECT_EQ(offerChangeTooltipText({}), u"Изменения относительно КП\nНажмите, чтобы посмотреть историю позиции"_s);
    EXPECT_EQ(offerChangeTooltipText(json(R"({"base_offer_version": 2, "summary_lines": ["1", "2", "3", "4", "5"]})")),
        u"Изменения относительно КП v2\n1\n2\n3\n4"_s);
}

TEST(Offer, eventsStandNewestFirst)
{
    const QStringList lines = offerChangeEventLines(json(R"({"events": [
        {"title": "Давно", "created_at": "once"},
        {"title": "Вчера", "created_at": "2026-03-01T10:00:00", "changes": [
            {"label": " ЦЕНА позиции", "before_display": 1, "after_display": 2}, {"label": "Ручка", "after_display": "белая"}]},
        {"created_at": "2026-03-02T10:00:00", "summary_lines": ["Размер: 1 → 2"]},
        {"title": "Сейчас"}]})"));
    EXPECT_EQ(lines,
        (QStringList{u"Сейчас"_s, u"02.03.2026 10:00 · Изменение позиции, размер: 1 → 2"_s,
            u"01.03.2026 10:00 · Вчера, изменилась сумма позиции: 1 → 2, изменено ручка: — → белая"_s, u"Давно"_s}));
}

TEST(Offer, theRequestNamesPositionsOnlyWhenThereAreSome)
{
    EXPECT_EQ(buildIssueOfferBody({.footerText = u"  "_s, .itemIds = {u" "_s}}),
        json(R"({"pricing_terms_mode": "order_terms"})"));
    EXPECT_EQ(buildIssueOfferBody({.termsMode = OfferTermsMode::previousOfferTerms,
                  .footerText = u" Спасибо "_s,
                  .itemIds = {u" 7 "_s},
                  .hasSelectedItemsOnly = true}),
        json(R"({"pricing_terms_mode": "previous_offer_terms", "scope": "selected_items", "item_ids": ["7"],
                 "footer_text": "Спасибо"})"));
    EXPECT_THROW(buildIssueOfferBody({.itemIds = {u" "_s}, .hasSelectedItemsOnly = true}), std::invalid_argument);
    EXPECT_EQ(offerTermsModeSuffix(u" order_terms "_s), u" (текущие условия)"_s);
    EXPECT_EQ(offerTermsModeSuffix(u"other"_s), QString());
}

} // namespace offer_test
