/*
 * Decides which buttons for activities and paid offers a player sees, keeps their red dots and the
 * countdown of the limited offer current, and shows what a video has earned. The start in
 * AddAction, a change of language and the end of a countdown lead to LoadPayItem, which sets up
 * the buttons from the state that Hud reports and ends with ShowDots. Coroutines do the waiting:
 * one hides the buttons during the guide, one counts down and one brings up the notice.
 */
#include "activities/Adverts.h"
#include "activities/guide/NoviceManager.h"
#include "activities/shops/Store.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "engine/files/Settings.h"
#include "framework/Resources.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_DownloadedSceneFileUser.h"
#include "protocol/C2F_EverydayActivity.h"
#include "protocol/C2F_GetGuaJiTimeCount.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/F2C_GetAdTimerAward.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"

/// The block of the main screen with activities, paid offers and the rewards of videos.
class MainOffers final : public HotfixComponent
{
    Control<SceneObject> mPayGameObject{this, "F_PayGameObject"};
    Control<SceneObject> F_RedAImage{this, "F_RedAImage"}, F_RedAImage2{this, "F_RedAImage2"};
    Control<SceneObject> F_RedAImage3{this, "F_RedAImage3"};
    Control<ZCText> F_HoDengTimeText{this, "F_HoDengTimeText"};

    bool AddResEvent() override
    {
        mUiPlane->mMsgMesh.RegAction<int64_t>("LimitActivityEndTimeEvent", [this](int64_t end) { CountDownTo(end); });
        On("RecordsTold", &MainOffers::ShowDots);
        On("SettingLanguage", &MainOffers::LoadPayItem);
        MsgMesh& events = mUiPlane->mMsgMesh;
        On<F2C_GetAdTimerAward>([this](const auto& reply) { ShowAdAward(reply.state); });
        events.RegAction<int32_t>("OnAdEvent", [](int32_t code) { Adverts::Instance().OnAdEvent(code); });
        events.RegEvent("WaitPayEvent",
                        [](const Args& answer)
                        {
                            Store::MicroTxnAuthorizationResponse(answer.Get<int32_t>(0), answer.Get<int64_t>(1),
                                                                 answer.Get<int64_t>(2));
                        });
        events.RegEvent("GetRewardVideoRewardEvent", [](const Args&) { Adverts::Instance().Reward(); });
        return true;
    }
    bool AddAction() override
    {
        // LoadPayItem below doesn't wait for the answers to these requests; it draws from the
        // records at hand, and ShowDots runs again on RecordsTold.
        ZCommonFunction::Send(C2F_SignEveryDayData{});
        ZCommonFunction::Send(C2F_EverydayActivity{});
        ZCommonFunction::Send(C2F_GetGuaJiTimeCount{});
        LoadPayItem();
        EachFrame(&MainOffers::AwaitVideo);
        StartCoroutine(HidePayGameBtn());
        // The flag is set before the routine starts, so a routine that ends early, for instance
        // because HasOffers is false, has used up the one chance too.
        if (!std::exchange(isActivity, true)) StartCoroutine(InitActivity());
        return true;
    }

    void LoadPayItem()
    {
        const bool isAlone = Hud::IsAlone(), isPlain = isAlone && Hud::IsPlainStore(), hasOffers = Hud::HasOffers();
        // With IsAlone true, level 4 hides the selling entries and level 5 shows them; otherwise
        // the level doesn't count. The invitations vanish only for a beginner in a plain store
        // with IsAlone true.
        const bool sells = !isAlone || Hud::Lord().lv > 4, invites = !(isPlain && Hud::IsBeginner());
        const auto opens = [](const char* panel) { return [panel] { Hud::Open(panel); }; };
        // The position in this table is the child index under F_PayGameObject, so both must keep
        // the same order; Button(0) and Button(6) below rely on it as well.
        const std::pair<bool, std::function<void()>> entries[] = {
            {sells, opens("ActivityDatatPanel")},
            {sells && hasOffers, opens("RechargeShopPanel")},
            {sells, opens("VipPanel")},
            {invites && hasOffers, Hud::JoinGroup},
            {Hud::IsBeginner() && !isPlain, [] { ZCommonFunction::Send(C2F_DownloadedSceneFileUser{}); }},
            {sells && hasOffers, opens("LimitActivityDatatPanel")},
            {sells && hasOffers, opens("EverydayDatatPanel")},
            {invites, opens("SignEveryDayPanel")},
            {invites, opens("RankingAwardPanel")}};
        for (size_t i = 0; i < std::size(entries); ++i)
        {
            mPayGameObject->Child(i).SetActive(entries[i].first);
            // The handler takes its own copy of the action, because entries is gone once this
            // method returns.
            Button(i).nBtEvent.Set(this, [act = entries[i].second](ZCommonBt*) { act(); });
        }
        Button(0).setName(ZCommonFunction::TranslationChamgeString(isAlone || !hasOffers ? "活动" : "活动\\n30元首充"));
        Button(6).setName(ZCommonFunction::TranslationString(isAlone ? "每日1点" : "每日1元"));
        // A running countdown writes its text again at its next pass, about 0.3 seconds later at
        // most; after a finished one the label stays empty.
        F_HoDengTimeText->SetText("");
        ShowDots();
    }
    void ShowDots()
    {
        F_RedAImage.SetActive(Hud::HasOffers() && Hud::Lord().pay < 10);
        F_RedAImage2.SetActive(!Hud::IsAlone() && !CityManage::Instance().mEverydayActivity.isBuy);
        F_RedAImage3.SetActive(!CityManage::Instance().mSignEveryDayData.isGet);
    }
    ZCommonBt& Button(size_t place) const { return Hud::ButtonOf(mPayGameObject->Child(place)); }

