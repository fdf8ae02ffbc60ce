#pragma once

#include "engine/Geometry.h"
#include "engine/OrderedMap.h"
#include "protocol/Barrackins.h"
#include "protocol/BarracksCity.h"
#include "protocol/BishopData.h"
#include "protocol/Building.h"
#include "protocol/F2C_EverydayActivity.h"
#include "protocol/F2C_FeifTasks.h"
#include "protocol/F2C_GetUnionTerritoryData.h"
#include "protocol/F2C_SignEveryDayData.h"
#include "protocol/F2C_TavernData.h"
#include "protocol/F2C_UnionInfo.h"
#include "protocol/F2C_UnionMember.h"
#include "protocol/FriendData.h"
#include "protocol/M2C_ShopCommodityList.h"
#include "protocol/MerchantData.h"
#include "protocol/MiracleStatesData.h"
#include "protocol/PropsDatas.h"
#include "protocol/SLGEventData.h"
#include "protocol/SLGMedicineData.h"
#include "protocol/SoldierAttData.h"
#include "protocol/SoldierData.h"
#include "protocol/StudyBarracking.h"
#include "protocol/TempleData.h"
#include "protocol/W2C_InformBarracksList.h"
#include "protocol/W2C_InformForgingCooking.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "protocol/WarAdamData.h"
#include "protocol/WorldTerritoryData.h"
#include "records/online/Heroes.h"
#include "records/online/States.h"
#include "records/online/UserData.h"
#include "records/online/WorldMap.h"
#include "records/TextProtocol.h"

#include <map>
#include <optional>
#include <set>

/// Works in a building and brings goods after each period.
struct WorkerData
{
    int64_t id = 0;       // the building
    double starttime = 0; // of the period, in seconds since start-up
    float maxtime = 0;    // seconds that it takes
    int32_t itemid = 0;
    int32_t num = 0;
};

/// A line of the main window's chat.
struct ChatItem : Kestrum::chatInfo
{
    std::string chatTxt; // as it shows
    int32_t length = 0;  // how wide the content shows
};

/// What the server has told about the player since the login. Plain state: requests, events and rules lie above.
///
/// A list keeps the records of the messages. Most have two look-ups: one makes what is missing, the other gives none.
/// What they give may be kept: it is shared or a copy.
struct CityManage
{
    static CityManage& Instance();
    /// Forgets everything: the player has logged out.
    void RemoveAll();

    UserData mUserData;
    std::vector<int32_t> TalentList; // ids of those learned
    W2C_InformSLGTitleList mInformSLGTitleList;
    F2C_FeifTasks mFeifTasks;

    // ---- Heroes, beasts and souls

    RecordList<HeroInfo, &HeroInfo::id> mHeroInfoList;
    std::shared_ptr<HeroInfo> GetHero(int64_t id) { return mHeroInfoList.Get(id); }
    std::shared_ptr<HeroInfo> GetHeroble(int64_t id) const { return mHeroInfoList.Find(id); }
    void SetHero(const ZModel::HeroData& data) { mHeroInfoList.Set(data); }
    void RemoveHero(int64_t id) { mHeroInfoList.Remove(id); }
    /// Makes the hero and the place if need be.
    auto GetHeroSoldier(int64_t heroId, int32_t pos) { return GetHero(heroId)->Soldiers.Get(pos); }
    std::shared_ptr<HeroInfo> OtherHeroInfo; // another player's, which is looked at

    RecordList<WarBeast, &WarBeast::id> mWarBeastList;
    std::shared_ptr<WarBeast> GetWarBeast(int64_t id) { return mWarBeastList.Get(id); }
    std::shared_ptr<WarBeast> GetWarBeastNull(int64_t id) const { return mWarBeastList.Find(id); }
    void SetWarBeast(const ZModel::WarBeastData& data) { mWarBeastList.Set(data); }
    void RemoveWarBeast(int64_t id) { mWarBeastList.Remove(id); }

    RecordList<ZModel::WarAdamData, &ZModel::WarAdamData::id> mWarAdamDataList;
    auto GetWarAdam(int64_t id) const { return mWarAdamDataList.Find(id); }
    auto GetHeroWar(int64_t heroId) const { return mWarAdamDataList.FindBy(&ZModel::WarAdamData::heroId, heroId); }
    void SetWarAdamData(const ZModel::WarAdamData& data) { mWarAdamDataList.Set(data); }
    void RemoveWarAdam(int64_t id) { mWarAdamDataList.Remove(id); }

    RecordList<CardItem, &CardItem::id> CardItemList;
    auto GetCardItem(int64_t id) const { return CardItemList.Find(id); }
    void SetCardItem(const CardItem& data) { CardItemList.Set(data); }
    void RemoveCardItem(int64_t id) { CardItemList.Remove(id); }

    std::optional<F2C_TavernData> mTavernData; // who can be recruited

    // ---- Items

