#include "positions/position_editor_page.h"

#include "api/session_controller.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "core/busy.h"
#include "editing/spec_steps.h"
#include "positions/module_operations.h"
#include "positions/position_page_bar.h"
#include "specification/statics/statics_settings_dialog.h"
#include "specification/view/step_navigation_bar.h"
#include "specification/view/view_settings_dialog.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/questions.h"
#include "ui/display/busy_ring.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/set_blocked.h"
#include "ui/pages/state_panel.h"

#include <QEvent>

using namespace Qt::StringLiterals;

static constexpr int narrowWidth = 720, leastWidth = 360;

PositionEditorPage::PositionEditorPage(const Services& services, PositionRequest request)
    : services_(services), memberId_(trimmedTextOf(services.session.state().me, u"id")),
      state_(services.api, notices_, dialogs_, std::move(request)), bar_(new PositionPageBar(state_)),
      notesStrip_(new QWidget), notes_(makePositionNotesField(state_)),
      revalidation_(setElementKey(
          new NoteBox(
              {.text = u"Показываем сохранённую конструкцию. Проверяем актуальные данные…"_s, .icon = u"sync"_s}),
          u"constructor-catalog-revalidation-banner"_s)),
      readOnly_(setElementKey(new NoteBox, u"constructor-read-only-banner"_s)),
      guessed_(new NoteBox(
          {.text = u"Сохранённый чертёж этой позиции не удалось прочитать. Показана конструкция по основным размерам: "
                   u"перед сохранением проверьте её."_s,
              .tone = NoteTone::attention})),
      colleagues_(setElementKey(new NoteBox, u"colleagues-text"_s)), waiting_(new QWidget), failure_(new StatePanel),
      editor_(new ConstructorEditor(state_.position(), &services.preferences)), steps_(new StepNavigationBar),
      modules_(new ModuleOperations(*this, state_, notices_, dialogs_))
{
    rowIn(notesStrip_, 0, {16, 0, 16, 12});
    columnIn(waiting_, 0)->addWidget(new BusyRing, 0, Qt::AlignCenter);
    auto* column = columnIn(this, 0);
    for (QWidget* part : std::initializer_list<QWidget*>{bar_, notesStrip_, readOnly_, guessed_, colleagues_})
        column->addWidget(part);
    for (QWidget* part : std::initializer_list<QWidget*>{waiting_, failure_, editor_})
        column->addWidget(part, 1);
    column->addWidget(steps_);
    revalidation_->setParent(this);
    editor_->canvas()->installEventFilter(this);
    readViewSettings();

    connect(bar_, &PositionPageBar::closePressed, this, &PositionEditorPage::close);
    connect(bar_, &PositionPageBar::viewPressed, this, &PositionEditorPage::editViewSettings);
    connect(editor_, &ConstructorEditor::staticsSettingsRequested, this, &PositionEditorPage::openStaticsSettings);
    const auto save = [this] { state_.savePositionFlow(shownPicture()); };
    connect(steps_, &StepNavigationBar::panelPressed, editor_, &ConstructorEditor::toggleSpecification);
    connect(steps_, &StepNavigationBar::savePressed, &state_, save);
    connect(steps_, &StepNavigationBar::saveDraftPressed, &state_, save);
    connect(steps_, &StepNavigationBar::completePressed, &state_,
        [this] { state_.saveAssemblyFlow(true, shownPicture()); });
    connect(steps_, &StepNavigationBar::backPressed, this, [this] { goBy(-1); });
    connect(steps_, &StepNavigationBar::nextPressed, this, [this] { goBy(1); });
    connectModules();
    connect(&state_, &PositionEditorState::saved, this,
        [this](const PositionEditorResult& result) { closePositionEditor(result); });
    connect(&state_, &PositionEditorState::orderGone, this, &PositionEditorPage::leave);
    connect(failure_, &StatePanel::pressed, this, [this] {
        if (state_.loadFailure() != ConstructorLoadFailureKind::catalog)
            return leave();
        state_.position().production().retry(); // what was asked for at the same time has failed as well
        state_.position().previews().retry();
        state_.loadConstructorBootstrap();
    });
    connect(&state_, &State::changed, this, &PositionEditorPage::refresh);
    state_.loadConstructorBootstrap();
    placeNotes();
    refresh();
}

void PositionEditorPage::connectModules()
{
    ConstructorCanvas* canvas = editor_->canvas();
    connect(canvas, &ConstructorCanvas::moduleRequested, modules_, &ModuleOperations::addModule);
    canvas->showModuleMenu = [this, canvas](int moduleIndex, QPoint at) {
        return modules_->showModuleMenu(*canvas, moduleIndex, at);
    };
    canvas->showConnectorMenu = [this, canvas](int from, int to, QPoint at) {
        return modules_->showConnectorMenu(*canvas, {from, to}, at);
    };
}

