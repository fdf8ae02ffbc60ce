#include "activities/Adverts.h"

#include "common/ServerTime.h"
#include "common/Texts.h"
#include "framework/Debuge.h"

namespace
{
constexpr int32_t videoEnded = 4, pageClicked = 5, videoClosed = 6;
}

void Adverts::OnAdEvent(int32_t code)
{
    constexpr int64_t longEnough = 30; // seconds
    adList.push_back(code);
    if (code == videoClosed &&
        (ZCommonFunction::GetNetworkTime() - adstarttime >= longEnough || std::ranges::count(adList, videoEnded) > 0))
        Reward();
}

void Adverts::Reward() const
{
    Debuge::Log("成功--奖励获得");
    CallIfSet(OnAdReward);
}

Amounts Adverts::RewardOf(int32_t state)
{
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

std::string Adverts::Summary(int32_t state) const
{
    const auto say = [](std::string_view key, const Args& values = {})
    { return ZCommonFunction::TranslationChamgeString(key, values); };
    constexpr int32_t perDay = 5;
    const bool isClicked = std::ranges::count(adList, pageClicked) > 0;

    std::string left, click;
    if (adstate == 1)
        left = say("今天金币视频还可播放次数：{0}/5次 "
                   "，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得完整金币</color>)",
                   {perDay - golddayadcount});
    else if (adstate == 2)
        left = say(
            "今天水晶视频还可播放次数：{0}/5次 ，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得水晶</color>)",
            {perDay - dayadcount});
    else if (adstate == 3)
        left = say(
            "今天点券视频还可播放次数：{0}/5次 ，\\n\\n(提示：<color=#C10A0A>只有点击视频页面成功才可获得点券</color>)",
            {perDay - avadayadcount});
    if (!left.empty())
        click = say(isClicked ? "本次视频是否有效点击:有" : "本次视频是否有效点击:无") + "\n" +
                say("<color=#62FF34>(建议：点击页面后有反应说明点击成功)</color>");
    if (adstate == 2)
        click += "\n" + say("如遇到点击页面后跳转到微信的请直接叉掉微信就行或下载的别下载就行，是算点击的");

    std::vector<std::string> gains;
    for (const auto& [item, num] : RewardOf(state))
        gains.push_back(say(item == GoldItem ? "金币" : item == CrystalItem ? "水晶" : "点券") + std::to_string(num));
    std::string result = say("本次播放获得：") + fmt::format("{}", fmt::join(gains, ","));
    if (state == 0)
        result = say("<color=#C10A0A>没有达到游戏奖励时间无法获得奖励，请合理看视频,本次不消耗播放次数</color>");
    else if (!isClicked)
        result =
            say("<color=#C10A0A>您本次播放没有<color=#62FF34>有效点击视频网页</color>，本次不消耗播放次数</color>") +
            "\n" + result;
    return left + "\n" + click + "\n" + result;
}
