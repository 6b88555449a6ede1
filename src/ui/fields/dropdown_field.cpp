#include "ui/fields/dropdown_field.h"

#include "ui/fields/dropdown_picker.h"

#include <QHBoxLayout>

DropdownField::DropdownField(const DropdownFieldOptions& options, QWidget* parent)
    : FieldFrame({.label = options.label,
                     .spokenLabel = options.spokenLabel,
                     .help = options.help,
                     .icon = options.icon,
                     .height = options.height},
        parent),
      picker_(new DropdownPicker({.placeholder = options.hint, .look = PickerLook::bare})),
      tellsAgain_(options.tellsAgain)
{
    box()->addWidget(picker_);
    box()->setContentsMargins(box()->contentsMargins().left(), 0, 8, 0);
    picker_->setListPlace(picker_->parentWidget());
    followFocusOf(picker_);
    connect(picker_, &DropdownPicker::openChanged, this, &DropdownField::setOpen);
    connect(picker_, &DropdownPicker::chosen, this, [this](const QString& key) {
        setSpokenValue(picker_->text());
        if (std::exchange(current_, key) != key || tellsAgain_)
            emit chosen(key);
    });
}

void DropdownField::setChoices(const QList<Choice>& choices, const QString& fallback)
{
    keys_.clear();
    for (const Choice& choice : choices)
        keys_ << choice.key;
    fallback_ = fallback;
    picker_->setChoices(choices);
    showCurrent();
}

void DropdownField::setCurrent(const QString& key)
{
    current_ = key;
    showCurrent();
}

void DropdownField::showCurrent()
{
    picker_->setCurrent(keys_.contains(current_) ? current_ : fallback_);
    setSpokenValue(picker_->text());
}

QString DropdownField::current() const
{
    return picker_->current();
}

void DropdownField::setReadOnly(bool isReadOnly)
{
    picker_->setReadOnly(isReadOnly);
    setFixed(isReadOnly);
}

void DropdownField::setTrailing(QWidget* control)
{
    box()->addWidget(control);
}

void DropdownField::setHint(const QString& hint)
{
    picker_->setPlaceholder(hint);
    setSpokenValue(picker_->text());
}
