/*
 * Shows the frame step from a FrameSectionModel and turns clicks and slides into signals, without
 * changing the construction itself. The constructor builds the sections from top to bottom and
 * connects the fields; show() then stores a model and fills the fields from it. Controls may run
 * ahead of the model after a click, so the picker of systems is set back at once and moves on when
 * a new model arrives. Sections that don't suit the outline, the door or the offered finishes are
 * hidden as a whole.
 */
#include "specification/frame/frame_section.h"

#include "construction/edits/mirror.h"
#include "specification/frame/finish_picker.h"
#include "specification/frame/frame_texts.h"
#include "specification/frame/outline_fields.h"
#include "specification/frame/threshold_toggle.h"
#include "specification/panel_parts.h"
#include "ui/controls/note_box.h"
#include "ui/display/wordmark.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_picker.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

FrameSection::FrameSection(QWidget* parent)
    : QWidget(parent), system_(new DropdownPicker(
                           {.placeholder = u"Профильная система не выбрана"_s, .label = u"Профильная система"_s})),
      film_(new FinishPicker), coating_(new AcrylicCoatingChoice), threshold_(new AluminiumThresholdToggle)
{
    auto* column = columnIn(this, panelSectionGap);
    addPanelSection(column, u"Система"_s)->addWidget(system_);
    addShape(column);
    auto* film = addPanelSection(column, u"Ламинация пленкой"_s);
    film->addWidget(film_);
    film->addWidget(colorsMissing_ = new NoteBox);
    auto* coating = addPanelSection(column, u"Акриловое покрытие DECOR/ASA снаружи"_s);
    coating->addWidget(coating_);
    // The layout's parent is the whole section, so hiding it takes the heading along with the
    // field.
    coatingPart_ = coating->parentWidget();
    auto* threshold = addPanelSection(column, u"Порог"_s);
    threshold->addWidget(threshold_);
    thresholdPart_ = setElementKey(threshold->parentWidget(), thresholdSectionKey);
    column->addStretch();

    connect(system_, &DropdownPicker::chosen, this, [this](const QString& id) {
        // The id is looked up in the model because the signal carries the full item; an id that
        // isn't found only resets the picker.
        const auto chosen = std::ranges::find(model_.systems, id, &ConstructorCatalogItem::id);
        showSystems(); // the member may still say no
        // The signal gets a copy: a slot may lead back to show(), which replaces model_ and with
        // it the list that `chosen` points into.
        if (chosen != model_.systems.end())
            emit systemChosen(ConstructorCatalogItem(*chosen));
    });
    connect(film_, &FinishPicker::picked, this, &FrameSection::filmChosen);
    connect(colorsMissing_, &NoteBox::pressed, this, &FrameSection::reloadRequested);
    connect(coating_, &AcrylicCoatingChoice::picked, this, &FrameSection::coatingChosen);
    // `clicked` comes from the user's own action and not from setChecked(), so filling the toggle
    // in show() doesn't send a choice back.
    connect(threshold_, &QAbstractButton::clicked, this,
        [this](bool isOn) { emit thresholdChosen(isOn ? DoorThresholdMode::aluminum : DoorThresholdMode::frame); });
}

void FrameSection::addShape(QBoxLayout* column)
{
    auto* shape = addPanelSection(column, u"Форма изделия"_s);
    shapePart_ = shape->parentWidget();
    arch_ = new NoteBox;
    apex_ = new TriangleApexField;
    diameter_ = new CircleDiameterField;
    // The element type is spelled out because the pointers have different classes and no common
    // type would be deduced.
    for (QWidget* part : std::initializer_list<QWidget*>{arch_, apex_, diameter_})
        shape->addWidget(part);
    // The field counts in whole per cent and the outline in a share of the width: 25 becomes 0.25.
    // Dividing by 100 instead of 100.0 would leave 0 for everything below 100.
    connect(apex_, &SliderField::moved, this,
        [this](int percent) { emit outlineSlid(triangleOuterShape(percent / 100.0)); });
    connect(diameter_, &SliderField::moved, this, [this](int mm) { emit outlineSlid(circleOuterShape(mm)); });
    connect(apex_, &SliderField::released, this, &FrameSection::slidingEnded);
    connect(diameter_, &SliderField::released, this, &FrameSection::slidingEnded);
}

void FrameSection::show(const FrameSectionModel& model)
{
    model_ = model;
    showSystems();
    showShape();
    film_->show(model.lamination, model.laminationType, model.finish, model.finishes);
    colorsMissing_->set(
        {.text = model.finishesError, .tone = NoteTone::error, .buttonText = u"Повторить"_s, .isButtonBelow = true});
    colorsMissing_->setVisible(!model.finishesError.isEmpty());
    coating_->show(model.finish, model.finishes);
    coatingPart_->setVisible(std::ranges::any_of(model.finishes, isAcrylicCoating));
    thresholdPart_->setVisible(model.isDoor);
    // Must come before setEnabled(), which reads the checked state to keep a stored aluminium
    // threshold removable.
    threshold_->setChecked(model.threshold.mode == DoorThresholdMode::aluminum);
    threshold_->setEnabled(model.isThresholdOffered || threshold_->isChecked()); // a stored one can be taken away
    threshold_->setHint(
        productionNodeHeightNote(model.thresholdHeightMm, model.isThresholdReady, model.thresholdBlocker));
}

void FrameSection::showSystems()
{
    QList<Choice> choices;
    for (const ConstructorCatalogItem& system : std::as_const(model_.systems))
        choices.append({.key = system.id,
            .text = system.name,
            .picture = wordmarkPicture(resolveProfileBrandLogo(system.name), *this)});
    // The choices go in before the current id, so that the id can be matched against the new list.
    system_->setChoices(choices);
    system_->setCurrent(model_.system ? model_.system->id : QString());
}

void FrameSection::showShape()
{
    const OuterShape& outline = model_.outline;
    const bool isArch = outline.kind == OuterShapeKind::arch, isTriangle = outline.kind == OuterShapeKind::triangle,
               isCircle = outline.kind == OuterShapeKind::circle;
    shapePart_->setVisible(isArch || isTriangle || isCircle);
    arch_->setVisible(isArch);
    apex_->setVisible(isTriangle);
    diameter_->setVisible(isCircle);
    // The summary is worked out for arches alone, as its last branch would call another kind of
    // outline an unsupported arch.
    if (isArch) {
        const ArchShapeSummary summary =
            archShapeSummary(outline, model_.widthMm, model_.heightMm, model_.areArchRulesLoaded);
        arch_->set({.text = summary.text,
            .title = summary.title,
            .tone = summary.isBuildable ? NoteTone::neutral : NoteTone::attention});
        // The key depends on which summary is shown, so it is set again with the text.
        setElementKey(arch_, summary.key);
    }
    // Rounded, not cut off: 0.29 times 100 is slightly below 29 in floating point, and a plain
    // cast would put the slider at 28.
    apex_->setValue(int(std::lround(100 * triangleApexRatio(outline))));
    diameter_->setValue(int(std::lround(circleDiameterMm(outline, model_.heightMm))));
}
