#pragma once

#include "app/account/account_page.h"
#include "core/task.h"
#include "ui/services.h"

class Button;
class ElidedLabel;
class IconButton;
class PageBar;
class TextField;

// The member's own password. Whoever signed in with a temporary one cannot leave before it is changed.
class PasswordChangeScreen : public AccountPage {
    Q_OBJECT

public:
    explicit PasswordChangeScreen(const Services& services, QWidget* parent = nullptr);
    bool prepareToLeave(const std::any&) override { return !isSaving_; }
    void shown() override;

private:
    void buildForm();
    void refresh();
    bool validate();
    Task<> submitPasswordChange();

    Services services_;
    PageBar* bar_;
    IconButton* back_;
    Button* signOut_;
    ElidedLabel* heading_;
    ElidedLabel* explanation_;
    TextField* current_;
    TextField* next_;
    TextField* repeated_;
    ElidedLabel* error_;
    Button* save_;
    Button* cancel_;
    QString errorText_;
    bool isSaving_ = false;
};
