#pragma once

#include "editing/position_facts.h"

// What the bar below the constructor offers: a step back, the next one, saving.
struct SpecStepBarModel {
    SpecStep step = SpecStep::frame;
    bool isSaving = false;
    bool isExisting = false;
    bool isAssembly = false; // saved as a draft, or completed
    bool canGoBack = false;
    bool canGoNext = false;
    bool canSave = false;
    bool canSaveDraft = false;
    bool canComplete = false;
    QString missingConnectorsNotice; // why an assembly can't be completed
    QString saveBlockedNotice; // where the status that would tell the reason is hidden

    bool operator==(const SpecStepBarModel&) const = default;
};

SpecStepBarModel buildSaveUnavailableBanner(const PositionFacts& facts);
