/*
 * Lists the rooms of one nest and starts what can be done with them. AskRooms sends the nest's
 * row, TakeRooms keeps the answer in `rooms`, and ShowRoom draws from it; the buttons of a row use
 * their index in the same vector. Fighting, quitting and entering an open room are sent straight
 * from here, while looking, creating, recalling, marching and entering by password each open
 * another window.
 */
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "protocol/MestBossRoom.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/shops/Offers.h"
#include "world/MarchType.h"

/// The hall of one nest: the rooms in which up to three heroes gather to fight it. Requests about a nest carry its row
/// as both `x` and `y`.
class NestBossPanel final : public HotfixComponent
{
    struct Room final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
            S_Text4{this, "S_Text4"};
        Control<ZCommonBt> S_Button{this, "S_Button", &NestBossPanel::Fight};
        Control<ZCommonBt> S_Button1{this, "S_Button1", &NestBossPanel::Look};
        Control<ZCommonBt> S_Button2{this, "S_Button2", &NestBossPanel::Join};
        Control<ZCommonBt> S_Button3{this, "S_Button3", &NestBossPanel::Quit};
    };
    List<Room> F_RoomListObj{this, "F_RoomListObj", &NestBossPanel::ShowRoom};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCText> F_ResText{this, "F_ResText"}, F_LevelText{this, "F_LevelText"};
    Control<ZCommonBt> F_CreateButton{this, "F_CreateButton", &NestBossPanel::Create};
    Control<ZCommonBt> F_RecallButton{this, "F_RecallButton", &NestBossPanel::Recall};
    Control<ZCommonBt> F_MarchButton{this, "F_MarchButton", &NestBossPanel::March};
    Control<ZCommonBt> F_RefreshButton{this, "F_RefreshButton", &NestBossPanel::Refresh};

    bool OnInit(const Args& args) override
    {
        proid = args.Get<int32_t>(0);
        return true;
    }

    bool AddAction() override
    {
        // The rooms arrive later by TakeRooms; the texts below come from the local table and need
        // no reply.
        AskRooms();
        const MonsterProperty& nest = MonsterAsset::Instance().GetProperty(proid);
        F_ResText->SetKey(nest.describe);
        F_LevelText->SetText(fmt::format("Lv{}", nest.level));
        return true;
    }

    void AskRooms()
    {
        ZCommonFunction::Send(C2F_MestBossRooms{.x = proid, .y = proid}, this, &NestBossPanel::TakeRooms);
    }
    static void Open(const char* window, const Args& args)
    {
        SceneManager::Instance().ShowWindos(window, WT_NoClose, args);
    }

    void TakeRooms(const F2C_MestBossRooms& reply)
    {
        // The copy must be in place before Refurbish, because ShowRoom reads `rooms` by index.
        rooms = reply.items;
        F_NoText.SetActive(rooms.empty());
        F_RoomListObj->Refurbish(static_cast<int32_t>(rooms.size()));
    }

    void ShowRoom(int32_t index, Room& row)
    {
        const ZModel::MestBossRoom& room = rooms[index];
        row.S_Text1->SetText(room.captainName);
        row.S_Text2->SetText(room.playerName);
        row.S_Text3->SetKey(room.isWar ? "战斗中" : "准备中");
        row.S_Text4->SetText(fmt::format("{}/3", room.count));
        // These two buttons depend on the player's part in the room: the captain may start the
        // fight, and whoever has a hero inside may quit.
        ZCommonFunction::Refuse(row.S_Button.Object(), room.isCaptain ? "" : "只有房主能开战。");
        ZCommonFunction::Refuse(row.S_Button3.Object(), room.isHaveMe ? "" : "您没有英雄在这个房间。");
    }

    void Fight(int32_t index)
    {
        const ZModel::MestBossRoom& room = rooms[index];
        // The button stays usable for the captain during a fight, so this case is answered with a
        // tip instead of a request.
        if (room.isWar) return Offers::Tip("战斗已经开始，打完才能再开战。");
        ZCommonFunction::Send(
            C2F_MestBossRoomBeginWar{.roomId = room.roomId, .x = proid, .y = proid, .count = room.count});
    }

    void Join(int32_t index)
    {
        const ZModel::MestBossRoom& room = rooms[index];
        // A room holds three: with a count of 2 one more may enter, with 3 the tip is shown.
        if (room.count > 2) return Offers::Tip("1904");
        // The leading 1 tells the password panel that a room's id follows. That panel then sends
        // the request to join, so nothing more is sent here.
        if (room.isPassword) return Open("UIPanel/QPH/MestBossRoomPasswordPanel", {1, room.roomId, proid, proid});
        ZCommonFunction::Send(C2F_AddMestBossRoom{.roomId = room.roomId, .x = proid, .y = proid});
    }

    void Quit(int32_t index)
    {
        // No hero is named here, unlike in LookNestBossRoomPanel, which fills in `heroId` for the
        // same message.
        ZCommonFunction::Send(C2F_QuitMestBossRoom{.roomId = rooms[index].roomId, .x = proid, .y = proid});
    }

    void Look(int32_t index) { Open("UIPanel/QPH/LookNestBossRoomPanel", {rooms[index].roomId, proid, proid}); }
    // The leading 0 means a new room, so the coordinates follow at once without an id.
    void Create() { Open("UIPanel/QPH/MestBossRoomPasswordPanel", {0, proid, proid}); }
    void Recall() { Open("UIPanel/QPH/NestBossHeroBackPanel", {proid, proid}); }
    void March() { Open("UIPanel/QPH/MarchPanel", {MarchType::MassNestBoss, int64_t{proid}, proid, proid}); }

    void Refresh()
    {
        // Presses in quick succession are dropped: after one at second 100, another at 101 does
        // nothing and one at 102 asks again. `refreshTime` starts at 0, so the first press goes
        // through.
        if (ZCommonFunction::GetNetworkTime() - refreshTime <= 1) return;
        refreshTime = ZCommonFunction::GetNetworkTime();
        AskRooms();
    }

    int32_t proid = 0;
    int64_t refreshTime = 0;
    std::vector<ZModel::MestBossRoom> rooms;
};
PANEL(NestBossPanel)
