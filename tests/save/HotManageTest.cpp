/*
 * Pays and earns gold and crystals through HotManage against a test server and watches what
 * reaches the profile, the disk and the action handed in. A payment first lowers what is left to
 * spend, is written to disk, goes out, and runs its action once the answer is in; a refusal gives
 * the money back. Several tests delay, refuse or cut the server between these steps. Actions
 * append to done, whose text shows which ran and in what order.
 */
#include "save/HotManage.h"

#include "common/Requests.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/ZEngine.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "server/frame/Purse.h"
#include "tests/login/LoginFixture.h"
#include "tests/LogLines.h"
#include "tests/TempFolder.h"
#include "tests/WindowFixture.h"

#include <fstream>
#include <gmock/gmock.h>

namespace
{
std::string done;

struct Note
{
    std::string what;

    MEMBERS(what)
    void operator()() const { done += what + " "; }
    void Refused() const { done += "no " + what + " "; }
};
struct WaitEnded
{
    int32_t wait = 0, crystals = 0;

    MEMBERS(wait, crystals)
    void operator()() const { done += fmt::format("{} ", wait); }
};
// MayRepeat lets two equal purchases both go through. WaitEnded has no such method, so a second
// one for the same wait is dropped while the first is under way.
struct PackBought
{
    MEMBERS()
    static bool MayRepeat() { return true; }
    void operator()() const { done += "pack "; }
};
} // namespace

class HotManageTest : public LoginFixture
{
protected:
    HotManageTest()
    {
        Platform::Get().writableFolder = folder.path;
        Connect();
        ZCommonFunction::Send(C2F_CreateRole{.userName = "王安", .nationId = 2});
        Until("F2C_CreateRole");
        Unanswered::Instance().OnCity();
        auto& profile = *server.realm.Find(user.uid)->profile;
        user.gold = profile.gold = 100'000;
        user.crystal = profile.crystal = 5000;
    }
    ~HotManageTest() override { Files::Forget(folder.path); }

    TempFolder folder;
    HotManage& purse = HotManage::Instance();
};

