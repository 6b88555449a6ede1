#pragma once

#include "administration/people/people_requests.h"
#include "ui/dialogs/dialog.h"

class DropdownField;
class TextField;

// Where somebody is invited to.
struct InvitationPlace {
    QList<CompanyMembershipRole> roles; // to choose from; never empty
    std::optional<CompanyRecord> company = {}; // for an operator of the platform; nothing: the member's own
};

// Invites one person. It stays open, with all that was typed, until the server has made the invitation, and answers it:
// the one-time link stands nowhere else.
class InvitationDialog : public DialogOf<CompanyInvitation> {
    Q_OBJECT

public:
    InvitationDialog(ApiClient& api, InvitationPlace place);

    void cancel() override;

signals:
    void answerLost(); // perhaps there is a new invitation: the lists behind have to be read again

private:
    void build();
    InvitationDraft typed() const;
    Task<> submitInvitation();
    Task<std::optional<CompanyInvitation>> invite(InvitationDraft draft);
    Task<bool> isWaiting(QString email);

    ApiClient& api_;
    const InvitationPlace place_;
    TextField *email_, *name_, *phone_;
    DropdownField* role_;
    QString problem_;
    bool hasLostAnswer_ = false;
};
