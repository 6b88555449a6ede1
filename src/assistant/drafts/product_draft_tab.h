#pragma once

#include "assistant/contracts/draft_requests.h"
#include "assistant/contracts/workspace_action.h"
#include "assistant/conversation/conversation.h"
#include "assistant/drafts/draft_construction.h"
#include "assistant/workspace_tab.h"

#include <QTimer>

// What a draft's tab is asking the service for. Only a turn veils the drawing.
enum class DraftWork { none, turn, calculation, choice, question, equalizing };

// What the assistant says with a new draft.
struct DraftReply {
    QString assistantText = {};
    QString replyKey = {}; // the clarification that it belongs to
    bool isClarificationRequired = false;
    bool isChangeUnclear = false;
};

struct DraftFailure {
    QString code; // "product_draft_request_failed"
    QString title;
    QString message;
};

// How a message becomes a turn.
struct DraftTurnOptions {
    bool isEchoed = true; // false: the chat has shown it already
    bool isCoreAsked = false; // the construction was just being confirmed, with whatever result
    std::optional<QList<AiHistoryTurn>> history = {}; // in place of the tab's own
};

bool isDraftExpired(const AiProductDraft& draft);

// A new draft whose time is over: the service has just made it, so the clock of this computer must be fast.
class ExpiredOnArrival : public FormatError {
public:
    ExpiredOnArrival()
        : FormatError(
            QStringLiteral("Черновик пришёл уже просроченным: похоже, часы компьютера спешат. Проверьте дату, "
                           "время и часовой пояс и повторите."))
    {
    }
};

// One window that is being described, with everything that belongs to it. Each of its operations has a file.
class AiProductDraftTab : public AiWorkspaceTab {
    Q_OBJECT

public:
    struct Origin {
        int draftNumber = 1;
        QString productionId;
        QString succeeds = {}; // the `line` of the expired draft that it takes the place of
    };
    AiProductDraftTab(ApiClient& api, Conversation& conversation, Origin origin);

    QString title() const override { return QStringLiteral("Черновик %1").arg(draftNumber_); }
    int draftNumber() const { return draftNumber_; }
    const QString& line() const { return line_; } // the same for a draft and those that took its place when it expired
    const QString& productionId() const { return productionId_; }
    const std::optional<AiProductDraft>& draft() const { return draft_; }
    bool hasUnexpiredDraft() const { return draft_ && !isDraftExpired(*draft_); }
    bool hasExpiredDraft() const { return draft_ && isDraftExpired(*draft_); } // to look at; words begin another one
    bool hasUnsavedWork() const override;
    bool isDrawingUnsaved() const; // what the member would have to describe or draw again
    bool hasLiveDraft() const; // one that further messages may change
    bool isProductMode() const { return isProductMode_; } // free text is meant for this draft
    void leaveProductMode();
    bool isClarificationPending() const; // only words go on; where something can be chosen, a choice answers, too

    DraftWork work() const { return work_; }
    int begin(DraftWork work); // the number that the request runs under
    void cancelPendingWork() override;

    // What the requests say about the tab: its state, once the service has confirmed one, and whose draft it is.
    AiDraftArtifactContext artifactContext() const;
    AiDraftScope scopeFor(QStringView requestPrefix) const; // with a new id for the request

    DraftConstruction& construction() { return construction_; }
    const DraftConstruction& construction() const { return construction_; }
    const QString& stateFingerprint() const { return stateFingerprint_; } // empty: the service has confirmed none
    void noteConfirmedState(const std::optional<AiDraftStateRef>& state);

