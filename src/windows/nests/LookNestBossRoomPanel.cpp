/*
 * Shows the heroes of one room and lets a lord take them out or clear their waiting time. The
 * opener's arguments become `request`, which AddAction sends; TakeRoom keeps the reply in `Temp`
 * and redraws the list, and ShowMember fills a row from it. A row's buttons come back with its
 * index, which is looked up in `Temp.items`, so the list and `Temp` must change together.
 */
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_MestBossRoomHeros.h"
#include "protocol/C2F_NestBossHeroClearCD.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "records/online/CityManage.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/nests/NestHero.h"
#include "windows/shops/Offers.h"

/// The heroes in a nest's room. Its leader may remove them, and each lord may withdraw his own.
class LookNestBossRoomPanel final : public HotfixComponent
{
    struct Member final : NestHero
    {
        Control<ZCommonBt> S_Button1{this, "S_Button1", &LookNestBossRoomPanel::Remove};
        Control<ZCommonBt> S_Button2{this, "S_Button2", &LookNestBossRoomPanel::Withdraw};
        Control<ZCommonBt> S_Button3{this, "S_Button3", &LookNestBossRoomPanel::ClearCoolDown};
    };
    List<Member> F_RoomListObj{this, "F_RoomListObj", &LookNestBossRoomPanel::ShowMember};
    Control<ZCToggle> F_AutoToggle{this, "F_AutoToggle"};
    Control<ZCText> F_ResText{this, "F_ResText"}, F_LevelText{this, "F_LevelText"}, F_ZebiaoText{this, "F_ZebiaoText"};

    bool OnInit(const Args& args) override
    {
        request = {.roomId = args.Get<int64_t>(0), .x = args.Get<int32_t>(1), .y = args.Get<int32_t>(2)};
        return true;
    }

    bool AddAction() override
    {
        F_AutoToggle->SetOn(false);
        // The toggle merely shows the room's setting: it is refused here to everyone, the leader
        // included.
        ZCommonFunction::Refuse(F_AutoToggle.Object(), "由房主的管家设置。");
        ZCommonFunction::Send(request, this, &LookNestBossRoomPanel::TakeRoom);
        return true;
    }

    static bool IsPlayer(int64_t uid) { return uid == CityManage::Instance().mUserData.uid; }

    void TakeRoom(const F2C_MestBossRoomHeros& reply)
    {
        // SendOut pairs `request.roomId` with a hero from `Temp`, so a reply about another room
        // must not get in.
        if (reply.roomId != request.roomId) return;
        Temp = reply;
        F_AutoToggle->SetOn(Temp.isAuto);
        F_ResText->SetText(Temp.playerName);
        F_LevelText->SetKey(Temp.isPassword ? "密码加入" : "公开加入");
        F_ZebiaoText->SetText(fmt::format("{}/3", Temp.items.size()));
        F_RoomListObj->Refurbish(static_cast<int32_t>(Temp.items.size()));
    }

    void ShowMember(int32_t index, Member& row)
    {
        const auto& hero = Temp.items[index];
        // For the leader, his own hero is the one flagged isCaptain; for other lords the uid
        // decides. A further hero of the leader's without that flag therefore counts as not his
        // own here, and goes out by the first button.
        const bool leads = IsPlayer(Temp.uid), isOwn = leads ? hero.isCaptain : IsPlayer(hero.uid);
        row.Show(hero);
        // An empty reason leaves the button usable.
        ZCommonFunction::Refuse(row.S_Button1.Object(), !leads  ? "只有房主能移出别人。"
                                                        : isOwn ? "这是您自己的英雄。"
                                                                : "");
        ZCommonFunction::Refuse(row.S_Button2.Object(), isOwn ? "" : leads ? "房主请按移出。" : "这是别人的英雄。");
        ZCommonFunction::Refuse(row.S_Button3.Object(), leads || isOwn ? "" : "这是别人的英雄。");
    }

    // Returns the number of the request, so that Withdraw can wait for its answer.
    int32_t SendOut(int32_t index)
    {
        return ZCommonFunction::Send(C2F_QuitMestBossRoom{
            .roomId = request.roomId, .x = request.x, .y = request.y, .heroId = Temp.items[index].heroId});
    }

    void Remove(int32_t index)
    {
        if (IsPlayer(Temp.uid)) SendOut(index);
    }

    void Withdraw(int32_t index)
    {
        if (!IsPlayer(Temp.items[index].uid)) return;
        // This local hides the member `request`, but SendOut still reads the member.
        const int32_t request = SendOut(index);
        // If the leader himself withdraws, the panel closes once the server agrees; for another
        // lord it stays open.
        if (IsPlayer(Temp.uid)) CloseOnceAgreed(request);
    }

    void ClearCoolDown(int32_t index)
    {
        // The id is copied now, because a later reply may have replaced `Temp` by the time `clear`
        // runs.
        const auto clear = [this, heroId = Temp.items[index].heroId]
        {
            if (!IsPlayer(Temp.uid) && !CityManage::Instance().GetHeroble(heroId)) return Offers::Tip("1831");
            ZCommonFunction::Send(C2F_NestBossHeroClearCD{.heroId = heroId});
        };
        AskForItem(this, ItemKind::Recovery, clear);
    }

    C2F_MestBossRoomHeros request;
    F2C_MestBossRoomHeros Temp;
};
PANEL(LookNestBossRoomPanel)
