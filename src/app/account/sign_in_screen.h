#pragma once

#include "core/task.h"
#include "ui/navigation.h"
#include "ui/services.h"

#include <QPixmap>

class Button;
class NoteBox;
class TextField;

QString validateSignInEmail(const QString& email); // what to say under the field; empty: nothing
QString validateSignInPassword(const QString& password);

// Signs a member in, and says why the last session ended.
class SignInScreen : public Page {
    Q_OBJECT

public:
    explicit SignInScreen(const Services& services, QWidget* parent = nullptr);
    void shown() override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void submitSignIn();
    Task<> loadBackground();
    void refresh();

    Services services_;
    QPixmap background_; // none yet: the theme's own colour
    bool isBackgroundWanted_ = false;
    TextField* email_;
    TextField* password_;
    NoteBox* message_;
    Button* restore_;
    Button* submit_;
};
