/*
 * Checks that a player's files are kept apart for each server he plays on. CityMark::Open switches
 * his records to the given server, and the tests then use the same path or bag again to see whose
 * contents they find. Changes made on server 9 must leave the city at home as it was.
 */
#include "save/archives/CityMark.h"

#include "save/PlayerRecords.h"
#include "tests/save/PlayerFixture.h"

class CityMarkTest : public PlayerFixture
{
};

/// The city is that of an earlier version, and his server may be one, too.
TEST_F(CityMarkTest, WhoFirstVisitsAnotherServerAfterAnUpdateFindsHisCityAtHome)
{
    constexpr int32_t rice = 10009;
    constexpr int64_t visited = 9, account = 5;
    // Home is tried both as 0 and as the number in the account field, 5; both must lead back to
    // the 100 rice.
    for (const int64_t home : {int64_t{0}, account})
    {
        ++player.uid;
        const auto goodsOn = [&](int64_t server)
        {
            CityMark::Open(player.uid, server);
            return roles.mDataBag.GetItemNumble(rice);
        };
        roles.mArchiveDataList->account = account;
        roles.mArchiveDataList.AddSaves();
        roles.mDataBag.SetItemNumble(rice, 100);
        EXPECT_EQ(goodsOn(visited), 100);
        roles.mDataBag.MinusItem(rice, 90);
        EXPECT_EQ(goodsOn(home), 100) << home;
        EXPECT_EQ(goodsOn(visited), 10);
        EXPECT_EQ(goodsOn(home), 100) << home;
    }
}

TEST_F(CityMarkTest, AnArchiveOutlivesAVisitWhereHisNumberIsItsName)
{
    // For player 7 this is 71, which Open also takes as a player of its own.
    const int64_t archive = 10 * player.uid + 1;
    const auto folderOf = [](int64_t lord) { return Platform::Get().writableFolder / std::to_string(lord); };
    const std::filesystem::path place = folderOf(archive) / "DataBag";
    CityMark::Open(player.uid, 5);
    Files::Write(place, "his");
    CityMark::Keep(folderOf(player.uid), folderOf(archive));
    CityMark::Open(archive, 9);
    Files::Write(place, "the visitor's");
    CityMark::Open(player.uid, 5);
    EXPECT_EQ(Files::Read(place), "his");
}
