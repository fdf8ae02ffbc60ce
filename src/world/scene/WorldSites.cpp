/*
 * Clones a template for each thing that stands on the map and gives it picture, place, label and a
 * MapCityUnit that says what a finger has touched. Put does the common part for all of them. Nests
 * are put up at the start and table sites when ShowSite is called, while castles and temples wait
 * as keys in two queues that OnUpdate works off in portions. The boss has a single marker, which
 * LoadMapBoss replaces.
 */
#include "world/scene/WorldSites.h"

#include "assets/frames/AnimatorUtility.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "framework/Resources.h"
#include "records/online/CityManage.h"
#include "world/MarchType.h"
#include "world/scene/MapCanvases.h"
#include "world/scene/MapLabel.h"
#include "world/WorldManage.h"

COMPONENT(WorldSites)
COMPONENT(MapCityUnit)

namespace
{
/// A name from the server must not lead out of its folder.
bool IsPictureName(const std::string& name)
{
    // Two dots are refused anywhere, even in "a..b". The callers then go on to their next choice
    // of picture.
    return !name.empty() && name.find_first_of("/\\") == name.npos && name.find("..") == name.npos;
}

FrameAnimatorModes& PlayEndlessly(int32_t look, int32_t type, SceneObject& parent)
{
    auto& effect = AnimatorUtility::SetEffect("17", look, 0, &parent, TypePlayModel::SCENE, type, 0);
    effect.SetAnimator(0, "17", type == 1 ? 5 : 0, -1, 1);
    return effect;
}

SceneObject& LoadCanvas(const char* path, SceneObject& site) { return Resources::Template(path)->Clone(&site); }

BuildHUDCanvas& LoadBuildHUDCanvas(SceneObject& site)
{
    return *LoadCanvas("UIPanel/UI/BuildHUDCanvas", site).Get<BuildHUDCanvas>();
}

/// The row of the table of sites whose picture a castle has.
int32_t GetMapCityId(const MapCity& city) { return city.eraId >= 1 && city.eraId <= 5 ? 1010 + city.eraId : 1001; }
} // namespace

std::string WorldSites::PictureOf(const MapCity& city)
{
    // Nations outside 2 to 4 share the first picture; nation 3 gets "1_mapTile_city_3_42".
    if (CityType{city.cityType} == CityType::City)
        return "1_mapTile_city_" + std::to_string(city.nationId >= 2 && city.nationId <= 4 ? city.nationId : 1) + "_42";
    // For other types the empty name makes Put keep the template's own sprite.
    if (CityType{city.cityType} != CityType::Castle) return "";
    if (IsPictureName(city.cityShape)) return city.cityShape;
    // Era 3 takes the picture of row 1013; an era outside 1 to 5 takes that of row 1001.
    return City_TradeAsset::Instance().GetProperty(GetMapCityId(city)).image;
}

const char* WorldSites::GetMapUnionImage(int32_t nationId)
{
    // Nation 1 and any unknown number share the last name.
    return nationId == 2 ? "105g" : nationId == 3 ? "51g" : nationId == 4 ? "95g" : "511g";
}

std::string WorldSites::PictureOf(const MapTempleData& temple)
{
    if (IsPictureName(temple.effectName)) return temple.effectName;
    if (temple.nationId < 1 || temple.nationId > 4) return "";
    // The nation picks one letter, so 2 gives "1_mapTile_MovieClip_z4". The check above keeps the
    // index inside the four letters.
    return std::string("1_mapTile_MovieClip_") + "lzba"[temple.nationId - 1] + "4";
}

SceneObject& WorldSites::Put(Vector2Int cell, const std::string& picture)
{
    SceneObject& site = Resources::Template("UIPanel/UI/CityTileSprite")->Clone(&Object());
    if (!picture.empty()) site.Get<SpriteRenderer>()->sprite = Sprite::find("Texture/Tile/City/" + picture);
    const Vector2 place = WorldManage::GetMapTileToWorld(cell);
    site.SetPosition({place, ZCommonFunction::GetPositionLayerSize(place, 0, 0)});
    // Taken from the cell asked for, not worked back from the position.
    site.Get<MapCityUnit>()->cell = cell;
    return site;
}