    // A turn: the text changes the draft, or begins it.
    Task<> runProductDraftTurn(QString text, DraftTurnOptions options = {});
    // Throws FormatError, and changes nothing, for a draft that is not this tab's or has expired.
    void applyDraft(AiProductDraft draft, DraftReply reply);
    // About the construction that Core has confirmed. While there is none to ask about, it goes as a turn.
    Task<> answerDraftQuestion(QString text, bool isEchoed = true);
    Task<> equalizeDraft(QString text, ConstructorMullionDistribution distribution); // moves the mullions
    void reportTurnFailure(const DraftFailure& failure, bool isFirstTurn = false, const QString& typedText = {});
    void clearActiveDraft(); // forgets it, and the production

    // The preliminary price, and the choice between what fits the member's words.
    const std::optional<AiProductCalculationCard>& calculationCard() const { return calculation_; }
    Task<> calculateDraft();
    Task<> resolveDraftChoice(AiProductCatalogField field, QString candidateId);
    void promptExactChoice(); // asks for it in the chat
    void editDraftByText(); // begins the sentence
    QString unsentWords() const; // the member's own part of it
    // "Покажи состав и закупочные цены фурнитуры"; nothing when there is no answer, or nobody waits for it any more.
    Task<std::optional<AiWorkspaceReadResponse>> readHardwareComposition();

    // What became of the draft in the company's orders, while it is still that window.
    std::optional<AiWorkspaceActionResult> orderResult() const;
    void setOrderResult(const AiWorkspaceActionResult& result);
    void noteOrdering() { mayBeOrdered_ = true; }
    bool mayBeOrdered() const { return mayBeOrdered_; } // nobody may be told that nothing was saved

    // "продолжим черновик": false when there is none to go on with.
    bool resumePreviousDraft();

    void scheduleDraftExpiry(); // each time that the tab comes to the front

signals:
    void dialogsOutdated(); // dialogs about the draft as it was close themselves
    void expired(); // it can no longer be ordered. All else stays until the tab is closed

protected:
    void leave() override;

private:
    [[nodiscard]] BusyGuard ending(int work); // on every path out of it. Nothing happens when the tab has moved on
    void dropWork();
    void endClarification();
    void tellExpiry();
    void tellOrderStays();
    QString description() const;
    Task<QString> moveMullions(ConstructorMullionDistribution distribution, int work);
    Task<std::optional<bool>> confirmFor(int work); // by Core; nothing: the tab has moved on meanwhile
    void removeCalculation();
    void showCalculation(const AiProductCalculationCard& card);
    void showCalculationUnavailable(const QString& code, const QString& message);
    bool refuseForManualConfiguration(const QString& action, const QString& whatNext);
    void answerButton(const QString& text);
    void answerUnconfirmed(const QString& whatNext);
    void takeChoice(const AiResolveContextResponse& answer);
    void reportRefusedChoice();
    void reportChoiceFailure(const QString& message);
    void showDraftReply(const DraftReply& reply, bool isRepeatAllowed, const QString& question);
    void beginTurn(const QString& text, bool isEchoed);
    void takeTurnAnswer(const AiProductTurnResponse& answer, const QString& text, bool isFirstTurn);
    void applyTurnWithoutDraft(const AiProductTurnResponse& answer);
    void refuseTextChange(const QString& text, bool isEchoed);
    void askForFirstWords(const QString& message);
    void askToClarify();
    void removeMessages(std::initializer_list<AiMessageGroup> groups);
    void restoreText(const QString& text);

    ApiClient& api_;
    Conversation& conversation_;
    int draftNumber_;
    QString line_;
    QString productionId_;
    std::optional<AiProductDraft> draft_;
    QString stateFingerprint_; // as the service last confirmed it
    bool isProductMode_ = true;
    bool isClarificationPending_ = false;
    DraftWork work_ = DraftWork::none;
    std::optional<AiProductCalculationCard> calculation_;
    std::optional<AiWorkspaceActionResult> orderResult_;
    QString orderedFingerprint_; // of the construction that it is about
    bool isOrderToldToStay_ = false;
    bool mayBeOrdered_ = false;
    bool isExpiryTold_ = false;
    DraftConstruction construction_;
    QTimer expiry_;
};
