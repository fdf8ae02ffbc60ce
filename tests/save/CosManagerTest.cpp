/*
 * Sends a player's folder to an archive and brings it back, then compares the files on disk and
 * the events sent along the way. Several tests upload under key 7/2, change the folder, the server
 * mark or FolderStore::world, and restore to see which city returns. Other archives are written by
 * hand under Cloud. Uploads and downloads finish over later steps, so they are driven with
 * StepUntil before their result is read.
 */
#include "save/archives/CosManager.h"

#include "common/device/FilesAndDevice.h"
#include "engine/files/Settings.h"
#include "engine/files/WebRequest.h"
#include "engine/files/Zip.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "records/saves/Markers.h"
#include "records/saves/Player.h"
#include "save/archives/CityMark.h"
#include "tests/net/Stepping.h"
#include "tests/save/PlayerFixture.h"
#include "tests/ScriptedWeb.h"

namespace
{
/// A whole file that can be told from others.
std::string Bag(const char* mark)
{
    // The mark goes in with the second object, so two such files differ only there, and comparing
    // whole files tells which city is on the disk.
    ZSaveHandle file;
    file.PushObject(DataBag());
    file.PushObject(DataBag(), BytesSerialize::kNoLimit, mark);
    return file.Bytes();
}

class CosManagerTest : public PlayerFixture
{
protected:
    CosManagerTest()
    {
        Files::Write(folder / "7/DataBag", Bag("old city"));
        Files::Write(folder / "8/DataBag", Bag("other city"));
    }
    /// Brings back the archive with that key.
    std::string Restore(const std::string& uid, const std::string& key)
    {
        CosManager::Instance().DownloadFile(uid, {.key = key});
        std::string all;
        // Happened empties its record at each call, so the pieces are gathered here.
        // ReadCloudEvent ends a finished download, with or without :1 after it; CosReadDataState:0
        // ends one that was refused.
        const auto isOver = [&]
        {
            all += Happened();
            return all.find("ReadCloudEvent") != all.npos || all.find("CosReadDataState:0") != all.npos;
        };
        EXPECT_TRUE(StepUntil(isOver, Routines::Step)) << all;
        return all;
    }
    std::string City(const std::string& player) { return Files::Read(folder / player / "DataBag").value_or("none"); }

    const std::string password = Settings::Text("archive.password");
};
} // namespace

TEST_F(CosManagerTest, BringsBackWhatWasUploaded)
{
    CosManager::Instance().UploadArchive("7", {.key = "7/2"});
    EXPECT_TRUE(StepUntil([this] { return Happened() == "SaveCloudEvent "; }, Routines::Step));

    Files::Write(folder / "7/DataBag", Bag("later city"));
    // Made after the upload, so it must be gone afterwards: a restore replaces the folder and does
    // not merge into it.
    Files::Write(folder / "7/new", "x");
    EXPECT_EQ(Restore("7", "7/2"), "CosReadDataState:1 CosReadDataBar:100 ReadCloudEvent ");
    EXPECT_EQ(City("7"), Bag("old city"));
    EXPECT_FALSE(std::filesystem::exists(folder / "7/new"));
    EXPECT_TRUE(Save_File::IsQuit()) << "the records in memory are older now";
}

TEST_F(CosManagerTest, APlayerOfANewWorldDoesNotGetTheCityOfHisNumberInAnother)
{
    constexpr auto none = "CosReadDataState:0 ", whole = "CosReadDataState:1 CosReadDataBar:100 ReadCloudEvent ";
    // This is where world 0 keeps key 7/2. World 1000 does not see it, and its own upload under
    // the same key must not overwrite it, as the last restore shows.
    Files::Write(folder / "Cloud/7/2", Zip::Write({{"7/DataBag", Bag("oldest world")}}, password));
    FolderStore::world = 1000;
    EXPECT_EQ(Restore("7", "7/2"), none);
    CosManager::Instance().UploadArchive("7", {.key = "7/2"});
    EXPECT_TRUE(StepUntil([this] { return Happened() == "SaveCloudEvent "; }, Routines::Step));
    FolderStore::world = 2000;
    EXPECT_EQ(Restore("7", "7/2"), none);
    FolderStore::world = 1000;
    EXPECT_EQ(Restore("7", "7/2"), whole);
    EXPECT_EQ(City("7"), Bag("old city"));
    FolderStore::world = 0;
    EXPECT_EQ(Restore("7", "7/2"), whole);
    EXPECT_EQ(City("7"), Bag("oldest world"));
}

TEST_F(CosManagerTest, WhatIsSavedOnAnotherServerLeavesTheArchiveAtHome)
{
    FolderStore::world = 1000; // a server may tell what another one has told it
    const auto save = [this](const char* city)
    {
        Files::Write(folder / "7/DataBag", Bag(city));
        CosManager::Instance().UploadArchive("7", {.key = "7/2"});
        EXPECT_TRUE(StepUntil([this] { return Happened() == "SaveCloudEvent "; }, Routines::Step));
    };
    const auto restored = [this]
    {
        Restore("7", "7/2");
        return City("7");
    };
    save("before there were marks");
    constexpr int64_t home = 5, visited = 9;
    CityMark::Open(7, home);
    EXPECT_EQ(restored(), Bag("before there were marks"));
    save("home");
    CityMark::Open(7, visited);
    // The key is the same as at home, yet this upload must not replace the one made there.
    save("visited");
    CityMark::Open(7, home);
    EXPECT_EQ(restored(), Bag("home"));
    // The world is static and outlives the test, so it goes back to 0 for those that follow.
    FolderStore::world = 0;
}

