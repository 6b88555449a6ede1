#pragma once

#include "construction/position_draft.h"
#include "construction/settled_construction.h"
#include "drawing/sashes/sash_hardware.h"
#include "editing/view_settings.h"

// What the page (or a tab of the assistant) knows about the position that it lets people edit.
struct PositionHost {
    QString orderId; // empty: no order yet, so no status, statics, saving or further modules
    QString productionId;
    QJsonObject savedStatus; // of the position, as the server last gave it; empty for none
    QJsonObject staticsSettings; // of the order; empty until they come
    int staticsSettingsVersion = 0;
    ConstructorViewSettings viewSettings;
    bool isExisting = false; // on the server, if only as the assistant's draft: what it was opened with stays chosen
    bool isViewOnly = false; // nothing is settled or edited
    bool mayEditAgain = false; // lost the right over unsaved work: a save asks whether it is back
    bool isLoading = false;
    bool isSaving = false;
    bool isQuickEstimate = false; // the assistant's short form of the constructor
    bool isHardwareDeferred = false; // chosen later, never by default
    bool isProfileOpen = false; // the draft came without a profile system: it counts as chosen once a member does it

    bool operator==(const PositionHost&) const = default;
};

enum class SpecStep { frame, filling, hardware };

// How far the member has come through the specification.
struct SpecProgress {
    SpecStep step = SpecStep::frame;
    bool isFillingReached = false;
    bool isHardwareReached = false;
    bool isHardwareConfirmed = false; // seen, or chosen by hand
    bool isProfileChosen = false; // by hand

    bool operator==(const SpecProgress&) const = default;
};

// One answer of the server about the construction on the canvas.
struct PreviewAnswer {
    QJsonObject value; // empty: none
    bool isCurrent = false; // about this very construction, not the one before an edit
    bool isForTheseSashes = false; // other things may have changed since, their sizes have not
    bool isLoading = false; // an answer is due; the last one stays here until it comes
    QString error; // of the last check, in words
    bool isRefused = false; // … and would be the next time, too

    bool knowsSizes() const { return isCurrent || isForTheseSashes; }
};

struct PreviewAnswers {
    PreviewAnswer hardware; // the kit that would be assembled
    PreviewAnswer status; // of the position, with its statics
    PreviewAnswer applicability; // which openings the hardware allows
    SashHardware sashHardware; // what the kit means for the drawing
};

// Everything that rules, models and views read, as one value, made anew once per turn. A test writes one down in five
// lines. The draft belongs to it because profiles, menus and saving need the connectors, too.
struct PositionFacts {
    PositionDraft draft;
    std::optional<Construction> opened; // of the active module, as the server had it; nothing for a new position
    PositionHost host;
    ProductionData production;
    AwaitedData awaited; // of it, by any of the modules
    PreviewAnswers answers;
    QMap<int, SashHardware> moduleHardware; // of an assembled position, by module index, while the last kit still fits
    SpecProgress progress;

    const Construction& construction() const { return draft.construction(); }
};
