/*
 * Keeps the plots and buildings on a union's land and decides who may build where. A union without
 * halls has no land yet, and FarmOf refuses it; UnlockLand adds the halls and their buildings. A
 * building with uid 0 is the union's and stands on common ground, while any other belongs to a
 * member and carries the id of his plot. PutUp and MoveBuilding both go through Locate, which
 * checks the ground and sets these owner fields. What a member leaves behind is removed by
 * ClearOldPlots, at once if he joins another union and otherwise after a delay.
 */
#include "city/farm/UnionLand.h"
#include "config/tables/BuildingTables.h"
#include "protocol/C2F_BuyUnionLand.h"
#include "protocol/C2F_ChangeUnionBuild.h"
#include "protocol/C2F_CreateUnionBuild.h"
#include "protocol/C2F_CreateUnionTerritory.h"
#include "protocol/C2F_DeleteUnionBuildins.h"
#include "protocol/C2F_GetUnionBuildList.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/C2F_MoveUnionBuild.h"
#include "protocol/GridPoints.h"
#include "protocol/LangDatas.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Points.h"
#include "server/rules/unions/Unions.h"

// A union's land, its plots and what stands on them.

namespace Server
{
namespace
{
using Building = ZModel::GridPoints;
using Plot = ZModel::LangDatas;

/// A device gives the ids below this to what it has placed itself, and lower ones to its city's buildings.
constexpr int64_t kFirstDrawnId = 1'000'000'000, kFirstServerId = 2'100'000'000;

Plot* FindPlot(Union& own, Vector2Int at)
{
    // Compares a plot's own coordinates, so a cell must first go through UnionLand::PlotOf.
    const auto found = std::ranges::find(own.plots, at, [](const Plot& plot) { return Vector2Int{plot.x, plot.y}; });
    return found == own.plots.end() ? nullptr : &*found;
}

void Unlock(Player& player, const C2F_CreateUnionTerritory&, F2C_CreateUnionTerritory&)
{
    Union& own = RequireLeader(player);
    // Halls exist only once UnlockLand has run, so an empty map is the sign that the land is still
    // locked.
    Require(own.halls.empty(), "公会领地已经解锁");
    Charge(player, kCoupon, 2000);
    UnlockLand(player.realm, own);
}

// ---- Plots

void BuyPlot(Player& player, const C2F_BuyUnionLand& request, F2C_BuyUnionLand& reply)
{
    constexpr int32_t mostPlots = 10, coinsForFirst = 30'000;
    Union& own = FarmOf(player);
    const Vector2Int at{request.x, request.y};
    // The common plots belong to the union and are not for sale.
    Require(UnionLand::IsPlot(at) && !UnionLand::IsInUnionLang(at));
    Require(!FindPlot(own, at), "这块地皮已经有主人了");
    const auto owned = static_cast<int32_t>(std::ranges::count(own.plots, player.id, &Plot::uid));
    Require(owned < mostPlots, "你当前拥有地皮已达上限");

    // The highest number of plots he has paid for, which stays when he loses them. With 3 paid and
    // 1 owned the next plot is free; with 3 owned the fourth is charged, and 4 is noted as paid.
    int32_t& paid = player.Get<Membership>().plotsPaid;
    if (owned >= paid)
    {
        if (owned == 0)
            ChargeUnion(player, 0, coinsForFirst);
        else
            ChargePointsOrShells(player, owned);
        paid = owned + 1;
    }
    own.plots.push_back(
        {.uid = player.id, .name = player.profile->userName, .x = at.x, .y = at.y, .id = player.realm.NewId()});
    reply = {.lang = own.plots.back(), .unionLangCount = paid};
}

void RenamePlots(Player& player, const Changed<Profile>& change)
{
    // Plots hold a copy of the owner's name, so a new name must be written into them. Other
    // changes of the profile do not matter here.
    if (player.profile->userName == change.before.userName) return;
    if (Union* own = FindUnion(player))
        for (Plot& plot : own->plots)
            if (plot.uid == player.id) plot.name = player.profile->userName;
}

/// None when the tables have lost it since: then it is in nobody's way.
const buildingProperty* FindRow(const Building& building) { return buildingAsset::Instance().Find(building.buidlId); }

// Carries nothing, because ClearOldPlots judges by the memberships at the time when it comes due.
struct PlotsLapse
{
    MEMBERS()
};

void ClearOldPlots(Player& player, const PlotsLapse&)
{
    const auto isHis = [&](const auto& thing) { return thing.uid == player.id; };
    for (auto& [name, other] : player.realm.Get<Unions>().all)
    {
        // The union he belongs to now is passed over, so coming back in time saves his plots
        // there. In all others both his plots and his buildings go.
        if (other.members.contains(player.id)) continue;
        std::erase_if(other.plots, isHis);
        std::erase_if(other.buildings, isHis);
    }
}

// Admit has already entered him as a member when this is raised, so plots in the union he joins
// are kept and only those elsewhere are cleared.
void ClearPlotsNow(Player& player, const JoinedUnion&) { ClearOldPlots(player, {}); }
/// He may come back to them for two days.
void ClearPlotsLater(Player& player, const LeftUnion&) { Schedule(player, Now() + 2 * kDay, PlotsLapse{}); }

// ---- Buildings

std::vector<Vector2Int> CellsOf(const Building& building)
{
    // Needs the building's row, unlike FindRow. RequireRoomFor therefore asks IsSolid first, which
    // is false when the row is gone.
    const buildingProperty& row = RowOf<buildingAsset>(building.buidlId);
    return UnionLand::Footprint({building.x, building.y}, row.size_x, row.size_y);
}

/// Pieces such as roads, water and fields lie in layers of their own, which the device keeps apart.
bool IsSolid(const Building& building)
{
    const buildingProperty* row = FindRow(building);
    return row && !row->is_continuous;
}

void RequireRoomFor(const Union& own, const Building& building)
{
    if (!IsSolid(building)) return;
    const std::vector<Vector2Int> cells = CellsOf(building);
    for (const Building& other : own.buildings)
    {
        // A building that is being moved is still in the list and must not block itself, hence the
        // test by id.
        if (other.id == building.id || !IsSolid(other)) continue;
        const std::vector<Vector2Int> taken = CellsOf(other);
        // One shared cell is enough to refuse; the search gives the end only if the two footprints
        // have none in common.
        Require(std::ranges::find_first_of(cells, taken) == cells.end(), "91");
    }
}

/// Puts it on a cell if the player may build there, and notes its plot and its owner.
void Locate(Player& player, Building& building, Vector2Int cell)
{
    Union& own = FarmOf(player);
    Require(cell.x >= 0 && cell.x <= 2 * UnionLand::rows && cell.y >= 0 && cell.y <= 2 * UnionLand::columns);
    const Vector2Int at = UnionLand::PlotOf(cell);
    const bool isCommon = UnionLand::IsInUnionLang(at);
    // Made anew from id and row, which clears uid and langId. On common ground they stay so and
    // mark the building as the union's; on a plot they are set at the end.
    building = {.id = building.id, .buidlId = building.buidlId, .x = cell.x, .y = cell.y, .langX = at.x, .langY = at.y};

    Require(isCommon || RowOf<buildingAsset>(building.buidlId).item_type != UnionLand::unionItemType,
            "需要建在公会地皮内");
    Require(!isCommon || own.Leader() == player.id, "你不是会长");
    // Its first cell is not enough, since the footprint may reach across the edge of a plot. It
    // may cover several plots if he owns each of them; langX, langY and langId then name the plot
    // of the first cell.
    for (const Vector2Int covered : CellsOf(building))
    {
        const Vector2Int under = UnionLand::PlotOf(covered);
        if (isCommon)
            Require(UnionLand::IsInUnionLang(under), "需要建在公会地皮内");
        else
            Require(Need(FindPlot(own, under), "该地皮还未被购买").uid == player.id, "无法建在其他人的土地上");
    }
    RequireRoomFor(own, building);
    if (isCommon) return;
    building.uid = player.id;
    building.langId = Need(FindPlot(own, at)).id;
}

/// One of his own, or for the leader one of the union's.
Building& HisBuilding(Player& player, int64_t id)
{
    Union& own = FarmOf(player);
    // The reference points into the union's list and does not outlast a building being added or
    // removed there.
    Building& building = Need(FindIn(own.buildings, &Building::id, id));
    // With uid 0 the building is the union's, so the leader counts as its owner.
    Require((building.uid == 0 ? own.Leader() : building.uid) == player.id, "权限不足");
    return building;
}

bool IsOfKind(const Building& building, const buildingProperty& kind)
{
    const buildingProperty* row = FindRow(building);
    // For continuous pieces the type alone decides; others must also share the child_type. A
    // building without a row is of no kind.
    return row && row->type == kind.type && (kind.is_continuous || row->child_type == kind.child_type);
}

/// The union, and each member on his plots, may have so many of a kind.
void RequireFewEnough(const Union& own, const Building& building)
{
    // Call this after Locate, which sets the uid by which the others are counted.
    const buildingProperty& row = RowOf<buildingAsset>(building.buidlId);
    const auto isAlike = [&](const Building& other)
    { return other.id != building.id && other.uid == building.uid && IsOfKind(other, row); };
    // A union_num below 1 sets no limit. The building itself is not counted: with a limit of 3 and
    // 2 others standing, it passes as the third.
    Require(row.union_num < 1 || std::ranges::count_if(own.buildings, isAlike) < row.union_num, "建造数量已达上限");
}

/// The rest of the price his device pays.
void ChargeBuilding(Player& player, const buildingProperty& row)
{
    constexpr int32_t ore = 10047, coin = 10048;
    // Other ids in the price are passed over. Each of these two is charged on its own, ore as the
    // first amount and coins as the second.
    for (const auto [id, num] : row.union_res)
        if (id == ore || id == coin) ChargeUnion(player, id == ore ? num : 0, id == coin ? num : 0);
}

void PutUp(Player& player, const C2F_CreateUnionBuild& request, F2C_CreateUnionBuild& reply)
{
    Union& own = FarmOf(player);
    const buildingProperty& row = RowOf<buildingAsset>(request.buildId);
    Require(row.union_ > 0 || row.uniontype == 1, "无法建在此处");
    // Devices number what they draw at once. Others keep records by the number of any other building, which never
    // comes again.
    Require(request.id == 0 || (row.uniontype == 1 && request.id >= kFirstDrawnId && request.id < kFirstServerId));
    Require(!FindIn(own.buildings, &Building::id, request.id));
    // The server's own numbers start at kFirstServerId, where the range open to devices ends, so
    // the two never meet.
    Building building{.id = request.id != 0 ? request.id : kFirstServerId + player.realm.NewId(),
                      .buidlId = row.ID32()};
    // Comes before the old piece is removed, as it checks the ground and fills in the coordinates
    // by which that piece is found.
    Locate(player, building, {request.x, request.y});

    // A piece takes the place of the one that it was re-tiled from.
    std::erase_if(own.buildings, [&](const Building& old)
                  { return old.x == building.x && old.y == building.y && IsOfKind(old, row); });
    // Counted once the replaced piece is gone, so re-tiling is still possible at the limit.
    RequireFewEnough(own, building);
    ChargeBuilding(player, row);
    reply.point = own.buildings.emplace_back(building);
}

void MoveBuilding(Player& player, const C2F_MoveUnionBuild& request, F2C_MoveUnionBuild& reply)
{
    Building& building = HisBuilding(player, request.id);
    // Locate overwrites the uid, so the former owner is kept for the comparison below.
    const int64_t owner = building.uid;
    Locate(player, building, {request.x, request.y});
    // A move within one owner's land changes no count. It does when the leader takes a building
    // from his own plot to common ground or back, and then the limit of the new owner applies.
    if (building.uid != owner) RequireFewEnough(FarmOf(player), building);
    reply.point = building;
}

/// To another level or tile of the same kind.
void ChangeBuilding(Player& player, const C2F_ChangeUnionBuild& request, F2C_ChangeUnionBuild& reply)
{
    Building& building = HisBuilding(player, request.id);
    Require(IsOfKind(building, RowOf<buildingAsset>(request.buildId)));
    building.buidlId = request.buildId;
    reply.point = building;
}

void TearDown(Player& player, const C2F_DeleteUnionBuildins& request, F2C_DeleteUnionBuildins& reply)
{
    // Not even the leader can tear down a building of unionItemType.
    Require(RowOf<buildingAsset>(HisBuilding(player, request.id).buidlId).item_type != UnionLand::unionItemType);
    std::erase_if(FarmOf(player).buildings, [&](const Building& one) { return one.id == request.id; });
    reply.id = request.id;
}

/// One of the union's own plots stands for all four.
void SurveyPlot(Player& player, const C2F_GetUnionBuildList& request, F2C_GetUnionBuildList& reply)
{
    Union* own = FindUnion(player);
    if (!own) return; // he was expelled while he looked around
    const Vector2Int at{request.x, request.y};
    // On common ground the uid decides, not the plot: the halls from UnlockLand are stored without
    // langX and langY and would not be found by them.
    for (const Building& building : own->buildings)
        if (UnionLand::IsInUnionLang(at) ? building.uid == 0 : Vector2Int{building.langX, building.langY} == at)
            reply.points.push_back(building);
    reply.count = static_cast<int32_t>(reply.points.size());
    // For a plot that nobody has bought the list stays empty.
    if (const Plot* plot = FindPlot(*own, at)) reply.langDataList.push_back(*plot);
}

/// What his device keeps records of: his buildings and the union's. Who has left has them as long as his plots.
std::vector<int64_t> StandingFor(const Player& player)
{
    const Union* own = FindUnion(player);
    std::vector<int64_t> ids;
    // A member gets only his own union, recognised by its address. Someone without a union gets
    // each one in which he still has a plot.
    for (const auto& [name, one] : std::as_const(player.realm).Get<Unions>().all)
        if (own ? own == &one : std::ranges::count(one.plots, player.id, &Plot::uid) > 0)
            for (const Building& building : one.buildings)
                if ((building.uid == player.id || building.uid == 0) && IsSolid(building)) ids.push_back(building.id);
    return ids;
}

void TellLand(Player& player, const C2F_GetUnionTerritoryData&, F2C_GetUnionTerritoryData& reply)
{
    if (FindUnion(player))
        reply = LandFor(player);
    else
        reply.standing = StandingFor(player);
}

const Rules kFarmRules = {Unlock, Lasting(TellLand), BuyPlot,  RenamePlots, ClearOldPlots,   ClearPlotsNow,
                          PutUp,  MoveBuilding,      TearDown, SurveyPlot,  ClearPlotsLater, ChangeBuilding};
} // namespace

Union& FarmOf(Player& player)
{
    Union& own = UnionOf(player);
    Require(!own.halls.empty(), "公会还未解锁公会领地");
    return own;
}

F2C_GetUnionTerritoryData LandFor(Player& member)
{
    const Union& own = UnionOf(member);
    // Must come before the lookups below, since at() throws for a missing hall. UnlockLand creates
    // all the halls together, so one check is enough.
    if (own.halls.empty()) return {};
    F2C_GetUnionTerritoryData land{.dTLv = own.halls.at(UnionHallKind::Council),
                                   .nGLv = own.halls.at(UnionHallKind::Altar),
                                   .cKLv = own.halls.at(UnionHallKind::Store),
                                   .jSLv = own.halls.at(UnionHallKind::Academy),
                                   .sCLv = own.halls.at(UnionHallKind::TrainingGround),
                                   .sDLv = own.halls.at(UnionHallKind::Market),
                                   .isCreate = 1,
                                   .langDatasList = own.plots,
                                   .unionLangCount = member.Get<Membership>().plotsPaid,
                                   .standing = StandingFor(member)};
    // What this member may still give today travels with the Store hall; it is the same figure
    // that DonateTokens replies with.
    land.cKLv->donateNum = Membership::orePerDay - member.Get<Membership>().oreToday;
    return land;
}

void UnlockLand(Realm& realm, Union& of)
{
    constexpr int32_t rowBeforeHalls = 36000;
    constexpr Vector2Int places[] = {{478, 1006}, {468, 1000}, {488, 1000}, {468, 986}, {488, 986}, {478, 980}};
    // The order of the places is the order of the halls. The number goes up before it is used, so
    // the first place gets hall 1 and row 36001, the last hall 6 and row 36006. No uid is set, so
    // these buildings are the union's.
    for (int32_t hall = 0; const Vector2Int cell : places)
    {
        // This would reset a hall that already had a level, so call UnlockLand only for a union
        // without halls.
        of.halls[++hall] = {};
        of.buildings.push_back(
            {.id = kFirstServerId + realm.NewId(), .buidlId = rowBeforeHalls + hall, .x = cell.x, .y = cell.y});
    }
}
} // namespace Server
