/*
 * Pins down how the client's record of a city takes in what the server sends and how it answers
 * lookups. The tests feed CityManage through its Set and Add methods and read it through its Get
 * methods and public lists. They show which lookups add an entry, which parts of an update replace
 * and which merge, and that entries once handed out stay valid.
 */
#include "records/online/CityManage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;
using ZModel::HeroData;

class CityManageTest : public testing::Test
{
protected:
    CityManage city;
};

TEST_F(CityManageTest, ListsMakeWhatIsMissingOrGiveNone)
{
    // GetHeroble only looks, whereas GetHero below adds the hero it doesn't find.
    EXPECT_EQ(city.GetHeroble(5), nullptr);
    const auto hero = city.GetHero(5);
    EXPECT_EQ(city.GetHero(5), hero);
    EXPECT_EQ(hero->lockcardcount, 1);
    city.GetHero(6);
    city.RemoveHero(5);
    // Removing a hero who is gone already does nothing. Hero 6 is the one left.
    city.RemoveHero(5);
    EXPECT_EQ(city.mHeroInfoList.size(), 1u);
    EXPECT_EQ(hero->id, 5) << "whoever holds it can go on";

    // An id of 0 gets an empty item to read from, but none is added to the list.
    EXPECT_EQ(city.GetItem(0)->id, 0);
    EXPECT_TRUE(city.feifBagItemList.empty()) << "0 is no id";
    EXPECT_EQ(city.GetBuilding(0), nullptr);
    EXPECT_EQ(city.GetSoldier(3).soldierId, 3);
    EXPECT_TRUE(city.mSoldierList.empty());

    city.AddFriend({.name = "a", .uid = 9});
    city.AddFriend({.name = "b", .uid = 9});
    EXPECT_TRUE(city.IsFriend(9));
    // The second friend with uid 9 takes the place of the first.
    EXPECT_EQ(city.FriendDataList.size(), 1u);
    EXPECT_EQ(city.FriendDataList[0]->name, "b");
}

TEST_F(CityManageTest, AHeroKeepsWhatTheServerDoesNotMention)
{
    city.SetHero({.id = 5,
                  .lv = 2,
                  .soldierList = {{.soldierId = 7, .numble = 10, .pos = 1}, {.soldierId = 8, .numble = 20, .pos = 2}},
                  .equipItemList = {{.itemId = 100, .pos = 1, .currDura = 9, .id = 31, .bayType = 4}},
                  .consItemList = {{.itemId = 200, .num = 3, .id = 41}},
                  .cardList = {{.id = 51}}});
    // Each list follows its own rule. Soldiers are replaced by place, consumables are added, cards
    // are updated by id, and the equipment is replaced as a whole.
    city.SetHero({.id = 5,
                  .lv = 3,
                  .soldierList = {{.soldierId = 9, .numble = 5, .pos = 2}},
                  .equipItemList = {{.itemId = 101, .pos = 2, .id = 32}},
                  .consItemList = {{.itemId = 201, .num = 1, .id = 42}},
                  .cardList = {{.id = 51, .lv = 4}, {.id = 52}}});
    HeroInfo& hero = *city.GetHero(5);
    EXPECT_EQ(hero.lv, 3);
    EXPECT_EQ(city.GetHeroSoldier(5, 1)->numble, 10);
    EXPECT_EQ(city.GetHeroSoldier(5, 2)->soldierId, 9);
    EXPECT_EQ(city.GetHeroSoldier(5, 3)->numble, 0);
    // Places 1 and 2 came from the server; the third entry was made by the lookup of place 3 just
    // above.
    EXPECT_EQ(hero.Soldiers.size(), 3u);
    EXPECT_TRUE(hero.IsHaveSoldier());
    ASSERT_EQ(hero.EquipList.size(), 1u);
    EXPECT_EQ(hero.GetPosEquip(2)->itemId, 101);
    EXPECT_EQ(hero.ConsumableList.size(), 2u);
    EXPECT_EQ(hero.ConsumableList.Find(41)->num, 3);
    ASSERT_EQ(hero.CardList.size(), 2u);
    EXPECT_EQ(hero.CardList[0]->lv, 4);

    // The number is compared with itemId. 42 is only the id of the entry with item 201, so nothing
    // goes; 200 then removes the entry whose id is 41.
    hero.RemoveConsumable(42);
    hero.RemoveConsumable(200);
    EXPECT_EQ(hero.ConsumableList.size(), 1u);
    EXPECT_TRUE(hero.GetItemConsumable(201)) << "they go by the row, not by the id";
    hero.DelCardItem(51);
    EXPECT_EQ(hero.GetCardItem(51), nullptr);
    // Equipping the same item twice must store it once.
    for (int i = 0; i < 2; ++i) SetEquip(*hero.GetCardItem(52), 300);
    EXPECT_THAT(hero.CardList[0]->equips, ElementsAre(300));
}

