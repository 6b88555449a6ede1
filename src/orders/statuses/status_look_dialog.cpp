#include "orders/statuses/status_look_dialog.h"

#include "orders/statuses/order_status_design.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/fields/color_swatches.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

Task<std::optional<StatusLook>> askStatusLook(QWidget& opener, StatusLookQuestion question)
{
    auto* dialog = new DialogOf<StatusLook>({.title = question.title, .width = 360, .hasCross = false});
    if (!question.note.isEmpty())
        dialog->body()->addWidget(noteLabel(question.note));
    auto* name = new TextField({.label = u"Название"_s});
    name->setObjectName(u"status-look-name"_s);
    name->setText(question.look.label);
    auto* colors = new ColorSwatches(statusColorPalette);
    const QString colorBefore = QColor::fromRgba(question.look.color).name().toUpper();
    colors->setCurrent(colorBefore);
    dialog->body()->addWidget(name);
    dialog->body()->addWidget(noteLabel(u"Цвет"_s));
    dialog->body()->addWidget(colors);
    QObject::connect(colors, &ColorSwatches::chosen, colors, &ColorSwatches::setCurrent);
    QObject::connect(name, &TextField::edited, name, [name] { name->setError({}); });

    dialog->addCancelButton();
    Button* done = dialog->addButton({.text = u"Готово"_s, .kind = ButtonKind::filled});
    QObject::connect(done, &Button::clicked, dialog, [=, check = question.check, before = question.look.color] {
        const QString label = name->text().trimmed();
        if (const QString fault = check(label); !fault.isEmpty())
            return name->setError(fault);
        // As long as no other one is chosen it stays to the last bit; its name lacks the opacity.
        const QString color = colors->current();
        dialog->closeWith({label, color == colorBefore ? before : QColor(color).rgba()});
    });
    name->editor()->setFocus();
    co_return co_await openDialog(opener, dialog);
}
