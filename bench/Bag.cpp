// One item changes in an open bag of 1,000 and in one of 50: how much longer do the frames take that show it?
#include "app/Driver.h"
#include "engine/Log.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

#include <chrono>
#include <cstdio>

namespace
{
// Refills the bag with the given number of items, then returns the mean time of one change with
// its message and its frame. Filling, the first message and the 0.2 second step come before the
// clock starts.
double Microseconds(Driver& driver, int32_t items)
{
    constexpr int changes = 200;
    CityManage& city = CityManage::Instance();
    city.feifBagItemList.clear();
    // The ids run from 1 to items without a gap, while the item ids repeat after eight, 16521 to
    // 16528.
    for (int32_t i = 1; i <= items; ++i)
        city.feifBagItemList.Add({.itemId = 16521 + i % 8, .num = i, .id = i, .bagType = 1});
    PlayerManager::Send(" M2C_InformFiefBagItemData");
    driver.Step(0.2f);

    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < changes; ++i)
    {
        // The numbers asked for go from 1 to 40 and start again, so they stay within the 50 ids of
        // the smaller bag and both sizes change the same ones.
        ++city.GetItem(1 + i % 40)->num;
        PlayerManager::Send(" M2C_InformFiefBagItemData");
        driver.Step(0.01f);
        driver.TakeEvents();
    }
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / changes;
}
} // namespace

int main()
{
    Log::Enable(false);
    Driver driver;
    driver.EnterCity();
    driver.Open("SlgBagPanel");
    double large = 1e9, small = 1e9;
    for (int round = 0; round < 5; ++round)
    {
        // The least of five rounds counts, as other work on the machine can only lengthen a round.
        large = std::min(large, Microseconds(driver, 1000));
        small = std::min(small, Microseconds(driver, 50));
    }
    std::printf("a changed item among 1,000: %.0f us, among 50: %.0f us (%.2f times)\n", large, small, large / small);
}
