#pragma once

#include "activities/tasks/Chapters.h"
#include "config/tables/ActivityTables.h"
#include "engine/time/Time.h"
#include "server/Rules.h"
#include "server/rules/battle/Referee.h"

#include <fmt/format.h>
#include <iostream>

/// Prints what each level costs the player, and where his gold comes from: docs/balance.md is made of it.
class Account
{
public:
    void Begin()
    {
        opened = Minutes();
        spent = 0;
        earned.clear();
        current = "other";
    }
    /// What his purse gains from now on comes from there.
    void From(std::string_view name) { current = name; }
    /// A level is done.
    void Close(int32_t level, int32_t purse)
    {
        if (level == 1) std::cout << "level  minutes  purse  spent  where it came from\n";
        std::cout << fmt::format("{:5}{:9.0f}{:7}{:7} ", level, Minutes() - opened, purse, spent);
        for (const auto& [name, gold] : earned) std::cout << fmt::format(" {} {}", name, gold);
        std::cout << std::endl;
        Begin();
    }

private:
    static double Minutes() { return static_cast<double>(Time::UnixMilliseconds()) / 60'000; }
    static std::string_view SourceOf(const Server::Player& player, int32_t gain)
    {
        if (std::exchange(hasWon, false)) return "hunts";
        const auto& rewards = Chapters::RewardsOf(*up_levelAsset::Instance().Find(player.profile->lv));
        const bool isReward = std::ranges::any_of(rewards, [&](const Amount& reward)
                                                  { return reward.itemId == Server::kGold && reward.num == gain; });
        return isReward ? "levels" : current;
    }
    static void Win(Server::Realm&, const Server::BattleEnded& end) { hasWon = end.winner == 1; }
    static void Enter(Server::Player& player, const Server::Changed<Server::Profile>& change)
    {
        const int32_t gain = player.profile->gold - change.before.gold;
        if (player.IsComputer() || gain == 0) return;
        if (gain < 0)
            spent -= gain;
        else
            earned[SourceOf(player, gain)] += gain;
    }

    static inline double opened = 0;
    static inline int32_t spent = 0;
    static inline bool hasWon = false;
    static inline std::string_view current = "other";
    static inline std::map<std::string_view, int32_t> earned;
    static inline const Server::Rules rules = {Enter, Win};
};
