// Lays out the land that a new player finds, and the cities of lords there: survey DESCRIPTION FOLDER VISITED CITIES
// or a landscape alone, such as the field of sieges: survey DESCRIPTION FILE
//
// Woods, hills and ores are landscape. Rivers count as built, so that what the player digs joins them.

#include "city/grid/MapFiles.h"
#include "common/map/MapCommonMethod.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Random.h"
#include "records/saves/Roads.h"

#include <algorithm>
#include <cstdio>
#include <set>
#include <sstream>

namespace
{
using Map = MapCommonMethod;
using Cell = std::pair<int, int>;

// Reads a cell such as "12,-3". A missing cell makes the stream fail, which is how the loops over
// lists of cells end.
std::istream& operator>>(std::istream& words, Vector2Int& cell)
{
    char comma = 0;
    return words >> cell.x >> comma >> cell.y;
}

// Each line of a description adds to the records and sets below, and Write turns them into files.
// The order of lines matters: a road sees the rivers named before it, a patch keeps off the cells
// taken before it, and a known id must still be free. Landscape gives way to rivers, roads and
// cleared cells in any order, as that happens when it is written.
class Survey
{
public:
    void Do(const std::string& line)
    {
        std::istringstream words(line);
        std::string what;
        // Blank lines and lines whose first word begins with # are passed over.
        if (!(words >> what) || what.starts_with('#')) return;
        if (what == "map")
        {
            int rows = 0, columns = 0;
            words >> rows >> columns;
            Map::InitMapBound(rows, columns);
        }
        else if (what == "river")
            River(words);
        else if (what == "road")
            Road(words);
        else if (what == "bridge")
            Bridge(words);
        else if (what == "patch" || what == "wild" || what == "stock")
            Patches(words, what == "wild", what == "stock");
        else if (what == "shoal" || what == "build")
            Buildings(words);
        else if (what == "line")
            LandscapeLine(words);
        else if (what == "known")
            Known(words);
        else if (what == "clear")
            Clear(words);
        else if (what == "better")
            Better(words);
        else if (what == "lord")
            WriteCity(words);
        else
            throw std::runtime_error("what is this: " + line);
    }

    // Rivers become buildings here and not in River, because the piece for a cell depends on its
    // neighbours, so the water must be complete. A river line that is read after this still adds
    // water but no buildings.
    void Write(const std::filesystem::path& folder)
    {
        EnvironmentalData environment; // a river waters its cells, as it does when the player digs it
        for (const auto& [i, j] : water)
        {
            Build(RiverRow(i, j), {i, j});
            // Build drops cells off the map by itself; the watering needs its own check.
            if (Map::IsInMap(Map::CellToWrold({i, j}))) environment.Add(GameOf({i, j}), 1, true);
        }
        // The saved counter must not be below an id in use. With 120 ids given out and a known id
        // of 500, it becomes 500.
        if (!known.empty()) counter.id = std::max(counter.id, *known.rbegin());
        Files::Write(folder / "City/BuildsFile.map", MapFiles::Write(builds));
        Files::Write(folder / "City/WayFile.map", MapFiles::Write(ways));
        Files::Write(folder / "City/EnvironmentalFile.map", MapFiles::Write(environment));
        WriteLandscape(folder / "City/0-0");
        WriteRecord(folder / "DataBuildId", counter);
        WriteRecord(folder / "DataBridge", bridges);
        WriteRecord(folder / "DataBridgeWay", bridgeWays);
        WriteRecord(folder / "DataHillWall", DataHillWall());
    }

    // Removes the points that stand on water or cleared cells from `landscape` itself, then saves
    // it. Squares that lose all their points stay as empty lists.
    void WriteLandscape(const std::filesystem::path& file)
    {
        const auto givesWay = [&](const std::shared_ptr<GridPoint>& point)
        {
            const Vector2Int cell = Map::WroldToCell(point->world);
            return water.contains({cell.x, cell.y}) || cleared.contains({cell.x, cell.y});
        };
        for (auto& [square, points] : landscape.mTreeDict) std::erase_if(points, givesWay);
        WriteRecord(file, landscape);
    }

