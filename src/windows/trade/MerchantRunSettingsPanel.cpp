/*
 * Keeps two lists that take turns on screen: waiting merchants with a plan for their next run, and
 * merchants already running by themselves. Switch, TypeGold and the route map all change the plan
 * that PlanAt keeps for a merchant, and plans are sent only when Confirm gathers the switched-on
 * ones into one request. Cancel works on the other list and sends its own request after a
 * question.
 */
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCToggle.h"
#include "engine/OrderedMap.h"
#include "protocol/C2F_CancelAutoTrading.h"
#include "protocol/C2F_SettingAutoTrading.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"
#include "windows/trade/MerchantDesk.h"

using namespace MapWindows;

/// Plans the automatic runs of idle merchants, and ends those that go on.
class MerchantRunSettingsPanel final : public HotfixComponent
{
    struct Plan final : Row
    {
        Control<HeroRow> S_Image{this, "S_Image"};
        Control<ZCText> S_StartText{this, "S_StartText"}, S_EndText{this, "S_EndText"};
        Control<ZCToggle> S_Toggle{this, "S_Toggle", &MerchantRunSettingsPanel::Switch};
        Control<ZCInputField> S_InputField{this, "S_InputField", &MerchantRunSettingsPanel::TypeGold};
        Control<ZCommonBt> S_EndButton{this, "S_EndButton", &MerchantRunSettingsPanel::PickRoute};
    };
    struct Run final : Row
    {
        Control<HeroRow> S_Image{this, "S_Image"};
        Control<ZCText> F_GoldText{this, "F_GoldText"};
        Control<ZCommonBt> S_EndButton{this, "S_EndButton", &MerchantRunSettingsPanel::Cancel};
    };
    Control<SceneObject> F_UnitScrollView{this, "F_UnitScrollView"}, F_HUnitScrollView{this, "F_HUnitScrollView"};
    Control<ZCommonBt> F_SettingButton{this, "F_SettingButton", &MerchantRunSettingsPanel::ShowPlans};
    Control<ZCommonBt> F_HaveButton{this, "F_HaveButton", &MerchantRunSettingsPanel::ShowRuns};
    List<Plan> F_RoleItem{this, "F_RoleItem", &MerchantRunSettingsPanel::ShowPlan};
    List<Run> F_HRoleItem{this, "F_HRoleItem", &MerchantRunSettingsPanel::ShowRun};
    Control<ZCText> F_NoText{this, "F_NoText"};
    Control<ZCommonBt> F_BackButton{this, "F_BackButton", &MerchantRunSettingsPanel::Confirm};

    bool AddResEvent() override
    {
        On("F2C_CancelAutoTrading", &MerchantRunSettingsPanel::HasCancelled);
        On("W2C_InformMerchantData", &MerchantRunSettingsPanel::ShowPage);
        return true;
    }
    bool AddAction() override
    {
        ShowPlans();
        return true;
    }

    /// The best first.
    static std::vector<MerchantPtr> MerchantsWho(bool (*fit)(const ZModel::MerchantData&))
    {
        std::vector<MerchantPtr> found;
        for (const MerchantPtr& merchant : CityManage::Instance().mMerchantInfoList)
            if (fit(*merchant)) found.push_back(merchant);
        // Pairs compare quality first, then level: quality 3 at level 10 comes before 3 at level
        // 8, and both before 2 at level 50. Equals keep the order of the city's list.
        std::ranges::stable_sort(found, std::greater(),
                                 [](const MerchantPtr& each) { return std::pair(each->quality, each->lv); });
        return found;
    }
    void ShowTab(bool isOfPlans)
    {
        F_UnitScrollView.SetActive(isOfPlans);
        F_HUnitScrollView.SetActive(!isOfPlans);
        F_SettingButton.Object().Find("bgImage")->SetActive(isOfPlans);
        F_HaveButton.Object().Find("bgImage")->SetActive(!isOfPlans);
    }

    // The visibility that ShowTab sets tells which page is open, so new merchant data redraws that
    // page without switching.
    void ShowPage() { F_HUnitScrollView->IsActive() ? ShowRuns() : ShowPlans(); }

    // ---- Plans

