#pragma once

#include "common/ResourceType.h"
#include "records/saves/Services.h"
#include "save/Record.h"

#include <map>

// The records are only named here, so that a change to one of them rebuilds no more than those who use it. They include
// its header.
struct BuildingGoods;
namespace Kestrum
{
struct technology_info;
}

/// What the player does on the city's screen.
enum class GamePattern : int32_t
{
    CityPattern,
    RolePattern,
    AutoPattern,
    CraterPattern,
    MovePattern,
    ClearPattern,
    MoveSoldier,
    ClickBuildPattern,
    WorldPattern,
    CityOutPattern
};

/// What may be done with a piece of ground.
enum class BuildTileState : int32_t
{
    None,
    Clear,
    Build,
    BuildFarm
};

/// What a click builds.
enum class CreatePattern : int32_t
{
    None,
    Way,
    Rivers,
    Other
};

/// A record of which buildings of a kind serve the city's cells.
template <class T>
class Service final : public Record<T>
{
public:
    explicit Service(const char* log) : Record<T>({.begin = Begin, .log = log}) {}

private:
    static void Begin(T& cells)
    {
        cells.userId = PlayerSlot::Player();
        BataManager::SaveNow(cells);
    }
};

/// The records of the player who is logged in, and the accounts that run over several of them: people, goods and
/// technologies.
class RoleManager final : public ZManagerTemplate<RoleManager>
{
    /// A record with a class of its own.
    template <class T>
    T& Make();
    std::vector<std::shared_ptr<void>> made;

public:
    RoleManager(); // gives the records their rules
    ~RoleManager() override;

    /// The folder of the player's files; empty before the login, which means the default one.
    static std::string GetSaveUid() { return PlayerSlot::GetSaveUid(); }

    /// The player enters the game. Says whether he does so for the first time on this device: then the city begins with
    /// its starting map.
    static bool EnterGame();
    /// Fetches the records in the background while he still looks at the login windows, so that the city opens at once.
    void LoadFileData();

    // ---- Records

    Record<struct common_type_list> common_type;
    Record<struct ImageQuality> mImageQuality;
    class ChatRecord& chatPlayerData = Make<ChatRecord>();
    Record<struct GamePlayerHintData> gamePlayerHintData;
    Record<struct SignIneFile> signIneFile;
    Record<struct soldier_list_resp> soldier_list_resp;
    class RoleRecord& mRoleInfo = Make<RoleRecord>();
    Record<struct DataChapter> mDataChapter;
    class PeopleRecord& mPeopleInfo = Make<PeopleRecord>();
    Record<struct DataBuildId> mBuildIdId;
    class OwnedBuildings& mHaveHouserInfo = Make<OwnedBuildings>();
    Record<struct DataEnvironmentalIndex> mDataEnvironmentalIndex;
    Record<struct DataPlantInfo> mPlantInfo;
    Record<struct DataCrop> mDataCrop;
    Record<struct DataBeginTodayService> mServiceInfo;
    Record<struct DataRaceline> mRacelines;
    class CitysRecord& mCitys = Make<CitysRecord>();
    Record<struct CityInvData> mCityInvData;
    Record<struct DataWonders> mWonders;
    Record<struct StrongholdInfo> strongholdInfo;
    class TaskRecord& mDataTask = Make<TaskRecord>();
    class BagRecord& mDataBag = Make<BagRecord>();
    Record<struct DataWay> mDataWay;
    Record<struct DataRegionEnvironment> mDataRegionEnvironment;
    Record<struct DataCityBuildDebuff> mDataCityBuildDebuff;
    Record<struct DataRegionInfo> mDataRegionInfos;
    Record<struct DataBridge> mDataBridge;
    Record<struct DataGiveCityGift> mDataGiveCityGift;
    Record<struct DataTrade> mDataTrade;
    Record<struct DataAlliance> mDataAlliance;
    Record<struct DataAid> mDataAid;
    Record<struct DataWaterWay> mDataWaterWay;
    Record<struct DataCityWall> mDataCityWall;
    class NoviceRecord& mDataNovice = Make<NoviceRecord>();
    class MarchRecord& mDataMarch = Make<MarchRecord>();
    Record<struct DataHillWall> mDataHillWall{{.log = "重新读mDataHillWall"}};
    Record<struct DataBridgeWay> mDataBridgeWay;
    Record<struct DataAdvertisingCount> mDataAdvertisingCount;
    Record<struct DataSceneRes> mDataSceneRes;
    Record<struct DataSeason> mDataSeason;
    class ArchiveRecord& mArchiveDataList = Make<ArchiveRecord>();
    class ResearchRecord& mDataResearchSkills = Make<ResearchRecord>();
    Record<struct SettingLibertybuild> mSettingLibertybuild;
    // Which buildings serve the city's cells
#define SERVICE(KIND, LOG, ...) Service<struct Data##KIND##Service> mData##KIND##Service{LOG};
    SERVICES(SERVICE)
#undef SERVICE

