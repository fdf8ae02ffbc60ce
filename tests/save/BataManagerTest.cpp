/*
 * Checks how changed records get from memory to disk: when a delayed save runs, when it holds back
 * and what becomes of a write that fails. The fixture supplies a temporary folder and a clock
 * moved by hand, so timers advance only through Frame. Tests list a record with AddSaves, start a
 * save, then read the record back or look at the trace and the log. The managers are reached
 * through shared instances, so what a test sets on them outlasts it.
 */
#include "save/BataManager.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/events/MsgMesh.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "records/online/CityManage.h"
#include "records/saves/BuildingFiles.h"
#include "records/saves/Player.h"
#include "save/archives/CosManager.h"
#include "save/Record.h"
#include "tests/TempFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sched.h>
#include <sstream>
#include <sys/mount.h>

namespace
{
class BataManagerTest : public testing::Test
{
protected:
    BataManagerTest()
    {
        Platform::Get().writableFolder = folder.path;
        Time::Use(&clock);
        ZEventManager::Instance().Init();
        saves.SaveBuilds = [this] { happened += "builds "; };
        saves.SaveMapData = [this] { happened += "map "; };
        button.RegAction<bool>("HandleSaveBtnEvent", [this](bool on) { happened += on ? "on " : "off "; });
    }
    // The clock is a member and dies with the fixture, so Time must let go of it first.
    ~BataManagerTest() override { Time::Use(nullptr); }

    void Frame(double seconds)
    {
        clock.Advance(seconds);
        ZTimerController::Machine().Update();
    }
    /// The gold that is on its way to the disk or on it; -1 without a file.
    static int32_t Saved()
    {
        DataRoleInfo role;
        return role.ReadFile("7") ? role.gold : -1;
    }

    const TempFolder folder;
    ManualClock clock;
    BataManager& saves = BataManager::Instance();
    MsgMesh button;
    std::string happened;
};
} // namespace

TEST_F(BataManagerTest, SavesWhatChanged)
{
    DataRoleInfo role;
    role.ReadFile("7");
    role.gold = 1;
    BataManager::AddSaves(role);
    BataManager::AddSaves(role);
    BataManager::AddSaves(*std::make_unique<DataBag>()); // gone before it could be saved
    BataManager::isBuildSave = true;

    saves.BeginSaveData();
    Frame(0.2);
    EXPECT_EQ(happened, "on on ");
    EXPECT_EQ(Saved(), -1);
    // Changed after AddSaves and not listed again: the 2 below shows that a record is packed when
    // the save runs, not when it is listed.
    role.gold = 2;
    Frame(0.2);
    EXPECT_EQ(happened, "on on builds map off ") << "at the same moment";
    EXPECT_EQ(Saved(), 2);

    role.gold = 3;
    BataManager::AddSaves(role);
    saves.BeginSaveData();
    // No Frame follows BeginSaveData here, so the delay can't have passed and SaveAndWait has to
    // write by itself.
    saves.SaveAndWait();
    EXPECT_EQ(Saved(), 3) << "also when the program ends at once";
    EXPECT_TRUE(std::filesystem::exists(folder / "7/DataRoleInfo"));
    EXPECT_FALSE(BataManager::isBuildSave);
}

TEST_F(BataManagerTest, SavesNothingWhileAnArchiveIsRestored)
{
    DataRoleInfo role;
    role.ReadFile("7");
    role.gold = 1;
    BataManager::AddSaves(role);
    saves.BeginSaveData();
    PlayerSlot::Quit();
    Frame(1);
    saves.SaveDataImmediate();
    EXPECT_EQ(Saved(), -1);

    PlayerSlot::Resume();
    // The record is not listed again, so the 1 below shows that the saves held back above left it
    // on the list.
    saves.SaveDataImmediate();
    EXPECT_EQ(Saved(), 1);
}

