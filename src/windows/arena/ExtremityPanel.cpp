/*
 * Sends one idle hero against the fixed enemies of a difficulty. The tabs choose the difficulty,
 * which decides both the enemies listed and the fight that is asked for. The panel draws itself at
 * once with empty figures and asks for the info; the answer then fills in attempts, courage and
 * fearlessness. When the attempts are used up, the attack button offers to buy one instead. The
 * shop opens with a copy of the last info.
 */
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddCountExtremity.h"
#include "protocol/C2F_AttackExtremity.h"
#include "protocol/C2F_ExtremityInfo.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/lists/List.h"
#include "windows/arena/IdleHeroes.h"
#include "windows/shops/Offers.h"

/// The extreme challenge: one hero against a fixed force, at one of three difficulties.
class ExtremityPanel final : public HotfixComponent
{
    PageOf<IdleHeroes> F_Heroes{this, "F_Heroes"};
    Control<TabRow> F_ExtremityBtnType{this, "F_ExtremityBtnType", &ExtremityPanel::LoadExtBtnType};
    List<ItemCell> F_ExtImageMon{this, "F_ExtImageMon", &ExtremityPanel::ShowEnemy};
    Control<ZCText> F_ExtremityCountText{this, "F_ExtremityCountText"},
        F_YongExtremityText{this, "F_YongExtremityText"}, F_YongExtremityText1{this, "F_YongExtremityText1"};
    Control<ZCommonBt> F_DeiExtremityBtn{this, "F_DeiExtremityBtn", &ExtremityPanel::OpenShop};
    Control<ZCommonBt> F_AttExtremityBtn{this, "F_AttExtremityBtn", &ExtremityPanel::Attack};

    bool AddResEvent() override
    {
        On(&ExtremityPanel::TakeInfo);
        On("UpdatePlayerHeroState", &ExtremityPanel::LoadHeroes);
        return true;
    }

    bool AddAction() override
    {
        F_Heroes->Begin();
        LoadHeroes();
        LoadExtBtnType();
        SetExtremityValue();
        ZCommonFunction::Send(C2F_ExtremityInfo{});
        return true;
    }

    void LoadHeroes() { F_Heroes->Load(); }
    // Tabs count from 0 and difficulties from 1: the first tab is difficulty 1, both in the table
    // and in the request.
    int32_t Difficulty() const { return F_ExtremityBtnType->Index() + 1; }
    // False as long as no info has come, so the button then reads as an attack. True also means
    // that extremityInfo holds a value, which Attack relies on.
    bool IsOutOfAttempts() const { return extremityInfo && extremityInfo->count <= 0; }

    void TakeInfo(const F2C_ExtremityInfo& reply)
    {
        extremityInfo = reply;
        SetExtremityValue();
    }

    void LoadExtBtnType()
    {
        // Has to precede Refurbish, since ShowEnemy looks up its rows here by index.
        enemies = extremitychallengeAsset::Instance().GetList(Difficulty());
        F_ExtImageMon->Refurbish(static_cast<int32_t>(enemies.size()));
    }

    void ShowEnemy(int32_t index, ItemCell& cell)
    {
        const extremitychallengeProperty& row = *enemies[index];
        // Takes the two numbers by value. The hint is called later, when another tab may have
        // replaced the rows in `enemies`.
        const auto hint = [id = row.soldierid, num = row.soldiernum](bool isOver)
        { HoveringHintManager::Instance().OnHoveringSoldier(isOver, id, true, 0, num); };
        // The figure on the cell is the row's integral; how many soldiers there are goes to the
        // hint alone.
        cell.ShowSoldiers(row.soldierid, 0, 0, true).SetCount(fmt::format("{}", row.integral)).SetTooltip(hint);
    }

    void SetExtremityValue()
    {
        using Offers::Labelled;
        // Before the first answer an empty info is shown, so that the labels have their text from
        // the start.
        const F2C_ExtremityInfo info = extremityInfo.value_or(F2C_ExtremityInfo{});
        F_ExtremityCountText->SetText(Labelled("2086", fmt::format("{}/10", info.count)));
        F_YongExtremityText->SetText(Labelled("2030", info.yongQi));
        F_YongExtremityText1->SetText(Labelled("2031", info.wuWei));
        F_AttExtremityBtn->setName(Offers::Say(IsOutOfAttempts() ? "2090" : "2091"));
    }

    void Attack()
    {
        // Attempts that were added are limited too: with none left and dayExtCount at 10, there is
        // neither a fight nor an offer. At 9 the question below still comes.
        if (IsOutOfAttempts() && extremityInfo->dayExtCount >= 10) return Offers::Tip("今天增加次数已用完");
        // Agreeing buys an attempt and does not start the fight. That takes another press, once an
        // info with a higher count has arrived.
        if (IsOutOfAttempts())
            return AskWhether(this, Offers::Say("花费100点券可增加一次挑战，确定吗？"), C2F_AddCountExtremity{});
        // Chosen() is 0 while no hero is selected. This is asked after the attempts, as buying one
        // needs no hero.
        if (F_Heroes->Chosen() == 0) return Offers::Tip("还未选中英雄");
        ZCommonFunction::Send(C2F_AttackExtremity{.proId = Difficulty(), .heroId = F_Heroes->Chosen()});
    }

    void OpenShop()
    {
        // The shop cannot be opened before the first answer, as it needs the info for its
        // argument.
        if (!extremityInfo) return;
        SceneManager::Instance().ShowWindos("UIPanel/QPH/ExtremityAwardPanel", WT_NoClose,
                                            {SharedMessage(std::make_shared<F2C_ExtremityInfo>(*extremityInfo))});
    }

    std::optional<F2C_ExtremityInfo> extremityInfo;
    extremitychallengeAsset::Rows enemies;
};
PANEL(ExtremityPanel)