    void ShowPlans()
    {
        ShowTab(true);
        idle = MerchantsWho([](const auto& each) { return TradeRoutes::IsIdleAt(each, 0) && each.endTime == 0; });
        F_RoleItem->Refurbish(static_cast<int32_t>(idle.size()));
        F_NoText->SetKey(idle.empty() ? MerchantDesk::nobodyAtHome : "");
    }
    const std::shared_ptr<AutoTrade>& PlanAt(int32_t index)
    {
        // Keyed by merchant and not by row, so a plan stays with its owner when the list is
        // filtered or sorted anew. The first look makes the plan; an index past the list throws.
        std::shared_ptr<AutoTrade>& plan = AutoTradeDict[idle.at(index)->id];
        if (!plan) plan = std::make_shared<AutoTrade>();
        return plan;
    }
    void ShowPlan(int32_t index, Plan& row)
    {
        AutoTrade& plan = *PlanAt(index);
        // One end alone counts as no route: with a start of 7 and an end of 0, both names stay
        // blank.
        const bool hasRoute = plan.startproid != 0 && plan.endproid != 0;
        const auto nameOf = [&](int32_t id)
        { return hasRoute ? Say(City_TradeAsset::Instance().GetProperty(id).name) : ""; };
        // A plan without gold takes over what the merchant carries: 0 planned and 300 on him shows
        // 300. It is written into the plan, so Confirm sends that number too.
        if (plan.gold < 1) plan.gold = idle[index]->gold;
        row.S_Image->Show(*idle[index]);
        row.S_InputField->SetText(Number(plan.gold));
        row.S_StartText->SetText(nameOf(plan.startproid));
        row.S_EndText->SetText(nameOf(plan.endproid));
        row.S_Toggle->SetOn(plan.isauto);
    }
    void Switch(int32_t index, bool isOn) { PlanAt(index)->isauto = isOn; }
    // Text without a number counts as 0, and a negative number is raised to 0. The row is not
    // redrawn here, so the 0 stands until ShowPlan next replaces it.
    void TypeGold(int32_t index, std::string text) { PlanAt(index)->gold = std::max(0, NumberIn(text).value_or(0)); }
    void PickRoute(int32_t index)
    {
        // The map gets the shared plan itself, so a route changed there is already in
        // AutoTradeDict when the map closes; only the row has to be brought up to date.
        if (ZBasePlane* map = SceneManager::Instance().ShowWindos("UIPanel/QPH/WorldMapPanel", WT_NoClose,
                                                                  {UseMapType::AutoTrade, PlanAt(index)}))
            map->nClosePlaneEvent.Add(this, [this, index](ZBasePlane&) { F_RoleItem->Replace(index); });
    }

    /// Refused plans stay, so that the player can mend them.
    void Confirm()
    {
        C2F_SettingAutoTrading request;
        for (const auto& [id, plan] : AutoTradeDict)
            if (plan->isauto)
                request.datas.push_back({.startProId = plan->startproid,
                                         .endProId = plan->endproid,
                                         .startItemList = plan->StartItemList,
                                         .endItemList = plan->EndItemList,
                                         .wayPaths = plan->waypaths,
                                         .mid = id,
                                         .gold = plan->gold});
        // With nothing switched on there is no answer to wait for, so the panel closes at once.
        if (request.datas.empty()) return CloseMySelf();
        CloseOnceAgreed(ZCommonFunction::Send(request));
    }

    // ---- Runs

    void ShowRuns()
    {
        ShowTab(false);
        running = MerchantsWho([](const auto& each) { return each.isAuto; });
        F_HRoleItem->Refurbish(static_cast<int32_t>(running.size()));
        F_NoText->SetKey(running.empty() ? "没有商人在跑商。" : "");
    }
    void ShowRun(int32_t index, Run& row)
    {
        row.S_Image->Show(*running[index]);
        row.F_GoldText->SetText(Say("携带金币：") + ZCommonFunction::ToCommaNumber(running[index]->gold));
    }
    void Cancel(int32_t index)
    {
        // The merchant's id goes into the request before the question is asked, so a list redrawn
        // in the meantime cannot change who is meant.
        AskWhether(this, Say("确定要取消此商人的自动跑商吗？"), C2F_CancelAutoTrading{.mid = running.at(index)->id});
    }
    void HasCancelled()
    {
        Tip("取消成功");
        ShowRuns();
    }

    // Handlers get only a row number and look it up here, so each vector must be refilled together
    // with its list's rows.
    std::vector<MerchantPtr> idle, running;
    OrderedMap<int64_t, std::shared_ptr<AutoTrade>> AutoTradeDict; // by merchant
};
PANEL(MerchantRunSettingsPanel)
