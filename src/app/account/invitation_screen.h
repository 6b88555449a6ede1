#pragma once

#include "api/session_requests.h"
#include "app/account/account_page.h"
#include "core/newest_load.h"
#include "ui/services.h"

class Button;
class ElidedLabel;
class LoadView;
class NoteBox;
class StatePanel;
class TextField;

// The token in the link's "#token=..."; empty when there is none.
QString invitationTokenFromFragment(const QString& fragment);

// The page behind an invitation link: shows what it is for, and accepts it. The token is never shown.
class InvitationScreen : public AccountPage {
    Q_OBJECT

public:
    InvitationScreen(const Services& services, QString token, QWidget* parent = nullptr);

private:
    QWidget* buildForm();
    void connectForm();
    void refresh();
    void focusFirstGap(); // the form has appeared
    bool validate();
    Task<> loadPreview();
    Task<> submitInvitation();

    Services services_;
    QString token_;
    std::optional<InvitationPreview> preview_;
    NewestLoad load_; // of the preview
    bool isSettled_ = false; // it is known whether somebody is signed in
    bool isActivated_ = false; // accepted, but no session came of it

    LoadView* view_;
    ElidedLabel* heading_;
    ElidedLabel* subtitle_;
    NoteBox* note_;
    Button* signOut_;
    Button* back_; // for whoever is signed in
    QWidget* fields_;
    TextField* fullName_;
    TextField* phone_;
    TextField* password_;
    TextField* repeated_;
    ElidedLabel* message_;
    Button* activate_;
    StatePanel* outcome_;
    Button* toSignIn_; // when there is no preview
};
