#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "login/Example.h"
#include "records/Amounts.h"

/// What SeeOrNoAdPanel is opened with: it calls back with 1 when the player spends a skip instead of watching.
struct SeeNoAdData
{
    std::function<void(int32_t)> mAction;

    static void Ask(Owner owner, SeeNoAdData question);
};

/// The video that the player watches for a reward: a counted one, which the server pays, or one for a window's action.
/// Videos play only on phones.
class Adverts final : public ZManagerTemplate<Adverts>
{
public:
    static constexpr int32_t perDay = 5; // of each counted kind

    /// A counted one: for 1 gold, 2 crystals, 3 coupons.
    void ShowReward(int32_t state);
    /// One whose reward is the action, unless its owner is gone by then.
    void SetAdAction(Owner owner, std::function<void()> action);
    static int32_t WatchedToday(int32_t state);
    /// What is asked for when a counted one was watched to its end, or skipped.
    int32_t WholeReward(int32_t state) const { return state + (isaward ? 9 : 6); }

    /// The network tells of the video; closed after long enough, it is rewarded.
    void OnAdEvent(int32_t code);
    /// The network says that the reward is due.
    void Reward();
    /// In every frame: a video of which nothing is heard pays after half a minute.
    void Update();

    /// What the server means by a kind of reward.
    static Amounts RewardOf(int32_t state);
    /// What the player reads afterwards.
    std::string Summary(int32_t state) const;

    bool isaward = false; // he wants a random item instead of the money

private:
    /// False, and a tip, when the last one was asked for a moment ago.
    bool Request(double pauseSeconds);
    void OnAdReward();
    bool Heard(AdStep step) const;

    int32_t adstate = 0;         // the kind of the counted one
    std::vector<int32_t> adList; // what the network has told of it
    int64_t adstarttime = 0;     // server time; 0: none is pending
    double adtime = 0;           // real time before which none is asked for
    double openadtime = 0;       // the same for counted ones, after a reward
    std::function<void()> AdAction;
};
