#pragma once

#include "administration/companies/company_requests.h"

class QBoxLayout;
class TextField;

// Who is to lead a company: the last fields of a form.
struct OwnerFields {
    // `key` begins the keys of the fields: "owner" gives "owner-name-field".
    explicit OwnerFields(const QString& key, const OwnerDraft& owner = {});

    void addTo(QBoxLayout& form) const;
    OwnerDraft typed() const;

    TextField *name, *email, *phone;
};
