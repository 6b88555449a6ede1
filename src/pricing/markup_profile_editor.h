#pragma once

#include "pricing/markup_profile.h"
#include "ui/dialogs/sending_dialog.h"

class ChoiceChip;
class MarkupRuleRow;
class PercentField;
class TextField;

// Name, base markup, and the markup of each price group by category.
class MarkupProfileEditor : public SendingDialog<MarkupProfileForm> {
    Q_OBJECT

public:
    MarkupProfileEditor(const MarkupProfileForm& profile, Sending<MarkupProfileForm> sending);

    bool hasUnsavedWork() const override { return form() != shown_; }

private:
    QWidget* categoryChips();
    QWidget* rulesOf(const QString& category);
    void showCategory(const QString& category);
    void refreshDefaultRuleInputs();
    MarkupProfileForm form() const;
    void saveMarkupProfile();

    MarkupProfileForm shown_;
    TextField* name_;
    PercentField* base_;
    QMap<QString, ChoiceChip*> chips_;
    QMap<QString, QWidget*> categories_;
    QMap<MarkupProfileForm::Key, MarkupRuleRow*> rules_;
};
