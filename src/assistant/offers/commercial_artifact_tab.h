#pragma once

#include "api/api_client.h"
#include "assistant/contracts/commercial_artifact.h"
#include "assistant/workspace_tab.h"

// One commercial offer beside the chat. What it shows never changes; another state of the order opens another tab.
class AiCommercialArtifactTab : public AiWorkspaceTab {
    Q_OBJECT

public:
    // The number counts issued offers; a preview has none.
    AiCommercialArtifactTab(ApiClient& api, AiCommercialArtifact artifact, std::optional<int> offerNumber);

    QString title() const override;
    const AiCommercialArtifact& artifact() const { return artifact_; }
    bool isPreview() const { return artifact_.kind == AiCommercialArtifactKind::preview; }
    // The chat has answered about this offer: further messages say so with what it answered.
    void takeContext(const AiCommercialArtifactContext& context);

    const QByteArray& pdf() const { return pdf_; } // empty: not here yet
    bool isLoading() const { return isLoading_; }
    bool isStale() const; // the order is no longer what was to be shown
    Task<> lookWhetherItIsStale(); // where it was shown before; silent when that fails
    const QString& errorText() const { return errorText_; }
    // Nothing happens while it is loading, or when it is here already and `isForced` does not ask for another try.
    Task<> loadCommercialArtifactPdf(bool isForced = false);

private:
    Task<QByteArray> fetchPdf();

    ApiClient& api_;
    AiCommercialArtifact artifact_;
    std::optional<int> offerNumber_;
    QByteArray pdf_;
    QString errorText_;
    bool isLoading_ = false;
    bool isStale_ = false;
};

// Why an offer cannot be opened, shown or listed.
QString commercialArtifactErrorText(const std::exception& failure);
