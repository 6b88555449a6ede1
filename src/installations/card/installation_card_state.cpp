#include "installations/card/installation_card_state.h"

#include "core/text.h"
#include "installations/card/colleagues_text.h"
#include "installations/records/catalog_requests.h"
#include "installations/records/installation_requests.h"
#include "installations/records/planning_requests.h"
#include "order_data/order_errors.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString hasChangedText = u"Монтаж изменился. Проверьте его и повторите."_s;

InstallationCardState::InstallationCardState(ApiClient& api, Notices& notices, Dialogs& dialogs,
    InstallationSummary opened, QList<InstallationAssignee> installers, QObject* parent)
    : State(parent), api_(api), notices_(notices), dialogs_(dialogs),
      installers_(std::move(installers)), stored_{.summary = std::move(opened)}, shown_(InstallationDraft::of(stored_)),
      draft_(shown_)
{
}

void InstallationCardState::change(const std::function<void(InstallationDraft&)>& edit)
{
    edit(draft_);
    touch();
}

static bool isClosed(const QString& status)
{
    return status == "completed"_L1 || status == "cancelled"_L1;
}

bool InstallationCardState::isInstallationClosed() const
{
    return isClosed(summary().status);
}

QList<ReplacedValue> InstallationCardState::applyInstallationToCard(
    const InstallationRecord& record, const InstallationDraft& base)
{
    const InstallationDraft newest = InstallationDraft::of(record);
    const auto [merged, replaced] = mergedDraft({.opened = base, .mine = draft_, .now = newest, .attempts = lost_});
    draft_ = merged;
    shown_ = newest;
    stored_ = record;
    touch();
    return replaced;
}

// Whoever opened the card may have had no list yet, or an old one.
Task<> InstallationCardState::loadInstallers()
{
    try {
        QList<InstallationAssignee> newest = co_await fetchInstallationAssignees(api_);
        std::ranges::sort(newest, {}, &InstallationAssignee::name);
        if (!newest.isEmpty())
            installers_ = newest;
        touch();
    } catch (const std::exception&) {
        // Those that the card was opened with stay.
    }
}

Task<> InstallationCardState::loadInstallationCard()
{
    loadError_.clear();
    const BusyGuard loading = marked(isLoading_);
    co_await api_.finishChanges(draft_.orderId);
    loadInstallers();
    const QString listedProduction = summary().productionId; // mostly right: both come in the time of one
    auto choices = loadInstallationCatalogChoices(api_, listedProduction);
    try {
        if (!isNew())
            applyInstallationToCard(co_await fetchInstallation(api_, summary().id), shown_);
    } catch (const std::exception& failure) {
        loadError_ = wordsOfFailure(failure, u"Не удалось открыть карточку монтажа"_s);
        co_return;
    }
    if (summary().productionId != listedProduction)
        choices = loadInstallationCatalogChoices(api_, summary().productionId);
    catalogChoices_ = co_await choices;
}

// The server knows no more of an order without an installation than what the card shows of it.
Task<> InstallationCardState::chooseOrder(OrderAwaitingInstallation order)
{
    InstallationSummary& summary = stored_.summary;
    summary.orderNumber = order.orderNumber;
    summary.clientName = order.clientName;
    summary.clientPhone = order.clientPhone;
    summary.address = order.address;
    summary.productionId = order.productionId;
    change([&](InstallationDraft& draft) { draft.orderId = order.id; });
    const CatalogChoices choices = co_await loadInstallationCatalogChoices(api_, order.productionId);
    if (draft_.orderId != order.id)
        co_return; // another one was chosen meanwhile
    catalogChoices_ = choices;
    touch();
}

Task<> InstallationCardState::refreshCatalogChoices()
{
    const QString productionId = summary().productionId;
    const CatalogChoices choices = co_await loadInstallationCatalogChoices(api_, productionId);
    if (productionId != summary().productionId)
        co_return; // another order was chosen meanwhile
    if (!choices.problem.isEmpty())
        notices_.tell(u"Не удалось обновить справочник: "_s + choices.problem, TopToastType::error);
    if (choices.problem.isEmpty() || !isCatalogComplete())
        catalogChoices_ = choices;
    touch();
}

QString CardProblems::first() const
{
    for (const QString& problem : {order, period, startTime, endTime, floor})
        if (!problem.isEmpty())
            return problem;
    return {};
}

