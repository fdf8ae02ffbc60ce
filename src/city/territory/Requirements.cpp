/*
 * Compares the levels and amounts asked for with what the player has, and returns the translated
 * text for the first shortfall in the order of the list.
 */
#include "city/territory/Requirements.h"

#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"

using ZCommonFunction::TranslationString;

std::string Requirements::OfBuildings(const std::vector<Params>& levels)
{
    for (const auto [id, lv] : levels)
        if (const auto other = CityManage::Instance().GetSceneBuilding(id); other && other->level < lv)
            return TranslationString("{0}等级不够。",
                                     {TranslationString(BuildingDataAsset::Instance().GetProperty(id).name)});
    return "";
}

std::string Requirements::OfTechnologies(const std::vector<Params>& levels)
{
    // A level that the table doesn't list yields no row, hence no obstacle and no name to show.
    for (const auto [id, lv] : levels)
        if (const auto* wanted = TechnologyAsset::Instance().GetTech(id, lv);
            wanted && CityManage::Instance().GetTechnology(id)->level < lv)
            return TranslationString("{0}等级不够。", {TranslationString(wanted->name)});
    return "";
}

std::string Requirements::OfMaterials(const Amounts& goods)
{
    static const std::map<int32_t, const char*> counted = {
        {10007, "石料不足。"}, {10019, "粘土不足。"}, {10022, "木材不足。"}};
    // The contains test has to come first, as at throws for other goods. Having exactly the amount
    // is enough.
    for (const auto [id, num] : goods)
        if (counted.contains(id) && Holdings::Free(id) < num) return TranslationString(counted.at(id));
    return "";
}
