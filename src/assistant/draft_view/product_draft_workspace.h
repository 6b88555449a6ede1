#pragma once

#include <QPointer>
#include <QWidget>

class AiAssistantController;
class AiProductDraftTab;
class ConstructorEditor;
class DraftWorkspacePanel;
class QSettings;
class QStackedLayout;
class StatePanel;

// What can be done with a draft: its constructor, or what stands in its way.
class ProductDraftWorkspace : public QWidget {
    Q_OBJECT

public:
    ProductDraftWorkspace(AiAssistantController& assistant, AiProductDraftTab& tab, QSettings& preferences);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();
    QWidget* partToShow();
    QWidget* constructorLayout();
    void refreshAwaitingPreview();
    void retryDraftTabCatalogs();

    AiAssistantController& assistant_; // whatever a button starts goes through it
    QSettings& preferences_;
    QPointer<AiProductDraftTab> tab_; // ends before its view does
    QStackedLayout* parts_;
    QWidget *refusal_, *loading_, *layout_;
    StatePanel *failure_, *awaitingPreview_;
    DraftWorkspacePanel* panel_;
    QStackedLayout* drawing_; // below the panel: the constructor, or what the draft lacks for it
    ConstructorEditor* editor_ = nullptr; // made when there is first something to edit
};
