/*
 * Two windows that spend materials on war souls: one raises or charges a soul the player has, the
 * other makes a new soul or energy. Both show their costs in a NeedList and work them out again on
 * "RecordsTold", so the list follows the records while the window is open. The first looks its
 * soul up by id each time, while the second picks from a list of types loaded once. Pressing a
 * button sends a request, and the records change later, through the server's answer.
 */
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "config/tables/HeroTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_ChengHunWarAdamAtt.h"
#include "protocol/C2F_ExchangeWarAdamAttNengLiang.h"
#include "protocol/C2F_UpLvWarAdamAtt.h"
#include "protocol/C2F_WarAdamConversion.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/TabRow.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/heroes/NeedList.h"

/// What the next level of a war soul costs, or to charge it. Arguments: its id; 0 for the level, 1 for the charge.
class WarAdamUpLvPanel final : public HotfixComponent
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"};
    PageOf<NeedList> F_BagItem{this, "F_BagItem"};
    Control<ZCommonBt> F_DeiLangButton{this, "F_DeiLangButton", &WarAdamUpLvPanel::Raise};

    bool OnInit(const Args& args) override
    {
        id = args.Get<int64_t>(0);
        isCharge = args.Get<int32_t>(1, 0) == 1;
        return true;
    }
    bool AddResEvent() override
    {
        // After a raise, this event brings the price of the following level, or closes the window
        // if there is none.
        On("RecordsTold", &WarAdamUpLvPanel::ShowCosts);
        return true;
    }
    bool AddAction() override
    {
        F_NameLvText->SetKey(isCharge ? "2139" : "2138");
        F_DeiLangButton->setName(ZCText::translate(isCharge ? "充能" : "升级"));
        ShowCosts();
        return true;
    }
    void ShowCosts()
    {
        // Empty costs stand for "nothing left to do here" and close the window, so Costs must
        // return an empty list for that reason alone.
        if (const Amounts costs = Costs(); !costs.empty())
            F_BagItem->Show(costs);
        else
            CloseMySelf();
    }
    /// None at the top, or when the soul has gone.
    Amounts Costs() const
    {
        // Looked up afresh rather than kept, because the level read below must be the current one.
        // A soul at level 3 is priced from the row for level 4, and a missing row means the top is
        // reached.
        const auto soul = CityManage::Instance().GetWarAdam(id);
        if (!soul) return {};
        if (isCharge) return HeroRules::ChargeCosts();
        const adamwarProperty* next = adamwarAsset::Instance().GetItem(soul->nation, soul->arms, soul->lv + 1);
        return next ? HeroRules::SoulCosts(*next) : Amounts();
    }
    void Raise()
    {
        // Lack gives the text to show for what is missing, and the request goes out when that text
        // is empty.
        if (const std::string lack = F_BagItem->Lack(); !lack.empty()) return void(DialogManager::ShowTips(lack));
        CloseOnceAgreed(isCharge ? ZCommonFunction::Send(C2F_ChengHunWarAdamAtt{.id = id})
                                 : ZCommonFunction::Send(C2F_UpLvWarAdamAtt{.id = id}));
    }

    int64_t id = 0;
    bool isCharge = false;
};
PANEL(WarAdamUpLvPanel)

/// Turns materials into a war soul of the player's nation, or into energy.
class WarAdamConversionPanel final : public HotfixComponent
{
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &WarAdamConversionPanel::Refresh};
    Control<ItemGrid> F_ZangHunItem{this, "F_ZangHunItem", &WarAdamConversionPanel::Choose};
    Control<ZCText> F_Name{this, "F_Name"};
    PageOf<NeedList> F_BagItem{this, "F_BagItem"};
    Control<ZCommonBt> F_DeiLangButton{this, "F_DeiLangButton", &WarAdamConversionPanel::Convert};
    Control<ZCommonBt> F_JingYangButton{this, "F_JingYangButton", &WarAdamConversionPanel::Energise};

    bool AddAction() override
    {
        // Must be filled before the first Refresh, which indexes it with chosen. It isn't loaded
        // again, so an index picked from the grid stays valid while the window is open.
        types = adamwarAsset::Instance().GetTypeList(CityManage::Instance().mUserData.nationId);
        On("F2C_ExchangeWarAdamAttNengLiang", &WarAdamConversionPanel::TellExchanged);
        On("RecordsTold", &WarAdamConversionPanel::Refresh);
        Refresh();
        return true;
    }
    void Refresh()
    {
        // The second tab makes energy, which has one fixed list of costs and no type to choose, so
        // the grid is left as it was.
        if (F_InfoBtn->Index() == 1) return F_BagItem->Show(HeroRules::EnergyCosts());
        F_ZangHunItem->SetCount(types.size());
        for (size_t i = 0; i < types.size(); ++i)
            F_ZangHunItem->Cell(i)
                .ShowPicture("UI2/Item/" + types[i]->icon)
                .SetCount(ZCText::translate(types[i]->name))
                .SetTooltip(TextTooltip(types[i]->describe))
                .SetChosen(i == chosen);
        // An empty list of types has no element at chosen, so it is checked here and again before
        // the name is set.
        F_BagItem->Show(types.empty() ? Amounts() : HeroRules::SoulCosts(*types[chosen]));
        if (!types.empty()) F_Name->SetKey(types[chosen]->describe);
    }
    void Choose(int32_t index)
    {
        chosen = static_cast<size_t>(index);
        Refresh();
    }
    void TellExchanged() { DialogManager::ShowTips("兑换成功"); }
    void Energise() { ZCommonFunction::Send(C2F_ExchangeWarAdamAttNengLiang{}); }
    void Convert()
    {
        // With no types for this nation, chosen is still 0 but points at nothing. Otherwise the
        // chosen row's own id tells the server which soul to make.
        if (types.empty()) return;
        CloseOnceAgreed(ZCommonFunction::Send(C2F_WarAdamConversion{.warId = types[chosen]->ID32()}));
    }

    std::vector<const adamwarProperty*> types;
    size_t chosen = 0;
};
PANEL(WarAdamConversionPanel)