    void CountDownTo(int64_t limitendtime)
    {
        // Without this stop an earlier countdown would go on writing to the same label, and two
        // end times would alternate there.
        countdown.Stop();
        countdown = StartCoroutine(UpdateLimitActivity(limitendtime));
    }
    Routine UpdateLimitActivity(int64_t limitendtime)
    {
        using namespace ZCommonFunction;
        // The time left is worked out anew from GetNetworkTime on each pass, so late wake-ups
        // don't add up. An end already past skips the loop and goes straight to LoadPayItem.
        for (int64_t left = 0; (left = limitendtime - GetNetworkTime()) > 0; co_await Seconds(0.3f))
            F_HoDengTimeText->SetText(TranslationString("{0}后结束", {GetTimeShowOneCh(left)}));
        LoadPayItem();
    }

    static Routine AfterGuide()
    {
        while (NoviceManager::Instance().IsGuiding()) co_await Seconds(3);
    }
    Routine HidePayGameBtn()
    {
        mPayGameObject.SetActive(false);
        co_await AfterGuide();
        mPayGameObject.SetActive(true);
    }

    /// What the player hasn't asked for comes without a word when this version lacks it.
    static ZBasePlane* Offer(const char* path, WinShowType type = WT_Normal, const Args& args = {})
    {
        return Resources::Template(path) ? SceneManager::Instance().ShowWindos(path, type, args) : nullptr;
    }
    static void OfferCoupons() { Offer("UIPanel/QPH/PayAvaHintPanel"); }
    Routine InitActivity()
    {
        if (!Hud::HasOffers()) co_return;
        co_await Seconds(3);
        co_await AfterGuide();
        const bool isQuickNews = ZEngine::Instance().gamePlatform == GamePlatform::HaoYouKuaiBao;
        if (Hud::IsAlone() && !isQuickNews && !Hud::IsPlainStore()) co_return;
        // With IsAlone false, 6,000,000 crystals lead to the coupons and the notice is skipped,
        // while 4,000,000 go on towards the notice. With IsAlone true, level 19 on isQuickNews
        // gets the coupons and level 20 goes on.
        if (Hud::IsAlone() ? isQuickNews && Hud::Lord().lv < 20 : Hud::Lord().crystal >= 5'000'000)
            co_return OfferCoupons();
        while (Hud::IsAlone() && Hud::IsBeginner()) co_await Seconds(3);
        if (Settings::Text("links.group").empty()) co_return; // the offer is taken up in the chat group
        ZBasePlane* notice = Offer("UIPanel/QPH/DeclareWarPanel", WT_NoClose, {0});
        // Offer gives null when the template is missing, hence the check. The coupons wait until
        // the notice closes, so the two windows don't come up together.
        if (notice && ZEngine::Instance().playerAgency != 1)
            notice->nClosePlaneEvent.Add(this, [](ZBasePlane&) { OfferCoupons(); });
    }

    void AwaitVideo() { Adverts::Instance().Update(); }

    void ShowAdAward(int32_t state)
    {
        const Amounts reward = Adverts::RewardOf(state);
        for (const auto& [item, num] : reward) EffectManager::Instance().AddUIFlyQueue(item, num, false);
        if (!reward.empty()) Hud::PlayEffect("4/getcard");
        // States up to 9 also get the summary; above that, the flying items and the sound are the
        // whole answer.
        if (state > 9) return;
        HintData::Ask(this, {.hint = ZCommonFunction::TranslationString("本次视频收益详情"),
                             .describe = Adverts::Instance().Summary(state),
                             .mConfirm = [] {}});
    }

    RunningRoutine countdown;              // of the limited offer
    static inline bool isActivity = false; // the notice comes once in a run
};
PANEL(MainOffers)
