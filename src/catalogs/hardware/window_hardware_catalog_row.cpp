#include "catalogs/hardware/window_hardware_catalog_row.h"

#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/window_hardware_brand_logo.h"
#include "construction/hardware/hardware_rules.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/focus/second_press.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

// Only base systems have a default: the others are chosen with one of them.
static bool isWindowBase(const QJsonObject& system)
{
    return textOf(system, u"application_scope") == "window"_L1
        && textOr(system.value("catalog_role"_L1), u"base"_s) == "base"_L1;
}

WindowHardwareCatalogRow::WindowHardwareCatalogRow(const QString& systemId)
    : Card({.padding = 0}), title_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})),
      code_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})), logo_(new WindowHardwareBrandLogo),
      use_(setElementKey(new SwitchRow({.text = u"Используется"_s}), u"hardware-production-switch-"_s + systemId)),
      default_(setElementKey(new ChoiceChip({}), u"hardware-system-default-"_s + systemId)),
      microvent_(setElementKey(new ChoiceChip({.text = u"Микропроветривание по умолчанию"_s, .icon = u"air"_s}),
          u"hardware-system-default-microvent-"_s + systemId)),
      controls_(new FlowLayout(nullptr, {.gap = 8, .lineGap = 6})),
      parts_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), 16, {16, 12, 16, 12}))
{
    auto* names = new QWidget;
    QVBoxLayout* texts = columnIn(names, 4);
    texts->addWidget(title_);
    texts->addWidget(code_);
    auto* controls = new QWidget;
    controls->setLayout(controls_);
    for (QWidget* control : std::initializer_list<QWidget*>{use_, default_, microvent_})
        controls_->addWidget(control);
    for (QWidget* part : {names, controls}) // their shares of the width do not depend on what stands in them
        part->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    parts_->addWidget(names, 2, Qt::AlignVCenter);
    parts_->addWidget(logo_);
    parts_->addWidget(controls, 3, Qt::AlignVCenter);
    connect(use_, &SwitchRow::clicked, this, &WindowHardwareCatalogRow::enabledWanted);
    ignoreSecondPress(default_); // it would take the default away again
    connect(default_, &ChoiceChip::clicked, this, [this] { emit defaultWanted(!default_->isChecked()); });
    connect(microvent_, &ChoiceChip::clicked, this, [this] { emit microventWanted(!microvent_->isChecked()); });
}

void WindowHardwareCatalogRow::refresh(const QJsonObject& entry, bool maySwitch, bool isBusy)
{
    const QJsonObject system = unwrapHardwareSystem(entry);
    const QString code = trimmedTextOf(system, u"system_code");
    title_->setText(hardwareEntryTitle(system));
    code_->setText(code);
    code_->setVisible(!code.isEmpty());
    logo_->setSystem(system);
    setAccessibleName(title_->text());

    const bool isUsed = isTrue(entry, u"is_enabled"), isDefault = isTrue(entry, u"is_default");
    const bool isChangeable = maySwitch && boolOf(system, u"is_active", true);
    use_->setChecked(isUsed);
    use_->setEnabled(isChangeable);
    use_->setBusy(isBusy);
    default_->set({.text = u"По умолчанию"_s, .icon = isDefault ? u"star"_s : u"star_border"_s});
    default_->setChecked(isDefault);
    default_->setVisible(isWindowBase(system));
    microvent_->setChecked(isTrue(entry, u"default_microvent"));
    microvent_->setVisible(isWindowBase(system) && isDefault && isTrue(entry, u"default_microvent_supported"));
    for (ChoiceChip* chip : {default_, microvent_})
        chip->setEnabled(isChangeable && isUsed && !isBusy);
}

void WindowHardwareCatalogRow::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWideRow = 680;
    const bool isWide = width() >= leastWideRow;
    parts_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    parts_->setSpacing(isWide ? 16 : 10);
    controls_->setContentsMargins(isWide ? 12 : 0, 0, 0, 0);
    controls_->setLineAlignment(isWide ? Qt::AlignRight : Qt::AlignLeft);
    Card::resizeEvent(event);
}
