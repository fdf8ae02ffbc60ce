#pragma once

#include "engine/time/Time.h"
#include "server/Rules.h"

#include <fmt/format.h>
#include <iostream>

/// Prints what each level costs the player, and where his gold comes from: docs/balance.md is made of it.
class Account
{
public:
    Account() { Open(); }

    /// What his purse gains from now on comes from there.
    void From(std::string_view name) { current = name; }
    /// A level is done.
    void Close(int32_t level, int32_t purse)
    {
        if (level == 1) std::cout << "level  minutes  purse  spent  where it came from\n";
        std::cout << fmt::format("{:5}{:9.0f}{:7}{:7} ", level, Minutes() - opened, purse, spent);
        for (const auto& [name, gold] : earned) std::cout << fmt::format(" {} {}", name, gold);
        std::cout << std::endl;
        Open();
    }

private:
    static double Minutes() { return static_cast<double>(Time::UnixMilliseconds()) / 60'000; }
    void Open()
    {
        opened = Minutes();
        spent = 0;
        earned.clear();
        current = gifts;
    }
    static void Enter(Server::Player& player, const Server::Changed<Server::Profile>& change)
    {
        const int32_t gain = player.profile->gold - change.before.gold;
        if (player.IsComputer() || gain == 0) return;
        if (gain < 0)
            spent -= gain;
        else
            earned[current] += gain;
    }

    static constexpr std::string_view gifts = "levels";
    static inline double opened = 0;
    static inline int32_t spent = 0;
    static inline std::string_view current = gifts;
    static inline std::map<std::string_view, int32_t> earned;
    static inline const Server::Rules rules = {Enter};
};
