/*
 * Works out how many people a house can still take in, which service it lacks and whether it may
 * pay taxes. HouseNeed is the centre: placing, moving, a new level and changes in the surroundings
 * all lead to it, and it leaves its results in the house's record, where the tax checks read them.
 * Services come from the coverage of the shown city, so without a point on the map the last
 * results stand. Protection against fire, thieves and plague is handled apart, with an exception
 * for small houses.
 */
#include "city/kinds/HouseRules.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Disasters.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Settings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

BUILDING_RULES(House, HouseRules)

std::string HouseRules::WhoWants(const buildingProperty& service)
{
    // The first band that asks for a building of the same type and child type supplies the text,
    // so later bands with the same need are not mentioned.
    for (const house_needProperty& band : house_needAsset::Instance().ProList)
        if (const buildingProperty* wanted = buildingAsset::Instance().Find(band.need_build);
            wanted && wanted->type == service.type && wanted->child_type == service.child_type)
            return ZCommonFunction::TranslationString(band.type == BuildingKind::House ? "普通民居住满{0}人后需要它。"
                                                                                       : "高级民居住满{0}人后需要它。",
                                                      {band.people_count});
    return "";
}

bool HouseRules::AreNeedsWaived()
{
    return CityManage::Instance().mUserData.libertybuild == 1 &&
           RoleManager::Instance().mSettingLibertybuild->state == 0;
}

void HouseRules::HouseNeed()
{
    if (!IsAllMeet())
    {
        own.moveToPeople = 0;
        return Debuge::Log("缺少需求");
    }
    if (!Point()) return; // nothing can be told of the services on another map
    const auto& bands = house_needAsset::Instance().GetHouseTypeDict(Row().child_type);
    const int32_t people = own.people_count;
    // Take bands of 0-5, 5-10 and 10-15 people and a house of 10. The first two are full; if the
    // third one's need is met, 15 - 10 = 5 may move in. The breaks rely on the bands coming in
    // rising order.
    for (const house_needProperty* band : bands)
    {
        if (band->max_people > Row().get_people || people < band->people_count) break;
        if (!AreNeedsWaived() && !Coverage::OfCity().IsMeet(own.id, own.build_id, band->need_build))
        {
            // A need counts against taxes only once the house has grown past the start of its
            // band: with 10 people in the band 10-15 it merely stops growth, with 12 it stops
            // taxes too.
            if (people > band->people_count) own.taxeLacksEeedId = band->ID32();
            own.moveToPeople = 0;
            own.lackHouseEeedId = band->ID32();
            break;
        }
        // A met need clears a lack recorded for this very band. If the house does not exceed this
        // band, a lack left from a higher one is cleared as well.
        for (int32_t* lack : {&own.lackHouseEeedId, &own.taxeLacksEeedId})
            if (*lack == band->ID32() || people <= band->max_people) *lack = 0;
        if (people >= band->max_people) continue;
        own.moveToPeople = band->max_people - people;
        PlayerManager::Send("CityPeopleMoveTimerEvent");
    }
    // On the border of two bands, such as 10 in 5-10 and 10-15, the later one sets the time.
    for (const house_needProperty* band : bands)
        if (band->people_count <= people && people <= band->max_people) own.taxesNeedTime = band->need_time;
    AddSaves();
}

// Asks for taxeLacksEeedId rather than lackHouseEeedId, so a lack that only hinders growth leaves
// the taxes running.
bool HouseRules::IsHaveTaxeBuild() const { return own.taxeLacksEeedId == 0 || AreNeedsWaived(); }
bool HouseRules::IsHaveRevenue() const
{
    return Point() && Coverage::OfCity().IsServed(own.id, own.build_id, ServiceKind::TaxBureau);
}
bool HouseRules::IsWater() const
{
    return Point() && Coverage::OfCity().IsServed(own.id, own.build_id, ServiceKind::Well);
}

int32_t HouseRules::GetLevel(int32_t ctype) const
{
    const buildingProperty* row = buildingAsset::Instance().Find(own.build_id);
    return row && row->child_type == ctype ? row->brothers_type : 0;
}

void HouseRules::HouseBeginTaxes()
{
    own.startTime = ZCommonFunction::GetNetworkTime();
    own.isTaxes = false;
    AddSaves();
}

void HouseRules::BeginUpLevel(int32_t buildId)
{
    if (!buildingAsset::Instance().Find(buildId)) return;
    Become(buildId);
    UpdateOwnBuild();
    // Has to follow Become, since the bands are chosen by the new row.
    HouseNeed();
    for (const char* task : {"AllHouseUpLevelTask", "NeedCountHouseToLvTask", "NeedCountHouseToHighLvTask"})
        PlayerManager::Send(task);
    AddSaves();
}

void HouseRules::MoveBuildins()
{
    BuildingRules::MoveBuildins();
    HouseNeed();
}

void HouseRules::BeginInformOtherBuild()
{
    BuildingRules::BeginInformOtherBuild();
    HouseNeed();
}

void HouseRules::ChengeEnvironmentToBuild() { HouseNeed(); }

void HouseRules::BuildTaskEvent() { PlayerManager::Send("BuildingHouseTask", {Row().child_type}); }

bool HouseRules::IsSpared(bool& isProtected, int32_t lastSafeLevel)
{
    // With a last safe level of 5, a house of brothers_type 2 needs protection from level 6 on,
    // while one of brothers_type 1 is spared at any level. Mansions are never spared.
    const bool isGrown = CityManage::Instance().mUserData.lv > lastSafeLevel && Row().brothers_type > 1;
    if (isGrown || Row().Is(BuildingKind::Mansion)) return false;
    // A spared house is marked as protected, and saved only the first time.
    if (!std::exchange(isProtected, true)) AddSaves();
    return true;
}

void HouseRules::IsNeedTower()
{
    if (!IsSpared(own.isNeedTower, kLastLevelWithoutFire)) BuildingRules::IsNeedTower();
}

void HouseRules::IsNeedWatchtower()
{
    if (!IsSpared(own.isNeedWatchtower, kLastLevelWithoutThieves)) BuildingRules::IsNeedWatchtower();
}

void HouseRules::IsNeedPharmacy()
{
    if (!IsSpared(own.isNeedPharmacy, kLastLevelWithoutPlague)) BuildingRules::IsNeedPharmacy();
}

void HouseRules::Clear()
{
    Disasters::Remove(own.id);
    // The count is set to 0 before the people are moved, so clearing twice does not move them
    // twice.
    const int32_t people = std::exchange(own.people_count, 0);
    RoleManager::Instance().MovePeople(people, RoleManager::Place::Idle, RoleManager::Place::Away);
    SendCoverageTasks();
}
