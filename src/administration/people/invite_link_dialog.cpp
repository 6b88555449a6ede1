#include "administration/people/invite_link_dialog.h"

#include "ui/dialogs/dialog.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

#include <QClipboard>
#include <QGuiApplication>

using namespace Qt::StringLiterals;

static void copyInviteLink(const QString& link, const QWidget& dialog)
{
    QGuiApplication::clipboard()->setText(link);
    showSnackBar(dialog, u"Ссылка скопирована"_s);
}

Task<> showInviteLink(QWidget& opener, QString link, InviteLinkTexts texts)
{
    auto* dialog = new DialogOf<bool>({.title = texts.title, .width = 520, .closesOutside = false, .hasCross = false});
    if (!texts.subject.isEmpty())
        dialog->body()->addWidget(new ElidedLabel(texts.subject, {.weight = Weight::bold, .lines = 0}));
    dialog->body()->addWidget(paragraphLabel(link.isEmpty() ? texts.withoutLink : texts.withLink));
    Button* copy = nullptr;
    if (!link.isEmpty()) {
        auto* field = setElementKey(new TextField({.leastLines = 2, .mostLines = 8}), texts.linkKey);
        field->setText(link);
        field->setReadOnly(true);
        dialog->body()->addWidget(field);
        copy = dialog->addButton({.text = u"Скопировать"_s, .icon = u"content_copy"_s});
        QObject::connect(copy, &Button::clicked, dialog, [dialog, link] { copyInviteLink(link, *dialog); });
    }
    Button* done = dialog->addButton({.text = u"Готово"_s, .kind = ButtonKind::filled});
    QObject::connect(done, &Button::clicked, dialog, [dialog] { dialog->closeWith(true); });
    if (copy)
        dialog->setMainButton(copy); // a hasty Enter keeps the link
    (copy ? copy : done)->setFocus();
    co_await openDialog(opener, dialog);
}
