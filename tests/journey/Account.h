#pragma once

#include "activities/tasks/Chapters.h"
#include "config/tables/ActivityTables.h"
#include "engine/time/Time.h"
#include "server/Rules.h"

#include <fmt/format.h>
#include <iostream>

/// Prints in the end what each level cost the player, and where his gold came from: the table of docs/balance.md. Below
/// it stands what he waited for.
class Account
{
public:
    ~Account() { std::cout << table << waits << std::flush; }
    void Begin()
    {
        opened = Minutes();
        spent = 0;
        earned.clear();
    }
    /// What his purse gains from now on comes from there. While he waits, that is his hero's hunts.
    void From(std::string_view name) { current = name; }
    /// From now on; nothing ends it.
    void WaitFor(std::string_view what)
    {
        const double now = Minutes();
        if (!awaited.empty()) waited[awaited] += now - since;
        awaited = what;
        since = now;
    }
    /// He was away, which is no waiting.
    void Skip(double minutes)
    {
        opened += minutes;
        since += minutes;
    }
    /// A level is done.
    void Close(int32_t level, int32_t purse)
    {
        const double minutes = Minutes() - opened;
        played += minutes;
        table += fmt::format("| {} | {:.0f} | {} |", level, minutes, spent);
        for (const std::string_view source : {"taxes", "chest", "hunts", "gifts", "other"})
            table += earned[source] ? fmt::format(" {} |", earned[source]) : "  |";
        table += fmt::format(" {} |\n", purse);
        WaitFor("");
        constexpr double worthTelling = 10; // minutes
        for (const auto& [what, minutes] : std::exchange(waited, {}))
            if (minutes > worthTelling) waits += fmt::format("{}: {:.0f} minutes for {}\n", level, minutes, what);
        Begin();
    }
    /// Minutes, for all levels that are done.
    double Played() const { return played; }

private:
    static double Minutes() { return static_cast<double>(Time::UnixMilliseconds()) / 60'000; }
    static std::string_view SourceOf(const Server::Player& player, int32_t gain)
    {
        const auto& rewards = Chapters::RewardsOf(*up_levelAsset::Instance().Find(player.profile->lv));
        const bool isReward = std::ranges::any_of(rewards, [&](const Amount& reward)
                                                  { return reward.itemId == Server::kGold && reward.num == gain; });
        return isReward ? "gifts" : current;
    }
    static void Enter(Server::Player& player, const Server::Changed<Server::Profile>& change)
    {
        const int32_t gain = player.profile->gold - change.before.gold;
        if (player.IsComputer() || gain == 0) return;
        if (gain < 0)
            spent -= gain;
        else
            earned[SourceOf(player, gain)] += gain;
    }

    std::string waits, awaited;
    std::map<std::string, double> waited; // minutes
    double since = 0;
    std::string table = "| level | minutes | spent | taxes | chest | hunts | gifts | other | purse |\n"
                        "|---|---|---|---|---|---|---|---|---|\n";
    double played = 0;

    static inline double opened = 0;
    static inline int32_t spent = 0;
    static inline std::string_view current = "other";
    static inline std::map<std::string_view, int32_t> earned;
    static inline const Server::Rules rules = {Enter};
};
