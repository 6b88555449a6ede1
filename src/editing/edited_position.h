#pragma once

#include "core/answer.h"
#include "editing/constructor_store.h"
#include "editing/live_previews.h"
#include "editing/position_facts.h"
#include "editing/production_loader.h"

#include <QTimer>

#include <functional>

// One position under the member's hands: its draft and history, what the production offers for it, what the server says
// about it. Views follow `changed()` and read `facts()`. Each one stands for itself: there may be several at a time.
//
//     position.setHost({.productionId = production, .isExisting = true});
//     position.production().setCatalogs(production, co_await loadConstructorCatalogs(api, production));
//     position.open(draftOfPosition(item));
class EditedPosition : public State {
    Q_OBJECT

public:
    explicit EditedPosition(ApiClient& api, QObject* parent = nullptr);

    const PositionFacts& facts() const { return facts_; } // as of the last turn: after an edit wait for `changed()`
    ConstructorStore& store() { return store_; }
    const ConstructorStore& store() const { return store_; }
    ProductionLoader& production() { return production_; }
    LivePreviews& previews() { return previews_; }

    void open(PositionDraft draft); // as the server has it
    // One step to a draft that was made before: what its edits left behind was told then.
    bool takeDraft(const QString& label, const PositionDraft& draft);
    PositionDraft opened() const; // as it is shown: with the sizes that nobody stores
    // The same with everything that a first edit brings along, such as the widths that the catalog has by now.
    PositionDraft openedAndSettled() const;
    void setHost(const PositionHost& host);
    void setProgress(const SpecProgress& progress);

    // Once everything has followed from the last edit. False: it can't, or not within this time.
    Task<bool> becomeSettled(std::chrono::milliseconds patience);

    void tellSwitchedOff(const QStringList& options) { switchedOff_ += options; } // with what else the edit rules out

    // Something typed may not have reached the draft yet. Ask before it is saved or the member goes on: false when the
    // text was refused, or the draft has taken something else than was typed; then the member has been told.
    std::function<bool()> takeTyped = [] { return true; };

signals:
    void hardwareSwitchedOff(const QStringList& options); // by an edit that ruled them out
    void doorTurned(bool isInward); // the profile system has no sash for the way in which it opened
    void colorLost(const QString& color); // the chosen profile system isn't made in it
    void leftInColor(const QString& parts); // that the frame had: "Панели остались в прежнем цвете («Белый»)"
    void assemblyBroken(const QStringList& faults); // by an edit, so that nobody can build it

protected:
    void settle() override;

private:
    const Construction* openedFor(const AssemblyModule& module) const;
    SettlingFacts settlingFactsFor(const AssemblyModule& module) const;
    bool hasChosenHardware(const AssemblyModule& module) const;
    Construction withHardwareBeside(const AssemblyModule& module) const;
    Construction settledModule(const AssemblyModule& module);
    AwaitedData awaitedData() const;
    PreviewAnswers answers() const;
    void wantProduction(bool isAllWanted);
    bool hasFollowed() const; // whatever had to from the last edit, as far as it can
    void preloadSelectedProfileDrawings();
    void renewFacts();
    void tellWhatAnEditBroke(const PositionDraft& before);

    ConstructorStore store_;
    ProductionLoader production_;
    LivePreviews previews_;
    QTimer furtherReads_; // at the end of the turn
    PositionFacts facts_;
    QStringList switchedOff_; // since the last turn
    std::optional<bool> turnedDoor_;
    QString lostColor_;
    QStringList assemblyFaults_;
    std::shared_ptr<Answer<bool>> settling_; // while somebody waits for it
};
