#pragma once

#include "construction/position_draft.h"
#include "drawing/positions/preview_image.h"

// The pictures that are stored with a saved position, as data URLs.

// Who reads it later may be unable to draw its sliding kit.
bool needsPicture(const AssemblyModule& module);

struct PicturedPosition {
    PositionDraft draft; // with a fresh picture in each module that was changed on this page or has none
    QString ofWhole; // of an assembled position; empty where it cannot be made
    std::optional<int> moduleWithout; // the number of one that must not be saved because its picture is missing
};

// `active`: how the canvas shows the module on it; the others are sketches, without hardware. Painting and packing take
// 50 ms a picture: it is meant for a thread of its own, and touches nothing but what it is given.
PicturedPosition withPictures(PositionDraft draft, const PositionDraft& opened, const PictureOptions& active);
