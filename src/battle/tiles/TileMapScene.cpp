/*
 * Swaps tile maps in and out of the state that the battle shares. Install reads a map, marks safe
 * areas and doors on it while it is still private, then publishes it in DataManager through
 * UseMap. From then on, each late update puts the camera over the player's character and measures
 * how far the nearest noted door is. End puts the shared state back to no map.
 */
#include "battle/tiles/TileMapScene.h"

#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/tiles/MapMain.h"
#include "battle/tiles/MapMarkers.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "config/tables/MapTables.h"
#include "engine/drawing/Camera.h"
#include "framework/Resources.h"

COMPONENT(TileMapScene)

namespace
{
void MarkSafeArea(MapReader& map, const TileMapScene::SafeArea& area)
{
    for (int32_t east = -area.radius; east <= area.radius; ++east)
        for (int32_t south = -area.radius; south <= area.radius; ++south)
        {
            CellInfo* cell = map.Find(area.centre.x + east, area.centre.y + south);
            if (!cell) continue;
            cell->isSafeAreaPoint = true;
            // The larger offset tells the ring: at radius 2, (2, -1) is border and (1, 1) is
            // inside. Where areas overlap the later one decides, so it can turn an earlier border
            // cell into an inner one.
            cell->isSafeArea = std::max(std::abs(east), std::abs(south)) == area.radius;
            cell->safeAreaEffectType = cell->isSafeArea ? area.effectType : 0;
        }
}

void UseMap(std::shared_ptr<MapReader> map, int32_t mapId)
{
    DataManager& data = DataManager::Instance();
    data.mapName = mapId;
    data.mapWidth = map ? map->Width : 0;
    data.mapHeight = map ? map->Height : 0;
    DataManager::IsMapLoadFinish = DataManager::IsCloseMask = map != nullptr;
    // Moved last, because the size and the flags above are still read from it.
    data.mMap = std::move(map);
    MapDoorCheck::MainPlayerAndDoorDistance = 10000;
}
} // namespace

void TileMapScene::Install(int32_t mapId, const std::vector<SafeArea>& safeAreas)
{
    const DB_MAPDBProperty* row = DB_MAPDBAsset::Instance().Find(mapId);
    const auto file = row ? Resources::Read("MapData/Tile/" + row->S128_MAP_FILE + ".map") : std::nullopt;
    // Thrown before anything shared has changed, so the present map stays in use.
    if (!file) throw std::invalid_argument(fmt::format("there is no tile map {}", mapId));

    const auto map = std::make_shared<MapReader>(MapReader::OfBytes(*file));
    for (const SafeArea& area : safeAreas) MarkSafeArea(*map, area);
    doors.clear();
    // A link that points outside the map gets neither a mark nor a part in the distance check.
    for (const S256_TELEPORT_LINK_Item& link : DB_MAPDBAsset::Instance().GetMapList(row->S64_MAP_CODE))
        if (CellInfo* cell = map->Find(link.x, link.y))
        {
            cell->isDoor = true;
            doors.push_back(MapManage::CellToWorld(link.x, link.y));
        }

    MapMain::Instance().ClearAllPoolObject();
    UseMap(map, mapId);
    Pathfinder::Instance().InitMap();
    if (MainUint* me = ZTInput::Instance().mainUint()) me->SetLayer();
    MapMain::Instance().ChangeMap();
}

void TileMapScene::OnLateUpdate()
{
    const MainUint* me = ZTInput::Instance().mainUint();
    if (!me || !Camera::Main()) return;
    Camera::Main()->Object().SetWorldPosition({me->Pos(), -1000});
    // Starts afresh each time, since a running minimum could only fall; without doors it stays at
    // 10000.
    float& nearest = MapDoorCheck::MainPlayerAndDoorDistance = 10000;
    for (const Vector2 door : doors)
        nearest = std::min(nearest, (door - MapManage::GetMovePosition(me->Pos())).Length());
}

void TileMapScene::End()
{
    UseMap(nullptr, 0);
    MapManage::SetGlobalIsHand(false);
    Users& users = Users::Instance();
    users.EntityId = 0;
    users.itemEntitys.clear();
    users.effectEntitys.clear();
}
