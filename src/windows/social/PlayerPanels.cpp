/*
 * Offers what can be done with a player of a ranking, and renames the lord. PlayerBtnPanel and
 * PlayerInfoPanel keep the id from their arguments and lead on to a friend request, a visit or an
 * attack. For the attack both go through AttackPlayer, which tests the levels of the two sides.
 * PlayerBtnPanel can also show his city on the map. RenamePanel stands apart and checks the typed
 * name before it goes on to OwnLooks.
 */
#include "city/economy/CityAffairs.h"
#include "common/Questions.h"
#include "common/Texts.h"
#include "engine/controls/ZCInputField.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "login/OwnLooks.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "records/TextProtocol.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/world/MapWindows.h"

namespace
{
void AttackPlayer(int64_t uid, int32_t hisLevel)
{
    constexpr int32_t leastLevel = 45;
    // The lord's own level comes first: at 44 he gets tip 1508, whatever hisLevel is. From 45 on,
    // an opponent of 44 gives 1506, and 45 against 45 opens the panel.
    if (Hud::Lord().lv < leastLevel) return Offers::Tip("1508");
    if (hisLevel < leastLevel) return Offers::Tip("1506");
    Hud::Open("ExpeditionSoldierPanel", WT_NoClose, {uid});
}
} // namespace

/// What can be done with a player of a ranking. Takes his id, his level and his city's cell.
class PlayerBtnPanel final : public HotfixComponent
{
    Control<ZCommonBt> befriend{this, "Button1", &PlayerBtnPanel::Befriend},
        attack{this, "Button2", &PlayerBtnPanel::Attack};
    Control<ZCommonBt> visit{this, "Button3", &PlayerBtnPanel::Visit}, locate{this, "Button4", &PlayerBtnPanel::Locate};

    bool OnInit(const Args& args) override
    {
        // Callers must keep to this order. Level, x and y are all int32_t, so a swap among them
        // would pass unnoticed.
        uid = args.Get<int64_t>(0);
        lv = args.Get<int32_t>(1);
        x = args.Get<int32_t>(2);
        y = args.Get<int32_t>(3);
        return true;
    }

    void Befriend()
    {
        Hud::Open("AddFriendCallPanel", WT_NoClose, {uid});
        CloseMySelf();
    }

    void Attack()
    {
        const auto& wall = RoleManager::Instance().mWonders->gateWall;
        if (CityManage::Instance().IsFriend(uid)) return Offers::Tip("1467");
        // The wall must be there and at its last index. At 3 of 5 this tip comes, and the levels
        // aren't even tested.
        if (!wall || wall->index != wall->maxIndex) return Offers::Tip("1372");
        AttackPlayer(uid, lv);
    }

    void Visit()
    {
        // With the lord's own id nothing happens.
        if (uid != Hud::Lord().uid) CityAffairs::DownloadedSceneFile(uid);
    }

    void Locate()
    {
        // The members x and y are read after this, so the panel has to exist until the method
        // returns.
        CloseMySelf();
        SceneManager::Instance().CloseWindos("");
        MapWindows::GoToCell(x, y);
    }

    int64_t uid = 0;
    int32_t lv = 0, x = 0, y = 0;
};
PANEL(PlayerBtnPanel)

/// A ranked player's card. Takes his rankingPlayerInfo or, where only that is at hand, his id.
class PlayerInfoPanel final : public HotfixComponent
{
    List<ZCommonBt> F_Btn{this, "F_Btn", &PlayerInfoPanel::ShowAction, &PlayerInfoPanel::Act};

    // Act tells the buttons apart by their place here: 0 for friendship, 1 for a visit, 2 for an
    // attack. Both must change together.
    static constexpr const char* labels[] = {"1330", "1391", "1466"};

    bool OnInit(const Args& args) override
    {
        // The record is tried first; a plain id is taken only if it was passed as int32_t.
        if (args.Is<Kestrum::rankingPlayerInfo>(0))
            info = args.Get<Kestrum::rankingPlayerInfo>(0);
        else if (args.Is<int32_t>(0))
            info.userId = args.Get<int32_t>(0);
        // Without an id there is nobody to act on, so the window closes and false is returned.
        if (info.userId == 0) CloseMySelf();
        return info.userId != 0;
    }
    bool AddAction() override
    {
        F_Btn->Refurbish(std::ssize(labels));
        return true;
    }

    void ShowAction(int32_t index, ZCommonBt& button) { button.setName(Offers::Say(labels[index])); }

    void Act(int32_t index)
    {
        // A copy for the question below, whose answer then needs nothing from this panel.
        const int64_t uid = info.userId;
        // A visit is open to friends and others alike, so it comes before the test of isFriend.
        // After it, a friend gives tip 1468 for place 0 and 1467 for place 2.
        if (index == 1)
            HintData::Ask(this, {.hint = Offers::Say("1391"),
                                 .describe = Offers::Say("1393"),
                                 .mConfirm = [uid] { PlayerManager::Send("PayAVisitPlayerEvent", {uid}); }});
        else if (info.isFriend == 1)
            Offers::Tip(index == 0 ? "1468" : "1467");
        else if (index == 0)
            Hud::Open("AddFriendCallPanel", WT_NoClose, {uid});
        else
            AttackPlayer(uid, info.leve);
    }

    Kestrum::rankingPlayerInfo info;
};
PANEL(PlayerInfoPanel)

/// A new name for the lord, for crystals.
class RenamePanel final : public HotfixComponent
{
    Control<ZCInputField> F_BenameInputField{this, "F_BenameInputField"};
    Control<ZCommonBt> F_BenameYesButton{this, "F_BenameYesButton", &RenamePanel::Confirm};

    void Confirm()
    {
        const std::string& name = F_BenameInputField->Text();
        // A count of 14 passes, 15 doesn't. Each test returns with its own tip, so the player sees
        // the first fault only, and ChooseName is reached just with a name that fits and at least
        // 200 crystals.
        if (ZCommonFunction::GetTxtCount(name) > 14) return Offers::Tip("1292");
        if (name.empty()) return Offers::Tip("1293");
        if (Hud::Lord().crystal < 200) return Offers::Tip("1161");
        CloseOnceAgreed(OwnLooks::ChooseName(name));
    }
};
PANEL(RenamePanel)
