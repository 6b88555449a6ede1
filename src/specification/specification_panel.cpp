#include "specification/specification_panel.h"

#include "editing/position_status.h"
#include "specification/filling/filling_section.h"
#include "specification/frame/frame_section.h"
#include "specification/hardware/hardware_section.h"
#include "specification/narrow_parts.h"
#include "specification/statics/statics_card.h"
#include "specification/status/fitting_scroll.h"
#include "specification/status/position_status_card.h"
#include "specification/step_bar.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"

#include <QCoreApplication>
#include <QScrollArea>
#include <QScrollBar>

using namespace Qt::StringLiterals;

SpecificationPanel::SpecificationPanel(SpecificationState& state, QSettings* preferences, QWidget* parent)
    : ConstructorSurface(parent), state_(state), steps_(new SpecificationStepBar), area_(new QScrollArea)
{
    auto* column = columnIn(this, 0);
    column->addWidget(steps_);
    column->addWidget(new Hairline);
    auto* content = new QWidget;
    content->setAutoFillBackground(false);
    sections_ = columnIn(content, 0, {12, 16, 12, 24});
    area_->setFrameShape(QFrame::NoFrame);
    area_->setWidgetResizable(true);
    area_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area_->setFocusPolicy(Qt::NoFocus);
    area_->setWidget(content);
    area_->viewport()->setAutoFillBackground(false);
    content->setAutoFillBackground(false);
    column->addWidget(area_, 1);
    foot_ = addColumn(column, 0);

    addFrame();
    addFilling(preferences);
    addHardware();
    sections_->addStretch(1);
    addStatus();
    connect(steps_, &SpecificationStepBar::selected, &state_, &SpecificationState::open);
    connect(&state_, &State::changed, this, &SpecificationPanel::refresh);
    connect(&state_, &SpecificationState::placeWanted, this, [this](const QString& place) {
        constexpr int around = 24;
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // a step that has just been opened
        if (auto* element = findChild<QWidget*>(place))
            area_->ensureWidgetVisible(element, 0, around);
    });
    refresh();
}

void SpecificationPanel::setHead(QWidget* head)
{
    steps_->hide();
    static_cast<QBoxLayout*>(layout())->insertWidget(0, head);
}

void SpecificationPanel::resizeEvent(QResizeEvent* event)
{
    const bool isLow = height() < leastTallEditor;
    status_->setLow(isLow);
    statics_->setLow(isLow);
    ConstructorSurface::resizeEvent(event);
}

void SpecificationPanel::addFrame()
{
    frame_ = new FrameSection;
    sections_->addWidget(frame_);
    sectionOf_.insert(SpecStep::frame, frame_);
    FrameOperations* actions = &state_.frameActions();
    connect(frame_, &FrameSection::systemChosen, actions, &FrameOperations::changeProfileSystemRemovingExtenders);
    connect(frame_, &FrameSection::filmChosen, actions, &FrameOperations::setLaminationColor);
    connect(frame_, &FrameSection::coatingChosen, actions, &FrameOperations::setProfileFinish);
    connect(frame_, &FrameSection::outlineSlid, actions, &FrameOperations::slideOuterShape);
    connect(frame_, &FrameSection::slidingEnded, actions, &FrameOperations::endSliding);
    connect(frame_, &FrameSection::thresholdChosen, actions, &FrameOperations::setDoorThreshold);
    connect(frame_, &FrameSection::reloadRequested, &state_.hardwareActions(), &HardwareOperations::reloadCatalogs);
}

void SpecificationPanel::addFilling(QSettings* preferences)
{
    filling_ = new FillingSection(preferences);
    sections_->addWidget(filling_);
    sectionOf_.insert(SpecStep::filling, filling_);
    connect(filling_, &FillingSection::allOpened, &state_.fillingActions(), &FillingOperations::renewFillings);
    connect(filling_, &FillingSection::picked, this, [this](const FillingPickerEntry& entry) {
        FillingOperations& actions = state_.fillingActions();
        if (entry.noFilling)
            actions.chooseFillingMode(GlassSelectionMode::withoutGlass);
        else if (const OfferedFilling* filling = fillingWithId(state_.filling().offered, entry.id))
            actions.chooseFilling(filling->item);
    });
}

void SpecificationPanel::addStatus()
{
    auto* foot = new FittingScroll(0.45);
    foot_->addWidget(foot);
    foot_ = foot->content();
    foot_->addWidget(statusLine_ = new Hairline);
    foot_->addWidget(status_ = new PositionStatusCard);
    foot_->addWidget(statics_ = new StaticsCardView);
    connect(statics_, &StaticsCardView::settingsRequested, &state_, &SpecificationState::staticsSettingsRequested);
    connect(status_, &PositionStatusCard::retryPressed, &state_, &SpecificationState::checkAgain);
}

