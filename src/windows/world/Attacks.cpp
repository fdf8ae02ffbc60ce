/*
 * Lets the player find others in a city and choose the soldiers and food for a march. The
 * soldiers' window keeps two lists, those who stay and those who go; a press on a stack opens a
 * small window for the count, whose answer returns as an event and moves that many across. The
 * list of a city's players is drawn from a cache in CityManage, which the lords' ranking fills for
 * the player's own city, and its rows lead on to attack, mail, card and friendship.
 */
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2R_RankingList.h"
#include "records/saves/Army.h"
#include "save/RoleManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/NumberIn.h"
#include "windows/world/MapWindows.h"

// Attacks of the player's city on that of another player.

namespace MapWindows
{
namespace
{
using Stack = Kestrum::userSoldier;

void ShowStack(ItemCell& cell, const Stack& stack)
{
    cell.ShowPicture("UI2/Item/soldier/" + Number(horeAsset::Instance().GetProperty(stack.soldierId).icon))
        .SetCount(Number(stack.numble));
}
} // namespace

/// How many of a stack go to the other list. Takes the stack (or its kind, with the count last), and 0 for the way to
/// the army or 1 for the way back; tells that way, the kind and the count by "BeltSoldierEvent".
class BeltSoldierPanel final : public HotfixComponent
{
    Control<ItemCell> F_SoldierButton{this, "F_SoldierButton"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &BeltSoldierPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        // The way is argument 1 in both forms, so a bare kind is followed by the way and then the
        // count.
        stack = args.Is<Stack>(0) ? args.Get<Stack>(0) : Stack{args.Get<int32_t>(0), args.Get<int32_t>(2)};
        type = args.Get<int32_t>(1);
        return true;
    }

    bool AddAction() override
    {
        ShowStack(*F_SoldierButton, stack);
        // Starts at the whole stack, so confirming at once moves all of it.
        F_SwitchPage->SetInfo(0, stack.numble, stack.numble);
        return true;
    }

    void Confirm()
    {
        // Moved reads these by position: way, kind, count.
        PlayerManager::Send("BeltSoldierEvent", {type, stack.soldierId, F_SwitchPage->GetValue()});
        CloseMySelf();
    }

    Stack stack;
    int32_t type = 0;
};
PANEL(BeltSoldierPanel)

/// Which soldiers go, and with how much food. Takes the other player, or the row of his city. It works on copies.
class AttackPlayerSoldierPanel final : public HotfixComponent
{
    Control<ZCText> F_TimeText{this, "F_TimeText"}, F_DayText{this, "F_DayText"};
    Control<ZCInputField> F_PInputField{this, "F_PInputField"};
    Control<ZCommonBt> F_AttButton{this, "F_AttButton", &AttackPlayerSoldierPanel::Confirm};
    List<ItemCell> F_SoldierImage{this, "F_SoldierImage", &AttackPlayerSoldierPanel::ShowIn<0>,
                                  &AttackPlayerSoldierPanel::MoveFrom<0>};
    List<ItemCell> F_GrooveImage{this, "F_GrooveImage", &AttackPlayerSoldierPanel::ShowIn<1>,
                                 &AttackPlayerSoldierPanel::MoveFrom<1>};

    bool OnInit(const Args& args) override
    {
        if (args.Count() == 0) return GiveUp();
        const int32_t target =
            args.Is<int32_t>(0) ? args.Get<int32_t>(0) : args.Get<Kestrum::rankingPlayerInfo>(0).cityId;
        // Has to come before place, which reads the city's row without asking whether there is
        // one.
        if (!city_mapAsset::Instance().Find(target)) return false;
        const auto place = [](int32_t cityId)
        {
            const std::vector<float>& pos = city_mapAsset::Instance().GetProperty(cityId).city_pos;
            return pos.size() >= 2 ? Vector2{pos[0], pos[1]} : Vector2{};
        };
        // A quarter of an hour for each unit of distance on the map and one more on top: a
        // distance of 3 gives 3 * 900 + 900 = 3600 seconds, and a distance of 0 still takes 900.
        time = static_cast<int32_t>((place(target) - place(Me().cityId)).Length() * 900 + 900);
        for (const auto& stack : RoleManager::Instance().soldier_list_resp->cityHaveSoldiers)
            lists[0].push_back({stack.soldierId, stack.numble});
        return true;
    }

    bool AddResEvent() override
    {
        On("BeltSoldierEvent", &AttackPlayerSoldierPanel::Moved);
        return true;
    }