TEST_F(CosManagerTest, WhoSavedInAWorldThatIsGoneGetsHisOwnCityBack)
{
    const auto save = [this](int32_t world, const char* device)
    {
        FolderStore::world = world;
        SignIneFile file;
        file.deviceId = device;
        ZSaveHandle bytes;
        bytes.PushObject(file);
        // The device named in this file tells whose archive it is when another world looks for it.
        // Without such a file, as in the test with worlds 1000 and 2000 above, the restore is
        // refused.
        Files::Write(folder / "7/SignIneFile", bytes.Bytes());
        Files::Write(folder / "7/DataBag", Bag(device));
        CosManager::Instance().UploadArchive("7", {.key = "7/2"});
        EXPECT_TRUE(StepUntil([this] { return Happened() == "SaveCloudEvent "; }, Routines::Step));
    };
    Platform::Get().deviceId = "mine";
    save(0, "mine");
    save(1000, "a stranger's");
    FolderStore::world = 2000;
    // World 2000 has no archive of its own. Worlds 0 and 1000 have one each, and only that of
    // world 0 names this device.
    Restore("7", "7/2");
    EXPECT_EQ(City("7"), Bag("mine"));
    const std::string mark = ZCommonFunction::DeviceMark(); // later versions keep that
    // Worlds 0 and 1500 now both hold an archive of this device; the one from 1500 has to win.
    save(1500, mark.c_str());
    FolderStore::world = 2000;
    Restore("7", "7/2");
    EXPECT_EQ(City("7"), Bag(mark.c_str()));
    FolderStore::world = 0;
}

TEST_F(CosManagerTest, AnArchiveGivesNobodyTheIdByWhichItsPlayerLogsIn)
{
    Platform::Get().deviceId = "secret";
    EXPECT_NE(roles.signIneFile->deviceId, "secret");
    SignIneFile older;
    older.deviceId = "secret";
    ZSaveHandle bytes;
    bytes.PushObject(older);
    Files::Write(folder / "7/SignIneFile", bytes.Bytes());
    // Drops the record in memory, so the next access has to take the file written above, which
    // holds the plain id. Even then the id must not show.
    roles.signIneFile.Clear();
    EXPECT_NE(roles.signIneFile->deviceId, "secret");
}

TEST_F(CosManagerTest, AFailedRestoreChangesNothing)
{
    const auto archive = [&](const char* name, const std::string& bytes)
    { Files::Write(folder / "Cloud" / name, bytes); };
    archive("good", Zip::Write({{"7/DataBag", Bag("new city")}}, password));
    archive("damaged", Zip::Write({{"7/DataBag", Bag("new city")}}, password).substr(1));
    archive("another's", Zip::Write({{"8/DataBag", Bag("new city")}}, password));
    // One entry is good and one leaves the player's folder. The good one must not be unpacked
    // either, so the archive stands or falls as a whole.
    archive("climbs", Zip::Write({{"7/DataBag", Bag("new city")}, {"../8/DataBag", Bag("new city")}}, password));
    archive("cut", Zip::Write({{"7/DataBag", Bag("new city").substr(0, 20)}}, password));
    archive("strange", Zip::Write({{"7/notes", "x"}}, password));
    archive("empty", Zip::Write({{"7/", ""}}, password));

    // The first means that no archive was fetched, the second that one came in whole but was
    // turned down on reading.
    constexpr auto refused = "CosReadDataState:0 ", broken = "CosReadDataState:1 CosReadDataBar:100 ReadCloudEvent:1 ";
    // The key ../8/DataBag would lead from Cloud to a file that does exist, so it is refused for
    // its path and not because nothing is there.
    const struct
    {
        const char *player, *key, *told;
    } cases[] = {
        {"7", "none", refused},   {"", "good", refused},      {"../7", "good", refused}, {"7", "../8/DataBag", refused},
        {"7", "damaged", broken}, {"7", "another's", broken}, {"7", "climbs", broken},   {"7", "empty", broken},
        {"9", "good", broken},    {"7", "cut", broken},       {"7", "strange", broken},
    };
    for (const auto& c : cases)
    {
        EXPECT_EQ(Restore(c.player, c.key), c.told) << c.player << " " << c.key;
        EXPECT_EQ(City("7") + City("8"), Bag("old city") + Bag("other city")) << c.player << " " << c.key;
        EXPECT_FALSE(Save_File::IsQuit());
    }
    Settings::Set("platform.services=refuse");
    EXPECT_EQ(Restore("7", "good"), refused);
}

TEST_F(CosManagerTest, KeepsArchivesAtTheWebServiceToo)
{
    std::string kept;
    std::unique_ptr<ScriptedWeb> web;
    web = std::make_unique<ScriptedWeb>(
        [&](const ScriptedWeb::Request& request)
        {
            if (request.path == "/kept") return ScriptedWeb::Reply(200, "archive");
            if (request.path == "/uploadUnityFileArchive") kept = request.body;
            return ScriptedWeb::Reply(200, "{\"code\":1,\"path\":\"" + web->Url("/kept") + "\"}");
        });
    Settings::Set("server.web=" + web->Url("/"));
    Files::Write(folder / "72.zip", "archive");
    CosManager::Instance().StartUploadCloudFile(2);
    EXPECT_TRUE(StepUntil([&] { return !WebRequest::AnyUnderWay(); }, Routines::Step));
    EXPECT_THAT(kept, testing::HasSubstr("filename=\"72\"\r\nContent-Type: .zip\r\n\r\narchive"));

    // Removed first, so that the file can only be there again through the download.
    std::filesystem::remove(folder / "72.zip");
    CosManager::Instance().StartDownloadedCloud(2);
    EXPECT_TRUE(StepUntil([&] { return std::filesystem::exists(folder / "72.zip"); }, Routines::Step));
    EXPECT_EQ(Files::Read(folder / "72.zip"), "archive");
}
