#include "city/territory/Requirements.h"

#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/Unanswered.h"

using ZCommonFunction::TranslationString;

std::string Requirements::OfBuildings(const std::vector<Params>& levels)
{
    for (const auto [id, lv] : levels)
        if (const auto other = CityManage::Instance().GetSceneBuilding(id); other && other->level < lv)
            return TranslationString("{0}等级不够。",
                                     {TranslationString(BuildingDataAsset::Instance().GetProperty(id).name)});
    return "";
}

std::string Requirements::OfTechnologies(const std::vector<Params>& levels, const std::string& wanted)
{
    for (const auto [id, lv] : levels)
        if (CityManage::Instance().GetTechnology(id)->level < lv)
            return TranslationString("{0}等级不够。", {TranslationString(wanted)});
    return "";
}

int64_t Requirements::Left(int32_t itemId)
{
    int64_t left = Holdings::Of(itemId);
    const auto take = [&](const auto* row, int32_t times = 1)
    {
        if (!row) return;
        for (const auto [id, num] : Amounts(row->need_res))
            if (id == itemId) left -= int64_t{num} * times;
    };
    Unanswered& orders = Unanswered::Instance();
    orders.Each<C2F_DrillSoldier>([&](const auto& drill)
                                  { take(Soldier_DrillAsset::Instance().Find(drill.proId), drill.num); });
    orders.Each<C2F_UpLevelTechnology>(
        [&](const auto& study)
        {
            const auto known = CityManage::Instance().GetTechnologyNull(study.proId);
            take(TechnologyAsset::Instance().GetTech(study.proId, known ? known->level : 0));
        });
    orders.Each<C2F_UpLevelBuildins>(
        [&](const auto& upgrade)
        {
            const int32_t kind = BuildingDataAsset::Instance().GetProperty(upgrade.proId).build_type;
            const auto building = CityManage::Instance().GetSceneBuilding(upgrade.proId);
            take(BuildingLvAsset::Instance().GetBuild(kind, building ? building->level + 1 : 1));
        });
    return left;
}

std::string Requirements::OfMaterials(const Amounts& goods)
{
    static const std::map<int32_t, const char*> counted = {
        {10007, "石料不足。"}, {10019, "粘土不足。"}, {10022, "木材不足。"}};
    for (const auto [id, num] : goods)
        if (counted.contains(id) && Left(id) < num) return TranslationString(counted.at(id));
    return "";
}
