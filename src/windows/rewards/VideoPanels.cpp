/*
 * Offers reward videos in two windows, which differ in their buttons and in the choice of items.
 * OfferVideos() does the work for both: it labels a button with the videos left and sets what a
 * press does. On mobile a press plays the video; elsewhere it asks whether to spend a skip, and a
 * skip requests the reward directly. Kinds 1 and 2 appear in both windows and so share their daily
 * counts, and AdLookFinishEvent has the buttons labelled anew.
 */
#include "activities/Adverts.h"
#include "common/Profile.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "engine/Platform.h"
#include "protocol/C2F_GetAdTimerAward.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

namespace
{
/// Shows how many videos of a kind are left today. A press plays one, or offers to skip it where none can be played.
void OfferVideos(ZCommonBt& button, Owner owner, int32_t kind, const char* name, const char* usedUp)
{
    // Gets 1 from a spent skip, as SeeOrNoAdPanel passes it. WholeReward() is worked out at that
    // moment, not when the button was pressed.
    const auto onChoice = [kind](int32_t hasSkipped)
    {
        if (!hasSkipped) return Offers::Tip("电脑端无法看视频，请使用旁边的跳过视频按钮");
        ZCommonFunction::Send(C2F_GetAdTimerAward{.state = Adverts::Instance().WholeReward(kind)});
    };
    // Shows what is left, not what was watched: with a perDay of 5 and 2 watched it would read
    // (3/5). The label is fixed until the next call.
    button.setName(
        fmt::format("{}({}/{})", Offers::Say(name), Adverts::perDay - Adverts::WatchedToday(kind), Adverts::perDay));
    // The count is read again at each press, so the limit holds even if the label is out of date.
    // usedUp is copied as a pointer and must outlive the button, as the literals passed here do.
    button.nBtEvent.Set(owner,
                        [=](ZCommonBt*)
                        {
                            if (Adverts::WatchedToday(kind) >= Adverts::perDay)
                                Offers::Tip(usedUp);
                            else if (Platform::Get().isMobile)
                                Adverts::Instance().ShowReward(kind);
                            else
                                SeeNoAdData::Ask(owner, {onChoice});
                        });
}
} // namespace

/// Videos for gold, crystals and coupons.
class SeeAdAwardPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_SteamButton{this, "F_SteamButton"}, F_QQButton{this, "F_QQButton"};
    Control<ZCommonBt> F_AvaButton{this, "F_AvaButton"};
    Control<ZCText> F_HintText{this, "F_HintText"};

    bool AddResEvent() override
    {
        On("AdLookFinishEvent", &SeeAdAwardPanel::ShowButtons);
        return true;
    }
    bool AddAction() override
    {
        // The flag lives in the shared Adverts object and would otherwise keep the value that the
        // toggle in PayAvaHintPanel last gave it.
        Adverts::Instance().isaward = false; // items are the other window's offer
        ShowButtons();
        F_HintText->SetText(Offers::VideoHint());
        return true;
    }

    void ShowButtons()
    {
        OfferVideos(*F_SteamButton, this, 1, "金币视频", "今天金币视频播放次数已用完，请明天再继续观看。");
        OfferVideos(*F_QQButton, this, 2, "水晶视频", "今天水晶视频播放次数已用完，请明天再继续观看。");
        OfferVideos(*F_AvaButton, this, 3, "点券视频", "今天点券视频播放次数已用完，请明天再继续观看。");
    }
};
PANEL(SeeAdAwardPanel)

/// Videos for gold with coupons, or for crystals; their points, and the way to what these buy.
class PayAvaHintPanel final : public HotfixComponent
{
    Control<ZCommonBt> F_SteamButton{this, "F_SteamButton"}, F_QQButton{this, "F_QQButton"};
    Control<ZCommonBt> F_AvaButton{this, "F_AvaButton", &PayAvaHintPanel::OpenExchange};
    Control<ZCToggle> F_UseToggle{this, "F_UseToggle", &PayAvaHintPanel::WantItems};
    Control<ZCText> F_HintText{this, "F_HintText"}, F_HintTextgo{this, "F_HintTextgo"};

    bool AddResEvent() override
    {
        On("AdLookFinishEvent", &PayAvaHintPanel::ShowButtons);
        return true;
    }
    bool AddAction() override
    {
        // Each opening starts with the flag off, whatever an earlier visit left behind.
        WantItems(false);
        F_HintText->SetText(Offers::VideoHint());
        ShowButtons();
        return true;
    }

    // Runs again after each finished video, which also brings the points in the text up to date.
    void ShowButtons()
    {
        OfferVideos(*F_SteamButton, this, 1, "金币点券视频", "今天金币点券视频播放次数已用完，请明天再继续观看。");
        OfferVideos(*F_QQButton, this, 2, "水晶视频", "今天水晶视频播放次数已用完，请明天再继续观看。");
        F_HintTextgo->SetText(
            Offers::Say("100000金币,600点券/个        1000水晶/个               拥有积分:{0}", {Profile::AdIntegral}));
    }

    void WantItems(bool isOn) { Adverts::Instance().isaward = isOn; }
    void OpenExchange() { Hud::Open("BattlegroundAwardPanel", WT_NoClose, {1}); }
};
PANEL(PayAvaHintPanel)
