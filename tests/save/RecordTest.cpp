/*
 * Checks how a player's records are read, written and protected through the accessors of roles.
 * Most tests follow one pattern: change a record, have it written, spoil or swap its file, then
 * switch the uid or clear the slot so that the next access reads again. What counts is that the
 * bytes of a file that can't be used are kept, that the player hears of it and that an existing
 * city isn't taken for a new one. The last tests turn to the starting values, the archive list,
 * the settling of debts and the length of chats.
 */
#include "save/archives/CosManager.h"
#include "tests/save/PlayerFixture.h"

#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "protocol/F2C_ReadData.h"
#include "records/saves/Coverage.h"
#include "records/saves/Settings.h"
#include "save/PlayerRecords.h"
#include "tests/LogLines.h"
#include <sys/resource.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

class RecordTest : public PlayerFixture
{
};

TEST_F(RecordTest, BelongToThePlayer)
{
    roles.mDataBag->Bags = {{10001, 5}};
    roles.mDataBag.AddSaves();
    // The uid is all that changes here; the next access through roles picks the record of whoever
    // is the player at that moment.
    player.uid = 8;
    EXPECT_TRUE(roles.mDataBag->Bags.empty());
    player.uid = 7;
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10001), 5);
}

TEST_F(RecordTest, TheFileOfAnotherPlayerIsNotUsed)
{
    roles.mDataBag->Bags = {{10001, 5}};
    BataManager::SaveNow(*roles.mDataBag);
    Files::Settle(folder.path);
    std::filesystem::create_directory(folder / "9");
    std::filesystem::copy(folder / "7/DataBag", folder / "9/DataBag");
    // The copied file still carries the uid 7 inside, and this is how it is known as foreign in
    // the folder of 9. The player gets an empty bag, the copy moves to DataBag.foreign1, and a new
    // file with the uid 9 takes its place.
    player.uid = 9;
    BataManager::Instance().Init();
    std::string log;
    Log::Listen([&](Log::Level, std::string_view line) { log += line; });

    EXPECT_TRUE(roles.mDataBag->Bags.empty());
    Frame(1.1);
    // The listener writes into the local string log, so it has to be taken off before the test
    // ends.
    Log::Listen({});
    EXPECT_THAT(log, HasSubstr("NormalTips"));
    DataBag saved;
    EXPECT_TRUE(saved.ReadFile("9"));
    EXPECT_EQ(saved.uid, 9);
    EXPECT_EQ(Files::Read(folder / "9/DataBag.foreign1"), Files::Read(folder / "7/DataBag"));
}

TEST_F(RecordTest, WhatIsDamagedIsToldAtTheLogin)
{
    roles.mDataBag->Bags = {{10001, 5}};
    roles.mDataBag.AddSaves();
    roles.mCitys->Citys[3] = std::make_shared<DataCitys::City>();
    roles.mCitys.AddSaves();
    // Going to player 8 and back makes the next access read the files of 7 again. A record is
    // touched after each switch, because setting the uid alone reads nothing.
    const auto logIn = [&]
    {
        player.uid = 8;
        *roles.common_type;
        player.uid = 7;
        *roles.common_type;
        Files::Settle(folder.path);
    };
    logIn();
    const std::string whole = Files::Read(folder / "7/DataBag").value();
    // The sums lead to byte 25, where the count of goods begins, and from there past the count and
    // the id, 4 bytes each, to byte 33, the lowest byte of the good's number. Writing 4 there
    // turns 5 goods into 4, which would still look like a proper bag.
    constexpr size_t count = 2 + 4 + 7 + 4 + 8, number = count + 4 + 4;
    std::string lessGoods = whole, withoutCount = ZSaveHandle(whole).Bytes();
    lessGoods[number] = 4;
    withoutCount[count] = 0; // without a seal, too: the one good follows what seems to be the end
    for (const std::string& damaged : {std::string(), whole.substr(0, 20), std::string(whole.size(), '\0'),
                                       std::string("\1\0", 2), std::string(whole.size(), 'x'), lessGoods, withoutCount})
    {
        Files::Write(folder / "7/DataBag", damaged);
        logIn();
        const auto aside = Files::TakeSetAside();
        // Each damaged file has to be set aside exactly once and byte for byte, the empty one
        // included; an empty file doesn't pass for a missing one.
        ASSERT_EQ(aside.size(), 1u) << damaged;
        EXPECT_EQ(Files::Read(aside[0]), damaged);
        EXPECT_TRUE(roles.mDataBag->Bags.empty());
    }

    Files::Write(folder / "7/DataRoleInfo", "damaged");
    // Two logins, since the second may find no role file at all once the first has dealt with the
    // damaged one. Neither may fill the cities anew.
    for (int logins = 0; logins < 2; ++logins) logIn();
    *roles.mRoleInfo;
    EXPECT_TRUE(roles.mCitys->Citys.contains(3)) << "he is no new player";
}

