#pragma once

#include "records/saves/Map.h"

struct buildingProperty;

/// The stock of what grows and lives wild on the map. Dense cover draws an animal, which leaves when the cover does.
namespace SceneResources
{
void Add(const GridPoint& point, const buildingProperty& row);
void Remove(const GridPoint& point, const buildingProperty& row);
/// Places any animal at a point of the world.
void LoadAnimalBuild(Vector2 world);
} // namespace SceneResources