void PositionEditorPage::refresh()
{
    const bool hasFailed = state_.loadFailure().has_value();
    const bool hasNoSystems =
        !state_.isLoading() && state_.request().isNew() && state_.facts().production.catalogs.profileSystems.isEmpty();
    const bool isShown = !hasFailed && !hasNoSystems && state_.hasContent();
    bar_->refresh();
    if (!state_.isSaving())
        savingSince_.invalidate();
    else if (!savingSince_.isValid())
        savingSince_.start();
    revalidation_->setVisible(isShown && state_.isLoading());
    placeRevalidation();
    const bool isUnsaved = state_.hasUnsavedWork();
    readOnly_->set({.text = u"Конструкция доступна только для просмотра"_s
            + (isUnsaved ? u". Ваши изменения не сохранены: они видны, пока вы не закроете позицию."_s : QString()),
        .icon = u"visibility"_s,
        .tone = isUnsaved ? NoteTone::attention : NoteTone::neutral});
    readOnly_->setVisible(isShown && state_.isViewOnly());
    guessed_->setVisible(isShown && state_.isGuessed());
    colleagues_->set(state_.isDeleted() ? NoteBoxOptions{.text = u"Сохраните её, чтобы добавить в заказ заново."_s,
                         .title = u"Позиция удалена другим сотрудником"_s,
                         .tone = NoteTone::attention}
                                        : savedByColleague(state_.colleaguesText()));
    colleagues_->setVisible(
        isShown && !state_.isViewOnly() && (state_.isDeleted() || !state_.colleaguesText().isEmpty()));
    waiting_->setVisible(!hasFailed && state_.isLoading() && !state_.hasContent());
    failure_->setVisible(hasFailed || hasNoSystems);
    editor_->setVisible(isShown);
    steps_->setVisible(isShown);
    steps_->show(buildSaveUnavailableBanner(state_.facts()));
    setBlocked(editor_, state_.isLoading() || state_.isSaving(),
        state_.isSaving() ? BlockLook::veil : BlockLook::unchanged, u"Сохраняем позицию…"_s);
    if (hasFailed || hasNoSystems)
        showFailure();
}

void PositionEditorPage::showFailure()
{
    if (!state_.loadFailure()) {
        failure_->set({.icon = u"inventory_2"_s,
            .title = u"Профильные системы не включены"_s,
            .text =
                u"Для производства этого заказа нет включённых профильных систем. Откройте «Справочники → Профильные "
                u"системы» и включите нужную систему."_s});
        return;
    }
    switch (*state_.loadFailure()) {
    case ConstructorLoadFailureKind::orderUnavailable:
        failure_->set({.icon = u"folder_off"_s,
            .title = u"Заказ недоступен"_s,
            .text = u"Не удалось открыть этот заказ. Вернитесь к списку и обновите его."_s,
            .buttonText = u"К заказам"_s,
            .buttonIcon = u"arrow_back"_s,
            .isMainButton = true});
        break;
    case ConstructorLoadFailureKind::itemUnavailable:
        failure_->set({.icon = u"inventory_2"_s,
            .title = u"Позиция недоступна"_s,
            .text = u"Не удалось открыть эту позицию. Вернитесь к заказу и обновите список позиций."_s,
            .buttonText = u"К заказам"_s,
            .buttonIcon = u"arrow_back"_s,
            .isMainButton = true});
        break;
    case ConstructorLoadFailureKind::catalog:
        failure_->set({.icon = u"sync_problem"_s,
            .title = u"Не удалось загрузить справочники"_s,
            .text =
                u"Проверьте подключение и повторите загрузку. Если ошибка повторяется, нужно проверить сервер пилота."_s,
            .buttonText = u"Повторить"_s,
            .buttonIcon = u"refresh"_s,
            .isMainButton = true});
        break;
    }
}

void PositionEditorPage::goBy(int steps)
{
    if (steps > 0 && !state_.position().takeTyped())
        return;
    const SpecProgress& progress = state_.facts().progress;
    // The button may be pressed once more before it shows the new step.
    if (steps < 0 ? progress.step == SpecStep::frame : !canGoToNextStep(state_.facts()))
        return;
    state_.position().setProgress(progressAt(progress, SpecStep(int(progress.step) + steps)));
}

// Over the foot of the drawing: nothing moves when it goes.
void PositionEditorPage::placeRevalidation()
{
    constexpr int gap = 8;
    const QWidget* canvas = editor_->canvas();
    const QRect drawing(canvas->mapTo(this, QPoint()), canvas->size());
    const int width = std::min(revalidation_->sizeHint().width(), drawing.width() - 2 * gap);
    const int height = revalidation_->layout()->totalHeightForWidth(width);
    revalidation_->setGeometry(
        drawing.center().x() - width / 2, drawing.bottom() - gap - height, std::max(0, width), height);
    revalidation_->raise();
}

bool PositionEditorPage::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Resize || event->type() == QEvent::Move) // of the canvas
        placeRevalidation();
    return Page::eventFilter(watched, event);
}

