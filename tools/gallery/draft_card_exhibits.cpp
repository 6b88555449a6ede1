/*
 * Lays out draft cards and calculation cards side by side in the states they can meet: complete,
 * expired, without a preview, ready, partial and blocked. One sample draft is the base for all the
 * draft cards; the variants are copies with single fields emptied, so a difference between cards
 * comes from that field or from the card form. A shared helper fixes the widths and places the
 * cards on a page.
 */
#include "assistant/draft_view/calculation_card_view.h"
#include "assistant/draft_view/product_draft_card.h"
#include "construction/construction.h"
#include "tools/gallery/exhibit.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

// The window is described twice, once as the construction behind the preview and once as the
// intent in words and millimetres. Nothing links the two, so a change of size or sections has to
// be made in both.
AiProductDraft sampleDraft()
{
    // Ratios of 0.5 and 0.5 split the 1300 mm width into two sections of 650 mm. The first keeps
    // the default opening and the second is turn-tilt, matching the two sections of the intent.
    const Construction window{.width = 1300,
        .height = 1400,
        .rootSection = initSectionNode({.splitDirection = SplitDirection::vertical,
            .splitRatios = {0.5, 0.5},
            .children = {SectionNode{}, SectionNode{.openingType = OpeningType::turnTilt}}})};
    const auto source = [](const QString& field, const QString& verification) {
        return AiIntentSourceRef{
            .field = field, .verification = verification, .excerpt = u"окно 1300 на 1400, правая открывается"_s};
    };
    // The ambiguous status goes with the one field that still has three candidates. Of the two
    // issues only the first is marked as a warning, so both kinds appear. The expiry is counted
    // from the moment of the call, so the sample is always a day from running out.
    return {.draftId = u"sample"_s,
        .intent = {.widthMm = 1300,
            .heightMm = 1400,
            .splitDirection = u"vertical"_s,
            .sections = {{.openingType = u"fixed"_s}, {.openingType = u"turn_tilt"_s}},
            .sourceRefs = {source(u"width_mm"_s, u"server_verified_current_turn"_s),
                source(u"sections[1].opening_type"_s, u"client_transient"_s)}},
        .profileSystem = AiCatalogMatch{.label = u"Профиль 70 мм"_s},
        .finishLabel = u"Белый"_s,
        .ambiguousFields = {{.field = AiProductCatalogField::glassType,
            .label = u"Стеклопакет"_s,
            .query = u"двухкамерный"_s,
            .candidates = {{u"1"_s, u"4М1-10-4М1-10-4И"_s}, {u"2"_s, u"4М1-12-4М1-12-4И"_s},
                {u"3"_s, u"Мультифункциональный 4СПД-14-4М1-14-4И"_s}}}},
        .validationIssues = {{.message = u"Створка шире 900 мм: проверьте вес стеклопакета."_s, .isWarning = true},
            {.message = u"Фурнитура не выбрана."_s}},
        .status = AiProductDraftStatus::ambiguous,
        .preview = AiDraftPreview{.geometrySource = AiProductPreviewGeometrySource::neutralDraft,
            .windowConfig = window.toJson()},
        .expiresAt = QDateTime::currentDateTimeUtc().addDays(1)};
}

// The cards must be freshly made, as the page's layout takes them over. Top alignment lets each
// keep its own height, and the closing stretch takes the spare width, so cards stay at the left at
// exactly the given width.
QWidget* pageWith(std::initializer_list<QWidget*> cards, int width)
{
    auto* page = new QWidget;
    auto* row = rowIn(page, 24, {24, 24, 24, 24});
    for (QWidget* card : cards) {
        card->setFixedWidth(width);
        row->addWidget(card, 0, Qt::AlignTop);
    }
    row->addStretch();
    return page;
}

QWidget* wideDraftCard()
{
    return pageWith({new ProductDraftCard(sampleDraft(), DraftCardForm::full)}, 720);
}

QWidget* draftCards()
{
    // Three cases of the optional preview: the plain sample has one with a drawing, `expired`
    // keeps the preview but empties its configuration, and `bare` has none. Writing through the
    // arrow relies on sampleDraft() filling the preview. The expiry is cleared to a null date, not
    // set to a past one.
    AiProductDraft expired = sampleDraft(), bare = sampleDraft();
    expired.expiresAt = {};
    expired.preview->windowConfig = {};
    bare.preview.reset();
    return pageWith(
        {new ProductDraftCard(sampleDraft(), DraftCardForm::full), new ProductDraftCard(expired, DraftCardForm::brief),
            new ProductDraftCard(bare, DraftCardForm::full)},
        380);
}

QWidget* calculationCards()
{
    const AiCalculationReason reason{u"Фурнитура не выбрана, её цена не учтена."_s};
    const AiCalculationProvenance provenance{
        .resolvedBuilderVersion = u"5.2"_s, .pricingCategory = u"standard_windows"_s};
    auto* ready = new CalculationCardView({.status = AiProductCalculationStatus::ready,
        .amount = AiCalculationAmount{41'250.5},
        .warnings = {reason},
        .provenance = provenance});
    // Called after construction, which is why this card has a variable while the other two are
    // made in place.
    ready->offerOrder(true);
    // The last card is given no status, so it keeps the default of its type and shows two blockers
    // with the same text.
    return pageWith(
        {ready, new CalculationCardView({.status = AiProductCalculationStatus::partial, .warnings = {reason}}),
            new CalculationCardView({.blockers = {reason, reason}})},
        380);
}

const Exhibit wideCard(u"assistant-draft-card"_s, wideDraftCard);
const Exhibit narrowCards(u"assistant-draft-cards"_s, draftCards);
const Exhibit prices(u"assistant-calculations"_s, calculationCards);

} // namespace
