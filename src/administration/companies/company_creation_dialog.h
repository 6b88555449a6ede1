#pragma once

#include "administration/companies/owner_fields.h"
#include "administration/people/inviting_dialog.h"

// A new customer, together with the invitation of its owner.
class CompanyCreationDialog : public InvitingDialog<CompanyCreationResult> {
    Q_OBJECT

public:
    explicit CompanyCreationDialog(ApiClient& api);

private:
    void submitCompany();

    ApiClient& api_;
    TextField *name_, *slug_;
    OwnerFields owner_;
};

QString validateSlug(const QString& typed); // what is wrong with a company's short code, or nothing

Task<std::optional<CompanyCreationResult>> showCompanyCreationDialog(
    QWidget& opener, ApiClient& api, std::function<void()> onLostAnswer);
