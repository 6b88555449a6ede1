#pragma once

#include "ui/dialogs/sending_dialog.h"

#include <QJsonObject>

class TextField;

// The form of one record. It stays open, with all that was typed, until `send` has brought it to the server; what that
// throws stands above the buttons.
//
//     GlazingBarDialog::GlazingBarDialog(Send send)
//         : RecordDialog({.title = u"Новый шпрос"_s}, std::move(send), u"Не удалось сохранить шпрос"_s)
//     { connect(save, &Button::clicked, this, [this] { submitRecord(typed().record()); }); }
class RecordDialog : public SendingDialog<QJsonObject> {
    Q_OBJECT

public:
    using Send = std::function<Task<>(QJsonObject record)>;

    RecordDialog(DialogOptions options, Send send, QString whatFailed);

protected:
    Task<> submitRecord(QJsonObject record);

private:
    Task<bool> sendRecord(QJsonObject record);

    Send send_;
    QString whatFailed_, problem_;
};

// Shows below each field what is wrong with it, until it is changed, and leads to the first of them. False: nothing is.
struct FieldProblem {
    TextField* field;
    QString text; // empty: none
};
bool showProblems(const QList<FieldProblem>& problems);

// What is wrong with a typed text, or nothing.
QString validateFieldFilled(const QString& typed);
QString validateEmail(const QString& typed);
