#include "pricing/new_markup_profile_dialog.h"

#include "ui/controls/segmented_choice.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

NewMarkupProfileDialog::NewMarkupProfileDialog(bool mayCreateShared, Sending<NewMarkupProfile> sending)
    : SendingDialog({.title = u"Новый профиль наценок"_s, .width = 468}, std::move(sending)),
      name_(new TextField({.label = u"Название профиля"_s})),
      scope_(new SegmentedChoice({{u"personal"_s, u"Мой"_s}, {u"shared"_s, u"Общий"_s}}))
{
    body()->addWidget(name_);
    body()->addWidget(scope_);
    scope_->setCurrent(u"personal"_s);
    scope_->setVisible(mayCreateShared);
    addCancelButton();
    Button* create = addButton({.text = u"Создать"_s, .kind = ButtonKind::filled});
    connect(create, &Button::clicked, this, &NewMarkupProfileDialog::create);
    name_->editor()->setFocus();
}

void NewMarkupProfileDialog::create()
{
    const QString name = name_->text().trimmed();
    if (name.isEmpty())
        name_->editor()->setFocus();
    else
        submit({.name = name, .scope = scope_->current()});
}
