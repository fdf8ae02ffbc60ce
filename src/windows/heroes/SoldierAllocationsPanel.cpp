/*
 * Lets the player choose how many soldiers of one stack cross between the city and the outside,
 * and carries that out in the saved game. The arguments fix the stack and the side it leaves. The
 * number starts at the whole stack, and confirming it checks the number against the current rolls,
 * transfers the soldiers, saves and closes. Nothing is sent to a server here: the change goes
 * through SoldierRolls and the saved soldier list.
 */
#include "city/economy/SoldierRolls.h"
#include "common/DialogManager.h"
#include "common/Sprites.h"
#include "config/tables/UnitTables.h"
#include "records/saves/Army.h"
#include "save/RoleManager.h"
#include "ui/controls/ZSwitchPage.h"

#include <fmt/format.h>

/// Moves some of the city's own soldiers out of it, or back in. Arguments: their stack; 0 to bring them in, 1 to send
/// them out.
class SoldierAllocationsPanel final : public HotfixComponent
{
    Control<ZCImage> F_SoldierButton{this, "F_SoldierButton"};
    Control<ZCText> F_specialityText{this, "F_specialityText"}, F_InputText{this, "F_InputText"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_AddMaxButton{this, "F_AddMaxButton", &SoldierAllocationsPanel::TakeAll};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &SoldierAllocationsPanel::Move};

    bool OnInit(const Args& args) override
    {
        mSoldierInfo = args.Get<soldier_list_resp::userSoldier>(0, {});
        // The roll the soldiers leave: 0 brings them in, so they come from OutCity. Move derives
        // the destination as the opposite roll.
        from = args.Get<int32_t>(1, 0) == 0 ? SoldierRolls::OutCity : SoldierRolls::InCity;
        return true;
    }
    bool AddAction() override
    {
        const int32_t icon = horeAsset::Instance().GetProperty(mSoldierInfo.soldierId).icon;
        ZCommonFunction::SwitchSprite(*F_SoldierButton, fmt::format("UI2/Item/soldier/{}", icon));
        F_specialityText->SetText(std::to_string(mSoldierInfo.numble));
        F_InputText->SetText(ZCText::translate("239") + ":");
        TakeAll();
        return true;
    }
    void TakeAll() { F_SwitchPage->SetInfo(0, mSoldierInfo.numble, mSoldierInfo.numble); }

    void Move()
    {
        using namespace SoldierRolls;
        if (F_SwitchPage->GetValue() <= 0) return void(DialogManager::ShowTips("1920"));
        // mSoldierInfo is a copy from opening time, so the number is capped by what the roll holds
        // now: 500 chosen with 300 left moves 300. With none left, nothing is transferred or
        // saved, and the window still closes.
        const int32_t id = mSoldierInfo.soldierId;
        // Some may have fallen since the window opened.
        if (const int32_t total = std::min(F_SwitchPage->GetValue(), GetUserSoldier(id, from)); total > 0)
        {
            Transfer(id, total, from, from == InCity ? OutCity : InCity);
            RoleManager::Instance().soldier_list_resp->SaveFile();
        }
        CloseMySelf();
    }

    soldier_list_resp::userSoldier mSoldierInfo;
    SoldierRolls::Roll from = SoldierRolls::OutCity;
};
PANEL(SoldierAllocationsPanel)