    void DoAll(const std::filesystem::path& description)
    {
        // A description that can't be read throws here, through value(), and main prints the
        // error.
        std::istringstream lines(Files::Read(description).value());
        for (std::string line; std::getline(lines, line);) Do(line);
    }

    // Read by WriteCity, so it must be set before a description with `lord` lines is done.
    std::filesystem::path cities; // a folder for each lord's

private:
    template <class T>
    static void WriteRecord(const std::filesystem::path& file, const T& record)
    {
        ZSaveHandle handle;
        handle.PushObject(record);
        Files::Write(file, handle.Bytes());
    }

    // The cells from one end to the other, both included; equal ends give one cell.
    static std::vector<Vector2Int> Line(Vector2Int from, Vector2Int to)
    {
        // A slanting stretch would step along both axes at once and could miss its end: from 0,0
        // to 3,1 the steps pass 1,1 and 2,2 and never meet it.
        if (from.x != to.x && from.y != to.y) throw std::runtime_error("a stretch must run along I or J");
        // The sign of each difference: from x 5 to x 2 it is 0 - 1 = -1, and 0 along the axis that
        // doesn't change.
        const Vector2Int step{(to.x > from.x) - (to.x < from.x), (to.y > from.y) - (to.y < from.y)};
        std::vector<Vector2Int> cells{from};
        while (cells.back() != to) cells.push_back(cells.back() + step);
        return cells;
    }

    // Gives the building the next free id. A cell off the map is dropped and uses up no id.
    void Build(int32_t row, Vector2Int cell)
    {
        const Vector2 world = Map::CellToWrold(cell);
        if (!Map::IsInMap(world)) return;
        while (known.contains(counter.id + 1)) ++counter.id;
        // Ids that `known` has reserved are skipped: with the counter at 6 and 7 and 8 known, the
        // building gets 9.
        Build(++counter.id, row, world);
    }

    // Replaces whatever has this id already, so callers must bring a free one.
    void Build(int64_t id, int32_t row, Vector2 world)
    {
        builds.mBuildDatas[id] = std::make_shared<GridPoint>(GridPoint{id, row, world, 0, {}});
    }

    /// With `rotate` 0 a row of the landscape lies across the sizes that its table gives.
    void Lay(int32_t row, Vector2 world, int32_t rotate = 0)
    {
        // Points are grouped under the centre of their square. Landscape has the id 0, as it takes
        // none from the counter.
        landscape.mTreeDict[GridDataHandler::MinSquareGridCentrePoint(world)].push_back(
            std::make_shared<GridPoint>(GridPoint{0, row, world, rotate, {}}));
    }

    // Lays one row at regular distances: from 0,0 to 0,7 with a spacing of 3, the cells 0,0 and
    // 0,3 and 0,6 get it. The spacing must be at least 1 for the loop to advance.
    void LandscapeLine(std::istream& words)
    {
        int32_t row = 0;
        size_t spacing = 1;
        Vector2Int from, to;
        words >> row >> spacing >> from >> to;
        const std::vector<Vector2Int> cells = Line(from, to);
        for (size_t i = 0; i < cells.size(); i += spacing) Lay(row, Map::CellToWrold(cells[i]), 1);
    }

    // A building whose id is fixed by the description, for others to refer to.
    void Known(std::istream& words)
    {
        int64_t id = 0;
        int32_t row = 0;
        Vector2Int cell;
        words >> id >> row >> cell;
        // Ids up to the counter have been given out or passed by, and a second use of a known id
        // fails to insert. After ten ordinary buildings 10 is refused, while 25 is accepted and
        // skipped later.
        if (id <= counter.id || !known.insert(id).second) throw std::runtime_error("that id is taken");
        Build(id, row, Map::CellToWrold(cell));
    }

