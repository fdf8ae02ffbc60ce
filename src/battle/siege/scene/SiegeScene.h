#pragma once

#include "framework/scene/RefreshScene.h"

/// The work of the scenes GreatWall1 to GreatWall10, which also show the land before the gate in peace.
/// They share a field, unless one has a layout and a MapData/NAME/ of its own.
namespace SiegeScene
{
/// After the map is loaded.
void SetUp();
/// Opens the siege's screen, if there is a siege. The markers have started by now.
void Enter();
} // namespace SiegeScene

/// Passes taps on while the player places soldiers. All else that his finger does stands in UnitControlSystem.
class RefreshCombatScene final : public RefreshScene
{
public:
    void OnClickUp(Vector2 pixel) override;
};
