#pragma once

#include "api/api_client.h"
#include "api/session_state.h"

// The one holder of the session: it restores it at start-up, signs in and out, and enters a customer's company.
// Screens read `state()`, ask the access rules about it, and follow `changed`.
//
// Where an operation answers a text, the text is what to tell the member, and nothing means that it went well.
class SessionController : public QObject {
    Q_OBJECT

public:
    explicit SessionController(ApiClient& api, QObject* parent = nullptr);

    const SessionState& state() const { return state_; }

    Task<> restoreSession(); // once, at start-up; until it ends the state is "loading"
    Task<bool> signIn(QString email, QString password); // why it failed stands in the state's message
    Task<> signOut(); // once the last changes are written; the task ends when the server knows
    Task<std::optional<QString>> changePassword(QString currentPassword, QString newPassword);
    // True: signed in. False: see the state's message; the invitation may have been accepted all the same.
    Task<bool> acceptInvitation(QString token, QString fullName, QString password, QString phone);
    Task<> refreshCompanyContext(); // after a write that changed the company

    Task<std::optional<QString>> enterSupportSession(QString companyId, QString currentPassword, QString reason);
    Task<std::optional<QString>> exitSupportSession();

signals:
    void changed();

private:
    void setState(SessionState state);
    void setBusy();
    Task<SessionState> loadSession();
    Task<SessionState> loadSupportSession(QString companyId, QString currentPassword, QString reason);
    Task<SessionState> loadOwnSession();
    Task<std::optional<QString>> switchContext(std::function<Task<SessionState>()> load, QString failureText);

    ApiClient& api_;
    SessionState state_{.isLoading = true};
    QFuture<std::optional<bool>> contextSwitch_; // running while a support session is entered or left
};
