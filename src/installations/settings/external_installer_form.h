#pragma once

#include "ui/dialogs/sending_dialog.h"

#include <QJsonObject>

class SwitchRow;
class TextField;

// An installer as the form sends him: trimmed, null where nothing was filled in.
QJsonObject externalInstallerToJson(const QJsonObject& installer);

// One installer or crew outside the system. It stays open, with all that was typed, until `send` has brought it to the
// server; what that throws stands above the buttons.
class ExternalInstallerForm : public SendingDialog<QJsonObject> {
    Q_OBJECT

public:
    using Send = std::function<Task<>(QJsonObject installer)>;

    ExternalInstallerForm(const QJsonObject& installer, Send send); // an empty one: a new installer

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    QJsonObject typed() const;
    void refresh();
    Task<> submitForm();
    Task<bool> isSent(QJsonObject installer);

    Send send_;
    const QJsonObject opened_;
    QString problem_;
    TextField *name_, *organization_, *phone_, *notes_;
    SwitchRow* isActive_;
    Button* save_;
};
