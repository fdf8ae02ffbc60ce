#pragma once

#include "server/LocalServer.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/battles/BattleFixture.h"

/// A rich lord in his city, with the real server.
class ContestFixture : public BattleFixture
{
protected:
    void SetUp() override { Play({"enter", "rich 20"}); }

    static std::string Text(const std::string& control) { return WindowControls::Read(control); }
    Server::Realm& Realm() { return driver.Server().realm; }

    /// Once the window has settled.
    void Press(const std::string& control) { Play({"wait " + control, "step 0.5", "press " + control, "step 0.3"}); }

    /// Another person, as rich. Gives his first hero.
    int64_t Rival(const std::string& name)
    {
        Server::Player& rival = driver.Other(name).Player();
        int64_t hero = 0;
        Realm().Do(
            [&]
            {
                Server::Enrich(rival, 20);
                hero = rival.Get<Server::Heroes>().heroes.at(0).id;
            });
        return hero;
    }

    /// His first hero goes to the wolves' nest, and opens a room there.
    void OpenNestRoom()
    {
        Play({"open NestBossPanel 51"});
        Press("NestBossPanel/F_MarchButton");
        Press("MarchPanel/F_SafariBtn");
        Play({"skip 12", "open NestBossPanel 51"});
        Press("NestBossPanel/F_CreateButton");
        Press("MestBossRoomPasswordPanel/F_OkBtn");
    }

    /// Nobody stands against his heroes' troops.
    void Reinforce(Server::Player& lord)
    {
        Realm().Do(
            [&]
            {
                for (auto& hero : lord.Get<Server::Heroes>().heroes)
                    hero.soldierList = {{20007, 90'000, 1}, {20008, 90'000, 2}, {20009, 90'000, 3}};
            });
    }
};
