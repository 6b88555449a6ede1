#include "specification/doors/supplier_filter.h"

#include "ui/controls/menu.h"
#include "ui/overlays/hint.h"
#include "ui/theme/colors.h"

#include <QPainter>

using namespace Qt::StringLiterals;

SupplierFilterButton::SupplierFilterButton(QWidget* parent)
    : IconButton({.icon = u"filter_list"_s, .hint = u"Фильтр по поставщику"_s}, parent)
{
    connect(this, &IconButton::clicked, this, &SupplierFilterButton::choose);
}

void SupplierFilterButton::show(const QStringList& suppliers, const QString& current)
{
    suppliers_ = suppliers;
    current_ = current;
    setEnabled(!suppliers.isEmpty());
    update();
}

Task<> SupplierFilterButton::choose()
{
    QList<MenuEntry<QString>> entries{{QString(), {.text = u"Все поставщики"_s, .isCurrent = current_.isEmpty()}}};
    for (const QString& supplier : std::as_const(suppliers_))
        entries.append({supplier, {.text = supplier, .isCurrent = supplier == current_}});
    if (const auto supplier = co_await showMenuUnder(*this, *this, entries))
        emit chosen(*supplier);
}

void SupplierFilterButton::paintEvent(QPaintEvent* event)
{
    IconButton::paintEvent(event);
    if (current_.isEmpty())
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(colorsOf(this).main);
    painter.drawEllipse(QPointF(width() - 9, 9), 4, 4);
}

SupplierChip::SupplierChip(QWidget* parent) : ChoiceChip({}, parent)
{
    setChecked(true);
    setHint(this, u"Сбросить поставщика"_s);
}

void SupplierChip::show(const QString& supplier)
{
    set({.text = supplier, .isClearable = true});
    setVisible(!supplier.isEmpty());
}
