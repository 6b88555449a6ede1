#pragma once

#include "pricing/markup_profile.h"
#include "pricing/percent_field.h"
#include "ui/controls/choice_chip.h"
#include "ui/dialogs/record_dialog.h" // FieldProblem

class QBoxLayout;

// Whether a price group follows the profile's base markup.
class ProfileDefaultToggle : public ChoiceChip {
    Q_OBJECT

public:
    ProfileDefaultToggle();

    void setValue(bool followsProfile);
    bool value() const { return isChecked(); }
};

// The markup of one price group: that of the profile, or its own.
class MarkupRuleRow : public QWidget {
    Q_OBJECT

public:
    MarkupRuleRow(const MarkupProfileForm::Key& key, const GroupMarkup& markup, std::optional<double> basePercent);

    GroupMarkup markup() const;
    void setBase(std::optional<double> percent);
    FieldProblem problem() const; // with its own markup

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void toggleRuleUseDefault();
    void showPercent();

    ProfileDefaultToggle* toggle_;
    PercentField* percent_;
    QBoxLayout* parts_; // side by side where there is room
    std::optional<double> basePercent_;
    std::optional<double> own_; // the last one, while the group follows the profile
    GroupMarkup shown_;
};