void PositionEditorPage::placeNotes()
{
    const bool isNarrow = width() < narrowWidth;
    notesStrip_->setVisible(isNarrow && width() >= leastWidth);
    notes_->setVisible(width() >= leastWidth);
    if (isNarrow == notesStrip_->isAncestorOf(notes_))
        return;
    if (isNarrow)
        notesStrip_->layout()->addWidget(notes_);
    else
        bar_->addAction(notes_); // level with the buttons
}

void PositionEditorPage::resizeEvent(QResizeEvent* event)
{
    Page::resizeEvent(event);
    placeNotes();
    if (width() >= narrowWidth)
        notes_->setFixedWidth(std::clamp(int(0.28 * width()), 220, 320));
    else
        notes_->setFixedWidth(std::max(0, width() - 32));
}

// A key that leaves, as Alt and the left arrow, takes the keyboard from no field: what stands there isn't drawn yet.
bool PositionEditorPage::hasUnsavedWork() const
{
    return state_.hasUnsavedWork() || editor_->canvas()->state().hasTypedSize();
}

bool PositionEditorPage::prepareToLeave(const std::any& /*result*/)
{
    if (!state_.isSaving())
        return true;
    if (std::chrono::milliseconds(savingSince_.elapsed()) < patience)
        notices_.tell(u"Сохраняем позицию. Дождитесь завершения."_s, TopToastType::warning);
    else
        leaveWithoutAnswer();
    return false;
}

// The write goes on without the page, and the order's page shows what has come of it.
Task<> PositionEditorPage::leaveWithoutAnswer()
{
    const auto isWanted = co_await confirmWhile(*this, [this] { return state_.isSaving(); },
        {.title = u"Закрыть, не дождавшись сервера?"_s,
            .text = u"Позиция ещё сохраняется. Если закрыть сейчас, проверьте потом в заказе, сохранилась ли она: "
                    u"иначе изменения будут потеряны."_s,
            .confirmText = u"Закрыть"_s,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true});
    if (isWanted.value_or(false))
        closePositionEditor(true);
}

void PositionEditorPage::leave()
{
    closePositionEditor(state_.isOrderRefreshNeeded() ? std::any(true) : std::any());
}

void PositionEditorPage::closePositionEditor(std::any result)
{
    if (services_.navigation.canPopRoute(this))
        services_.navigation.back(this, std::move(result), true);
    else
        services_.navigation.goTo(u"/orders"_s);
}

Task<> PositionEditorPage::close()
{
    if (prepareToLeave({}) && (!hasUnsavedWork() || co_await confirmLeaving(*this)))
        leave();
}

Task<> PositionEditorPage::openStaticsSettings()
{
    if (std::exchange(isOpeningStatics_, true))
        co_return;
    const BusyGuard opening(this, [this] { isOpeningStatics_ = false; });
    const auto settings = co_await state_.usableStaticsSettings();
    if (!settings)
        co_return;
    const auto saved = co_await openStaticsSettingsDialog(
        *this, services_.api, state_.request().orderId, *settings, state_.orderAddress());
    if (saved)
        state_.takeStaticsSettings(*saved);
}

void PositionEditorPage::readViewSettings()
{
    const auto stored = loadConstructorViewSettings(services_.preferences, memberId_);
    areViewSettingsStored_ = stored.has_value();
    if (stored)
        state_.setViewSettings(*stored);
}

Task<> PositionEditorPage::editViewSettings()
{
    if (!areViewSettingsStored_)
        readViewSettings(); // what failed when the page opened may go well now
    const ConstructorViewSettings before = state_.viewSettings();
    if (!areViewSettingsStored_ && !memberId_.isEmpty())
        notices_.tell(
            u"Сохранённые настройки вида загрузить не удалось. Изменения будут действовать только в текущем сеансе."_s,
            TopToastType::warning);
    const auto chosen = co_await openDialog(*this, new ViewSettingsDialog(before));
    if (!chosen)
        co_return;
    state_.setViewSettings(*chosen);
    if (!areViewSettingsStored_)
        notices_.tell(u"Настройки применены только для текущего сеанса."_s, TopToastType::warning);
    else if (!saveViewSettings(services_.preferences, memberId_, *chosen))
        notices_.tell(u"Настройки применены только до перезапуска: не удалось сохранить их на устройстве."_s,
            TopToastType::error);
}

// The saved picture shows the hardware as the canvas does.
PictureOptions PositionEditorPage::shownPicture() const
{
    const ConstructionDrawing& shown = editor_->canvas()->view().drawing;
    const bool hasHandles = !shown.hardware.handleHeightsBySash.isEmpty();
    return {.hardware = shown.hardware,
        .showHandleDimension = hasHandles,
        .handleDimensionBase = shown.handleDimensionBase,
        .centerHandles = shown.centerHandles,
        .showHardware = hasHandles};
}
