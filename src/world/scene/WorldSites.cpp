#include "world/scene/WorldSites.h"

#include "assets/frames/AnimatorUtility.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/Resources.h"
#include "records/online/CityManage.h"
#include "world/MarchType.h"
#include "world/scene/MapLabel.h"
#include "world/WorldManage.h"

COMPONENT(WorldSites)
COMPONENT(MapCityUnit)

namespace
{
/// A name from the server must not lead out of its folder.
bool IsPictureName(const std::string& name)
{
    return !name.empty() && name.find_first_of("/\\") == name.npos && name.find("..") == name.npos;
}

FrameAnimatorModes& PlayEndlessly(int32_t look, int32_t type, SceneObject& parent)
{
    auto& effect = AnimatorUtility::SetEffect("17", look, 0, &parent, TypePlayModel::SCENE, type, 0);
    effect.SetAnimator(0, "17", type == 1 ? 5 : 0, -1, 1);
    return effect;
}
} // namespace

void MapCityUnit::OnUpdate()
{
    if (mCityType != CityType::City || (wait -= Time::DeltaSeconds()) > 0) return;
    wait = 1;
    const ZModel::WorldMiracle& held = WorldManage::Instance().mWorldMiracle;
    MapLabel(Object()).SetFlag(held.proId == CityId ? UnionFlag::Of(held) : UnionFlag{});
}

std::string WorldSites::PictureOf(const MapCity& city)
{
    if (CityType{city.cityType} != CityType::Castle)
        return "1_mapTile_city_" + std::to_string(city.nationId >= 2 && city.nationId <= 4 ? city.nationId : 1) + "_42";
    if (IsPictureName(city.cityShape)) return city.cityShape;
    return City_TradeAsset::Instance().GetProperty(city.eraId >= 1 && city.eraId <= 5 ? 1010 + city.eraId : 1001).image;
}

std::string WorldSites::PictureOf(const MapTempleData& temple)
{
    if (IsPictureName(temple.effectName)) return temple.effectName;
    if (temple.nationId < 1 || temple.nationId > 4) return "";
    return std::string("1_mapTile_MovieClip_") + "lzba"[temple.nationId - 1] + "4";
}

SceneObject& WorldSites::Put(Vector2Int cell, const std::string& picture)
{
    SceneObject& site = Resources::Template("UIPanel/UI/CityTileSprite")->Clone(&Object());
    if (!picture.empty()) site.Get<SpriteRenderer>()->sprite = Sprite::find("Texture/Tile/City/" + picture);
    const Vector2 place = WorldManage::GetMapTileToWorld(cell);
    site.SetPosition({place, ZCommonFunction::GetPositionLayerSize(place, 0, 0)});
    site.Get<MapCityUnit>()->cell = cell;
    return site;
}

SceneObject& WorldSites::ShowSite(int32_t proId)
{
    const City_TradeProperty& row = City_TradeAsset::Instance().GetProperty(proId);
    SceneObject& site = Put({row.x, row.y}, row.image);
    MapCityUnit& unit = *site.Get<MapCityUnit>();
    unit.mCityType = CityType::City;
    unit.CityId = proId;
    MapLabel(site).SetText(ZCommonFunction::TranslationString(row.name));
    return site;
}

void WorldSites::Show(MapCity& city)
{
    constexpr const char* lights[] = {"UI2/Common/5_Green", "UI2/Common/4_Green", "UI2/Common/3_Red"};
    constexpr int32_t flames = 51135;
    if (city.go) city.go->Destroy();
    SceneObject& site = Put({city.x, city.y}, PictureOf(city));
    city.go = &site;
    site.Get<MapCityUnit>()->Uid = city.uid;

    const MapLabel label(site);
    label.SetText(city.cityName);
    label.SetBadges(city.nobilityTitleId, city.vIPShape, city.titleShape);
    if (city.activeState >= 0 && city.activeState <= 2) label.SetPicture("F_Active", lights[city.activeState]);
    if (city.uid == CityManage::Instance().mUserData.uid)
        label.SetPicture("F_OwnImage", "UI2/Common/3a135d5e-e20f-471f-9b67-824d05a0c5c3");
    if (!city.unionName.empty()) label.SetFlag(UnionFlag::Of(city));
    if (city.isPlunder) PlayEndlessly(flames, 4, *site.Find("F_Effect")).SetSortingOrder(1);
}

void WorldSites::Show(MapTempleData& temple)
{
    if (temple.go) temple.go->Destroy();
    SceneObject& site = Put({temple.x, temple.y}, PictureOf(temple));
    temple.go = &site;
    site.Get<MapCityUnit>()->mCityType = CityType::Union; // opens nothing: a temple is found by its cell
    const MapLabel label(site);
    label.SetText(temple.userName + " " + ZCommonFunction::TranslationString("庙宇"));
    label.SetPicture("F_OwnImage", temple.bishopId != 0 ? "UI2/Common/100_zhujiao" : "");
}

void WorldSites::OnUpdate()
{
    const auto showSome = [this](std::deque<int64_t>& queue, auto find)
    {
        for (int32_t i = 0; i < maxLoadCount && !queue.empty(); ++i, queue.pop_front())
            if (const auto record = find(queue.front())) Show(*record);
    };
    showSome(CityBuildinsQueue, [](int64_t uid) { return CityManage::Instance().GetMapCity(uid); });
    showSome(CityTempleQueue, [](int64_t id) { return CityManage::Instance().GetMapTemple(id); });
}

void WorldSites::LoadMapBoss(Vector2Int cell)
{
    constexpr int32_t boss = 76;
    if ((cell.x == 0) != (cell.y == 0) || (ArBossGo && ArBossGo->cell == cell)) return;
    if (ArBossGo) ArBossGo->Object().Destroy();
    const MonsterProperty& row = MonsterAsset::Instance().GetProperty(boss);
    if (cell.x == 0 || row.medol < 1) return;

    SceneObject& marker = Put(cell, "");
    ArBossGo = marker.Get<MapCityUnit>();
    ArBossGo->mCityType = CityType::Boss;
    ArBossGo->CityId = boss;
    marker.Get<PolygonCollider>()->points = {{-0.6f, -0.2f}, {0.6f, -0.2f}, {0.6f, 1}, {-0.6f, 1}};
    MapLabel(marker).SetText(ZCommonFunction::TranslationString(row.name));
    PlayEndlessly(row.medol, 1, marker).SetSpeed(2);
}
