#pragma once

#include "city/grid/GridPoint.h"
#include "framework/managers/ZBaseController.h"
#include "protocol/GridPoints.h"

#include <map>
#include <set>

struct F2C_GetUnionTerritoryData;

/// What stands on the union's farm is the server's. This knows where the player may build, asks the server for what he
/// does, and shows what that reports. The grid comes here by itself while the farm is shown.
///
/// A row of building.csv is offered there when it has a `union`, and shows before the answer when it has a `uniontype`.
class UnionBuildings final : public ZBaseController<UnionBuildings>
{
public:
    // ---- His rights; outside the farm he has them all. `isshow`: he is told why not.

    /// To build on a cell.
    static bool IsUnionBuilding(Vector2 world, bool isshow);
    /// To put the whole of such a building there: the reason why not, or none.
    static const char* WhyNotPlace(const buildingProperty& row, Vector2 world);
    /// To move one.
    static bool IsUnionBuilding(const GridPoint& point);
    static bool IsDeleteUnionBuildins(const GridPoint& point);

    // ---- What he does

    /// Gives the record of a piece that shows at once; any other building comes with the answer.
    GridPointPtr CreateUnionBuild(const buildingProperty& row, Vector2 world, Novelty novelty);
    /// One has got another row, by re-tiling or by a rise in level.
    void AddTempUpGrid(int32_t buildId, Vector2 world, int64_t id);
    /// One that he has lifted. It stays so until the answer comes.
    void MoveUnionBuild(const GridPoint& point, Vector2 world);
    /// The caller takes it off the map, unless the line is cut: then it is false.
    bool DeleteUnionBuildins(const GridPoint& point);

    // ---- What the server reports

    /// For the records that there are of the farm. The server answers anew whenever it changes.
    static void AskWhatStands();
    /// A building that is gone loses its record, and those who lived in it. Who has left the union may come back, so he
    /// keeps them for as long as his plots.
    static void DropLost(const F2C_GetUnionTerritoryData& land);
    void CreateBuild(const ZModel::GridPoints& told, Novelty novelty = Novelty::Known);
    /// These are all that stand on a plot: others that were known there have been torn down.
    void DropTornDown(Vector2Int plot, const std::vector<int64_t>& standing);
    void DeleteUnionBuildins(int64_t id);
    /// The request of that number has its answer. What was refused becomes again as the server has it.
    void Settle(int32_t rpcId, bool isRefused);

    const ZModel::GridPoints* GetGridPoints(int64_t id) const;
    /// His own and the union's, of a kind.
    std::vector<ZModel::GridPoints> GetGridPointsList(int32_t type, int32_t childtype) const;

private:
    struct Tempgrid
    {
        int32_t buildid;
        Vector2 world;
    };

    void ChangeUnionBuild(int32_t buidlId, Vector2 world, int64_t oldid);
    static GridPointPtr Place(int64_t id, int32_t buildId, Vector2 world, bool isOwn, Novelty novelty);

    std::map<int64_t, ZModel::GridPoints> UnionBuildinsDict;
    std::map<int64_t, Tempgrid> tempupGridDict; // changes that wait for the end of a placing
    std::set<int64_t> shownAhead;               // placed here, so the map knows more of them than an answer does
    std::map<int32_t, int64_t> asked;           // by request: what he put up or tore down before the answer
    int32_t placings = 0;                       // under way: re-tiling places within a placing
};
