#pragma once

#include "construction/position_draft.h"
#include "drawing/positions/preview_image.h"

// The pictures that are stored with a saved position, as data URLs; empty where one cannot be made.

// `options`: how the canvas shows it. Without them it is a sketch: the drawing without hardware.
QString capturePositionPreview(const Construction& construction, const PictureOptions& options = {});
QString captureAssemblyPreview(const PositionDraft& draft);

// Who reads it later may be unable to draw its sliding kit.
bool needsPicture(const AssemblyModule& module);

// With a fresh picture in each module that was changed on this page or has none. Answers the number of a module that
// must not be saved because its picture is missing, else nothing.
std::optional<int> takeModulePictures(PositionDraft& draft, const PositionDraft& opened, const PictureOptions& active);
