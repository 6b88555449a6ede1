#include "pricing/markup_rule_row.h"

#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ProfileDefaultToggle::ProfileDefaultToggle() : ChoiceChip({})
{
    setFixedWidth(210);
    setValue(true);
}

void ProfileDefaultToggle::setValue(bool followsProfile)
{
    set({.text = u"По профилю"_s, .icon = followsProfile ? u"check"_s : QString()});
    setChecked(followsProfile);
}

MarkupRuleRow::MarkupRuleRow(
    const MarkupProfileForm::Key& key, const GroupMarkup& markup, std::optional<double> basePercent)
    : toggle_(setElementKey(new ProfileDefaultToggle, u"pricing-profile-default-toggle-"_s + key.second)),
      percent_(setElementKey(new PercentField({}, 36), u"pricing-profile-markup-"_s + key.first + u'-' + key.second)),
      parts_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), 12)), basePercent_(basePercent), own_(markup.own),
      shown_(markup)
{
    const QString label = priceGroupLabel(key.second);
    toggle_->setAccessibleDescription(label);
    percent_->editor()->setAccessibleName(label);
    percent_->setFixedWidth(112);
    parts_->addWidget(new ElidedLabel(label), 1);
    QHBoxLayout* controls = addRow(parts_, 12);
    controls->addWidget(toggle_);
    controls->addWidget(percent_);
    controls->addStretch(0);
    toggle_->setValue(markup.followsProfile);
    showPercent();
    connect(toggle_, &ProfileDefaultToggle::clicked, this, &MarkupRuleRow::toggleRuleUseDefault);
}

GroupMarkup MarkupRuleRow::markup() const
{
    return {.followsProfile = toggle_->value(), .own = toggle_->value() ? own_ : percent_->percent()};
}

void MarkupRuleRow::setBase(std::optional<double> percent)
{
    basePercent_ = percent;
    if (toggle_->value())
        showPercent();
}

FieldProblem MarkupRuleRow::problem() const
{
    const bool isUntouched = markup() == shown_ && !percent_->holdsTypedText();
    return {percent_, toggle_->value() || isUntouched ? QString() : markupProblemOf(percent_->percent())};
}

void MarkupRuleRow::toggleRuleUseDefault()
{
    const bool hadOwn = !toggle_->value();
    if (hadOwn)
        own_ = percent_->percent();
    toggle_->setValue(hadOwn);
    showPercent();
    if (!hadOwn) { // to write the new one is what comes next
        percent_->selectAll();
        percent_->editor()->setFocus();
    }
}

void MarkupRuleRow::showPercent()
{
    percent_->setPercent(toggle_->value() || !own_ ? basePercent_ : own_);
    percent_->setError({});
    percent_->setEnabled(!toggle_->value());
}

void MarkupRuleRow::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWideRow = 460;
    parts_->setDirection(width() >= leastWideRow ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    QWidget::resizeEvent(event);
}
