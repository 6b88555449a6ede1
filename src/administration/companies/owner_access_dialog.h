#pragma once

#include "administration/companies/owner_fields.h"
#include "administration/people/inviting_dialog.h"

// Who is to lead a company that is there already: the first link for its owner, or a new one.
class OwnerAccessDialog : public InvitingDialog<CompanyInvitation> {
    Q_OBJECT

public:
    // The invitation that still waits, when there is one: its person stands in the fields.
    OwnerAccessDialog(ApiClient& api, const CompanyRecord& company, const std::optional<CompanyInvitation>& waiting);

private:
    void submitOwnerInvitation();

    ApiClient& api_;
    const QString companyId_;
    OwnerFields owner_;
};

Task<std::optional<CompanyInvitation>> showOwnerAccessDialog(QWidget& opener, ApiClient& api, CompanyRecord company,
    std::optional<CompanyInvitation> waiting, std::function<void()> onLostAnswer);

// The owner's one-time link, until somebody closes it.
Task<> showOwnerInvitationLink(
    QWidget& opener, const ApiClient& api, QString companyName, QString token, QString inviteUrl);
