#pragma once

#include "engine/Geometry.h"

/// The way into the map editors, under the setting build.editor.
namespace Editors
{
/// In every frame. F9 opens the battlefield's editor and F10 the scene's, and either leads back to the city. F8 shows
/// the grid in a battle, and the map's bounds in the city.
void TakeKeys();

Vector2 PointerInScene();
} // namespace Editors
