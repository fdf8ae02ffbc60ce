#pragma once

#include "engine/Geometry.h"
#include "engine/OrderedMap.h"

#include <cstdint>
#include <memory>

struct GridPoint;
enum class TileUseState : int32_t;

/// Whether a place has the land and water that ports, ferries and bridges need.
namespace WaterSide
{
/// Whether the 2 × 2 cells there are half land and half river.
bool GetFishignPortWantPutInPos(Vector2 world);
/// Those cells by game vector; one that is neither is left out.
enum Mark
{
    Land = 1,
    Water
};
OrderedMap<Vector2, Mark> GetFishignPortWantPutInPosList(Vector2 world);

/// The side of a trading post that lies in the river: 1 or 3 when it is turned (6 × 4), else 4 or 2; 0 for none.
int32_t GetTradingPortWantPutInPos(Vector2 world, bool isrot);
/// The row of the trading post that would be built there: it turns towards the river. 0 for none.
int32_t FacingPost(Vector2 world);

/// A fishing ground among x × y cells that no port uses, or none.
std::shared_ptr<GridPoint> GetFishInCircleObjectNumble(Vector2 world, TileUseState state, int32_t x, int32_t y);

/// Whether the bridge would reach from bank to bank, away from other bridges.
bool GetBridgeWantPutInPos(int32_t buildId, Vector2 world);

/// The open water beside a ferry where its way begins, or none.
std::shared_ptr<GridPoint> BeginCreateWaterway(int32_t buildId, Vector2 world);

/// Whether something of that kind lies there. Bare ground is grass.
bool IsWantTileType(Vector2 world, TileUseState state);
/// What a building wants under it.
TileUseState GetWantPosState(int32_t buildId, TileUseState useState);
} // namespace WaterSide
