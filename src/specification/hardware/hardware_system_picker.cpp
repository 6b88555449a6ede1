#include "specification/hardware/hardware_system_picker.h"

#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_picker.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

HardwareSystemPicker::HardwareSystemPicker(QWidget* parent)
    : QWidget(parent), ring_(new BusyRing(16)), picker_(new DropdownPicker({.label = u"Система фурнитуры"_s})),
      error_(new NoteBox)
{
    auto* column = columnIn(this, 8);
    auto* head = addRow(column, 8);
    head->addWidget(new IconView(u"tune"_s, 18));
    head->addWidget(new ElidedLabel(u"Система фурнитуры"_s, {.weight = Weight::bold}));
    head->addWidget(ring_);
    head->addStretch(1);
    column->addWidget(setElementKey(picker_, u"constructor-hardware-system"_s));
    column->addWidget(error_);
    connect(picker_, &DropdownPicker::chosen, this, &HardwareSystemPicker::chosen);
    connect(error_, &NoteBox::pressed, this, &HardwareSystemPicker::reloadRequested);
}

void HardwareSystemPicker::show(const HardwareSectionModel& model)
{
    QList<Choice> choices;
    for (const HardwareSystemChoice& system : model.systems)
        choices.append({.key = system.code,
            .text = system.name,
            .picture = wordmarkPicture(system.brand, *this),
            .elementKey = system.brand ? u"constructor-hardware-logo-%1-dropdown"_s.arg(nameOf(*system.brand).toLower())
                                       : QString()});
    picker_->setChoices(choices);
    picker_->setCurrent(model.shownSystem);
    picker_->setEnabled(!model.areSystemsLoading);
    ring_->setVisible(model.areSystemsLoading);
    error_->set(
        {.text = model.systemsError, .tone = NoteTone::error, .buttonText = u"Повторить"_s, .isButtonBelow = true});
    error_->setVisible(!model.systemsError.isEmpty());
}
