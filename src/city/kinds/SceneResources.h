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
/// Gives those that came with the map their stock.
void TakeStock();
/// Each day the animals are as many as at first.
void InitAnimalData();

// ---- By the id of the object; 0 for one that has no stock
int32_t GetNumble(int64_t id);
int32_t GetItemId(int64_t id);
/// The seconds that a gatherer from a building of that row works there.
int32_t GetTime(int64_t id, int32_t buildId);
/// He takes his load, and says how much it is. What is used up leaves the map; an animal only hides.
int32_t MinusNumble(int64_t id, int32_t buildId);
} // namespace SceneResources
