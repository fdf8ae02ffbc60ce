/*
 * Lists the player's rooms with a toggle for fighting by themselves. AddAction asks without a
 * handler, and the reply reaches TakeRooms through the subscription in AddResEvent. `Temp` holds
 * the server's last word on the rooms: rows are drawn from it, and Switch finds its room there.
 */
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_AutoSettingMestBoss.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "ui/lists/List.h"
#include "windows/shops/Offers.h"

/// Which of the rooms that the player leads fight by themselves.
class SettingAutoNestBossPanel final : public HotfixComponent
{
    struct Room final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"};
        Control<ZCToggle> S_AutoToggle{this, "S_AutoToggle", &SettingAutoNestBossPanel::Switch};
    };
    List<Room> F_RoomListObj{this, "F_RoomListObj", &SettingAutoNestBossPanel::ShowRoom};

    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool AddResEvent() override
    {
        On(&SettingAutoNestBossPanel::TakeRooms);
        return true;
    }

    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_AutoSettingMestBoss{});
        return true;
    }

    void TakeRooms(const F2C_AutoSettingMestBoss& reply)
    {
        Temp = reply;
        ShowRooms();
    }
    // Kept apart from TakeRooms so that a refused switch can redraw without a new reply.
    void ShowRooms()
    {
        F_NoText.SetActive(Temp.items.empty());
        F_RoomListObj->Refurbish(static_cast<int32_t>(Temp.items.size()));
    }

    void ShowRoom(int32_t index, Room& row)
    {
        row.S_Text1->SetKey(Temp.items[index].name);
        row.S_Text2->SetText(std::to_string(Temp.items[index].level));
        row.S_AutoToggle->SetOn(Temp.items[index].isAuto);
    }

    void Switch(int32_t index, bool isOn)
    {
        const auto& room = Temp.items[index];
        const auto settle = [this](const F2C_MestBossRoomSceletAuto& reply)
        {
            // Switch leaves `Temp` unchanged, so drawing from it turns a refused toggle back to
            // its former state.
            if (reply.error != 0) ShowRooms(); // as it was
        };
        // The coordinates come from the room itself, as this panel is opened for no particular
        // nest.
        ZCommonFunction::Send(
            C2F_MestBossRoomSceletAuto{.roomId = room.roodId, .x = room.x, .y = room.y, .isAuto = isOn}, this, settle);
    }

    F2C_AutoSettingMestBoss Temp;
};
PANEL(SettingAutoNestBossPanel)
