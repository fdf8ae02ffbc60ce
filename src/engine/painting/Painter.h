#pragma once

#include "engine/drawing/DrawList.h"

/// Paints a draw list into a picture, without any display.
Texture Paint(const DrawList& list, Vector2Int size);
