/*
 * Keeps the records of cities, temples, unions and walkers in step with what the server says lies
 * around the camera. SendInformWorldItems turns the camera's position into a cell and sends it;
 * Replace takes the answer, clears the old records and marks, and fills them anew. Records live in
 * CityManage and UnitManage, while the marks on cells live in WorldManage, so adding or removing a
 * city or temple has to touch both. The scene side is told last, by ids and keys that it can look
 * up in those records.
 */
#include "world/WorldObjects.h"

#include "common/Collections.h"
#include "common/Requests.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "records/online/CityManage.h"
#include "world/roles/UnitManage.h"
#include "world/roles/ZRInput.h"
#include "world/scene/WorldSites.h"
#include "world/WorldManage.h"

namespace
{
/// None without the world map, or off it.
WorldCellMarks* CellAt(int32_t x, int32_t y)
{
    WorldManage* world = WorldManage::FindInstance();
    return world ? world->Marks(x, y) : nullptr;
}

/// Goes by the cells, since a record that was replaced no longer knows the one that it marked.
void ForEachCell(void (*change)(WorldCellMarks&))
{
    // The marks outlive the records, so a removal walks over all of them and needs no list of what
    // was marked. Without the world map there is nothing to do.
    if (WorldManage* world = WorldManage::FindInstance())
        for (auto& [place, cell] : world->marks) change(cell);
}

void DestroyAll(auto& records)
{
    // The container is emptied before the first Destroy, so whatever looks into it meanwhile finds
    // no record that is half gone. The exchanged copy keeps the records alive until the loop ends.
    for (const auto& record : std::exchange(records, {}))
        if (record->go) record->go->Destroy();
}

// Chosen over the one above for ordered maps, as it is the more specialised; here the elements are
// pairs of key and record.
template <class Key, class T>
void DestroyAll(OrderedMap<Key, std::shared_ptr<T>>& records)
{
    for (const auto& [key, record] : std::exchange(records, {}))
        if (record->go) record->go->Destroy();
}

/// Whoever holds the record sees its new values.
template <class T>
void Keep(std::shared_ptr<T>& record, const T& values)
{
    // Writes into the record that is there and leaves the pointer as it is. A new pointer would
    // cut off those who hold the old one.
    if (!record) record = std::make_shared<T>();
    *record = values;
}

/// Whoever plays alone sees only his own.
bool IsSeen(int64_t uid)
{
    return ZEngine::Instance().gameOperation != GameOperation::Alone || uid == CityManage::Instance().mUserData.uid;
}

/// Fills in what all who walk have in common.
RoleData& RecordOf(int64_t id, const auto& who)
{
    // Assigns the whole record, so fields that are not named here fall back to their defaults and
    // nothing of an earlier walker with this id remains. What is special to a kind, such as
    // nationId or lv, must therefore be set after this call.
    return *UnitManage::Instance().GetUser(id) = {.entityId = id,
                                                  .uid = who.uid,
                                                  .name = who.name,
                                                  .userName = who.userName,
                                                  .proId = who.proId,
                                                  .quality = who.quality,
                                                  .VIPShape = who.vIPShape,
                                                  .TitleShape = who.titleShape,
                                                  .NobilityTitleId = who.nobilityTitleId,
                                                  .HeroShape = who.heroShape,
                                                  .SpeedTime = who.speedTime,
                                                  .currPos = {who.x, who.y},
                                                  .targetPos = {who.tX, who.tY}};
}

void ReplaceRoles(ZRInput& roles, const F2C_InformWorldBuildins& around)
{
    // The old roles go first. Below, each record is filled before its Load call, because that call
    // is given nothing but the id.
    roles.DeleteAllRole();
    for (const auto& hero : around.heros)
    {
        if (!IsSeen(hero.uid)) continue;
        RoleData& record = RecordOf(hero.heroId, hero);
        record.nationId = hero.nationId;
        record.statue = hero.state;
        roles.LoadHero(hero.heroId);
    }
    for (const auto& merchant : around.miracleList)
    {
        // The test does not depend on the merchant, so playing alone drops the whole list at the
        // first one.
        if (ZEngine::Instance().gameOperation == GameOperation::Alone) break;
        RecordOf(merchant.merchantId, merchant).TargetProId = merchant.targetProId;
        roles.LoadMiracle(merchant.merchantId);
    }
    for (const auto& bishop : around.bishopList)
    {
        if (!IsSeen(bishop.uid)) continue;
        RoleData& record = RecordOf(bishop.bishopId, bishop);
        record.lv = bishop.lv;
        record.BState = EBishopState{bishop.state};
        record.ismove = bishop.isMove;
        roles.LoadBishop(bishop.bishopId);
    }
}
} // namespace

