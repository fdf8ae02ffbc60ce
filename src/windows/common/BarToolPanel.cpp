/*
 * Lets the player set a number between the limits in a BarTool and passes it to that object's
 * action. OnInit takes the object, AddAction loads it into the controls, and Confirm reads the
 * number back.
 */
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZSwitchPage.h"

/// Asks for a number. Takes the BarTool.
class BarToolPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCText> F_DectText{this, "F_DectText"};
    Control<ZCText> F_NumText{this, "F_NumText"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &BarToolPanel::Confirm};
    Control<ZCommonBt> F_CloseBtn{this, "F_CloseBtn", &BarToolPanel::Close};
    Control<ZCommonBt> F_Back{this, "F_Back", &BarToolPanel::Close};

    bool OnInit(const Args& args) override
    {
        // AddAction and Confirm use mBarTool unchecked, so an argument of another type closes the
        // window here.
        if (args.Is<std::shared_ptr<const BarTool>>(0))
            mBarTool = args.Get<std::shared_ptr<const BarTool>>(0);
        else
            Close();
        return mBarTool != nullptr;
    }
    bool AddAction() override
    {
        F_DectText->SetText(mBarTool->dect);
        F_TypeText->SetText(mBarTool->hint);
        F_SwitchPage->SetInfo(mBarTool->minnum, mBarTool->maxnum, mBarTool->curnum);
        // A fifth of the number, rounded up: 10 gives 2 and 11 gives 3. SetInfo has to come first,
        // as GetValue reads what it has set.
        F_NumText->SetText(std::to_string((F_SwitchPage->GetValue() + 4) / 5));
        return true;
    }

    void Confirm()
    {
        const int32_t count = F_SwitchPage->GetValue();
        // Leaves the window open, so that he can choose again.
        if (count < 1)
        {
            DialogManager::ShowTips("输入不能为0");
            return;
        }
        if (mBarTool->mAction) mBarTool->mAction(count);
        Close();
    }
    void Close() { CloseMySelf(); }

    std::shared_ptr<const BarTool> mBarTool;
};
PANEL(BarToolPanel)
