/*
 * Windows for places on the world map: an empty cell, the choice of a city to move there, a beast
 * with its guard, and a post house. OnInit keeps the row or cell that was passed in, and AddAction
 * fills the controls from tables, the map or the player's records. Most actions lead on to another
 * window, such as the march or bishop window, which gets the same cell. Only moving a city and
 * opening a post house send requests from here, and the post house window changes with the
 * server's replies.
 */
#include "common/CodeNames.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_MigrationCity.h"
#include "protocol/C2F_OpenPostHouse.h"
#include "protocol/C2F_PostHouse.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/hover/HintText.h"
#include "windows/world/MapWindows.h"
#include "world/grid/LandKinds.h"
#include "world/WorldManage.h"

namespace MapWindows
{
/// An empty cell of the map, and what can be done there. Takes its data, x and y.
class LandInfoPanel final : public HotfixComponent
{
    Control<ZCRawImage> F_MonImage{this, "F_MonImage"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_PosiontText{this, "F_PosiontText"}, F_DesText{this, "F_DesText"};
    ActionList F_TypeBtn{this, "F_TypeBtn"};

    bool OnInit(const Args& args) override
    {
        if (!args.Is<WorldCellData>(0)) return GiveUp();
        icon = args.Get<WorldCellData>(0).land.Kind();
        x = args.Get<int32_t>(1);
        y = args.Get<int32_t>(2);
        return true;
    }

    bool AddAction() override
    {
        ShowSnapshot(*F_MonImage, WorldManage::CellToWorld(x, y));
        F_NameText->SetText(Words::Labelled("2050", ZCommonFunction::GetLangName(icon)));
        F_PosiontText->SetText(Words::Labelled("2051", CellText(x, y)));
        F_DesText->SetKey(LandKinds::Description(icon));
        // All five actions stay enabled and carry a hint about their conditions where there are
        // some. What can be tested here is tested only on the tap, by the methods they call.
        F_TypeBtn.Offer({
            {"行军", [this] { March(MarchType::WorldMarch, 0, x, y); }},
            {"迁城", [this] { MoveCity(); }, true, "", "迁城只可在自己的国家内迁城。"},
            {"建造庙宇", [this] { BuildTemple(); }, true, "",
             "建造庙宇需建在自己的文明领地内，供奉庙宇可获得文明扩张领地。"},
            {"传播", [this] { SendBishop(EBishopState::Propagate); }, true, "",
             "在自己的领地范围点击进入主教派遣页面，可以派遣主教前往传播，增加文明值。"},
            {"建造营寨", [this] { BuildCamp(); }, true, "",
             "建造营寨可在自己公会所占领的奇迹地区内建造。建造需要花费20万金币，无权限时只可建2个营寨"},
        });
        return true;
    }

    // Reads the cell anew at each call, so a check sees the map as it is now and not as it was
    // when the window opened. Empty when no world map stands.
    std::optional<WorldCellData> Cell() const
    {
        const WorldManage* world = WorldManage::FindInstance();
        return world ? world->GetCellData(x, y) : std::nullopt;
    }

    /// Else a tip says that nothing can be built here.
    bool IsLand() const
    {
        // A cell that can't be found counts as water. The tip is given here, so callers simply
        // stop on false and needn't say anything more.
        const auto cell = Cell();
        const bool isLand = cell && !cell->land.IsWater();
        if (!isLand) Tip("此地不可建造");
        return isLand;
    }

    void MoveCity() const
    {
        if (IsLand()) Open("UIPanel/QPH/RelocationCityListPanel", {x, y});
    }

    void BuildCamp() const
    {
        if (IsLand()) March(MarchType::BuildBarracks, 0, x, y);
    }

    // Checks in turn for land, for territory held by someone else and for a city on the cell, and
    // stops with a tip at the first obstacle. Territory that belongs to nobody, or to the player,
    // lets him go on to the bishop window.
    void BuildTemple() const
    {
        if (!IsLand()) return;
        const auto territory = CityManage::Instance().GetMapTerritory(x, y);
        if (territory && territory->userName != Me().userName) return Tip("此地已被占领");
        // Cell() has a value here, because IsLand has just found the same cell; this line relies
        // on that check coming first.
        if (Cell()->isCity) return Tip("无法建造到这里");
        SendBishop(EBishopState::Create);
    }

    void SendBishop(EBishopState task) const { Open("UIPanel/QPH/BishopWorkPanel", {task, int64_t{0}, x, y}); }

    int32_t icon = 0, x = 0, y = 0;
};
PANEL(LandInfoPanel)

/// Which of the player's cities moves to a cell. Takes its x and y.
class RelocationCityListPanel final : public HotfixComponent
{
    struct City final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_PosText{this, "S_PosText"};
        // The handler belongs to the panel, not to the row, and gets the row's index, which is
        // also the place in cities.
        Control<ZCommonBt> S_Button{this, "S_Button", &RelocationCityListPanel::Move};
    };
    List<City> F_Item{this, "F_Item", &RelocationCityListPanel::ShowCity};

