#pragma once

#include "assistant/drafts/product_draft_tab.h"

#include <QPointer>
#include <QWidget>

class AiAssistantController;
class BusyRing;
class Button;
class CalculationCardView;
class DraftOrderActions;
class ElidedLabel;
class ProductDraftCard;
class WorkspaceInfoRows;

// All that is known about the draft in front and its window: what the member said, what it costs, what Core has made of
// it, and what can be done next. It follows the draft.
class WorkspaceTechnicalInfo : public QWidget {
    Q_OBJECT

public:
    WorkspaceTechnicalInfo(AiAssistantController& assistant, AiProductDraftTab& tab);

signals:
    void hardwareWanted(); // its composition and purchase prices

private:
    void addState();
    void addOrderActions();
    void refresh();
    void refreshCalculation();
    void refreshState();
    void closeDialogAndResolveChoice(AiProductCatalogField field, const QString& candidateId);

    AiAssistantController& assistant_;
    QPointer<AiProductDraftTab> tab_;
    ProductDraftCard* draft_;
    QWidget* calculationPlace_;
    QString calculationId_; // of the card that is shown
    BusyRing* progress_;
    ElidedLabel *pending_, *notice_, *unconfirmed_, *message_;
    WorkspaceInfoRows* rows_;
    Button* hardware_;
    DraftOrderActions* orderButtons_;
};
