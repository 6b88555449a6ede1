#pragma once

#include "api/api_reply.h"
#include "core/busy.h"
#include "ui/dialogs/dialog.h"

#include <functional>

class NoteBox;

// How a form reaches the server.
template <typename Value> struct Sending {
    std::function<Task<bool>(Value)> send = {}; // false: refused, and the member has been told why
    // What a colleague has written since the form was opened and `typed` would replace, in words; nothing: nobody has.
    std::function<QString(const Value& typed)> colleaguesText = {};
};

// What a colleague has written meanwhile, above the fields of a form.
class ColleaguesText {
public:
    explicit ColleaguesText(Dialog& form);
    bool showNew(const QString& text); // false: nothing that the member has not seen there

private:
    NoteBox* note_;
    QString seen_;
};

// Marks the fields that the server refused, and no other, until they are changed, and leads to the first of them.
// Whoever sent the form has named them by its labels: see `namingFields`.
void showRefusedFields(const QWidget& form, const QList<RefusedField>& refused);

// A form that stays open, with all that was typed, until it has been sent. It never writes over a colleague's text that
// the member has not seen.
//
//     NumberDialog::NumberDialog(Sending<int> sending) : SendingDialog({.title = u"Номер"_s}, std::move(sending))
//     { connect(save, &Button::clicked, this, [this] { submit(number()); }); }
template <typename Value> class SendingDialog : public DialogOf<Value> {
public:
    SendingDialog(DialogOptions options, Sending<Value> sending)
        : DialogOf<Value>(std::move(options)), sending_(std::move(sending)), colleagues_(*this)
    {
    }

protected:
    // Closes with the value once it has arrived. True: a colleague's text has come in sight instead, and tells why.
    Task<bool> submit(Value value)
    {
        if (this->isBusy())
            co_return false;
        if (showColleaguesText(value))
            co_return true;
        refused_.clear();
        if (sending_.send && !co_await send(value)) {
            showRefusedFields(*this, refused_);
            co_return showColleaguesText(value);
        }
        this->closeWith(value);
        co_return false;
    }
    void noteRefusal(const std::exception& failure) { refused_ = refusedFieldsOf(failure); } // for `send`

private:
    Task<bool> send(Value value)
    {
        this->setBusy(true);
        const BusyGuard busy(this, [this] { this->setBusy(false); });
        co_return co_await sending_.send(value);
    }
    bool showColleaguesText(const Value& typed)
    {
        return sending_.colleaguesText && colleagues_.showNew(sending_.colleaguesText(typed));
    }

    Sending<Value> sending_;
    ColleaguesText colleagues_;
    QList<RefusedField> refused_;
};