    // ---- People

    /// What SetRoleData changes.
    enum Figure : int32_t
    {
        GoldChange = 1001,
        ExpChange,
        LevelChange,
        PeopleChange, // room for people or, with `isother`, the people themselves
        CrystalChange,
        WorkerChange,   // people begin to work or, with `isother`, lose their home
        ExpediteChange, // points that speed work up
        SoldierChange,  // trained or dismissed; with `isother` they come from outside and go there
        SoldierLoss     // fallen; with `isother` only told
    };
    /// Changes a figure by `num`, moves people between homes and work as it takes, and tells the displays. The game's
    /// own rules say MovePeople.
    void SetRoleData(int32_t id, int32_t num, bool isother);
    /// The same for "RoleDataSetEvent", whose rules are others: it holds in every scene, knows nothing of soldiers,
    /// takes workers from every building, and gives them only to those that lack neither road nor services.
    void SetAskedRoleData(int32_t id, int32_t num, bool isother);
    /// Where people are. Who has a home and nothing to do is idle.
    enum class Place
    {
        Away,
        Idle,
        Work,
        Army
    };
    /// So many go from one to the other, and all their figures change at once. Only then they settle.
    void MovePeople(int32_t num, Place from, Place to);
    /// Idle is whom homes, work and army leave. They find work; if too few are left, others are called from theirs.
    void SettlePeople();
    /// Sends people without work to where they are missing.
    void UpdatePeople();
    /// So many people leave their homes; says how many there were. Others may move in later, or not.
    int32_t EmptyHomes(int32_t num, bool isRefilled);
    /// Off: SetRoleData changes nothing and raises "RoleDataSetEvent" instead.
    bool isSetRes = true;

    /// The figure that a table means by a text like "to_res_food".
    static ResourceType GetResType(std::string_view invoke, bool isState);
    /// Has `mesh` told when the figure changes, and gives its value, if it is one of the people.
    int64_t GetResTypeValue(std::string_view invoke, ResEventMesh* mesh);
    int64_t GetResTypeValue(ResourceType figure, ResEventMesh* mesh);
    /// Counts people in mPeopleInfo and tells the displays. Gives the record that is to be saved, if any.
    Save_File* SetGameData(ResourceType figure, int32_t num = 0);

    // ---- Goods, in the bag and in the warehouses

    void SetRoleResData(int32_t id, int32_t num); ///< adds to both
    void SetResToBag(int32_t id, int32_t num);
    void MinusRoleResData(int32_t id, int32_t num); ///< takes from both
    void MinusResToBag(int32_t id, int32_t num);
    void MinusWarehouseGoods(int32_t id, int32_t num);
    std::vector<BuildingGoods> GetAllWarehouseGoods(); ///< each kind once
    int32_t GetBagCantUseCount();                      ///< what still finds room; may be below 0

    // ---- Technologies

    /// What a technology of the player's gives; 0 without it.
    float GetTechnologyValue(int32_t skillId);
    /// The technologies of a side of the siege, in the place of earlier ones; or one more of them.
    void AddSkillsBuffs(int64_t userId, std::vector<Kestrum::technology_info> technologies);
    void AddSkillsBuff(int64_t userId, const Kestrum::technology_info& technology);
    /// What they give its soldiers in one property.
    float GetSoldierBuff(int64_t userId, int32_t property);

    // ---- The city's screen

    void SetGamePattern(GamePattern pattern);
    void ChangeGamePattern(GamePattern pattern); ///< the same, and logs it
    GamePattern mGamePattern = GamePattern::CityPattern;
    CreatePattern mCreatePattern = CreatePattern::None;
    static BuildTileState GetBuildState(int32_t type)
    {
        return type == 101 || type == 102 ? BuildTileState::Build : BuildTileState::None;
    }
    bool isSceneHavevestIcon = true; // buildings show that there is something to collect

    /// Shows scenes with more or fewer effects. 0: as the player chose.
    void ChangeGameQualitys(int32_t quality);
    /// Shows the effects of the first qualities by other codes: 0, 150 and 151.
    static void ChangeGameQuality(int32_t type);
    int32_t mGameQuality = 0;

private:
    void OnDispose() override;
    void ChangePeople(int32_t num);
    /// How many more could work in buildings and on wonders.
    int32_t Vacancies();
    void PutToWork(int32_t num);
    void TakeWorkersBack(int32_t missing, bool isFromAll);
    void HandOutWorkers(bool isForServedOnly);

    std::map<int64_t, std::vector<Kestrum::technology_info>> mTechnologyDict; // of the siege, by player
};
