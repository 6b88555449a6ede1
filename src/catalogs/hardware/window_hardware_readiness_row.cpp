#include "catalogs/hardware/window_hardware_readiness_row.h"

#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/window_hardware_brand_logo.h"
#include "catalogs/hardware/window_hardware_readiness_state.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

// A status that is none of these shows its code.
static StatusChipOptions readinessStatusBadge(const QString& status)
{
    static const QColor ready(0x33, 0x68, 0x3e), open(0x8a, 0x6a, 0x53);
    if (status == "configured_for_production"_L1)
        return {.text = u"Готова к производству"_s, .color = ready, .isPill = true};
    if (status == "configured_for_preview"_L1)
        return {.text = u"Готова для preview"_s, .color = ready, .isPill = true};
    if (status == "enabled_unconfigured"_L1)
        return {.text = u"Нужна настройка"_s, .color = open, .isPill = true};
    if (status == unknownReadiness)
        return {.text = u"Не удалось проверить"_s, .isPill = true};
    if (status == "not_enabled"_L1)
        return {.text = u"Не включена"_s, .isPill = true};
    return {.text = status, .isPill = true, .role = &UiColors::accent};
}

WindowHardwareReadinessRow::WindowHardwareReadinessRow()
    : Card({.padding = 18}), logo_(new Wordmark({}, {94, 28})),
      title_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})),
      code_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})), status_(new StatusChip),
      commission_(
          new Button({.text = u"Настроить для производства"_s, .icon = u"tune"_s, .kind = ButtonKind::outlined})),
      note_(new ElidedLabel(u"Для этой системы дополнительные настройки пока не подключены."_s,
          {.color = &UiColors::secondaryText, .lines = 0}))
{
    QVBoxLayout* column = columnIn(this, 12);
    parts_ = addRow(column, 16);
    QHBoxLayout* head = addRow(parts_, 14, 1);
    head->addWidget(logo_);
    QVBoxLayout* texts = addColumn(head, 4, 1);
    texts->addWidget(title_);
    texts->addWidget(code_);
    parts_->addWidget(status_, 0, Qt::AlignLeft | Qt::AlignVCenter);
    parts_->addWidget(commission_, 0, Qt::AlignLeft | Qt::AlignVCenter);
    column->addWidget(note_);
    connect(commission_, &Button::clicked, this, &WindowHardwareReadinessRow::commissioningWanted);
}

void WindowHardwareReadinessRow::refresh(const QJsonObject& entry, const QString& status)
{
    const QJsonObject system = objectOf(entry, u"hardware_system");
    const std::optional<Brand> brand = hardwareBrandOf(system);
    const QString code = textOf(system, u"system_code");
    logo_->setBrand(brand);
    logo_->setVisible(brand.has_value());
    setElementKey(logo_, brand ? u"production-hardware-logo-"_s + nameOf(*brand).toLower() : QString());
    title_->setText(hardwareEntryTitle(system));
    code_->setText(code);
    code_->setVisible(!code.isEmpty());
    status_->set(readinessStatusBadge(status));
    status_->setVisible(!status.isEmpty());
    const bool hasCommissioning = isPreviewableHardwareSystem(entry);
    commission_->setVisible(hasCommissioning);
    commission_->setEnabled(!hardwareSystemIdOfEntry(entry).isEmpty());
    commission_->setAccessibleDescription(title_->text());
    note_->setVisible(!hasCommissioning);
}

void WindowHardwareReadinessRow::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWideRow = 720;
    const bool isWide = contentsRect().width() >= leastWideRow;
    parts_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    parts_->setSpacing(isWide ? 16 : 12);
    Card::resizeEvent(event);
}
