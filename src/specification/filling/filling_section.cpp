#include "specification/filling/filling_section.h"

#include "specification/panel_parts.h"
#include "ui/controls/note_box.h"

using namespace Qt::StringLiterals;

FillingSection::FillingSection(QSettings* preferences, QWidget* parent)
    : QWidget(parent), picker_(new FillingPicker(preferences)), beadNote_(new NoteBox)
{
    auto* column = columnIn(this, panelSectionGap);
    auto* choice = addPanelSection(column, u"Заполнение"_s);
    choice->addWidget(picker_);
    choice->addSpacing(2);
    choice->addWidget(
        new NoteBox({.text = u"Выбор заполнения применяется ко всем проемам позиции. Для отдельного проема "
                             "используйте Ctrl плюс двойной клик по области на чертеже, либо контекстное "
                             "меню правого клика по мышке, в котором будет выбор заполнения."_s,
            .title = u"Общий выбор заполнения"_s}));
    auto* beads = addPanelSection(column, u"Штапик"_s);
    beads->addWidget(beadNote_);
    beads_ = beads->parentWidget();
    column->addStretch();
    connect(picker_, &FillingPicker::picked, this, &FillingSection::picked);
    connect(picker_, &FillingPicker::allOpened, this, &FillingSection::allOpened);
}

void FillingSection::show(const FillingSectionModel& model)
{
    picker_->show(model);
    beads_->setVisible(model.hasBeadWarning());
    beadNote_->set({.text = model.beadMessage, .title = u"Штапик не подобран"_s, .tone = NoteTone::attention});
}
