#pragma once

#include "records/saves/CityLife.h"

struct buildingProperty;
struct GridPoint;

/// Wonders rise in stages, each with workers of its own.
namespace Wonders
{
using Wonder = DataWonders::Wonders;

/// One has been placed: its first stage begins.
void Begin(const GridPoint& point, const buildingProperty& row);

/// Makes and keeps the record of one that is not begun; none when the table of wonders has no such row.
std::shared_ptr<Wonder> Add(int64_t id, int32_t buildId);
/// Begins the next stage, which takes `total` seconds.
void NextEngineering(Wonder& wonder, int32_t worker, int32_t total);
/// Its workers are idle again.
void Remove(int64_t id);
/// So many of the city's people work on it from now on.
void Employ(Wonder& wonder, int32_t workers);

/// A step of the scene's clock: finishes the stages whose time is over.
void UpdateWonderData();
/// The clock will find its stage finished.
void SetExpediteTime(Wonder& wonder);
} // namespace Wonders
