/*
 * Brackets the lists that the server sends after a login. Begin opens a telling on the player's
 * lists and sends a heartbeat; End closes it on them and then raises their events, so that windows
 * hear of the result. Both walk through EachList, so a list added there takes part in both passes.
 */
#include "login/ToldLists.h"

#include "common/Requests.h"
#include "framework/PlayerManager.h"
#include "protocol/C2R_Heartbeat.h"
#include "records/online/CityManage.h"

namespace
{
bool isTelling = false;

/// With the event by which its windows hear of a change.
void EachList(const auto& visit)
{
    CityManage& city = CityManage::Instance();
    constexpr const char* ofHeroes = "F2C_PlayerHeroDatas";
    visit(city.mHeroInfoList, ofHeroes);
    // The hero list itself is visited before this loop, so in End the loop runs over the heroes
    // that are left once that list is closed.
    for (const auto& hero : city.mHeroInfoList)
    {
        visit(hero->Soldiers, ofHeroes);
        visit(hero->ConsumableList, ofHeroes);
        visit(hero->CardList, ofHeroes);
    }
    visit(city.mWarBeastList, "F2C_InformWarBeastData");
    visit(city.mWarAdamDataList, "F2C_WarAdamConversion");
    visit(city.CardItemList, "F2C_SendCardItemData");
    visit(city.feifBagItemList, " M2C_InformFiefBagItemData");
    visit(city.SLGMedicineDataList, "W2C_RemoveSLGMedicine");
    visit(city.propsDataList, "S2C_InformPropsData");
    visit(city.buildingEntitys, "UpdateBuildingEvent");
    visit(city.mTechnologyList, "InformFiefTechnologyFinish");
    visit(city.studyTechnologyList, "InformFiefTechnologyFinish");
    visit(city.drillSoldierList, "InformFiefTechnologyFinish");
    visit(city.mSoldierList, "UpdatePlayerSoldier");
    visit(city.eventDataList, "S2C_DelectSLGEvent");
    visit(city.mTempleInfoList, "W2C_InformTempleData");
    visit(city.mBishopDBInfoList, "W2C_InformBishopData");
    visit(city.mMerchantInfoList, "W2C_InformMerchantData");
    visit(city.FriendDataList, "F2C_AddFriendDatable");
}
} // namespace

void ToldLists::Begin()
{
    isTelling = true;
    EachList([](auto& list, const char*) { list.BeginTelling(); });
    ZCommonFunction::Send(C2R_Heartbeat{});
}

void ToldLists::End()
{
    // Tests and clears the flag in one step: an End without a Begin before it, or a second End,
    // does nothing.
    if (!std::exchange(isTelling, false)) return;
    // A set, because lists share events: the three with "InformFiefTechnologyFinish" raise it
    // once.
    std::set<std::string> events;
    EachList(
        [&](auto& list, const char* event)
        {
            list.EndTelling();
            events.insert(event);
        });
    // Sent after the last list is closed, so that a handler doesn't meet some lists settled and
    // others not.
    for (const std::string& event : events) PlayerManager::Send(event);
}
