/*
 * Draws the world map, small or big, and gives a press on it the meaning its caller asked for: go
 * there, trade, plan an automatic run or send a march. OnInit reads that use and AddAction sets
 * the map up; LoadArea and LoadCityItem redraw it when states, posts or the size change.
 * HoveringMapVector runs each frame, marks the area under the pointer and turns a tap into a move.
 * It reverses the conversion of MapPoint, so the two must change together.
 */
#include "windows/trade/WorldMapPanel.h"

#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/Log.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "protocol/C2F_MiracleStates.h"
#include "protocol/C2F_PostHouseStates.h"
#include "protocol/C2F_UnionMapPoss.h"
#include "ui/blocks/Ends.h"
#include "ui/hover/HoveringHintManager.h"
#include "world/WorldManage.h"

#include <numbers>

using namespace MapWindows;

PANEL(WorldMapPanel)

namespace
{
// A cell is 0.18 units of the unscaled map, so the height of 360 stands for 2000 cells.
constexpr float kUnitsForCell = 0.18f, kMapHeight = 360;
constexpr float kAreaAlpha = 0.4f, kPointedAreaAlpha = 0.8f;

bool IsInWorld() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_World; }

/// The nation that has taken the site, or 0.
int32_t HolderOf(int32_t siteId)
{
    const auto& states = CityManage::Instance().miracleStates;
    const auto state = std::ranges::find(states, siteId, &ZModel::MiracleStatesData::proId);
    return state != states.end() ? state->nation : 0;
}

Colour ColourOf(const City_MapsProperty& area)
{
    constexpr const char* homelands[] = {"#FF4A07", "#719669", "#FFD900", "#00E6FF"};
    constexpr const char* nationColors[] = {"#42FF0E", "#5F2013", "#64795D", "#958C2D", "#8090B1"};
    // An area with a homeland number keeps that colour whoever holds its city: 2 gives #719669.
    // Others go by the holder: 3 gives #958C2D, and a number outside the table takes the first
    // colour.
    if (area.nation >= 1 && area.nation <= std::ssize(homelands))
        return ZCommonFunction::HexToColor(homelands[area.nation - 1]);
    const int32_t holder = HolderOf(area.city_id);
    if (holder != 0) Log::Info("city.Nation=" + Number(holder));
    return ZCommonFunction::HexToColor(nationColors[holder >= 0 && holder < std::ssize(nationColors) ? holder : 0]);
}

/// Whether the picture is opaque there, in shares from its lower left corner.
bool IsSolidAt(const SpritePtr& sprite, Vector2 share)
{
    if (!sprite || !sprite->texture || !Rectangle{0, 0, 1, 1}.Contains(share)) return false;
    const Texture& texture = *sprite->texture;
    // Shares count from below and rows from above, hence 1 - share.y. For a part at 10, 20 sized
    // 100 by 50, the share 0.5, 0.2 is pixel 60, 60; in a texture 256 wide that is index 15420.
    const auto x = static_cast<size_t>(sprite->part.x + share.x * sprite->part.width);
    const auto y = static_cast<size_t>(sprite->part.y + (1 - share.y) * sprite->part.height);
    const size_t at = y * texture.width + x;
    // A share of 1 across or 0 upwards lands just past the part, so the index is tested before
    // reading. Only a top byte of 255 counts, so half-clear edges do not.
    return at < texture.Pixels().size() && texture.Pixels()[at] >> 24 == 255;
}

void SetSizeOf(SceneObject& object, Vector2 size)
{
    RectTransform rect = *object.Rect();
    rect.SetSizeDelta(size);
    object.SetRect(rect);
}

void SetPlaceOf(SceneObject& object, Vector2 place)
{
    RectTransform rect = *object.Rect();
    rect.SetAnchoredPosition(place);
    object.SetRect(rect);
}
} // namespace

bool WorldMapPanel::OnInit(const Args& args)
{
    if (args.Count() > 0) EUseMapType = args.Get<UseMapType>(0);
    // The first argument decides the type of the second, so callers must pass a matching pair. The
    // plan is shared, so its owner sees changes made here.
    if (EUseMapType == UseMapType::Trade) mMerchantInfo = args.Get<MerchantPtr>(1);
    if (EUseMapType == UseMapType::AutoTrade) mAutoTrade = args.Get<std::shared_ptr<AutoTrade>>(1);
    return true;
}

bool WorldMapPanel::AddResEvent()
{
    On("F2C_MiracleStates", &WorldMapPanel::LoadArea);
    On("W2C_InformMerchantData", &WorldMapPanel::FollowMerchant);
    return true;
}

