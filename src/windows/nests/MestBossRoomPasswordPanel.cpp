/*
 * Asks for one password and uses it either to create a room or to enter an existing one. Whether
 * `roomId` holds a value decides the case throughout: which arguments are read, which title is
 * shown and which message Confirm sends.
 */
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/shops/Offers.h"

/// The password of a nest's room: for a new one (0, x, y), or to join one (1, room, x, y).
class MestBossRoomPasswordPanel final : public HotfixComponent
{
    Control<ZCText> F_Title_Text{this, "F_Title_Text"};
    Control<ZCInputField> F_NameInputField{this, "F_NameInputField"};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &MestBossRoomPasswordPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        // This must come first, since the room's id moves the coordinates on by one: (0, x, y) has
        // x at 1, (1, room, x, y) has it at 2.
        if (args.Get<int32_t>(0) != 0) roomId = args.Get<int64_t>(1);
        x = args.Get<int32_t>(roomId ? 2 : 1);
        y = args.Get<int32_t>(roomId ? 3 : 2);
        return true;
    }

    bool AddAction() override
    {
        F_Title_Text->SetKey(roomId ? "请输入创建的房间的密码：" : "请输入创建的房间的密码（可以为空）：");
        F_NameInputField->SetText("");
        return true;
    }

    void Confirm()
    {
        const std::string password = F_NameInputField->Text();
        // The length is checked for a new room alone: 6 passes, 7 gets the tip, and an empty
        // password is allowed.
        if (roomId)
            CloseOnceAgreed(
                ZCommonFunction::Send(C2F_AddMestBossRoom{.roomId = *roomId, .x = x, .y = y, .password = password}));
        else if (ZCommonFunction::GetStringToCharLength(password, false) > 6)
            return Offers::Tip("1899");
        else
            CloseOnceAgreed(ZCommonFunction::Send(C2F_MestBossCreateRoom{.password = password, .x = x, .y = y}));
    }

    std::optional<int64_t> roomId; // none for a new room
    int32_t x = 0, y = 0;
};
PANEL(MestBossRoomPasswordPanel)
