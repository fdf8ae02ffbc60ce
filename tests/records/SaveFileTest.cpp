/*
 * Tests how records reach the disk and come back, also when the file is damaged. Each test has a
 * writable folder of its own. SaveFile may leave the writing for later, so tests that look at the
 * disk themselves call Files::Settle first.
 */
#include "engine/files/Files.h"
#include "engine/files/KeyValues.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/Random.h"
#include "records/saves/Player.h"
#include "records/saves/Settings.h"
#include "tests/records/LargeCity.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

class SaveFileTest : public testing::Test
{
protected:
    // The folder is a member and so exists before this body runs.
    SaveFileTest() { Platform::Get().writableFolder = folder.path; }

    const TempFolder folder;
};

TEST_F(SaveFileTest, StaysInTheFolderItWasReadFrom)
{
    DataBag bag;
    // Nothing is there to read, yet the call ties the bag to the folder 1234, and SaveFile below
    // writes there.
    EXPECT_FALSE(bag.ReadFile("1234"));
    bag.Bags = {{10001, 5}};
    bag.SaveFile();
    bag.Bags.clear();

    DataBag read, other;
    EXPECT_TRUE(read.ReadFile("1234")) << "while it may still be on its way to the disk";
    EXPECT_EQ(read.Bags.at(0).num, 5);
    EXPECT_FALSE(other.ReadFile("5678"));

    // Records that were never read from a player's folder go to ZEngine.
    DataBag().SaveFile();
    OptionStatus().SaveFile();
    Files::Settle(folder.path);
    for (const char* file : {"1234/DataBag", "ZEngine/DataBag", "ZEngine/_OptionStatus"})
        EXPECT_TRUE(std::filesystem::exists(folder / file)) << file;
}

TEST_F(SaveFileTest, ADamagedFileIsSetAside)
{
    HouseFile houses;
    houses.uid = 7;
    houses.mDatas[1] = std::make_shared<DataHaveBuildingInfo::House>();
    houses.SaveFile();
    Files::Settle(folder.path);
    std::string bytes = *Files::Read(houses.GetLocalPath());
    // The data and its stated length both shrink by one, so they still agree with each other.
    bytes.resize(bytes.size() - 1);
    bytes[15] = static_cast<char>(bytes[15] - 1); // the pack's length: the damage is found within the record
    Files::Write(houses.GetLocalPath(), bytes);

    HouseFile read;
    read.uid = 5;
    EXPECT_FALSE(read.ReadFile());
    // The file holds 7. Keeping 5 shows that a failed read changes nothing, even though the damage
    // lies at the very end.
    EXPECT_EQ(read.uid, 5);
    EXPECT_TRUE(read.mDatas.empty());
    EXPECT_FALSE(std::filesystem::exists(houses.GetLocalPath()));
    const auto aside = Files::TakeSetAside();
    ASSERT_EQ(aside.size(), 1u);
    EXPECT_EQ(Files::Read(aside[0]), bytes);
}

TEST_F(SaveFileTest, OtherSectionsOfAFileStay)
{
    ZSaveHandle file;
    file.PushObject(Vector2Int{3, 4});
    file.PushObject(DataBag());
    Files::Write(folder / "7/DataBag", file.Bytes());
    DataBag bag;
    bag.ReadFile("7");
    bag.uid = 7;
    bag.SaveFile();

    // The same change made in memory gives the expected bytes, with the Vector2Int section still
    // in them.
    file.PushObject(bag);
    EXPECT_EQ(ZSaveHandle::Open(folder / "7/DataBag")->Bytes(), file.Bytes());
}

TEST_F(SaveFileTest, WhatIsWholeOfDamagedKeyValuesGoesOn)
{
    // Cut off within the second key: only `machine` is whole and can be kept.
    const std::string damaged = "{\n    \"machine\": \"a1\",\n    \"useracc";
    Files::Write(folder / "KeyValues.json", damaged);
    KeyValues::Set("other", "x");
    EXPECT_EQ(KeyValues::Get("machine"), "a1");
    EXPECT_EQ(Files::Read(Files::TakeSetAside().at(0)), damaged);
}

/// Flips bits and cuts bytes off.
static std::string Damaged(std::string bytes)
{
    // Relies on Range leaving out its upper bound, since the size itself would be a place behind
    // the last byte. The bytes must not be empty.
    const auto place = [&] { return Random::Range(0, static_cast<int>(bytes.size())); };
    for (int changes = Random::Range(1, 4); changes > 0; --changes)
        bytes[place()] ^= static_cast<char>(1 << Random::Range(0, 8));
    if (Random::Range(0, 4) == 0) bytes.resize(place());
    return bytes;
}

TEST_F(SaveFileTest, HostileFilesAreRefusedOrRead)
{
    // The fixed seed repeats the same 2000 damages in every run.
    Random::Seed(1);
    LargeCity city(100);
    city.mills.SaveFile();
    const std::string whole = ZSaveHandle::Open(city.mills.GetLocalPath())->Bytes(); // as older versions wrote it
    int refused = 0;
    for (int round = 0; round < 2000; ++round)
    {
        try
        {
            MillFile mills;
            ZSaveHandle(Damaged(whole)).FromObject(mills);
            // What was read in spite of the damage must also be fit to be written.
            BytesSerialize::Serialize(mills);
        }
        catch (const std::exception&)
        {
            ++refused;
        }
    }
    // Between a tenth and nine tenths are refused, so both ways are really tried.
    EXPECT_GT(refused, 200);
    EXPECT_LT(refused, 1800);
}
