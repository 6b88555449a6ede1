#pragma once

#include "api/session_requests.h"
#include "api/session_state.h"

enum class InvitationOutcome {
    signedIn,
    accepted, // but no session came of it: the member signs in with the password
    refused // the state's message says why
};

// The one holder of the session: it restores it at start-up, signs in and out, and enters a customer's company.
// Screens read `state()`, ask the access rules about it, and follow `changed`. Signed out and holding no token are one
// fact: whoever is shown the sign-in form has no session left on the client.
//
// Where an operation answers a text, the text is what to tell the member, and nothing means that it went well.
class SessionController : public QObject {
    Q_OBJECT

public:
    explicit SessionController(ApiClient& api, QObject* parent = nullptr);

    const SessionState& state() const { return state_; }

    Task<> restoreSession(); // at start-up, and again while the state's `canRestore` says so
    Task<bool> signIn(QString email, QString password); // why it failed stands in the state's message
    // Once the last changes are written and nothing else would be lost; the task ends when the server knows.
    Task<> signOut();
    Task<std::optional<QString>> changePassword(QString currentPassword, QString newPassword);
    Task<InvitationOutcome> acceptInvitation(QString token, QString fullName, QString password, QString phone);
    Task<std::optional<QString>> refreshCompanyContext(); // after a write that changed the company
    Task<> refreshMember(); // the member's own rights, which may have changed; throws when it fails

    Task<std::optional<QString>> enterSupportSession(QString companyId, QString currentPassword, QString reason);
    Task<std::optional<QString>> exitSupportSession();

    // Asked before all pages end because the member wants it, with the word for what he is about to do. False: he
    // stays, and knows why. The window's question takes the place of this one.
    std::function<Task<bool>(QString deed)> confirmEnd = [this](const QString&) { return finishLastWrites(api_); };

    // Another window of this program uses this very session: signing out here leaves it to that one.
    std::function<bool()> isOpenElsewhere = [] { return false; };

signals:
    void changed();

private:
    void setState(SessionState state);
    void setBusy();
    void refuse(const QString& problem); // a sign-in
    Task<SessionState> loadSession();
    Task<> rereadRights();
    Task<> reloadAfterPasswordChange();
    Task<SessionState> loadSupportSession(QString companyId, QString currentPassword, QString reason);
    Task<SessionState> loadOwnSession();
    Task<std::optional<QString>> switchContext(std::function<Task<SessionState>()> load, QString failureText);

    ApiClient& api_;
    SessionState state_{.isLoading = true};
    int newestRefresh_ = 0; // of the company: an older answer must not bring back what has changed since
    QFuture<std::optional<bool>> contextSwitch_; // running while a support session is entered or left
    bool areRightsRead_ = false; // just now, after a refusal
};
