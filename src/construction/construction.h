#pragma once

#include "construction/filling/glass_snapshot.h"
#include "construction/geometry/outer_shape.h"
#include "construction/hardware/door_hardware.h"
#include "construction/hardware/hardware_selection.h"
#include "construction/profiles/additional_profiles.h"
#include "construction/profiles/door_threshold.h"
#include "construction/profiles/lamination.h"
#include "construction/profiles/profile_finish.h"
#include "construction/profiles/profile_snapshot.h"
#include "construction/section_node.h"

enum class ConfigApplicability { applicable, notApplicable };

struct FrameColor {
    LaminationColor lamination = LaminationColor::none;
    LaminationType laminationType = LaminationType::none;
    std::optional<ProfileFinish> finish;

    bool operator==(const FrameColor&) const = default;
};

// What an edit has ruled out: it is there again when it fits again. Only a memory of the editor, so it is neither
// stored nor compared.
struct SetAside {
    QMap<QString, GlassSnapshot> fillings; // by area key, of the cells of a sash that opens otherwise by now
    QMap<QString, QString> handleSides; // by leaf, of those that have no handle at a side by now
    QMap<QString, ProfileSnapshot> profiles; // by profile system
    FrameColor color; // in which the chosen profile system isn't made
    AdditionalProfiles extenders; // as they were before the frame turned white
    DoorThreshold doorThreshold; // of a door that is a window by now
    struct {
        double chosen = 0, settled = 0; // ratios; any other one is a new choice
    } archDivision; // where the mullion of an arch with legs had to give way
    struct {
        double width = 0, height = 0, diameter = 0; // mm; another diameter is a new choice
    } beforeCircle;

    bool operator==(const SetAside&) const { return true; }
};

// One window or door as the constructor edits it and the server stores it inside an order position. A plain value:
// copies are independent of each other.
struct Construction {
    double width = 1300; // mm, outside of the frame
    double height = 1400;
    double frameWidth = 60;
    double sashWidth = 60;
    double mullionWidth = 60;
    LaminationColor lamination = LaminationColor::none;
    LaminationType laminationType = LaminationType::none;
    std::optional<ProfileFinish> profileFinish;
    ConfigApplicability glassApplicability = ConfigApplicability::applicable;
    ConfigApplicability hardwareApplicability = ConfigApplicability::applicable;
    std::optional<HardwareSelection> hardwareSelection;
    HardwareSetAside hardwareSetAside;
    QList<DoorHardwareComponent> doorHardwareComponents;
    OuterShape outerShape;
    DoorThreshold doorThreshold;
    std::optional<GlassSnapshot> glassSnapshot; // the filling of all areas
    QMap<QString, GlassSnapshot> fillingOverrides; // of single areas, by area key
    std::optional<ProfileSnapshot> profileSnapshot;
    AdditionalProfiles additionalProfiles;
    QJsonObject decorativeBars; // the glazing-bar layout, kept as stored; empty for none
    SectionNode rootSection;
    SetAside setAside;

    // Throws FormatError where the configuration cannot be understood; nothing is returned in part.
    static Construction fromJson(const QJsonObject& json);
    // A window without a hardware selection gets the default one, unless the caller wants it to stay without.
    QJsonObject toJson(bool includeDefaultHardwareSelection = true) const;
    bool operator==(const Construction&) const = default;
};

// Completes what was given: a circle's sizes both become its diameter, extenders are put in order.
Construction initConstruction(Construction given);

bool hasOpeningLeaf(const Construction& construction);
bool isDoorConstruction(const Construction& construction); // a door leaf, or the sash profile of a door
QString productTypeCode(const Construction& construction); // "door" or "window"

// With the extenders, mm.
double overallWidthMm(const Construction& construction);
double overallHeightMm(const Construction& construction);

// How far below the top of the frame its left or right side begins, mm: one side of a trapezoid is shorter, a circle
// has none at all.
double sideTopMm(const Construction& construction, bool onLeft);
bool hasStraightSide(
    const Construction& construction, AdditionalProfileSide side); // along which a connector can run: upright or level

// The sash below the fixed top of an arch with legs, or null: it is drawn and edited in a way of its own.
const SectionNode* archLowerSash(const Construction& construction);

// The ids of the chosen profile elements by role, as the server lists them.
QJsonObject selectedElementIdsOf(const Construction& construction);
