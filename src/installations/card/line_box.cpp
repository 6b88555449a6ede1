#include "installations/card/line_box.h"

#include "core/text.h"
#include "installations/records/installation_line.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/lists/table_cells.h"

using namespace Qt::StringLiterals;

LineBox::LineBox(const QList<TableButton>& actions)
    : icon_(new IconView({}, 22)), name_(new ElidedLabel({}, {.weight = Weight::medium, .lines = 3})),
      detail_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText}))
{
    QHBoxLayout* row = rowIn(this, 12);
    row->addWidget(icon_);
    QVBoxLayout* texts = addColumn(row, 2, 1);
    texts->addWidget(name_);
    texts->addWidget(detail_);
    QHBoxLayout* buttons = addRow(row, 0);
    for (const TableButton& action : actions) {
        buttons_ << new IconButton({.icon = action.icon, .hint = action.hint, .size = 32, .iconSize = 18});
        buttons->addWidget(buttons_.last());
        connect(buttons_.last(), &IconButton::clicked, this, [this, name = action.name] { emit actionWanted(name); });
    }
}

void LineBox::refresh(const InstallationLine& line, const QList<TableButton>& actions)
{
    icon_->setIcon(line.kind == InstallationLineKind::work ? u"handyman"_s : u"inventory_2"_s);
    name_->setText(line.name);
    detail_->setText(
        quantityText(line) + u" · "_s + (line.saleAmount ? formatMoney(*line.saleAmount, 0, 2) : u"цена не задана"_s));
    for (qsizetype i = 0; i < buttons_.size(); ++i)
        buttons_[i]->setEnabled(actions[i].isEnabled);
}
