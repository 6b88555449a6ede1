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

// What filled the cells of a sash that opens otherwise by now: they are filled so again when it has them back. Only a
// memory of the editor, so it is neither stored nor compared.
struct FillingsSetAside {
    QMap<QString, GlassSnapshot> ofAreas; // by area key

    bool operator==(const FillingsSetAside&) const { return true; }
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
    FillingsSetAside fillingsSetAside;
    std::optional<ProfileSnapshot> profileSnapshot;
    AdditionalProfiles additionalProfiles;
    QJsonObject decorativeBars; // the glazing-bar layout, kept as stored; empty for none
    SectionNode rootSection;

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
