#pragma once

// The blocks around the drawing that a member may hide.
struct ConstructorViewSettings {
    bool showSelectedProfiles = true;
    bool showPositionPreview = true;
    bool showPositionStatus = true;
    bool showInformationMessages = true; // inside of the status, as the next one
    bool showDiagnosticCodes = true;
    bool showStatics = true;
    bool showInteractionHints = true;

    bool operator==(const ConstructorViewSettings&) const = default;
};
