#pragma once

#include "documents/design/document_design_state.h"
#include "ui/pages/scroll_page.h"

class Button;
class ColorSwatches;
class DocumentTemplateCard;
class ElidedLabel;
class PictureBox;
class QBoxLayout;
class TextField;

// Everything on the screen that can be changed.
class DocumentDesignForm : public ScrollPage {
    Q_OBJECT

public:
    explicit DocumentDesignForm(DocumentDesignState& state, QWidget* parent = nullptr);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    struct Input {
        DesignText place;
        TextField* field;
        QString (*check)(const QString&); // or nothing
    };
    struct Buttons {
        Button *upload, *removeLogo, *preview, *save, *reset;
    };

    QWidget* buildLogo();
    QWidget* buildRequisites();
    QWidget* buildTemplates();
    QWidget* buildColors();
    QWidget* buildActions();
    void refresh();
    void refreshLogo();
    void refreshTemplates();
    bool validate();

    DocumentDesignState& state_;
    QList<Input> inputs_;
    Buttons buttons_ = {};
    PictureBox* logo_ = nullptr;
    ElidedLabel* logoSize_ = nullptr;
    QWidget* templates_ = nullptr;
    QList<DocumentTemplateOption> shownTemplates_;
    QList<DocumentTemplateCard*> cards_;
    ColorSwatches* colors_ = nullptr;
    ElidedLabel *otherTemplate_ = nullptr, *otherColor_ = nullptr; // what a colleague has saved meanwhile
    QBoxLayout *logoRow_ = nullptr, *actionRow_ = nullptr;
    std::optional<bool> isCompact_;
};
