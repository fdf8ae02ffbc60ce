#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_DismissalHero.h"
#include "protocol/C2F_ExploreTreasuerInfo.h"
#include "protocol/C2F_FeifPutInEquip.h"
#include "protocol/C2F_HeroAddAttCount.h"
#include "protocol/C2F_HeroAddWarBeast.h"
#include "protocol/C2F_RecruitHero.h"
#include "protocol/C2F_RoleAddExpball.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendCellUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_TavernData.h"
#include "protocol/C2F_UplvUserCard.h"
#include "protocol/C2F_WarBeastEquipUpLv.h"
#include "protocol/C2F_WarBeastFangSeng.h"
#include "protocol/C2F_WarBeastFeed.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/F2C_AllocationSoldiert.h"
#include "protocol/F2C_BRoleAddExpball.h"
#include "protocol/F2C_DillWarBeast.h"
#include "protocol/F2C_DischargeHeroSoldiert.h"
#include "protocol/F2C_DismissalHero.h"
#include "protocol/F2C_ExploreTreasuerInfo.h"
#include "protocol/F2C_FeifPutInEquip.h"
#include "protocol/F2C_HeroAddAttCount.h"
#include "protocol/F2C_HeroAddWarBeast.h"
#include "protocol/F2C_InformHeroData.h"
#include "protocol/F2C_RecruitHero.h"
#include "protocol/F2C_SendBuyUserCard.h"
#include "protocol/F2C_SendCardItemData.h"
#include "protocol/F2C_SendCellUserCard.h"
#include "protocol/F2C_SendUserCards.h"
#include "protocol/F2C_TavernData.h"
#include "protocol/F2C_UplvUserCard.h"
#include "protocol/F2C_WarBeastEquipUpLv.h"
#include "protocol/F2C_WarBeastFangSeng.h"
#include "protocol/F2C_WarBeastFeed.h"
#include "protocol/F2C_WuJiangExplore.h"
#include "protocol/S2C_SLGUseBagItem.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
namespace
{
class HeroServerTest : public ServerFixture
{
protected:
    HeroServerTest()
    {
        Do([&, &player = Join().Player()] { Grant(player, kGold, 100'000); });
        const auto guests = Join().Ask(C2F_TavernData{}).datas;
        id = Join().Ask(C2F_RecruitHero{.id = guests.at(0).id}).hero.value().id;
    }

    template <class Record>
    Record Kept()
    {
        Record copy;
        Do([&, &player = Join().Player()] { copy = player.Get<Record>(); });
        return copy;
    }
    ZModel::HeroData Hero() { return Kept<Heroes>().heroes.at(0); }
    int64_t Item(int32_t itemId)
    {
        const Inventory all = Kept<Inventory>();
        return Need(FindIn(all.items, &ZModel::BagItem::itemId, itemId)).id;
    }
    bool Works(const auto& request) { return Join().Ask(request).error == 0; }

    int64_t id = 0;
};
} // namespace

TEST_F(HeroServerTest, AWornSwordCountsIsKeptAndComesBackWhenHeIsDismissed)
{
    const int32_t bare = Hero().attack;
    const int64_t sword = Item(16201);
    ASSERT_TRUE(Works(C2F_FeifPutInEquip{.id = sword, .heroId = id}));
    EXPECT_EQ(Join().Take<F2C_InformHeroData>().back().hero->attack, bare + 12);
    Restart();
    EXPECT_EQ(Hero().equipItemList.size(), 1u);
    Do([&, &player = Join().Player()] { HeroOf(player, id).quality = 1; });
    ASSERT_TRUE(Works(C2F_DismissalHero{.heroId = id}));
    Do([&, &player = Join().Player()] { EXPECT_EQ(InBag(player, sword).heroId, 0); });
}

TEST_F(HeroServerTest, NoMorePointsOrSoldiersThanThereAre)
{
    const ZModel::HeroData before = Hero();
    EXPECT_FALSE(Works(C2F_HeroAddAttCount{.heroId = id, .addStrength = 50, .addCommand = -49}));
    EXPECT_FALSE(Works(C2F_HeroAddAttCount{.heroId = id, .addStrength = INT32_MAX, .addCommand = INT32_MAX}));
    EXPECT_FALSE(Works(C2F_AllocationSoldiert{.heroId = id, .pos = 1, .proId = 20001, .num = 100'000}));
    EXPECT_FALSE(Works(C2F_DischargeHeroSoldiert{.heroId = id, .pos = 1, .num = 1}));
    EXPECT_EQ(Hero(), before);
    ASSERT_TRUE(Works(C2F_RoleAddExpball{.itemId = 16025, .type = 1, .num = 1, .roleId = id}));
    EXPECT_EQ(Hero().lv, 3);
}

TEST_F(HeroServerTest, ABeastIsFedDrilledOnceADayEquippedAndReleased)
{
    ASSERT_TRUE(Works(C2S_SLGUseBagItem{.id = Item(16501), .num = 1}));
    const ZModel::WarBeastData young = Kept<Beasts>().beasts.at(0);
    EXPECT_TRUE(Works(C2F_WarBeastFeed{.id = Item(16047), .num = 2, .heroId = young.id}));
    EXPECT_TRUE(Works(C2F_DillWarBeast{.heroId = young.id}));
    EXPECT_FALSE(Works(C2F_DillWarBeast{.heroId = young.id}));
    EXPECT_TRUE(Works(C2F_WarBeastEquipUpLv{.id = Item(16601)}));
    EXPECT_TRUE(Works(C2F_FeifPutInEquip{.id = Item(16602), .heroId = young.id, .state = 1}));
    EXPECT_EQ(Kept<Beasts>().beasts.at(0).attack, young.attack + 31);
    EXPECT_TRUE(Works(C2F_HeroAddWarBeast{.heroId = id, .id = young.id}));
    EXPECT_TRUE(Works(C2F_WarBeastFangSeng{.heroId = young.id}));
    EXPECT_EQ(Hero().warBeastId, 0);
}

TEST_F(HeroServerTest, ThreeCardsMergeIntoOneThatExplores)
{
    const auto offered = Join().Ask(C2F_SendUserCards{}).cards.at(0);
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    const int64_t card = Join().Take<F2C_SendCardItemData>().at(0).cardItem->id;
    EXPECT_FALSE(Works(C2F_UplvUserCard{.id = card}));
    ASSERT_TRUE(Works(C2F_SendBuyUserCard{.proId = offered.proid}));
    EXPECT_EQ(Join().Ask(C2F_UplvUserCard{.id = card}).idList.size(), 2u);
    EXPECT_EQ(Join().Take<F2C_SendCardItemData>().back().cardItem->quality, offered.quality + 1);
    ASSERT_TRUE(Works(C2F_WuJiangExplore{.id = card}));
    EXPECT_FALSE(Works(C2F_SendCellUserCard{.idList = {card}}));
    Restart(600);
    EXPECT_GT(Join().Ask(C2F_ExploreTreasuerInfo{}).exploreValue, 0);
}
} // namespace Server
