/*
 * Checks how print settings are chosen, packed for sending and held within limits. The first tests
 * take the preset of a document type through JSON and back, then into a request body, where
 * impossible combinations throw. The others start from the state of the print dialog: it is parsed
 * from an answer, its discount is cut to what an offer allows, and it decides whether a document
 * may be printed or issued. No window is opened; plain values go in and come out.
 */
#include "documents/print_dialog/print_dialog_state.h"

#include <gtest/gtest.h>

namespace print_options_test {

using namespace Qt::StringLiterals;

TEST(PrintOptions, aDocumentOpensWithItsOwnParts)
{
    const struct {
        QString type;
        QString preset;
        // Pointers to members let one loop read whichever flags a row names. A flag in neither
        // list is not checked for that row.
        QList<bool PrintOptions::*> on, off;
    } cases[] = {
        {u"production_specification"_s, u"chief_standard"_s, {&PrintOptions::showComments, &PrintOptions::showDrawing},
            {&PrintOptions::showAudit}},
        {u" production_specification_v2 "_s, u"client_view"_s,
            {&PrintOptions::showGlassUnits, &PrintOptions::showHardware, &PrintOptions::pageBreakPerPosition},
            {&PrintOptions::showProfileCuts, &PrintOptions::showWarnings, &PrintOptions::showComments}},
        {u"glass_order_nonstandard"_s, u"glass_shop"_s, {&PrintOptions::showGroupTotals, &PrintOptions::showTotalPrice},
            {&PrintOptions::showGlassUnits, &PrintOptions::showDrawing, &PrintOptions::pageBreakPerPosition}},
        {u"assembly_specification"_s, u"standard"_s, {&PrintOptions::showDrawing, &PrintOptions::showTotalPrice},
            {&PrintOptions::showGroupTotals, &PrintOptions::showGlassUnits, &PrintOptions::showWarnings}},
        {u"spross_layout"_s, u"spross_shop"_s, {&PrintOptions::showGlassUnits, &PrintOptions::showWarnings},
            {&PrintOptions::showHardware, &PrintOptions::showPositionPrices}},
    };
    for (const auto& [type, preset, on, off] : cases) {
        // The second row has spaces around its type and a version at its end; neither may keep it
        // from getting `client_view`.
        const PrintOptions options = presetPrintOptionsFor(parseDocumentType(type));
        EXPECT_EQ(options.presetId, preset);
        for (bool PrintOptions::*part : on)
            EXPECT_TRUE(options.*part) << qPrintable(type);
        for (bool PrintOptions::*part : off)
            EXPECT_FALSE(options.*part) << qPrintable(type);
        EXPECT_EQ(parsePrintOptions(printOptionsJson(options)), options); // nothing is lost on the way
    }
}

TEST(PrintOptions, whatCannotBeAskedForIsRefusedBeforehand)
{
    // The preset and the body are both made inside the lambda, so a refusal from either one
    // satisfies EXPECT_THROW.
    const auto ask = [](DocumentType type, const QString& scope, const QStringList& ids) {
        return printRequestBody({presetPrintOptionsFor(type, scope), ids}, u"7"_s);
    };
    EXPECT_THROW(ask(DocumentType::assemblySpecification, u"order"_s, {}), std::invalid_argument);
    // An id made of blanks counts as no id, so nothing is selected here.
    EXPECT_THROW(ask(DocumentType::glassOrder, u"selected_items"_s, {u" "_s}), std::invalid_argument);
    // The scope `item` takes a single id; two are refused, not cut down to the first.
    EXPECT_THROW(ask(DocumentType::glassOrder, u"item"_s, {u"1"_s, u"2"_s}), std::invalid_argument);
    // Scope and ids are trimmed before they are used: " item " is accepted, and " 1 " is sent as
    // "1".
    EXPECT_EQ(ask(DocumentType::glassOrder, u" item "_s, {u" 1 "_s})["context"_L1]["item_ids"_L1], QJsonArray{u"1"_s});
}

TEST(PrintDialogState, whatTheAnswerIsAboutCountsMoreThanTheOptionsInIt)
{
    // The outer type wins over the one inside `options`. The inner preset goes with it: `custom`
    // is replaced by the preset of a glass order.
    const PrintDialogState state = parsePrintDialogState({{u"document_type"_s, u"glass_order"_s},
        {u"options"_s, QJsonObject{{u"document_type"_s, u"spross_layout"_s}, {u"preset_id"_s, u"custom"_s}}}});
    EXPECT_EQ(state.options.documentType, DocumentType::glassOrder);
    EXPECT_EQ(state.options.presetId, u"chief_standard"_s);
    // A text in place of a bool is an error; it is not read as true or false.
    EXPECT_THROW(parsePrintDialogState({{u"can_export_pdf"_s, u"yes"_s}}), FormatError);
}

TEST(PrintDialogState, aDiscountStaysWithinWhatTheOfferAllows)
{
    const PrintOptions wanted{.hasCustomerDiscount = true, .customerDiscountPercent = 40};
    // With 40 wanted, a limit of 150 leaves 40 and a limit of 15.5 cuts it to 15.5. A limit that
    // is zero, negative or absent switches the discount off and clears the percentage too, so no
    // stale 40 stays behind.
    const std::tuple<std::optional<double>, bool, double> cases[] = {
        {150, true, 40}, {15.5, true, 15.5}, {0, false, 0}, {-3, false, 0}, {std::nullopt, false, 0}};
    for (const auto& [most, isOn, percent] : cases) {
        const PrintOptions got = reconcileCustomerDiscount(wanted, {.discountMaxPercent = most});
        EXPECT_EQ(got.hasCustomerDiscount, isOn);
        EXPECT_EQ(got.customerDiscountPercent, percent);
    }
}

TEST(PrintDialogState, anIssuedOfferIsPrintedAlthoughItsPositionsAreBlocked)
{
    const PrintDialogState blocked{
        .options = presetPrintOptionsFor(DocumentType::commercialProposal), .totalPositions = 2, .blockedPositions = 1};
    EXPECT_TRUE(canRunDocumentAction(DocumentType::commercialProposal, true, blocked));
    EXPECT_FALSE(canRunDocumentAction(DocumentType::commercialProposal, false, blocked));
    // The number in the hint is that of the blocked positions, 1, not the total of 2.
    EXPECT_EQ(blockedPositionsHint(DocumentType::commercialProposal, blocked),
        u"Нет цены у 1 позиции: новое КП пока нельзя выдать"_s);
    EXPECT_FALSE(canRunDocumentAction(DocumentType::glassOrder, true, blocked)); // the answer is about another document
}

} // namespace print_options_test
