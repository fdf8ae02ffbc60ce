/*
 * Prepares a run through the glory door in three windows. The first shows the attempts and the
 * tier, and lets the player raise either with an item. Its attack button opens the second, where
 * the payment of rewards is chosen, and that one opens the third to pick a hero. The pick is
 * handed back through a callback, which sends the request with both choices. The first window
 * stays open behind them and closes when the server reports that the run has begun.
 */
#include "common/Requests.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddCountGloryDoor.h"
#include "protocol/C2F_AttackGloryDoor.h"
#include "protocol/C2F_GloryDoorInfo.h"
#include "protocol/C2F_JingJiGloryDoor.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/arena/IdleHeroes.h"
#include "windows/shops/Offers.h"

// The glory door: a run of stages that one hero fights, one after the other.

/// Before a run: the attempts, and the tier at which it begins.
class GloryDoorPanel final : public HotfixComponent
{
    static constexpr int32_t tiers = 5;
    Control<ZCText> F_CountText{this, "F_CountText"};
    // Refurbish calls ShowTier for the buttons, and a press calls Promote. Both get the button's
    // index, which is the tier as the server counts it in minLevel.
    Children<ZCommonBt> F_BtnGameObject{this, "F_BtnGameObject", &GloryDoorPanel::ShowTier, &GloryDoorPanel::Promote};
    Control<ZCommonBt> F_CuiHoButton{this, "F_CuiHoButton", &GloryDoorPanel::Attack};
    Control<ZCommonBt> F_CuiHoButton2{this, "F_CuiHoButton2", &GloryDoorPanel::AddAttempts};

    bool OnInit(const Args& args) override
    {
        // Reads argument 0 at once, so the panel has to be opened with an F2C_GloryDoorInfo.
        mGloryDoorInfo = Offers::MessageIn<F2C_GloryDoorInfo>(args);
        return true;
    }

    bool AddResEvent() override
    {
        On(&GloryDoorPanel::TakeInfo);
        On("F2C_AddCountGloryDoor", &GloryDoorPanel::HasMoreAttempts);
        On("F2C_JingJiGloryDoor", &GloryDoorPanel::HasPromoted);
        On("F2C_AttackGloryDoor", &GloryDoorPanel::HasBegun);
        On("F2C_SignEveryDayData", &GloryDoorPanel::Ask); // also comes at midnight
        return true;
    }

    bool AddAction() override
    {
        // Also runs again from TakeInfo, as the shades of the buttons depend on minLevel.
        F_BtnGameObject->Refurbish(tiers);
        F_CountText->SetText(Offers::Say("可挑战次数：{0}", {mGloryDoorInfo.count}));
        return true;
    }

    void TakeInfo(const F2C_GloryDoorInfo& reply)
    {
        mGloryDoorInfo = reply;
        AddAction();
    }

    void ShowTier(int32_t index, ZCommonBt& button)
    {
        // The present tier is darkened: 0x8E is 142, and 142 / 255 is about 0.56 of full
        // brightness. The others keep 1.
        const float shade = index == mGloryDoorInfo.minLevel ? 0x8E / 255.0f : 1;
        button.Object().Get<ZCImage>()->SetColour({shade, shade, shade, 1});
    }

    void Promote(int32_t index)
    {
        // The tier is already this one, so no item is asked for.
        if (index == mGloryDoorInfo.minLevel) return;
        const auto send = [index](int32_t itemId, int32_t)
        { ZCommonFunction::Send(C2F_JingJiGloryDoor{.itemId = itemId, .minLevel = index}); };
        // Asks directly, because the request has to name the item that was picked: AskForItem
        // drops its id, and AskForItems would ask for a number as well.
        TempBagNeedData::Ask(this,
                             {.bagDatas = {ItemKind::Promotion}, .shopDatas = {ItemKind::Promotion}, .mAction = send});
    }

