#include "ui/dialogs/record_dialog.h"

#include "api/api_reply.h"
#include "core/text.h"
#include "ui/fields/text_field.h"
#include "ui/focus/tab_order.h"

using namespace Qt::StringLiterals;

RecordDialog::RecordDialog(DialogOptions options, Send send, QString whatFailed)
    : SendingDialog(std::move(options), {.send = [this](QJsonObject record) { return sendRecord(record); }}),
      send_(std::move(send)), whatFailed_(std::move(whatFailed))
{
}

Task<> RecordDialog::submitRecord(QJsonObject record)
{
    if (isBusy())
        co_return;
    problem_.clear();
    setError({});
    co_await submit(std::move(record));
    setError(problem_);
}

Task<bool> RecordDialog::sendRecord(QJsonObject record)
{
    try {
        co_await send_(std::move(record));
        co_return true;
    } catch (const std::exception& failure) {
        problem_ = whatFailed_ + u": "_s + failureText(failure);
        noteRefusal(failure);
    }
    co_return false;
}

bool showProblems(const QList<FieldProblem>& problems)
{
    TextField* firstWrong = nullptr;
    for (const auto& [field, text] : problems) {
        field->setError(text);
        if (text.isEmpty())
            continue;
        QObject::connect(
            field, &TextField::edited, field, [field] { field->setError({}); }, Qt::SingleShotConnection);
        if (!firstWrong)
            firstWrong = field;
    }
    if (firstWrong)
        focusByKey(*firstWrong->editor(), Qt::OtherFocusReason);
    return firstWrong;
}

QString validateFieldFilled(const QString& typed)
{
    return isNonBlank(typed) ? QString() : u"Заполните поле"_s;
}

QString validateEmail(const QString& typed)
{
    return typed.contains(u'@') ? QString() : u"Укажите email"_s;
}
