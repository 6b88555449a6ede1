#include "catalogs/hardware/door_catalog_row.h"

#include "catalog_data/door_components.h"
#include "catalogs/hardware/door_supplier_badge.h"
#include "construction/catalog_item.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int leastWideDoorRow = 700;

ElidedLabel* doorDetailLabel()
{
    return new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 4});
}

void showIfAny(ElidedLabel* label, const QString& text)
{
    label->setText(text);
    label->setVisible(!text.isEmpty());
}

} // namespace

QString formatDoorComponentNumber(const QJsonValue& value)
{
    return formatTrimmedNumber(parseNumericText(value).value_or(1));
}

DoorHardwareCatalogRow::DoorHardwareCatalogRow(const QString& componentId)
    : Card({.padding = 16}), parts_(rowIn(this, 16)), texts_(addColumn(parts_, 12, 1)),
      name_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})),
      article_(new ElidedLabel({}, {.weight = Weight::medium, .color = &UiColors::secondaryText})),
      group_(new StatusChip), kind_(new StatusChip), quantity_(new StatusChip), status_(new StatusChip),
      makers_(doorDetailLabel()), backset_(doorDetailLabel()), notes_(doorDetailLabel()),
      supplier_(new DoorSupplierBadge), actions_(new QWidget), active_(new SwitchRow({.text = u"Активна"_s})),
      edit_(new IconButton({.icon = u"edit"_s, .hint = u"Редактировать"_s})),
      delete_(new IconButton({.icon = u"delete_forever"_s, .hint = u"Удалить навсегда"_s}))
{
    build();
    setElementKey(active_, u"door-component-active-"_s + componentId);
    setElementKey(edit_, u"door-component-edit-"_s + componentId);
    setElementKey(delete_, u"door-component-delete-"_s + componentId);
    connect(active_, &SwitchRow::clicked, this, &DoorHardwareCatalogRow::activeWanted);
    connect(edit_, &IconButton::clicked, this, &DoorHardwareCatalogRow::editWanted);
    connect(delete_, &IconButton::clicked, this, &DoorHardwareCatalogRow::deletionWanted);
}

void DoorHardwareCatalogRow::build()
{
    QVBoxLayout* title = addColumn(texts_, 4);
    title->addWidget(name_);
    title->addWidget(article_);
    auto* chips = new QWidget;
    auto* line = new FlowLayout(chips, {.gap = 8, .lineGap = 6});
    for (StatusChip* chip : {group_, kind_, quantity_, status_})
        line->addWidget(chip);
    texts_->addWidget(chips);
    QVBoxLayout* details = addColumn(texts_, 6);
    for (ElidedLabel* label : {makers_, backset_, notes_})
        details->addWidget(label);
    parts_->addWidget(supplier_, 0, Qt::AlignVCenter);
    QHBoxLayout* actions = rowIn(actions_, 4);
    actions->addWidget(active_, 0, Qt::AlignVCenter);
    actions->addSpacing(8);
    actions->addWidget(edit_);
    actions->addWidget(delete_);
    actions_->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Preferred);
    parts_->addWidget(actions_, 0, Qt::AlignVCenter);
}

void DoorHardwareCatalogRow::refresh(const QJsonObject& component, bool mayManage, bool isBusy)
{
    name_->setText(textOr(component.value("name"_L1), u"Комплектующая двери"_s));
    showIfAny(article_, trimmedTextOf(component, u"article"));
    showChips(component);
    showDetails(component);
    supplier_->setSupplier(textOf(component, u"supplier_name"));
    actions_->setVisible(mayManage);
    active_->setChecked(boolOf(component, u"is_active", true));
    active_->setBusy(isBusy);
    edit_->setEnabled(!isBusy);
    delete_->setEnabled(!isBusy);
    setAccessibleName(name_->text());
}

void DoorHardwareCatalogRow::showChips(const QJsonObject& component)
{
    const UiColors& colors = colorsOf(this);
    const QColor green = colors.isDark ? colors.success : QColor(0x33, 0x68, 0x3e);
    const bool isActive = boolOf(component, u"is_active", true);
    group_->set({.text = doorComponentGroupLabel(textOf(component, u"component_group")), .role = &UiColors::main});
    kind_->set({.text = doorComponentKindLabel(textOf(component, u"component_kind"))});
    quantity_->set({.text = u"%1 %2 / дверь"_s.arg(formatDoorComponentNumber(component.value("quantity_per_door"_L1)),
                        textOr(component.value("unit"_L1), u"шт"_s)),
        .color = green});
    status_->set({.text = isActive ? u"Активна"_s : u"Выключена"_s, .color = isActive ? green : QColor()});
}

void DoorHardwareCatalogRow::showDetails(const QJsonObject& component)
{
    QStringList makers{trimmedTextOf(component, u"manufacturer"), trimmedTextOf(component, u"supplier_name")};
    makers.removeAll(QString());
    showIfAny(makers_, makers.join(u" • "_s));
    const QJsonValue backset = component.value("backset_mm"_L1);
    showIfAny(backset_,
        backset.isNull() || backset.isUndefined() ? QString()
                                                  : u"Дорн: %1 мм"_s.arg(formatDoorComponentNumber(backset)));
    showIfAny(notes_, trimmedTextOf(component, u"notes"));
}

void DoorHardwareCatalogRow::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    const bool isWide = width() >= leastWideDoorRow;
    if (isWide == (parts_->direction() == QBoxLayout::LeftToRight))
        return;
    parts_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    parts_->setSpacing(isWide ? 16 : 8);
    if (isWide)
        parts_->insertWidget(1, supplier_, 0, Qt::AlignVCenter);
    else
        texts_->insertWidget(1, supplier_, 0, Qt::AlignLeft); // below the title
}
