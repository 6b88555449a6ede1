#pragma once

#include "assistant/contracts/product_draft.h"
#include "ui/controls/card.h"

class DraftCalculateActions;
class DraftChoices;
class DraftIssuesBox;
class DraftStatusChip;

enum class DraftCardForm {
    full, // the drawing, all that is known and where it comes from, and what can be done with it
    brief, // four lines, beside the draft itself
    technical // no drawing and no actions: in a dialog about the draft
};

// What the service has understood of a window, what is missing, and the choices that it leaves to the member. A draft
// never changes: the next one is shown by a card of its own.
class ProductDraftCard : public Card {
    Q_OBJECT

public:
    ProductDraftCard(AiProductDraft draft, DraftCardForm form, QWidget* parent = nullptr);

    void setBusy(bool isBusy); // nothing can be chosen or calculated; call it also when time has passed

signals:
    void chosen(AiProductCatalogField field, const QString& candidateId);
    void calculationWanted();
    void cancelWanted();

private:
    void addHead();
    void addPreviewNotes();
    void addPictureAndSummary();
    void addActions();

    AiProductDraft draft_;
    DraftStatusChip* status_;
    DraftCalculateActions* buttons_ = nullptr; // in the full form only
    DraftChoices* choices_;
    DraftIssuesBox* issues_;
};
