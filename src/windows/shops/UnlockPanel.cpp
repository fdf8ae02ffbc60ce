/*
 * Shows the name, description and price of one shop row and asks to buy a single piece of it.
 * OnInit has to store the id first, since both the texts and the request find their row through
 * it. The window stays open after the button is pressed and closes only when the answer arrives in
 * OnUnlocked.
 */
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "engine/Log.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "save/Unanswered.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/shops/Offers.h"

/// Buys a feature of the city's shop. Takes its row's id.
class UnlockPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_DescText{this, "F_DescText"}, F_CText{this, "F_CText"};
    Control<ZCommonBt> F_ConButton{this, "F_ConButton", &UnlockPanel::Buy};

    bool OnInit(const Args& args) override
    {
        id = args.Get<int32_t>(0, 0);
        return true;
    }
    bool AddAction() override
    {
        F_TypeText->SetText(Offers::Say("1227", {Offers::Say(Feature().name)}));
        F_DescText->SetText(Offers::Say(Feature().describe) + "\n" + Offers::Say("1229", {Feature().crystal}));
        F_CText->SetText(std::to_string(Feature().crystal));
        Log::Error(fmt::format("{}ID", Feature().ID32()));
        return true;
    }

    // Looks the row up by id on each call, so no pointer into the table is kept.
    const ShopDataProperty& Feature() const { return ShopDataAsset::Instance().GetProperty(id); }
    void Buy()
    {
        ZCommonFunction::Ask(C2F_UseShopCommodity{.itemId = Feature().ID32(), .num = 1}, this,
                             &UnlockPanel::OnUnlocked);
    }

    void OnUnlocked(const F2C_UseShopCommodity&)
    {
        Offers::Tip("解锁成功");
        CloseMySelf();
    }

    int32_t id = 0;
};
PANEL(UnlockPanel)
