/*
 * Lists the looks for one sex and lets the player use those he owns or buy the others. AddAction
 * asks the server which are owned, TakeOwned keeps the answer and draws the rows, and ShowLook
 * picks the button for each. Using and buying send the same request; buying first asks about the
 * price and then checks the balance in Pay.
 */
#include "common/DialogManager.h"
#include "protocol/C2F_BuyHeroChangeAppearance.h"
#include "protocol/C2F_HeroChangeAppearance.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "windows/heroes/HeroFigure.h"
#include "windows/heroes/HeroWindows.h"

/// The looks that a hero can be given. Arguments: his id and his sex.
class HeroChangeAppearancePanel final : public HotfixComponent
{
    struct Look final : Row
    {
        Control<FrameAnimatorModes> S_HeroImagej{this, "S_HeroImagej"};
        Control<ZCText> S_SText{this, "S_SText"};
        Control<ZCommonBt> S_AdsButton{this, "S_AdsButton", &HeroChangeAppearancePanel::Buy};
        Control<ZCommonBt> S_UseButton{this, "S_UseButton", &HeroChangeAppearancePanel::Use};
    };
    List<Look> F_Item{this, "F_Item", &HeroChangeAppearancePanel::ShowLook};

    bool OnInit(const Args& args) override
    {
        heroid = args.Get<int64_t>(0);
        looks = HeroRules::Looks(args.Get<int32_t>(1));
        return true;
    }
    bool AddAction() override
    {
        // Both handlers are in place before the request goes out, so its reply finds a listener.
        On(&HeroChangeAppearancePanel::TakeOwned);
        On("C2F_BuyHeroChangeAppearance", &HeroChangeAppearancePanel::TellChanged);
        ZCommonFunction::Send(C2F_HeroChangeAppearance{});
        return true;
    }
    void TakeOwned(const F2C_HeroChangeAppearance& reply)
    {
        haveeffects = reply.effects;
        // The rows wait for this reply, because ShowLook needs `haveeffects` to choose between the
        // two buttons.
        F_Item->Refurbish(static_cast<int32_t>(looks.size()));
    }
    void TellChanged()
    {
        // Asks for the owned looks again, so that the reply redraws the rows and a look just
        // bought changes from Buy to Use.
        ZCommonFunction::Send(C2F_HeroChangeAppearance{});
        DialogManager::ShowTips("购买或使用成功");
    }
    void ShowLook(int32_t index, Look& row)
    {
        // The binding takes the members in the order of their declaration, so EffectIdData must
        // keep exactly two, the look's id before its price.
        const auto [id, ava] = looks[static_cast<size_t>(index)];
        const bool isOwned = std::ranges::count(haveeffects, id);
        ShowFigure(*row.S_HeroImagej, id);
        row.S_SText->SetText(ZCommonFunction::TranslationString("{0}点券", {ava}));
        row.S_UseButton.SetActive(isOwned);
        row.S_AdsButton.SetActive(!isOwned);
    }
    C2F_BuyHeroChangeAppearance Request(int32_t index) const
    {
        return {.effectId = looks[static_cast<size_t>(index)].effectid, .heroId = heroid};
    }
    void Use(int32_t index) { AskWhether(this, Words::Say("确定要为选中英雄使用此模型吗？"), Request(index)); }
    void Buy(int32_t index)
    {
        const int32_t ava = looks[static_cast<size_t>(index)].ava;
        HintData::Ask(
            this,
            {.describe = ZCommonFunction::TranslationString(
                 "确定要花费{0}点券购买并为选中英雄使用此模型吗？购买成功后永久拥有此模型,所有同性英雄可用。", {ava}),
             .mConfirm = [=, this] { Pay(index); }});
    }
    void Pay(int32_t index)
    {
        // Compared when the player agrees, not when he is asked, so a balance that changed
        // meanwhile counts. At a price of 300, a balance of 299 gets the tip and 300 sends the
        // request.
        if (CityManage::Instance().mUserData.ava < looks[static_cast<size_t>(index)].ava)
            DialogManager::ShowTips("1295");
        else
            ZCommonFunction::Send(Request(index));
    }

    int64_t heroid = 0;
    std::vector<HeroRules::EffectIdData> looks;
    std::vector<int32_t> haveeffects;
};
PANEL(HeroChangeAppearancePanel)
