/*
 * Shows the plots of the chosen tab, tells which of them are open and sends the player's digging
 * and item requests. Everything drawn rests on the latest F2C_ExploreTreasureArmyInfo: AddAction
 * asks for it, TakeInfo keeps it, and LoadItem then fills the plot list. A click on a cell puts
 * its id into curproid, which Act sends with the requests that need a plot. The replies to used
 * items bring just a tip; the figures change when the next info message comes in.
 */
#include "activities/shops/TreasurePlots.h"
#include "common/Colours.h"
#include "common/Requests.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCText.h"
#include "items/Bag.h"
#include "protocol/C2F_BeginExploreKaiKe.h"
#include "protocol/C2F_BeginExploreNaiLi.h"
#include "protocol/C2F_BeginExploreShiGuangFeiShi.h"
#include "protocol/C2F_BeginExploreTreasureArmy.h"
#include "protocol/C2F_ExploreTreasureArmyInfo.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/shops/Offers.h"

/// Tombs, old cities and ruins, whose plots open one after the other and can be dug for treasure.
class ExploreTreasureArmyPanel final : public HotfixComponent
{
    Control<ZCText> F_Text1{this, "F_Text1"}, F_Text2{this, "F_Text2"}, F_Text3{this, "F_Text3"};
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &ExploreTreasureArmyPanel::LoadItem};
    List<ItemCell> F_RoleItem{this, "F_RoleItem", &ExploreTreasureArmyPanel::ShowPlot,
                              &ExploreTreasureArmyPanel::ChoosePlot};
    List<ZCommonBt> F_SettingButton{this, "F_SettingButton", &ExploreTreasureArmyPanel::ShowAction,
                                    &ExploreTreasureArmyPanel::Act};
    Control<SceneObject> F_Help{this, "F_Help"};
    Control<ZCommonBt> F_CloseButton1{this, "F_CloseButton1", &ExploreTreasureArmyPanel::HideHelp};

    // The values are the indices of the action buttons, so their order must match the strings in
    // actions. Explore and PassTime must stay first, because Act picks out the two that need a
    // plot with one comparison.
    enum Action
    {
        Explore,
        PassTime,
        Rest,
        Pioneer,
        Help
    };
    static constexpr const char* actions[] = {"探 索", "时光飞逝", "补充耐力", "开 拓", "帮 助"};
    // For each two types of plot
    static constexpr const char* strlist[] = {"古墓", "古城", "遗迹"};
    static constexpr const char* strtypelist[] = {"初级开拓工具", "中级开拓工具", "高级开拓工具"};

    bool AddResEvent() override
    {
        On(&ExploreTreasureArmyPanel::TakeInfo);
        for (const char* event : {"F2C_BeginExploreShiGuangFeiShi", "F2C_BeginExploreNaiLi", "F2C_BeginExploreKaiKe"})
            On(event, &ExploreTreasureArmyPanel::OnItemUsed);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_ExploreTreasureArmyInfo{});
        F_SettingButton->Refurbish(std::ssize(actions));
        return true;
    }

    // The reply is kept whole, so a change of tab can redraw from it without another request.
    void TakeInfo(const F2C_ExploreTreasureArmyInfo& reply)
    {
        mExploreTreasureArmyInfo = reply;
        LoadItem();
    }

    // ---- The plots

    void LoadItem()
    {
        // The tab handler may run before the first reply. Leaving here keeps plots empty until
        // then, which is why ShowPlot and OpenLimit can read the optional without a check of their
        // own.
        if (!mExploreTreasureArmyInfo) return;
        F_Text1->SetText(Offers::Say("普通探索点数量：") + std::to_string(mExploreTreasureArmyInfo->num1));
        F_Text2->SetText(Offers::Say("永续探索点数量：") + std::to_string(mExploreTreasureArmyInfo->num2));
        F_Text3->SetText(Offers::Say("耐久值:{0}/100", {mExploreTreasureArmyInfo->num3}));
        // The choice is dropped on a change of tab and on each new info message, so curproid never
        // points to a plot outside the list on show.
        curproid = 0;
        plots = ExploreTreasureArmyAsset::Instance().GetTypeList(F_InfoBtn->Index() + 1);
        ShowPlots();
    }
    void ShowPlots() { F_RoleItem->Refurbish(static_cast<int32_t>(plots.size())); }

    /// The highest id that is open among the plots shown.
    int32_t OpenLimit() const
    {
        const F2C_ExploreTreasureArmyInfo& info = *mExploreTreasureArmyInfo;
        // Each kind opens from its own base: tombs from num1 plus yX, old cities from at least 40
        // and ruins from at least 80. With num1 = 30, yX = 5, yX1 = 2 and yX2 = 1 the limits are
        // 35, 2 + 40 = 42 and 1 + 80 = 81.
        const int32_t tombs = info.num1 + info.yX;
        const int32_t limits[] = {tombs, info.yX1 + std::max(tombs, 40), info.yX2 + std::max(tombs + info.yX1, 80)};
        // Two neighbouring tabs share a kind, so tabs 0 and 1 are tombs, 2 and 3 old cities, 4 and
        // 5 ruins.
        return limits[F_InfoBtn->Index() / 2];
    }

    void ShowPlot(int32_t index, ItemCell& cell)
    {
        using Offers::Say;
        const F2C_ExploreTreasureArmyInfo& info = *mExploreTreasureArmyInfo;
        const ExploreTreasureArmyProperty& plot = *plots[static_cast<size_t>(index)];
        const int32_t id = plot.ID32(), kind = F_InfoBtn->Index() / 2;
        cell.ShowPicture("UI2/Folder16/" + plot.icon).SetChosen(id == curproid);

        std::string hint;
        if (id > OpenLimit())
        {
            // Tools for a later kind open nothing here.
            const int32_t pioneered = info.yX + (kind > 0 ? info.yX1 : 0) + (kind > 1 ? info.yX2 : 0);
            // What the tools have opened is taken off the id, and the rest must come from land.
            // Plot 50 among the old cities, with yX = 5 and yX1 = 2, asks LandFor about 50 - 7 =
            // 43.
            hint = Say(
                "该探索点在领地数达到{0}时开启，或者使用{1}开启",
                {TreasurePlots::LandFor(id - pioneered), ZCommonFunction::ToColor(Say(strtypelist[kind]), "#FF0016")});
            cell.Refuse(hint);
        }
        else
        {
            // itemList starts at 0 while ids start at 1. An id beyond the list counts as 0 and so
            // shows Lv0.
            const int32_t mystery = id >= 1 && id <= std::ssize(info.itemList) ? info.itemList[id - 1] : 0;
            // Whole thousands make the level: 2500 gives Lv2, and 999 still gives Lv0.
            cell.SetCount(fmt::format("Lv{}", mystery / 1000));
            hint = fmt::format("{}{}\n{}\n{}{}", Say("地图类型:"), Say(strlist[kind]),
                               Say(info.num1 < id ? "永续探索点" : "普通探索点"), Say("神密度:"), mystery);
        }
        // The hint is captured by value, since the tooltip runs long after this local string is
        // gone.
        cell.SetTooltip([hint](bool isOver) { HoveringHintManager::Instance().OnHoveringHintTextble(isOver, hint); });
    }

    void ChoosePlot(int32_t index)
    {
        curproid = plots.at(static_cast<size_t>(index))->ID32();
        // The whole list is drawn again, so that the earlier choice loses its mark as the new one
        // gains it.
        ShowPlots();
    }

    // ---- The actions

    void ShowAction(int32_t index, ZCommonBt& button) { button.setName(Offers::Say(actions[index])); }

    void Act(int32_t action)
    {
        using ZCommonFunction::Send;
        if (action <= PassTime && curproid == 0) return Offers::Tip("没有选中地块");
        if (action == Explore)
            Send(C2F_BeginExploreTreasureArmy{.proId = curproid}, this, &ExploreTreasureArmyPanel::ShowFinds);
        // The lambda reads curproid when the items are confirmed, not when the question opens.
        if (action == PassTime)
            AskForItems(this, ItemKind::Hourglass, [this](int32_t item, int32_t num)
                        { Send(C2F_BeginExploreShiGuangFeiShi{.proId = curproid, .itemId = item, .num = num}); });
        if (action == Rest)
            AskForItems(this, ItemKind::Rations,
                        [](int32_t item, int32_t num) { Send(C2F_BeginExploreNaiLi{.itemId = item, .num = num}); });
        if (action == Pioneer)
            AskForItems(this, ItemKind::PioneerTools,
                        [](int32_t item, int32_t num) { Send(C2F_BeginExploreKaiKe{.itemId = item, .num = num}); });
        if (action == Help) F_Help.SetActive(true);
    }

    void HideHelp() { F_Help.SetActive(false); }

    void ShowFinds(const F2C_BeginExploreTreasureArmy& reply) { Bag::ShowReceived(reply.items, "挖宝奖励"); }
    void OnItemUsed() { Offers::Tip("使用成功"); }

    std::optional<F2C_ExploreTreasureArmyInfo> mExploreTreasureArmyInfo;
    ExploreTreasureArmyAsset::Rows plots;
    int32_t curproid = 0; // the chosen plot
};
PANEL(ExploreTreasureArmyPanel)
