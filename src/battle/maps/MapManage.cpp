/*
 * Works out cells, directions and angles on a grid whose y grows southward while the world's y
 * grows northward. Angles become orientations by counting the sector bounds they have passed, and
 * lines and rings of cells are put together from the steps in allDirections. Only
 * GetObsOrientationCells asks the Pathfinder what is there; the other cell lists may reach outside
 * the map.
 */
#include "battle/maps/MapManage.h"

#include "battle/maps/Pathfinder.h"
#include "engine/input/Input.h"
#include "engine/Platform.h"

#include <span>

namespace MapManage
{
int32_t globalOrientation = 0;
bool isMove = false;
bool isHandMove = false;

namespace
{
constexpr float degreesPerRadian = 57.295776f;

/// The sectors lie against the clock, each up to its bound; they are counted with the clock.
int32_t SectorOf(float angle, std::span<const float> bounds)
{
    const auto passed = std::ranges::count_if(bounds, [angle](float bound) { return angle > bound; });
    // 90 degrees, which is west, has passed two of eight bounds: (8 - 2) % 8 = 6. The remainder
    // makes north 0 on both sides of the turn, for 10 degrees as for 350.
    return static_cast<int32_t>((std::ssize(bounds) - passed) % std::ssize(bounds));
}

/// Appends the `count` cells that follow `from` in an orientation.
void AddLine(std::vector<Vector2>& cells, Vector2 from, int32_t orien, int32_t count)
{
    for (int32_t i = 1; i <= count; ++i) cells.push_back(GetGridDirDictCell(from, orien, i));
}
} // namespace

Vector2 GetSpritePosition(float x, float y, float w, float h)
{
    // The picture's lower left corner sits on that of the cell: 60 by 120 pixels on cell (2, 3)
    // have their middle at (1.5, -1.2).
    return {w * 0.5f * 0.01f + sizex * x, h * 0.5f * 0.01f - sizey * y};
}

float GetOrientationDistance(int32_t orien)
{
    if (orien == 0 || orien == 4) return sizey;
    return orien == 2 || orien == 6 ? sizex : GetDiagonalLength(sizex, sizey);
}

int32_t GetOrientation(int32_t x, int32_t y)
{
    // The table's y grows to the south, so (1, 1) is looked up as (1, -1) and gives 1, north-east.
    const auto found = std::ranges::find(allDirections, Vector2{static_cast<float>(x), -static_cast<float>(y)});
    return found == allDirections.end() ? 0 : static_cast<int32_t>(found - allDirections.begin());
}

int32_t GetOrientation(float angle)
{
    static constexpr float bounds[] = {22.5f, 67.5f, 112.5f, 157.5f, 202.5f, 247.5f, 292.5f, 337.5f};
    return SectorOf(angle, bounds);
}

int32_t Get16Orientation(float angle)
{
    // The sectors are uneven; the four straight directions take 20 degrees each. 90 degrees has
    // passed four bounds: 16 - 4 = 12, west.
    static constexpr float bounds[] = {10,  46.31058f, 66.31058f, 80,  100, 113.6894f, 133.68939f, 170,
                                       190, 226.3097f, 246.3097f, 260, 280, 293.6903f, 313.6903f,  350};
    return SectorOf(angle, bounds);
}

float GetTwoPointAngle(Vector2 endPos, Vector2 startPos)
{
    const Vector2 back = startPos - endPos;
    // An end due west of the start gives back = (1, 0), then -90 - 180 = -270, and the full turn
    // added below makes it 90. Two equal points give 180.
    float angle = std::atan2(back.x, back.y) * -degreesPerRadian - 180;
    if (angle < 0) angle += 360;
    return angle;
}

bool IsTwoPointLineDir(Vector2 own, Vector2 target)
{
    static constexpr float lines[] = {0, 303.6903f, 270, 236.3097f, 180, 123.6899f, 90, 56.31015f};
    const float angle = GetTwoPointAngle(target, own);
    return std::ranges::any_of(lines, [angle](float line) { return std::abs(angle - line) < 2; });
}

bool IsOnCellLine(Vector2 own, Vector2 target)
{
    const Vector2 way = ToTilePosition(target) - ToTilePosition(own);
    return way.x == 0 || way.y == 0 || std::abs(way.x) == std::abs(way.y);
}

float GetDeltaPointAngle(Vector2 movingDirection)
{
    const float angle = std::atan2(movingDirection.x, movingDirection.y) * -degreesPerRadian + 90;
    return angle < 0 ? angle + 360 : angle;
}

int32_t GetCurMouseOrientation()
{
    const Vector2Int screen = Platform::Get().screen;
    const Vector2Int middle{screen.x / 2, screen.y / 2};
    return GetUnitPointOri({static_cast<float>(middle.x), static_cast<float>(middle.y)}, Input::PointerPosition());
}

Vector2 GetGridDirDictCell(Vector2 cell, int32_t orien, int32_t count)
{
    // A negative count stays on the cell itself. An orientation outside 0 to 7 makes at() throw.
    return cell + allDirections.at(static_cast<size_t>(orien)) * static_cast<float>(std::max(count, 0));
}

std::vector<Vector2> GetOrientationCells(Vector2 world, int32_t orien, int32_t count)
{
    std::vector<Vector2> cells;
    AddLine(cells, ToTilePosition(world), orien, count);
    return cells;
}

std::vector<Vector2> GetObsOrientationCells(Vector2 world, int32_t orien, int32_t count)
{
    std::vector<Vector2> cells = GetOrientationCells(world, orien, count);
    const auto isObstacle = [](Vector2 cell) { return Pathfinder::Instance().IsObstacle(cell); };
    // Cells behind the first obstacle go as well, even open ones. What lies outside the grid
    // counts as an obstacle, so the line also ends at the edge.
    cells.erase(std::ranges::find_if(cells, isObstacle), cells.end());
    return cells;
}

void LineDirPointList(Vector2 target, int32_t dis, std::vector<Vector2>& linePionts)
{
    for (int32_t orien = 0; orien < 8; ++orien) linePionts.push_back(GetGridDirDictPosition(target, orien, dis));
}

std::vector<Vector2> GetWorldToBorderCellPoints(Vector2 cell, int32_t d)
{
    std::vector<Vector2> ring;
    // Each side leaves out the corner it starts from and ends on the next one, so no cell comes
    // twice and the ring has 8 * d cells. For d = 1 the first is the northern neighbor.
    for (const int32_t along : {2, 4, 6, 0})
        AddLine(ring, GetGridDirDictCell(cell, (along + 5) % 8, d), along, 2 * d); // from the corner behind
    return ring;
}

std::vector<Vector2> GetWorldToBorderCellPoints(Vector2 cell, int32_t d, int32_t index)
{
    if (d <= 0 || index < 0 || index > 3) return {};
    // The ring's sides are north, east, south, west. Those that run up and down are given backwards.
    const std::vector<Vector2> ring = GetWorldToBorderCellPoints(cell, d);
    // Each side has 2 * d cells. For the east, index 2, and d = 2 it starts at 4 * (3 - 2) = 4.
    const auto first = ring.begin() + std::ptrdiff_t{2} * d * (3 - index);
    std::vector<Vector2> side(first, first + std::ptrdiff_t{2} * d);
    if (index % 2 == 0) std::ranges::reverse(side);
    return side;
}

std::vector<Vector2> GetAllCellPoints(Vector2 target, float d)
{
    std::vector<Vector2> cells;
    const Vector2 corner = ToTilePosition(target) - Vector2{d, d};
    // A distance of 1 gives nine cells, the point's own included.
    for (float i = 0; d > 0 && i <= 2 * d; ++i)
        for (float j = 0; j <= 2 * d; ++j) cells.push_back(corner + Vector2{i, j});
    return cells;
}
} // namespace MapManage
