#pragma once

#include "catalogs/commissioning/article_slot.h"

// The sections in which MACO and Roto show their slots.
enum class HardwarePreferenceSection { drives, cornerTransfers, scissors, hinges, strikes, accessories };
HardwarePreferenceSection hardwarePreferenceSectionOf(const ArticleSlot& slot);

struct PreferenceRow {
    HardwarePreferenceSection section;
    OnboardingRow row;
    bool needsAttention; // and its section with it
};

// One for each group that has rows. `note` stands below the heading of all.
QList<OnboardingSection> preferenceSections(const QList<PreferenceRow>& rows, const QString& note);
