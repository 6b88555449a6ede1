/*
 * Takes a temporary password twice and submits it when it is long enough and both entries agree.
 * The sending given to the constructor goes to the base class, so this code only checks the input
 * and calls submit().
 */
#include "administration/companies/temporary_password_dialog.h"

#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

TemporaryPasswordDialog::TemporaryPasswordDialog(const QString& fullName, Sending<QString> sending)
    : SendingDialog({.title = u"Временный пароль"_s, .width = 420, .closesOutside = false}, std::move(sending)),
      password_(new TextField({.label = u"Новый временный пароль"_s, .isSecret = true, .hasEye = false})),
      repeated_(new TextField({.label = u"Повторите пароль"_s, .isSecret = true}))
{
    body()->addWidget(new ElidedLabel(fullName, {.weight = Weight::medium, .lines = 0}));
    body()->addWidget(new ElidedLabel(
        u"Все активные сессии будут завершены. При следующем входе пользователь обязан установить личный пароль."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    body()->addWidget(setElementKey(password_, u"temporary-password-field"_s));
    body()->addWidget(setElementKey(repeated_, u"temporary-password-confirmation-field"_s));
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    setElementKey(save, u"save-temporary-password-button"_s);

    // Only the second field has an eye, and it uncovers both, so that the two entries can be
    // compared.
    connect(repeated_, &TextField::secretShown, password_, &TextField::showSecret);
    // A complaint goes away as soon as its own field is edited, and stays away until the next
    // submit checks again.
    for (TextField* field : {password_, repeated_})
        connect(field, &TextField::edited, field, [field] { field->setError({}); });
    connect(save, &Button::clicked, this, &TemporaryPasswordDialog::submitTemporaryPassword);
    enterLeadsOn({password_, repeated_});
    password_->setFocus();
}

void TemporaryPasswordDialog::submitTemporaryPassword()
{
    constexpr int leastLength = 8;
    const QString password = password_->text();
    const bool isLongEnough = password.size() >= leastLength;
    const bool isRepeated = repeated_->text() == password;
    // Both fields are judged on each try, and the focus goes to the first one at fault. With
    // "secret12" and "secret21" the length is enough, so it goes to the repetition; with "abc" it
    // goes to the password.
    password_->setError(isLongEnough ? QString() : u"Минимум 8 символов"_s);
    repeated_->setError(isRepeated ? QString() : u"Пароли не совпадают"_s);
    if (isLongEnough && isRepeated)
        submit(password);
    else
        (isLongEnough ? repeated_ : password_)->setFocus();
}
