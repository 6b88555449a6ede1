#pragma once

#include "documents/design/document_design_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class DocumentDesignForm;
class IconButton;
class LoadView;
class ElidedLabel;

// "Оформление документов", for the owner of a company.
class DocumentDesignScreen : public Page {
    Q_OBJECT

public:
    explicit DocumentDesignScreen(const Services& services, QWidget* parent = nullptr);

    bool hasUnsavedWork() const override { return state_.isDirty(); }

private:
    void refresh();

    Services services_;
    ScreenDialogs dialogs_{*this};
    DocumentDesignState state_;
    IconButton* reload_;
    ElidedLabel* refusal_;
    DocumentDesignForm* form_;
    LoadView* view_;
};
