/*
 * Draws the small map and turns taps, typed cells and icons on it into jumps on the large one. Two
 * routines watch the camera: one rebuilds the city icons around the view, the other moves the
 * frame of the view. The icon pass also stores the part of the world it covers, and a tap on the
 * map is converted back with that same rectangle, so the two must agree. The block also reacts to
 * server events for territory, suburb facilities, scouting reports and alms.
 */
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "protocol/C2F_GetPlayerSuburbDatas.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/world/MapWindows.h"
#include "world/Journeys.h"
#include "world/scene/MapFacilityItem.h"
#include "world/scene/WorldTiles.h"
#include "world/WorldObjects.h"

namespace MapWindows
{
/// The block of the main screen for the maps outside: the cities around the view, the way to any cell, and the suburb's
/// facilities.
class MainMiniMap final : public HotfixComponent
{
    Control<ZCInputField> F_XInputField{this, "F_XInputField"}, F_YInputField{this, "F_YInputField"};
    Control<ZCommonBt> F_HomeButton{this, "F_HomeButton", &MainMiniMap::GoHome};
    Control<ZCommonBt> F_GoButton{this, "F_GoButton", &MainMiniMap::GoToTyped};
    Control<ZCommonBt> F_MapButton{this, "F_MapButton", &MainMiniMap::GoToTapped};
    Control<ZCToggle> F_TerritoryToggle{this, "F_TerritoryToggle", &MainMiniMap::ShowTerritory};
    Control<SceneObject> F_SmapObjs{this, "F_SmapObjs"};
    List<ZCommonBt> F_SmapObj{this, "F_SmapObj", &MainMiniMap::ShowIcon, &MainMiniMap::GoToIcon};

    struct MapInfo
    {
        Vector2 share, world; // where on the small map, and on the large one
        bool isOwn;
    };

    bool AddResEvent() override
    {
        // New buildings can arrive while the camera stands still, when the routines below would
        // not redraw the icons.
        On("F2C_InformWorldBuildins", &MainMiniMap::SetDingWeiMap);
        On("F2C_InformTerritoryPos", &MainMiniMap::RedrawTerritory);
        On("F2C_GetPlayerSuburbDatas", &MainMiniMap::ShowFacilities);
        On("F2C_ReconnoitreCityInfo", &MainMiniMap::ShowScouting);
        On("F2C_GiveInCharity", &MainMiniMap::AlmsGiven);
        On("F2C_RenameName", &MainMiniMap::LookAgain); // who walks there has his name below him
        return true;
    }

    bool AddAction() override
    {
        if (IsInSuburb()) ZCommonFunction::Send(C2F_GetPlayerSuburbDatas{});
        if (const WorldTiles* tiles = WorldTiles::FindInstance()) F_TerritoryToggle->SetOn(tiles->IsShowTerritory());
        // The two entries name the same objects in swapped places, so each button undoes what the
        // other did.
        Hud::BindFolds(*mUiPlane, {{"F_SmapsignOpenButton", {"F_SmTaskingImage"}, {"F_SmapsignOpenButton"}},
                                   {"F_SmapsignCloseButton", {"F_SmapsignOpenButton"}, {"F_SmTaskingImage"}}});
        StartCoroutine(OnCameraMoves(&MainMiniMap::WorldLoadMapIcon));
        StartCoroutine(OnCameraMoves(&MainMiniMap::WorldLoadMapIcons));
        return true;
    }

    static bool IsInSuburb() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_Suburb; }

    void ShowFacilities()
    {
        // The answer comes some time after the request, so the scene is checked again before
        // facilities are drawn.
        if (IsInSuburb()) MapFacilityItem::ShowAll();
    }
    // The event's arguments go to the report window unchanged. The castle window that sent the
    // scout may be closed by then.
    void ShowScouting(const Args& args) { Open("UIPanel/QPH/ReconnoitreCityPanel", args); }
    void AlmsGiven() { Tip("施舍成功"); }
    void LookAgain() { WorldObjects::SendInformWorldItems(); }

    /// Looks once a second. Each who listens has his own last view.
    Routine OnCameraMoves(void (MainMiniMap::*follow)())
    {
        // exchange stores the current view and returns the one before, so follow runs only after a
        // change. The first look compares with an empty rectangle and thus draws at once. While
        // there is no camera, seen is left alone and the next second tries again. With one shared
        // seen, the first routine to look would hide the change from the other.
        for (Rectangle seen;; co_await RealSeconds(1))
            if (const Camera* camera = Camera::Main(); camera && std::exchange(seen, camera->View()) != camera->View())
                (this->*follow)();
    }

