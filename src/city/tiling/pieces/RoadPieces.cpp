/*
 * Shows and lays roads and covered ways. WayTile places a provisional road and has the network
 * retiled; a road that then hears "SceneWayEvent" with its own id reads its row from the grid
 * again and changes name and picture. Covered ways go another way: SceneRunPiece handles the tap
 * and calls Lay for each cell of the run.
 */
#include "city/scene/Models.h"
#include "city/scene/WayLines.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/pieces/ScenePiece.h"
#include "city/tiling/TileFamily.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"
#include "records/online/CityManage.h"

#include <fmt/format.h>

/// A road. It stays the same object when the network gives it another row.
class SceneWay : public ScenePiece
{
public:
    void Init() override
    {
        ScenePiece::Init();
        OnOwnEvent("SceneWayEvent", [this] { InitData(); });
    }
    void BeginEnter(Vector2 at) override { UpdateTilePos(at); }
    void UpdateTilePos(Vector2 at) override { WayLines::Instance().UpdateWayTileLine(at); }

private:
    void InitData()
    {
        const GridPointPtr point = Cells::PointOf(id);
        // `buildId` takes the grid's value first, so that the row found is the new one, not the
        // one the object was made with.
        const buildingProperty* row = point ? Cells::RowOf(buildId = point->buidlId) : nullptr;
        if (!row) return;
        // Must come before PictureOf, because SceneGravelRoad uses this name as the path of its
        // picture.
        Object().SetName(fmt::format("UI2/Scene/{}/{}", row->type, row->model));
        SwitchSprite(PictureOf(*row));
    }
    virtual std::string PictureOf(const buildingProperty& row) const
    {
        // Both the row and the global switch must agree. The new path ends in the model, the old
        // one in the icon: type 3 with model 12 gives "ChagenTexture/3_12".
        const bool isNew = row.is_newimg == 1 && CityManage::isusenewtile;
        return isNew ? fmt::format("ChagenTexture/{}_{}", row.type, row.model)
                     : fmt::format("UI2/Scene/Atlas1/{}_{}", row.type, row.ico);
    }
};

/// One of the better roads.
class SceneGravelRoad final : public SceneWay
{
    std::string PictureOf(const buildingProperty&) const override { return Object().Name(); }
};

/// A covered way, laid in runs.
class SceneCorridor final : public SceneRunPiece
{
public:
    std::vector<int32_t> buildlist; // rows, one of which each cell takes by chance; empty: the selected one

    MEMBERS(buildlist)

private:
    // Replaces the base version entirely, so no neighbours are retiled. ClickUp has already
    // charged for the selected row, whichever row is drawn here.
    void Lay(const buildingProperty& row, Vector2 at) override
    {
        const auto count = static_cast<int32_t>(buildlist.size());
        Cells::Grid().CreateBuild(count > 0 ? buildlist[Random::Range(0, count)] : row.ID32(), at);
    }
};

class WayTile final : public PlacingRule
{
public:
    std::vector<int32_t> Numble1{1}; // what a new road is, until the network has looked at it

    MEMBERS(Numble1)

private:
    bool Test(const buildingProperty& row) override
    {
        // Road on the cell itself is refused, as are the types that the row can't be put on.
        return Show(row, !IsAlike(row, TileNeighbour::Centre) && !IsBlocked(row, world()));
    }
    void Place(const buildingProperty& row) override
    {
        PlaceAny(row.type, Numble1, world());
        // Only after the road is in the grid, as the retiling has to count it among the
        // neighbours.
        AutoTiler::RetileAround(TileUseState::Way, world(), {});
    }
};

const Outfit kRoadOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type == BuildingType::Corridor) object.Add<SceneCorridor>();
        if (row.type != BuildingType::Road) return;
        TileFamily::Of(row) ? object.Add<SceneGravelRoad>() : object.Add<SceneWay>();
        object.Add<WayTile>();
    });
