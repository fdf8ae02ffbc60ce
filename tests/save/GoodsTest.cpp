/*
 * Puts goods into the bag, the warehouses and a mill, takes them out again and checks the slots.
 * SetRoleResData picks the place by the kind of goods: grain goes to both bag and warehouse,
 * crystal to the warehouse, flour to the bag, and gold only sends events.
 */
#include "save/Cargo.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/save/PlayerFixture.h"

using testing::ElementsAre;

namespace
{
constexpr int32_t grain = 10001, gold = 10035, crystal = 10043, flour = 10009;

/// Two warehouses; only the first works.
class GoodsTest : public PlayerFixture
{
protected:
    GoodsTest()
    {
        player.gold = 70;
        for (int64_t id : {1, 2})
        {
            const auto warehouse = std::make_shared<DataHaveBuildingInfo::Warehouse>();
            warehouse->id = id;
            warehouse->isHaveWay = id == 1;
            roles.mHaveHouserInfo.Add(warehouse);
        }
        Happened();
    }
    DataHaveBuildingInfo::Warehouse& Warehouse(int64_t id) { return *roles.mHaveHouserInfo.mWarehouses->Get(id); }
    /// What lies in its first slots.
    std::vector<int32_t> Slots(int64_t id)
    {
        std::vector<int32_t> slots;
        for (size_t i = 0; i < 3; ++i) slots.push_back(Warehouse(id).Items[i].num);
        return slots;
    }
};
} // namespace

TEST_F(GoodsTest, LieInTheBagAndInTheWarehousesThatWork)
{
    roles.SetRoleResData(grain, 1000);
    // Each slot takes 400, so 1000 fills two and puts 200 in the third. The second warehouse has
    // no way and gets nothing.
    EXPECT_THAT(Slots(1), ElementsAre(400, 400, 200));
    EXPECT_EQ(roles.mDataBag.GetItemNumble(grain), 1000);
    BataManager::Instance().SaveDataImmediate();
    WarehouseFile saved;
    saved.ReadFile("7");
    EXPECT_EQ(saved.mDatas.Get(1)->Items[2].num, 200);

    Cargo(Warehouse(2)).PutInCargo(grain, 20);
    // Takes 1000 from the first warehouse and the missing 10 from the second, which leaves 10 of
    // its 20. The bag stops at 0.
    roles.MinusRoleResData(grain, 1010);
    EXPECT_THAT(Slots(1), ElementsAre(0, 0, 0));
    EXPECT_THAT(Slots(2), ElementsAre(10, 0, 0));
    EXPECT_EQ(roles.mDataBag.GetItemNumble(grain), 0);

    roles.SetRoleResData(grain, 500);
    roles.MinusWarehouseGoods(grain, 150);
    EXPECT_THAT(Slots(1), ElementsAre(250, 100, 0));
    EXPECT_EQ(roles.mDataBag.GetItemNumble(grain), 500);
    // 250 + 100 in the first and the 10 left in the second, although that one does not work.
    EXPECT_EQ(roles.GetAllWarehouseGoods().at(0).num, 360);
}

TEST_F(GoodsTest, SomeHaveAPlaceOfTheirOwn)
{
    roles.SetRoleResData(gold, 50);
    EXPECT_EQ(Happened(), "UseAddGoldChangeEvent:50:true HandleSaveBtnEvent:true ");
    EXPECT_EQ(roles.mDataBag.GetItemNumble(gold), 70) << "the server adds it";

    roles.SetRoleResData(crystal, 5);
    EXPECT_EQ(Slots(1)[0], 5);
    roles.SetRoleResData(flour, 6);
    EXPECT_EQ(Slots(1)[1], 0);
    EXPECT_EQ(roles.mDataBag->Bags.size(), 1u);
    EXPECT_EQ(roles.GetBagCantUseCount(), 12'000 - 6);
}

TEST_F(GoodsTest, FullSlotsTakeNoMore)
{
    DataHaveBuildingInfo::Mill mill;
    // What is returned is the part that found no room: 3200 of 4000 went in.
    EXPECT_EQ(Cargo(mill).PutInCargo(grain, 4000), 800);
    Happened();
    EXPECT_EQ(Cargo(mill).PutInCargo(flour, 5), 5);
    EXPECT_EQ(Cargo(mill).MinusCargo(flour, 5), 5);
    EXPECT_EQ(Happened(), "");
    EXPECT_EQ(Cargo(mill).MinusCargo(grain, 500), 0);
    // A slot of 400 less 100; the other 400 came out of a full one.
    EXPECT_EQ(mill.Items[6].num, 300);
    EXPECT_EQ(Happened(), "PutInMill:0 ");
}
