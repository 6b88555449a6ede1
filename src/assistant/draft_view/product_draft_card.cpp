/*
 * Shows one draft as a card whose middle and end depend on the form: the full form has a picture,
 * a summary, sources and buttons, the others a summary alone. The card keeps its own copy of the
 * draft, which the methods here read but do not change, so another draft needs another card.
 * setBusy() renews what depends on expiry or on a running request. Choices and button presses are
 * passed on as the card's own signals.
 */
#include "assistant/draft_view/product_draft_card.h"

#include "assistant/draft_view/draft_calculate_actions.h"
#include "assistant/draft_view/draft_choices.h"
#include "assistant/draft_view/draft_issues_box.h"
#include "assistant/draft_view/draft_preview.h"
#include "assistant/draft_view/draft_preview_notes.h"
#include "assistant/draft_view/draft_sources.h"
#include "assistant/draft_view/draft_status_chip.h"
#include "assistant/draft_view/draft_summary.h"
#include "assistant/drafts/product_draft_tab.h"
#include "ui/beside_or_below.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

// Used for the card itself and again for the width at which its parts fit side by side.
static constexpr int fullPadding = 13;

ProductDraftCard::ProductDraftCard(AiProductDraft draft, DraftCardForm form, QWidget* parent)
    : Card({.padding = form == DraftCardForm::technical ? 16 : fullPadding, .radius = 12, .isTinted = true}, parent),
      draft_(std::move(draft))
{
    // From here on the member has to be read, since the parameter has been moved from.
    setElementKey(this, u"ai-product-draft-"_s + draft_.draftId);
    // Gives the card its layout, which the add functions reach through layout(), so it must come
    // before them.
    auto* column = columnIn(this, 12);
    addHead();
    addPreviewNotes();
    if (form == DraftCardForm::full)
        addPictureAndSummary();
    else if (form == DraftCardForm::brief)
        column->addWidget(new DraftShortSummary(draft_));
    else
        column->addWidget(new DraftSummary(draft_));
    // Created even with nothing to choose and merely hidden, so setBusy() can use it without a
    // check.
    choices_ = new DraftChoices(draft_.ambiguousFields);
    choices_->setVisible(!draft_.ambiguousFields.isEmpty());
    column->addWidget(choices_);
    connect(choices_, &DraftChoices::chosen, this, &ProductDraftCard::chosen);
    issues_ = new DraftIssuesBox(draft_);
    column->addWidget(issues_);
    if (form == DraftCardForm::full)
        addActions();
    // Stands last because it uses the status chip, the choices and the issues box. It also sets
    // the accessible name and the first state of the buttons.
    setBusy(false);
}

void ProductDraftCard::addHead()
{
    auto* head = new QWidget;
    auto* row = rowIn(head, 10);
    row->addWidget(new IconView(u"window"_s, 24, &UiColors::main));
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(u"Черновик изделия"_s, {.weight = Weight::bold}));
    texts->addWidget(noteLabel(u"Предпросмотр намерения · без расчёта и записи"_s));
    status_ = new DraftStatusChip(draft_.status, isDraftExpired(draft_));
    row->addWidget(status_);
    layout()->addWidget(head);
}

void ProductDraftCard::addPreviewNotes()
{
    const QStringList notes = draftPreviewNotes(draft_);
    // All notes share one box as running text; without notes there is no box.
    if (!notes.isEmpty())
        layout()->addWidget(
            setElementKey(new NoteBox({.text = notes.join(u' ')}), u"ai-product-preview-neutral-label"_s));
}

void ProductDraftCard::addPictureAndSummary()
{
    // The threshold is stated for the whole card, but the parts get only what its padding leaves:
    // 620 less 13 on either side is 594.
    constexpr int leastWidthForBeside = 620 - 2 * fullPadding;
    auto* parts = new QWidget;
    auto* places = new BesideOrBelow(
        parts, {.leastWidth = leastWidthForBeside, .gap = 14, .firstWidth = DraftPreview::besideWidth});
    places->addWidget(new DraftPreview(draft_));
    places->addWidget(new DraftSummary(draft_));
    layout()->addWidget(parts);
}

void ProductDraftCard::addActions()
{
    if (!draft_.intent.sourceRefs.isEmpty())
        layout()->addWidget(new DraftSourcesCard(draft_.intent.sourceRefs));
    buttons_ = new DraftCalculateActions;
    layout()->addWidget(buttons_);
    connect(buttons_, &DraftCalculateActions::calculationWanted, this, &ProductDraftCard::calculationWanted);
    connect(buttons_, &DraftCalculateActions::cancelWanted, this, &ProductDraftCard::cancelWanted);
}

void ProductDraftCard::setBusy(bool isBusy)
{
    // Asked anew at each call, for a draft can expire while its card is on the screen. Chip,
    // spoken name, choices and issues all follow this one answer, so they agree with each other.
    const bool isExpired = isDraftExpired(draft_);
    status_->set(draft_.status, isExpired);
    setAccessibleName(u"Черновик изделия. "_s + draftStatusLabel(draft_.status, isExpired));
    choices_->setEnabled(!isBusy && !isExpired);
    issues_->setExpired(isExpired);
    // Only the full form has buttons.
    if (buttons_)
        buttons_->set(draft_, isBusy);
}