TEST_F(RecordTest, WhatIsGoneIsToldAtTheLogin)
{
    const auto lostAtLogin = [&](std::initializer_list<const char*> gone)
    {
        // Everything waiting has to be on the disk first, or a late write would bring back a file
        // that is removed on the next line.
        BataManager::Instance().SaveAndWait();
        for (const char* file : gone) std::filesystem::remove(folder / "7" / file);
        for (const int64_t uid : {8, 7})
        {
            player.uid = uid;
            *roles.mRoleInfo;
        }
        return Files::TakeSetAside().size();
    };
    RoleManager::EnterGame();
    roles.mRoleInfo.AddSaves();
    roles.mCitys->Citys[3] = std::make_shared<DataCitys::City>();
    roles.mCitys.AddSaves();
    roles.mDataWellService.AddSaves();
    roles.mDataSeason.AddSaves();
    Files::Write(folder / "7/MapData/City/BuildsFile.map", "whole");
    EXPECT_EQ(lostAtLogin({}), 0u) << "he never had goods";
    // Three files are removed but two are counted: the map is left to the city, so it must not be
    // told here a second time.
    EXPECT_EQ(lostAtLogin({"DataRoleInfo", "DataWellService", "MapData/City/BuildsFile.map"}), 2u)
        << "and the city tells of its map";
    EXPECT_TRUE(roles.mCitys->Citys.contains(3)) << "he is no new player";
}

TEST_F(RecordTest, WhoHasAnArchiveIsOfferedItWhenAFileIsDamaged)
{
    BataManager::Instance().Init();
    ZLoadSceneManager::Instance().mCurGameProgress = GP_City;
    const auto isAsked = [&]
    {
        Files::Write(folder / "7/DataBag", "damaged");
        PlayerSlot::ClearAll();
        *roles.mDataBag;
        LogLines log;
        Frame(1.1);
        Routines::Step();
        return log.Take().find("SecondTimeConfirmPanel") != std::string::npos;
    };
    EXPECT_FALSE(isAsked());
    player.IsCloudsArchive = true;
    EXPECT_TRUE(isAsked());
    player.IsCloudsArchive = false;
    // A folder named 71 beside the player's own 7 is enough for the offer, even without an archive
    // in the cloud.
    std::filesystem::create_directory(folder / "71");
    EXPECT_TRUE(isAsked());
}

TEST_F(RecordTest, AnArchiveTakesThePlaceOfAll)
{
    roles.mRoleInfo->gold = 1;
    roles.mRoleInfo.AddSaves();
    Files::Forget(folder.path);
    DataRoleInfo archived;
    archived.GetLocalPath("7");
    archived.gold = 2;
    archived.SaveFile();
    // After Quit nothing more of this session may reach the files. The gold of 3 is saved in vain,
    // and once EnterGame has lifted the ban the 2 of the archive is read.
    PlayerSlot::Quit();
    roles.mRoleInfo->gold = 3;
    roles.mRoleInfo->SaveFile();
    RoleManager::EnterGame();
    EXPECT_FALSE(Save_File::IsQuit());

    BataManager::Instance().SaveDataImmediate();
    EXPECT_EQ(roles.mRoleInfo->gold, 2);
}

