/*
 * Offers a skip in place of a video and, once the skip request is sent, runs the action that the
 * opener handed over. OnInit keeps that action in question, AddAction writes the remaining skips
 * on the button, and Skip() spends one or leads to the offers when none is left.
 */
#include "activities/Adverts.h"
#include "common/Requests.h"
#include "protocol/C2F_SeeNoAdMonthCardItem.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// Where no video can be played: lets the player spend a skip of his card instead. Takes the SeeNoAdData.
class SeeOrNoAdPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &SeeOrNoAdPanel::Watch};
    Control<ZCommonBt> F_CountBtn{this, "F_CountBtn", &SeeOrNoAdPanel::Skip};

    bool OnInit(const Args& args) override
    {
        // Without this argument question keeps its default, and Skip() then closes the window
        // without sending a request.
        if (args.Is<SeeNoAdData>(0)) question = args.Get<SeeNoAdData>(0);
        return true;
    }
    bool AddAction() override
    {
        F_CountBtn->setName(Offers::Say("跳过视频({0}/{1})", {SkipsLeft(), Hud::Lord().maxnoadcount}));
        return true;
    }

    static int32_t SkipsLeft() { return Hud::Lord().maxnoadcount - Hud::Lord().usenoadcount; }
    void Watch() { Offers::Tip("此功能已关闭，可使用跳过视频来实现目的"); }

    void Skip()
    {
        // question is still used below, so closing must not destroy this object at once.
        CloseMySelf();
        if (SkipsLeft() <= 0)
        {
            Hud::Open("ActivityDatatPanel");
            Offers::Tip("免看视频次数不足，可前往购买免视频月卡");
        }
        else if (question.mAction)
        {
            // Static, so the last number is remembered from one opening of the window to the next.
            static int32_t last = 0;
            const int32_t number = ZCommonFunction::Send(C2F_SeeNoAdMonthCardItem{});
            // A number of 0, or the same one as last time, runs nothing. If last is 7 and Send()
            // returns 8, the action runs and last becomes 8; a second 8 is then ignored. The
            // action doesn't wait for the server's reply.
            if (number != 0 && std::exchange(last, number) != number) question.mAction(1); // each skip pays for one
        }
    }

    SeeNoAdData question;
};
PANEL(SeeOrNoAdPanel)
