#include "price_lists/attached_price_list.h"

#include "core/json.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

AttachedPriceList::AttachedPriceList(const AssortmentTexts& texts)
    : Card({.padding = 16}), texts_(texts), file_(new ElidedLabel({}, {.lines = 0})), details_(noteLabel({})),
      missing_(noteLabel({})),
      replace_(new Button({.text = u"Заменить прайс"_s, .icon = u"swap_horiz"_s, .kind = ButtonKind::outlined})),
      withdraw_(new Button({.text = u"Отключить ограничение"_s, .kind = ButtonKind::text}))
{
    setEdge(&UiColors::success);
    QHBoxLayout* row = rowIn(this, 12);
    row->addWidget(new IconView(u"verified_user"_s, 24, &UiColors::success), 0, Qt::AlignTop);
    QVBoxLayout* column = addColumn(row, 4, 1);
    column->addWidget(new ElidedLabel(texts.confirmedTitle, {.weight = Weight::bold, .lines = 0}));
    for (ElidedLabel* line : {file_, details_, missing_})
        column->addWidget(line);
    column->addSpacing(8);
    auto* buttons = new FlowLayout;
    buttons->addWidget(replace_);
    buttons->addWidget(withdraw_);
    column->addLayout(buttons);
}

void AttachedPriceList::refresh(const QJsonObject& attachment)
{
    file_->setText(textOr(attachment.value("file_name"_L1), u"Прайс"_s));
    details_->setText(texts_.confirmedCount.arg(textOr(attachment.value(texts_.attachedCountKey), u"0"_s),
        formatConfirmedAt(textOf(attachment, u"confirmed_at"))));
    const qint64 missing = parseLooseInt(attachment.value("catalog_missing_count"_L1)).value_or(0);
    missing_->setText(texts_.missing.arg(missing));
    missing_->setVisible(missing > 0);
}
