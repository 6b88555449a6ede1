#pragma once

#include "catalogs/settings/profile_settings.h"

// The sections of the dialog, in their order.
enum class ProfileProductionSection {
    general,
    supplierPrice,
    nonstandard,
    strikePlates,
    frames,
    sashes,
    stulps,
    mullions,
    glazingBeads,
    reinforcement,
    additional,
    components,
    officeDoors
};

// Reinforcement and components are shown in two ways.
enum class ProfileProductionCategoryView { catalog, assignments };

// Why the settings cannot be saved, and where that can be mended.
struct SettingsProblem {
    QString message;
    ProfileProductionSection section;
    ProfileProductionCategoryView view = ProfileProductionCategoryView::catalog; // where the section has two
    std::optional<ProfileSetting> setting = {}; // the field
    QString strikeSelection = {}; // the choice: its `strikeSelectionKey`
    QString linkGroup = {}, linkId = {}; // `assignmentGroupKey`, and the row in it
    bool isAboutUnit = false; // of that link, else its quantity

    bool operator==(const SettingsProblem&) const = default;
};

std::optional<SettingsProblem> problemOf(const ProfileSettings& settings); // the first one
