/*
 * Lets the player drill the chosen beast or all of them, plainly or in the advanced way. The list
 * base picks the beast and calls ShowBeast; both buttons meet in Drill, and the reply shows a tip
 * and reloads the list.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "protocol/C2F_DillWarBeast.h"
#include "windows/beasts/BeastListPanel.h"
#include "windows/heroes/FactList.h"

/// Drills one beast or all of them, once a day.
class WarBeastDrillPanel final : public BeastListPanel
{
    PageOf<FactList> F_Facts{this, "F_Facts"};
    Control<ZCToggle> F_Toggle2{this, "F_Toggle2"}; // the advanced drill
    Control<ZCommonBt> F_One{this, "F_One", &WarBeastDrillPanel::DrillOne};
    Control<ZCommonBt> F_All{this, "F_All", &WarBeastDrillPanel::DrillAll};

    bool AddResEvent() override
    {
        On("F2C_DillWarBeast", &WarBeastDrillPanel::TellDrilled);
        return true;
    }
    void TellDrilled()
    {
        DialogManager::ShowTips("训练成功");
        LoadNameInfo();
    }
    void ShowBeast() override
    {
        using ZCommonFunction::SetStrColor;
        // An end time equal to now still counts as trained. The flag affects just the text and its
        // colour, not the buttons.
        const bool isFresh = mHero->isEndDrillTime < ZCommonFunction::GetNetworkTime();
        F_Facts->Show({{"83", std::to_string(mHero->lv)},
                       {"觉醒", std::to_string(mHero->awakening)},
                       {"星级", Starred(mHero->star)},
                       {"1959", isFresh ? SetStrColor(ZCText::translate("今天还未训练"), "27FF00")
                                        : SetStrColor(ZCText::translate("今天已经训练"), "FF1C00")}});
    }

    // Names one beast by id, where DrillAll leaves the id at its default and sets state to 1.
    void DrillOne() { Drill({.heroId = heroId}, "高级训练需要花费500点券，确定吗?"); }
    void DrillAll() { Drill({.state = 1}, "高级训练需要花费点券进行训练，每训练一只战兽需要花费50点券，确定吗?"); }
    void Drill(C2F_DillWarBeast request, const char* question)
    {
        // The toggle is read at the press. Its question about the price is asked for the advanced
        // drill only; the plain one goes out directly.
        request.dillType = F_Toggle2->IsOn();
        if (request.dillType)
            AskWhether(this, Words::Say(question), request, {.hint = Words::Say("战兽训练")});
        else
            ZCommonFunction::Send(request);
    }
};
PANEL(WarBeastDrillPanel)
