/*
 * Reads the world's land from its file and does the geometry of its diamond cells. Blocks,
 * outlines and walks are all built from the neighbour steps of Get8Cells, which depend on whether
 * a row is odd, so they are looked up again after every step.
 */
#include "world/grid/WorldGrid.h"

#include <bit>
#include <fstream>
#include <optional>

// The file's bytes are copied straight into the cells, so the layout must be 1 + 1 + 2 + 1 bytes
// with the low byte of objectIcon first.
static_assert(sizeof(WorldLand) == 5 && std::endian::native == std::endian::little);

namespace
{
constexpr size_t downRight = 4, downLeft = 6;

std::vector<Vector2Int> CellsInLine(Vector2Int cell, size_t direction, int32_t count)
{
    std::vector<Vector2Int> line;
    // Down-right from (5, 2) leads to (5, 3), then from that odd row to (6, 4). A count of 0 or
    // less gives no cells.
    for (; count > 0; --count, cell = cell + WorldCells::Get8Cells(cell.y)[direction]) line.push_back(cell);
    return line;
}

/// How far `pos` lies from the line through the other two.
float CalculateLineEquation(Vector2 start, Vector2 end, Vector2 pos)
{
    // Twice the area of the triangle, divided by its base; start and end must differ.
    return std::abs((start.x - end.x) * (end.y - pos.y) - (start.y - end.y) * (end.x - pos.x)) / (start - end).Length();
}
} // namespace

WorldGrid WorldGrid::Read(const std::filesystem::path& file, int32_t columns, int32_t rows)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error("the world map is missing: " + file.string());
    WorldGrid grid(columns, rows);
    // Exactly as many bytes as the grid holds; anything after them in the file is ignored.
    if (!stream.read(reinterpret_cast<char*>(grid.cells.data()), std::ssize(grid.Bytes())))
        throw std::runtime_error("the world map is too short: " + file.string());
    return grid;
}

std::string_view WorldGrid::Bytes() const
{
    return {reinterpret_cast<const char*>(cells.data()), cells.size() * sizeof(WorldLand)};
}

std::vector<Vector2Int> WorldCells::Get8NeighborPoint(Vector2Int cell)
{
    std::vector<Vector2Int> found;
    for (const Vector2Int step : Get8Cells(cell.y))
        if (const Vector2Int next = cell + step; next.x >= 0 && next.x < columns && next.y >= 0 && next.y < rows)
            found.push_back(next);
    return found;
}

std::vector<Vector2Int> WorldCells::GetAreaList(Vector2Int top, int32_t size_x, int32_t size_y)
{
    std::vector<Vector2Int> block;
    for (const Vector2Int start : CellsInLine(top, downLeft, size_x))
        for (const Vector2Int cell : CellsInLine(start, downRight, size_y)) block.push_back(cell);
    return block;
}

std::vector<Vector2Int> WorldCells::GetAraeRangeGrids(Vector2Int top, int32_t size_x, int32_t size_y)
{
    std::vector<Vector2Int> outline = CellsInLine(top, downLeft, size_x);
    if (outline.empty()) return outline;
    const auto goOn = [&](Vector2Int from, size_t direction, int32_t count)
    {
        for (; count > 0; --count) outline.push_back(from = from + Get8Cells(from.y)[direction]);
        return from;
    };
    // The left corner is copied before the next walk appends to outline, which would change what
    // back() gives.
    const Vector2Int left = outline.back(), right = goOn(top, downRight, size_y - 1);
    goOn(left, downRight, size_y - 1);
    // Both ends of this last edge are already in, hence minus 2. A block of 3 by 3 gives 3 + 2 + 2
    // + 1 = 8 cells.
    goOn(right, downLeft, size_x - 2);
    return outline;
}

std::vector<Vector2Int> WorldCells::GetAllAraeRangeGrids(Vector2Int centre, int32_t layer)
{
    // Each diagonal step goes down one row, so the top lies 2 * layer rows above the centre. For
    // (5, 4) and layer 1 it is (5, 2).
    return GetAreaList({centre.x, centre.y - 2 * layer}, 2 * layer + 1, 2 * layer + 1);
}

std::vector<Vector2Int> WorldCells::GetAraeRangeGrids(Vector2Int centre, int32_t layer)
{
    return GetAraeRangeGrids({centre.x, centre.y - 2 * layer}, 2 * layer + 1, 2 * layer + 1);
}

float WorldCells::GetOrientationDistance(int32_t orien)
{
    return orien == 0 || orien == 4 ? 0.8100001f : orien == 2 || orien == 6 ? 1.48f : 0.8435787f;
}

Vector2 WorldCells::GetLinePos(Vector2 a, Vector2 b, Vector2 point)
{
    const Vector2 along = (b - a).Normalized(), aside = point - a;
    return a + along * (aside.x * along.x + aside.y * along.y);
}

std::vector<Vector2> WorldCells::FindPathPoints(Vector2Int from, Vector2 target, int32_t count)
{
    const Vector2 start = CentreOf(from);
    std::vector<Vector2> path;
    while (std::ssize(path) < (count > 0 ? count : 10'001))
    {
        const float left = (CentreOf(from) - target).Length();
        float leastAside = 10'000, leastLeft = 10'000;
        std::optional<Vector2Int> best;
        for (const Vector2Int next : Get8NeighborPoint(from))
        {
            const float distance = (CentreOf(next) - target).Length();
            // Steps that lead away are skipped, but an equal distance passes, so the cap above
            // also ends a walk that gets no nearer.
            if (distance > left) continue;
            if (distance < 0.05f)
            {
                path.push_back(target);
                return path;
            }
            const float aside = CalculateLineEquation(start, target, CentreOf(next));
            if (aside >= leastAside) continue;
            leastAside = aside;
            // A neighbour becomes best only if it is closer to the line than those before it and
            // also nearer to the target than the best so far.
            if (distance < leastLeft)
            {
                best = next;
                leastLeft = distance;
            }
        }
        // With no step left the walk ends where it is, without the target.
        if (!best) break;
        path.push_back(CentreOf(from = *best));
    }
    return path;
}
