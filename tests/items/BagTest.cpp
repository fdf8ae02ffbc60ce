/*
 * Checks the rules for scrap, recipes and rune merging without a server or windows. The scrap test
 * passes hand-made rows, while the workshop tests load small tables of their own. The recipe test
 * also fills the shared CityManage, from which the offers and the counts are worked out.
 */
#include "items/Bag.h"

#include "config/tables/ItemTables.h"
#include "items/Workshops.h"
#include "records/online/CityManage.h"

#include <gtest/gtest.h>

TEST(BagTest, OptionsTakeScrapByQualityOrLevel)
{
    // Quality 3 is not among the chosen ones, so in those rows the level alone decides: 10 and 80
    // match, 11 and 81 don't. Quality 2 is chosen, so its rows that are no scrap show what
    // overrules a match: level 0, isKept or slot 1015.
    const struct
    {
        const char* what;
        int slot, quality, level, isKept;
        bool isScrap;
    } cases[] = {{"its quality", 1001, 2, 30, 0, true},  {"its level", 1011, 3, 10, 0, true},
                 {"the last ten", 1001, 3, 80, 0, true}, {"the next ten", 1001, 3, 11, 0, false},
                 {"white", 1001, 1, 7, 0, false},        {"precious", 1001, 5, 7, 0, false},
                 {"no level", 1001, 2, 0, 0, false},     {"must be kept", 1001, 2, 7, 1, false},
                 {"a crown", 1015, 2, 7, 0, false},      {"beyond the last", 1001, 3, 81, 0, false}};
    for (const auto& [what, slot, quality, level, isKept, isScrap] : cases)
    {
        const DB_ITEMDBProperty row{.N1_STDMODE = slot, .N2_SOURCE = quality, .is_discard = isKept, .item_lv = level};
        EXPECT_EQ(Bag::IsScrap(row, {1, 2, 5, 12}), isScrap) << what;
    }
}

TEST(WorkshopsTest, OffersWhatIsOpenOrLearntAndCountsTheFirstStack)
{
    Forging_DataAsset::ResetTables("recipes\nid,type,lv,islock,forg_need_res\n"
                                   "1,1,1,,7#2|8#3\n2,1,2,,9#1\n3,1,3,,\n4,1,5,1,\n5,2,9,1,\n6,4,1,1,\n7,4,9,,");
    CityManage& city = CityManage::Instance();
    city.mInformForgingCooking = {.forgingLv = 2, .forgingList = {4}};
    const auto ids = [](Workshops::Work work)
    {
        std::vector<int> offered;
        for (const auto* recipe : Workshops::Recipes(work)) offered.push_back(recipe->ID32());
        return offered;
    };
    // Recipe 3 is left out because it needs level 3 and the city has 2. Recipe 4 needs 5 and is
    // locked, but it stands in forgingList.
    EXPECT_EQ(ids(Workshops::Forging), (std::vector{4, 2, 1}));
    EXPECT_EQ(ids(Workshops::Merging), std::vector{5});
    // Level 9 doesn't bar recipe 7, but the lock bars recipe 6, which isn't learnt.
    EXPECT_EQ(ids(Workshops::Mixing), std::vector{7});

    for (const BagItem& stack :
         {BagItem{.itemId = 7, .num = 9, .id = 1}, {.itemId = 8, .num = 7, .id = 2}, {.itemId = 8, .num = 99, .id = 3}})
        city.feifBagItemList.Set(stack);
    // Item 7 allows 9 / 2 = 4 and item 8 allows 7 / 3 = 2, and the smaller counts. Had the stack
    // of 99 been added, the result would be 4.
    EXPECT_EQ(Workshops::Makeable(*Forging_DataAsset::Instance().Find(1)), 2);
    EXPECT_EQ(Workshops::Makeable(*Forging_DataAsset::Instance().Find(2)), 0);
}

TEST(WorkshopsTest, RunesMergeByGradeWithAFittingStone)
{
    DB_ITEMDBAsset::ResetTables("items\nid,use_s_type,temp_bag_type\n4,4,41\n5,5,41\n6,6,41\n43,,43\n44,,44\n45,,45");
    // A null reason means that the merge may go ahead. Stone 0 stands for no stone, which rune 6
    // can do without.
    const auto merges = [](int rune, int stone) { return !Workshops::WhyNoMerging({rune, rune, rune}, stone); };
    EXPECT_TRUE(merges(4, 43) && merges(4, 44) && merges(5, 43) && merges(5, 45) && merges(6, 45) && merges(6, 0));
    EXPECT_FALSE(merges(4, 45) || merges(5, 44) || merges(6, 43) || merges(0, 0));
    EXPECT_STREQ(Workshops::WhyNoMerging({4, 4, 5}, 0), "请选择三个符文为同一品质的符文");
}
