/*
 * Leads touches on the map to windows and requests. A finger that comes down is reported to a
 * facility under it. A click goes to the first that applies: that facility, the colliders under
 * the point, or the bare cell. OnPickItem2D opens sites directly, but gathers people and a temple
 * as choices and shows a menu if there are two or more. On the way a pixel becomes a world point,
 * and that a cell.
 */
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/WorldTables.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "framework/Debuge.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_HeroMoveInfo.h"
#include "protocol/C2F_OtherMerchantInfo.h"
#include "records/online/CityManage.h"
#include "world/roles/ZRInput.h"
#include "world/scene/MapFacilityItem.h"
#include "world/scene/TouchCamera.h"
#include "world/scene/TouchInputController.h"
#include "world/scene/WorldSites.h"
#include "world/WorldManage.h"
#include "world/WorldObjects.h"

/// Decides what a tap on the world map or in the suburb opens. It stands beside the main camera.
class SceneController final : public Component
{
public:
    void OnCreate() override
    {
        // TouchCamera and TouchInputController must already be on this object, as they are fetched
        // from it and used at once.
        Object().Get<TouchCamera>()->rested.Add(this, WorldObjects::SendInformWorldItems);
        TouchInputController& fingers = *Object().Get<TouchInputController>();
        fingers.OnInputClick.Add(this, std::bind_front(&SceneController::OnInputClick, this));
        fingers.OnFingerDown.Add(this, std::bind_front(&SceneController::OnFingerDown, this));
        fingers.OnDragStart.Add(this, [](Vector2, bool) { Debuge::Log("OnDragStart"); });
        fingers.OnDragStop.Add(this, [](Vector2, Vector2) { Debuge::Log("OnDragStop"); });
        fingers.OnPinchStart.Add(this, [](Vector2, float) { Debuge::Log("OnPinchStart"); });
        fingers.OnPinchUpdate.Add(this, [](Vector2, float, float) { Debuge::Log("OnPinchUpdate"); });
        fingers.OnPinchStop.Add(this, [] { Debuge::Log("OnPinchStop"); });
    }

private:
    static void Open(const char* window, const Args& args, WinShowType type = WT_NoClose)
    {
        SceneManager::Instance().ShowWindos(window, type, args);
    }

    static std::optional<WorldCellData> DataOf(Vector2Int cell)
    {
        const WorldManage* world = WorldManage::FindInstance();
        // Empty while there is no world, or when it has no data for the cell; both callers then
        // treat the cell as having no temple.
        const auto data = world ? world->GetCellData(cell.x, cell.y) : std::nullopt;
        if (data)
            Debuge::LogError(fmt::format("cityIcon={} icon={} info.objectIcon={} info.mapId={}", data->cityIcon,
                                         data->land.icon, int{data->land.objectIcon}, data->land.mapId));
        return data;
    }

    Vector2 PointAt(Vector2 pixel) const { return Object().Get<Camera>()->ScreenToWorld(pixel); }

    MapFacilityItem* FacilityAt(Vector2 pixel) const
    {
        for (const Collider* hit : Collider::FindAt(PointAt(pixel)))
            if (auto* facility = hit->Object().Get<MapFacilityItem>()) return facility;
        return nullptr;
    }

    void OnFingerDown(Vector2 pixel)
    {
        Debuge::Log("OnFingerDown");
        // The facility remembers place and time of this press, and measures the Release from
        // OnInputClick against them.
        if (MapFacilityItem* facility = FacilityAt(pixel)) facility->Press(pixel);
    }

    void OnInputClick(Vector2 pixel, bool isDoubleClick, bool isLongTap)
    {
        Debuge::Log(fmt::format("OnInputClick(clickScreenPosition: ({}, {}), isDoubleClick: {}, isLongTap: {})",
                                pixel.x, pixel.y, isDoubleClick, isLongTap));
        if (Object().Get<TouchCamera>()->hasCaught) return;
        // Ends here even if the facility finds the touch too long for a tap, so nothing else under
        // the finger opens by mistake.
        if (MapFacilityItem* facility = FacilityAt(pixel)) return facility->Release(pixel);
        const Vector2 point = PointAt(pixel);
        if (const std::vector<Collider*> hits = Collider::FindAt(point); !hits.empty())
        {
            // Only the first hit becomes the selection, though all hits are considered for
            // opening.
            Select(hits.front()->Object(), isLongTap);
            return OnPickItem2D(hits);
        }
        Deselect();
        const Vector2Int cell = WorldManage::GetMapWorldToTile(point);
        Debuge::Log(fmt::format("({}, {})", cell.x, cell.y));
        Debuge::LogError(fmt::format("({}, {})", point.x, point.y));
        const auto data = DataOf(cell);
        if (!data) return;
        // A temple comes before the land. The land's own window opens only where there is no city
        // and no unit: a cell with land.unit 3 and no temple opens nothing.
        if (data->templeId != 0)
            OpenTemple(*data, cell);
        else if (data->cityIcon <= 0 && data->cityUid <= 0 && data->land.unit == 0)
            Open("UIPanel/QPH/LandInfoPanel", {*data, cell.x, cell.y});
    }

    void Select(SceneObject& object, bool isLongTap)
    {
        // A second tap on the same object keeps the selection, so no deselection is logged between
        // the two.
        if (selected.Get() != &object) Deselect();
        selected = &object;
        Debuge::Log("OnPickableTransformSelected() - pickableTransform: " + object.Name());
        Debuge::Log(fmt::format("OnPickableTransformSelectedExtended() - SelectedTransform: {}, IsLongTap: {}",
                                object.Name(), isLongTap));
    }