    BagItems feifBagItemList; // the territory's bag
    auto GetItem(int64_t id) { return feifBagItemList.Get(id); }
    auto GetItemble(int64_t id) const { return feifBagItemList.Find(id); }
    auto GetItemble(int32_t itemId) const { return GetFeifBagItem(itemId); }
    std::shared_ptr<BagItem> GetFeifBagItem(int32_t itemId) const;
    void RemoveItem(int64_t id) { feifBagItemList.Remove(id); }
    W2C_InformForgingCooking mInformForgingCooking;

    RecordList<ZModel::SLGMedicineData, &ZModel::SLGMedicineData::id, ZeroId::Dropped> SLGMedicineDataList; // at work
    auto GetMedicine(int64_t id) { return SLGMedicineDataList.Get(id); }
    void RemoveMedicine(int64_t id) { SLGMedicineDataList.Remove(id); }
    std::vector<std::shared_ptr<ZModel::SLGMedicineData>> GetHeroMedicineList(int64_t heroId) const;
    std::shared_ptr<ZModel::SLGMedicineData> GetHeroMedicine(int64_t heroId, int32_t type) const;

    RecordList<ZModel::PropsDatas, &ZModel::PropsDatas::id> propsDataList; // items at work on the territory
    auto GetPropsData(int64_t id) { return propsDataList.Get(id); }
    void GetPropsData(int32_t type) = delete; // ItemRules::GetPropsData finds by type
    void RemoveProps(int64_t id) { propsDataList.Remove(id); }

    // ---- The territory: what is there and what goes on. TotalTime says how long it takes.

    RecordList<ZModel::Building, &ZModel::Building::buildId> buildingEntitys;
    std::shared_ptr<ZModel::Building> GetBuilding(int32_t buildId); ///< none for 0
    auto GetSceneBuilding(int32_t buildId) const { return buildingEntitys.Find(buildId); }
    void DeleteBuilding(int32_t buildId) { buildingEntitys.Remove(buildId); }

    RecordList<ZModel::Barrackins, &ZModel::Barrackins::proId> mTechnologyList;
    auto GetTechnology(int32_t proId) { return mTechnologyList.Get(proId); }
    auto GetTechnologyNull(int32_t proId) const { return mTechnologyList.Find(proId); }
    RecordList<ZModel::StudyBarracking, &ZModel::StudyBarracking::proId> studyTechnologyList; // under research
    auto GetStudyTechnology(int32_t proId) { return studyTechnologyList.Get(proId); }
    void DeleteStudyTechnology(int32_t proId) { studyTechnologyList.Remove(proId); }

    RecordList<SoldierInfo, &SoldierInfo::soldierId> mSoldierList; // in the city
    auto SetSoldier(int32_t proId) { return mSoldierList.Get(proId); }
    SoldierInfo GetSoldier(int32_t proId) const;
    int32_t GetSoldierNumber() const;
    RecordList<ZModel::SoldierData, &ZModel::SoldierData::id> drillSoldierList; // in training
    auto GetDrillSoldier(int64_t id) { return drillSoldierList.Get(id); }
    void RemoveDrillSoldier(int64_t id) { drillSoldierList.Remove(id); }
    std::vector<ZModel::SoldierAttData> SoldierAttDataList; // gifts to their properties
    /// What is given to the soldiers of a type, by property: to those of one hero or, for 0, to all.
    std::map<int32_t, int32_t> GetSoldierAtt(int32_t type, int64_t heroId) const;

    std::vector<WorkerData> WorkerDataList;
    bool IsPlunder = false; // the city is being plundered

    W2C_InformBarracksList mInformBarracksList; // the player's further cities
    std::optional<ZModel::BarracksCity> GetBarracksCity(int64_t id) const;
    /// What can be spent in the city that is shown.
    int32_t GetCityGold() const { return GetGold(oldBarracksId); }
    /// Of a barracks city, or the player's own for 0.
    int32_t GetGold(int64_t barracksId) const;

    RecordList<ZModel::SLGEventData, &ZModel::SLGEventData::id> eventDataList; // fights and finds abroad
    auto GetEventData(int64_t id) { return eventDataList.Get(id); }
    void RemoveEventData(int64_t id) { eventDataList.Remove(id); }
    std::optional<ZModel::SLGEventData> mTempEventData; // whose report is open

    // ---- Temples, bishops and merchants

    RecordList<ZModel::TempleData, &ZModel::TempleData::templeId> mTempleInfoList;
    auto GetTemple(int64_t id) { return mTempleInfoList.Get(id); }
    auto GetTempleNull(int64_t id) const { return mTempleInfoList.Find(id); }
    std::shared_ptr<ZModel::TempleData> GetTempleNull(int32_t x, int32_t y) const;
    void RemoveTemple(int64_t id) { mTempleInfoList.Remove(id); }

