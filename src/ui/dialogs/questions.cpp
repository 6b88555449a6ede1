#include "ui/dialogs/questions.h"

#include "core/busy.h"
#include "core/pause.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/overlays/popup_list_view.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

static void addText(Dialog& dialog, const QString& text)
{
    if (!text.isEmpty())
        dialog.body()->addWidget(paragraphLabel(text));
}

Task<bool> confirmDialog(QWidget& opener, Confirmation question)
{
    auto* dialog = new DialogOf<bool>({.title = question.title, .width = question.width, .hasCross = false});
    addText(*dialog, question.text);
    Button* cancel = dialog->addCancelButton(question.cancelText);
    Button* confirm = dialog->addButton({.text = question.confirmText,
        .icon = question.confirmIcon,
        .kind = question.isDestructive ? ButtonKind::destructive : ButtonKind::filled});
    confirm->setObjectName(question.confirmKey);
    QObject::connect(confirm, &Button::clicked, dialog, [dialog] { dialog->closeWith(true); });
    (question.isDestructive ? cancel : confirm)->setFocus(); // a hasty Enter destroys nothing
    const std::optional<bool> answer = co_await openDialog(opener, dialog);
    co_return answer.value_or(false);
}

Task<std::optional<bool>> confirmWhile(QWidget& opener, std::function<bool()> holds, Confirmation question)
{
    auto* asking = new QWidget(&opener); // the question goes with it
    const BusyGuard end(asking, [asking] { asking->deleteLater(); });
    const Task<bool> answer = confirmDialog(*asking, std::move(question));
    while (!answer.isReady()) {
        if (!holds())
            co_return std::nullopt;
        co_await pause(std::chrono::milliseconds(50));
    }
    co_return co_await answer;
}

Task<bool> confirmLeaving(QWidget& form, QString deed)
{
    return confirmDialog(form,
        {.title = deed + u" без сохранения?"_s,
            .text = u"Несохранённые изменения будут потеряны."_s,
            .confirmText = deed,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true});
}

namespace {

class PromptDialog : public SendingDialog<QString> {
public:
    explicit PromptDialog(const Prompt& question);

private:
    void confirm();

    Prompt question_;
    TextField* field_;
};

TextField* fieldFor(const Prompt& question)
{
    const TextFieldOptions options{.label = question.label,
        .hint = question.hint,
        .help = question.help,
        .suffix = question.suffix,
        .limit = question.limit,
        .leastLines = question.lines,
        .mostLines = question.lines == 1 ? 1 : question.lines + 4};
    return question.isWholeNumber ? new NumberField(Digits::only, options) : new TextField(options);
}

PromptDialog::PromptDialog(const Prompt& question)
    : SendingDialog({.title = question.title, .width = question.width, .hasCross = false}, question.sending),
      question_(question), field_(fieldFor(question))
{
    addText(*this, question.text);
    if (!question.warning.isEmpty()) {
        auto* warning = new NoteBox({.text = question.warning, .tone = NoteTone::attention});
        warning->setObjectName(question.warningKey);
        body()->addWidget(warning);
    }
    field_->setObjectName(question.fieldKey);
    field_->setText(question.value);
    field_->selectAll();
    body()->addWidget(field_);
    connect(field_, &TextField::edited, this, [this] { field_->setError({}); });

    addCancelButton(question.cancelText);
    Button* confirm = addButton({.text = question.confirmText,
        .icon = question.confirmIcon,
        .kind = question.isDestructive ? ButtonKind::destructive : ButtonKind::filled});
    confirm->setObjectName(question.confirmKey);
    connect(confirm, &Button::clicked, this, &PromptDialog::confirm);
    field_->editor()->setFocus();
}

void PromptDialog::confirm()
{
    const QString text = field_->text().trimmed();
    QString fault = text.isEmpty() ? question_.missingText : QString();
    if (const auto* number = qobject_cast<const NumberField*>(field_); number && fault.isEmpty())
        fault = number->problem();
    if (fault.isEmpty() && question_.check)
        fault = question_.check(text);
    if (fault.isEmpty()) {
        submit(text);
        return;
    }
    field_->setError(fault);
    field_->editor()->setFocus();
}

} // namespace

Task<std::optional<QString>> promptDialog(QWidget& opener, Prompt question)
{
    co_return co_await openDialog(opener, new PromptDialog(question));
}

Task<std::optional<int>> choiceDialog(QWidget& opener, ChoiceQuestion question)
{
    auto* dialog = new DialogOf<int>({.title = question.title, .width = question.width, .hasCross = false});
    dialog->setObjectName(question.key);
    constexpr int rowPadding = 16, side = 24; // the rows' texts stand under the title, their tint reaches further
    dialog->body()->setContentsMargins(side - rowPadding, 4, side - rowPadding, 8);
    if (!question.text.isEmpty()) {
        auto* text = paragraphLabel(question.text);
        text->setContentsMargins(rowPadding, 0, rowPadding, 4);
        dialog->body()->addWidget(text);
    }
    auto* list = new PopupListView(question.rows, {.rowHeight = 48, .isMenu = true});
    list->setFixedHeight(std::min(list->sizeHint().height(), 480));
    dialog->body()->addWidget(list);
    dialog->addCancelButton(question.cancelText);
    QObject::connect(list, &PopupListView::chosen, dialog, [dialog](int index) { dialog->closeWith(index); });
    co_return co_await openDialog(opener, dialog);
}

Task<> infoDialog(QWidget& opener, QString title, QString text)
{
    auto* dialog = new DialogOf<bool>({.title = title, .hasCross = false});
    addText(*dialog, text);
    Button* button = dialog->addButton({.text = u"Понятно"_s, .kind = ButtonKind::filled});
    QObject::connect(button, &Button::clicked, dialog, [dialog] { dialog->closeWith(true); });
    co_await openDialog(opener, dialog);
}

HelpButton::HelpButton(const QString& title, const QString& text, QWidget* parent)
    : IconButton({.icon = u"help_outline"_s, .hint = u"Подсказка"_s, .size = 32}, parent)
{
    connect(this, &HelpButton::clicked, this, [this, title, text] { infoDialog(*this, title, text); });
}
