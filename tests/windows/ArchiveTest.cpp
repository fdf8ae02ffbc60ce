#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Platform.h"
#include "records/online/CityManage.h"
#include "save/Archives.h"
#include "save/RoleManager.h"

#include <gtest/gtest.h>

/// Whatever happens, the player has either his city or the archive's, whole.
class ArchiveTest : public testing::Test
{
protected:
    ArchiveTest() { driver.EnterCity(); }

    static void SetRice(int32_t count)
    {
        RoleManager::Instance().mDataBag->Bags = {{rice, count}};
        RoleManager::Instance().mDataBag.AddSaves();
    }
    static int32_t Rice() { return RoleManager::Instance().mDataBag.GetItemNumble(rice); }

    void Save(const std::string& slot)
    {
        driver.Open("ArchivePanel");
        driver.Press("ArchivePanel/" + slot + "/S_SaveButton");
        driver.Step(2);
    }
    void Read(const std::string& slot)
    {
        driver.Press("ArchivePanel/" + slot + "/S_ReadButton");
        driver.Press("SecondTimeConfirmPanel/F_ConButton");
    }

    static constexpr int32_t rice = 10009;
    Driver driver;
};

TEST_F(ArchiveTest, BringsBackTheCity)
{
    CityManage::Instance().mUserData.IsCloudsArchive = true;
    int32_t count = 5;
    for (const char* slot : {"Local", "Cloud"})
    {
        SetRice(count);
        Save(slot);
        SetRice(count + 1);
        Read(slot);
        for (int i = 0; i < 30 && !driver.HasEnded(); ++i) driver.Step(0.2f);
        ASSERT_TRUE(driver.HasEnded()) << slot;
        driver.Restart();
        driver.EnterCity();
        EXPECT_EQ(Rice(), count) << slot;
        CityManage::Instance().mUserData.IsCloudsArchive = true;
        count += 10;
    }
}

TEST_F(ArchiveTest, SparesOtherPlayersAndFailsWithoutLoss)
{
    SetRice(5);
    Save("Local");
    // The name of the folder is another player's id, and his records lie there now.
    DataBag other;
    other.GetLocalPath(Archives::Folder(1).filename().string());
    other.uid = 77;
    other.SaveFile();
    SetRice(6);
    EXPECT_TRUE(Archives::IsForeign(1));
    Save("Local");
    Read("Local");
    driver.Step(5);
    EXPECT_FALSE(driver.HasEnded());
    EXPECT_TRUE(Archives::IsForeign(1));
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(Rice(), 6) << "saving went on";
}