    bool OnInit(const Args& args) override
    {
        cell = {args.Get<int32_t>(0), args.Get<int32_t>(1)};
        cities = CityManage::Instance().mInformBarracksList.cityList;
        // The list of barracks doesn't hold the main city, so it is put in front, with its id left
        // at the default. The list was copied before, so the player's records stay unchanged.
        cities.insert(cities.begin(), {.x = Me().x, .y = Me().y, .cityName = Me().cityName});
        return true;
    }

    bool AddAction() override
    {
        F_Item->Refurbish(static_cast<int32_t>(cities.size()));
        return true;
    }

    void ShowCity(int32_t index, City& row)
    {
        row.S_NameText->SetText(Say("名称：") + cities[index].cityName);
        row.S_PosText->SetText(Say("位置：X:{0} Y:{1}", {cities[index].x, cities[index].y}));
    }

    void Move(int32_t index)
    {
        // The request is built when the button is tapped and held by value in the callback, so it
        // still names the same city and cell when the question about the item has been answered.
        AskForItem(this, ItemKind::Relocation,
                   [this, request = C2F_MigrationCity{.x = cell.x, .y = cell.y, .id = cities[index].id}]
                   { CloseAllOnceAgreed(ZCommonFunction::Send(request)); });
    }

    Vector2Int cell;
    std::vector<ZModel::BarracksCity> cities; // the main one has id 0
};
PANEL(RelocationCityListPanel)

/// A beast on the map, and its guard. Takes its row, x and y.
class WildBeastPanel final : public HotfixComponent
{
    Control<ZCRawImage> F_MonImage{this, "F_MonImage"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_LevelText{this, "F_LevelText"}, F_DesText{this, "F_DesText"};
    Control<TroopSlots> F_TroopsItem{this, "F_TroopsItem"};
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &WildBeastPanel::Hunt};

    bool OnInit(const Args& args) override
    {
        // The snapshot and the beast's place need a standing world map; without one the window
        // isn't opened.
        if (!WorldManage::FindInstance()) return GiveUp();
        proId = args.Get<int32_t>(0);
        cell = {args.Get<int32_t>(1), args.Get<int32_t>(2)};
        return true;
    }

