#pragma once

#include "assistant/contracts/workspace_requests.h"
#include "editing/edited_position.h"

class AiProductDraftTab;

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
    bool isLoadingCatalogs() const { return isLoadingCatalogs_; }
    const QString& catalogsError() const { return catalogsError_; }
    Task<> loadDraftTabCatalogs(); // each time that the tab comes to the front; they are loaded once
    void rest(); // the tab was left: nothing is asked until it comes back

    const std::optional<AiWorkspaceReplaceResponse>& confirmedWorkspace() const { return confirmed_; }
    const std::optional<AiWorkspaceReadResponse>& workspaceAnswer() const { return answer_; } // the last one
    bool hasUnconfirmedEdits() const; // Core knows another construction than the member sees
    bool isConfirming() const { return isConfirming_; }
    bool isReading() const { return isReading_; }
    const QString& notice() const { return notice_; } // what went wrong last, in words; empty: nothing
    void setNotice(const QString& notice);

    // True once Core has confirmed what stands in the constructor. Whoever asks waits for the exchange under way.
    Task<bool> syncConstructorEdits();
    // A question about the confirmed construction. Nothing when there is none, or the answer no longer concerns it.
    Task<std::optional<AiWorkspaceReadResponse>> readWorkspace(QString question);

private:
    void show(const AiProductDraft& draft);
    void renewHost();

    ApiClient& api_;
    AiProductDraftTab& tab_;
    EditedPosition position_;
    std::optional<AiWorkspaceReplaceResponse> confirmed_;
    std::optional<AiWorkspaceReadResponse> answer_;
    QString notice_, catalogsError_;
    bool isOpen_ = false, isResting_ = false;
    bool hasCatalogs_ = false, isLoadingCatalogs_ = false;
    bool isConfirming_ = false, isReading_ = false;
};
