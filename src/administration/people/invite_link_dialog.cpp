#include "administration/people/invite_link_dialog.h"

#include "ui/dialogs/questions.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

#include <QClipboard>
#include <QGuiApplication>

using namespace Qt::StringLiterals;

namespace {

class InviteLinkDialog : public DialogOf<bool> {
public:
    using DialogOf::DialogOf;

    bool hasUnsavedWork() const override { return isOnlyCopy_; }
    Task<> leave() override
    {
        if (!isOnlyCopy_
            || co_await confirmDialog(*this,
                {.title = u"Закрыть окно со ссылкой?"_s,
                    .text = u"Ссылка показывается только один раз. Сначала скопируйте её."_s,
                    .confirmText = u"Закрыть"_s,
                    .cancelText = u"Вернуться"_s,
                    .isDestructive = true}))
            cancel();
    }
    void guard() { isOnlyCopy_ = true; }
    void copyInviteLink(const QString& link)
    {
        QGuiApplication::clipboard()->setText(link);
        isOnlyCopy_ = false;
        showSnackBar(*this, u"Ссылка скопирована"_s);
    }

private:
    bool isOnlyCopy_ = false;
};

} // namespace

Task<> showInviteLink(QWidget& opener, QString link, InviteLinkTexts texts)
{
    auto* dialog =
        new InviteLinkDialog({.title = texts.title, .width = 520, .closesOutside = false, .hasCross = false});
    if (!texts.subject.isEmpty())
        dialog->body()->addWidget(new ElidedLabel(texts.subject, {.weight = Weight::bold, .lines = 0}));
    dialog->body()->addWidget(paragraphLabel(link.isEmpty() ? texts.withoutLink : texts.withLink));
    Button* copy = nullptr;
    if (!link.isEmpty()) {
        auto* field = setElementKey(new TextField({.leastLines = 2, .mostLines = 8}), texts.linkKey);
        field->setText(link);
        field->setReadOnly(true);
        dialog->body()->addWidget(field);
        dialog->guard();
        copy = dialog->addButton({.text = u"Скопировать"_s, .icon = u"content_copy"_s});
        QObject::connect(copy, &Button::clicked, dialog, [dialog, link] { dialog->copyInviteLink(link); });
    }
    Button* done = dialog->addButton({.text = u"Готово"_s, .kind = ButtonKind::filled});
    QObject::connect(done, &Button::clicked, dialog, [dialog] { dialog->leave(); });
    if (copy)
        dialog->setMainButton(copy); // a hasty Enter keeps the link
    (copy ? copy : done)->setFocus();
    co_await openDialog(opener, dialog);
}
