#include "installations/settings/works_price_row.h"

#include "core/text.h"
#include "installations/records/installation_catalog_item.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QEvent>

using namespace Qt::StringLiterals;

WorksPriceRow::WorksPriceRow(const QString& workId)
    : Card({.isClickable = true}), icon_(new IconView(u"handyman"_s, 24)),
      name_(new ElidedLabel({}, {.weight = Weight::medium})),
      unit_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
      price_(new ElidedLabel({}, {.weight = Weight::medium, .alignment = Qt::AlignRight})),
      inactive_(new StatusChip({.text = u"Выключена"_s, .color = QColor(0x9e, 0x9e, 0x9e)})),
      edit_(setElementKey(
          new IconButton({.icon = u"edit"_s, .hint = u"Изменить"_s}), u"installation-work-edit-"_s + workId)),
      disable_(setElementKey(
          new IconButton({.icon = u"archive"_s, .hint = u"Отключить"_s}), u"installation-work-disable-"_s + workId))
{
    QHBoxLayout* row = rowIn(this, 12);
    row->addWidget(icon_);
    QVBoxLayout* texts = addColumn(row, 2, 1);
    texts->addWidget(name_);
    texts->addWidget(unit_);
    row->addWidget(inactive_);
    price_->setFixedWidth(120);
    row->addWidget(price_);
    QHBoxLayout* buttons = addRow(row, 0);
    buttons->addWidget(edit_);
    buttons->addWidget(disable_);
    QSizePolicy keepsItsPlace = disable_->sizePolicy(); // the prices stand in one column
    keepsItsPlace.setRetainSizeWhenHidden(true);
    disable_->setSizePolicy(keepsItsPlace);
    connect(edit_, &IconButton::clicked, this, &WorksPriceRow::editWanted);
    connect(disable_, &IconButton::clicked, this, &WorksPriceRow::disableWanted);
    connect(this, &Card::clicked, this, &WorksPriceRow::editWanted);
}

void WorksPriceRow::refresh(const InstallationCatalogItem& work, bool isWriting)
{
    isActive_ = work.isActive;
    icon_->setColor(isActive_ ? &UiColors::accent : &UiColors::secondaryText);
    name_->setText(work.name);
    unit_->setText(work.unit + u" · монтажная работа"_s);
    inactive_->setVisible(!isActive_);
    price_->setText(work.defaultSalePrice ? formatMoney(*work.defaultSalePrice, 0, 2) : u"—"_s);
    setClickable(!isWriting);
    edit_->setEnabled(!isWriting);
    disable_->setEnabled(!isWriting);
    disable_->setVisible(isActive_);
    setAccessibleName(work.name);
    showFilling();
}

void WorksPriceRow::showFilling()
{
    const UiColors& colors = colorsOf(this);
    setFilling(isActive_ ? QColor() : mixed(colors.surface, colors.text, 0.05));
}

void WorksPriceRow::changeEvent(QEvent* event)
{
    Card::changeEvent(event);
    if (event->type() == QEvent::PaletteChange)
        showFilling();
}
