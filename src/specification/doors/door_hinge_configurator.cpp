#include "specification/doors/door_hinge_configurator.h"

#include "construction/edits/door_hardware_edits.h"
#include "core/text.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static constexpr double newPairSpacingMm = 400;

HingeChoiceTile::HingeChoiceTile(const QString& title, const QString& subtitle, QWidget* parent)
    : ChoiceCard(ChoiceMark::none, parent),
      subtitle_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2}))
{
    setContentsMargins(10, 7, 10, 7);
    setMinimumHeight(34);
    setText(title);
    auto* column = columnIn(this, 1);
    column->addWidget(new ElidedLabel(title, {.size = 13, .weight = Weight::bold}));
    column->addWidget(subtitle_);
    setSubtitle(subtitle);
}

void HingeChoiceTile::setSubtitle(const QString& subtitle)
{
    subtitle_->setText(subtitle);
    subtitle_->setVisible(!subtitle.isEmpty());
}

DoorHingeConfigurator::DoorHingeConfigurator(QWidget* parent)
    : QWidget(parent), placement_(new QWidget),
      symmetric_(new HingeChoiceTile(u"Равномерно"_s, u"верх · центр · низ"_s)),
      upperPair_(new HingeChoiceTile(u"Две сверху"_s))
{
    const auto caption = [](const QString& text) {
        return new ElidedLabel(text, {.size = 11, .weight = Weight::bold, .color = &UiColors::secondaryText});
    };
    setElementKey(this, u"door-hinge-configuration"_s);
    auto* column = columnIn(this, 6);
    column->addWidget(caption(u"Количество петель"_s));
    auto* numbers = addRow(column, 6);
    for (const int number : {2, 3, 4}) {
        auto* tile = new HingeChoiceTile(QString::number(number));
        numbers->addWidget(setElementKey(tile, u"door-hinge-quantity-%1"_s.arg(number)), 1);
        quantities_.append(tile);
        connect(tile, &HingeChoiceTile::clicked, this, [this, number] { emit quantityChosen(key_, number); });
    }
    column->addWidget(placement_);
    auto* places = columnIn(placement_, 6);
    places->addWidget(caption(u"Расположение"_s));
    auto* tiles = addRow(places, 6);
    tiles->addWidget(setElementKey(symmetric_, u"door-hinge-placement-symmetric"_s), 1);
    tiles->addWidget(setElementKey(upperPair_, u"door-hinge-placement-upper-pair"_s), 1);
    connect(symmetric_, &HingeChoiceTile::clicked, this, [this] { emit placementChosen(key_, {}); });
    connect(upperPair_, &HingeChoiceTile::clicked, this, [this] {
        emit placementChosen(key_, {DoorHingePlacementPattern::upperPair, newPairSpacingMm});
    });
}

void DoorHingeConfigurator::show(const DoorHardwareComponent& hinges)
{
    key_ = doorComponentKey(hinges);
    for (int index = 0; index < quantities_.size(); ++index)
        quantities_[index]->setChosen(hinges.quantityPerDoor == index + 2);
    placement_->setVisible(hinges.quantityPerDoor == 3);
    const bool isPair = hinges.hingePlacement.pattern == DoorHingePlacementPattern::upperPair;
    const double spacing = hinges.hingePlacement.pairSpacingMm.value_or(newPairSpacingMm);
    symmetric_->setChosen(!isPair);
    upperPair_->setChosen(isPair);
    upperPair_->setSubtitle(u"шаг %1 мм · одна снизу"_s.arg(formatMillimetres(spacing)));
}
