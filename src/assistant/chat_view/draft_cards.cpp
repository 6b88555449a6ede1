/*
 * Makes the chat's cards for a product draft and for a calculation. The draft card's signals go
 * straight to the assistant, and each change of the assistant's state decides anew whether the
 * card accepts presses.
 */
#include "assistant/chat_view/block_views.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/calculation_card_view.h"
#include "assistant/draft_view/product_draft_card.h"

// A card offers its buttons only while its draft is the one in front: they act on that one.
QWidget* draftCardView(const AiProductDraft& draft, const BlockPlace& place)
{
    AiAssistantController& assistant = place.assistant;
    auto* card = new ProductDraftCard(draft, place.isDraftBeside ? DraftCardForm::brief : DraftCardForm::full);
    QObject::connect(card, &ProductDraftCard::chosen, &assistant, &AiAssistantController::resolveDraftChoice);
    QObject::connect(card, &ProductDraftCard::calculationWanted, &assistant, &AiAssistantController::calculateDraft);
    QObject::connect(card, &ProductDraftCard::cancelWanted, &assistant, &AiAssistantController::cancelActiveDraft);
    // The id is copied because the card outlives the draft reference. With no tab in front,
    // isInFront is false and the condition stops before it touches tab.
    const auto refresh = [card, &assistant, id = draft.draftId] {
        const AiProductDraftTab* tab = assistant.activeProductDraftTab();
        const bool isInFront = tab && tab->draft() && tab->draft()->draftId == id;
        card->setBusy(!isInFront || assistant.isBusy() || tab->isClarificationPending());
    };
    // With card as the context, Qt drops the connection when the card is destroyed, so the
    // captured pointer is not used afterwards.
    QObject::connect(&assistant, &State::changed, card, refresh);
    refresh();
    return card;
}

QWidget* calculationView(const AiProductCalculationCard& card)
{
    return new CalculationCardView(card);
}