bool WorldMapPanel::AddAction()
{
    SendMiracle();
    if (mMerchantInfo) InitTrade();
    if (mAutoTrade) AutoInitTrade();
    if (EUseMapType == UseMapType::Expedition)
    {
        ShowBigMap(); // the small one has no miracles
        ZCommonFunction::Send(C2F_PostHouseStates{}, this, &WorldMapPanel::TakePosts);
    }
    LoadArea();
    EachFrame(&WorldMapPanel::HoveringMapVector);
    return true;
}

// The hint belongs to a shared manager and not to this panel, so it has to be hidden separately.
void WorldMapPanel::Clear() { HoveringHintManager::Instance().HidePrefab(); }

void WorldMapPanel::SendMiracle()
{
    constexpr int64_t hour = 3600;
    int64_t& miracleTime = CityManage::Instance().miracleTime;
    const int64_t now = ZCommonFunction::GetNetworkTime();
    // The time is kept in CityManage, so reopening the map does not ask again within the hour:
    // after 10000, 13600 is too early and 13601 asks. A send that returns 0 leaves the time
    // unchanged for another try.
    if (now - miracleTime > hour && ZCommonFunction::Send(C2F_MiracleStates{}) != 0) miracleTime = now;
}

void WorldMapPanel::SendUnion() { ZCommonFunction::Send(C2F_UnionMapPoss{}); }

void WorldMapPanel::OpenPanel(const Site& cityPro)
{
    if (cityPro.type == TradeRoutes::Miracle || cityPro.type == TradeRoutes::Miracle + 1)
        Open("UIPanel/QPH/MiraclePanel", {cityPro.ID32()});
}

float WorldMapPanel::TouchSize()
{
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() < 2) return 0;
    // The result is the change since the last call: 120, then 150, gives 30. When the second
    // finger has just come down, the kept distance is from an earlier gesture, so 0 is returned.
    const float before = std::exchange(touchDistance, (touches[0].position - touches[1].position).Length());
    return touches[1].phase == TouchPhase::Began ? 0 : touchDistance - before;
}

// ---- Drawing

Vector2 WorldMapPanel::MapPoint(int32_t x, int32_t y)
{
    // Cell rows count downwards and the view upwards, so y is taken from the height: cell 1000,
    // 500 lies at 180, 270.
    return {kUnitsForCell * static_cast<float>(x), kMapHeight - kUnitsForCell * static_cast<float>(y)};
}

void WorldMapPanel::PlaceMarker(SceneObject& marker, int32_t x, int32_t y, float size)
{
    const Vector2 point = MapPoint(x, y);
    SetSizeOf(marker, {size, size});
    SetPlaceOf(marker, {std::trunc(point.x), std::trunc(point.y)});
}

