/*
 * Lets the player pick an amount from 0 up to the numble of a UseItemBarData and hands it to that
 * object's action. The limits live in F_SwitchPage once AddAction has set them, and the buttons
 * for most and least read them from there.
 */
#include "common/Questions.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZSwitchPage.h"

/// Asks how many of a thing to use. Takes the UseItemBarData.
class UseItemNumblePanel final : public HotfixComponent
{
    Control<ZCText> F_Text{this, "F_Text"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &UseItemNumblePanel::Confirm};
    Control<ZCommonBt> F_CloseBtn{this, "F_CloseBtn", &UseItemNumblePanel::Close};
    Control<ZCommonBt> F_MaxBtn{this, "F_MaxBtn", &UseItemNumblePanel::TakeAll};
    Control<ZCommonBt> F_MinBtn{this, "F_MinBtn", &UseItemNumblePanel::TakeNone};

    bool OnInit(const Args& args) override
    {
        mData = args.Get<std::shared_ptr<const UseItemBarData>>(0);
        return true;
    }
    bool AddAction() override
    {
        F_SwitchPage->SetInfo(0, mData->numble, -1);
        // With an empty hint the label keeps the text it already has.
        if (!mData->hint.empty()) F_Text->SetText(mData->hint);
        return true;
    }

    void TakeAll() { F_SwitchPage->SetSelect(F_SwitchPage->GetMax()); }
    void TakeNone() { F_SwitchPage->SetSelect(F_SwitchPage->GetMin()); }
    void Confirm()
    {
        const int32_t count = F_SwitchPage->GetValue();
        // An amount of 0 closes the window without calling the action, the same as leaving by the
        // close button.
        if (count > 0 && mData->mAction) mData->mAction(count);
        Close();
    }
    void Close() { CloseMySelf(); }

    std::shared_ptr<const UseItemBarData> mData;
};
PANEL(UseItemNumblePanel)
