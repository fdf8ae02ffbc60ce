#pragma once

#include "records/saves/Map.h"

#include <optional>
#include <string>

struct buildingProperty;

/// The player builds: he moves a ghost over the map, and where he confirms it the thing is placed and paid. What is
/// refused, he is told. Places are in the world.
namespace Construction
{
/// Shows the ghost of a row, in the place of any other: there, or if it may not stand there, at the nearest place where
/// it may. Without a place, near the middle of the view.
void Begin(const buildingProperty& row, std::optional<Vector2> world = {});
/// Takes ghost and guide lines away.
void End();
void MoveGhost(Vector2 world);
/// On the union's farm the server builds: once it has, the ghost goes on to the next free place.
void LeavePlace();
/// None without a ghost.
std::optional<Vector2> GhostPlace();
/// Whether what the ghost shows could stand there.
bool IsAllowed();
/// Why it can't be built there: also for what would be of no use, or on another's land. Empty if it can.
std::string Refusal(const buildingProperty& row);

/// Each builds at the ghost and pays. The first says whether it did; a trading post is for that neighbour.
bool CreateBuild(const buildingProperty& row, int32_t neighbour = 0);
void LayRoad(const buildingProperty& row);
/// Whether a piece of road, wall or channel lies at the ghost already: taps lay them too.
bool IsRunLaid(const buildingProperty& row);
void DigRiver(const buildingProperty& row);

/// What it is for.
std::string AboutOf(const buildingProperty& row);
/// Where such a thing may stand.
std::string HelpOf(const buildingProperty& row);
/// For the bar while he chooses a place: `help`, or what is wrong with it, which he'd else learn after paying.
std::string Advice(const buildingProperty& row, const std::string& help);
/// Whether that neighbour has a way to such a trading post.
bool CanTradeWith(const buildingProperty& row, int32_t neighbour);

/// A lifted object goes to the ghost, if it fits there, and waits for PutDown. On the union's farm the server is
/// asked instead.
bool ConfirmMove(GridPoint& point);
/// Puts it back on the map, where it was lifted unless it `hasMoved`.
void PutDown(const std::shared_ptr<GridPoint>& point, bool hasMoved);

/// The lines between the cells, and the signs over the buildings, which are in the way meanwhile.
void ShowGridLines(bool isShown);
void ShowHarvestIcons(bool isShown);
/// Whether a drag draws instead of moving the camera.
void HoldCamera(bool isHeld);
} // namespace Construction