    /// The frame of the view on a scene of 200 by 64 units. The world is larger: there it is beyond the small map.
    void WorldLoadMapIcons()
    {
        const Vector3 camera = Camera::Main()->Object().WorldPosition();
        // Shifts the scene's corner to 0 and scales it to the small map of 245 by 90: 200 units
        // times 1.225 are 245, and 64 times 1.4 are 89.6. A camera at 0, 0 gives 122.5, 70, and
        // the frame reaches from 110.5, 62 to 134.5, 78. The camera is not tested here because
        // OnCameraMoves has just done so.
        const Vector2 place{(camera.x + 100) * 1.225f, (camera.y + 50) * 1.4f};
        F_SmapObjs->SetRect({{}, {}, place - Vector2{12, 8}, place + Vector2{12, 8}});
        F_SmapObjs.SetActive(Rectangle{0, 0, 245, 90}.Contains(place));
    }

    void WorldLoadMapIcon()
    {
        const WorldManage* world = WorldManage::FindInstance();
        if (!world || !Camera::Main()) return;
        const Rectangle view = Camera::Main()->View();
        // The view is widened by 3 to the left and below and by 2.5 on the opposite sides, so
        // cities just outside it still show. A view from 10 to 30 becomes 7 to 32.5.
        area = {view.x - 3, view.y - 3, view.width + 5.5f, view.height + 5.5f};
        icons.clear();
        const auto add = [&](int32_t x, int32_t y, bool isOwn)
        {
            const Vector2 place = WorldManage::CellToWorld(x, y);
            // The position is kept as a share of the area, from 0 to 1: at x 19.75 in an area from
            // 7 to 32.5 it is 0.5. The world position is kept beside it so that GoToIcon needs no
            // conversion back.
            if (area.Contains(place))
                icons.push_back({{(place.x - area.x) / area.width, (place.y - area.y) / area.height}, place, isOwn});
        };
        for (const auto& city : WorldObjects::GetMapCityList()) add(city->x, city->y, city->uid == Me().uid);
        for (const auto& [cell, marks] : world->marks)
            if (marks.cityIcon >= 1) add(cell.first, cell.second, false);
        F_SmapObj->Refurbish(static_cast<int32_t>(icons.size()));
    }

    void ShowIcon(int32_t index, ZCommonBt& icon)
    {
        // Both anchors are the same point, so the icon keeps its 22 by 22 size whatever the size
        // of the map.
        icon.Object().SetRect({icons[index].share, icons[index].share, {-11, -11}, {11, 11}});
        icon.setSpriteName(icons[index].isOwn ? "UI2/Common/53_ziji" : "UI2/Common/216_wanjia");
    }

    void GoToIcon(int32_t index)
    {
        const Vector2 place = icons[index].world;
        Debuge::Log(fmt::format("点到了=({}, {})", place.x, place.y));
        Journeys::LoadWorldScenen(place.x, place.y);
    }

    void SetDingWeiMap()
    {
        if (!Camera::Main()) return;
        WorldLoadMapIcon();
        // The icons are renewed in any case, but the coordinates are not written while either
        // field has the focus, or they would replace what the player is typing.
        if (F_XInputField->HasFocus() || F_YInputField->HasFocus()) return;
        const Vector2Int cell = WorldManage::GetMapWorldToTile(Camera::Main()->Object().WorldPosition().Flat());
        F_XInputField->SetText(Number(cell.x));
        F_YInputField->SetText(Number(cell.y));
    }

    void GoHome() { GoToCell(Me().x, Me().y); }

    void GoToTyped()
    {
        // An empty field stands for the home coordinate, and text that is no number for 0. With
        // home at 50, 80, an empty x and 120 typed for y, the view goes to 50, 120.
        const auto typed = [](const ZCInputField& field, int32_t home)
        { return field.Text().empty() ? home : NumberIn(field.Text()).value_or(0); };
        GoToCell(typed(*F_XInputField, Me().x), typed(*F_YInputField, Me().y));
    }

    void GoToTapped()
    {
        const Rectangle map = Canvas::AreaOnScreen(F_MapButton.Object());
        const Vector2 tap = Input::PointerPosition();
        // The reverse of the share in WorldLoadMapIcon. A tap at 150 on a map that starts at 100
        // and is 200 wide is a quarter across; in an area from 7 with width 25.5 that is 13.375.
        // It relies on the area from the last icon pass.
        Journeys::LoadWorldScenen(area.x + (tap.x - map.x) / map.width * area.width,
                                  area.y + (tap.y - map.y) / map.height * area.height);
    }

    void ShowTerritory(bool isShown)
    {
        if (WorldTiles* tiles = WorldTiles::FindInstance()) tiles->SettingShowTerritory(isShown);
    }

    void RedrawTerritory()
    {
        if (WorldTiles* tiles = WorldTiles::FindInstance()) tiles->RedrawTerritory();
    }

    Rectangle area; // of the large map, that the small one shows
    std::vector<MapInfo> icons;
};
PANEL(MainMiniMap)
} // namespace MapWindows
