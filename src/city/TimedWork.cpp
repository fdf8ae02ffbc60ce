/*
 * Prices the instant end of a work, offers the items that shorten one, and has the city's workers
 * deliver. The number of a work's type picks the kind of item, by the same rule for the offer and
 * for the check whether the player has any. Workers are kept in the list of CityManage, each with
 * the time when his present round began.
 */
#include "city/TimedWork.h"

#include "city/people/Gatherers.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "engine/time/Time.h"
#include "items/Bag.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <cmath>

namespace
{
/// The kind of items that shorten a work.
ItemKind ItemKindFor(int32_t type)
{
    // Any type but 3 and 4 takes the building items.
    return type == 3 ? ItemKind::DrillTime : type == 4 ? ItemKind::StudyTime : ItemKind::UpgradeTime;
}
} // namespace

int32_t TimedWork::TimeToCrystal(int32_t time, int32_t kind, int32_t count)
{
    constexpr float secondsForOne[] = {300, 60, 500, 30};
    // Guards the table above, whose first entry belongs to kind 1.
    if (kind < Ttaxes || kind > Industrial) return 100;
    const float each = static_cast<float>(time) / secondsForOne[kind - 1];
    // Rounded up once, over the whole sum: 90 seconds of kind 2 cost 1.5 each, so three cost 5 and
    // not 6. A count below 1 is taken as 1.
    return static_cast<int32_t>(std::ceil(each * static_cast<float>(std::max(count, 1))));
}

void TimedWork::SendBuildUpLv(int32_t type, int64_t proid)
{
    const ItemKind kind = ItemKindFor(type);
    // Captures by value, because the player may answer after this function has returned. Nothing
    // is sent before that.
    const auto use = [type, proid](int32_t itemId, int32_t count)
    {
        ZCommonFunction::Send(
            C2F_SpeedUpImmediatelyFinish{.type = type, .proId = proid, .itemId = itemId, .num = count});
    };
    TempBagNeedData::Ask({}, {.bagDatas = {kind}, .shopDatas = {kind}, .isBar = true, .mAction = use});
}

bool TimedWork::HasItemFor(int32_t type)
{
    const DB_ITEMDBAsset& rows = DB_ITEMDBAsset::Instance();
    return std::ranges::any_of(CityManage::Instance().feifBagItemList,
                               [&, kind = ItemKindFor(type)](const auto& item)
                               {
                                   const DB_ITEMDBProperty* row = rows.Find(item->itemId);
                                   return row && row->temp_bag_type == kind;
                               });
}

void TimedWork::UpdateCityWorker()
{
    const double now = Time::RealSeconds();
    auto& workers = CityManage::Instance().WorkerDataList;
    const auto isHomeless = [](const WorkerData& worker)
    {
        if (RoleManager::Instance().mHaveHouserInfo.GetBuilding(worker.id)) return false;
        // Called while the entry is still in the list, since its id is needed.
        Gatherers::RecycleWorker(worker.id);
        return true;
    };
    std::erase_if(workers, isHomeless); // his building was demolished
    for (WorkerData& worker : workers)
    {
        if (now - worker.starttime < static_cast<double>(worker.maxtime)) continue;
        // Starts from now, so lost time isn't made up: with a maxtime of 10, a worker first
        // checked after 25 seconds delivers once and is next due 10 seconds later.
        worker.starttime = now;
        RoleManager::Instance().SetRoleResData(worker.itemid, worker.num);
    }
}
