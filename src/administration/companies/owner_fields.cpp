#include "administration/companies/owner_fields.h"

#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

OwnerFields::OwnerFields(const QString& key, const OwnerDraft& owner)
    : name(new TextField({.label = u"ФИО"_s})), email(new TextField({.label = u"Email"_s})),
      phone(new TextField({.label = u"Телефон"_s, .hint = u"Необязательно"_s}))
{
    setElementKey(name, key + u"-name-field"_s);
    setElementKey(email, key + u"-email-field"_s);
    setElementKey(phone, key + u"-phone-field"_s);
    name->setText(owner.fullName);
    email->setText(owner.email);
    phone->setText(owner.phone);
}

void OwnerFields::addTo(QBoxLayout& form) const
{
    for (TextField* field : {name, email, phone})
        form.addWidget(field);
}

OwnerDraft OwnerFields::typed() const
{
    return {.email = email->text(), .fullName = name->text(), .phone = phone->text()};
}
