#pragma once

#include <cstdint>
#include <functional>

/// Going to the scenes that the player comes back from, or comes to at a certain place.
namespace Journeys
{
/// Shows one of his barracks cities, or the main one for 0.
void GoToCity(int64_t barracksId);
/// Shows the one that he has left for another scene.
void ReturnToCity();
/// `isAfresh`: also when a battlefield is shown already. `then` is called when it stands.
void LoadBattleScenen(bool isAfresh = false, std::function<void()> then = {});
/// Shows the world map around a point in world units, and asks the server what stands there.
void LoadWorldScenen(float x, float y);
} // namespace Journeys
