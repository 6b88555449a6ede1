#pragma once

#include "ui/dialogs/dialog.h"

class TextField;

// A new password for somebody else, who has to replace it.
class TemporaryPasswordDialog : public DialogOf<QString> {
    Q_OBJECT

public:
    explicit TemporaryPasswordDialog(const QString& fullName);

private:
    void submitTemporaryPassword();

    TextField *password_, *repeated_;
};
