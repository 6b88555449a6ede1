#pragma once

#include "ui/dialogs/record_dialog.h"

class SwitchRow;

// An installer as the form sends him: trimmed, null where nothing was filled in.
QJsonObject externalInstallerToJson(const QJsonObject& installer);

// One installer or crew outside the system.
class ExternalInstallerForm : public RecordDialog {
    Q_OBJECT

public:
    ExternalInstallerForm(const QJsonObject& installer, Send send); // an empty one: a new installer

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    QJsonObject typed() const;
    void refresh();

    const QJsonObject opened_;
    TextField *name_, *organization_, *phone_, *notes_;
    SwitchRow* isActive_;
    Button* save_;
};
