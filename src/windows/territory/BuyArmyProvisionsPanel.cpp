#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_BuyArmyProvisions.h"
#include "records/online/CityManage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/controls/ZSwitchPage.h"

/// Buys provisions for a facility. Takes its id and how much it has room for.
class BuyArmyProvisionsPanel final : public HotfixComponent
{
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage", &BuyArmyProvisionsPanel::ShowPrice};
    Control<ZCText> F_NumText{this, "F_NumText"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &BuyArmyProvisionsPanel::Buy};

    bool OnInit(const Args& args) override
    {
        id = args.Get<int64_t>(0);
        room = args.Get<int32_t>(1);
        return true;
    }
    bool AddAction() override
    {
        const int64_t paid = int64_t{CityManage::Instance().mUserData.gold} * forOneGold;
        const auto most = static_cast<int32_t>(std::min<int64_t>(room, paid));
        F_SwitchPage->SetInfo(0, most, std::min(most, 10'000));
        ShowPrice(std::min(most, 10'000));
        return true;
    }

    void ShowPrice(int32_t num) { F_NumText->SetText(std::to_string((num + forOneGold - 1) / forOneGold)); }
    void Buy()
    {
        if (F_SwitchPage->GetValue() < 1) return void(DialogManager::ShowTips("输入军粮不能为0"));
        CloseOnceAgreed(ZCommonFunction::Send(C2F_BuyArmyProvisions{.num = F_SwitchPage->GetValue(), .id = id}));
    }

    static constexpr int32_t forOneGold = 5;
    int64_t id = 0;
    int32_t room = 0;
};
PANEL(BuyArmyProvisionsPanel)
