#include "config/tables/ShopTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossRooms.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
namespace
{
class EarningsTest : public ServerFixture
{
protected:
    /// In gold. What the territory's shop sells counts as what its coupons would buy.
    static int64_t Wealth(Player& player)
    {
        constexpr int32_t goldForCoupon = 36;
        int64_t wealth = player.profile->gold;
        for (const SLGShopDataProperty& ware : SLGShopDataAsset::Instance().ProList)
            wealth += goldForCoupon * ware.price * Owned(player, ware.item_id);
        return wealth;
    }
    /// The best prey, site or nest of that level.
    static int32_t BestRow(int32_t type, int32_t level)
    {
        int32_t best = 0;
        for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
            if (row.type == type && row.level <= level) best = row.ID32();
        return best;
    }
    static C2F_HeroMoveTargetPos OrderFor(const Player& player, const ZModel::HeroData& hero, MarchType errand)
    {
        constexpr int32_t prey = 1, site = 4;
        C2F_HeroMoveTargetPos order{.heroId = hero.id, .type = static_cast<int32_t>(errand)};
        if (errand != MarchType::Plunder)
            order.cityId = BestRow(errand == MarchType::ResGather ? site : prey, hero.lv);
        else
            for (const Player* lord : player.realm.Players())
                if (lord->IsComputer() && lord->profile->lv <= hero.lv) order.playerUid = lord->id;
        return order;
    }
    static void GatherAtNest(Guest& guest, int32_t nest)
    {
        for (const auto& hero : guest.Player().Get<Heroes>().heroes)
            guest.Ask(C2F_MarchPreciseMove{
                .heroId = hero.id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    }
    static void RaidNest(Guest& guest, int32_t nest)
    {
        guest.Ask(C2F_MestBossCreateRoom{.x = nest});
        const int64_t room = guest.Ask(C2F_MestBossRooms{.x = nest}).items.back().roomId;
        for (int i = 0; i < 2; ++i) guest.Ask(C2F_AddMestBossRoom{.roomId = room});
        guest.Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true});
    }

    /// His heroes set out again as soon as they are back, in good health and with all their men.
    int64_t EarnedInAnHour(Guest& guest, int32_t heroLevel, MarchType errand)
    {
        constexpr int32_t nestType = 3;
        Player& player = guest.Player();
        std::vector<C2F_HeroMoveTargetPos> orders;
        const auto restore = [&]
        {
            orders.clear();
            for (ZModel::HeroData& hero : player.Get<Heroes>().heroes)
            {
                const HeroState state{hero.state};
                if (state != HeroState::InCityIdle && state != HeroState::NestBossRoom) continue;
                hero.lv = heroLevel;
                Reckon(player, hero);
                hero.curHp = hero.totalHp;
                hero.soldierList = {{20001, hero.troopsNumble, 1}};
                orders.push_back(OrderFor(player, hero, errand));
            }
        };
        const int64_t before = Wealth(player);
        if (errand == MarchType::MassNestBoss)
        {
            Do(restore);
            GatherAtNest(guest, BestRow(nestType, heroLevel));
            Skip(1);
            RaidNest(guest, BestRow(nestType, heroLevel));
        }
        for (int seconds = 0; seconds < 3600; seconds += 10)
        {
            Do(restore);
            for (const auto& order : orders)
                if (errand != MarchType::MassNestBoss) guest.Ask(order);
            Skip(10);
        }
        return Wealth(player) - before;
    }
};

/// Of a lord's life: the level of his best hero by then, and his taxes, in thousands an hour.
struct Stage
{
    int32_t level, hero, taxes;
};
class StageTest : public EarningsTest, public testing::WithParamInterface<Stage>
{
};
INSTANTIATE_TEST_SUITE_P(Lords, StageTest,
                         testing::Values(Stage{5, 3, 11}, Stage{10, 7, 17}, Stage{15, 10, 37}, Stage{20, 13, 55},
                                         Stage{25, 16, 62}, Stage{30, 20, 80}, Stage{35, 24, 111}, Stage{40, 26, 135},
                                         Stage{45, 28, 169}),
                         [](const auto& info) { return fmt::format("Level{}", info.param.level); });

/// Or nobody would build a city, or do anything else. What costs no men may bring less, never more. The table that this
/// prints stands in docs/balance.md.
TEST_P(StageTest, AnHourOfEachErrandIsWorthAboutItsTaxes)
{
    struct Errand
    {
        const char* name;
        MarchType type;
        double least, most; // of the hour's taxes
        int32_t fromHero = 1;
    };
    using enum MarchType;
    constexpr Errand errands[] = {{"hunts", WorldAttMon, 0.5, 2.5},
                                  {"nests", MassNestBoss, 0.5, 3.5, 10},
                                  {"raids", Plunder, 0.5, 2.5, 7},
                                  {"gathering", ResGather, 0, 1}};
    Skip(8 * 3600); // so that no new day's hunts begin meanwhile
    const auto& [level, hero, taxes] = GetParam();
    std::string line = fmt::format("| {} | {} |", level, taxes);
    for (const Errand& errand : errands)
    {
        Guest& guest = Join(errand.name);
        Do([&, &lord = guest.Player()] { Enrich(lord, level), lord.profile->x = 100; }); // among the others
        if (hero < errand.fromHero)
        {
            line += " |";
            continue;
        }
        const double earned = static_cast<double>(EarnedInAnHour(guest, hero, errand.type)) / 1000;
        line += fmt::format(" {:.0f} |", earned);
        EXPECT_GT(earned, errand.least * taxes) << errand.name;
        EXPECT_LE(earned, errand.most * taxes) << errand.name;
    }
    fmt::print("{}\n", line);
}
} // namespace
} // namespace Server
