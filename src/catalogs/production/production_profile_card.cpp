/*
 * Shows one profile system with its logo, name, kind and a button to configure it. The constructor
 * builds the widgets empty, and refresh() fills them from a JSON entry as often as needed.
 * configureWanted does not say which system is meant, so whoever connects to it has to remember
 * that.
 */
#include "catalogs/production/production_profile_card.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/profile_brand.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ProductionProfileCard::ProductionProfileCard()
    : parts_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), 16)), logo_(new ProfileSystemBrandBadge),
      name_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2})),
      type_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText}))
{
    QHBoxLayout* identity = withGap(new QHBoxLayout, 14);
    // The logo and the texts have a row of their own, which stays horizontal when parts_ turns.
    // The stretch gives it the spare width.
    parts_->addLayout(identity, 1);
    identity->addWidget(logo_);
    QVBoxLayout* texts = addColumn(identity, 2, 1);
    texts->addWidget(name_);
    texts->addWidget(type_);
    // The text is fixed because ProductionProfilesState asks for enabled systems only.
    parts_->addWidget(new StatusChip({.text = u"Включена в справочниках"_s, .isPill = true, .role = &UiColors::main}));
    auto* configure =
        new Button({.text = u"Настроить для производства"_s, .icon = u"tune"_s, .kind = ButtonKind::text});
    parts_->addWidget(configure);
    connect(configure, &Button::clicked, this, &ProductionProfileCard::configureWanted);
}

void ProductionProfileCard::refresh(const QJsonObject& entry)
{
    const QJsonObject system = objectOf(entry, u"profile_system");
    const QString brand = textOf(system, u"brand");
    logo_->setBrand(brand);
    setElementKey(logo_, u"production-profile-logo-"_s + normalizeProfileBrand(brand));
    name_->setText(profileSystemDisplayName(system));
    // Any type other than "door", a missing one included, is shown as a window system.
    type_->setText(textOf(system, u"system_type") == "door"_L1 ? u"Дверная система"_s : u"Оконная система"_s);
}

void ProductionProfileCard::resizeEvent(QResizeEvent* event)
{
    Card::resizeEvent(event);
    constexpr int leastForLine = 720;
    // Only the width decides: turning the layout changes the height, which therefore must not have
    // a say. At 719 the parts are stacked, at 720 they stand in a line.
    const bool isLine = width() >= leastForLine;
    parts_->setDirection(isLine ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    parts_->setSpacing(isLine ? 16 : 12);
}