SceneObject& WorldSites::ShowSite(int32_t proId)
{
    const City_TradeProperty& row = City_TradeAsset::Instance().GetProperty(proId);
    SceneObject& site = Put({row.x, row.y}, row.image);
    site.Get<MapCityUnit>()->SetCity(proId);
    // Types above kMiracle get no label.
    if (row.type == kMiracle) LoadBuildHUDCanvas(site).SetMiracleInfo(proId);
    if (row.type < kMiracle) LoadBuildHUDCanvas(site).SetTradingInfo(proId);
    return site;
}

/// They are few, so all of them stand there from the start.
void WorldSites::ShowNests()
{
    constexpr int32_t nest = 3;
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
    {
        // Also guards the two reads of pos below: a row without exactly two coordinates is
        // skipped.
        if (row.type != nest || row.pos.size() != 2) continue;
        SceneObject& site = Put({row.pos[0], row.pos[1]}, "Nest");
        site.Get<MapCityUnit>()->SetNest(row.ID32());
        LoadBuildHUDCanvas(site).SetNestInfo(row);
    }
}

void WorldSites::Show(const std::shared_ptr<MapCity>& city)
{
    constexpr int32_t flames = 51135;
    // A record can come through the queue again. Its old object goes first, or two would stand on
    // the same cell.
    if (city->go) city->go->Destroy();
    SceneObject& site = Put({city->x, city->y}, PictureOf(*city));
    city->go = &site;
    // Keeps the key and not the record, so whoever handles the tap has to look the city up.
    site.Get<MapCityUnit>()->SetCastle(city->Key());
    LoadCanvas("UIPanel/UI/CityHUDCanvas", site).Get<CityHUDCanvas>()->SetInfo(*city);
    // The flames hang on the site's own child, so a later Show of the same city, plundered or not,
    // starts without the old ones.
    if (city->isPlunder) PlayEndlessly(flames, 4, *site.Find("F_Effect")).SetSortingOrder(1);
}

/// A tap finds it by its cell.
void WorldSites::Show(const std::shared_ptr<MapTempleData>& temple)
{
    if (temple->go) temple->go->Destroy();
    // No Set method of MapCityUnit is called here, so only the cell that Put stores tells which
    // temple it is.
    temple->go = &Put({temple->x, temple->y}, PictureOf(*temple));
    LoadBuildHUDCanvas(*temple->go).SetTempleInfo(temple);
}

void WorldSites::OnUpdate()
{
    // The type of record that find returns chooses between the two Show methods.
    const auto showSome = [this](std::deque<int64_t>& queue, auto find)
    {
        // A key leaves the queue even if no record is found for it, and still counts towards the
        // limit. 120 cities take three frames: 50, 50 and 20. Each queue has its own count.
        for (int32_t i = 0; i < maxLoadCount && !queue.empty(); ++i, queue.pop_front())
            if (const auto record = find(queue.front())) Show(record);
    };
    showSome(CityBuildinsQueue, [](int64_t key) { return CityManage::Instance().GetMapCity(key); });
    showSome(CityTempleQueue, [](int64_t id) { return CityManage::Instance().GetMapTemple(id); });
}

void WorldSites::LoadMapBoss(Vector2Int cell)
{
    constexpr int32_t boss = 76;
    // A cell with just one zero coordinate, such as (0, 5), is refused and leaves the present
    // marker alone. So does the cell where he already stands, which spares a rebuild.
    if ((cell.x == 0) != (cell.y == 0) || (ArBossGo && ArBossGo->cell == cell)) return;
    if (ArBossGo) ArBossGo->Object().Destroy();
    const MonsterProperty& row = MonsterAsset::Instance().GetProperty(boss);
    // Comes after the old marker is destroyed: (0, 0), or a row without a medol, leaves the map
    // without him.
    if (cell.x == 0 || row.medol < 1) return;

    // He gets no picture from the folder; the effect played below shows him.
    SceneObject& marker = Put(cell, "");
    ArBossGo = marker.Get<MapCityUnit>();
    ArBossGo->SetBoss(boss);
    // The touchable area is set by hand, 1.2 units wide and 1.2 high, from 0.2 below his place to
    // 1 above it.
    marker.Get<PolygonCollider>()->points = {{-0.6f, -0.2f}, {0.6f, -0.2f}, {0.6f, 1}, {-0.6f, 1}};
    LoadBuildHUDCanvas(marker).SetName(row.name);
    PlayEndlessly(row.medol, 1, marker).SetSpeed(2);
}
