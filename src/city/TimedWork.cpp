#include "city/TimedWork.h"

#include "engine/Time.h"
#include "records/online/CityManage.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <cmath>

int32_t TimedWork::TimeToCrystal(int32_t time, int32_t kind, int32_t count)
{
    constexpr float secondsForOne[] = {300, 60, 500, 30};
    if (kind < Ttaxes || kind > Industrial) return 100;
    const float each = static_cast<float>(time) / secondsForOne[kind - 1];
    return static_cast<int32_t>(std::ceil(each * static_cast<float>(std::max(count, 1))));
}

void TimedWork::UpdateCityWorker()
{
    const double now = Time::RealSeconds();
    for (WorkerData& worker : CityManage::Instance().WorkerDataList)
    {
        if (now - worker.starttime < static_cast<double>(worker.maxtime)) continue;
        worker.starttime = now;
        RoleManager::Instance().SetRoleResData(worker.itemid, worker.num);
    }
}
