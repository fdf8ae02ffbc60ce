#pragma once

#include "Gallery.h"

/// Panels, buttons and controls.
void PaintInterface(Gallery& gallery);
/// Frames, marks, medals and money.
void PaintOrnaments(Gallery& gallery);
/// What cuts.txt lists of the freeciv-data package.
void CutPictures(Gallery& gallery, const std::filesystem::path& list);
