/*
 * Runs one rewarded video at a time and pays for it once. ShowReward and SetAdAction both go
 * through Request, which keeps a pause between videos and sets adstarttime; from then on a video
 * is pending. Its closing, the network's call of Reward or the timeout in Update leads to
 * OnAdReward, which clears adstarttime and then runs the window's action or asks the server to
 * pay. The events gathered in adList decide how much is asked for and what Summary says.
 */
#include "activities/Adverts.h"

#include "common/DialogManager.h"
#include "common/Profile.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_GetAdTimerAward.h"

namespace
{
constexpr int64_t longEnough = 30; // seconds
}

void SeeNoAdData::Ask(Owner owner, SeeNoAdData question)
{
    if (question.mAction) question.mAction = WhileAlive(owner, std::move(question.mAction));
    SceneManager::Instance().ShowWindos("UIPanel/QPH/SeeOrNoAdPanel", WT_NoClose, {std::move(question)});
}

// Kinds other than 1 to 3 have no counter and give 0, so the daily limit doesn't hold them back.
int32_t Adverts::WatchedToday(int32_t state)
{
    if (state == 1) return Profile::golddayadcount;
    if (state == 2) return Profile::dayadcount;
    return state == 3 ? Profile::avadayadcount : 0;
}

void Adverts::ShowReward(int32_t state)
{
    if (WatchedToday(state) >= perDay || !Platform::Get().isMobile) return;
    // Rounded up, so that 2.1 seconds left read as 3 and the tip never says 0.
    if (const double wait = openadtime - Time::RealSeconds(); wait > 0)
    {
        DialogManager::ShowTips("还需等待{0}s", {static_cast<int32_t>(std::ceil(wait))});
        return;
    }
    if (!Request(5)) return;
    // Set after Request has agreed: a refused tap must not change the kind of the video that is
    // still pending.
    adstate = state;
    AdAction = nullptr; // of an earlier video, which this one doesn't pay for
    Example::Instance().ShowRewardAd();
}

void Adverts::SetAdAction(Owner owner, std::function<void()> action)
{
    if (!Platform::Get().isMobile) return void(DialogManager::ShowTips("电脑端无法看视频"));
    if (!Request(2)) return;
    // adstate keeps its earlier value. That kind isn't paid while an action is set, because
    // OnAdReward looks at the action first.
    AdAction = WhileAlive(owner, std::move(action));
    Example::Instance().ShowRewardAd();
}

bool Adverts::Request(double pauseSeconds)
{
    if (Time::RealSeconds() <= adtime)
    {
        DialogManager::ShowTips("稍候再点");
        return false;
    }
    // From here the new video replaces the one before: an earlier one still unpaid loses its start
    // time and its events, so a click on it can't raise this one's reward.
    adtime = Time::RealSeconds() + pauseSeconds;
    adstarttime = ZCommonFunction::GetNetworkTime();
    adList.clear();
    return true;
}

bool Adverts::Heard(AdStep step) const { return std::ranges::count(adList, static_cast<int32_t>(step)) > 0; }

void Adverts::OnAdEvent(int32_t code)
{
    // Recorded before anything is decided, as Heard reads the list. A video closed after 12
    // seconds is paid if Shown was among its events; otherwise it stays pending and is left to
    // Update.
    adList.push_back(code);
    if (code != static_cast<int32_t>(AdStep::Closed)) return;
    if (ZCommonFunction::GetNetworkTime() - adstarttime >= longEnough || Heard(AdStep::Shown)) Reward();
}

void Adverts::Reward()
{
    Debuge::Log("成功--奖励获得");
    OnAdReward();
}

void Adverts::Update()
{
    // The comparison is strict: at exactly 30 seconds it still waits. The check for 0 keeps it
    // from paying when nothing is pending.
    if (adstarttime != 0 && adstarttime + longEnough < ZCommonFunction::GetNetworkTime()) OnAdReward();
}

