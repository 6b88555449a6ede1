#pragma once

#include "assistant/contracts/workspace_requests.h"
#include "core/answer.h"
#include "core/newest_load.h"
#include "editing/edited_position.h"

#include <QTimer>

class AiProductDraftTab;

inline std::chrono::milliseconds confirmationPause{450}; // of quiet after the last edit; tests shorten these
inline std::chrono::milliseconds lostConfirmationPause{10000}; // until an exchange without an answer is tried again
inline std::chrono::milliseconds constructorPatience{10000}; // for what the production offers

// The construction of a draft under the member's hands, and what the server's calculator ("Core") has confirmed of it.
// Nothing else counts on an edit before Core has confirmed it.
class DraftConstruction : public State {
    Q_OBJECT

public:
    DraftConstruction(ApiClient& api, AiProductDraftTab& tab);

    EditedPosition& position() { return position_; }
    bool hasManualEdits() const { return position_.store().isChanged(); } // texts cannot be merged with them

    void open(const AiProductDraft& draft); // the construction that a new draft comes with, if any: a new history
    void forget(); // the draft has gone, and with it all that Core has said
    bool isOpen() const { return isOpen_; } // there is a construction to edit

    // The catalogs of the draft's production, without which nothing can be edited.
    bool hasCatalogs() const { return hasCatalogs_; }
    bool haveCatalogsFailed() const { return haveCatalogsFailed_; } // they may be asked for again
    // Each time that the tab comes to the front, or into sight again: somebody may have changed them meanwhile.
    Task<> loadDraftTabCatalogs();
    void rest(); // the tab was left: nothing is asked until it comes back

    const std::optional<AiWorkspaceReplaceResponse>& confirmedWorkspace() const { return confirmed_; }
    const std::optional<AiWorkspaceReadResponse>& workspaceAnswer() const { return answer_; } // the last one
    bool hasUnconfirmedEdits() const; // Core knows another construction than the member has made
    bool isConfirming() const { return isConfirming_; }
    bool isBeingChecked() const; // or about to be: what Core thinks of the construction is not known yet
    bool isReading() const { return reading_.isRunning(); }
    const QString& notice() const { return notice_; } // what went wrong last, in words; empty: nothing
    void setNotice(const QString& notice);

    // True once Core has confirmed what stands in the constructor. Whoever asks waits for the exchange under way.
    Task<bool> syncConstructorEdits();
    // A question about the confirmed construction. Nothing when there is none, or the answer no longer concerns it.
    Task<std::optional<AiWorkspaceReadResponse>> readWorkspace(QString question);

    // An edit for the member, which counts as his own once Core has confirmed it; else `takeBack` undoes it. That
    // answers false, and undoes nothing, when something else has changed since.
    ConstructorMullionDistributionResult distributeMullions(ConstructorMullionDistribution distribution);
    bool takeBack(const QJsonObject& configuration);

    void noteEdits(); // before work begins: they are older than it, also those that nobody has told yet

signals:
    void edited(); // by the member: what was calculated or asked about the draft no longer holds

private:
    // What the constructor holds, as a number: the member's edits raise one half, new drafts the other.
    struct Content {
        int opening = 0;
        int revision = 0;
        bool operator==(const Content&) const = default;
    };
    Content content() const { return {openings_, position_.store().revision()}; }

    void show(const AiProductDraft& draft);
    void renewHost();
    void follow();

    bool isConfirmed() const;
    bool canBeSent() const;
    Task<bool> becomeReady();
    Task<bool> confirmConstruction();
    void takeConfirmation(const Construction& sent, const AiWorkspaceReplaceResponse& answer);
    void readSummary();

    ApiClient& api_;
    AiProductDraftTab& tab_;
    EditedPosition position_;
    int openings_ = 0;
    bool isOpen_ = false, isResting_ = false;
    bool isJustOpened_ = false; // what follows from the catalogs is not in it yet
    bool hasCatalogs_ = false, isLoadingCatalogs_ = false, haveCatalogsFailed_ = false;

    std::optional<AiWorkspaceReplaceResponse> confirmed_;
    // Both halves of the last exchange that Core accepted. What follows from its version here may differ from it again,
    // and would be sent and corrected for ever; so neither half goes out again, and a few rounds are enough.
    Construction sent_, received_;
    Construction settled_; // what the constructor has made of Core's version
    Content confirmedContent_;
    int rounds_ = 0; // of exchanges since the last edit
    int lostInTurn_ = 0; // exchanges without an answer
    Content distributed_;

    std::optional<Task<bool>> exchange_; // the last one
    std::shared_ptr<Answer<bool>> readiness_; // while an exchange waits for the constructor
    bool isConfirming_ = false;
    std::optional<Construction> seen_; // when something may last have had to be sent
    int seenRevision_ = 0;
    bool wasUnconfirmed_ = false;
    QTimer quiet_;

    std::optional<AiWorkspaceReadResponse> answer_;
    NewestLoad reading_;
    QString notice_;
};
