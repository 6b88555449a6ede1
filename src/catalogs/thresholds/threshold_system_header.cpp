#include "catalogs/thresholds/threshold_system_header.h"

#include "catalogs/thresholds/office_door_threshold_state.h"
#include "catalogs/thresholds/threshold_colors.h"
#include "ui/beside_or_below.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

ThresholdSystemHeader::ThresholdSystemHeader(const QString& profileSystemId)
    : title_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold})),
      production_(new ElidedLabel({}, {.color = &UiColors::secondaryText})), readiness_(new StatusChip),
      price_(new StatusChip),
      switch_(setElementKey(new SwitchRow({.text = {}}), u"aluminum-threshold-enabled-"_s + profileSystemId))
{
    setHint(readiness_, u"Общая готовность всех настроенных правил рам этой системы."_s);
    setHint(price_, u"Коммерческая готовность порога и соединителей по всем рамам."_s);
    auto* name = new QWidget;
    auto* nameRow = rowIn(name, 10);
    nameRow->addWidget(new IconView(u"horizontal_rule"_s, 24));
    auto* texts = addColumn(nameRow, 3, 1);
    texts->addWidget(title_);
    texts->addWidget(production_);
    auto* states = new QWidget;
    auto* statesRow = new FlowLayout(states);
    for (QWidget* part : std::initializer_list<QWidget*>{readiness_, price_, switch_})
        statesRow->addWidget(part);
    auto* row = new BesideOrBelow(this, {.leastWidth = 760});
    row->addWidget(name);
    row->addWidget(states);
    connect(switch_, &SwitchRow::clicked, this, &ThresholdSystemHeader::switched);
}

static StatusChipOptions thresholdReadinessChip(const ThresholdSystem& system)
{
    const QString readiness = textOf(system.entry, u"readiness_status");
    if (system.settings.changed)
        return {.text = u"Изменения не сохранены"_s, .color = thresholdUnsaved, .isPill = true};
    if (readiness == "ready"_L1)
        return {.text = u"Производственный состав готов"_s, .color = thresholdReady, .isPill = true};
    if (readiness == "disabled"_L1)
        return {.text = u"Не включён"_s, .isPill = true};
    return {.text = u"Производственный состав не готов"_s, .isPill = true, .role = &UiColors::error};
}

void ThresholdSystemHeader::refresh(const ThresholdSystem& system)
{
    const ThresholdSettings& settings = system.settings;
    title_->setText(textOr(system.entry.value(u"profile_system_label"), u"Профильная система"_s));
    production_->setText(u"Алюминиевый порог · "_s + textOr(system.entry.value(u"production_name"), u"производство"_s));
    readiness_->set(thresholdReadinessChip(system));
    if (textOf(system.entry, u"commercial_price_status") == "price_ready"_L1)
        price_->set({.text = u"Цена готова"_s, .color = thresholdReady, .isPill = true});
    else
        price_->set({.text = u"Цена не готова"_s, .isPill = true, .role = &UiColors::error});
    price_->setVisible(!settings.changed && settings.isEnabled && system.isPriced());
    switch_->setText(settings.isEnabled ? u"Включён"_s : u"Выключен"_s);
    switch_->setChecked(settings.isEnabled);
    switch_->setEnabled(settings.isEnabled || maySwitchThresholdOn(settings, system.variants()));
}
