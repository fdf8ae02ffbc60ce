#include "world/WorldObjects.h"

#include "common/Collections.h"
#include "common/Requests.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "records/online/CityManage.h"
#include "world/WorldManage.h"

namespace
{
/// None without the world map, or off it.
WorldCellData* CellAt(int32_t x, int32_t y)
{
    WorldManage* world = WorldManage::FindInstance();
    return world ? world->GetCellData(x, y) : nullptr;
}

/// Goes by the cells, since a record that was replaced no longer knows the one that it marked.
void ForEachCell(void (*change)(WorldCellData&))
{
    if (WorldManage* world = WorldManage::FindInstance())
        for (auto& [place, cell] : world->cells) change(cell);
}

void DestroyAll(auto& records)
{
    for (const auto& record : std::exchange(records, {}))
        if (record->go) record->go->Destroy();
}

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
    if (!record) record = std::make_shared<T>();
    *record = values;
}
} // namespace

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
    if (WorldCellData* cell = CellAt(city.x, city.y)) cell->cityUid = city.uid;
    Keep(CityManage::Instance().mapCityDict[city.uid], city);
}

void WorldObjects::RemoveMapCity()
{
    ForEachCell([](WorldCellData& cell) { cell.cityUid = 0; });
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
    if (ZEngine::Instance().gameOperation == GameOperation::Alone && temple.uid != city.mUserData.uid) return;
    if (WorldCellData* cell = CellAt(temple.x, temple.y))
    {
        cell->isCity = true;
        cell->templeId = temple.templeId;
    }
    city.mMapTempleDataList.Add({temple});
}

void WorldObjects::RemoveMapTemple()
{
    ForEachCell(
        [](WorldCellData& cell)
        {
            if (std::exchange(cell.templeId, 0) != 0) cell.isCity = false;
        });
    DestroyAll(CityManage::Instance().mMapTempleDataList);
}
