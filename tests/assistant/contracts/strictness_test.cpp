/*
 * Changes chosen places of the sample answers and checks whether the result is read or refused,
 * where the rule depends on a limit, a version or on how several members fit together. The
 * function changed turns a sample into a new answer, check reads it with readContract and compares
 * the outcome with the expectation of each case. Nearly all tests are tables of such cases; the
 * chat also looks at the values that lenient reading puts in place of odd ones, and the last two
 * tests do so for numbers and for the text of an error. The samples stay untouched, as every case
 * starts again from the whole answer.
 */
#include "answer_samples.h"
#include "assistant/contracts/chat_response.h"
#include "assistant/contracts/commercial_requests.h"
#include "assistant/contracts/draft_requests.h"
#include "assistant/contracts/order_action_requests.h"
#include "assistant/contracts/workspace_read.h"
#include "assistant/contracts/workspace_replace.h"

#include <gtest/gtest.h>

// Which faults refuse an answer, and what is read in spite of them.
namespace strictness_test {

using namespace Qt::StringLiterals;
namespace samples = answer_samples;

// Inserting an undefined value into a QJsonObject removes the key. That is a different case from
// QJsonValue(), which leaves the key there with null: some members may be null but not missing, or
// the reverse.
const QJsonValue absent = QJsonValue::Undefined;

// "blocks.0.type" names a place in an answer.
QJsonValue changed(const QJsonValue& value, const QStringList& path, const QJsonValue& to)
{
    // The end of the path: what stood here gives way entirely, whatever its kind.
    if (path.isEmpty())
        return to;
    // In a list the step is an index, and the element has to exist already; a list cannot be
    // lengthened this way. To get a longer one, a case replaces the whole list.
    if (value.isArray()) {
        QJsonArray list = value.toArray();
        const int index = path.first().toInt();
        list[index] = changed(list.at(index), path.sliced(1), to);
        return list;
    }
    // A value that is no object counts as an empty one, so a place below a missing member is
    // created together with that member. A misspelt place therefore adds an unknown key instead of
    // failing here.
    QJsonObject object = value.toObject();
    object.insert(path.first(), changed(object.value(path.first()), path.sliced(1), to)); // removes what is absent
    return object;
}

using Changes = QList<QPair<QString, QJsonValue>>;

// Applies the changes one after another, each to the result of the one before. If a place is named
// twice the later value wins, which lets a case take a ready list of changes and overrule one of
// them.
QJsonObject changed(QJsonObject answer, const Changes& changes)
{
    for (const auto& [place, value] : changes)
        answer = changed(answer, place.split(u'.'), value).toObject();
    return answer;
}

// One row of a table: what is printed when the case fails, the changes to the sample, and whether
// the result is to be read in spite of them.
struct Case {
    const char* what;
    Changes changes;
    bool isRead;
};

// An empty refusal means that the answer was read, so this relies on every FormatError having a
// text. The text is printed with a failing case but not compared. Other exceptions are not caught
// and end the test.
template <typename Answer> void check(const QJsonObject& answer, const QList<Case>& cases)
{
    for (const Case& one : cases) {
        std::string refusal;
        try {
            readContract<Answer>(changed(answer, one.changes));
        } catch (const FormatError& error) {
            refusal = error.what();
        }
        EXPECT_EQ(refusal.empty(), one.isRead) << one.what << ": " << refusal;
    }
}

// Makes lists of a given length, for cases just at and just above a limit, such as 50 and 51
// warnings.
QJsonArray repeated(const QJsonValue& value, int count)
{
    QJsonArray list;
    for (int i = 0; i < count; ++i)
        list.append(value);
    return list;
}

// A window divided so often into two, one in the other.
QJsonObject sectionOfDepth(int depth)
{
    // A complete section with nothing in it. Depth 0 returns it as it is, so it also serves as an
    // ordinary part of a division.
    QJsonObject section{{u"paneId"_s, u"a"_s}, {u"splitDirection"_s, QJsonValue()}, {u"splitRatios"_s, QJsonArray()},
        {u"children"_s, QJsonArray()}, {u"openingType"_s, u"fixed"_s}, {u"hasMosquitoNet"_s, false},
        {u"hingeSide"_s, QJsonValue()}};
    // One ratio goes with two children. Only the first child is divided further, so the number of
    // sections grows by two with each step: depth 1 has 3 sections, depth 2 has 5, depth 5 has 11.
    if (depth > 0) {
        section.insert("splitRatios"_L1, QJsonArray{0.5});
        section.insert("children"_L1, QJsonArray{sectionOfDepth(depth - 1), sectionOfDepth(0)});
    }
    return section;
}

// Many cases come in pairs on both sides of a limit: a width of 20000 is read and 20001 refused, a
// question may have 800 characters but not 801, and sections may be nested to depth 5 but not 6.
// The others are about members that have to agree, above all the status of the draft and its
// question plan: something open needs a question, and a valid draft must have none.
TEST(Strictness, ofDrafts)
{
    const QString question = u"question_plan.batch.text"_s;
    // The section itself replaces the root in the cases about depth, while the cases about
    // divisions change only its ratios or its children and leave the other as it was in the
    // sample.
    const QString root = u"preview.window_config.rootSection"_s;
    const QString candidates = u"ambiguous_fields.0.candidates"_s;
    const QJsonObject candidate{{u"id"_s, u"g"_s}, {u"label"_s, u"г"_s}, {u"details"_s, QJsonValue()}};
    // The version decides which members belong in the draft. Changing only the version to 3 is
    // refused because the intent is still a newer one, so the case of the first version also sets
    // the version of the intent back and removes the question plan, the source of the geometry and
    // both microvent members. Note too that a width of 0 is refused, whereas a width in words is
    // read as no width.
    check<AiProductDraft>(samples::draft(),
        {
            {"a text given as a number", {{u"finish_label"_s, 7}}, true},
            {"a blank text", {{u"finish_label"_s, u" "_s}}, false},
            {"a blank text that may be missing", {{u"intent.profile_query"_s, u" "_s}}, true},
            {"the version as a number", {{u"contract_version"_s, 4}}, true},
            {"an unknown version", {{u"contract_version"_s, u"5"_s}}, false},
            {"a width in words", {{u"intent.width_mm"_s, u"широкое"_s}}, true},
            {"no width", {{u"intent.width_mm"_s, 0}}, false},
            {"the widest window", {{u"intent.width_mm"_s, 20'000}}, true},
            {"a window wider than any", {{u"intent.width_mm"_s, 20'001}}, false},
            {"a question of 800 characters", {{question, QString(800, u'я')}}, true},
            {"a question of 801 characters", {{question, QString(801, u'я')}}, false},
            {"a question with an address", {{question, u"Смотрите WWW.пример"_s}}, false},
            {"a question with a control character", {{question, u"Какая\rвысота?"_s}}, false},
            {"a question for what is not missing",
                {{u"question_plan.batch.constraint_ids"_s, QJsonArray{u"missing:width_mm"_s}}}, false},
            {"no question although something is open", {{u"question_plan"_s, QJsonValue()}}, false},
            {"a question although all is clear", {{u"status"_s, u"valid"_s}}, false},
            {"no question when all is clear", {{u"status"_s, u"valid"_s}, {u"question_plan"_s, QJsonValue()}}, true},
            {"a newer intent in an older draft", {{u"contract_version"_s, u"3"_s}}, false},
            {"the first version of a draft",
                {{u"contract_version"_s, u"1"_s}, {u"question_plan"_s, absent}, {u"preview.geometry_source"_s, absent},
                    {u"intent.contract_version"_s, u"1"_s}, {u"intent.hardware_microvent_policy"_s, absent},
                    {u"intent.hardware_microvent"_s, absent}},
                true},
            {"nothing to choose from", {{candidates, QJsonArray()}}, false},
            {"too much to choose from", {{candidates, repeated(candidate, 6)}}, false},
            {"the colour as a position writes it", {{u"preview.window_config.lamination"_s, u"golden_oak"_s}}, false},
            {"a gap too wide", {{u"preview.profile_drawing.glazing_gap_mm"_s, 20.5}}, false},
            {"a frame that cannot be seen", {{u"preview.profile_drawing.frame_profile_visible_mm"_s, 0}}, false},
            {"a division at the edge", {{root + u".splitRatios"_s, QJsonArray{1}}}, false},
            {"a division without its second part", {{root + u".children"_s, QJsonArray{sectionOfDepth(0)}}}, false},
            {"a section at depth 5", {{root, sectionOfDepth(5)}}, true},
            {"a section at depth 6", {{root, sectionOfDepth(6)}}, false},
        });
}

TEST(Strictness, ofTurns)
{
    // An id is the prefix and 32 hexadecimal digits in lower case; the same digits in capitals are
    // refused.
    const QString digits = u"0123456789abcdef0123456789abcdef"_s;
    const QString id = u"clarification_id:"_s + digits;
    const QString marker = u"clarification_required"_s;
    // A turn that changed nothing has neither a draft nor a receipt. Both have to go together, and
    // the case "no change, but a draft" shows what happens if they stay.
    const Changes nothing{{u"draft"_s, QJsonValue()}, {u"applied_receipt"_s, QJsonValue()}};
    // Completes such a turn with its outcome and the rejected fields. A clarification announces
    // itself in these fields, by the marker and exactly one id.
    const auto unchanged = [&](const QString& outcome, const QJsonArray& rejected) {
        return nothing + Changes{{u"outcome"_s, outcome}, {u"rejected_fields"_s, rejected}};
    };
    // For the second id, id.chopped(1) + u'0' changes the last digit from f to 0, which gives
    // another id that is well formed, so the refusal is about there being two. Names of fields are
    // compared without the blanks around them: " width_mm " and "width_mm" are one field twice.
    // The receipt and the origin both have to name the draft of the answer, and an origin is
    // refused in version 1, which did not have it yet.
    check<AiProductTurnResponse>(samples::turn(),
        {
            {"the version as a number", {{u"contract_version"_s, 2}}, true},
            {"a clarification", unchanged(u"clarification"_s, {marker, id}), true},
            {"a clarification without its id", unchanged(u"clarification"_s, {marker}), false},
            {"a clarification with two ids", unchanged(u"clarification"_s, {marker, id, id.chopped(1) + u'0'}), false},
            {"a clarification with an id in capitals",
                unchanged(u"clarification"_s, {marker, u"clarification_id:"_s + digits.toUpper()}), false},
            {"a clarification that nobody asked for", unchanged(u"no_change"_s, {marker, id}), false},
            {"no change", unchanged(u"no_change"_s, {u"width_mm"_s}), true},
            {"no change, but a draft", {{u"outcome"_s, u"no_change"_s}, {u"rejected_fields"_s, QJsonArray()}}, false},
            {"one field twice", {{u"accepted_fields"_s, QJsonArray{u" width_mm "_s, u"width_mm"_s}}}, false},
            {"the receipt of another draft", {{u"applied_receipt.draft_id"_s, u"draft-2"_s}}, false},
            {"the origin of another draft", {{u"origin.state.draft_id"_s, u"draft-2"_s}}, false},
            {"a change without a provider", {{u"provider_status"_s, u"unavailable"_s}}, false},
            {"an origin before there were any", {{u"contract_version"_s, u"1"_s}}, false},
            {"an older answer", {{u"contract_version"_s, u"1"_s}, {u"origin"_s, absent}}, true},
        });
}

TEST(Strictness, ofCalculations)
{
    // Complete enough to be read as a warning. The blocker is the same reason with another
    // severity, so when it is refused among the warnings, only the severity can be the cause.
    const QJsonObject reason{
        {u"code"_s, u"c"_s}, {u"message"_s, u"м"_s}, {u"severity"_s, u"warning"_s}, {u"source"_s, u"resolved_core"_s}};
    const QJsonObject blocker = changed(reason, {{u"severity"_s, u"error"_s}});
    // A product that was not built has neither an amount nor a provenance. The pricing status is
    // left to the cases, since it decides between them: not_calculated fits, price_partial
    // contradicts the missing construction.
    const Changes notBuilt{{u"status"_s, u"partial"_s}, {u"resolved_status"_s, u"not_built"_s},
        {u"amount"_s, QJsonValue()}, {u"provenance"_s, QJsonValue()}};
    // Unlike the draft and the turn, the card does not take its version as a number. An amount and
    // blockers exclude each other, and a finished calculation has to have its amount. The highest
    // price of 1e9 is itself still allowed, and one hundredth more is refused.
    check<AiProductCalculationCard>(samples::calculationCard(),
        {
            {"the version as a number", {{u"contract_version"_s, 1}}, false},
            {"no amount although all is ready", {{u"amount"_s, QJsonValue()}}, false},
            {"an amount in spite of a blocker", {{u"blockers"_s, QJsonArray{blocker}}}, false},
            {"an error among the warnings", {{u"warnings"_s, QJsonArray{blocker}}}, false},
            {"50 warnings", {{u"warnings"_s, repeated(reason, 50)}}, true},
            {"51 warnings", {{u"warnings"_s, repeated(reason, 51)}}, false},
            {"the highest price", {{u"amount.total_price"_s, 1e9}}, true},
            {"a price above it", {{u"amount.total_price"_s, 1e9 + 0.01}}, false},
            {"dollars", {{u"amount.currency"_s, u"USD"_s}}, false},
            {"nothing built, nothing priced", notBuilt + Changes{{u"pricing_status"_s, u"not_calculated"_s}}, true},
            {"nothing built, but priced", notBuilt + Changes{{u"pricing_status"_s, u"price_partial"_s}}, false},
        });
}

TEST(Strictness, ofCommercialOffers)
{
    // Null says that the offer has no end, but an empty text is not another way to say so. The
    // context has to fit the kind of artifact: that of a preview is refused in an issued offer,
    // although it is valid by itself.
    check<AiCommercialArtifact>(samples::frozenArtifact(),
        {
            {"without an end", {{u"valid_until"_s, QJsonValue()}}, true},
            {"with a blank end", {{u"valid_until"_s, u""_s}}, false},
            {"the context of a preview", {{u"context"_s, samples::previewArtifact().value("context"_L1)}}, false},
        });
    // A preview without a base offer belongs to a new order. The order it was made from must still
    // have a revision, and 0 is none.
    check<AiCommercialArtifact>(samples::previewArtifact(),
        {
            {"of a new order", {{u"base_offer"_s, QJsonValue()}}, true},
            {"of no revision", {{u"context.observed_order_revision"_s, 0}}, false},
        });
    // The status and the artifact have to agree in both directions: ready needs an offer to show,
    // and blocked must not have one. In the blocked case the artifact is missing and the message
    // null, and neither is a fault.
    check<AiCommercialArtifactOpenResponse>(samples::openedArtifact(),
        {
            {"the version as a number", {{u"contract_version"_s, 1}}, false},
            {"ready, but nothing to show", {{u"artifact"_s, QJsonValue()}}, false},
            {"without a list of issues", {{u"issues"_s, QJsonValue()}}, true},
            {"blocked, but there is an offer", {{u"status"_s, u"blocked"_s}}, false},
            {"blocked", {{u"status"_s, u"blocked"_s}, {u"artifact"_s, absent}, {u"message"_s, QJsonValue()}}, true},
        });
    // Null in place of the list is read as an empty list of versions.
    check<AiCommercialOfferVersions>(
        samples::offerVersions(), {{"of which there are none", {{u"items"_s, QJsonValue()}}, true}});
}

TEST(Strictness, ofAnswersAboutAConstruction)
{
    // Takes the place of the whole purchase member when the prices are withheld. The message is
    // part of the contract: the same object with other words is refused.
    const QJsonObject hidden{
        {u"access"_s, u"hidden"_s}, {u"message"_s, u"Закупочные цены недоступны для вашей роли."_s}};
    const QString line = u"hardware_bom.lines.0"_s;
    const QString purchase = u"hardware_bom.purchase"_s;
    // Taken from the sample so that it is valid, and its only fault in the list below is to be
    // there twice.
    const QJsonValue element = samples::hardwarePrices().value("summary"_L1)["selected_elements"_L1][0];
    // The sash index and the two sizes belong together: all three may be null, for a part of no
    // sash, but one size alone may not. The price lines are matched with the hardware by line_key,
    // and prices are only accepted if the kind of question asks for them. The receipt and the
    // origin have to name the same tab and construction as the answer. The version is read as a
    // number for the answer, yet not for its receipt. The first version is only complete without
    // the members that came later.
    check<AiWorkspaceReadResponse>(samples::hardwarePrices(),
        {
            {"the version as a number", {{u"contract_version"_s, 2}}, true},
            {"the version of the receipt as a number", {{u"receipt.contract_version"_s, 1}}, false},
            {"a blank text that may be missing", {{line + u".article"_s, u""_s}}, false},
            {"a sash without one of its sizes", {{line + u".kly_mm"_s, QJsonValue()}}, false},
            {"a part of no sash",
                {{line + u".sash_index"_s, QJsonValue()}, {line + u".klg_mm"_s, QJsonValue()},
                    {line + u".kly_mm"_s, QJsonValue()}},
                true},
            {"one element twice", {{u"summary.selected_elements"_s, QJsonArray{element, element}}}, false},
            {"the price of another line", {{purchase + u".lines.0.line_key"_s, u"line-2"_s}}, false},
            {"prices that nobody asked for", {{u"question_kind"_s, u"technical_summary"_s}}, false},
            {"no prices for this member", {{purchase, hidden}}, true},
            {"a refusal in other words", {{purchase, changed(hidden, {{u"message"_s, u"Нельзя"_s}})}}, false},
            {"an answer to nothing", {{u"question_kind"_s, u"unsupported"_s}}, false},
            {"the receipt of another tab", {{u"receipt.workspace_generation"_s, 4}}, false},
            {"another construction", {{u"origin.state.workspace_fingerprint"_s, QString(64, u'9')}}, false},
            {"the first version",
                {{u"contract_version"_s, u"1"_s}, {u"material_costs"_s, absent},
                    {u"summary.selected_elements"_s, absent}, {line + u".sash_index"_s, absent},
                    {line + u".klg_mm"_s, absent}, {line + u".kly_mm"_s, absent}},
                true},
        });
    // The total is compared with some tolerance, as sums of prices may differ by a rounding. The
    // limit lies between these two cases: 7300.504 is still read, 7300.506 is not.
    check<AiWorkspaceReadResponse>(samples::materialPrices(),
        {
            {"a total off by a rounding", {{u"material_costs.total_purchase_price"_s, 7300.504}}, true},
            {"a wrong total", {{u"material_costs.total_purchase_price"_s, 7300.506}}, false},
        });
}

TEST(Strictness, ofPreparedAndConfirmedOrders)
{
    const QJsonValue nothing;
    // The beginning of a place, to which the cases add the member: price + u"status" is
    // "calculation.status".
    const QString price = u"calculation."_s;
    // All that has to change for a blocked preparation to be consistent: both statuses, the three
    // prices and the end of the token. The token itself stays. Cases add one change to these, and
    // as the later change wins, that one brings back a price or an end.
    const Changes blocked{{u"status"_s, u"blocked"_s}, {price + u"status"_s, u"blocked"_s},
        {price + u"unit_price"_s, nothing}, {price + u"line_total"_s, nothing}, {price + u"order_total"_s, nothing},
        {u"expires_at"_s, nothing}};
    // A ready preparation needs a token and a time when it ends, and a blocked one must not have
    // that time. The operation and the target go together: an addition needs its order, and a new
    // order must have none. Of the labels of the product, only some may be null: hardware may be
    // missing, the profile may not.
    check<AiWorkspaceActionPreparation>(samples::preparedAddition(),
        {
            {"ready, but for ever", {{u"expires_at"_s, nothing}}, false},
            {"ready without its token", {{u"confirmation_token"_s, u" "_s}}, false},
            {"blocked with a token that never ends", blocked, true},
            {"blocked, but to be confirmed", blocked + Changes{{u"expires_at"_s, u"2027-01-01T12:10:00Z"_s}}, false},
            {"a price in spite of a blocker", blocked + Changes{{price + u"unit_price"_s, 1}}, false},
            {"an addition to no order", {{u"target"_s, nothing}}, false},
            {"a new order inside another", {{u"operation"_s, u"create_order"_s}}, false},
            {"another construction", {{u"candidate_fingerprint"_s, QString(64, u'9')}}, false},
            {"without hardware", {{u"product.hardware_label"_s, nothing}}, true},
            {"without a profile", {{u"product.profile_label"_s, nothing}}, false},
        });
    // The route has to be exactly the page of the order in the same answer, with nothing after it.
    // The second case therefore takes the valid route of the sample and only appends a query. An
    // addition goes to an order that exists, so it must not name a new client.
    check<AiWorkspaceActionResult>(samples::addedPosition(),
        {
            {"another order's page", {{u"route"_s, u"/orders/1"_s}}, false},
            {"a page with a question", {{u"route"_s, textOf(samples::addedPosition(), u"route") + u"?a=1"_s}}, false},
            {"a new client for an old order", {{u"client_id"_s, u"c0000000-0000-0000-0000-000000000001"_s}}, false},
            {"a short number", {{u"order_number_display"_s, u"ФП-1428"_s}}, false},
        });
    // The limit itself is allowed: 100 is read and 101 refused.
    check<AiEligibleOrdersPage>(samples::eligibleOrders(),
        {
            {"pages of 0", {{u"limit"_s, 0}}, false},
            {"pages of 100", {{u"limit"_s, 100}}, true},
            {"pages of 101", {{u"limit"_s, 101}}, false},
        });
    // A floor may be below the ground, down to -10, and may be given in digits as a text. The
    // calculation has to be about the draft of the preparation. As with an addition, changing the
    // status to blocked is not enough while the time of expiry is still there.
    check<AiCreateOrderPreparation>(samples::preparedOrder(),
        {
            {"in the deepest cellar", {{u"order.floor"_s, -10}}, true},
            {"below it", {{u"order.floor"_s, -11}}, false},
            {"a floor in digits", {{u"order.floor"_s, u"5"_s}}, true},
            {"an offer that nobody asked for", {{u"effect.issues_commercial_offer"_s, true}}, false},
            {"the price of another draft", {{u"calculation.draft_id"_s, u"draft-2"_s}}, false},
            {"blocked, but to be confirmed", {{u"status"_s, u"blocked"_s}}, false},
            {"blocked with a token that never ends", {{u"status"_s, u"blocked"_s}, {u"expires_at"_s, nothing}}, true},
        });
    // The opposite of an added position: creating an order has to name its client.
    check<AiCreateOrderResult>(samples::createdOrder(), {{"without a client", {{u"client_id"_s, nothing}}, false}});
}

TEST(Strictness, ofTheChat)
{
    // Replaces all blocks of the sample by this one, so that a refusal or a value can only come
    // from it. It is one change and can be joined with others, such as another version.
    const auto only = [](const QJsonObject& block) { return QPair(u"blocks"_s, QJsonValue(QJsonArray{block})); };
    // Reads without catching anything: for the checks of values below a refusal is a failure of
    // the test.
    const auto chat = [](const Changes& changes) {
        return readContract<AiChatResponse>(changed(samples::chat(), changes));
    };
    const QJsonObject item{{u"created_at"_s, u"2027-01-01T12:00:00Z"_s}, {u"updated_at"_s, u"2027-01-01T12:00:00Z"_s},
        {u"observed_at"_s, u"2027-01-01T12:00:00Z"_s}, {u"title"_s, u"Позвонить"_s}, {u"priority"_s, 3}};
    // The 5 is no item and stands there on purpose; it must not spoil the item before it.
    const QJsonObject attention{{u"type"_s, u"attention_list"_s}, {u"items"_s, QJsonArray{item, 5}}};
    // Numbers and texts are exchanged here: the id is a number and the count a text. They are read
    // as the text "7" and the number 2.
    const QJsonObject order{{u"type"_s, u"order_card"_s},
        {u"item"_s, QJsonObject{{u"id"_s, 7}, {u"revision"_s, 3}, {u"items_count"_s, u"2"_s}}}};
    // Has only the kind and the transition. That is enough at the version of the sample, but
    // version 2 refuses the same block.
    const QJsonObject request{
        {u"type"_s, u"workspace_request"_s}, {u"artifact_kind"_s, u"product_draft"_s}, {u"transition"_s, u"replace"_s}};
    const QJsonValue route = samples::chat().value("blocks"_L1)[0];

    // What a person would see is read leniently: blocks that are no list give an empty answer, and
    // a block of an unknown type is kept as unsupported together with the name of its type. An
    // unknown kind of text becomes a system text, and a title of null is replaced by a fixed one.
    EXPECT_TRUE(chat({{u"blocks"_s, u"нет"_s}}).blocks.isEmpty());
    EXPECT_EQ(chat({only({{u"type"_s, u"hologram"_s}})}).first<AiUnsupportedBlock>()->type, u"hologram"_s);
    EXPECT_EQ(chat({only({{u"type"_s, u"text"_s}, {u"kind"_s, u"warning"_s}})}).first<AiTextBlock>()->kind,
        AiTextKind::system);
    EXPECT_EQ(
        chat({only({{u"type"_s, u"unavailable"_s}, {u"title"_s, QJsonValue()}})}).first<AiUnavailableBlock>()->title,
        u"Supervisor временно недоступен"_s);
    EXPECT_EQ(chat({only(attention)}).first<AiAttentionListBlock>()->items.first().title, u"Позвонить"_s);
    const AiOrderSummaryItem read = chat({only(order)}).first<AiOrderCardBlock>()->item;
    EXPECT_EQ(read.id, u"7"_s);
    EXPECT_EQ(read.itemsCount, 2);

    // The lenient reading ends where something would be opened or attributed wrongly. A single
    // item without its time of observation refuses the whole answer, a route has to lead to the
    // page of its own order, and the origin has to belong to the conversation. Blocks also have to
    // suit the version: the sample has an offer among them, so changing the version to 2 is enough
    // for a refusal. For version 1 the origin is removed too, and the route is left as the only
    // block.
    check<AiChatResponse>(samples::chat(),
        {
            {"something to attend to, nobody knows since when",
                {only(changed(attention, {{u"items.0.observed_at"_s, absent}}))}, false},
            {"a new draft as older servers ask for it", {only(request)}, true},
            {"the same from a server of version 2", {{u"contract_version"_s, u"2"_s}, only(request)}, false},
            {"an offer from a server of version 2", {{u"contract_version"_s, u"2"_s}}, false},
            {"a route from a server of version 1",
                {{u"contract_version"_s, u"1"_s}, {u"origin"_s, absent}, only(route.toObject())}, false},
            {"the page of another order", {{u"blocks.1.route"_s, u"/orders/7"_s}}, false},
            {"the origin of another conversation", {{u"origin.state.conversation_id"_s, u"conversation-2"_s}}, false},
            {"the origin of an open offer", {{u"origin"_s, samples::frozenArtifact().value("context"_L1)}}, true},
            {"an origin of an unknown kind", {{u"origin.kind"_s, u"invoice"_s}}, false},
        });
}

TEST(Strictness, readsPeoplesNumbers)
{
    // Goes through a whole draft, so the number is read by the same rules as in a real answer.
    const auto width = [](const QJsonValue& value) {
        return readContract<AiProductDraft>(changed(samples::draft(), {{u"intent.width_mm"_s, value}})).intent.widthMm;
    };
    EXPECT_EQ(width(u"1200"_s), 1200);
    // The fraction is cut off, not rounded: 1200.9 gives 1200.
    EXPECT_EQ(width(1200.9), 1200);
    // Words give no width instead of an error, as people may write anything there. The draft as a
    // whole is still read.
    EXPECT_EQ(width(u"широкое"_s), std::nullopt);
}

// Each level that is read adds its own name in front, so the message leads from the whole answer
// down to the faulty member. Elements of a list appear as [0] in it, while the changes above write
// the same place as ".0.".
TEST(Strictness, namesThePlaceOfAFault)
{
    try {
        readContract<AiProductTurnResponse>(changed(samples::turn(), {{u"draft.missing_fields.0.code"_s, u""_s}}));
        ADD_FAILURE();
    } catch (const FormatError& error) {
        // Compares the full text, so a new wording of the message has to be followed here.
        EXPECT_STREQ(error.what(), "draft.missing_fields[0].code is no text");
    }
}

} // namespace strictness_test