TEST_F(BataManagerTest, ARecordThatCantBePackedStaysListed)
{
    HouseFile houses, read;
    houses.mDatas[1] = std::make_shared<DataHaveBuildingInfo::Mill>();
    BataManager::AddSaves(houses);
    saves.SaveDataImmediate();
    EXPECT_FALSE(read.ReadFile());

    houses.mDatas[1] = nullptr; // packed as a new house
    // Again without another AddSaves: the record was kept after the failure, and its data can be
    // packed now.
    saves.SaveDataImmediate();
    EXPECT_TRUE(read.ReadFile());
    EXPECT_TRUE(read.mDatas.Get(1));
}

TEST_F(BataManagerTest, KeepsWhatAFullOrReadOnlyDiskRefuses)
{
    // A disk of this test's own, because no folder is read-only for root.
    const char* disk = folder.path.c_str();
    // A private mount namespace keeps the small disk out of sight of the rest of the system.
    if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
        mount("tmpfs", disk, "tmpfs", 0, "size=64k") != 0)
        GTEST_SKIP() << "no right to mount a disk";
    saves.Init();
    std::string told;
    Log::Listen([&](Log::Level, std::string_view line) { told += line; });
    DataRoleInfo role;
    role.ReadFile("7");
    const auto isRefused = [&](int32_t gold)
    {
        role.gold = gold;
        BataManager::AddSaves(role);
        saves.SaveAndWait();
        Frame(1.1);
        // The exchange empties the collected text, so each call judges only its own save.
        return std::exchange(told, {}).find("存档写入失败") != std::string::npos;
    };
    // Reads the file itself, unlike Saved, which also sees data still waiting to be written: after
    // the refused 2 this gives 1 and Saved gives 2.
    const auto onDisk = [&]
    {
        std::ostringstream bytes;
        bytes << std::ifstream(role.GetLocalPath()).rdbuf();
        DataRoleInfo read;
        ZSaveHandle(bytes.str()).FromObject(read);
        return read.gold;
    };

    EXPECT_FALSE(isRefused(1));
    // 100,000 bytes don't fit on a disk of 64k (65,536), so this uses up the space that the next
    // save needs.
    std::ofstream(folder / "filler") << std::string(100'000, 'x');
    EXPECT_TRUE(isRefused(2));
    EXPECT_EQ(onDisk(), 1);
    EXPECT_EQ(Saved(), 2);
    std::filesystem::remove(folder / "filler");
    EXPECT_FALSE(isRefused(3));
    EXPECT_EQ(onDisk(), 3);

    mount(nullptr, disk, nullptr, MS_REMOUNT | MS_RDONLY, nullptr);
    EXPECT_TRUE(isRefused(4));
    EXPECT_EQ(onDisk(), 3);
    mount(nullptr, disk, nullptr, MS_REMOUNT, nullptr);
    // Nothing is listed or saved again: Settle alone brings the refused 4 to the disk once it is
    // writable.
    Files::Settle(folder.path);
    EXPECT_EQ(onDisk(), 4);
    Log::Listen({});
    umount2(disk, MNT_DETACH);
}

TEST_F(BataManagerTest, TellsOfSavesThatFailAndNotOfPictures)
{
    CityManage::Instance().mUserData.uid = 7;
    saves.Init();
    std::string told;
    Log::Listen([&](Log::Level, std::string_view line) { told += line; });
    const auto isTold = [&](const std::string& file)
    {
        // A directory named like the file plus .new makes the write fail, for example
        // 7/DataBag.new for 7/DataBag.
        std::filesystem::create_directories(folder / (file + ".new")); // in its way
        Files::WriteLater(folder / file, "");
        Files::Settle(folder.path);
        Frame(1.1);
        return std::exchange(told, {}).find("NormalTips") != std::string::npos;
    };
    EXPECT_FALSE(isTold("pictures/face"));
    EXPECT_TRUE(isTold("7/DataBag"));
    Log::Listen({});
    CityManage::Instance().mUserData.uid = 0;
}