void Adverts::OnAdReward()
{
    // The closing, Reward and Update may all come for the same video. Whichever is first takes the
    // start time, and the others find 0 and leave.
    if (std::exchange(adstarttime, 0) == 0) return;
    // The member is emptied before the action runs, so an action that sets a new one doesn't have
    // it wiped afterwards.
    if (AdAction) return std::exchange(AdAction, nullptr)();
    if (adstate == 0) return;

    openadtime = Time::RealSeconds() + 3;
    int32_t reward = adstate;
    // Without a click or a finish the kind itself is sent. With one, kind 2 becomes 2 + 6 = 8, or
    // 2 + 9 = 11 if the player wants the random item.
    if (Heard(AdStep::DownloadClicked) || Heard(AdStep::Finished))
        reward = adstate < 1 || adstate > 3 ? 0 : WholeReward(adstate);
    ZCommonFunction::Send(C2F_GetAdTimerAward{.state = reward});
}

Amounts Adverts::RewardOf(int32_t state)
{
    // 7 to 9 are the whole rewards of kinds 1 to 3, matching the 6 that WholeReward adds. 10 to
    // 12, the random items, have no row and give an empty list, as does 0.
    static const std::map<int32_t, Amounts> rewards = {{1, {{GoldItem, 1000}}},
                                                       {2, {{GoldItem, 1000}}},
                                                       {3, {{GoldItem, 1000}}},
                                                       {4, {{GoldItem, 20'000}}},
                                                       {5, {{CrystalItem, 300}}},
                                                       {6, {{AvaItem, 200}}},
                                                       {7, {{GoldItem, 100'000}, {AvaItem, 600}}},
                                                       {8, {{CrystalItem, 1000}}},
                                                       {9, {{AvaItem, 600}}}};
    return rewards.contains(state) ? rewards.at(state) : Amounts();
}

// The parameter is the reward's code, while adstate is the kind that was watched; a whole reward
// for kind 1 comes with state 7.
std::string Adverts::Summary(int32_t state) const
{
    const auto say = [](std::string_view key, const Args& values = {})
    { return ZCommonFunction::TranslationChamgeString(key, values); };
    const bool isClicked = Heard(AdStep::DownloadClicked);

    std::string left, click;
    // With 2 watched today the player reads 3/5. The 5 is written out in these texts, so a change
    // of perDay must reach them too.
    if (adstate == 1)
        left = say("今天金币视频还可播放次数：{0}/5次 "
                   "，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得完整金币</color>)",
                   {perDay - WatchedToday(adstate)});
    else if (adstate == 2)
        left = say(
            "今天水晶视频还可播放次数：{0}/5次 ，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得水晶</color>)",
            {perDay - WatchedToday(adstate)});
    else if (adstate == 3)
        left = say(
            "今天点券视频还可播放次数：{0}/5次 ，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得点券</color>)",
            {perDay - WatchedToday(adstate)});
    if (!left.empty())
        click = say(isClicked ? "本次视频是否有效点击:有" : "本次视频是否有效点击:无") + "\n" +
                say("<color=#62FF34>(建议：点击页面后有反应说明点击成功)</color>");
    if (adstate == 2)
        click += "\n" + say("如遇到点击页面后跳转到微信的请直接叉掉微信就行或下载的别下载就行，是算点击的");

    std::vector<std::string> gains;
    // Whatever is neither gold nor crystals is worded as coupons, so a further item in the table
    // needs its own text here.
    for (const auto& [item, num] : RewardOf(state))
        gains.push_back(say(item == GoldItem ? "{0}金币" : item == CrystalItem ? "{0}水晶" : "{0}点券", {num}));
    std::string result = say("本次播放获得：") + fmt::format("{}", fmt::join(gains, say("、")));
    if (state == 0)
        result = say("<color=#C10A0A>没有达到游戏奖励时间无法获得奖励，请合理看视频,本次不消耗播放次数</color>");
    else if (!isClicked && adstate != 0) // none was played when the player skipped it
        result =
            say("<color=#C10A0A>您本次播放没有<color=#62FF34>有效点击视频网页</color>，本次不消耗播放次数</color>") +
            "\n" + result;
    return left + "\n" + click + "\n" + result;
}
