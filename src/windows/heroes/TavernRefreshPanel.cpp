/*
 * Asks how many recruitment orders to spend and sends that number to refresh the tavern's guests.
 * ShowCount runs once on opening and then each frame, which keeps both the limit and the
 * "chosen/held" text in step with the bag and the switch. The shop button opens another window
 * over this one, so orders bought there raise the limit on return.
 */
#include "common/DialogManager.h"
#include "config/tables/ShopTables.h"
#include "protocol/C2F_RefreshTavern.h"
#include "save/Holdings.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/main/Hud.h"
#include <fmt/format.h>

/// How many recruitment orders to spend on new guests in the tavern.
class TavernRefreshPanel final : public HotfixComponent
{
    static constexpr int32_t order = 16055;

    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCText> F_NumText{this, "F_NumText"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &TavernRefreshPanel::Invite};
    Control<ZCommonBt> F_ShopBtn{this, "F_ShopBtn", &TavernRefreshPanel::Shop};

    bool AddAction() override
    {
        F_SwitchPage->whyNoMore = "设置招贤令数量不足";
        EachFrame(&TavernRefreshPanel::ShowCount);
        ShowCount();
        return true;
    }
    /// More of them may have come from the shop.
    void ShowCount()
    {
        const int32_t held = Holdings::InBag(order);
        // The range is reset when the held number changes, not each frame. With 5 held at first,
        // the range is 0 to 5 and the choice 1; if 3 are chosen when the number grows to 8, the
        // choice stays 3.
        if (std::exchange(most, held) != held) F_SwitchPage->SetInfo(0, held, std::max(F_SwitchPage->GetValue(), 1));
        F_NumText->SetText(fmt::format("{}/{}", F_SwitchPage->GetValue(), held));
    }
    void Shop()
    {
        if (Hud::HasOffers()) return OpenOver("UIPanel/QPH/RechargeShopPanel", {4});
        const auto offer =
            std::ranges::find(SLGShopDataAsset::Instance().ProList, order, &SLGShopDataProperty::item_id);
        OpenOver("UIPanel/QPH/SLGShopBuyPanel", {offer->ID32()});
    }
    void Invite()
    {
        if (F_SwitchPage->GetValue() < 1) return void(DialogManager::ShowTips("设置招贤令数量不足"));
        CloseOnceAgreed(ZCommonFunction::Send(C2F_RefreshTavern{.num = F_SwitchPage->GetValue()}));
    }

    // Starts at -1 so that the first ShowCount sets the range even when none are held.
    int32_t most = -1; // that can be chosen
};
PANEL(TavernRefreshPanel)
