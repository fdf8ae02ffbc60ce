/*
 * Gathers who fights and how strong flag and wall are for a siege, and hands both to SiegeRecord.
 * The three ways in keep one order: Prepare names the kind of battle and the city, the Load calls
 * fill both sides, and Begin comes after them with the scene and the two healths. Defending and
 * attacking a city of the map take their figures from its table row. Attacking a player takes them
 * from the server's message, which is first turned into a record that CityManage keeps.
 */
#include "battle/campaigns/Campaigns.h"

#include "battle/siege/BattleManager.h"
#include "city/neighbours/Neighbour.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/F2C_SendWarCitySoldierTechnologyData.h"
#include "records/online/CityManage.h"
#include "records/saves/Roads.h"
#include "save/Marches.h"
#include "save/RoleManager.h"

namespace Campaigns
{
namespace
{
// Re-keys amounts from soldier id to the child_type of the soldier's row. An id without a row is
// left out, and of two lines with the same child_type the later amount stands.
SiegeRecord::Carried ByFigure(const SiegeRecord::Lines& lines)
{
    SiegeRecord::Carried carried;
    for (const auto& line : lines)
        if (const horeProperty* row = horeAsset::Instance().Find(line.soldierId))
            carried[row->child_type] = line.numble;
    return carried;
}

Kestrum::begin_attack_player_city_resp AttackRecord(int64_t userId, const F2C_SendWarCitySoldierTechnologyData& defence)
{
    Kestrum::begin_attack_player_city_resp record;
    record.playerCityId = Neighbour::ownCity;
    record.playerUseId = userId;
    // A health below 1 counts as not given and gets a default: 0 becomes 200,000 here, while 1
    // stays 1. The wall below follows the same rule with 10,000,000.
    record.bannerHp = defence.bannerHp < 1 ? 200'000 : defence.bannerHp;
    record.greatwallHp = defence.greatwallHp < 1 ? 10'000'000 : defence.greatwallHp;
    for (const auto& line : defence.soldiers) record.greatwallSoldiers.push_back({line.soldierId, line.num});
    for (const auto& skill : defence.ownDatas) record.ownTechnologyInfos.push_back({skill.skillId, skill.lv});
    for (const auto& skill : defence.enemyDatas) record.enemyTechnologyInfos.push_back({skill.skillId, skill.lv});
    return record;
}

void LoadDefenders(const Kestrum::begin_attack_player_city_resp& record)
{
    // Without soldiers nobody is loaded, but the caller goes on and the siege still begins.
    if (record.greatwallSoldiers.empty()) return Debuge::Log("没带士兵");
    Debuge::Log(fmt::format("加载了城防兵{}", record.playerUseId));
    SiegeRecord::Lines defenders;
    for (const auto& line : record.greatwallSoldiers) defenders.push_back({line.soldierId, line.numble});
    SiegeRecord::LoadPlayerEmenySoldier(record.playerUseId, 0, defenders);
}
} // namespace

Marches AidMarches()
{
    // The list is a copy, so the filter leaves mMarchs whole. Its elements are still the shared
    // marches.
    Marches marches = RoleManager::Instance().mDataMarch->mMarchs;
    std::erase_if(marches, [](const auto& march) { return march->type != MarchRecord::Aid; });
    return marches;
}

void Defend(int32_t invader)
{
    constexpr int32_t infantry = 20001, levy = 10'000, fullWall = 20'000'000;
    const city_mapProperty& row = city_mapAsset::Instance().GetProperty(invader);
    SiegeRecord::Prepare(BattleType::Defense, SiegeRecord::ownCity);
    // The home side is a fixed levy, 10,000 each of infantry and wall soldiers, and doesn't depend
    // on what the player owns.
    SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, ByFigure({{infantry, levy}, {wallSoldier, levy}}));
    SiegeRecord::LoadEmenySoldier(invader);
    // Help that is still on the road takes no part.
    for (const auto& march : AidMarches())
        if (march->isArrive) SiegeRecord::LoadOwnSoldier(march->tagetCityId, march->carrySoldier);

    // The wall is the invader row's wall_health plus the hp of each piece the player has:
    // 5,000,000 and two pieces of 500,000 make 6,000,000. Begin gets the whole sum,
    // cityWallMaxHealth at most 20,000,000.
    int32_t wall = row.wall_health;
    for (const auto& piece : RoleManager::Instance().mDataCityWall->mCityWalls) wall += piece.hp;
    SiegeRecord::Begin(row.outer_city_scene, row.flag_health, wall);
    BattleManager::Instance().cityWallMaxHealth = std::min(wall, fullWall);
}

void Attack(int32_t cityId, const SiegeRecord::Lines& carrySoldier, const Marches& allies)
{
    // The city has to be one that Find knows, since its value is taken without a test.
    const Neighbour city = Neighbour::Find(cityId).value();
    SiegeRecord::Prepare(BattleType::Offensive, cityId);
    SiegeRecord::LoadOwnSoldier(CityManage::Instance().mUserData.cityId, ByFigure(carrySoldier));
    SiegeRecord::LoadEmenySoldier(cityId);
    // The caller picks the allies. Unlike in Defend, isArrive isn't looked at here.
    for (const auto& march : allies) SiegeRecord::LoadOwnSoldier(march->tagetCityId, march->carrySoldier);

    city.data.isTrade = 0;
    std::vector<int32_t> troubled;
    city.FeelStress(troubled, 4);
    city.GenerateSickOf();
    SiegeRecord::Begin(city.row.outer_city_scene, city.row.flag_health, city.row.wall_health);
}

void AttackPlayer(int64_t userId, const SiegeRecord::Lines& carrySoldier,
                  const F2C_SendWarCitySoldierTechnologyData& defence)
{
    constexpr int32_t catapultTechnology = 152;
    // Refers to the copy in CityManage, not to a local, so the record outlives this call. It is
    // replaced even when the city's row is then not found.
    const auto& record = CityManage::Instance().attackPlayer = AttackRecord(userId, defence);
    const city_mapProperty* row = city_mapAsset::Instance().Find(record.playerCityId);
    if (!row) return Debuge::LogError("找不到城市");

    const int64_t ownId = CityManage::Instance().mUserData.uid;
    StrongholdInfo& siege = SiegeRecord::Prepare(BattleType::Offensive, record.playerCityId, 1);
    siege.marchId = 0;
    siege.playerUseId = userId;
    siege.cityname = ZCommonFunction::TranslationString("1507"); // the server doesn't name it
    SiegeRecord::LoadPlayerOwnSoldier(ownId, 0, carrySoldier);
    LoadDefenders(record);

    RoleManager& roles = RoleManager::Instance();
    // Ten catapults are there without the technology; a value of 3 makes 13, and a fraction is cut
    // off.
    BattleManager::Instance().catapultCount = static_cast<int32_t>(roles.GetTechnologyValue(catapultTechnology)) + 10;
    // Each side's skills go to its own user id, so the two lists must not change places.
    roles.AddSkillsBuffs(ownId, record.ownTechnologyInfos);
    roles.AddSkillsBuffs(userId, record.enemyTechnologyInfos);
    // Only the scene is the row's. Flag and wall come from the record, with its defaults already
    // filled in.
    SiegeRecord::Begin(row->outer_city_scene, record.bannerHp, record.greatwallHp);
}
} // namespace Campaigns
