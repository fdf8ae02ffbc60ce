#include "assets/PoolManager.h"
#include "city/economy/Census.h"
#include "city/economy/CityAffairs.h"
#include "city/economy/Harvests.h"
#include "city/economy/Incidents.h"
#include "city/economy/Seasons.h"
#include "city/grid/BuildGridManager.h"
#include "city/neighbours/Envoys.h"
#include "city/repair/Repairs.h"
#include "city/scene/TileObjMgr.h"
#include "city/TimedWork.h"
#include "city/works/Upgrades.h"
#include "common/device/WebCalls.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "engine/drawing/TextRenderer.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/ZTipsManger.h"
#include "protocol/F2C_DownloadedSceneFileUser.h"
#include "records/online/CityManage.h"
#include "records/saves/Markers.h"
#include "save/archives/CosManager.h"

#include <map>
#include <set>

/// The block of the main screen that hears what happens in the city: disasters, weather, taps on the signs over
/// buildings. It has no controls.
class MainCityEvents final : public HotfixComponent
{
    using Building = std::shared_ptr<DataHaveBuildingInfo::Building>;
    using Sign = Handle<SceneObject>;

    /// By one kind of disaster, since the player was last told.
    struct Losses
    {
        int32_t sum = 0;
        std::map<int64_t, std::string> buildings{}; // their names, as one may be gone when he is told

        void Add(int32_t num, int64_t building)
        {
            sum += num;
            if (const auto rules = BuildingRules::Of(building); rules && num > 0) buildings[building] = NameOf(*rules);
        }
    };

    /// With its city, if that isn't the one that he sees.
    static std::string NameOf(const BuildingRules& rules)
    {
        using ZCommonFunction::TranslationString;
        const std::string name = TranslationString(rules.Row().name);
        if (rules.building.isunion || BuildGridManager::ShownLand() == Land::Of(rules.building)) return name;
        const CityManage& lord = CityManage::Instance();
        const auto camp = lord.GetBarracksCity(rules.building.barracksId);
        return TranslationString("{0}（{1}）", {name, camp ? camp->cityName : lord.mUserData.cityName});
    }

