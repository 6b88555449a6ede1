#include "finance/markups/markup_rule_dialog.h"

#include "finance/markups/markup_rules_state.h"
#include "ui/controls/switch_row.h"
#include "ui/fields/number_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

QString inheritanceText(MarkupLevel level)
{
    return level == MarkupLevel::category ? u"Использовать общую наценку"_s
                                          : u"Использовать базовую наценку категории"_s;
}

QString markupFieldLabel(MarkupLevel level)
{
    switch (level) {
    case MarkupLevel::production:
        return u"Наценка по умолчанию"_s;
    case MarkupLevel::category:
        return u"Наценка категории"_s;
    case MarkupLevel::group:
        break;
    }
    return u"Индивидуальная наценка"_s;
}

// What the field opens with: the rule's own markup, or what is in force without one.
QString presentMarkup(const DefaultMarkupRule& rule, const DefaultMarkups* markups)
{
    const bool isGeneral = rule.level() == MarkupLevel::production;
    const QString own = !isGeneral ? rule.percent : markups ? markups->generalPercent : QString();
    if (!own.isEmpty())
        return own;
    return rule.percentInForce.isEmpty() ? usualMarkup : rule.percentInForce;
}

} // namespace

MarkupRuleDialog::MarkupRuleDialog(MarkupRulesState& state, const DefaultMarkupRule& rule)
    : SendingDialog({.title = rule.label.isEmpty() ? u"Наценка"_s : rule.label, .width = 420},
        {.send = [this](DefaultMarkupRule changed) { return save(changed); }}),
      state_(state), rule_(rule), inherits_(new SwitchRow({.text = inheritanceText(rule.level())})),
      percent_(
          new NumberField(Digits::withSignAndDecimals, {.label = markupFieldLabel(rule.level()), .suffix = u"%"_s}))
{
    const bool isGeneral = rule.level() == MarkupLevel::production;
    body()->addWidget(inherits_);
    body()->addWidget(percent_);
    inherits_->setVisible(!isGeneral);
    inherits_->setChecked(!isGeneral && rule.inherits != false);
    percent_->setText(presentMarkup(rule, state.markups()));
    addCancelButton();
    connect(addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled}), &Button::clicked, this,
        &MarkupRuleDialog::submitTyped);
    connect(inherits_, &SwitchRow::toggled, this, &MarkupRuleDialog::showInheritance);
    connect(percent_, &NumberField::edited, this, [this] { percent_->setError({}); });
    showInheritance();
}

void MarkupRuleDialog::showInheritance()
{
    const bool hasOwn = !inherits_->isChecked();
    percent_->setEnabled(hasOwn);
    percent_->setError({});
    if (hasOwn) { // to write it is what comes next
        percent_->editor()->setFocus();
        percent_->selectAll();
    }
}

void MarkupRuleDialog::submitTyped()
{
    DefaultMarkupRule changed = rule_;
    changed.inherits = inherits_->isChecked();
    if (!inherits_->isChecked()) {
        changed.percent = percent_->text();
        const bool isGood = parseMarkupPercent(changed.percent).has_value();
        percent_->setError(isGood ? QString() : markupProblem);
        if (!isGood)
            return;
    }
    submit(changed);
}

Task<bool> MarkupRuleDialog::save(DefaultMarkupRule changed)
{
    setError({});
    const bool isWritten = co_await state_.saveMarkupRules(changed);
    if (!isWritten)
        setError(state_.saveError());
    co_return isWritten;
}
