#pragma once

#include "ui/dialogs/sending_dialog.h"

class TextField;

// A new password for somebody else, who has to replace it.
class TemporaryPasswordDialog : public SendingDialog<QString> {
    Q_OBJECT

public:
    explicit TemporaryPasswordDialog(const QString& fullName, Sending<QString> sending = {});

private:
    void submitTemporaryPassword();

    TextField *password_, *repeated_;
};
