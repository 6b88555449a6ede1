#include "specification/hardware/hardware_section.h"

#include "specification/doors/door_hardware_block.h"
#include "specification/hardware/hardware_kit_card.h"
#include "specification/hardware/hardware_options_block.h"
#include "specification/hardware/hardware_system_picker.h"
#include "specification/hardware/patio_kit_card.h"
#include "specification/panel_parts.h"
#include "ui/controls/note_box.h"
#include "ui/fields/dropdown_picker.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

HingeCoverColourBlock::HingeCoverColourBlock(QWidget* parent)
    : QWidget(parent), picker_(new DropdownPicker({.placeholder = u"Выберите цвет"_s, .label = u"Накладки петель"_s}))
{
    auto* panel = new SpecSectionPanel(u"Цвет декоративных накладок"_s);
    panel->content()->addWidget(new OptionsGroup(u"Накладки петель"_s, picker_));
    columnIn(this, 0)->addWidget(panel);
    connect(picker_, &DropdownPicker::chosen, this, &HingeCoverColourBlock::chosen);
}

void HingeCoverColourBlock::show(const QList<HingeCoverFinish>& options, const QString& selectedCode)
{
    setVisible(!options.isEmpty());
    if (options.isEmpty())
        return;
    QList<Choice> choices;
    for (const HingeCoverFinish& finish : options)
        choices.append({finish.code, finish.label});
    const bool isOffered = std::ranges::find(options, selectedCode, &HingeCoverFinish::code) != options.end();
    picker_->setChoices(choices);
    picker_->setCurrent(isOffered ? selectedCode : options.first().code);
}

HardwareSection::HardwareSection(QWidget* parent)
    : QWidget(parent), note_(new NoteBox), system_(new HardwareSystemPicker), patio_(new PatioKitCard),
      blockers_(new NoteBox), options_(new HardwareOptionsBlock), covers_(new HingeCoverColourBlock),
      kit_(new HardwareKitCard), door_(new DoorHardwareBlock)
{
    auto* section = columnIn(this, 8);
    section->addWidget(new PanelSectionCaption(u"Фурнитура"_s));
    auto* column = addColumn(section, 14);
    for (QWidget* part :
        std::initializer_list<QWidget*>{system_, note_, patio_, blockers_, options_, covers_, kit_, door_})
        column->addWidget(part);
    column->addStretch();
    connect(system_, &HardwareSystemPicker::chosen, this, &HardwareSection::systemChosen);
    connect(system_, &HardwareSystemPicker::reloadRequested, this, &HardwareSection::reloadRequested);
    connect(door_, &DoorHardwareBlock::reloadRequested, this, &HardwareSection::reloadRequested);
    connect(patio_, &PatioKitCard::switched, this, &HardwareSection::patioSwitched);
    connect(options_, &HardwareOptionsBlock::passiveSashChosen, this, &HardwareSection::passiveSashChosen);
    connect(options_, &HardwareOptionsBlock::handlePositionChosen, this, &HardwareSection::handlePositionChosen);
    connect(options_, &HardwareOptionsBlock::switched, this, &HardwareSection::optionSwitched);
    connect(covers_, &HingeCoverColourBlock::chosen, this, &HardwareSection::coverFinishChosen);
    connect(kit_, &HardwareKitCard::onRetry, this, &HardwareSection::retryRequested);
    connect(door_, &DoorHardwareBlock::picked, this, &HardwareSection::doorPartPicked);
    connect(door_, &DoorHardwareBlock::removed, this, &HardwareSection::doorPartsRemoved);
    connect(door_, &DoorHardwareBlock::hingeQuantityChosen, this, &HardwareSection::hingeQuantityChosen);
    connect(door_, &DoorHardwareBlock::hingePlacementChosen, this, &HardwareSection::hingePlacementChosen);
}

void HardwareSection::show(const HardwareSectionModel& model)
{
    const bool isWindow = model.hasOpeningLeaf && !model.isDoor;
    const bool hasHardware = isWindow && model.mode != HardwareSelectionMode::withoutHardware;
    showNote(model);
    system_->setVisible(isWindow);
    door_->setVisible(model.hasOpeningLeaf && model.isDoor);
    if (model.isDoor)
        door_->show(model.door);
    if (isWindow)
        system_->show(model);
    blockers_->setVisible(hasHardware && !model.blockers.isEmpty());
    kit_->setVisible(hasHardware && model.isKitShown);
    if (!hasHardware) {
        for (QWidget* part : std::initializer_list<QWidget*>{patio_, options_, covers_})
            part->hide();
        return;
    }
    blockers_->set(
        {.text = model.blockers.join(u'\n'), .title = u"Подбор фурнитуры недоступен"_s, .tone = NoteTone::attention});
    patio_->show(model.patio);
    options_->show(model.options);
    covers_->show(model.coverFinishes, model.coverFinish);
    kit_->show(model.kit);
}

void HardwareSection::setEditable(bool isEditable)
{
    for (QWidget* part : std::initializer_list<QWidget*>{system_, patio_, options_, covers_})
        part->setEnabled(isEditable);
}

void HardwareSection::showNote(const HardwareSectionModel& model)
{
    const bool isExcluded = !model.isDoor && model.mode == HardwareSelectionMode::withoutHardware;
    note_->setVisible(!model.hasOpeningLeaf || isExcluded);
    if (!model.hasOpeningLeaf)
        note_->set(
            {.text = u"Для глухой конструкции фурнитура не требуется. Если позже появятся створки, шаг фурнитуры "
                     "станет активным."_s,
                .title = u"В конструкции нет открывающихся створок"_s});
    else if (isExcluded)
        note_->set({.text = u"Конфигурация сохранится без фурнитуры и не будет считаться черновиком только из-за этого "
                            "шага."_s,
            .title = u"Фурнитура исключена осознанно"_s,
            .tone = NoteTone::attention});
}