    bool AddAction() override
    {
        constexpr int32_t worldBoss = 76;
        const MonsterProperty& beast = MonsterAsset::Instance().GetProperty(proId);
        ShowSnapshot(*F_MonImage, WorldManage::GetMapTileToWorld(cell));
        F_NameText->SetKey(beast.name);
        F_LevelText->SetText(Number(beast.level));
        F_DesText->SetText(HintText::Lines{Say(beast.describe), HintText::Spoils(beast.res_awards, beast.exp_award)});
        std::vector<ZModel::HeroSoldier> guard;
        // Ordinary beasts get 10 soldiers per level in each troop, whatever the row says: two
        // troops of a level 7 beast show 70 each. Only the world boss uses the amounts of its own
        // row. The last value numbers the troops 1, 2, 3, since it is taken from the size before
        // the new one is added.
        for (const Params& troop : beast.mon_ids)
            guard.push_back({troop.param_0, proId == worldBoss ? troop.param_1 : 10 * beast.level,
                             static_cast<int32_t>(guard.size()) + 1});
        F_TroopsItem->Show(guard, 0, true);
        return true;
    }

    void Hunt() { March(MarchType::ApeBoss, proId, cell.x, cell.y); }

    int32_t proId = 0;
    Vector2Int cell;
};
PANEL(WildBeastPanel)

/// While a post house is open, heroes can be sent there at once. Takes its row.
class PostHousePanel final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"}, F_OpenUnion{this, "F_OpenUnion"};
    Control<Countdown> F_Time{this, "F_Time", &PostHousePanel::HasClosed};
    Control<ZCommonBt> F_OpenBtn{this, "F_OpenBtn", &PostHousePanel::Use};

    bool OnInit(const Args& args) override
    {
        proId = args.Get<int32_t>(0);
        return true;
    }

    bool AddAction() override
    {
        F_NameText->SetKey(City_TradeAsset::Instance().GetProperty(proId).name);
        // The window starts out as closed and the question follows, so it shows something sensible
        // until ShowState has the answer.
        ShowClosed();
        Ask();
        return true;
    }

    void Ask() { ZCommonFunction::Send(C2F_PostHouse{.proId = proId}, this, &PostHousePanel::ShowState); }

    // Brings the texts, countdown and caption back to the closed look but leaves endTime alone, as
    // IsOpen decides by the clock.
    void ShowClosed()
    {
        F_OpenUnion->SetText("");
        F_Time->Clear();
        F_OpenBtn->setName(Say("开启"));
    }

    void HasClosed()
    {
        Debuge::LogError("驿站时间结束");
        ShowClosed();
    }

    void ShowState(const F2C_PostHouse& post)
    {
        F_Time.SetActive(!post.name.empty());
        // Must be stored before the next line, because IsOpen reads it.
        endTime = post.endTime;
        if (!IsOpen()) return ShowClosed();
        F_OpenUnion->SetText(post.name);
        F_Time->Until(endTime);
        F_OpenBtn->setName(Say("传送"));
    }

    // At the very second of endTime the house already counts as closed.
    bool IsOpen() const { return endTime > ZCommonFunction::GetNetworkTime(); }

    // One button does both: it opens a closed house and sends heroes to an open one. The time is
    // tested at the tap and not taken from the caption, so a house that has just run out is opened
    // anew.
    void Use()
    {
        if (!IsOpen()) return OpenIt(0);
        Debuge::LogError("开始传送");
        // No cell is passed; the march window looks it up from the post house's row.
        March(MarchType::Expedition, proId);
    }

    // The first try goes without an item, as 0. If the reply asks for one, Answered puts the
    // question to the player and comes back here with 1.
    void OpenIt(int32_t withItem)
    {
        ZCommonFunction::Send(C2F_OpenPostHouse{.proId = proId, .state = withItem}, this,
                              [this](const F2C_OpenPostHouse& reply) { Answered(reply); });
    }
    void Answered(const F2C_OpenPostHouse& reply)
    {
        if (reply.error != 0) return;
        const bool needsItem = reply.state == 1;
        // A reply without that demand means the state may have changed, so it is asked for again
        // and ShowState draws the result.
        needsItem ? AskForItem(this, ItemKind::PostOrder, [this] { OpenIt(1); }) : Ask();
    }

    int32_t proId = 0;
    int64_t endTime = 0;
};
PANEL(PostHousePanel)
} // namespace MapWindows
