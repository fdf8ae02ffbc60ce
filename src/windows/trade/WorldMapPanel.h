#pragma once

#include "config/tables/WorldTables.h"
#include "protocol/F2C_PostHouseStates.h"
#include "windows/trade/MerchantDesk.h"

/// The whole world with its regions and sites, small or big. It leads to a place, picks the miracle to march to,
/// or plans a merchant's way (WorldMapRoutes.cpp). Takes nothing, or a UseMapType and what goes with it.
class WorldMapPanel final : public HotfixComponent
{
public:
    using Site = City_TradeProperty;

    /// Asks where the unions lie.
    static void SendUnion();
    /// The window of a miracle; other sites have none here.
    static void OpenPanel(const Site& cityPro);
    /// By how many pixels two fingers have spread since the last call.
    float TouchSize();

private:
    struct Area final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
    };
    struct SiteIcon final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button"};
        Control<ZCImage> S_Image{this, "S_Image"}; // marks a stop of the route, and an open post house
    };
    struct TradeLine
    {
        Vector2 start, end;
    };

    Control<SceneObject> F_Content{this, "F_Content"}, F_ScaleObjs{this, "F_ScaleObjs"};
    Control<SceneObject> F_MapImage{this, "F_MapImage"}, F_WorldMapPanel{this, "F_WorldMapPanel"};
    List<ZCImage> F_BigMapImage{this, "F_BigMapImage", &WorldMapPanel::ShowTile};
    List<Area> F_AreaObj{this, "F_AreaObj", &WorldMapPanel::ShowArea};
    List<SiteIcon> F_CityItem{this, "F_CityItem", &WorldMapPanel::ShowCity};
    List<SiteIcon> F_MiracleItem{this, "F_MiracleItem", &WorldMapPanel::ShowMiracle};
    Control<SceneObject> F_Contury{this, "F_Contury"}, F_MousePos{this, "F_MousePos"}; // his city; the camera
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &WorldMapPanel::ShowBigMap};
    Control<ZCommonBt> F_JiangButton{this, "F_JiangButton", &WorldMapPanel::ShowSmallMap};
    Control<SceneObject> F_CloseButton{this, "F_CloseButton"};

    Control<SceneObject> F_TradePos{this, "F_TradePos"}, F_TradeItemObj{this, "F_TradeItemObj"};
    List<ZCImage> F_TradeLineImage{this, "F_TradeLineImage", &WorldMapPanel::ShowRoad};
    List<ZCImage> F_TradeMoveLineImage{this, "F_TradeMoveLineImage", &WorldMapPanel::ShowStep};
    MapWindows::ActionList F_TradeObj{this, "F_TradeObj"};
    Control<ZCText> F_GoodsText1{this, "F_GoodsText1"}, F_GoodsText2{this, "F_GoodsText2"};
    Control<ItemGrid> F_ShangRengObj{this, "F_ShangRengObj"}, F_CityShangRengObj{this, "F_CityShangRengObj"};
    Control<SceneObject> F_AutoGameObject{this, "F_AutoGameObject"};
    Control<ItemGrid> F_CityGoodsObj{this, "F_CityGoodsObj", &WorldMapPanel::PickGoods};
    Control<ZCommonBt> F_CloseButton1{this, "F_CloseButton1", &WorldMapPanel::ClosePicker};
    Control<ZCommonBt> F_AuButton{this, "F_AuButton", &WorldMapPanel::ClosePicker};

    bool OnInit(const Args& args) override;
    bool AddResEvent() override;
    bool AddAction() override;
    void Clear() override;

    // ---- The map
    static Vector2 MapPoint(int32_t x, int32_t y);
    static void PlaceMarker(SceneObject& marker, int32_t x, int32_t y, float size);
    void SendMiracle();
    void ShowBigMap();
    void ShowSmallMap();
    void LoadCityItem();
    void LoadArea();
    void ShowMarkers();
    void ShowTile(int32_t index, ZCImage& tile);
    void ShowArea(int32_t index, Area& area);
    void ShowCity(int32_t index, SiteIcon& icon) { ShowSite(*cities[index], icon); }
    void ShowMiracle(int32_t index, SiteIcon& icon) { ShowSite(*miracles[index], icon); }
    void ShowSite(const Site& site, SiteIcon& icon);
    void PressSite(const Site& site);
    void TakePosts(const F2C_PostHouseStates& reply);
    bool IsOpenPost(const Site& site) const { return std::ranges::count(openPosts, site.ID32()) > 0; }
    void GoTo(Vector2Int cell);
    void MarchTo(const Site& site);
    void GetUIMapMovePos(int32_t x, int32_t y);
    void HoveringMapVector();
    std::optional<int32_t> AreaAt(Vector2 point);
    void MarkArea(std::optional<int32_t> index);

    // ---- Routes
    bool PlansRoute() const { return EUseMapType == UseMapType::Trade || EUseMapType == UseMapType::AutoTrade; }
    void BeginPlanning(int32_t x, int32_t y);
    void InitTradeLine();
    void ShowRoute();
    void ShowRoad(int32_t index, ZCImage& line) { SetTransformInfo(TradeLineList[index], line.Object(), 1); }
    void ShowStep(int32_t index, ZCImage& line) { SetTransformInfo(TradeMoveLineList[index], line.Object(), 0.5f); }
    static void SetTransformInfo(const TradeLine& line, SceneObject& target, float size);
    bool IsOnRoute(const Site& site) const { return std::ranges::count(tradeprolist, site.ID32()) > 0; }
    bool MayFollow(int32_t last, const Site& site) const;

    void InitTrade();
    void FollowMerchant();
    void StepOfTrade(const Site& site);
    void CallBack();
    void ReturnAtOnce();
    void Depart();

    void AutoInitTrade();
    void StepOfRun(const Site& site);
    void SettingAutoTrade(const Site& site);
    std::vector<int32_t>& PickedGoods() const;
    void PickGoods(int32_t index);
    void ClosePicker();
    void ShowRunGoods();
    void ConfirmRun();
    void ResetRun();

    UseMapType EUseMapType = UseMapType::GoTo;
    bool isBigMap = false;
    std::vector<const Site*> cities, miracles; // that show
    std::vector<int32_t> openPosts;            // for a march
    std::optional<int32_t> MouseSelectMapArea;
    std::optional<Vector2> startMousePos; // of a press on the map
    float touchDistance = 0;
    bool showsCell = false; // as a tooltip

    MerchantPtr mMerchantInfo;
    int32_t startsAt = 0; // his site when the planning began
    std::shared_ptr<AutoTrade> mAutoTrade;
    const Site* pickerSite = nullptr;  // whose goods are being picked
    std::vector<int32_t> tradeprolist; // the route
    std::vector<TradeLine> TradeLineList, TradeMoveLineList;
};
