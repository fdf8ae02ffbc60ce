/*
 * Answers questions about one shared state and makes the few changes to it that take more than a
 * line. Shared pointers lead to the stored record, so a change through them is seen by all who
 * hold it, while values are copies cut off from it. Failed look-ups throw nothing; they give an
 * empty value or a fresh record.
 */
#include "records/online/CityManage.h"

#include "engine/Log.h"

CityManage& CityManage::Instance()
{
    static CityManage state;
    return state;
}

// The assignment resets the members of the instance but not the inline static ones, such as
// oldBarracksId. Whoever still holds a shared pointer keeps the old record.
void CityManage::RemoveAll()
{
    Log::Error("因困困RemoveAll");
    *this = {};
}

std::shared_ptr<BagItem> CityManage::GetFeifBagItem(int32_t itemId) const
{
    return feifBagItemList.FindBy(&BagItem::itemId, itemId);
}

std::vector<std::shared_ptr<ZModel::SLGMedicineData>> CityManage::GetHeroMedicineList(int64_t heroId) const
{
    std::vector<std::shared_ptr<ZModel::SLGMedicineData>> found;
    std::ranges::copy_if(SLGMedicineDataList, std::back_inserter(found),
                         [&](const auto& medicine) { return medicine->heroId == heroId; });
    return found;
}

std::shared_ptr<ZModel::SLGMedicineData> CityManage::GetHeroMedicine(int64_t heroId, int32_t type) const
{
    for (const auto& medicine : GetHeroMedicineList(heroId))
        if (medicine->type == type) return medicine;
    return nullptr;
}

std::shared_ptr<ZModel::Building> CityManage::GetBuilding(int32_t buildId)
{
    // Get makes a building that is missing, so this can't test whether one exists;
    // GetSceneBuilding can.
    if (buildId != 0) return buildingEntitys.Get(buildId);
    Log::Error("实体为0");
    return nullptr;
}

SoldierInfo CityManage::GetSoldier(int32_t proId) const
{
    const auto stack = mSoldierList.Find(proId);
    // The substitute isn't added to the list, and changes to either answer don't reach it;
    // SetSoldier gives the stored record.
    return stack ? *stack : SoldierInfo{.soldierId = proId};
}

std::map<int32_t, int32_t> CityManage::GetSoldierAtt(int32_t type, int64_t heroId) const
{
    constexpr int32_t allTypes = 7;
    std::map<int32_t, int32_t> sums;
    // Gifts for type 7 count for any type and hero. For type 2 and hero 0, a gift of 3 with
    // useType 7 and one of 4 with useType 2 and heroId 0 add up to 7 if they share attType; one
    // with useType 2 and heroId 5 is left out.
    for (const ZModel::SoldierAttData& gift : SoldierAttDataList)
        if (gift.useType == allTypes || (gift.useType == type && gift.heroId == heroId)) sums[gift.attType] += gift.num;
    return sums;
}

int32_t CityManage::GetSoldierNumber() const
{
    int32_t count = 0;
    for (const auto& stack : mSoldierList) count += stack->numble;
    return count;
}

std::optional<ZModel::BarracksCity> CityManage::GetBarracksCity(int64_t id) const
{
    const auto& cities = mInformBarracksList.cityList;
    const auto found = std::ranges::find(cities, id, &ZModel::BarracksCity::id);
    return found == cities.end() ? std::nullopt : std::optional(*found);
}

int32_t CityManage::GetGold(int64_t barracksId) const
{
    if (barracksId == 0) return mUserData.gold;
    const auto city = GetBarracksCity(barracksId);
    return city ? city->gold : 0;
}

std::shared_ptr<ZModel::TempleData> CityManage::GetTempleNull(int32_t x, int32_t y) const
{
    const auto found =
        std::ranges::find_if(mTempleInfoList, [&](const auto& each) { return each->x == x && each->y == y; });
    return found == mTempleInfoList.end() ? nullptr : *found;
}

int64_t CityManage::TargetEntityId(const ZModel::BishopData& bishop) const
{
    const auto temple = mTempleInfoList.FindBy(&ZModel::TempleData::bishopId, bishop.id);
    return temple ? temple->templeId : 0;
}

std::shared_ptr<MapCity> CityManage::GetMapCity(int64_t key) const
{
    return mapCityDict.contains(key) ? mapCityDict.at(key) : nullptr;
}

std::shared_ptr<WorldUnions> CityManage::GetUnionCity(const std::string& name) const
{
    return worldUnionDict.contains(name) ? worldUnionDict.at(name) : nullptr;
}

std::optional<ZModel::WorldTerritoryData> CityManage::GetMapTerritory(int32_t x, int32_t y) const
{
    const auto& cells = mMapTerritoryDataList;
    // AddMapTerritory doesn't look for duplicates, so the entry nearest the front counts.
    const auto found = std::ranges::find_if(cells, [&](const auto& cell) { return cell.x == x && cell.y == y; });
    return found == cells.end() ? std::nullopt : std::optional(*found);
}

void CityManage::SetMapFacility(const ZModel::FacilityData& data)
{
    const auto facility = MapFacilityList.Get(data.id);
    // Assigns only the part that came in the message. The facility keeps its go, which a new
    // record would lack, and that object is then told to show the new data.
    static_cast<ZModel::FacilityData&>(*facility) = data;
    if (facility->go) facility->go->SetData();
}

void CityManage::TransportMilitarySupply(int64_t id, bool on) const
{
    for (const auto& facility : MapFacilityList)
        if (facility->go) facility->go->SetTransport(id, on);
}
