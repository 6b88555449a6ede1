#include "pricing/markup_profile_editor.h"

#include "pricing/markup_rule_row.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

MarkupProfileEditor::MarkupProfileEditor(const MarkupProfileForm& profile, Sending<MarkupProfileForm> sending)
    : SendingDialog({.title = u"Настроить профиль"_s, .width = 768, .gap = 16}, std::move(sending)), shown_(profile),
      name_(new TextField({.label = u"Название профиля"_s})), base_(new PercentField(u"Базовая наценка профиля"_s))
{
    name_->setText(profile.name);
    base_->setPercent(profile.basePercent);
    base_->setFixedWidth(210);
    QHBoxLayout* profileLine = addRow(body(), 16);
    profileLine->addWidget(name_, 1);
    profileLine->addWidget(base_);
    body()->addWidget(categoryChips());
    for (const MarkupCode& category : productCategories)
        body()->addWidget(categories_[category.code] = rulesOf(category.code));
    showCategory(productCategories[0].code);

    addCancelButton();
    Button* save = addButton({.text = u"Сохранить профиль"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &MarkupProfileEditor::saveMarkupProfile);
    connect(base_, &PercentField::edited, this, &MarkupProfileEditor::refreshDefaultRuleInputs);
    name_->editor()->setFocus();
}

QWidget* MarkupProfileEditor::categoryChips()
{
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips);
    for (const MarkupCode& category : productCategories) {
        auto* chip = new ChoiceChip({.text = category.label.toString()});
        connect(chip, &ChoiceChip::clicked, this, [this, code = category.code] { showCategory(code); });
        flow->addWidget(chips_[category.code] = chip);
    }
    return chips;
}

QWidget* MarkupProfileEditor::rulesOf(const QString& category)
{
    auto* rows = new QWidget;
    QVBoxLayout* column = columnIn(rows, 8);
    for (const QString& group : priceGroupsOf(shown_, category)) {
        const MarkupProfileForm::Key key(category, group);
        column->addWidget(rules_[key] = new MarkupRuleRow(key, shown_.groups.value(key), shown_.basePercent));
    }
    return rows;
}

void MarkupProfileEditor::showCategory(const QString& category)
{
    for (auto chip = chips_.begin(); chip != chips_.end(); ++chip)
        (*chip)->setChecked(chip.key() == category);
    for (auto rules = categories_.begin(); rules != categories_.end(); ++rules)
        (*rules)->setVisible(rules.key() == category);
}

void MarkupProfileEditor::refreshDefaultRuleInputs()
{
    for (MarkupRuleRow* rule : std::as_const(rules_))
        rule->setBase(base_->percent());
}

MarkupProfileForm MarkupProfileEditor::form() const
{
    MarkupProfileForm form{.name = name_->text().trimmed(), .basePercent = base_->percent()};
    for (auto rule = rules_.begin(); rule != rules_.end(); ++rule)
        form.groups.insert(rule.key(), (*rule)->markup());
    return form;
}

void MarkupProfileEditor::saveMarkupProfile()
{
    if (name_->text().trimmed().isEmpty())
        return name_->editor()->setFocus();
    QList<FieldProblem> problems{{base_, base_->holdsTypedText() ? markupProblemOf(base_->percent()) : QString()}};
    for (auto rule = rules_.begin(); rule != rules_.end(); ++rule) {
        problems << (*rule)->problem();
        if (!problems.last().text.isEmpty())
            showCategory(rule.key().first);
    }
    if (!showProblems(problems))
        submit(form());
}
