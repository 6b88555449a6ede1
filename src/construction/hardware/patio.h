#pragma once

#include "construction/construction.h"

// A large window of one turn-tilt and one fixed leaf, side by side, can take a sliding ("patio") kit.

enum class PatioSlideDirection { left, right }; // towards the fixed leaf

struct PatioCandidate {
    QString targetPaneId; // the leaf that slides
    PatioSlideDirection slideDirection = PatioSlideDirection::left;
    // Describes the layout for which a kit was offered. The server makes the same text and compares it whole.
    QString geometryKey;
};

std::optional<PatioCandidate> detectPatioCandidate(const Construction& construction);

// The candidate when the construction holds a kit that was chosen for its present layout.
std::optional<PatioCandidate> activePatioOverlay(const Construction& construction);