    // Keeps landscape off a rectangle, even what later lines lay there. Buildings on it stay,
    // those of `stock` patches too.
    void Clear(std::istream& words)
    {
        Vector2Int size, middle;
        words >> size >> middle;
        for (const Vector2Int cell : Map::NeedCells(size.x, size.y, middle)) cleared.emplace(cell.x, cell.y);
    }

    // Changes the buildings of one row that stand so far into another row. They keep their ids and
    // places.
    void Better(std::istream& words)
    {
        int32_t row = 0, better = 0;
        words >> row >> better;
        for (const auto& [id, point] : builds.mBuildDatas)
            if (point->buidlId == row) point->buidlId = better;
    }

    // Saves what is built at this point of the description. Lines add up, so a lord's city also
    // has what was built or bettered for the lords before him.
    void WriteCity(std::istream& words) const
    {
        std::string lord;
        words >> lord;
        Files::Write(cities / lord / "BuildsFile.map", MapFiles::Write(builds));
    }

    // A width, then a chain of cells: "3 0,0 0,9 5,9" makes two stretches that meet at 0,9. Each
    // cell on the way is widened to a square, and the sets absorb the overlap. A single cell makes
    // no stretch and so no water.
    void River(std::istream& words)
    {
        int width = 0;
        Vector2Int from, to;
        for (words >> width >> from; words >> to; from = to)
            for (const Vector2Int middle : Line(from, to))
                for (const Vector2Int cell : Map::NeedCells(width, width, middle))
                {
                    // `water` shapes the banks and stops roads and landscape; `taken` keeps later
                    // patches away. Cells beyond the map are kept too, so a river can leave it
                    // without a bank at the edge.
                    water.emplace(cell.x, cell.y);
                    taken.emplace(cell.x, cell.y);
                }
    }

    static Vector2 GameOf(Vector2Int cell) { return Map::WroldToGameVector(Map::CellToWrold(cell)); }

    void Road(std::istream& words)
    {
        int32_t row = 0;
        Vector2Int from, to;
        words >> row >> from >> to;
        for (const Vector2Int cell : Line(from, to))
        {
            // The road breaks off at water and goes on behind it; a bridge closes the gap.
            if (water.contains({cell.x, cell.y}) || !Map::IsInMap(Map::CellToWrold(cell))) continue;
            Build(row, cell);
            cleared.emplace(cell.x, cell.y);
            // The cell was found to be on the map, so Build has just raised the counter to this
            // road's id.
            ways.WayDict[GameOf(cell)] = {.game = GameOf(cell), .id = counter.id, .buildId = row};
        }
    }

    void Bridge(std::istream& words)
    {
        int32_t row = 0;
        Vector2Int size, middle;
        words >> row >> size >> middle;
        // For a middle on the map, the counter afterwards holds the bridge's own id, which the
        // next line records.
        Build(row, middle);
        bridges.mBridges.push_back({.id = counter.id, .buildId = row});
        for (const Vector2Int cell : Map::NeedCells(size.x, size.y, middle))
            bridgeWays.BridgeWayDict[GameOf(cell)] = row;
        // One cell more on each side than the bridge itself: a size of 3 by 5 is entered here as 5
        // by 7.
        for (const Vector2Int cell : Map::NeedCells(size.x + 2, size.y + 2, middle))
            bridgeWays.BridgeWays[GameOf(cell)] = row;
    }