    bool AddAction() override
    {
        F_TimeText->SetText(Words::Labelled("1455", Duration(time)));
        F_PInputField->ended.Set(this, [this](const std::string&) { CountFood(); });
        // Has to be set before Refresh, whose CountFood raises this 0 to the least amount the
        // march needs.
        F_PInputField->SetText("0");
        Refresh();
        return true;
    }

    template <int32_t list>
    void ShowIn(int32_t index, ItemCell& cell)
    {
        ShowStack(cell, lists[list][index]);
    }

    template <int32_t list>
    void MoveFrom(int32_t index)
    {
        // The list's number doubles as the way: 0 sends soldiers to the army, 1 brings them back.
        Open("UIPanel/QPH/BeltSoldierPanel", {lists[list][index], list});
    }

    // Takes the count from one list and adds it to the other. With 100 of a kind at home, way 0
    // and count 30 leave 70 in lists[0] and put 30 into lists[1]; way 1 does the reverse.
    void Moved(const Args& args)
    {
        const bool isBack = args.Get<int32_t>(0) != 0;
        const int32_t kind = args.Get<int32_t>(1), count = args.Get<int32_t>(2);
        const auto change = [kind](std::vector<Stack>& list, int32_t by)
        {
            // Makes sure that find has something to return, as its result is used unchecked. An
            // entry that ends at 0, be it new or used up, is dropped again below, so a count of 0
            // leaves no empty stack behind.
            if (std::ranges::count(list, kind, &Stack::soldierId) == 0) list.push_back({kind, 0});
            std::ranges::find(list, kind, &Stack::soldierId)->numble += by;
            std::erase_if(list, [](const Stack& stack) { return stack.numble <= 0; });
        };
        change(lists[isBack], -count);
        change(lists[!isBack], count);
        Refresh();
    }

    void Refresh()
    {
        // Soldiers brought back are added at the end, so those at home are put in order of their
        // kind again. Those who go stay in the order in which they were chosen.
        std::ranges::sort(lists[0], {}, &Stack::soldierId);
        F_SoldierImage->Refurbish(static_cast<int32_t>(lists[0].size()));
        F_GrooveImage->Refurbish(static_cast<int32_t>(lists[1].size()));
        CountFood();
    }

    // Keeps the typed food from falling below what the march eats, then tells how long it lasts.
    // Both reckon with a fixed 10,000 soldiers, not with the chosen ones: 10,000 * 0.00028 is 2.8
    // a second, so a march of 3600 seconds needs about 10,080. More may be typed, and twice that
    // amount lasts for twice the time.
    void CountFood()
    {
        constexpr float eaten = 0.00028f, soldierCount = 10'000; // by one in a second
        const std::optional<int32_t> typed = NumberIn(F_PInputField->Text());
        // Text that isn't a number leaves both fields as they are.
        if (!typed) return;
        const int32_t food = std::max(*typed, static_cast<int32_t>(static_cast<float>(time) * eaten * soldierCount));
        F_PInputField->SetText(Number(food));
        F_DayText->SetText(Say("{0}小时的军粮", {ZCommonFunction::GetTimeHourString(static_cast<int32_t>(
                                                    static_cast<float>(food) / (soldierCount * eaten)))}));
    }

    void Confirm()
    {
        if (lists[1].empty()) return Tip("1454");
        PlayerManager::Send("MarchSoldierListEvent");
        Tip("1453");
        CloseMySelf();
    }

