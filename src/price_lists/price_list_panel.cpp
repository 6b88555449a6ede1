#include "price_lists/price_list_panel.h"

#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

PriceListPanel::PriceListPanel(const Services& /*services*/, PriceListKind /*kind*/, QWidget* parent) : QWidget(parent)
{
    columnIn(this)->addWidget(new StatePanel({.icon = u"upload_file"_s,
        .title = u"Раздел готовится"_s,
        .text = u"Здесь будет прайс-лист поставщика с рабочим ассортиментом."_s}));
}

void PriceListPanel::setTarget(const PriceListTarget& /*target*/, const QString& /*unavailableReason*/) { }
