/*
 * Shows the gifts of the weekly sign-in and lets the player claim them in order. WeeklySignIn
 * holds the progress and decides on each claim; the window reads it afresh through Current()
 * whenever it draws. Opening, a sign-in message and a successful claim all lead to ShowWeek().
 */
#include "activities/shops/WeeklySignIn.h"
#include "common/Sprites.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "records/saves/Markers.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// The week's seven gifts.
class SignInPanel final : public HotfixComponent
{
    struct Gift final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_Name{this, "S_Name"}, S_Num{this, "S_Num"}, S_NumText{this, "S_NumText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &SignInPanel::Claim};
        Control<SceneObject> S_FinishImage{this, "S_FinishImage"}, S_BlackImage{this, "S_BlackImage"};
    };
    List<Gift> F_Item{this, "F_Item", &SignInPanel::ShowGift};
    Control<ZCText> F_CountText{this, "F_CountText"};

    bool AddResEvent() override
    {
        On("F2C_SignEveryDayData", &SignInPanel::ShowWeek); // also comes at midnight
        return true;
    }
    bool AddAction() override
    {
        ShowWeek();
        return true;
    }

    void ShowWeek()
    {
        F_CountText->SetText(Offers::Say("1281", {WeeklySignIn::Current().day}));
        F_Item->Refurbish(static_cast<int32_t>(signinAsset::Instance().ProList.size()));
    }

    void ShowGift(int32_t index, Gift& cell)
    {
        const SignIneFile& week = WeeklySignIn::Current();
        const signinProperty& gift = signinAsset::Instance().ProList[static_cast<size_t>(index)];
        // The gift names a row of the shop table, and that row in turn names the item whose
        // picture is shown.
        const ShopDataProperty& goods = ShopDataAsset::Instance().GetProperty(gift.item_id);
        ZCommonFunction::SwitchSprite(*cell.S_Image, Offers::PictureOfGoods(goods.item_id));
        cell.S_Name->SetKey(goods.name);
        cell.S_Num->SetText(gift.num >= 2 ? fmt::format("+{}", gift.num) : "");
        cell.S_NumText->SetText(fmt::format("x{}", gift.count));
        // day is the index of the next gift. With day = 2, gifts 0 and 1 are finished, 2 can be
        // claimed while isget is 0, and the later ones are dark. Once isget is set, gift 2 is dark
        // as well.
        cell.S_FinishImage.SetActive(index < week.day);
        cell.S_BlackImage.SetActive(index > week.day || (index == week.day && week.isget != 0));
    }

    void Claim(int32_t index)
    {
        // The answer comes at once, so the list can be redrawn straight after. On a refusal the
        // index tells the reason: below day the gift is already taken, otherwise its turn hasn't
        // come.
        if (!WeeklySignIn::Claim(index))
            return Offers::Tip(index < WeeklySignIn::Current().day ? "已领取" : "每天领一份，按顺序来。");
        Hud::PlayEffect("4/itemupgrade");
        Offers::Tip("1317");
        ShowWeek();
    }
};
PANEL(SignInPanel)
