#pragma once

#include "api/api_client.h"
#include "core/state.h"
#include "drawing/sashes/sash_hardware.h"
#include "editing/position_facts.h"

enum class PreviewNeed {
    ask, // whenever the construction differs from the last one that was asked about
    keep, // the answer at hand stays
    clear,
    notApplicable, // the construction takes no hardware: that needs no server
};

struct PreviewWish {
    QString orderId;
    QString productionId;
    int staticsSettingsVersion = 0;
    QString moduleId; // whose hardware the answer is
    QJsonObject body; // of the position; empty while its profiles are loading
    PreviewNeed hardware = PreviewNeed::keep;
    PreviewNeed status = PreviewNeed::keep;
    PreviewNeed applicability = PreviewNeed::keep;
};

// Keeps the server's word on the construction up to date while it is edited: one question of each kind after a moment
// of quiet, none twice. A late or lost answer never holds the drawing up.
class LivePreviews : public State {
    Q_OBJECT

public:
    explicit LivePreviews(ApiClient& api, QObject* parent = nullptr);

    const PreviewAnswers& answers() const { return answers_; }

    void update(const PreviewWish& wish);
    void retry();
    // The hardware of a module that is not on the canvas, while its last answer still fits it.
    std::optional<SashHardware> hardwareOf(const AssemblyModule& module) const;

private:
    ApiClient& api_;
    PreviewAnswers answers_;
};
