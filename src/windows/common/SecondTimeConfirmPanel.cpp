/*
 * Puts a question to the player and runs the asker's action if he agrees. AddAction picks the
 * confirm button that suits the cost, and all three lead to Confirm. Cancel reports back to the
 * asker, while the back button and a tap beside the window just close it. A question with an
 * action also closes by itself once its asker is gone.
 */
#include "common/Questions.h"
#include "framework/window/HotfixComponent.h"
#include "ui/controls/ZCommonBt.h"

/// Asks the player to confirm something. Takes the HintData.
class SecondTimeConfirmPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCText> F_DescText{this, "F_DescText"};
    Control<ZCommonBt> F_ConButton{this, "F_ConButton", &SecondTimeConfirmPanel::Confirm};
    Control<ZCommonBt> F_ConCrButton{this, "F_ConCrButton", &SecondTimeConfirmPanel::Confirm};
    Control<ZCText> F_CText{this, "F_CText"};
    Control<ZCommonBt> F_AvaCrButton{this, "F_AvaCrButton", &SecondTimeConfirmPanel::Confirm};
    Control<ZCText> F_AText{this, "F_AText"};
    Control<SceneObject> F_Coupons{this, "F_Coupons"}, F_Shells{this, "F_Shells"};
    Control<ZCommonBt> F_CenelButton{this, "F_CenelButton", &SecondTimeConfirmPanel::Cancel};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &SecondTimeConfirmPanel::Close};
    Control<ZCommonBt> F_Back{this, "F_Back", &SecondTimeConfirmPanel::TapBeside};

    bool OnInit(const Args& args) override
    {
        using Question = std::shared_ptr<const HintData>;
        if (args.Is<Question>(0)) mData = args.Get<Question>(0);
        if (!mData) Close();
        return mData != nullptr;
    }

    bool AddAction() override
    {
        // Exactly one confirm button shows, and crystal goes before ava: with crystal 5 and ava 3
        // only the crystal button appears.
        const bool costsCrystal = mData->crystal >= 1, costsAva = !costsCrystal && mData->ava >= 1;
        // Cancel calls mCloseAction unchecked, so its button must stay hidden when there is none.
        F_CenelButton.SetActive(mData->mCloseAction != nullptr);
        F_ConButton.SetActive(!costsCrystal && !costsAva);
        F_ConCrButton.SetActive(costsCrystal);
        F_AvaCrButton.SetActive(costsAva);
        F_Coupons.SetActive(!mData->isInShells);
        F_Shells.SetActive(mData->isInShells);
        F_CText->SetText(std::to_string(mData->crystal));
        F_AText->SetText(std::to_string(mData->ava));

        // Without a title of its own the question gets the general one.
        if (mData->hint.empty())
            F_TypeText->SetKey("1224");
        else
            F_TypeText->SetText(mData->hint);
        F_DescText->SetText(mData->describe);
        F_BackBtn.SetActive(!mData->ishideclosebtn);
        for (const auto& button : {&F_ConButton, &F_ConCrButton}) (*button)->setName(ZCText::translate("240"));
        // Looks in each frame whether the asker is still there, so that a late yes doesn't reach a
        // window that has closed.
        if (mData->mConfirm) StartCoroutine(LeaveWithAsker());
        return true;
    }

    /// On a slow line a window may close while it asks once more.
    Routine LeaveWithAsker()
    {
        while (!mData->asker.IsGone()) co_await NextFrame();
        Close();
    }

    void Confirm()
    {
        // Without an action the confirm buttons do nothing and the window stays open.
        if (!mData->mConfirm) return;
        mData->mConfirm();
        Close();
    }
    void Cancel()
    {
        mData->mCloseAction(0);
        Close();
    }
    void TapBeside()
    {
        // With isnobgbtn set, he has to use one of the buttons.
        if (!mData->isnobgbtn) Close();
    }
    void Close() { CloseMySelf(); }

    std::shared_ptr<const HintData> mData;
};
PANEL(SecondTimeConfirmPanel)