    void AddAttempts()
    {
        const auto send = [](int32_t itemId, int32_t count)
        { ZCommonFunction::Send(C2F_AddCountGloryDoor{.num = count, .itemId = itemId}); };
        AskForItems(this, ItemKind::MoreRuns, send);
    }

    void Attack()
    {
        if (mGloryDoorInfo.count < 1) return Offers::Tip("今天的次数已用完。");
        // Nothing is sent yet. The request follows from the callback in DoorAwardDoublePanel,
        // after a hero has been picked.
        SceneManager::Instance().ShowWindos("UIPanel/QPH/DoorAwardDoublePanel", WT_NoClose);
    }

    void Ask() { ZCommonFunction::Send(C2F_GloryDoorInfo{}); }

    void HasMoreAttempts()
    {
        Offers::Tip("增加次数成功");
        Ask();
    }

    void HasPromoted()
    {
        Offers::Tip("使用成功");
        Ask();
    }

    void HasBegun()
    {
        // The attempts and the state of the run have changed, so the info is asked for anew even
        // though this window goes.
        Ask();
        CloseMySelf();
    }

    F2C_GloryDoorInfo mGloryDoorInfo;
};
PANEL(GloryDoorPanel)

/// What SelectHeroPanel is opened with.
struct SelectHeroData
{
    // May be empty; SelectHeroPanel then just closes on confirming.
    std::function<void(int64_t heroId)> action;
};

/// How many times the run's rewards are to be paid. Then the hero is chosen.
class DoorAwardDoublePanel final : public HotfixComponent
{
    Control<TabRow> F_BeiContent{this, "F_BeiContent"};
    Control<ZCommonBt> F_OpenBtn{this, "F_OpenBtn", &DoorAwardDoublePanel::ChooseHero};

    bool AddAction() override
    {
        // Starts with a choice made, so that Index() has one to give if the player presses on
        // without touching the tabs.
        F_BeiContent->Select(0);
        return true;
    }

    void ChooseHero()
    {
        // The choice is copied now and the panel itself is not captured, so the callback works
        // whether or not this window is still open when the hero is picked.
        const auto attack = [index = F_BeiContent->Index()](int64_t heroId)
        { ZCommonFunction::Send(C2F_AttackGloryDoor{.index = index, .heroId = heroId}); };
        SceneManager::Instance().ShowWindos("UIPanel/QPH/SelectHeroPanel", WT_Normal,
                                            {std::make_shared<SelectHeroData>(SelectHeroData{attack})});
    }
};
PANEL(DoorAwardDoublePanel)

/// Hands one idle hero to whoever has opened it.
class SelectHeroPanel final : public HotfixComponent
{
    PageOf<IdleHeroes> F_Heroes{this, "F_Heroes"};
    Control<ZCommonBt> F_AttackBtn{this, "F_AttackBtn", &SelectHeroPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        if (args.Count()) mSelectHeroData = args.Get<std::shared_ptr<SelectHeroData>>(0);
        // Without data there is nobody to hand a hero to. The window closes itself and also
        // reports that it did not open.
        if (!mSelectHeroData) CloseMySelf();
        return mSelectHeroData != nullptr;
    }

    bool AddResEvent() override
    {
        On("UpdatePlayerHeroState", &SelectHeroPanel::ShowWhoIsIdle);
        return true;
    }
    void ShowWhoIsIdle() { F_Heroes->Load(); }

    bool AddAction() override
    {
        F_Heroes->Begin();
        ShowWhoIsIdle();
        return true;
    }

    void Confirm()
    {
        // 0 stands for no choice. The window stays open, so the player can still make one.
        if (F_Heroes->Chosen() == 0) return Offers::Tip("还未选择英雄");
        // The action runs before the window closes, and its outcome is not waited for.
        if (mSelectHeroData->action) mSelectHeroData->action(F_Heroes->Chosen());
        CloseMySelf();
    }

    // Shared with the opener's arguments, so the action lives as long as this window needs it.
    std::shared_ptr<SelectHeroData> mSelectHeroData;
};
PANEL(SelectHeroPanel)
