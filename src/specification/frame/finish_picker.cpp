#include "specification/frame/finish_picker.h"

#include "specification/frame/swatch_chips.h"
#include "ui/controls/segmented_choice.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QColor whiteProfiles(0xF2, 0xF0, 0xEA);

FinishPickerValue finishPickerValueFromOption(const ProfileFinishOption& option)
{
    const auto color = option.legacyLaminationColor.value_or(LaminationColor::none);
    const auto side = option.legacyLaminationType.value_or(LaminationType::none);
    const bool isStorable = color != LaminationColor::none && side != LaminationType::none;
    return {
        .choice = {color, side, option.code},
        .swatch = QColor::fromRgba(option.swatch.value_or(0xFFDDDDDD)),
        .label = option.label,
        .isSelectable = option.isActive && option.isSelectable && option.finishType == ProfileFinishType::filmLamination
            && isStorable,
        .hint = option.disabledReason.isEmpty() ? u"Нужно сохранить точный вариант отделки"_s : option.disabledReason,
    };
}

FinishPicker::FinishPicker(QWidget* parent)
    : QWidget(parent),
      sides_(new SegmentedChoice({{nameOf(LaminationType::outside), u"Снаружи"_s},
          {nameOf(LaminationType::inside), u"Внутри"_s}, {nameOf(LaminationType::both), u"С двух сторон"_s}})),
      colors_(new SwatchChips)
{
    auto* column = columnIn(this, 8);
    sides_->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    column->addWidget(sides_);
    column->addWidget(colors_);
    connect(sides_, &SegmentedChoice::chosen, this, [this](const QString& side) {
        side_ = laminationTypeNamed(side);
        showColors();
    });
    connect(colors_, &SwatchChips::chosen, this, [this](int at) { emit picked(FinishChoice(values_[at].choice)); });
}

void FinishPicker::show(LaminationColor color, LaminationType side, const std::optional<ProfileFinish>& finish,
    const QList<ProfileFinishOption>& options)
{
    if (side != chosen_.side && side != LaminationType::none)
        side_ = side;
    chosen_ = {color, side, finish ? finish->code : QString()};
    options_ = options;
    showColors();
}

void FinishPicker::showColors()
{
    sides_->setCurrent(nameOf(side_));
    values_ = {{.choice = {}, .swatch = whiteProfiles, .label = u"Белый ПВХ"_s}};
    for (const ProfileFinishOption& option : std::as_const(options_))
        if (option.finishType == ProfileFinishType::filmLamination && option.side == side_)
            values_.append(finishPickerValueFromOption(option));

    const auto isChosen = [this](const FinishPickerValue& value) {
        return value.isSelectable && value.choice.color == chosen_.color && value.choice.side == chosen_.side;
    };
    const auto isExactly = [&](const FinishPickerValue& value) { // two films may share a colour
        return isChosen(value) && value.choice.code == chosen_.code;
    };
    auto chosen = std::ranges::find_if(values_, isExactly);
    if (chosen == values_.end())
        chosen = std::ranges::find_if(values_, isChosen);

    QList<SwatchChip> chips;
    for (const FinishPickerValue& value : std::as_const(values_))
        chips.append({.key = value.choice.code + u'|' + value.label,
            .text = value.label,
            .swatch = value.swatch,
            .hint = value.isSelectable ? value.label : value.label + u": "_s + value.hint,
            .isEnabled = value.isSelectable});
    colors_->show(chips, chosen == values_.end() ? QString() : chips[chosen - values_.begin()].key);
}

bool isAcrylicCoating(const ProfileFinishOption& option)
{
    return option.finishType == ProfileFinishType::acrylicCoating;
}

AcrylicCoatingChoice::AcrylicCoatingChoice(QWidget* parent) : QWidget(parent), chips_(new SwatchChips)
{
    columnIn(this, 0)->addWidget(chips_);
    connect(chips_, &SwatchChips::chosen, this,
        [this](int at) { emit picked(at ? std::optional(ProfileFinishOption(coatings_[at - 1])) : std::nullopt); });
}

void AcrylicCoatingChoice::show(const std::optional<ProfileFinish>& finish, const QList<ProfileFinishOption>& options)
{
    coatings_.clear();
    std::ranges::copy_if(options, std::back_inserter(coatings_), isAcrylicCoating);
    QList<SwatchChip> chips{{.key = {}, .text = u"Без акрила"_s, .swatch = whiteProfiles}};
    for (const ProfileFinishOption& coating : std::as_const(coatings_)) {
        const bool isEnabled = coating.isActive && coating.isSelectable;
        const QString reason =
            coating.disabledReason.isEmpty() ? u"Требуется точная цена и артикул отделки"_s : coating.disabledReason;
        chips.append({.key = coating.code,
            .text = coating.label,
            .swatch = QColor::fromRgba(coating.swatch.value_or(0xFF4A4D4F)),
            .hint = isEnabled ? coating.label : reason,
            .isEnabled = isEnabled});
    }
    const bool isCoated = finish && finish->finishType == ProfileFinishType::acrylicCoating;
    chips_->show(chips, isCoated ? finish->code : QString());
}
