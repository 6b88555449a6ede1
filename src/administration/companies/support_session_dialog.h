#pragma once

#include "api/company_records.h"
#include "ui/dialogs/dialog.h"

class CheckRow;
class TextField;

// Why an operator enters a customer's company, and the proof that it is he.
struct SupportSessionRequest {
    QString reason; // trimmed
    QString currentPassword; // as it was typed
};

class SupportSessionDialog : public DialogOf<SupportSessionRequest> {
    Q_OBJECT

public:
    SupportSessionDialog(const CompanyRecord& company, const QString& reason);

private:
    void submitRequest();

    TextField *reason_, *password_;
    CheckRow* confirmation_;
};

// `reason`: what was written for this company when the server refused to let the operator in.
Task<std::optional<SupportSessionRequest>> showSupportSessionDialog(
    QWidget& opener, CompanyRecord company, QString reason = {});
