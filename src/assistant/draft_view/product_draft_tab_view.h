#pragma once

#include <QPointer>
#include <QWidget>

class AiAssistantController;
class AiProductDraftTab;
class DraftDrawing;
class ElidedLabel;
class QStackedLayout;
class StatePanel;

// The workspace of one draft. Made when its tab first comes to the front, and kept with it.
class ProductDraftTabView : public QWidget {
    Q_OBJECT

public:
    ProductDraftTabView(AiAssistantController& assistant, AiProductDraftTab& tab);

private:
    void refresh();

    AiAssistantController& assistant_; // whatever a button starts goes through it
    QPointer<AiProductDraftTab> tab_; // ends before its view does
    ElidedLabel *title_, *details_;
    QStackedLayout* picture_;
    DraftDrawing* drawing_;
    StatePanel* unsized_;
};