static QString validateFloorOverride(const QString& floor)
{
    const auto number = parseInteger(floor.trimmed());
    return floor.trimmed().isEmpty() || (number && *number >= -10 && *number <= 300) ? QString() : u"От −10 до 300"_s;
}

CardProblems validateInstallationCard(const InstallationDraft& draft)
{
    const ScheduleChoice& schedule = draft.schedule;
    CardProblems problems{.floor = validateFloorOverride(draft.floor)};
    if (draft.orderId.isEmpty())
        problems.order = u"Выберите заказ"_s;
    if (!schedule.startDate.isValid())
        problems.period = u"Выберите дату монтажа"_s;
    else if (schedule.endDate.isValid() && schedule.endDate < schedule.startDate)
        problems.period = u"Дата окончания не может быть раньше даты начала"_s;
    if (schedule.startTime.isEmpty())
        problems.startTime = u"Выберите время начала"_s;
    if (endsBeforeItStarts(schedule))
        problems.endTime = u"Время окончания должно быть позже времени начала"_s;
    return problems;
}

CardProblems InstallationCardState::problems() const
{
    return isRefused_ ? validateInstallationCard(draft_) : CardProblems();
}

// Reads the installation anew and slides it in under the member's changes.
Task<InstallationCardState::Found> InstallationCardState::lookAgain(Work work)
{
    const bool wasLost = isAnswerMissing_;
    QString id = summary().id;
    if (isNew()) { // somebody else may have planned it, or an answer of our own got lost
        const QJsonObject planned = installationStateOf(co_await fetchOrder(api_, draft_.orderId));
        if (!isClosed(textOf(planned, u"status"))) // else this is a further visit
            id = textOf(planned, u"id");
    }
    bool isOther = false;
    if (!id.isEmpty()) {
        const InstallationRecord newest = co_await fetchInstallation(api_, id);
        isOther = InstallationDraft::of(newest) != shown_;
        colleaguesText_ = ::colleaguesText(applyInstallationToCard(newest, shown_), installers_, newest);
    }
    isAnswerMissing_ = false;
    hasNews_ = isOther && !wasLost;
    if (wasLost && work.isThere())
        co_return Found::theWrite;
    const bool mustAsk = work.isRepeatable ? !colleaguesText_.isEmpty() : isOther;
    co_return mustAsk ? Found::changes : Found::noObstacle;
}

Task<InstallationCardState::Attempt> InstallationCardState::sendOnce(Work work)
{
    const auto stored = std::make_shared<InstallationRecord>(stored_);
    InstallationDraft sent = draft_;
    try {
        const auto written = co_await work.write(stored);
        if (!written)
            co_return Attempt{};
        applyInstallationToCard(*written, sent);
        lost_.clear();
        colleaguesText_.clear();
        wasChanged_ = true;
        co_return Attempt{.ending = Ending::taken};
    } catch (const std::exception& failure) {
        Attempt attempt{.ending = Ending::refused, .problem = work.wordsOf(failure)};
        if (mayHaveArrived(failure)) {
            attempt.ending = Ending::unanswered;
            isAnswerMissing_ = wasChanged_ = true;
            lost_.append(sent);
        } else if (isOrderRevisionConflict(failure)) {
            attempt.ending = Ending::outdated;
        }
        // The first of two writes was taken, the lines were not.
        if (stored->summary.id != summary().id || stored->summary.orderRevision != summary().orderRevision) {
            sent.lines = shown_.lines;
            applyInstallationToCard(*stored, sent);
            wasChanged_ = true;
            attempt.problem = u"Не удалось сохранить работы и материалы: "_s + failureText(failure);
        }
        co_return attempt;
    }
}

// An order's revision rises for many reasons. Where nobody has changed what the member has changed, the same write goes
// out once more. After a lost answer the server is asked what became of the write before anybody is told that it
// failed.
Task<bool> InstallationCardState::deliver(Work work)
{
    Attempt last{.problem = hasChangedText};
    Found found = Found::noObstacle;
    try {
        if (isAnswerMissing_) // to what was sent for an earlier press
            found = co_await lookAgain(work);
        if (found == Found::noObstacle)
            last = co_await sendOnce(work);
        if (last.ending == Ending::outdated || last.ending == Ending::unanswered)
            found = co_await lookAgain(work);
        if (last.ending == Ending::outdated && found == Found::noObstacle)
            last = co_await sendOnce(work);
    } catch (const std::exception& failure) { // nobody could look
        last.problem = work.wordsOf(failure);
    }
    if (last.ending == Ending::taken || found == Found::theWrite)
        co_return true;
    if (found == Found::changes && !work.isRepeatable) {
        hasUnseenChanges_ = true;
        last.problem = hasChangedText;
    }
    if (!last.problem.isEmpty())
        notices_.tell(last.problem, TopToastType::error);
    co_return false;
}