TEST_F(HotManageTest, EachPaymentRunsItsOwnAction)
{
    user.gold = 100'000;
    purse.ConsumeGold(0, 60'000, Purpose::Ordinary, Note{"house"});
    purse.ConsumeGold(0, 60'000, Purpose::Ordinary, Note{"never"}); // the first one is on its way
    // Of 100,000 the house holds 60,000, which leaves 40,000: too little for a second 60,000,
    // enough for this. The end is 100,000 - 60,000 - 30,000 + 500 = 10,500.
    purse.ConsumeGold(0, 30'000, Purpose::Ordinary, Note{"road"});
    purse.ConsumeCrystal(5000, Purpose::WorkWait, Note{"speed"});
    purse.ConsumeCrystal(1, Purpose::WorkWait, Note{"never"});
    purse.AddGold(0, 500, Purpose::Ordinary, Note{"taxes"});
    EXPECT_TRUE(StepUntil([&] { return done.find("taxes") != done.npos; }, [&] { Frame(); }));
    EXPECT_EQ(done, "house road speed taxes ");
    EXPECT_EQ(user.gold, 10'500);
    EXPECT_EQ(user.crystal, 0);
}

/// He presses again before the answer is there. The price of a wait has fallen by then.
TEST_F(HotManageTest, AThingIsPaidOnceHoweverOftenItIsPressed)
{
    // The second call differs in price and in crystals but names wait 1 again, so it counts as the
    // same and 30 is charged once.
    for (const int32_t price : {30, 29}) purse.ConsumeCrystal(price, Purpose::WorkWait, WaitEnded{1, price});
    purse.ConsumeCrystal(30, Purpose::WorkWait, WaitEnded{2, 30});
    for (int i = 0; i < 2; ++i)
    {
        purse.ConsumeCrystal(100, Purpose::StudyPlace, PackBought{});
        purse.ConsumeGold(0, 180, Purpose::Ordinary); // another house
        purse.AddGold(0, 7, Purpose::Ordinary);       // each house pays the same tax
    }
    // Costs nothing and comes last, so its action shows that everything before it has been
    // answered.
    purse.ConsumeCrystal(0, Purpose::WorkWait, Note{"last"});
    EXPECT_TRUE(StepUntil([&] { return done.find("last") != done.npos; }, [&] { Frame(); }));
    EXPECT_EQ(done, "1 2 pack pack last ");
    EXPECT_EQ(user.crystal, 5000 - 30 - 30 - 200);
    EXPECT_EQ(user.gold, 100'000 - 360 + 14);
    purse.ConsumeCrystal(28, Purpose::WorkWait, WaitEnded{1, 28}); // the next one
    EXPECT_TRUE(StepUntil([&] { return user.crystal == 4712; }, [&] { Frame(); }));
}

TEST_F(HotManageTest, ARefusalFreesTheMoney)
{
    server.Refuse(C2G_MinusGold::Type, 7, "no");
    // The whole balance, so the road below can be paid only if the refusal has released all of it.
    purse.ConsumeGold(0, 100'000, Purpose::Ordinary, Note{"house"});
    EXPECT_TRUE(StepUntil([&] { return !done.empty(); }, [&] { Frame(); }));
    server.Refuse(C2G_MinusGold::Type, 0);
    purse.ConsumeGold(0, 100'000, Purpose::Ordinary, Note{"road"});
    EXPECT_TRUE(StepUntil([&] { return done.find("road") != done.npos; }, [&] { Frame(); }));
    EXPECT_EQ(done, "no house road ");
}

/// The server takes the money, and its answers are lost. It remembers 64 of them, so the others wait.
TEST_F(HotManageTest, WhatWasOnItsWayIsPaidOnceWhenTheLineIsBack)
{
    server.SetDelay(100);
    // Of 70 payments of 1000, 64 reach the server and leave 36,000 there, while GoldLeft has all
    // 70 taken off and says 30,000.
    for (int i = 0; i < 70; ++i) purse.ConsumeGold(0, 1000, Purpose::Ordinary, Note{std::to_string(i)});
    const auto gold = [&] { return server.realm.Find(user.uid)->profile->gold; };
    EXPECT_TRUE(StepUntil([&] { return gold() == 36'000; }, [&] { Frame(); }));
    EXPECT_EQ(purse.GoldLeft(0), 30'000);
    server.Cut();
    server.Recover();
    connection.ReconnectionNetwork();
    Until("G2C_LoginGate");
    EXPECT_TRUE(StepUntil([&] { return done.ends_with(" 69 "); }, [&] { Frame(); })) << done;
    // The 64 already charged cost nothing more when they come again, and the six that waited are
    // charged once.
    EXPECT_EQ(gold(), 30'000);
    EXPECT_EQ(user.gold, 30'000);
    EXPECT_EQ(purse.GoldLeft(0), 30'000);
    EXPECT_EQ(std::ranges::count(done, ' '), 70);
}

/// The game may be killed as soon as the server has heard of it.
TEST_F(HotManageTest, WhatIsAskedIsOnTheDiskBeforeItLeavesWithWhatTheDeviceDidForIt)
{
    std::string left;
    // Looks at the disk at the moment the request goes out. Holds must be false there, as true
    // would mean that the record still waits in memory.
    Session::onSend = [&](MessageRef message)
    {
        if (message.type.name != C2G_AddGold::Type.name) return;
        DataRoleInfo saved;
        saved.ReadFile(PlayerSlot::GetSaveUid());
        left += fmt::format("{}{} ", saved.expedite,
                            Files::Holds(folder.path / PlayerSlot::GetSaveUid()) ? " in memory" : "");
    };
    purse.AddGold(0, 500, Purpose::Ordinary, Note{"taxes"});
    // Changed after AddGold was called but before the request leaves, and the saved file must show
    // the 7 all the same.
    RoleManager::Instance().mRoleInfo->expedite = 7; // the houses have paid
    RoleManager::Instance().mRoleInfo.AddSaves();
    EXPECT_TRUE(StepUntil([&] { return !done.empty(); }, [&] { Frame(); }));
    // The hook is static and refers to locals of this test, so it has to go before they do.
    Session::onSend = nullptr;
    EXPECT_EQ(left, "7 ");
}

/// Killed then, the game would know nothing of it, and collect the taxes again.
TEST_F(HotManageTest, NothingLeavesWhileTheDiskRefusesIt)
{
    server.SetDelay(1);
    // Fills the 64 places, so the taxes cannot leave until an answer frees one.
    for (int i = 0; i < 64; ++i) purse.ConsumeGold(0, 1000, Purpose::Ordinary, Note{std::to_string(i)});
    const auto gold = [&] { return server.realm.Find(user.uid)->profile->gold; };
    EXPECT_TRUE(StepUntil([&] { return gold() == 36'000; }, [&] { Frame(); }));
    const std::filesystem::path records = folder / PlayerSlot::GetSaveUid();
    // Finishes writes still under way, which could otherwise bring the folder back after it is
    // removed.
    Files::Settle(records);
    std::filesystem::remove_all(records);
    std::ofstream(records) << "in the way";
    purse.AddGold(0, 500, Purpose::Ordinary, Note{"taxes"});
    EXPECT_TRUE(StepUntil([] { return !Files::TakeFailure().empty(); }, [&] { Frame(); }));
    EXPECT_TRUE(StepUntil([] { return done.ends_with(" 63 "); }, [&] { Frame(); })) << "each answer lets another go";
    // All 64 are answered by now, so only the failed write holds the taxes back; thirty more
    // frames give them time to leave if they could.
    for (int frames = 0; frames < 30; ++frames)
    {
        OneThreadSynchronizationContext::Instance().UpdateAfter(1);
        Frame();
    }
    EXPECT_EQ(gold(), 36'000);

    std::filesystem::remove(records);
    EXPECT_TRUE(StepUntil([&] { return done.ends_with(" taxes "); }, [&] { Frame(); }));
}

TEST_F(HotManageTest, PaymentsGoOnWhileAPictureCannotBeStored)
{
    const std::filesystem::path picture = folder / "pictures/face";
    // A folder stands where the new picture would first be written, so that write keeps failing.
    // Unlike the player's records above, it must not hold up a payment.
    std::filesystem::create_directories(picture.string() + ".new"); // in its way
    Files::WriteLater(picture, "a face");
    purse.ConsumeGold(0, 500, Purpose::Ordinary, Note{"house"});
    EXPECT_TRUE(StepUntil([&] { return !done.empty(); }, [&] { Frame(); }));
    EXPECT_TRUE(Files::Holds(picture));
}

/// Another server would do what comes again a second time.
TEST_F(HotManageTest, AServerThatAnswersOnlyOnceIsAskedOnce)
{
    Settings::Set("server.answersAgain=false");
    server.SetDeaf();
    bool hasLeft = false;
    Session::onSend = [&](MessageRef) { hasLeft = true; };
    purse.ConsumeGold(0, 100'000, Purpose::Ordinary, Note{"lost"});
    EXPECT_TRUE(StepUntil([&] { return hasLeft; }, [&] { Frame(); }));
    Session::onSend = nullptr;
    server.Cut();
    server.Recover();
    connection.ReconnectionNetwork();
    Until("G2C_LoginGate");
    // The lost payment is given up: its hold is released and its action never runs, so done names
    // only the second.
    EXPECT_EQ(purse.GoldLeft(0), 100'000);
    purse.ConsumeGold(0, 100'000, Purpose::Ordinary, Note{"paid"});
    EXPECT_TRUE(StepUntil([&] { return !done.empty(); }, [&] { Frame(); }));
    EXPECT_EQ(done, "paid ");
}

TEST_F(HotManageTest, WhoOwesGoldReadsWhyHeCannotPayWithWhatHeSees)
{
    LogLines log;
    // The debt leaves 100,000 - 60,000 = 40,000 to spend, less than the 50,000 asked, though the
    // player still sees 100,000.
    purse.KeepDue({.num = -60'000});
    EXPECT_FALSE(purse.ConsumeGold(0, 50'000, Purpose::Ordinary));
    EXPECT_THAT(log.Take(), testing::HasSubstr("还有欠账"));
}

TEST_F(HotManageTest, WhatTheServerDidNotTakeComesWithTheNextLogin)
{
    bool isRefused = false;
    network.ShowTips = [&](const std::string&) { isRefused = true; };
    server.Refuse(C2G_AddGold::Type, 7, "no");
    purse.AddGold(0, 500, Purpose::Ordinary);
    EXPECT_TRUE(StepUntil([&] { return isRefused; }, [&] { Frame(); }));
    server.Refuse(C2G_AddGold::Type, 0);
    connection.CloseNetwork(ServerType::None);
    EXPECT_FALSE(purse.AddGold(0, 30, Purpose::Ordinary));
    // The refused 500 and the 30 added offline arrive with the first login. The second shows that
    // they are not added again.
    for (int logins = 0; logins < 2; ++logins)
    {
        connection.ReconnectionNetwork();
        Until("G2C_LoginGate");
        EXPECT_TRUE(StepUntil([&] { return user.gold == 100'530; }, [&] { Frame(); })) << user.gold;
    }
}

TEST_F(HotManageTest, ABarracksCityHasItsOwnGold)
{
    CityManage& city = CityManage::Instance();
    city.mInformBarracksList.cityList = {{.id = 5, .gold = 200}};
    server.realm.Do([&]
                    { server.realm.Find(user.uid)->Get<Server::BarracksCities>().cities = {{.id = 5, .gold = 200}}; });
    // City 5 has 200, so 201 is too much, and city 6 is not in the list; either way the player's
    // own gold is not touched.
    purse.ConsumeGold(5, 201, Purpose::Ordinary, Note{"never"});
    purse.ConsumeGold(6, 1, Purpose::Ordinary, Note{"never"});
    purse.ConsumeGold(5, 200, Purpose::Ordinary, Note{"paid"});
    EXPECT_TRUE(StepUntil([&] { return !done.empty(); }, [&] { Frame(); }));
    EXPECT_EQ(done, "paid ");
    EXPECT_EQ(user.gold, 100'000);
    city.mInformBarracksList.cityList = {{.id = 5, .gold = 200}};
    CityManage::oldBarracksId = 5;
    EXPECT_EQ(city.GetCityGold(), 200);
    CityManage::oldBarracksId = 6;
    EXPECT_EQ(city.GetCityGold(), 0);
}

/// One store's beginners play without a server.
class PayingAloneTest : public WindowFixture
{
};

TEST_F(PayingAloneTest, TakesAndGivesThePlayersOwnGoldAtOnce)
{
    Platform::Get().writableFolder = folder.path;
    Settings::Set("build.gamePlatform=2");
    ZEngine::Start();
    CityManage& city = CityManage::Instance();
    city.mUserData.lv = 10;
    city.mInformBarracksList.cityList = {{.id = 5, .gold = 500}};
    // City 5 could pay the 500, yet it comes from the player's own gold, and the action runs
    // within the call with no frame in between.
    HotManage::Instance().ConsumeGold(5, 500, Purpose::Ordinary, Note{"paid"});
    EXPECT_EQ(done, "paid ");
    EXPECT_EQ(city.mUserData.gold, 99'500);
    EXPECT_EQ(RoleManager::Instance().mRoleInfo->gold, 99'500);
    EXPECT_TRUE(HotManage::Instance().AddGold(0, 700, Purpose::Ordinary));
    EXPECT_EQ(city.mUserData.gold, 100'200);
    EXPECT_EQ(RoleManager::Instance().mRoleInfo->gold, 100'200);
    Files::Forget(folder.path);
}
