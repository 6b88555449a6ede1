#pragma once

#include "finance/markups/default_markups.h"
#include "ui/dialogs/sending_dialog.h"

class MarkupRulesState;
class NumberField;
class SwitchRow;

// One default markup: its own, or that of the level above. It stays open, with what was typed, until it is written.
class MarkupRuleDialog : public SendingDialog<DefaultMarkupRule> {
    Q_OBJECT

public:
    MarkupRuleDialog(MarkupRulesState& state, const DefaultMarkupRule& rule);

private:
    void showInheritance();
    void submitTyped();
    Task<bool> save(DefaultMarkupRule changed);

    MarkupRulesState& state_;
    const DefaultMarkupRule rule_;
    SwitchRow* inherits_; // the general markup of a production never does
    NumberField* percent_;
};