void SpecificationPanel::addHardware()
{
    hardware_ = new HardwareSection;
    sections_->addWidget(hardware_);
    sectionOf_.insert(SpecStep::hardware, hardware_);
    HardwareOperations* actions = &state_.hardwareActions();
    connect(hardware_, &HardwareSection::systemChosen, actions, &HardwareOperations::chooseSystem);
    connect(hardware_, &HardwareSection::passiveSashChosen, actions, &HardwareOperations::setShtulpPassiveStrategy);
    connect(hardware_, &HardwareSection::handlePositionChosen, actions, &HardwareOperations::setHandleMode);
    connect(hardware_, &HardwareSection::optionSwitched, actions, &HardwareOperations::setOption);
    connect(hardware_, &HardwareSection::coverFinishChosen, actions, &HardwareOperations::setHingeCoverFinish);
    connect(hardware_, &HardwareSection::patioSwitched, actions, &HardwareOperations::setPatioEnabled);
    connect(hardware_, &HardwareSection::retryRequested, actions, &HardwareOperations::retryHardwarePreview);
    connect(hardware_, &HardwareSection::reloadRequested, actions, &HardwareOperations::reloadCatalogs);
    connect(hardware_, &HardwareSection::doorPartPicked, actions, &HardwareOperations::pickDoorComponent);
    connect(hardware_, &HardwareSection::doorPartsRemoved, actions, &HardwareOperations::removeDoorComponents);
    connect(hardware_, &HardwareSection::hingeQuantityChosen, actions, &HardwareOperations::setDoorComponentQuantity);
    connect(hardware_, &HardwareSection::hingePlacementChosen, actions, &HardwareOperations::setHingePlacement);
}

void SpecificationPanel::refresh()
{
    const SpecStep current = state_.facts().progress.step;
    QSet<SpecStep> closed;
    for (const SpecStep step : {SpecStep::frame, SpecStep::filling, SpecStep::hardware})
        if (!state_.canOpen(step))
            closed.insert(step);
    steps_->show(current, closed);
    if (current == SpecStep::frame) // the others are brought up to date when they are opened
        frame_->show(state_.frame());
    else if (current == SpecStep::filling)
        filling_->show(state_.filling());
    else
        hardware_->show(state_.hardware());
    for (auto section = sectionOf_.cbegin(); section != sectionOf_.cend(); ++section) {
        if (section.key() == current && section.value()->isHidden())
            area_->verticalScrollBar()->setValue(0);
        section.value()->setVisible(section.key() == current);
    }
    const bool isEditable = !state_.facts().host.isViewOnly;
    frame_->setEnabled(isEditable);
    filling_->setEnabled(isEditable);
    hardware_->setEditable(isEditable);
    showStatus();
}

// Something that the server could not tell, and may tell the next time.
static bool hasFailedCheck(const PositionFacts& facts)
{
    const ProductionData& production = facts.production;
    return !facts.answers.status.error.isEmpty() || !facts.awaited.failures.isEmpty() || production.elements.hasFailed()
        || (archTechnologyMissing(facts) && !production.rules.isLoading());
}

// What the server says of a position keeps its place while the next answer is near.
void SpecificationPanel::holdStill(bool isCheckUnderWay)
{
    if (std::exchange(isCheckUnderWay_, isCheckUnderWay) == isCheckUnderWay)
        return;
    for (QWidget* card : std::initializer_list<QWidget*>{status_, statics_})
        card->setMinimumHeight(isCheckUnderWay && card->isVisible()
                ? std::min(card->height(), card->layout()->totalHeightForWidth(card->width()))
                : 0);
}

// What a later step lacks isn't told yet; the position isn't finished all the same.
static bool isReadyInAllSteps(const PositionFacts& facts)
{
    return facts.progress.isHardwareReached && isFillingStepComplete(facts.construction())
        && positionStatusWithBlockers(facts).value("status"_L1) == "ready"_L1;
}

void SpecificationPanel::showStatus()
{
    const PositionFacts& facts = state_.facts();
    const ConstructorViewSettings& view = facts.host.viewSettings;
    PositionStatusText text;
    if (view.showPositionStatus)
        text = positionStatusText(state_.status(),
            {.hasMessages = view.showInformationMessages,
                .hasCodes = view.showDiagnosticCodes,
                .isWhole = isReadyInAllSteps(facts)});
    const bool isUnread = facts.progress.step == SpecStep::frame && !state_.frame().finishesError.isEmpty();
    if (isUnread && state_.status().value("status"_L1) == "ready"_L1)
        text = {}; // what stands above isn't in order
    holdStill(facts.answers.status.isLoading);
    status_->show(text, hasFailedCheck(facts));
    statusLine_->setVisible(!text.line.isEmpty());
    statics_->setVisible(view.showStatics && shouldShowStaticsCard(facts));
    static const QJsonObject stillToCome{{u"enabled"_s, true}}; // else the card would say that the check is off
    const QJsonObject& settings = facts.host.staticsSettings;
    statics_->show({.analysis = staticsAnalysisOf(positionStatusWithBlockers(facts)), // whatever this step lacks
        .settings = settings.isEmpty() ? stillToCome : settings,
        .hasSettingsButton = !facts.host.isViewOnly && !facts.host.orderId.isEmpty()});
}