TEST_F(CityManageTest, WhatIsLookedUpOutlastsAdditions)
{
    // The slot, the card and the cell are fetched before the lists grow. Had an addition moved
    // them in memory, the checks at the end would read through stale pointers.
    const auto slot = city.GetHeroSoldier(0, 0);
    city.SetHero({.cardList = {{.id = 1}}});
    const auto card = city.GetHero(0)->GetCardItem(1);
    city.AddMapTerritory({.x = 3});
    const auto cell = city.GetMapTerritory(3, 0);
    for (int32_t i = 1; i < 40; ++i)
    {
        // No id is given, so each update goes to hero 0. Place 0 is written when i is 8, 16, 24
        // and 32, hence the 32 expected below.
        city.SetHero({.soldierList = {{.numble = i, .pos = i % 8}}, .cardList = {{.id = i, .lv = 2}}});
        city.AddMapTerritory({.x = 3 + i});
    }
    EXPECT_EQ(city.mHeroInfoList.size(), 1u) << "a hero may have the id 0";
    EXPECT_EQ(slot->numble, 32);
    EXPECT_EQ(card->lv, 2);
    EXPECT_EQ(cell->x, 3);
}

TEST_F(CityManageTest, PointsToGive)
{
    EXPECT_EQ(GetNoUseAttCount(HeroData{.addStrength = 6, .addCommand = 4, .quality = 3, .lv = 5}), 30);
    EXPECT_EQ(GetNoUseAttCount(ZModel::MerchantData{.quality = 1, .lv = 5}), 20);
    // 5 + 2 = 7: othCommand doesn't count.
    EXPECT_EQ(GetNeedAtt(ZModel::WarBeastData{.baseCommand = 5, .addCommand = 2, .othCommand = 9}, Command), 7);
    EXPECT_EQ(GetBuyMaxNumber({.baseIntelligence = 35, .addIntelligence = 4}), 1);
}

TEST_F(CityManageTest, GiftsToSoldiers)
{
    city.SoldierAttDataList = {{.attType = Maxhp, .num = 1, .useType = 7, .heroId = 4},
                               {.attType = Maxhp, .num = 10, .useType = 2},
                               {.attType = Maxhp, .num = 100, .useType = 2, .heroId = 5},
                               {.attType = Maxdc, .num = 1000, .useType = 3}};
    // The gift with useType 7 counts in both calls, whatever its heroId. Of those with useType 2
    // only the ones for the hero asked about are added: 1 + 10 = 11 for hero 0 and 1 + 100 = 101
    // for hero 5.
    EXPECT_THAT(city.GetSoldierAtt(2, 0), ElementsAre(Pair(Maxhp, 11)));
    EXPECT_THAT(city.GetSoldierAtt(2, 5), ElementsAre(Pair(Maxhp, 101)));
}

TEST_F(CityManageTest, AFacilityKeepsItsViewUpToDate)
{
    struct View final : FacilityView
    {
        std::string told;
        void SetData() override { told += "data "; }
        void SetTransport(int64_t source, bool) override { told += std::to_string(source); }
    } view;
    city.SetMapFacility({.id = 4, .soldier = 10});
    city.SetMapFacility({.id = 5});
    city.GetMapFacility(4)->go = &view;
    // The update must keep the attached view and tell it once. Attaching it told it nothing.
    city.SetMapFacility({.id = 4, .soldier = 20});
    city.TransportMilitarySupply(5, true);
    EXPECT_EQ(view.told, "data 5");
    EXPECT_EQ(city.GetMapFacility(4)->soldier, 20);
    EXPECT_EQ(city.MapFacilityList.size(), 2u);
}

TEST_F(CityManageTest, AnotherPlayerFindsNothing)
{
    city.mUserData.gold = 5;
    city.mUnion.emplace();
    city.GetMedicine(4)->heroId = 2;
    city.AddTerritoryPos(3, 4);
    EXPECT_TRUE(city.IsOwnTerritory(3, 4));
    EXPECT_EQ(city.GetHeroMedicine(2, 0)->id, 4);
    CityManage::currBarracksId = 8;
    city.RemoveAll();
    // A fresh user record starts with this much gold, so the 5 from above is gone.
    EXPECT_EQ(city.mUserData.gold, 100'000);
    EXPECT_FALSE(city.mUnion);
    EXPECT_TRUE(city.SLGMedicineDataList.empty());
    EXPECT_FALSE(city.IsOwnTerritory(3, 4));
    // The member is static and shared by all cities, so RemoveAll leaves it alone.
    EXPECT_EQ(CityManage::currBarracksId, 8) << "belongs to the scene";
}
