/*
 * Checks that a player's first entry is noted once, and that records can be made from bytes
 * fetched in advance. Fetch() starts the reading, saves a newer record meanwhile and waits for the
 * bytes; the test then removes a file to prove that it isn't needed.
 */
#include "tests/save/PlayerFixture.h"

#include "records/saves/Coverage.h"
#include "save/PlayerRecords.h"
#include "tests/LogLines.h"

using testing::HasSubstr;

class ReadAheadTest : public PlayerFixture
{
protected:
    void Fetch()
    {
        roles.LoadFileData();
        roles.mDataTask->currentLeve = 5; // saved while the old file is on its way
        BataManager::SaveNow(*roles.mDataTask);
        Files::Settle(folder.path);
        // Gives up after 5000 rounds of at least a millisecond each, so a fetch that never ends
        // fails the test instead of hanging it.
        for (int i = 0; i < 5000 && Save_File::fetched[folder / "7/DataBag"].empty(); ++i)
        {
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

TEST_F(ReadAheadTest, APlayerEntersForTheFirstTimeOnce)
{
    roles.LoadFileData(); // looks ahead, but notes nothing
    EXPECT_TRUE(RoleManager::EnterGame());
    EXPECT_FALSE(RoleManager::EnterGame());
    player.uid = 8;
    EXPECT_TRUE(RoleManager::EnterGame());
    player.uid = 7;
    Files::Write(folder / "7/FirstGame", "damaged");
    EXPECT_FALSE(RoleManager::EnterGame()) << "the starting map would cover the city";
}

TEST_F(ReadAheadTest, FetchedBytesBecomeTheRecords)
{
    RoleManager::EnterGame();
    roles.mDataBag->Bags = {{10001, 5}};
    BataManager::SaveNow(*roles.mDataBag);
    roles.mDataTask->currentLeve = 4;
    BataManager::SaveNow(*roles.mDataTask);
    PlayerSlot::ClearAll();
    Files::Settle(folder.path);
    Fetch();
    std::filesystem::remove(folder / "7/DataBag");
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10001), 5) << "the file is not read again";

    // The file held 4 when the fetch began; the 5 saved meanwhile has to win over those older
    // bytes.
    roles.mDataTask.Clear();
    EXPECT_EQ(roles.mDataTask->currentLeve, 5);

    Routines::Step();
    LogLines log;
    for (int i = 0; i < 10; ++i) Routines::Step();
    EXPECT_THAT(log.Take(), HasSubstr("重新读_mDataFlaxService"));
    log.Take();
    *roles.mDataFlaxService;
    EXPECT_EQ(log.Take(), "");
}
