#include "save/BataManager.h"
#include "engine/Files.h"
#include "engine/Platform.h"
#include "engine/Time.h"
#include "framework/MsgMesh.h"
#include "framework/ZEventManager.h"
#include "framework/ZTimerController.h"
#include "records/saves/Player.h"
#include "save/CosManager.h"
#include "save/SaveCommon.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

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
    ~BataManagerTest() override
    {
        Time::Use(nullptr);
        Files::Forget(folder.path);
    }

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
    EXPECT_EQ(happened, "builds map on on off ");
    EXPECT_EQ(Saved(), -1);
    role.gold = 2;
    Frame(0.2);
    EXPECT_EQ(Saved(), 2);

    role.gold = 3;
    BataManager::AddSaves(role);
    saves.BeginSaveData();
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
    CosManager::isquit = true;
    Frame(1);
    saves.SaveDataImmediate();
    EXPECT_EQ(Saved(), -1);

    CosManager::isquit = false;
    saves.SaveDataImmediate();
    EXPECT_EQ(Saved(), 1);
}
