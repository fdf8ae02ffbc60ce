/*
 * Checks that worlds saved by earlier versions still load and play on. For each stored world the
 * fixture stops the server, replaces its folder with the records from one JSON file and starts it
 * again. The test first compares the lords with those records, then lets eight days pass so that
 * everything under way comes to its end, and finally asks a lord who logs in anew for the results.
 */
#include "engine/files/Files.h"
#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/S2C_InformPlayerBarrackins.h"
#include "protocol/S2C_InformPlayerStudyBarracking.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "tests/LogLines.h"
#include "tests/Paths.h"
#include "tests/server/ServerFixture.h"
#include "world/HeroOrders.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using testing::IsSupersetOf;

namespace Server
{
/// A world as the version of that day has left it, stopped while all that takes its time was under way.
class EarlierWorldsTest : public ServerFixture, public testing::WithParamInterface<const char*>
{
protected:
    EarlierWorldsTest()
    {
        // The server has to be down while its folder is exchanged, or it could go on writing the
        // records of the world it had before.
        Stop();
        std::filesystem::remove_all(folder.path);
        files = nlohmann::json::parse(
            Files::Read(fmt::format("{}/tests/server/worlds/{}.json", SOURCE_DIR, GetParam())).value());
        for (const auto& [name, record] : files.items()) Files::Write(folder / name, record.dump());
        Start();
    }
    /// As it stands in that file of the lord's.
    const nlohmann::json& Of(const Player& lord, const std::string& record) const
    {
        return files.at(fmt::format("players/{}/{}.json", lord.id, record));
    }
    HeroState StateOf(const char* name, size_t hero = 0)
    {
        return HeroState{std::as_const(Join(name).Player()).Get<Heroes>().heroes.at(hero).state};
    }
    /// His lord can send him out or call him home, and he doesn't wait for a war that nobody wages any more.
    static bool IsFree(HeroState state)
    {
        // Turned down before Takes is asked, so that no order allowed in this state can make the
        // hero count as free.
        if (state == HeroState::MassAttackMiracle) return false;
        const bool isAtHome = state == HeroState::InCityIdle || state == HeroState::CityDefence;
        return isAtHome || state == HeroState::NestBossRoom || Takes(state, HeroOrder::ComeHome);
    }

    // Members are built before the constructor's body runs, so the lines from the start on the old
    // world are already caught here.
    LogLines log;
    nlohmann::json files;
};

INSTANTIATE_TEST_SUITE_P(Of, EarlierWorldsTest, testing::Values("december27", "december30"),
                         [](const auto& info) { return std::string(info.param); });

TEST_P(EarlierWorldsTest, LiveOn)
{
    // The records are compared before time is skipped, because the days that follow may change
    // what the lords own.
    for (const char* name : {"王安", "刘备", "张飞"})
    {
        SCOPED_TRACE(name);
        const Player& lord = Join(name).Player();
        const nlohmann::json& profile = Of(lord, "Profile");
        EXPECT_EQ(lord.profile->userName, name);
        EXPECT_EQ(lord.profile->lv, profile["lv"]);
        EXPECT_EQ(lord.profile->gold, profile["gold"]);
        EXPECT_EQ(lord.profile->crystal, profile["crystal"]);
        EXPECT_EQ(lord.Get<Heroes>().heroes.size(), Of(lord, "Heroes")["heroes"].size());
        EXPECT_EQ(lord.Get<Inventory>().items.size(), Of(lord, "Inventory")["items"].size());
    }
    // Goes day by day, eight times 86,400 seconds, instead of in one leap of 691,200.
    for (int day = 0; day < 8; ++day) Skip(24 * 60 * 60);
    const std::string told = log.Take();
    const size_t failure = told.find("FAILURE");
    // Compares text instead of a flag, so that a failing test prints up to 200 characters from the
    // first failure on.
    EXPECT_EQ(failure == told.npos ? "" : told.substr(failure, 200), "");
    for (const Player* lord : server->realm.Players())
        for (const auto& hero : lord->Get<Heroes>().heroes)
            EXPECT_TRUE(IsFree(HeroState{hero.state})) << hero.name << " of " << lord->profile->userName;

    // A new login, so that the lists taken below show how things stand after the eight days.
    Leave();
    Guest& lord = Join();
    EXPECT_TRUE(lord.Take<S2C_InformPlayerStudyBarracking>().at(0).studying.empty()) << "he has learnt it";
    EXPECT_EQ(lord.Take<S2C_InformPlayerBarrackins>().at(0).barracks.size(), 1u);
    EXPECT_EQ(StateOf("张飞", 2), HeroState::InCityIdle) << "he is back";
    std::vector<std::string> letters;
    for (const auto& letter : lord.Ask(C2F_SlgMailDatas{.index = 1}).datas) letters.push_back(letter.zhiTi);
    EXPECT_THAT(letters, IsSupersetOf({"拍卖的商品没有售出", "礼物", "旧信"}));
    EXPECT_EQ(lord.Ask(C2F_UnionMember{}).members.size(), 3u);
    // The password was set in the old world, so this also shows that what is stored of it can
    // still be checked, here from a second device.
    const C2F_account_login_id known{.uid = lord.Player().id, .password = "nine carp"};
    EXPECT_EQ(Join("他的另一台设备").Ask(known).error, 0);
}
} // namespace Server
