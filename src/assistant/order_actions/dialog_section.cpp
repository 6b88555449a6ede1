#include "assistant/order_actions/dialog_section.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"

AiDialogSection::AiDialogSection(const QString& title)
{
    auto* column = columnIn(this, 4);
    column->addWidget(new ElidedLabel(title, {.weight = Weight::bold}));
    lines_ = new ElidedLabel({}, {.lines = 0});
    column->addWidget(lines_);
}

void AiDialogSection::setLines(const QStringList& lines)
{
    lines_->setText(lines.join(u'\n'));
    setVisible(!lines.isEmpty());
}