TEST_F(RecordTest, AFileThatCantBeOpenedStaysAsItIs)
{
    roles.mRoleInfo->gold = 5;
    roles.mRoleInfo.AddSaves();
    roles.mCitys->Citys[3] = std::make_shared<DataCitys::City>();
    roles.mCitys.AddSaves();
    RoleManager::EnterGame();
    PlayerSlot::ClearAll();
    Files::Settle(folder.path);

    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit none{0, before.rlim_max};
    // With a soft limit of 0 every further attempt to open a file fails, while the file itself is
    // whole. The hard limit stays as it was, so that the old soft limit can be set again below.
    setrlimit(RLIMIT_NOFILE, &none);
    DataRoleInfo& role = *roles.mRoleInfo;
    const bool isFirstGame = RoleManager::EnterGame();
    setrlimit(RLIMIT_NOFILE, &before);

    EXPECT_FALSE(isFirstGame);
    EXPECT_EQ(Save_File::TakeUnreadableFiles(), std::vector{folder / "7/DataRoleInfo"});
    EXPECT_TRUE(Files::TakeSetAside().empty());
    // This record began without the contents of its file, so saving it would replace the real one.
    // The 6 has to be lost and the 5 in the file has to stay.
    role.gold = 6;
    roles.mRoleInfo.AddSaves();
    PlayerSlot::ClearAll();
    EXPECT_EQ(roles.mRoleInfo->gold, 5);
    EXPECT_TRUE(roles.mCitys->Citys.contains(3)) << "he is no new player";
}

/// A DataBag with one more member.
struct NewerBag
{
    int64_t uid = 0;
    std::vector<DataBag::BagItem> Bags = {};
    int32_t room = 0;

    MEMBERS(uid, Bags, room)
};

TEST_F(RecordTest, TheSavesOfANewerVersionStayAsTheyAre)
{
    const auto save = [&](int32_t gold)
    {
        roles.mRoleInfo->gold = gold;
        roles.mRoleInfo.AddSaves();
        roles.mDataBag->Bags = {{10001, gold}};
        roles.mDataBag.AddSaves();
        BataManager::Instance().SaveAndWait();
    };
    save(5);
    ZSaveHandle newer;
    // Stored under the name DataBag, so that it is read as one and the additional room is met on
    // the way.
    newer.PushObject(NewerBag{.uid = 7}, BytesSerialize::kNoLimit, "DataBag");
    newer.Save(folder / "7/DataBag");
    const auto bag = Files::Read(folder / "7/DataBag");
    const auto role = Files::Read(folder / "7/DataRoleInfo");

    player.uid = 8;
    *roles.mRoleInfo;
    player.uid = 7; // he logs in again
    BataManager::Instance().Init();
    save(6);
    EXPECT_EQ(Files::Read(folder / "7/DataBag"), bag);
    EXPECT_EQ(Files::Read(folder / "7/DataRoleInfo"), role) << "nor is any other written";
    Frame(1.1);
    EXPECT_THAT(Happened(), HasSubstr("KickOffEvent:")) << "the game ends";
    // The flag is static and outlives this test; left on, it would keep the tests after this one
    // from writing their files.
    Save_File::isReadOnly = false;
}

