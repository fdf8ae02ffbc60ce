#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/Amounts.h"

/// What SeeOrNoAdPanel is opened with: it calls back with the player's choice.
struct SeeNoAdData
{
    std::function<void(int32_t)> mAction;
};

/// The video that the player watches for a reward. Whoever starts one fills this in.
class Adverts final : public ZManagerTemplate<Adverts>
{
public:
    int32_t adstate = 0;                                           // for 1 gold, 2 crystals, 3 coupons
    int32_t golddayadcount = 0, dayadcount = 0, avadayadcount = 0; // of these, watched today
    std::vector<int32_t> adList;                                   // what the network has told of it
    int64_t adstarttime = 0;                                       // server time
    std::function<void()> OnAdReward;

    /// The network tells of the video; closed after long enough, it is rewarded.
    void OnAdEvent(int32_t code);
    void Reward() const;

    /// What the server means by a kind of reward.
    static Amounts RewardOf(int32_t state);
    /// What the player reads afterwards.
    std::string Summary(int32_t state) const;
};
