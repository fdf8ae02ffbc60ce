/*
 * Checks what it costs to skip waiting time, and when city workers deliver, using a clock that the
 * test moves by hand.
 */
#include "city/TimedWork.h"

#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "tests/save/PlayerFixture.h"

using namespace TimedWork;

class TimedWorkTest : public PlayerFixture
{
};

TEST_F(TimedWorkTest, TimeHasItsPrice)
{
    // 600 seconds cost 2 and 601 cost 3, so a begun step is paid in full. No time costs nothing,
    // even with a count of 5.
    const struct
    {
        int32_t time, kind, count, price;
    } cases[] = {{600, Ttaxes, 0, 2}, {601, Ttaxes, 0, 3}, {601, Ttaxes, 3, 7},
                 {1, Wonder, 1, 1},   {5000, 9, 4, 100},   {0, Grop, 5, 0}};
    for (const auto& each : cases) EXPECT_EQ(TimeToCrystal(each.time, each.kind, each.count), each.price) << each.time;
}

TEST_F(TimedWorkTest, WorkersBringTheirGoodsOnceInTheirTimeWhileTheirBuildingStands)
{
    const auto tent = std::make_shared<DataHaveBuildingInfo::HuntsmanTent>();
    tent->id = 7;
    roles.mHaveHouserInfo.Add(tent);
    CityManage::Instance().WorkerDataList = {{.id = tent->id, .maxtime = 5, .itemid = 10001, .num = 3}};
    // Thirty seconds pass with a maxtime of 5, yet only two loads of 3 arrive: a long gap isn't
    // made up for by several loads.
    for (const double passed : {4.9, 0.2, 4.9, 20.0})
    {
        clock.Advance(passed);
        UpdateCityWorker();
    }
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10001), 6);

    roles.mHaveHouserInfo.Remove(tent->id);
    clock.Advance(20);
    UpdateCityWorker();
    EXPECT_EQ(roles.mDataBag.GetItemNumble(10001), 6);
}