TEST_F(RecordTest, ANewPlayerBegins)
{
    taskAsset::ResetTables(
        "tasks\nid,level,max_count,event_method\n1,1,3,Build\n2,1,4,Trade\n3,2,5,Build\n4,1,6,Trade");
    city_mapAsset::ResetTables("cities\nid,relation_value,trade,archer\n102,30,1,15#200\n103,,,");
    noviceAsset::ResetTables("steps\nid,next_id\n1,5\n5,0");

    EXPECT_EQ(roles.mRoleInfo->gold, 100'000);
    EXPECT_EQ(roles.common_type->skillListcount, 2);
    EXPECT_EQ(roles.mDataWellService->userId, 7);
    EXPECT_EQ(roles.mCitys->Citys.at(102)->archer, 200);
    EXPECT_EQ(roles.mCitys->Citys.at(103)->archer, 0);

    // Rows 2 and 4 share level 1 and the event Trade. They become one task with a maxCount of 6,
    // neither 4 nor the sum of 10.
    EXPECT_EQ(roles.mDataTask->finishTask.at("Trade").maxCount, 6);
    EXPECT_FALSE(roles.mDataTask.IsFinish());
    for (auto& [event, task] : roles.mDataTask->finishTask) task.isFinish = true;
    EXPECT_TRUE(roles.mDataTask.IsFinish());
    roles.mDataTask.InitData(9);
    EXPECT_FALSE(roles.mDataTask.IsFinish()) << "there is none";

    // The steps follow next_id: from 1 to 5, and there the 0 ends them, so the second call returns
    // false.
    EXPECT_TRUE(roles.mDataNovice.Next());
    EXPECT_EQ(roles.mDataNovice->mNovice.id, 5);
    EXPECT_FALSE(roles.mDataNovice.Next());
}

TEST_F(RecordTest, AnArchiveSlotTellsOfTheCity)
{
    player.lv = 12;
    roles.mArchiveDataList.Save(3);
    EXPECT_FALSE(roles.mArchiveDataList.IsNew(3));
    roles.mArchiveDataList.New(3);
    roles.mArchiveDataList.Save(3);
    EXPECT_EQ(roles.mArchiveDataList->ArchiveDict.at(3).lv, 12);
    Frame(0.4);
    ArchiveDataList saved;
    EXPECT_TRUE(saved.ReadFile("7"));
}

/// Who has lost his device may have nothing else.
TEST_F(RecordTest, AnOldCityPaysWithWhatItHasAndOwesNoMoreThanTheLastDaysGifts)
{
    itemAsset::ResetTables("goods\nid\n10001");
    const auto settle = [&](int64_t given)
    { roles.mArchiveDataList.Settle({.account = 1, .items = {10001}, .given = {given}, .lately = {300}}); };
    const auto wheat = [&] { return roles.mDataBag.GetItemNumble(10001); };
    roles.mDataBag.SetItemNumble(10001, 100);
    settle(40);
    EXPECT_EQ(wheat(), 100) << "it has given that itself";
    // The city pays the 100 it has and still owes 300, the figure in lately, however much more was
    // given. When 350 arrive, 300 go to the debt and 50 remain. Lowering given from 5000 to 4980
    // returns 20, which makes 70; raising it to 4990 takes 10 again, which leaves 60.
    settle(5000);
    EXPECT_EQ(wheat(), 0);
    roles.mDataBag.SetItemNumble(10001, 350);
    EXPECT_EQ(wheat(), 50);
    settle(4980);
    EXPECT_EQ(wheat(), 70) << "some came back";
    for (const int64_t given : {8000, 9000})
        roles.mArchiveDataList.Settle({.account = 2, .items = {10001}, .given = {given}, .lately = {300}});
    EXPECT_EQ(wheat(), 70) << "that is another server, without marks";
    settle(4990);
    EXPECT_EQ(wheat(), 60);
}

TEST_F(RecordTest, LongChatsAreCut)
{
    ChatPlayerData chats;
    chats.GetLocalPath("7");
    for (int i = 0; i < 501; ++i) chats.chatUserList.push_back(std::make_shared<ChatPlayerData::ChatUser>());
    // Only the first user gets lines. Finding 100 of them at index 0 therefore also shows that the
    // user who was cut came from further back.
    chats.chatUserList[0]->chatDataList.resize(101);
    chats.SaveFile();
    EXPECT_EQ(roles.chatPlayerData->chatUserList.size(), 500u);
    EXPECT_EQ(roles.chatPlayerData->chatUserList[0]->chatDataList.size(), 100u);
}
