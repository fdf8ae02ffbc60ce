#pragma once

#include "server/Guest.h"
#include "server/Rules.h"
#include "tests/net/Stepping.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

/// The server's rules without the game: players who ask and are answered at once, on the sample tables.
class ServerFixture : public testing::Test
{
protected:
    ServerFixture() { Start(); }
    void TearDown() override
    {
        if (server) EXPECT_EQ(server->realm.Unsaved(), "") << "somebody kept a reference into it: see Keeper::Get";
    }

    /// The player of this name, who logs in unless he is online.
    Guest& Join(const std::string& name = "王安") { return guests.try_emplace(name, *server, name).first->second; }
    void Leave(const std::string& name = "王安") { guests.erase(name); }

    /// Changes records, charges and grants as an answer would.
    void Do(const std::function<void()>& work) { server->realm.Do(work); }
    void Skip(double seconds)
    {
        clock.Advance(seconds);
        server->Update();
    }

    void Stop()
    {
        guests.clear();
        server.reset();
    }
    void Start() { server.emplace(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder.path); }
    /// Only what was saved is left, and everybody has to Join again.
    void Restart(double secondsDown = 0)
    {
        Stop();
        clock.Advance(secondsDown);
        Start();
    }

    SteppedClock clock;
    TempFolder folder;
    std::optional<LocalServer> server;

private:
    std::map<std::string, Guest> guests;
};
