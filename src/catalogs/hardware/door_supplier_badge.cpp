#include "catalogs/hardware/door_supplier_badge.h"

#include "catalog_data/door_components.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

DoorSupplierBadge::DoorSupplierBadge(QWidget* parent) : QWidget(parent), name_(new ElidedLabel)
{
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    setMaximumWidth(208);
    rowIn(this, 0)->addWidget(name_);
}

void DoorSupplierBadge::setSupplier(const QString& supplier)
{
    const QString name = doorSupplierLabel(supplier);
    isMark_ = doorSupplierKey(supplier) == "tbm"_L1;
    name_->setText(name);
    name_->setLook({.size = isMark_ ? 28 : 12, .weight = Weight::bold, .lines = 2, .alignment = Qt::AlignHCenter});
    name_->setColor(isMark_ ? QColor(0x00, 0x75, 0x76) : QColor());
    const int side = isMark_ ? 0 : 12;
    layout()->setContentsMargins(side, 0, side, 0);
    setFixedHeight(isMark_ ? 64 : 32);
    setElementKey(this, u"door-hardware-supplier-logo-"_s + (isMark_ ? u"tbm"_s : u"fallback"_s));
    setHint(this, u"Поставщик: "_s + name);
    setVisible(!name.isEmpty());
    update();
}

void DoorSupplierBadge::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    if (!isMark_)
        drawBox(painter, rect(), 8, {}, colorsOf(this).outline);
}
