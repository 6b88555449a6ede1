#include "catalogs/hardware/door_supplier_filter.h"

#include "ui/controls/menu.h"
#include "ui/element_key.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

DoorSupplierFilterButton::DoorSupplierFilterButton(QWidget* parent)
    : Button({.text = {}, .icon = u"local_shipping"_s, .iconAfter = u"arrow_drop_down"_s, .height = 32}, parent)
{
    setElementKey(this, u"door-hardware-supplier-filter"_s);
    setHint(this, u"Поставщик"_s);
    connect(this, &Button::clicked, this, &DoorSupplierFilterButton::choose);
}

void DoorSupplierFilterButton::show(const QList<SupplierFilterOption>& suppliers, const QString& current)
{
    suppliers_ = suppliers;
    current_ = current;
    const auto option = std::ranges::find(suppliers, current, &SupplierFilterOption::key);
    const bool isSet = option != suppliers.end();
    setText(u"Поставщик: "_s + (isSet ? option->label : u"Все"_s));
    setKind(isSet ? ButtonKind::tonal : ButtonKind::outlined);
    setVisible(!suppliers.isEmpty());
}

Task<> DoorSupplierFilterButton::choose()
{
    QList<MenuEntry<QString>> entries{
        {QString(), {.text = u"Все поставщики"_s, .isCurrent = current_.isEmpty()}}, {{}, PopupRow::divider()}};
    for (const SupplierFilterOption& supplier : std::as_const(suppliers_))
        entries.append({supplier.key, {.text = supplier.label, .isCurrent = supplier.key == current_}});
    if (const auto key = co_await showMenuUnder(*this, *this, entries))
        emit chosen(*key);
}
