/*
 * Gives public buildings their moving parts and the rules for where some of them may be placed.
 * The models build on one base whose Init sets up the object and follows disasters; derived ones
 * call it first and then show what is their own. The theatre redraws on an event, the bazaar on
 * each update. The tile classes answer whether a spot will do, and the outfits at the end pair
 * models, rules and parts by the building's row.
 */
#include "city/buildings/Environment.h"
#include "city/buildings/Site.h"
#include "city/kinds/Artists.h"
#include "city/models/BuildingModel.h"
#include "city/scene/Models.h"
#include "city/tiling/pieces/GateTile.h"
#include "common/Collections.h"
#include "save/OwnedBuildings.h"

/// Wells, towers, temples, offices: all that happens to them is a disaster.
class ScenePublicBuilding : public BuildingModel
{
public:
    void Init() override
    {
        CityObject::Init();
        FollowDisasters();
    }
};

class SceneFerry final : public ScenePublicBuilding
{
public:
    void Init() override
    {
        ScenePublicBuilding::Init();
        ShowPart("China_StorNDist", true);
    }
};

class SceneStore final : public ScenePublicBuilding
{
public:
    void Init() override
    {
        ScenePublicBuilding::Init();
        ShowPart("SprAmbient_04368", true);
        ShowPart("China_StorNDist_00002", true);
    }
};

class SceneTheaterStage final : public ScenePublicBuilding
{
public:
    void Init() override
    {
        ScenePublicBuilding::Init();
        // Follow also calls at once, so stages and seats are right from the start and not just
        // after the first event.
        Follow("BuildingStatusEvent", [this] { InitObj(); });
    }

private:
    void InitObj()
    {
        const auto stage = Site::RecordOf<Kinds::TheaterStage>(id);
        if (!stage) return;
        ShowPart("China_Industry1", stage->isMusic == 1);
        ShowPart("China_Industry2", stage->isAcrobatics == 1);
        ShowPart("China_Industry3", stage->isOpera == 1);
        // One show of any kind is enough to bring guests.
        PeopleTheatergoing(stage->isMusic == 1 || stage->isAcrobatics == 1 || stage->isOpera == 1);
    }
    void PeopleTheatergoing(bool isPlaying)
    {
        const SceneObject* seats = Object().Find("peoplePos");
        if (!seats) return;
        // While a show is on there is at least one guest: a draw of 2 gives 3. With no show it is
        // 0, which clears the seats.
        int32_t guests = isPlaying ? 1 + Random::Range(0, static_cast<int32_t>(seats->ChildCount())) : 0;
        // Shuffled first, so the guests don't fill the same seats each time. With 3 guests the
        // first three of the shuffled seats are switched on; the count then falls to 0 and below,
        // and the rest go off.
        for (SceneObject* guest : ZCommonFunction::RandomSort(seats->Children())) guest->SetActive(guests-- > 0);
    }
};

class SceneBazaar final : public ScenePublicBuilding
{
public:
    /// Whether a store may stand there: three cells on each side of its road.
    static bool IsStall(const GridPoint& bazaar, Vector2 world)
    {
        // Counted in cells from the bazaar. For a road along j, (1, 0) and (-1, 1) are stalls, (0,
        // 1) is the road itself, and (2, 0) is too far out.
        const Vector2Int offset = MapCommonMethod::WroldToCell(world) - MapCommonMethod::WroldToCell(bazaar.world);
        const bool runsAlongJ = BuildingRow(bazaar)->brothers_type == 1;
        return std::abs(runsAlongJ ? offset.x : offset.y) == 1 && std::abs(runsAlongJ ? offset.y : offset.x) <= 1;
    }

    /// Its artists come and go with their schools, which say nothing to it.
    void OnUpdate() override
    {
        // Looked up anew each time. Without a record, or with recreation off, both parts are
        // hidden.
        const auto bazaar = Site::RecordOf<Kinds::Bazaar>(id);
        const auto plays = [&](Artists::Kind kind)
        { return bazaar && bazaar->recreation == 1 && Artists::Teach(kind, *bazaar); };
        ShowPart("China_Industry", plays(Artists::Kind::Musicians));
        ShowPart("SprAmbientIdle", plays(Artists::Kind::Acrobats));
    }
};

// ---- Where some may stand

/// Across a road.
class BazaarTile final : public PassageRule
{
    bool Test(const buildingProperty& row) override
    {
        // The passage is one cell wide and as long as the building: 1 by size_y when brothers_type
        // is 1, otherwise size_x by 1. SceneBazaar::IsStall reads the same field for the road's
        // direction, so the two must agree.
        return TestPassage(row, row.brothers_type == 1 ? Vector2Int{1, row.size_y} : Vector2Int{row.size_x, 1});
    }
};

/// On a free stall of a bazaar.
class StoreTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        constexpr int32_t bazaarRow = 6021;
        // The bazaar has to be found first, since IsStall reads it. Stores are looked up under a
        // use state of their own, so the bazaar beneath doesn't count as an occupied stall.
        const GridPointPtr bazaar = Cells::Grid().GetUseGridPoint(TileUseState::Build, bazaarRow, world());
        return Show(row, bazaar && SceneBazaar::IsStall(*bazaar, world()) &&
                             !Cells::Grid().GetUseGridPoint(TileUseState::Store, world()));
    }
};

/// With a foot on beautiful ground.
class PalaceTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        // One cell of at least 4 is enough: values 0, 1, 5 pass, while 3, 3, 3 don't. The whole
        // footprint must be free as well.
        const auto isBeautiful = [](Vector2 cell) { return Environment::GetEnvironmentValue(cell) >= 4; };
        return Show(row, std::ranges::any_of(Site::CellsAround(world(), row.size_x, row.size_y), isBeautiful) &&
                             IsFootprintFree(row));
    }
};

const Outfit kPublicOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        using enum BuildingKind::Value;
        // Model and rule go on the same object. A palace gets just its rule in this outfit.
        if (row.type == BuildingType::Store) AddWithParts<SceneStore, StoreTile>(object, "Store");
        if (row.type == BuildingType::Ferry) object.Add<SceneFerry>();
        if (row.Is(Bazaar)) AddWithParts<SceneBazaar, BazaarTile>(object, "Bazaar");
        if (row.Is(Theatre)) AddWithParts<SceneTheaterStage>(object, "Theatre");
        if (row.Is(Palace)) object.Add<PalaceTile>();
    });
const Outfit kPlainBuildingOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        // A row with a yield time is passed over here, as this plain model has no sign for goods
        // to collect.
        if (row.type == BuildingType::Building && row.yield_time == 0) object.Add<ScenePublicBuilding>();
    },
    Outfit::Others);
