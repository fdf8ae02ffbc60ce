#pragma once

#include "engine/Geometry.h"

class SceneObject;
struct Map_DataProperty;

/// What a battlefield looks like, as copies of a model with a SpriteRenderer.
namespace BattlePictures
{
/// One of several pictures begins at `top`, a single one at 0.
void ShowGround(const SceneObject& model, SceneObject& parent, const Map_DataProperty& map, float top);
SceneObject& ShowItem(const SceneObject& model, SceneObject& parent, uint8_t item, Vector2 place);
} // namespace BattlePictures
