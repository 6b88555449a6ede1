#include "catalogs/glazing_bars/glazing_bar_row.h"

#include "catalogs/glazing_bars/glazing_bar_form.h"
#include "core/json.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/focus/second_press.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

GlazingBarRow::GlazingBarRow(const QString& barId)
    : Card({.isClickable = true, .padding = 0}), icon_(new IconView(u"grid_on"_s, 24)),
      title_(new ElidedLabel({}, {.weight = Weight::bold})),
      details_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 2})),
      inactive_(new StatusChip({.text = u"Выключен"_s, .isPill = true})),
      star_(setElementKey(new IconButton({.icon = u"star_border"_s, .hint = {}}), u"decorative-bar-default-"_s + barId))
{
    QHBoxLayout* row = rowIn(this, 12, {16, 12, 8, 12});
    row->addWidget(icon_);
    QVBoxLayout* texts = addColumn(row, 4, 1);
    texts->addWidget(title_);
    texts->addWidget(details_);
    auto* edit = new IconButton({.icon = u"edit"_s, .hint = u"Изменить шпрос"_s});
    row->addWidget(inactive_);
    row->addWidget(star_);
    row->addWidget(edit);
    ignoreSecondPress(star_); // it would take the default away again
    connect(star_, &IconButton::clicked, this, [this] { emit defaultWanted(!isDefault_); });
    connect(edit, &IconButton::clicked, this, &GlazingBarRow::editWanted);
    connect(this, &Card::clicked, this, &GlazingBarRow::editWanted);
}

void GlazingBarRow::refresh(const QJsonObject& bar, bool isChangingDefault)
{
    const bool isActive = isTrue(bar, u"is_active");
    isDefault_ = isTrue(bar, u"is_default");
    icon_->setColor(isActive ? &UiColors::main : &UiColors::secondaryText);
    title_->setColor(isActive ? &UiColors::text : &UiColors::secondaryText);
    inactive_->setVisible(!isActive);
    title_->setText(textOf(bar, u"article") + u" · "_s + textOf(bar, u"name"));
    details_->setText(glazingBarDetails(bar));
    star_->setIcon(isDefault_ ? u"star"_s : u"star_border"_s);
    star_->setColor(isDefault_ && isActive ? &UiColors::main : nullptr);
    star_->setHint(isDefault_ ? u"Шпрос по умолчанию"_s : u"Выбрать шпрос по умолчанию"_s);
    star_->setEnabled(isActive);
    star_->setBusy(isChangingDefault);
    setAccessibleName(title_->text());
}
