#include "specification/doors/door_kind_chooser.h"

#include "drawing/pictograms/door_hardware_pictogram.h"
#include "specification/constructor_colors.h"
#include "ui/controls/choice_chip.h"
#include "ui/display/elided_label.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/icons.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int kindCardHeight = 154;
constexpr QSize kindPicture{64, 64};
constexpr int roomForKindCards = 560;

} // namespace

DoorHardwareKindCard::DoorHardwareKindCard(const DoorHardwareKindOption& option, QWidget* parent)
    : Card({.isClickable = true, .padding = 0}, parent), kind_(option.kind)
{
    setFixedHeight(kindCardHeight);
    setText(option.title);
    setAccessibleName(option.title);
    auto* column = columnIn(this, 2, {12, 12 + kindPicture.height() + 6, 12, 8});
    column->addWidget(new ElidedLabel(option.title, {.size = 13, .weight = Weight::bold, .lines = 2}));
    column->addWidget(new ElidedLabel(option.description, {.size = 11, .color = &UiColors::secondaryText, .lines = 4}));
    column->addStretch();
}

void DoorHardwareKindCard::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    setChosen(isSelected);
    setAccessibleDescription(isSelected ? u"Выбрано"_s : QString());
    update();
}

void DoorHardwareKindCard::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    drawIcon(painter, QRectF(width() - 30, 10, 20, 20), isSelected_ ? u"check_circle"_s : u"radio_button_unchecked"_s,
        isSelected_ ? colors.main : colors.secondaryText);
    painter.translate(12, 10);
    DoorHardwareKindPictogram{.kind = kind_, .selected = isSelected_, .palette = constructorPaletteOf(this)}.paint(
        painter, kindPicture);
}

DoorHardwareKindChooser::DoorHardwareKindChooser(const QList<DoorHardwareKindOption>& kinds, QWidget* parent)
    : QWidget(parent), kinds_(kinds), cards_(new QWidget), chips_(new QWidget)
{
    auto* column = columnIn(this, 0);
    column->addWidget(cards_);
    column->addWidget(chips_);
    auto* row = rowIn(cards_, 10);
    auto* flow = new FlowLayout(chips_);
    for (const DoorHardwareKindOption& option : kinds) {
        auto* card = new DoorHardwareKindCard(option);
        auto* chip = new ChoiceChip({.text = option.title});
        chip->setCheckable(true);
        row->addWidget(card, 1);
        flow->addWidget(chip);
        cardOf_.append(card);
        chipOf_.append(chip);
        for (QAbstractButton* button : std::initializer_list<QAbstractButton*>{card, chip})
            connect(button, &QAbstractButton::clicked, this, [this, kind = option.kind] { emit chosen(kind); });
    }
    chips_->hide();
}

void DoorHardwareKindChooser::setCurrent(DoorHardwareKind kind)
{
    for (qsizetype index = 0; index < kinds_.size(); ++index) {
        cardOf_[index]->setSelected(kinds_[index].kind == kind);
        chipOf_[index]->setChecked(kinds_[index].kind == kind);
    }
}

void DoorHardwareKindChooser::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    const bool hasRoom = width() >= roomForKindCards;
    cards_->setVisible(hasRoom);
    chips_->setVisible(!hasRoom);
}
