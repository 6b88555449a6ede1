#pragma once

#include "core/busy.h"
#include "core/state.h"
#include "installations/card/installation_draft.h"
#include "installations/records/catalog_requests.h"
#include "installations/records/order_awaiting_installation.h"
#include "ui/dialogs/notices.h"

#include <QHash>

// What is missing or wrong in a field of the card, in words; empty: nothing.
struct CardProblems {
    QString order, period, startTime, endTime, floor;

    QString first() const;
    bool operator==(const CardProblems&) const = default;
};
CardProblems validateInstallationCard(const InstallationDraft& draft);

// One installation on its card. The sections read what it shows, edit the draft through `change`, and run what the
// server does with a saved installation:
//
//     card.change([=](InstallationDraft& draft) { draft.hasElevator = choice; });
//     card.runInstallationCardAction(u"Монтаж начат"_s, [id, &api](Guard order) {
//         return postInstallationAction(api, id, order, u"start"_s, {{u"reason"_s, {}}});
//     });
class InstallationCardState : public State {
    Q_OBJECT

public:
    // `opened` is what the list knew of the installation; without an id the card makes a new one.
    InstallationCardState(ApiClient& api, Notices& notices, Dialogs& dialogs, InstallationSummary opened,
        QList<InstallationAssignee> installers, QObject* parent = nullptr);

    ApiClient& api() const { return api_; }
    Notices& notices() const { return notices_; }
    Dialogs& dialogs() const { return dialogs_; }

    // What the server has.
    const InstallationSummary& summary() const { return stored_.summary; }
    SiteOfOrder siteOfOrder() const { return ::siteOfOrder(stored_); }
    const QList<InstallationEvent>& events() const { return stored_.events; }
    bool isNew() const { return summary().id.isEmpty(); }

    // What the card shows.
    const InstallationDraft& draft() const { return draft_; }
    void change(const std::function<void(InstallationDraft&)>& edit); // all edits of all sections
    bool hasUnsavedChanges() const { return draft_ != shown_; }
    const QList<InstallationAssignee>& installers() const { return installers_; }
    // For new lines. One without all its lists is to be read again before anybody chooses from it.
    const QList<InstallationCatalogItem>& catalogChoices() const { return catalogChoices_.items; }
    bool isCatalogComplete() const { return catalogChoices_.problem.isEmpty(); }

    bool isLoading() const { return isLoading_; }
    const QString& loadError() const { return loadError_; }
    bool isSaving() const { return isSaving_; }
    const QString& runningAction() const { return runningAction_; } // for the footer; empty: none
    bool isWriting() const { return isSaving_ || !runningAction_.isEmpty(); }
    bool isIdle() const { return !isLoading_ && !isWriting(); }
    bool isInstallationClosed() const; // completed or cancelled: nothing changes any more
    bool isCardLocked() const { return !isIdle() || isInstallationClosed(); }
    bool wasChanged() const { return wasChanged_; } // on the server, through this card: what it answers when it closes

    // What a colleague has written meanwhile and the next save would replace, in words; empty: nothing.
    const QString& colleaguesText() const { return colleaguesText_; }
    CardProblems problems() const; // since a save was refused for them

    Task<> loadInstallationCard();
    Task<> chooseOrder(OrderAwaitingInstallation order); // of a new installation
    Task<> refreshCatalogChoices(); // after the price list of works has changed; what is missing is told

    // Each of these is false when it was refused: the member has been told why.
    Task<bool> saveInstallationCard();
    Task<bool> ensureInstallationCardSaved();
    // Saves first. `doneText` stands in the footer meanwhile, and is told afterwards.
    using Send = std::function<Task<InstallationRecord>(Guard order)>;
    using IsDone = std::function<bool(const InstallationSummary& now)>; // tells after a lost answer; none: nobody knows
    Task<bool> runInstallationCardAction(QString doneText, Send send, IsDone isDone = {});
    // The same, but leaves the telling to whoever asks.
    Task<bool> changeOnServer(QString runningText, Send send, IsDone isDone = {});
    bool hasUnseenChanges() const { return hasUnseenChanges_; } // which kept the last of these from being done
    QHash<QString, QString> unsentNotes; // typed for it, by the action
    // For work that changes nothing: the card is busy with it as long as the guard lives.
    BusyGuard showRunning(const QString& text);

signals:
    void refused(); // by a field of the card, which says why

private:
    // What the server has, as far as a write knows: it moves on with each of several writes.
    using Stored = std::shared_ptr<InstallationRecord>;
    using Write = std::function<Task<std::optional<InstallationRecord>>(Stored stored)>; // nothing: thought better of
    struct Work {
        Write write;
        std::function<QString(const std::exception& failure)> wordsOf;
        std::function<bool()> isThere; // whether the server has it by now
        bool isRepeatable = false; // may go out again although the installation is no longer as it was shown
    };

    enum class Ending {
        unsent, // not yet, or the member thought better of it
        taken,
        refused,
        outdated, // refused, because the order has a newer revision
        unanswered // it may have arrived
    };
    struct Attempt {
        Ending ending = Ending::unsent;
        QString problem; // to be told; empty: none
    };
    enum class Found { noObstacle, theWrite, changes }; // `changes`: the member has to see them first

    Task<bool> deliver(Work work); // tells why not
    Task<Attempt> sendOnce(Work work);
    Task<Found> lookAgain(Work work); // throws when the server doesn't answer
    Task<> loadInstallers();
    // Every answer comes in here. `base` is the draft that it answers: what differs from it was typed meanwhile.
    // Answers what of the record the draft would replace.
    QList<ReplacedValue> applyInstallationToCard(const InstallationRecord& record, const InstallationDraft& base);

    ApiClient& api_;
    Notices& notices_;
    Dialogs& dialogs_;
    QList<InstallationAssignee> installers_;
    InstallationRecord stored_;
    InstallationDraft shown_; // of the stored record
    InstallationDraft draft_;
    CatalogChoices catalogChoices_;
    QString loadError_;
    QString colleaguesText_;
    QString runningAction_;
    bool isLoading_ = true;
    bool isSaving_ = false;
    bool isRefused_ = false;
    bool hasNews_ = false; // the last save brought a colleague's changes with it
    bool hasUnseenChanges_ = false;
    bool isAnswerMissing_ = false; // of the last write: nobody knows what became of it
    QList<InstallationDraft> lost_; // what it sent
    bool wasChanged_ = false;
};
