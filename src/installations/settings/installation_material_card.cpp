#include "installations/settings/installation_material_card.h"

#include "core/json.h"
#include "installations/settings/installation_material.h"
#include "ui/beside_or_below.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/labeled_value.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

// Of one width in all cards, so that the values stand in columns.
static LabeledValue* materialValue(const QString& caption, int width)
{
    auto* value = new LabeledValue(caption);
    value->setLines(2);
    value->setFixedWidth(width);
    return value;
}

InstallationMaterialCard::InstallationMaterialCard(const QString& materialId)
    : Card({.padding = 16}), name_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})),
      description_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 4})),
      status_(new StatusChip), unit_(materialValue(u"Ед. изм."_s, 96)), rule_(materialValue(u"Расчёт"_s, 112)),
      coefficient_(materialValue(u"Коэффициент"_s, 88)), waste_(materialValue(u"Запас"_s, 72)),
      rounding_(materialValue(u"Округление"_s, 80)), actions_(new QWidget), active_(new SwitchRow({.text = {}})),
      edit_(new IconButton({.icon = u"edit"_s, .hint = u"Редактировать"_s})),
      disable_(new IconButton({.icon = u"delete_outline"_s, .hint = u"Отключить"_s}))
{
    auto* parts = new BesideOrBelow(this, {.leastWidth = 720 - 2 * 16, .lineGap = 8});
    parts->addWidget(buildContent());
    parts->addWidget(buildEnd());
    setElementKey(active_, u"installation-material-active-"_s + materialId);
    setElementKey(edit_, u"installation-material-edit-"_s + materialId);
    setElementKey(disable_, u"installation-material-disable-"_s + materialId);
    connect(active_, &SwitchRow::clicked, this, &InstallationMaterialCard::activeWanted);
    connect(edit_, &IconButton::clicked, this, &InstallationMaterialCard::editWanted);
    connect(disable_, &IconButton::clicked, this, &InstallationMaterialCard::disableWanted);
}

QWidget* InstallationMaterialCard::buildContent()
{
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, 8);
    column->addWidget(name_);
    column->addWidget(description_);
    auto* values = new QWidget;
    auto* line = new FlowLayout(values, {.gap = 16, .alignment = Qt::AlignLeft | Qt::AlignTop});
    for (LabeledValue* value : {unit_, rule_, coefficient_, waste_, rounding_})
        line->addWidget(value);
    column->addWidget(values);
    return content;
}

QWidget* InstallationMaterialCard::buildEnd()
{
    auto* end = new QWidget;
    QHBoxLayout* row = rowIn(end, 12);
    row->addStretch(1); // at the right also below the content
    row->addWidget(status_);
    row->addWidget(actions_);
    QHBoxLayout* actions = rowIn(actions_, 4);
    for (QWidget* action : std::initializer_list<QWidget*>{active_, edit_, disable_})
        actions->addWidget(action, 0, Qt::AlignVCenter);
    return end;
}

void InstallationMaterialCard::refresh(const QJsonObject& material, bool mayEdit, bool isBusy)
{
    const bool isActive = isTrue(material, u"is_active");
    const QString description = trimmedTextOf(material, u"description"), unit = trimmedTextOf(material, u"unit");
    const QJsonValue rounding = material.value("rounding_step"_L1);
    name_->setText(textOr(material.value("name"_L1), u"Материал"_s));
    status_->set({.text = isActive ? u"Активен"_s : u"Отключён"_s,
        .role = isActive ? &UiColors::main : &UiColors::secondaryText});
    description_->setText(description);
    description_->setVisible(!description.isEmpty());
    unit_->setValue(unit.isEmpty() ? u"—"_s : unit);
    rule_->setValue(suggestionRuleLabel(textOf(material, u"suggestion_rule")));
    coefficient_->setValue(formatTrimmedDecimal(material.value("coefficient"_L1)));
    waste_->setValue(formatTrimmedDecimal(material.value("waste_percent"_L1)) + u'%');
    rounding_->setValue(rounding.isUndefined() || rounding.isNull() ? u"—"_s : formatTrimmedDecimal(rounding));
    actions_->setVisible(mayEdit);
    active_->setChecked(isActive);
    active_->setBusy(isBusy);
    setHint(active_, isActive ? u"Отключить"_s : u"Включить"_s);
    active_->setAccessibleName(name_->text());
    edit_->setEnabled(!isBusy);
    disable_->setEnabled(!isBusy && isActive);
    setAccessibleName(name_->text());
}
