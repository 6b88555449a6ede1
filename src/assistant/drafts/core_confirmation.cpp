#include "assistant/drafts/draft_construction.h"
#include "assistant/drafts/editor_construction.h"
#include "assistant/drafts/product_draft_tab.h"
#include "core/busy.h"
#include "editing/position_payload.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// The exchange with the server's calculator: it gets what the member has made, and answers with its own version.

static constexpr int mostRounds = 3;

static std::optional<AiWorkspaceConfiguration> configurationOf(const PositionFacts& facts)
{
    try {
        return workspaceConfigurationFromConstructor(hardwarePreviewPayload(facts).value_or(QJsonObject()));
    } catch (const FormatError&) {
        return std::nullopt;
    }
}

bool DraftConstruction::isConfirmed() const
{
    if (!confirmed_)
        return false;
    const Construction& now = position_.store().construction();
    if (now == received_ || now == settled_)
        return true;
    // What Core has corrected, and the member has made once more, is not what an order would be built from.
    return confirmedContent_ == content() && (now == sent_ || rounds_ >= mostRounds);
}

bool DraftConstruction::hasUnconfirmedEdits() const
{
    return isOpen_ && (confirmed_ || hasManualEdits()) && !isConfirmed();
}

bool DraftConstruction::isBeingChecked() const
{
    return isConfirming_ || (isOpen_ && !isResting_ && !haveCatalogsFailed_ && notice_.isEmpty() && !isConfirmed());
}

Task<bool> DraftConstruction::syncConstructorEdits()
{
    position_.store().endStep();
    const Content asked = content();
    while (isOpen_ && !isConfirmed()) {
        if (!exchange_ || exchange_->isReady())
            exchange_ = confirmConstruction();
        const Task<bool> exchange = *exchange_;
        if (!co_await exchange || asked != content()) {
            noteEdits(); // whoever asked has to know of them
            co_return false;
        }
    }
    co_return isOpen_;
}

// Everything follows from the last edit that has to, and nothing of the production is missing for it.
bool DraftConstruction::canBeSent() const
{
    const PositionFacts& facts = position_.facts();
    return hasCatalogs_ && !isJustOpened_ && facts.draft == position_.store().draft() && !position_.store().isStepOpen()
        && isSettled(facts);
}

Task<bool> DraftConstruction::becomeReady()
{
    if (canBeSent())
        co_return true;
    if (haveCatalogsFailed_)
        co_return false;
    if (!position_.facts().awaited.failures.isEmpty())
        position_.production().retry();
    readiness_ = std::make_shared<Answer<bool>>(); // kept nowhere else: it ends with the tab, and so does the wait
    QTimer::singleShot(constructorPatience, this, [readiness = std::weak_ptr(readiness_)] {
        if (const auto late = readiness.lock())
            late->give(false);
    });
    const bool isReady = (co_await readiness_->future()).value_or(false);
    readiness_.reset();
    co_return isReady;
}

// False: it failed. An answer that an edit or another draft has overtaken is no failure, but changes nothing either.
Task<bool> DraftConstruction::confirmConstruction()
{
    isConfirming_ = true;
    setNotice({});
    const BusyGuard confirming(this, [this] {
        isConfirming_ = false;
        touch();
    });
    const int opening = openings_;
    const bool isReady = co_await becomeReady();
    if (opening != openings_)
        co_return true;
    if (isResting_)
        co_return false;
    const auto replacement = isReady ? configurationOf(position_.facts()) : std::nullopt;
    if (!replacement) {
        seen_.reset(); // what the constructor waits for may still come
        const QString failure = position_.facts().awaited.failures.value(0);
        setNotice(isReady ? u"Текущая конфигурация конструктора неполна или повреждена."_s
                : !failure.isEmpty() ? failure
                                     : u"Конструктор ещё не готов передать рабочий черновик Core."_s);
        co_return false;
    }
    const Content asked = content();
    const Construction sent = position_.store().construction();
    const QString base = confirmed_ ? confirmed_->candidateFingerprint : tab_.stateFingerprint();
    try {
        const AiWorkspaceReplaceResponse answer = co_await postWorkspaceReplace(
            api_, tab_.scopeFor(u"workspace"), tab_.artifactContext(), base, *replacement);
        if (asked == content())
            takeConfirmation(sent, answer);
    } catch (const std::exception& failure) {
        if (asked != content())
            co_return true;
        const bool isRefused = dynamic_cast<const FormatError*>(&failure) || isRefusedByServer(failure);
        if (!isRefused && !isResting_)
            quiet_.start(lostConfirmationPause * (1 << std::min(lostInTurn_++, 3)));
        setNotice(u"Core не подтвердил изменения. Последний подтверждённый черновик сохранён, зависимое действие "
                  u"заблокировано."_s);
        co_return false;
    }
    co_return true;
}

void DraftConstruction::takeConfirmation(const Construction& sent, const AiWorkspaceReplaceResponse& answer)
{
    Construction received = editorConstructionOf(answer.candidate);
    received.setAside = sent.setAside;
    received.hardwareSetAside = sent.hardwareSetAside;
    if (!hasOpeningLeaf(received)) // it goes out without any: what was chosen waits for its sashes
        received.hardwareSelection = sent.hardwareSelection;
    rounds_ = confirmedContent_ == content() ? rounds_ + 1 : 1;
    confirmedContent_ = content();
    sent_ = sent;
    received_ = settled_ = received;
    lostInTurn_ = 0;
    seen_.reset();
    confirmed_ = answer;
    tab_.noteConfirmedState(answer.origin.state);
    if (received != sent)
        position_.store().adopt(received);
    if (!isResting_)
        readSummary();
}

// For the views around the constructor; nobody waits for it.
void DraftConstruction::readSummary()
{
    readWorkspace(u"Покажи техническую информацию конфигурации"_s);
}

Task<std::optional<AiWorkspaceReadResponse>> DraftConstruction::readWorkspace(QString question)
{
    if (!isOpen_ || !isConfirmed() || !tab_.hasUnexpiredDraft() || tab_.stateFingerprint().isEmpty())
        co_return std::nullopt;
    const Content asked = content();
    const int reading = reading_.begin();
    setNotice({});
    std::optional<AiWorkspaceReadResponse> answer;
    try {
        answer = co_await postWorkspaceRead(api_,
            {.scope = tab_.scopeFor(u"workspace-read"),
                .context = tab_.artifactContext(),
                .baseFingerprint = tab_.stateFingerprint(),
                .candidateFingerprint = confirmed_->candidateFingerprint,
                .candidate = confirmed_->candidate,
                .text = question});
    } catch (const std::exception&) { // told below
    }
    const bool isNewest = reading_.end(reading, {});
    touch();
    if (asked != content())
        co_return std::nullopt;
    if (isNewest && answer)
        answer_ = answer;
    if (isNewest && !answer)
        setNotice(u"Не удалось прочитать подтверждённую конфигурацию Core."_s);
    co_return answer;
}