    RecordList<ZModel::BishopData, &ZModel::BishopData::id> mBishopDBInfoList;
    auto GetBishop(int64_t id) { return mBishopDBInfoList.Get(id); }
    auto GetBishopNull(int64_t id) const { return mBishopDBInfoList.Find(id); }
    void SetBishop(const ZModel::BishopData& data) { mBishopDBInfoList.Set(data); }
    void RemoveBishop(int64_t id) { mBishopDBInfoList.Remove(id); }
    /// The temple that the bishop serves; 0 for none.
    int64_t TargetEntityId(const ZModel::BishopData& bishop) const;

    RecordList<ZModel::MerchantData, &ZModel::MerchantData::id> mMerchantInfoList;
    auto GetMerchant(int64_t id) { return mMerchantInfoList.Get(id); }
    auto GetMerchantNull(int64_t id) const { return mMerchantInfoList.Find(id); }
    void SetMerchant(const ZModel::MerchantData& data) { mMerchantInfoList.Set(data); }
    void RemoveMerchant(int64_t id) { mMerchantInfoList.Remove(id); }

    // ---- Other players

    RecordList<ZModel::FriendData, &ZModel::FriendData::uid> FriendDataList;
    bool IsFriend(int64_t uid) const { return FriendDataList.Find(uid) != nullptr; }
    void AddFriend(const ZModel::FriendData& data) { FriendDataList.Set(data); }
    void DelFriend(int64_t uid) { FriendDataList.Remove(uid); }
    bool isFriendRedPoint = false; // somebody wants to be one

    std::optional<F2C_UnionInfo> mUnion; // none: the player is in none
    std::optional<F2C_UnionMember> mMember;
    F2C_GetUnionTerritoryData mGetUnionTerritoryData;

    std::vector<ChatItem> chatAllPlayerList, chatPrivatePlayerList; // the latest first
    Kestrum::begin_attack_player_city_resp attackPlayer;            // the siege of another player's city
    Kestrum::protect_shield_resp protectShield;                     // what keeps others from besieging his own
    std::map<int32_t, std::vector<Kestrum::rankingPlayerInfo>> cityPlayerList; // by the city of the map they live in

    // ---- Offers

    M2C_ShopCommodityList mShopCommodityList; // held from the shop
    F2C_EverydayActivity mEverydayActivity;
    F2C_SignEveryDayData mSignEveryDayData;

    // ---- The world map, as far as the player has seen it. WorldObjects adds and removes what stands on its cells.

    std::vector<ZModel::MiracleStatesData> miracleStates; // which nation holds which site
    int64_t miracleTime = 0;                              // when they were last asked for

    OrderedMap<int64_t, std::shared_ptr<MapCity>> mapCityDict; // by Key()
    std::shared_ptr<MapCity> GetMapCity(int64_t key) const;
    OrderedMap<std::string, std::shared_ptr<WorldUnions>> worldUnionDict;
    std::shared_ptr<WorldUnions> GetUnionCity(const std::string& name) const;
    RecordList<MapTempleData, &MapTempleData::templeId> mMapTempleDataList;
    auto GetMapTemple(int64_t templeId) const { return mMapTempleDataList.Find(templeId); }
    std::vector<ZModel::WorldTerritoryData> mMapTerritoryDataList;
    void AddMapTerritory(const ZModel::WorldTerritoryData& cell) { mMapTerritoryDataList.push_back(cell); }
    std::optional<ZModel::WorldTerritoryData> GetMapTerritory(int32_t x, int32_t y) const;
    std::set<std::pair<int32_t, int32_t>> TerritoryPosDict; // the player's own cells
    void AddTerritoryPos(int32_t x, int32_t y) { TerritoryPosDict.emplace(x, y); }
    bool IsOwnTerritory(int32_t x, int32_t y) const { return TerritoryPosDict.contains({x, y}); }

    RecordList<MapFacility, &MapFacility::id> MapFacilityList;
    void SetMapFacility(const ZModel::FacilityData& data);
    auto GetMapFacility(int64_t id) const { return MapFacilityList.Find(id); }
    /// Tells all facilities that the player begins or ceases to choose where this one's provisions go.
    void TransportMilitarySupply(int64_t id, bool on) const;
    std::optional<TransportItem> mTransportItem;

    Vector2 camPos; // where the map opens, in world units

    // ---- Belong to the scene and stay when the player changes

    inline static bool isInitSceneFinish = false; // the world scene stands, so that the map may load its tiles
    inline static bool isusenewtile = false;      // houses look as in the newer pictures
    inline static int64_t currBarracksId = 0;     // the barracks city to go back to; 0: the main one
    inline static int64_t oldBarracksId = 0;      // that is shown
};

/// Seconds that a training, a research, a building or the work of an item takes.
template <class Timed>
int32_t TotalTime(const Timed& what)
{
    return static_cast<int32_t>(what.endTime - what.createTime);
}
