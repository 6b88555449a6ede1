#include "catalogs/settings_dialog/element_row.h"

#include "ui/beside_or_below.h"
#include "ui/controls/check_row.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static constexpr int elementRowPadding = 12;

ElementRow::ElementRow(ProfileSettingsState& state, const QString& elementId)
    : Card({.padding = elementRowPadding}), state_(state), elementId_(elementId), column_(columnIn(this, 12)),
      name_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})), article_(noteLabel({})),
      thicknesses_(new StatusChip),
      leftOut_(new StatusChip(
          {.text = u"Не предлагается в конструкторе"_s, .icon = u"warning_amber"_s, .role = &UiColors::attention})),
      isDefault_(new CheckRow({.text = u"Основной"_s})), isEnabled_(new SwitchRow({.text = u"Доступен"_s}))
{
    auto* line = new QWidget;
    auto* parts = new BesideOrBelow(line, {.leastWidth = 560 - 2 * elementRowPadding, .lineGap = 8});
    parts->addWidget(buildTexts());
    parts->addWidget(buildSwitches());
    column_->addWidget(line);
}

QWidget* ElementRow::buildTexts()
{
    auto* texts = new QWidget;
    QVBoxLayout* column = columnIn(texts, 4);
    column->addWidget(name_);
    auto* details = new FlowLayout(nullptr, {.gap = 8, .lineGap = 4});
    details->addWidget(article_);
    details->addWidget(thicknesses_);
    details->addWidget(leftOut_);
    column->addLayout(details);
    return texts;
}

QWidget* ElementRow::buildSwitches()
{
    auto* switches = new QWidget;
    QHBoxLayout* row = rowIn(switches, 24);
    row->addWidget(isDefault_, 0, Qt::AlignVCenter);
    row->addStretch(1);
    row->addWidget(isEnabled_, 0, Qt::AlignVCenter);
    setElementKey(isEnabled_, u"profile-element-enabled-"_s + elementId_);
    setElementKey(isDefault_, u"profile-element-default-"_s + elementId_);
    connect(isEnabled_, &SwitchRow::clicked, this,
        [this](bool isOn) { state_.change(withElementEnabled(state_.settings(), elementId_, isOn)); });
    connect(isDefault_, &CheckRow::clicked, this,
        [this](bool isOn) { state_.change(withElementDefault(state_.settings(), elementId_, isOn)); });
    return switches;
}

void ElementRow::refresh(const ProductionElement& element)
{
    name_->setText(element.name);
    name_->setColor(element.isEnabled ? &UiColors::text : &UiColors::secondaryText);
    article_->setText(element.article);
    article_->setVisible(!element.article.isEmpty());
    if (element.lacksThickness())
        thicknesses_->set(
            {.text = u"Толщина стеклопакета не указана"_s, .icon = u"warning_amber"_s, .role = &UiColors::attention});
    else
        thicknesses_->set({.text = u"Стеклопакет: %1 мм"_s.arg(glassThicknessText(element.glassUnitThicknessesMm))});
    thicknesses_->setVisible(element.role == ProfileSystemElementRole::glazingBead);

    leftOut_->setVisible(element.isEnabled && element.isLeftOut);
    isEnabled_->setChecked(element.isEnabled);
    isEnabled_->setEnabled(element.isEnabled || !element.lacksThickness());
    isEnabled_->setAccessibleName(u"Доступен: "_s + element.name);
    isDefault_->setChecked(element.isDefault);
    isDefault_->setEnabled(!element.lacksThickness());
    isDefault_->setVisible(element.isEnabled && element.canBeDefault());
    isDefault_->setAccessibleName(u"Основной: "_s + element.name);
}