void WorldObjects::Replace(const F2C_InformWorldBuildins& around)
{
    WorldSites* sites = WorldSites::FindInstance();
    if (!sites) return; // he has left the map meanwhile

    std::deque<int64_t> temples, cities;
    // Must come before the loop: it wipes the temple marks of all cells, new ones included. The
    // same holds for RemoveMapCity below.
    RemoveMapTemple();
    for (const auto& temple : around.templeList)
    {
        AddMapTemple(temple);
        temples.push_back(temple.templeId);
    }
    CityManage::Instance().mMapTerritoryDataList = around.territoryList;
    RemoveMapCity();
    for (const auto& city : around.builds)
        if (IsSeen(city.uid))
        {
            AddMapCity({city});
            // The same key under which AddMapCityInfo has just stored the city, so the queue's
            // entries can be found in mapCityDict.
            cities.push_back(MapCity{city}.Key());
        }
    ReplaceRoles(ZRInput::Instance(), around);

    // An answer without a miracle puts an empty one in its place, so that the last one does not
    // linger.
    WorldManage::Instance().mWorldMiracle = around.miracle ? *around.miracle : ZModel::WorldMiracle{};
    sites->LoadMapBoss({around.apebossX, around.apebossY});
    // The queues are handed over at the end, when the records that they name are in place.
    sites->AddPlayerCityQueue(std::move(cities));
    sites->AddPlayerTempleQueue(std::move(temples));
}

void WorldObjects::SendInformWorldItems()
{
    const Camera* camera = Camera::Main();
    if (!camera || !WorldManage::FindInstance()) return;
    const Vector2Int cell = WorldManage::GetMapWorldToTile(camera->Object().WorldPosition().Flat());
    ZCommonFunction::Send(C2F_InformWorldBuildins{.x = cell.x, .y = cell.y});
}

void WorldObjects::AddMapCity(const MapCity& city)
{
    if (!WorldManage::FindInstance()) return;
    // A city whose place has no cell is still recorded, only without a mark.
    if (WorldCellMarks* cell = CellAt(city.x, city.y)) cell->cityUid = city.uid;
    AddMapCityInfo(city);
}

void WorldObjects::AddMapCityInfo(const MapCity& city) { Keep(CityManage::Instance().mapCityDict[city.Key()], city); }

void WorldObjects::RemoveMapCity()
{
    ForEachCell([](WorldCellMarks& cell) { cell.cityUid = 0; });
    DestroyAll(CityManage::Instance().mapCityDict);
}

std::vector<std::shared_ptr<MapCity>> WorldObjects::GetMapCityList()
{
    return ZCommonFunction::ToMyList(CityManage::Instance().mapCityDict);
}

void WorldObjects::AddWorldUnionInfo(const WorldUnions& seat)
{
    if (WorldManage::FindInstance()) Keep(CityManage::Instance().worldUnionDict[seat.UnionName], seat);
}

void WorldObjects::RemoveWorldUnion() { DestroyAll(CityManage::Instance().worldUnionDict); }

void WorldObjects::AddMapTemple(const ZModel::WorldTempleData& temple)
{
    CityManage& city = CityManage::Instance();
    if (!IsSeen(temple.uid)) return;
    if (WorldCellMarks* cell = CellAt(temple.x, temple.y))
    {
        cell->isCity = true;
        cell->templeId = temple.templeId;
    }
    city.mMapTempleDataList.Add({temple});
}

void WorldObjects::RemoveMapTemple()
{
    ForEachCell(
        [](WorldCellMarks& cell)
        {
            // Clears isCity only where a temple was marked. A cell with templeId 7 loses both,
            // while one with templeId 0 keeps its isCity as it was.
            if (std::exchange(cell.templeId, 0) != 0) cell.isCity = false;
        });
    DestroyAll(CityManage::Instance().mMapTempleDataList);
}
