/*
 * Declares the widget that shows one commercial offer and lets it be saved, printed or exchanged
 * for another version. It borrows the assistant and the tab, while the helpers for document
 * actions are its own members. refresh() is the one place where their state is carried over to the
 * widgets.
 */
#pragma once

#include "documents/document_operations.h"
#include "documents/screen_outlet.h"
#include "ui/dialogs/notices.h"

#include <QPointer>
#include <QWidget>

class AiAssistantController;
class AiCommercialArtifactTab;
class Button;
class ElidedLabel;
class IconButton;
class NoteBox;
class PdfView;
class QBoxLayout;
class QStackedLayout;
class StatePanel;

// The workspace of one commercial offer: its pages, what they are, and what can be done with them.
class CommercialOfferPdfView : public QWidget {
    Q_OBJECT

public:
    CommercialOfferPdfView(AiAssistantController& assistant, AiCommercialArtifactTab& tab);

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void addHeader(QBoxLayout* column);
    void addPages(QBoxLayout* column);
    void refresh();
    void showPages();
    // A new tab for a preview, another load in the same tab for an issued offer.
    void reload();
    Task<> openOfferVersions();
    Task<> saveCommercialOfferTabPdf();
    Task<> printCommercialOfferTabPdf();
    Task<> deliver(DocumentAction action);

    AiAssistantController& assistant_;
    QPointer<AiCommercialArtifactTab> tab_; // ends before its view does
    // outlet_ and notices_ must stay above actions_: members are built in the order of
    // declaration, and actions_ is given both.
    ScreenOutlet outlet_;
    ScreenNotices notices_;
    DocumentOperations actions_;
    // Set from the press until the list has come or failed; blocks a second listing.
    bool isListingVersions_ = false;
    QBoxLayout* header_ = nullptr;
    ElidedLabel* description_ = nullptr;
    Button* versions_ = nullptr;
    IconButton *save_ = nullptr, *print_ = nullptr;
    NoteBox *stale_ = nullptr, *failed_ = nullptr;
    QStackedLayout* content_ = nullptr;
    QWidget* waiting_ = nullptr;
    StatePanel* missing_ = nullptr;
    PdfView* pages_ = nullptr; // once they are here
};
