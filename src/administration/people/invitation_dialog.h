#pragma once

#include "administration/people/inviting_dialog.h"
#include "administration/people/people_requests.h"

class DropdownField;
class TextField;

// Where somebody is invited to.
struct InvitationPlace {
    QList<CompanyMembershipRole> roles; // to choose from; never empty
    std::optional<CompanyRecord> company = {}; // for an operator of the platform; nothing: the member's own
};

// Invites a colleague.
class InvitationDialog : public InvitingDialog<CompanyInvitation> {
    Q_OBJECT

public:
    InvitationDialog(ApiClient& api, InvitationPlace place);

private:
    void build();
    InvitationDraft typed() const;
    void submitInvitation();

    ApiClient& api_;
    const InvitationPlace place_;
    TextField *email_, *name_, *phone_;
    DropdownField* role_;
};