// Stretches and turns one bar into the line: from 0, 0 to 30, 40 it is 50 long at about 53
// degrees. It is placed by its start, so it must pivot there.
void WorldMapPanel::SetTransformInfo(const TradeLine& line, SceneObject& target, float size)
{
    const Vector2 way = line.end - line.start;
    SetSizeOf(target, {way.Length(), size});
    SetPlaceOf(target, line.start);
    target.SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

void WorldMapPanel::ShowBigMap()
{
    if (std::exchange(isBigMap, true)) return;
    LoadCityItem();
    GetUIMapMovePos(Me().x, Me().y);
}

void WorldMapPanel::ShowSmallMap()
{
    if (!std::exchange(isBigMap, false)) return;
    LoadCityItem();
    SetPlaceOf(*F_Content, {});
}

/// On the big map a cell is one unit of the view. The map's edges stay outside of it.
void WorldMapPanel::GetUIMapMovePos(int32_t x, int32_t y)
{
    const Vector2 half{2000, 1000};
    // Room is the furthest shift each way. A view of 1000 by 600 leaves 1500 and 700, so cell
    // 3800, 100 wants -1800, -900 and gets -1500, -700. A view larger than the map makes room
    // negative, where std::clamp would be undefined.
    const Vector2 room = half - F_Content->Parent()->Area().Size() / 2;
    SetPlaceOf(*F_Content, {std::max(-room.x, std::min(half.x - static_cast<float>(x), room.x)),
                            std::max(-room.y, std::min(static_cast<float>(y) - half.y, room.y))});
}

void WorldMapPanel::LoadCityItem()
{
    constexpr int32_t tiles = 200;
    const float scale = isBigMap ? 3.2f : 1;
    ShowMarkers();
    F_WorldMapPanel.SetActive(isBigMap);
    F_MapImage.SetActive(!isBigMap);
    ShowEnds(*F_JiangButton, *F_AddButton, !isBigMap, isBigMap);
    F_Content->SetScale({scale, scale});
    // The tiles are made when the big map first opens; later changes of size only show or hide
    // them.
    if (isBigMap && F_BigMapImage->Count() == 0) F_BigMapImage->Refurbish(tiles);

    cities.clear();
    miracles.clear();
    for (const Site& site : City_TradeAsset::Instance().ProList)
    {
        // The small map has capitals only. The big one has the stops, and miracles too unless a
        // route is being planned.
        if (isBigMap ? TradeRoutes::IsStop(site) : site.type == TradeRoutes::Capital) cities.push_back(&site);
        if (isBigMap && !PlansRoute() && site.type == TradeRoutes::Miracle) miracles.push_back(&site);
    }
    F_CityItem->Refurbish(static_cast<int32_t>(cities.size()));
    F_MiracleItem->Refurbish(static_cast<int32_t>(miracles.size()));
}

void WorldMapPanel::LoadArea()
{
    LoadCityItem();
    F_AreaObj->Refurbish(static_cast<int32_t>(City_MapsAsset::Instance().ProList.size()));
    std::vector<const Texture*> pictures; // AreaAt looks into each
    for (int32_t i = 0; i < F_AreaObj->Count(); ++i)
        if (const SpritePtr& sprite = F_AreaObj->GetValue(i)->S_Image->GetSprite())
            pictures.push_back(sprite->texture.get());
    Texture::ReadAll(std::move(pictures));
}

void WorldMapPanel::ShowMarkers()
{
    PlaceMarker(*F_Contury, Me().x, Me().y, isBigMap ? 12 : 15);
    const Camera* camera = IsInWorld() ? Camera::Main() : nullptr;
    F_MousePos.SetActive(camera);
    if (!camera) return;
    const Vector2Int cell = WorldManage::GetMapWorldToTile(camera->Object().WorldPosition().Flat());
    PlaceMarker(*F_MousePos, cell.x, cell.y, isBigMap ? 5 : 7);
}

void WorldMapPanel::ShowTile(int32_t index, ZCImage& tile)
{
    ZCommonFunction::SwitchSprite(tile, "UI2/Map/MapBg/map_" + Number(index + 1));
}

void WorldMapPanel::ShowArea(int32_t index, Area& area)
{
    const City_MapsProperty& row = City_MapsAsset::Instance().ProList[index];
    ZCommonFunction::SwitchSprite(*area.S_Image, "UI2/Map/Area/" + Number(row.ID32()));
    // Keeps the pointed area bright through a redraw, since MarkArea acts only when the pointer
    // changes areas.
    area.S_Image->SetColour(ColourOf(row).WithAlpha(index == MouseSelectMapArea ? kPointedAreaAlpha : kAreaAlpha));
}

void WorldMapPanel::ShowSite(const Site& site, SiteIcon& icon)
{
    ZCImage& picture = *icon.S_Button.Object().Get<ZCImage>();
    ZCommonFunction::SwitchSprite(picture, "UI2/Image/" + site.icon);
    const Vector2 drawn = picture.GetSprite() ? picture.GetSprite()->Size() : Vector2{64, 64};
    // The big map's content is scaled by 3.2, so its icons are divided by more: a picture 90 wide
    // becomes 20 and appears 64 wide, against 36 on the small map.
    const Vector2 size = drawn / (isBigMap ? 4.5f : 2.5f);
    SetSizeOf(picture.Object(), size);
    SetPlaceOf(icon.Object(), MapPoint(site.x, site.y));
    const bool isMarked = IsOnRoute(site) || IsOpenPost(site);
    picture.SetGrey(isBigMap && EUseMapType != UseMapType::GoTo && TradeRoutes::IsStop(site) && !isMarked);

    icon.S_Image.SetActive(isMarked);
    ZCommonFunction::SwitchSprite(*icon.S_Image, "UI2/Image/" + site.icon + "s");
    SetSizeOf(icon.S_Image.Object(), size * (site.type == TradeRoutes::Village ? 1.6f : 1));

    const int32_t nation = isBigMap ? HolderOf(site.ID32()) : site.nation;
    // The handlers keep a reference to the site, so it must be the table's own row and not a
    // temporary copy.
    icon.S_Button->nBtEvent.Set(this, [this, &site](ZCommonBt*) { PressSite(site); });
    icon.S_Button->onHovering.Set(this, [&site, nation](bool isOver)
                                  { HoveringHintManager::Instance().OnHoveringMapCity(isOver, site, nation); });
}

// ---- The pointer

void WorldMapPanel::PressSite(const Site& site)
{
    if (EUseMapType == UseMapType::GoTo) GoTo({site.x, site.y});
    if (mMerchantInfo) StepOfTrade(site);
    if (mAutoTrade) StepOfRun(site);
    if (EUseMapType != UseMapType::Expedition) return;
    if (site.type == TradeRoutes::Miracle || IsOpenPost(site)) return MarchTo(site);
    Tip("请选择本国占领的奇迹或本国已开启的驿站!");
}

void WorldMapPanel::TakePosts(const F2C_PostHouseStates& reply)
{
    if (EUseMapType == UseMapType::Expedition) openPosts = reply.proIds;
    LoadCityItem();
}

/// The window of the march hears of it.
void WorldMapPanel::MarchTo(const Site& site)
{
    PlayerManager::Send("WorldMapExpeditionEvent", {site.ID32()});
    CloseMySelf();
}

void WorldMapPanel::GoTo(Vector2Int cell)
{
    // Asked before GoToCell, so that it tells which scene the player set out from, whatever that
    // call changes.
    const bool wasInWorld = IsInWorld();
    GoToCell(cell.x, cell.y);
    if (wasInWorld) CloseAll();
}

void WorldMapPanel::HoveringMapVector()
{
    constexpr float tapReach = 5; // pixels
    const Vector2 pixel = Input::PointerPosition();
    const Vector2 point = Canvas::ToLocal(*F_ScaleObjs, pixel) - F_ScaleObjs->Area().Min();
    // Reverses MapPoint and cuts to whole cells: point 181, 269 is cell 1005, 505.
    const Vector2Int cell{static_cast<int32_t>(point.x / kUnitsForCell),
                          static_cast<int32_t>((kMapHeight - point.y) / kUnitsForCell)};
    const bool isFree = Canvas::TopAt(pixel) == &*F_ScaleObjs; // of icons and controls
    MarkArea(isFree ? AreaAt(point) : std::nullopt);
    const bool isOverMap = isFree && (!isBigMap || MouseSelectMapArea);

    // The first frame off the map still makes one call, with false, so that the coordinates are
    // taken away.
    const bool showedCell = std::exchange(showsCell, isOverMap && isBigMap);
    if (showsCell || showedCell)
        HoveringHintManager::Instance().OnHoveringHintTextble(showsCell, fmt::format("x:{} y:{}", cell.x, cell.y));

    if (!isOverMap || EUseMapType != UseMapType::GoTo) return;
    if (Input::PointerDown()) startMousePos = pixel;
    if (!Input::PointerUp()) return;
    // Taking the start also clears it, so a press serves one release. Up to 5 pixels is a tap: a
    // shift of 3, 4 still goes there, while 4, 4 is a drag.
    const auto start = std::exchange(startMousePos, std::nullopt);
    if (start && (pixel - *start).Length() <= tapReach) GoTo(cell);
}

std::optional<int32_t> WorldMapPanel::AreaAt(Vector2 point)
{
    const Vector2 size = F_ScaleObjs->Area().Size();
    // Goes backwards, so the later area wins where two overlap. Shares are of the whole map, so an
    // area's picture must span all of it to match.
    for (int32_t i = F_AreaObj->Count() - 1; i >= 0; --i)
        if (IsSolidAt(F_AreaObj->GetValue(i)->S_Image->GetSprite(), {point.x / size.x, point.y / size.y})) return i;
    return std::nullopt;
}

void WorldMapPanel::MarkArea(std::optional<int32_t> index)
{
    const auto before = std::exchange(MouseSelectMapArea, index);
    if (before == index) return;
    if (before) ZCommonFunction::SpriteTransparency(*F_AreaObj->GetValue(*before)->S_Image, kAreaAlpha);
    if (index) ZCommonFunction::SpriteTransparency(*F_AreaObj->GetValue(*index)->S_Image, kPointedAreaAlpha);
    // The two differ here, so at least one is set: the area entered or, failing that, the one just
    // left.
    const City_MapsProperty& row = City_MapsAsset::Instance().ProList[index ? *index : *before];
    HoveringHintManager::Instance().OnHoveringMapArae(index && !isBigMap, row, HolderOf(row.city_id));
}
