#pragma once

#include "construction/position_draft.h"
#include "construction/profiles/nonstandard_rules.h"
#include "core/state.h"

#include <functional>

enum class ConstructorMullionDistribution { equalAxis, equalGlass }; // of the axes, or of the visible glass between
enum class ConstructorMullionDistributionResult { unavailable, unchanged, applied };

// The draft of a position and its history. Every change of a construction goes through `edit`: one step back is always
// one thing that the member did. What follows from a change (the profiles of another system, hardware that no longer
// fits) is brought into step inside of it, so whoever reads the draft next reads the settled one.
//
//     store.edit(u"Добавление импоста"_s, [&](Construction window) { return splitSection(window, ...); });
class ConstructorStore : public State {
    Q_OBJECT

public:
    using Change = std::function<Construction(Construction)>;
    using DraftChange = std::function<PositionDraft(PositionDraft)>;
    using Consequences = std::function<Construction(const AssemblyModule&)>;

    explicit ConstructorStore(QObject* parent = nullptr);

    const PositionDraft& draft() const { return draft_; }
    const Construction& construction() const { return draft_.construction(); } // until the next change

    void open(PositionDraft draft); // as the server has it: a new history
    const PositionDraft& opened() const { return opened_; }

    // Of the active module. False: nothing changed, and there is no step.
    bool edit(const QString& label, const Change& change);
    bool editDraft(const QString& label, const DraftChange& change);
    // What goes on for a while (a drag, a slider, a corner's joint) is one step until `endStep`. Consequences wait for
    // its end. Every other edit, undo and saving end it, too.
    void editFurther(const QString& label, const Change& change);
    void endStep();
    bool isStepOpen() const { return openStep_.has_value(); }

    void activate(int moduleIndex); // no step

    bool canUndo() const { return !undoSteps_.isEmpty(); }
    bool canRedo() const { return !redoSteps_.isEmpty(); }
    QString undoLabel() const; // "Добавление импоста"
    QString redoLabel() const;
    bool undoEdit();
    bool redoEdit();

    bool isChanged() const { return isStepOpen() || stepsFromOpened_ != 0; } // against what was opened
    int revision() const { return revision_; } // grows with everything that the member changes, takes back or repeats

    void setConsequences(Consequences consequences);
    void renewConsequences(); // after an answer of the server; no step, and nothing while one is open
    // The server's own version of what stands here takes its place, as if it had been opened: no step, `isChanged`
    // stays. Not while a step is open.
    void adopt(const Construction& construction);

    // For the assistant, which changes a draft and may take its own change back.
    QJsonObject storeConfiguration() const;
    // Drops the last step and leaves none to repeat. Only while `revision()` is still that of the change to be taken
    // back: else a step of the member would go in its place.
    void restoreStoreConfiguration(const QJsonObject& configuration);
    ConstructorMullionDistributionResult distributeRootMullions(
        ConstructorMullionDistribution distribution, const NonstandardProductionRules& rules);

signals:
    // "↩ Отменено: Добавление импоста". `before` stood there until now.
    void stepTaken(const QString& message, const PositionDraft& before, bool isUndone);

private:
    struct Step {
        QString label;
        PositionDraft draft; // on the other side of the step
        int activeBefore = 1; // the module that was on the canvas when the change was made, and right after it
        int activeAfter = 1;
    };

    bool changeDraft(const QString& label, const DraftChange& change);
    PositionDraft settled(PositionDraft draft) const;
    void remember(Step step);
    void noteChange();

    PositionDraft draft_;
    PositionDraft opened_;
    QList<Step> undoSteps_; // the newest one is last
    QList<Step> redoSteps_;
    std::optional<Step> openStep_;
    Consequences consequences_;
    int stepsFromOpened_ = 0;
    int revision_ = 0;
};
