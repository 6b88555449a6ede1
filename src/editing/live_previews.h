#pragma once

#include "api/api_client.h"
#include "construction/hardware/hardware_rules.h"
#include "core/state.h"
#include "editing/live_preview.h"

#include <map>
#include <memory>

enum class PreviewNeed {
    ask, // whenever the construction differs from the last one that was asked about
    keep, // the answer at hand stays
    clear,
    notApplicable, // the construction takes no hardware: that needs no server
};

struct PreviewNeeds {
    PreviewNeed hardware = PreviewNeed::keep;
    PreviewNeed status = PreviewNeed::keep;
    PreviewNeed applicability = PreviewNeed::keep;
};
PreviewNeeds previewNeedsOf(const PositionFacts& facts);

// Keeps the server's word on the construction up to date while it is edited: one question of each kind after a moment
// of quiet, none twice. A late or lost answer never holds the drawing up. Each module of an assembled position has
// answers of its own, which stay while another one is on the canvas.
class LivePreviews : public State {
    Q_OBJECT

public:
    explicit LivePreviews(ApiClient& api, QObject* parent = nullptr);

    PreviewAnswers answersFor(const AssemblyModule& module) const; // as far as they fit its construction

    void update(const PositionFacts& facts); // read the answers after it
    void retry(); // asks everything about the module on the canvas anew, with the next `update`
    // Of any module, also one that is not on the canvas, while its last kit still fits it.
    std::optional<SashHardware> hardwareOf(const AssemblyModule& module) const;

private:
    struct OfModule {
        explicit OfModule(ApiClient& api);

        LivePreview hardware;
        LivePreview status;
        LivePreview applicability;
        SashHardware sashHardware; // made once for each answer
        HardwareOffer offer; // by which the kit was asked for
        PreviewQuestion question; // about the last construction that was seen; its body is made once
        QJsonObject storedItem; // from which the body was made, too
    };
    OfModule& startModule(const QString& id);
    static void renewQuestion(OfModule& module, const PositionFacts& facts);
    static void serve(
        LivePreview& preview, PreviewNeed need, const PreviewQuestion& question, std::chrono::milliseconds pause);

    ApiClient& api_;
    std::map<QString, std::unique_ptr<OfModule>> modules_; // by the module's id
    QString shownId_; // of the one on the canvas
};