    bool AddResEvent() override
    {
        On("BuildBeginCollapseEvent", &MainCityEvents::BurnDown);
        events.RegEvent("CityAppearDisasterEvent",
                        [this](const Args& args) { appeared[args.Get<Disaster>(0)].Add(1, args.Get<int64_t>(1)); });
        events.RegAction<int64_t>("ThiefPilferSucceedEvent",
                                  [this](int64_t id) { stolen.Add(Incidents::Pilfer(id), id); });
        events.RegAction<int64_t>("PlagueDeadPeopleEvent",
                                  [this](int64_t id) { dead.Add(Incidents::PlagueDeaths(id), id); });
        events.RegAction<int64_t>("RaidersKilledEvent", [this](int64_t id) { killedByRaiders.Add(1, id); });
        events.RegAction<int64_t>("BeastKilledEvent", [this](int64_t id) { killedByBeasts.Add(1, id); });
        OnAnswer("CityGiveGiftEvent", Envoys::AnswerGift);
        OnAnswer("CityTradeEvent", Envoys::AnswerTrade);
        OnAnswer("CityAlliancEvent", Envoys::AnswerAlliance);
        events.RegAction<int64_t>("WonderUpLevelEndEvent", TellOfStage);
        events.RegAction<int64_t>("WonderTheGreatWallEndEvent", Incidents::FinishGreatWall);
        events.RegAction<bool>("WeatherVariations", Seasons::UpdateWeatherVariations);
        On("F2C_MomentBackCity", &MainCityEvents::TellOfReturn);
        On("EnvironmentalEventKey", &MainCityEvents::RebuildEnvironment);
        On("BuildRacelineCountTask", &MainCityEvents::FloodSoon);
        On("GreatWallUpdateEvent", &MainCityEvents::ReportWallsSoon);
        On("SettingLanguage", &MainCityEvents::NamePlaces);
        On("HarvestTaxesEvent", &MainCityEvents::CollectTaxes);
        On("HarvestCropsEvent", &MainCityEvents::CollectCrops);
        On("HarvestProductEvent", &MainCityEvents::CollectProduct);
        On("HarvestSoldierEvent", &MainCityEvents::CollectSoldiers);
        On("AllHarvest", &MainCityEvents::CollectAll);
        for (const char* event : {"F2C_SendCityWarClearData", "G2C_LoginGate"}) // the last report may have been lost
            events.RegEvent(event, [](const Args&) { CityAffairs::SendCityTechnology(); });
        On<F2C_DownloadedSceneFileUser>([](const auto& visit) { CityAffairs::DownloadedSceneFile(visit.uid); });
        events.RegAction<int64_t>("PayAVisitPlayerEvent", Visit);
        return true;
    }
    bool AddAction() override
    {
        if (CityManage::Instance().mUserData.uid == 0) return true; // nobody has logged in
        PlayerManager::Send("BuildTheWonderTask", {Upgrades::greatWall});
        PlayerManager::Send("BuildWonderFinishTask", {Upgrades::greatWall});
        CityAffairs::IsBeginToday();
        if (const int64_t uid = CityManage::Instance().mUserData.uid; std::exchange(reportedFor, uid) != uid)
            CityAffairs::SendCityTechnology();
        StartCoroutine(PayWorkers());
        using Record = DataHaveBuildingInfo::Building;
        StartCoroutine(TellSometimes("258", appeared[Disaster::Fire], &Record::isHaveFire));
        StartCoroutine(TellSometimes("259", appeared[Disaster::Thief], &Record::isHaveThief));
        StartCoroutine(TellSometimes("260", appeared[Disaster::Plague], &Record::isHavePlague));
        StartCoroutine(TellSometimes("257", burnt));
        StartCoroutine(TellSometimes("261", stolen));
        StartCoroutine(TellSometimes("262", dead));
        StartCoroutine(TellSometimes("你的领地受到攻击，请建造防御建筑城门", killedByRaiders));
        StartCoroutine(TellSometimes("你的领地受到野兽攻击，请建造城门", killedByBeasts));
        Census::CatchUp();
        if (ZLoadSceneManager::Instance().mCurGameProgress != GP_City) return true;

        Once<TempSvae1>(Census::Houseerer);
        Once<TempSvae4>(Repairs::CheckBazaars, RoleManager::GetSaveUid());
        StartCoroutine(RepairHouse());
        LoadSceneHintUi();
        return true;
    }
    void Clear() override
    {
        events.Clear();
        Routines::StopAll(&harvests);
    }

    /// Mends what older versions have left in a player's records: once on the device or, with his folder, for each.
    template <class Marker>
    static void Once(void (*repair)(), const std::string& folder = {})
    {
        Marker done;
        if (done.ReadFile(folder)) return;
        repair();
        BataManager::SaveNow(done);
    }
    template <class Request>
    void OnAnswer(const char* event, void (*answer)(const Request&))
    {
        events.RegAction<std::shared_ptr<const Request>>(event, [answer](auto request) { answer(*request); });
    }

    void CollectTaxes(const Args& args)
    {
        harvests.InitTaxes(*args.Get<std::shared_ptr<Yields::House>>(0), args.Get<Vector3>(1));
    }
    void CollectCrops(const Args& args)
    {
        harvests.InitCrops(args.Get<int64_t>(0), args.Get<int32_t>(1), args.Get<Vector3>(2));
    }
    void CollectProduct(const Args& args)
    {
        if (const Sign sign = args.Get<Sign>(1)) harvests.InitProduct(*args.Get<Building>(0), sign->WorldPosition());
    }
    void CollectSoldiers(const Args& args)
    {
        if (const Sign sign = args.Get<Sign>(1)) harvests.InitSoldiers(*args.Get<Building>(2), sign->WorldPosition());
    }
    void CollectAll() { harvests.AllHarvest(); }
    static void Visit(int64_t uid)
    {
        if (!ZCommonFunction::httpUrl().empty()) CosManager::Instance().StartDownloadedPlayerFile(uid);
        CityAffairs::DownloadedSceneFile(uid);
    }
    void TellOfReturn() { DialogManager::ShowTips("回城成功"); }
    /// The Great Wall is built far from the town, in ten stages of three minutes.
    static void TellOfStage(int64_t wonderId)
    {
        using ZCommonFunction::TranslationString;
        const auto wonder = Upgrades::WonderOf(wonderId);
        if (!wonder) return;
        const std::string name = TranslationString(buildingAsset::Instance().GetProperty(wonder->buildId).name);
        DialogManager::ShowTips(wonder->index < wonder->maxIndex
                                    ? TranslationString("{0}第{1}阶段完工了，点开它接着修。", {name, wonder->index})
                                    : TranslationString("{0}修好了。", {name}));
    }