    void Deselect()
    {
        // Emptied in the same step, so another Deselect right after logs nothing.
        if (const Handle<SceneObject> last = std::exchange(selected, {}))
            Debuge::Log("OnPickableTransformDeselected() - pickableTransform: " + last->Name());
    }

    /// Sites open at once; of several people and a temple the player chooses.
    void OnPickItem2D(const std::vector<Collider*>& hits)
    {
        const std::string& name = hits.front()->Object().Name();
        Debuge::LogError(" 点到了=" + name);
        Debuge::Log("Picked a 2D collider: " + name);
        BarItemBtn menu;
        std::vector<std::function<void()>> choices;
        for (const Collider* hit : hits)
        {
            Debuge::LogError("射线=" + hit->Object().Name());
            // Doesn't end the loop: a site and a single person under the finger both open.
            if (const auto* site = hit->Object().Get<MapCityUnit>()) OpenSite(*site);
            const auto* figure = hit->Object().Get<RoleBehaviour>();
            // A figure whose role has left the table gives none, and is passed over.
            if (const Role* role = figure ? ZRInput::Instance().GetRole(figure->HeroId) : nullptr)
            {
                menu.TextList.push_back(role->Data().name + "(" + role->Data().Lord() + ")"); // others may be called so
                // Takes a copy of the record, because the role may be gone by the time the player
                // chooses.
                choices.emplace_back([data = role->Data(), job = role->JobType] { OpenRole(data, job); });
            }
        }
        // Taken from where the first object stands, not from the tapped point, which can lie over
        // a neighbouring cell.
        const Vector2Int cell = WorldManage::GetMapWorldToTile(hits.front()->Object().WorldPosition().Flat());
        if (const auto data = DataOf(cell); data && data->templeId != 0)
        {
            menu.TextList.push_back(ZCommonFunction::TranslationString("庙宇"));
            // Each entry in TextList needs its action at the same index here, so the two lists
            // must grow together.
            choices.emplace_back([=] { OpenTemple(*data, cell); });
        }
        // A single choice needs no question. With none, the next line returns as well.
        if (choices.size() == 1) choices[0]();
        if (choices.size() < 2) return;
        // The index is the order of gathering: after two heroes, the temple is 2. The menu
        // outlives this call, so it takes its own copy of the choices.
        menu.mAction = [choices](int32_t index, ZCommonBt&) { choices.at(index)(); };
        SceneManager::Instance().CloseWindos("UIPanel/QPH/BtnHintPanel");
        BarItemBtn::Ask(this, std::move(menu), "ShowFunItemPanel");
    }

    static void OpenTemple(const WorldCellData& data, Vector2Int cell)
    {
        Open("UIPanel/QPH/TempleInfoPanel", {true, data, cell.x, cell.y});
    }

    static void OpenSite(const MapCityUnit& site)
    {
        // The castle's window gets this world position, whereas the boss's gets the cell itself.
        const Vector2 place = WorldManage::GetMapTileToWorld(site.cell);
        if (site.mCityType == CityType::Boss)
            Open("UIPanel/QPH/WildBeastPanel", {site.CityId, site.cell.x, site.cell.y}, WT_Normal);
        if (site.mCityType == CityType::Nest) Open("UIPanel/QPH/NestBossPanel", {site.CityId}, WT_Normal);
        if (site.mCityType == CityType::Castle) Open("UIPanel/QPH/PlayerCastleInfoPanel", {site.Key, place.x, place.y});
        // Only for a City is CityId looked up in the table of trading cities, so the other types
        // must have left by here.
        if (site.mCityType != CityType::City) return;
        const int32_t type = City_TradeAsset::Instance().GetProperty(site.CityId).type;
        // Types are ordered around kPostHouse: the same is a post house, a greater one a miracle,
        // a smaller one a trading city.
        Open(type == kPostHouse  ? "UIPanel/QPH/PostHousePanel"
             : type > kPostHouse ? "UIPanel/QPH/MiraclePanel"
                                 : "UIPanel/QPH/TradingCityPanel",
             {site.CityId}, WT_Normal);
    }

    static void OpenRole(const RoleData& role, RoleJob job)
    {
        const CityManage& city = CityManage::Instance();
        const bool isOwn = role.uid == city.mUserData.uid;
        // The order of cases matters. Any hero is asked of the server, whoever owns him;
        // strangers' bishops open from the copied record, and strangers' merchants are asked for.
        // What remains is the player's own, looked up in CityManage, and a merchant who isn't
        // found there opens nothing.
        if (job == RoleJob::Hero)
            ZCommonFunction::Send(C2F_HeroMoveInfo{.uid = role.uid, .heroId = role.entityId});
        else if (job == RoleJob::Bishop && !isOwn)
            Open("UIPanel/QPH/BishopWorldInfoPanel", {role});
        else if (!isOwn)
            ZCommonFunction::Send(C2F_OtherMerchantInfo{.uid = role.uid, .mid = role.entityId});
        else if (const auto bishop = city.GetBishopNull(role.entityId); bishop && job == RoleJob::Bishop)
            Open("UIPanel/QPH/BishopInfoPanel", {bishop});
        else if (const auto merchant = city.GetMerchantNull(role.entityId))
            Open("UIPanel/QPH/MerchantInfoPanel", {merchant});
    }

    Handle<SceneObject> selected; // what the last tap has met
};
COMPONENT(SceneController)
