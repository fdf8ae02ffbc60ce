#pragma once

#include "tests/world/WorldFixture.h"

/// The rich player, and another one like him.
class TradeFixture : public WorldFixture
{
protected:
    TradeFixture()
    {
        Do([&] { Server::Enrich(rival.Player(), 45); });
    }

    /// On the server; the game hears of it.
    void Do(const std::function<void()>& work)
    {
        driver.Server().realm.Do(work);
        driver.Step(0.3f);
    }
    Server::Profile& Own() { return *driver.Player().profile; }
    Server::Profile& Rival() { return *rival.Player().profile; }

    /// How many requests of that name have gone out since last asked.
    int64_t Sent(std::string_view name)
    {
        return std::ranges::count_if(driver.TakeRequests(),
                                     [&](const std::string& each) { return each.find(name) != std::string::npos; });
    }

    Guest& rival = driver.Other("陆长缨");
};