    void RebuildEnvironment()
    {
        Repairs::DataEnvironmentalIndex();
        Repairs::RegionEnvironment();
    }
    void FloodSoon()
    {
        racelineTimer.Stop();
        racelineTimer = StartCoroutine(RacelineTimer());
    }
    static Routine RacelineTimer()
    {
        co_await Seconds(1);
        Repairs::FloodChannels();
    }
    /// A wall is built piece by piece; besiegers meet it as it was last reported.
    void ReportWallsSoon()
    {
        wallReport.Stop();
        wallReport = StartCoroutine(ReportWalls());
    }
    static Routine ReportWalls()
    {
        co_await Seconds(1);
        CityAffairs::SendCityTechnology();
    }
    static Routine RepairHouse()
    {
        if (Census::CheckHouse()) co_return;
        DialogManager::ShowTips("校准人口");
        co_await Seconds(0.1f);
        Census::LoadHouse();
    }
    static Routine PayWorkers()
    {
        while (true)
        {
            co_await Seconds(1);
            TimedWork::UpdateCityWorker();
        }
    }
    void BurnDown(const Args& args)
    {
        const auto id = args.Get<int64_t>(0);
        const auto rules = BuildingRules::Of(id);
        const std::string name = rules ? NameOf(*rules) : "";
        if (!Incidents::Collapse(id, args.Get<Disaster>(1))) return;
        ++burnt.sum;
        burnt.buildings[id] = name;
    }
    /// Once a minute, as there may be dozens of thieves. Of an outbreak only while it `isStruck`: he may have built
    /// what helps meanwhile.
    static Routine TellSometimes(const char* tip, Losses& losses,
                                 bool DataHaveBuildingInfo::Building::* isStruck = nullptr)
    {
        while (true)
        {
            co_await Until([&losses] { return losses.sum > 0 && ZTipsManger::CanRead(); });
            const auto [sum, buildings] = std::exchange(losses, {});
            std::set<std::string> names; // a few
            for (const auto& [id, name] : buildings)
            {
                const auto rules = isStruck ? BuildingRules::Of(id) : nullptr;
                if (names.size() < 3 && (!isStruck || (rules && rules->building.*isStruck))) names.insert(name);
            }
            if (isStruck && names.empty()) continue;
            DialogManager::ShowTips(tip, {sum, ZCommonFunction::Listed({names.begin(), names.end()})});
            co_await Seconds(60);
        }
    }
    /// Beginners are shown the places far out that they will need.
    void LoadSceneHintUi()
    {
        const std::pair<const char*, Vector3> places[] = {{"盐矿地", {-61.52f, 0.52f, 0}},
                                                          {"长城遗址", {-60.63f, 29.56f, 0}},
                                                          {"中石桥可建在此处", {-76.791f, 42.442f, 0}}};
        if (CityManage::Instance().mUserData.lv > 39) return;
        for (const auto& [text, place] : places)
        {
            SceneObject* label = PoolManager::Instance().GetPool("Scene/Model/Entity/SceneHintObject",
                                                                 &TileObjMgr::Instance().MountObjsParent());
            label->SetWorldPosition(place);
            placeNames.emplace_back(label->Find("F_Text1")->Get<TextRenderer>(), text);
        }
        NamePlaces();
    }
    void NamePlaces()
    {
        for (auto& [label, text] : placeNames)
            if (label) label->SetText(ZCommonFunction::TranslationString(text));
    }

    static inline int64_t reportedFor = 0; // the player whose technologies the server has been told in this run
    std::vector<std::pair<Handle<TextRenderer>, const char*>> placeNames;
    std::map<Disaster, Losses> appeared;
    Losses burnt, stolen, dead, killedByRaiders, killedByBeasts; // buildings, gold, and people
    MsgMesh events{this};
    Harvests harvests;
    RunningRoutine racelineTimer, wallReport;
};
PANEL(MainCityEvents)
