#include "specification/specification_state.h"

#include "editing/position_status.h"
#include "editing/spec_steps.h"

using namespace Qt::StringLiterals;

SpecificationState::SpecificationState(EditedPosition& position, Notices& notices, Dialogs& dialogs, QObject* parent)
    : State(parent), position_(position), notices_(notices), dialogs_(dialogs), frameActions_(position, dialogs),
      fillingActions_(position, dialogs), hardwareActions_(position)
{
    connect(&position_, &State::changed, this, [this] {
        settle();
        emit changed();
        if (const QString place = std::exchange(wantedPlace_, {}); !place.isEmpty())
            emit placeWanted(place);
    });
    connect(&position_, &EditedPosition::hardwareSwitchedOff, this, [this](const QStringList& options) {
        const QString text = options == QStringList{u"Patio"_s}
            ? u"Patio отключено: геометрия была изменена. При необходимости включите заново."_s
            : u"Из-за этого изменения отключено: "_s + options.join(u", "_s);
        notices_.tell(text, TopToastType::warning);
    });
    connect(&position_, &EditedPosition::doorTurned, this, [this](bool isInward) {
        notices_.tell(u"Дверь теперь открывается %1: другой дверной створки в этой профильной системе нет."_s.arg(
                          isInward ? u"внутрь"_s : u"наружу"_s),
            TopToastType::warning);
    });
    connect(&position_, &EditedPosition::colorLost, this, [this](const QString& color) {
        notices_.tell(
            u"Профиль стал белым: «%1» в этой профильной системе не предлагается."_s.arg(color), TopToastType::warning);
    });
    connect(&position_, &EditedPosition::leftInColor, this, [this](const QString& parts) {
        notices_.tell(parts + u": если нужны в цвет рамы, выберите их заново."_s, TopToastType::warning);
    });
    connect(&position_, &EditedPosition::assemblyBroken, this, [this](const QStringList& faults) {
        notices_.tell(u"Так сборку не собрать: "_s + faults.join(u"; "_s), TopToastType::warning);
    });
    connect(&frameActions_, &FrameOperations::extendersRemoved, this, [this] {
        notices_.tell(u"Расширители удалены: они ставятся только на прямоугольную раму."_s, TopToastType::warning);
    });
    connect(&frameActions_, &FrameOperations::barsLeftWhite, this, [this] {
        notices_.tell(
            u"Накладные шпросы будут белыми: в цвет рамы они бывают только с плёнкой."_s, TopToastType::warning);
    });
    settle();
}

void SpecificationState::checkAgain()
{
    position_.production().retry();
    position_.previews().retry();
}

bool SpecificationState::canOpen(SpecStep step) const
{
    return canOpenSpecTab(facts().construction(), step);
}

void SpecificationState::open(SpecStep step)
{
    if (canOpen(step))
        position_.setProgress(progressAt(facts().progress, step));
}

void SpecificationState::openAt(SpecStep step, const QString& place)
{
    const SpecStep shown = facts().progress.step;
    open(step);
    if (facts().progress.step != shown)
        wantedPlace_ = place;
    else if (!place.isEmpty())
        emit placeWanted(place);
}

void SpecificationState::settle()
{
    frame_ = frameSectionModel(facts());
    filling_ = fillingSectionModel(facts(), fillingOffer_.update(facts()));
    status_ = effectivePositionStatus(facts());
    summary_ = buildSpecificationSummary(facts(), frame_, filling_);
    hardware_ = hardwareSectionModel(facts());
}