Task<bool> InstallationCardState::saveInstallationCard()
{
    if (isCardLocked())
        co_return false;
    const CardProblems problems = validateInstallationCard(draft_);
    isRefused_ = problems != CardProblems();
    touch();
    if (isRefused_) {
        if (problems.floor.isEmpty())
            notices_.tell(problems.first(), TopToastType::warning);
        emit refused();
        co_return false;
    }
    const BusyGuard saving = marked(isSaving_);
    const Confirmation overlap{.title = u"Пересечение в расписании"_s,
        .text = u"Сохранить назначение несмотря на пересечение?"_s,
        .confirmText = u"Сохранить"_s,
        .cancelText = u"Вернуться"_s};
    const auto wanted = std::make_shared<QString>(); // the installer
    const auto write = [this, overlap, wanted](Stored stored) {
        if (const QString problem = validateInstallationCard(draft_).first();
            !problem.isEmpty()) // together with a colleague's times
            throw std::runtime_error(uncapitalized(problem).toStdString());
        *wanted = draft_.schedule.assignee.id;
        return sendSchedule(*this, dialogs_, overlap, [&api = api_, stored, sent = draft_](bool allowConflict) {
            return writeInstallationCard(api, stored, sent, allowConflict);
        });
    };
    const auto words = [](const std::exception& failure) {
        return u"Не удалось сохранить монтаж: "_s + failureText(failure);
    };
    const auto isThere = [this] { return !hasUnsavedChanges(); };
    if (!co_await deliver({.write = write, .wordsOf = words, .isThere = isThere, .isRepeatable = true}))
        co_return false;
    if (!wanted->isEmpty() && summary().schedule.assignee.id.isEmpty())
        notices_.tell(u"Карточка сохранена, но без монтажника: его больше нельзя назначить. Выберите другого."_s,
            TopToastType::warning);
    else
        notices_.tell(u"Карточка монтажа сохранена"_s, TopToastType::success);
    co_return true;
}

static Task<std::optional<InstallationRecord>> answerOf(Task<InstallationRecord> work)
{
    co_return co_await work;
}

Task<bool> InstallationCardState::ensureInstallationCardSaved()
{
    if (!hasUnsavedChanges())
        co_return true;
    if (!colleaguesText_.isEmpty()) { // only who presses «Сохранить» has decided to replace it
        notices_.tell(u"Уже сохранено другое. Чтобы оставить своё, нажмите «Сохранить»."_s, TopToastType::warning);
        co_return false;
    }
    co_return co_await saveInstallationCard();
}

BusyGuard InstallationCardState::showRunning(const QString& text)
{
    runningAction_ = text;
    touch();
    return BusyGuard(this, [this] {
        runningAction_.clear();
        touch();
    });
}

Task<bool> InstallationCardState::changeOnServer(QString runningText, Send send, IsDone isDone)
{
    hasNews_ = hasUnseenChanges_ = false;
    if (isNew() || !isIdle() || !co_await ensureInstallationCardSaved())
        co_return false;
    if (hasNews_) { // nobody confirms or starts what he has not seen
        hasUnseenChanges_ = true;
        notices_.tell(hasChangedText, TopToastType::warning);
        co_return false;
    }
    const BusyGuard running = showRunning(runningText);
    const auto write = [send](Stored stored) {
        return answerOf(send({stored->summary.orderId, stored->summary.orderRevision}));
    };
    const auto words = [](const std::exception& failure) {
        return wordsOfFailure(failure, u"Не удалось изменить монтаж"_s);
    };
    const auto isThere = [this, isDone] { return isDone && isDone(summary()); };
    co_return co_await deliver({.write = write, .wordsOf = words, .isThere = isThere});
}

Task<bool> InstallationCardState::runInstallationCardAction(QString doneText, Send send, IsDone isDone)
{
    if (!co_await changeOnServer(doneText, std::move(send), std::move(isDone)))
        co_return false;
    notices_.tell(doneText, TopToastType::success);
    co_return true;
}