    /// The piece that has its banks where the land is.
    int32_t RiverRow(int i, int j) const
    {
        struct Piece
        {
            int32_t row;
            std::vector<Cell> dry;
        };
        constexpr Cell upperLeft{0, 1}, upperRight{1, 0}, lowerLeft{-1, 0}, lowerRight{0, -1};
        // The first piece whose dry cells are all dry wins, so corners with two dry sides stand
        // before single sides. The diagonals come last and count only where all four sides are
        // wet.
        static const Piece pieces[] = {{9008, {upperLeft, upperRight}},
                                       {9010, {lowerLeft, lowerRight}},
                                       {9007, {upperLeft, lowerLeft}},
                                       {9009, {upperRight, lowerRight}},
                                       {9004, {upperLeft}},
                                       {9005, {upperRight}},
                                       {9003, {lowerLeft}},
                                       {9006, {lowerRight}},
                                       {9012, {{1, 1}}},
                                       {9014, {{-1, -1}}},
                                       {9011, {{-1, 1}}},
                                       {9013, {{1, -1}}}};
        const auto isDry = [&](Cell side) { return !water.contains({i + side.first, j + side.second}); };
        for (const Piece& piece : pieces)
            if (std::ranges::all_of(piece.dry, isDry)) return piece.row;
        // Water all round: one of the open pieces, by chance.
        return Random::Range(9045, 9048);
    }

    void Buildings(std::istream& words)
    {
        int32_t row = 0;
        words >> row;
        for (Vector2Int cell; words >> cell;) Build(row, cell);
    }

    // Fills round patches with rows from `first` to `last`. Wild ones have a count and get their
    // middles by chance; the others list their middles.
    void Patches(std::istream& words, bool isWild, bool isBuilt)
    {
        constexpr float home = 24; // world units around the middle
        int first = 0, last = 0, radius = 0, count = 0;
        float percent = 0;
        words >> first >> last >> percent >> radius;
        std::vector<Vector2Int> middles;
        for (Vector2Int middle; !isWild && words >> middle;) middles.push_back(middle);
        // After a list of middles the stream has failed, so `count` stays 0 and nothing is drawn.
        // For wild patches, a place too near the middle of the map is drawn again: 20,10 is about
        // 22 away and refused, 20,15 is 25 away and kept.
        for (words >> count; std::ssize(middles) < count;)
            if (const Vector2 at{Random::Range(Map::minX / 2, Map::maxX), Random::Range(Map::minY, Map::maxY)};
                at.Length() > home)
                middles.push_back(Map::WroldToCell(at));

        for (const Vector2Int middle : middles)
            for (const Vector2Int cell : Map::NeedCells(2 * radius + 1, 2 * radius + 1, middle))
            {
                // 0 in the middle, 1 at the radius, more in the corners of the square. With 80
                // percent and radius 4, the chance is 80 in the middle, 60 two cells away, and
                // none from the radius on.
                const auto far = static_cast<float>(std::hypot(cell.x - middle.x, cell.y - middle.y) / radius);
                const Vector2 world = Map::CellToWrold(cell);
                if (Random::Value() * 100 >= percent * (1 - far * far) || !Map::IsInMap(world)) continue;
                // Checks and claims the cell in one step. Cells that failed by chance above remain
                // free for later patches.
                if (!taken.emplace(cell.x, cell.y).second) continue;
                const int32_t row = Random::Range(first, last + 1);
                if (isBuilt)
                    Build(row, cell);
                else
                    Lay(row, world);
            }
    }

    // Filled by rivers and patches; by rivers; by roads and `clear`.
    std::set<Cell> taken, water, cleared;
    std::set<int64_t> known;
    QuadTreeData landscape;
    BuildDataFile builds;
    WayData ways;
    DataBridge bridges;
    DataBridgeWay bridgeWays;
    // The last id given out or passed by.
    DataBuildId counter;
};
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3 && count != 5) throw std::runtime_error("survey DESCRIPTION (FILE | FOLDER VISITED CITIES)");
    // A fixed seed, so that the same descriptions give the same land again.
    Random::Seed(1);
    Survey land;
    land.DoAll(arguments[1]);
    if (count == 3)
    {
        land.WriteLandscape(arguments[2]);
        return 0;
    }
    land.Write(arguments[2]);
    // The land is saved by now, so the lines for the visited cities change only what goes into the
    // lords' folders.
    land.cities = arguments[4];
    land.DoAll(arguments[3]);
    return 0;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
