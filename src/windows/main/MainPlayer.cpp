/*
 * Shows the player's name, level, task progress, resources, population and idle reward, and opens
 * the panels behind those figures. Messages about records, resources, the role and the language
 * end in Refresh, which redraws each group from the records of Hud, RoleManager and CityManage and
 * not from the message, so a handler needn't know what changed. The idle time also moves without
 * any message, so a coroutine started in AddAction redraws it every second. Whether the coupons
 * are masked is a static switch and holds across instances of the block.
 */
#include "city/economy/ReadyGold.h"
#include "common/CodeNames.h"
#include "common/Requests.h"
#include "common/ResourceType.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "engine/controls/ZCSlider.h"
#include "framework/window/HotfixComponent.h"
#include "framework/ZEngine.h"
#include "net/PlatformSwitch.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/RedDot.h"
#include "ui/hover/HoveringHintManager.h"
#include "ui/Layouts.h"
#include "windows/Asking.h"
#include "windows/main/Hud.h"

/// The block of the main screen that tells who the player is and what he owns.
class MainPlayer final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"}, mLv{this, "F_Lv"}, mExpText{this, "F_ExpText"};
    Control<ZCImage> F_HeadImage{this, "F_HeadImage"};
    Control<ZCSlider> mExpSlider{this, "F_ExpSlider"}, F_GuaJiSlider{this, "F_GuaJiSlider"};
    Control<ZCText> F_GuaJiValText{this, "F_GuaJiValText"};
    Control<SceneObject> F_AttHeadImage{this, "F_AttHeadImage"};
    Control<SceneObject> F_BarrObj{this, "F_BarrObj"};
    Control<ZCommonBt> mPlyerButton{this, "F_PlyerButton", &MainPlayer::OpenCity};
    Control<ZCommonBt> F_ShiDaiButton{this, "F_ShiDaiButton", &MainPlayer::OpenEras};
    Control<ZCommonBt> F_GuaJiButton{this, "F_GuaJiButton", &MainPlayer::OpenIdleReward};
    Control<ZCommonBt> mGoldButton{this, "F_GoldButton", &MainPlayer::OpenIncome};
    Control<ZCommonBt> mCrystalButton{this, "F_CrystalButton", &MainPlayer::BuyCrystals};
    Control<ZCommonBt> F_MoneyButton{this, "F_MoneyButton", &MainPlayer::MaskCoupons};
    Control<ZCommonBt> F_AddAvaBtn{this, "F_AddAvaBtn", &MainPlayer::Recharge};
    Control<ZCommonBt> F_HumanHeartButton{this, "F_HumanHeartButton", &MainPlayer::RaiseSupport};
    Control<ZCommonBt> mPeopleButton{this, "F_PeopleButton"}, F_MaxPeopleButton{this, "F_MaxPeopleButton"};
    Control<ZCommonBt> F_ReputationButton{this, "F_ReputationButton"}, F_ExploitButton{this, "F_ExploitButton"};
    Control<ZCommonBt> F_CivilizationButton{this, "F_CivilizationButton"}, F_BarrGoldButton{this, "F_BarrGoldButton"};

    bool AddResEvent() override
    {
        using enum ResourceType;
        // The device changes some figures by itself, too.
        for (const char* event : {"RecordsTold", "UpdateUserResEvent", "G2C_ChangeRoleData", "ChangeHeadIconUIEvent",
                                  "LoadResEventKey", "UpdatePeopleEventKey", "SettingLanguage"})
            On(event, &MainPlayer::Refresh);
        On("UpdatePlayerResEvent", &MainPlayer::UpdatePlayerRes);
        // A change of one of these six figures redraws the whole block, just as the messages above
        // do.
        for (const ResourceType figure : {Silver, Crystal, Coupon, People, Exp, Level})
            AddMessageEvent(figure, &ZCommonFunction::ResMeshAddAction(mUiPlane->mResMesh, "MainPlayer", figure,
                                                                       [this] { Refresh(); }));
        return true;
    }
    bool AddAction() override
    {
        Explain(*F_MaxPeopleButton, "闲置人口/工人人口/现役士兵人口/训练士兵人口/总人口。");
        Explain(*mPeopleButton, "闲置居民/全部居民。工坊要有闲置的居民才能开工。");
        Explain(*F_MoneyButton, "点券。点一下就遮住数目，再点就显示。");
        Explain(*F_CivilizationButton,
                "领地：可通过奇迹供奉，庙宇传播文明，文明在世界地图扩散的地域将成为自己的领地。");
        Explain(*F_ExploitButton, "功勋：功勋可以通过发动与其他国家之间的战斗来获得，杀死的士兵越多获得的功勋也越多。");
        Explain(*F_HumanHeartButton, "民心：民心景响人口流失。建设、战斗、研究、训练等行为都会影响民心。");
        Explain(*F_ReputationButton,
                "声望：声望越高,可拥有的英雄、庙宇数也越高。建设、战斗、研究等行为都可以提高声望。");
        F_AddAvaBtn.SetActive(Hud::HasOffers() && !(Hud::IsPlainStore() && Hud::IsBeginner()));
        Refresh();
        // The routine waits a second before its first pass, so the Refresh above is what draws the
        // idle time at the start.
        StartCoroutine(UpdateGuaJiTime());
        ShengHeControl();
        return true;
    }

    void Explain(ZCommonBt& button, const char* key)
    {
        // The key is translated when the pointer moves over the button, so a change of language
        // needs no new handler. Only the pointer to the key is kept, so it must point to text that
        // lasts, as the literals in AddAction do.
        button.onHovering.Set(this,
                              [key](bool isOver)
                              {
                                  HoveringHintManager::Instance().OnHoveringHintTextble(
                                      isOver, ZCommonFunction::TranslationString(key));
                              });
    }

    /// A label that gets the text that it has isn't drawn anew, so all is told whenever anything has changed.
    void Refresh()
    {
        SetName();
        GetRoleInfo();
        ChangeRoleData();
        LoadRes();
        UpdateBarracksData();
    }
    void SetName()
    {
        const UserData& lord = Hud::Lord();
        F_NameText->SetText(lord.userName);
        ZCommonFunction::SwitchSprite(*F_HeadImage, fmt::format("UI2/NewHead1/{}_1", lord.headicon));
        F_AttHeadImage.SetActive(CityManage::Instance().IsPlunder);
    }
    // The slider and text named after Exp show finished tasks against all tasks: 3 out of 12 give
    // 0.25 and "3/12". An empty task list gives 0 and avoids the division by zero.
    void GetRoleInfo()
    {
        TaskRecord& tasks = RoleManager::Instance().mDataTask;
        const size_t done = tasks.FinishTaskNumble(), all = tasks->finishTask.size();
        mExpSlider->SetValue(all == 0 ? 0 : static_cast<float>(done) / static_cast<float>(all));
        mExpText->SetText(fmt::format("{}/{}", done, all));
        mLv->SetText(std::to_string(Hud::Lord().lv));
    }
    void ChangeRoleData()
    {
        const UserData& lord = Hud::Lord();
        const DataRoleInfo& city = *RoleManager::Instance().mRoleInfo;
        mGoldButton->setName(ZCommonFunction::ToCommaNumber(int64_t{lord.gold}, true));
        mCrystalButton->setName(ZCommonFunction::ToCommaNumber(lord.crystal));
        // The mask replaces only the text and leaves lord.ava as it is. Each later Refresh passes
        // through here too, so new amounts stay masked while isavahide is set.
        F_MoneyButton->setName(isavahide ? "????" : ZCommonFunction::ToCommaNumber(lord.ava));
        mPeopleButton->setName(fmt::format("{}/{}", std::max(city.people, 0), std::max(city.max_people, 0)));
        ShowIdleTime();
    }
    void LoadRes()
    {
        const UserData& lord = Hud::Lord();
        F_CivilizationButton->setName(std::to_string(lord.territory));
        F_ReputationButton->setName(std::to_string(lord.reputation));
        F_ExploitButton->setName(std::to_string(lord.exploit));
        F_HumanHeartButton->setName(fmt::format("{}/100", lord.humanHeart));
        F_ShiDaiButton->setName(ZCommonFunction::GetEraName(lord.eraId));
        // The five numbers follow the order of the hint that AddAction sets for this button: idle,
        // workers, soldiers, soldiers in training, total. Change the one only together with the
        // other.
        F_MaxPeopleButton->setName(fmt::format("{}/{}/{}/{}/{}", std::max(lord.idlePeople(), 0), lord.workePeople,
                                               lord.soldierPeople, lord.drillsoldierPeople, lord.maxPeople));
    }
    void UpdateBarracksData()
    {
        F_BarrObj.SetActive(CityManage::oldBarracksId != 0);
        // When no city is found for the id, the button keeps its earlier text.
        if (const auto city = CityManage::Instance().GetBarracksCity(CityManage::oldBarracksId))
            F_BarrGoldButton->setName(ZCommonFunction::ToCommaNumber(city->gold));
    }
    void ShowIdleTime()
    {
        // A negative total counts as 0, which also keeps the upper bound of the clamp below from
        // falling under the lower one, as std::clamp requires.
        const int64_t total = std::max(Hud::Lord().guajitotaltime, 0);
        // With a start at 1000 and a total of 7200, a time of 4600 gives 3600 and a slider at 0.5;
        // a time of 9000 gives the full 7200, and one before the start gives 0.
        const int64_t idle =
            std::clamp<int64_t>(ZCommonFunction::GetNetworkTime() - Hud::Lord().guajistarttime, 0, total);
        const auto time = [](int64_t seconds) { return ZCommonFunction::GetTimeString(seconds, 3); };
        F_GuaJiValText->SetText(total == 0 ? ZCommonFunction::TranslationString("今天已领完")
                                           : time(idle) + "/" + time(total));
        RedDot::Show(F_GuaJiButton.Object(), ReadyGold::IsInChest());
        // With a total of 0 the label says that today's reward has been collected, so the bar
        // stands full; the test also keeps the division from having a zero below.
        F_GuaJiSlider->SetValue(total == 0 ? 1 : static_cast<float>(idle) / static_cast<float>(total));
    }
    Routine UpdateGuaJiTime()
    {
        while (true)
        {
            co_await Seconds(1);
            ShowIdleTime();
        }
    }
    void UpdatePlayerRes()
    {
        using enum ResourceType;
        for (const auto figure : {Silver, Worker, Crystal, People, Level, Exp, Name, Idler, Coupon, Food})
            EventUpdateMethods(figure);
    }
    void ShengHeControl()
    {
        const int32_t control = PlatformSwitch::Instance().platform_versions_control;
        // This hides the parent of the button, so whatever else stands under that parent goes too.
        // The method runs once, from AddAction, so a control value that changes later isn't
        // noticed here by itself.
        if (control > 0) F_MoneyButton.Object().Parent()->SetActive(false);
        if (control == PlatformSwitch::stopsPlay && !Hud::IsBeginner()) Hud::Open("PlatformControlPanel", WT_NoClose);
    }

    void OpenCity() { Hud::Open("CityInfoPanel"); }
    void OpenIncome() { Hud::Open("DayCantGetPanel"); }
    void OpenIdleReward() { Hud::Open("GuaJiAwardPanel", WT_NoClose); }
    void OpenEras()
    {
        // In a plain store a beginner gets a message in place of the panel. BuyCrystals has a
        // similar bar, but its condition is IsAlone and not the plain store.
        if (Hud::IsPlainStore() && Hud::IsBeginner()) return Hud::TellFromWhichLevel();
        Hud::Open("EraEvolutionPanel", WT_NoClose);
    }
    void Recharge()
    {
        // PayAvaHintPanel needs both offers and an agency other than 1; if either is lacking,
        // RechargeShopPanel opens.
        const bool hasVideos = Hud::HasOffers() && ZEngine::Instance().playerAgency != 1;
        Hud::Open(hasVideos ? "PayAvaHintPanel" : "RechargeShopPanel");
    }
    void BuyCrystals() { Hud::IsAlone() && Hud::IsBeginner() ? Hud::TellFromWhichLevel() : Recharge(); }
    void MaskCoupons()
    {
        isavahide = !isavahide;
        if (!(isavahide && Hud::IsPlainStore() && Hud::Lord().lv <= 10)) ChangeRoleData();
    }
    void RaiseSupport()
    {
        // A support of 89 still leads to the question, 90 does not.
        if (Hud::Lord().humanHeart > 89) return; // always so at the local server, whose tables have no such item
        AskToUse(this, ItemKind::Alms);
    }

    static inline bool isavahide = false; // the coupons are nobody else's business
};
PANEL(MainPlayer)