    std::array<std::vector<Stack>, 2> lists; // those who stay, and those who go
    int32_t time = 0;                        // seconds of the march
};
PANEL(AttackPlayerSoldierPanel)

/// The players who are known to live in a city of the map, whose row it takes. The lords' ranking tells of those who
/// have a city like the player's own.
class CityPlayerListPanel final : public HotfixComponent
{
    struct Dweller final : Row
    {
        Control<ZCImage> S_Sex{this, "S_Sex"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_LvText{this, "S_LvText"}, S_GoldText{this, "S_GoldText"};
        Control<SceneObject> S_Obj{this, "S_Obj"};
        Control<ZCommonBt> S_CardButton{this, "S_CardButton", &CityPlayerListPanel::OpenCard};
        Control<ZCommonBt> S_AddButton{this, "S_AddButton", &CityPlayerListPanel::Befriend};
        Control<ZCommonBt> S_AttackButton{this, "S_AttackButton", &CityPlayerListPanel::Attack};
        Control<ZCommonBt> S_MailButton{this, "S_MailButton", &CityPlayerListPanel::Write};
    };
    Control<ZCText> F_RText{this, "F_RText"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    List<Dweller> F_ScrollView{this, "F_ScrollView", &CityPlayerListPanel::ShowPlayer};

    bool OnInit(const Args& args) override
    {
        // Being static, it outlives the window and is shared by all cities. Opening a city that
        // isn't in the cache yet sets it anew, too.
        static int64_t readTime = 0; // of all cities' lists, which hold for an hour
        city = args.Is<int32_t>(0) ? args.Get<int32_t>(0) : args.Get<const city_mapProperty*>(0)->ID32();
        auto& known = CityManage::Instance().cityPlayerList;
        if (!known.contains(city) || ZCommonFunction::GetNetworkTime() - readTime > 3600)
        {
            readTime = ZCommonFunction::GetNetworkTime();
            // Also creates the entry, so that from now on the city counts as known even when its
            // list stays empty.
            known[city].clear();
        }
        return true;
    }

    bool AddAction() override
    {
        F_RText->SetText(Say("1332", {1}));
        ListPlayers();
        // The ranking is asked for the player's own city alone, and just when the cache has
        // nobody; the list of another city is shown as it stands.
        if (players.empty() && city == Me().cityId)
            ZCommonFunction::Send(C2R_RankingList{}, this, &CityPlayerListPanel::TakeLords);
        return true;
    }

    void TakeLords(const R2C_RankingList& reply)
    {
        // The reply tells of lords by the player's own city, so it is dropped if that is no longer
        // the one this window shows.
        if (city != Me().cityId) return;
        auto& known = CityManage::Instance().cityPlayerList[city];
        // The reply replaces the list, so a second one can't enter anybody twice.
        known.clear();
        for (const auto& lord : reply.rankingDatas)
            known.push_back({.userId = static_cast<int32_t>(lord.uid),
                             .userName = lord.name,
                             .leve = lord.lv,
                             .gold = lord.gold,
                             .cityId = city,
                             .sex = unknown});
        ListPlayers();
    }

    void ListPlayers()
    {
        // A copy: the friendship set below doesn't reach the cache, and the buttons' indices keep
        // pointing at the players on display even if the cache changes.
        players = CityManage::Instance().cityPlayerList[city];
        if (city == Me().cityId) // what the ranking told may be an hour old
            for (auto& player : players) player.isFriend = CityManage::Instance().IsFriend(player.userId);
        F_NoText.SetActive(players.empty());
        F_ScrollView->Refurbish(static_cast<int32_t>(players.size()));
    }

    void ShowPlayer(int32_t index, Dweller& row)
    {
        const Kestrum::rankingPlayerInfo& player = players[index];
        // Without a known sex the picture is hidden; the line below would otherwise take -1 for
        // the same as 1, as it tells just 0 from the rest.
        row.S_Sex.SetActive(player.sex != unknown);
        ZCommonFunction::SwitchSprite(*row.S_Sex, player.sex != 0 ? "UI2/Common/nizu" : "UI2/Common/nang");
        row.S_NameText->SetText(player.userName);
        row.S_LvText->SetText("Lv:" + Number(player.leve));
        row.S_GoldText->SetText(Words::Labelled("562", ZCommonFunction::ToCommaNumber(player.gold)));
        // The player can be in the list himself, and his own row goes without this part.
        row.S_Obj.SetActive(player.userId != Me().uid);
        row.S_AddButton.SetActive(player.isFriend != 1);
        row.S_AttackButton.SetActive(player.isFriend != 1);
    }

    // Turns down friends first, then a player who is too low himself, then a target that is. Level
    // 44 is still protected, so both need 45: a player of 45 gets "1506" for a target of 44, and
    // one of 44 gets "1508" whatever the target's level.
    void Attack(int32_t index)
    {
        constexpr int32_t protectedUpTo = 44;
        if (players[index].isFriend == 1) return Tip("1467");
        if (Me().lv <= protectedUpTo) return Tip("1508");
        if (players[index].leve <= protectedUpTo) return Tip("1506");
        Open("UIPanel/QPH/ExpeditionSoldierPanel", {int64_t{players[index].userId}, players[index].cityId, 6});
    }

    void OpenCard(int32_t index) { Open("UIPanel/QPH/PlayerInfoPanel", {players[index]}); }
    void Befriend(int32_t index) { Open("UIPanel/QPH/AddFriendCallPanel", {int64_t{players[index].userId}, "", 0}); }

    void Write(int32_t index)
    {
        Open("UIPanel/QPH/SendMessagePanel", {players[index].userId, players[index].userName});
    }

    // Must differ from 0 and from the other values of sex, as ShowPlayer compares with both.
    static constexpr int32_t unknown = -1; // the ranking doesn't tell the sex
    int32_t city = 0;
    std::vector<Kestrum::rankingPlayerInfo> players;
};
PANEL(CityPlayerListPanel)
} // namespace MapWindows
