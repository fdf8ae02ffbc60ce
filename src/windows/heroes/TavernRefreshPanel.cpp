#include "common/DialogManager.h"
#include "protocol/C2F_RefreshTavern.h"
#include "save/Holdings.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/heroes/Asking.h"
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
        On("S2C_SLGUseBagItem", &TavernRefreshPanel::SetRange);
        EachFrame(&TavernRefreshPanel::ShowCount);
        SetRange();
        ShowCount();
        return true;
    }
    void SetRange() { F_SwitchPage->SetInfo(0, Holdings::InBag(order), -1); }
    void ShowCount() { F_NumText->SetText(fmt::format("{}/{}", F_SwitchPage->GetValue(), Holdings::InBag(order))); }
    void Shop() { OpenOver("UIPanel/QPH/RechargeShopPanel", {4}); }
    void Invite()
    {
        if (F_SwitchPage->GetValue() < 1) return void(DialogManager::ShowTips("设置招贤令数量不足"));
        ZCommonFunction::Send(C2F_RefreshTavern{.num = F_SwitchPage->GetValue()});
        CloseMySelf();
    }
};
PANEL(TavernRefreshPanel)
