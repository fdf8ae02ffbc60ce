/*
 * Does separate jobs for the city as a whole, each when a caller asks for it. The functions don't
 * call one another; what they share is the state in RoleManager and CityManage and the config
 * tables. The daily renewal changes records and has them saved, the era functions read and then
 * compare or log, and the last two send a report or start a download.
 */
#include "city/economy/CityAffairs.h"

#include "city/grid/GridDataHandler.h"
#include "city/kinds/SceneResources.h"
#include "city/neighbours/Neighbour.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/time/Time.h"
#include "protocol/C2F_PlayerTechnologyData.h"
#include "records/online/CityManage.h"
#include "records/saves/Army.h"
#include "records/saves/CityLife.h"
#include "records/saves/Markers.h"
#include "records/saves/Roads.h"
#include "save/archives/CosManager.h"
#include "save/PlayerRecords.h"
#include "save/Research.h"
#include "save/RoleManager.h"

namespace
{
constexpr int32_t lastEraWithReputation = 4;

// One needed building level from an era up to the fourth is enough to count the technology in
// full, and the search ends there, so several such levels don't add it twice. A level that the
// table lacks is logged and passed over.
int32_t ReputationOf(const TechnologyProperty& technology)
{
    for (const Params& need : technology.need_build)
    {
        const BuildingLvProperty* level = BuildingLvAsset::Instance().GetBuild(need.param_0, need.param_1);
        if (!level)
            Debuge::LogError(fmt::format("{}  lv={} param_0 {}  param_1 {}", technology.name, technology.lv,
                                         need.param_0, need.param_1));
        else if (level->era <= lastEraWithReputation)
        {
            Debuge::LogError(fmt::format("{}  lv={}", technology.name, technology.lv));
            return technology.reputation;
        }
    }
    return 0;
}
} // namespace

void CityAffairs::IsBeginToday()
{
    constexpr int64_t day = 86'400, zone = 8 * 3600;
    RoleManager& roles = RoleManager::Instance();
    const int64_t now = ZCommonFunction::GetNetworkTime();
    // `Today` holds a midnight, so the renewal opens one second after the next midnight, and
    // further calls on that day return here.
    if (now - roles.mServiceInfo->Today <= day) return;
    bool hasPost = false;
    roles.mHaveHouserInfo.mTradingPosts->Each([&](const auto&) { hasPost = true; });
    if (hasPost) DialogManager::ShowTips("贸易站已经刷新了"); // else a newcomer would look for them
    Debuge::Log("现在开始设置服务次数");
    // Midnight in UTC+8, not the moment of the call, or the next renewal would slip to a day after
    // this visit. With now = 100000 the sum is 128800, which holds one whole day, 86400; less the
    // zone that gives 57600.
    roles.mServiceInfo->Today = (now + zone) / day * day - zone;
    for (const Neighbour& city : Neighbour::All())
    {
        if (CityManage::Instance().mUserData.lv > 40) city.EverydayFeelStres(15, 5);
        city.InitTradeItem();
        city.InitTributary();
        city.RecoverSoldier();
    }
    roles.mDataAdvertisingCount->count = roles.mDataAdvertisingCount->speedCount = 0;
    BataManager::SaveNow(*roles.mDataAdvertisingCount);
    SceneResources::InitAnimalData();
    roles.mServiceInfo.AddSaves();
    BataManager::Instance().BeginSaveData();
}

bool CityAffairs::IsReadyForNextEra()
{
    const CityManage& city = CityManage::Instance();
    const UserData& lord = city.mUserData;
    // Null when there is no next era, which is why `era` is tested first below. The bounds are
    // inclusive, and one hero of the level is enough.
    const EraEvolutionDataProperty* era = EraEvolutionDataAsset::Instance().GetPro(lord.nationId, lord.eraId + 1);
    int32_t best = 0;
    for (const auto& hero : city.mHeroInfoList) best = std::max(best, hero->lv);
    return era && lord.reputation >= era->reputation && lord.lv >= era->player_lv && best >= era->hero_lv &&
           lord.territory >= era->territory;
}

void CityAffairs::TestReputation()
{
    int32_t sum = 0;
    for (const EraEvolutionDataProperty& era : EraEvolutionDataAsset::Instance().ProList)
    {
        if (era.nation != 1 || era.index > lastEraWithReputation) continue;
        for (const int32_t building : era.buildins)
        {
            for (const BuildingLvProperty& level : BuildingLvAsset::Instance().ProList)
                if (level.build_id == building && level.era <= lastEraWithReputation) sum += level.reputation;
            for (const TechnologyProperty& technology : TechnologyAsset::Instance().ProList)
                if (technology.build_id == building) sum += ReputationOf(technology);
        }
    }
    Debuge::LogError("声望=" + std::to_string(sum));
}

void CityAffairs::SendCityTechnology()
{
    constexpr int32_t ownCity = 101;
    RoleManager& roles = RoleManager::Instance();
    const city_mapProperty& row = city_mapAsset::Instance().GetProperty(ownCity);
    C2F_PlayerTechnologyData report{.bannerHp = row.flag_health, .greatwallHp = row.wall_health};
    for (const auto& [id, skill] : roles.mDataResearchSkills->mSkillDict)
        report.datas.push_back({skill.skillId, skill.layer});
    for (const auto& line : roles.soldier_list_resp->outCityHaveSoldiers)
        report.soldiers.push_back({line.soldierId, line.numble});
    // Adds to the wall of the table: 1000 from the row and recorded walls of 300 and 200 report
    // 1500.
    for (const auto& wall : roles.mDataCityWall->mCityWalls) report.greatwallHp += wall.hp;
    ZCommonFunction::Send(report);
}

void CityAffairs::DownloadedSceneFile(int64_t uid)
{
    static std::optional<double> buildtime;
    const double now = Time::RealSeconds();
    // A refused tap doesn't move `buildtime`, so tapping on won't prolong the wait: after a
    // download at 10.0 a tap at 12.9 is refused and one at 13.0 goes through.
    if (buildtime && *buildtime <= now && now < *buildtime + 3) return void(DialogManager::ShowTips("稍等几秒再点"));
    builduserid = uid;
    buildtime = now;
    CosManager::Instance().DownloadBuildFile({.key = fmt::format("sys/{}/BuildsFile.map", uid)},
                                             GridDataHandler::MatDataPathBuildFile() / "Player/BuildsFile.map");
}
