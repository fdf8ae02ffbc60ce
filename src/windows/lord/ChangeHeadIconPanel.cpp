/*
 * Offers 50 portraits at one price and hands the number of the picked one to OwnLooks, after
 * checking that the lord has enough crystal.
 */
#include "common/DialogManager.h"
#include "common/Sprites.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "login/OwnLooks.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// The portraits that the lord can buy.
class ChangeHeadIconPanel final : public HotfixComponent
{
    static constexpr int32_t icons = 50, price = 500;

    struct Portrait final : Row
    {
        Control<ZCImage> S_TitleImage{this, "S_TitleImage"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_LvButton{this, "S_LvButton", &ChangeHeadIconPanel::Pick};
    };
    List<Portrait> F_SkillItemObj{this, "F_SkillItemObj", &ChangeHeadIconPanel::ShowPortrait};

    bool AddAction() override
    {
        F_SkillItemObj->Refurbish(icons);
        return true;
    }
    void ShowPortrait(int32_t index, Portrait& row)
    {
        // Portraits count from 1 and rows from 0: row 0 shows "UI2/NewHead1/1_1" and row 49
        // portrait 50. Pick adds the same 1.
        ZCommonFunction::SwitchSpriteAsync(*row.S_TitleImage, fmt::format("UI2/NewHead1/{}_1", index + 1));
        row.S_Text->SetText(std::to_string(price));
    }
    void Pick(int32_t index)
    {
        const UserData& lord = CityManage::Instance().mUserData;
        // Tested before the price, so picking the current portrait closes the panel even when he
        // has too little crystal.
        if (index + 1 == lord.headicon) return CloseMySelf(); // he has paid for it
        // Exactly 500 is enough. After the tip the panel stays open, and nothing is deducted here.
        if (lord.crystal < price) return void(DialogManager::ShowTips("1161"));
        OwnLooks::ChooseHead(index + 1);
        CloseMySelf();
    }
};
PANEL(ChangeHeadIconPanel)
