/*
 * Builds the two sides of a siege in the saved StrongholdInfo and sets it going. Prepare clears
 * the record, the Load functions add one entry per city or user, and Begin marks it as running and
 * loads the scene. The order matters: the loaders ask PlayerAttacks, which reads the battleType
 * that Prepare has set. Soldiers come in as soldier ids or as kinds of figure, and entries are
 * always kept by figure. Sum and its helpers read the same entries back for display.
 */
#include "battle/siege/SiegeRecord.h"

#include "battle/entry/Opponents.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/Settlement.h"
#include "city/economy/SoldierRolls.h"
#include "city/neighbours/Neighbour.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/TextProtocol.h"
#include "save/Research.h"
#include "save/RoleManager.h"

namespace SiegeRecord
{
namespace
{
// Makes the entry at the first use of a key and gives the same one afterwards. The reference is
// good only while the side holds the entry, so not beyond the next Prepare.
CombatCitySoldier& EntryOf(StrongholdInfo::Side& side, int64_t key)
{
    std::shared_ptr<CombatCitySoldier>& entry = side[key];
    if (!entry) entry = std::make_shared<CombatCitySoldier>();
    entry->cityId = key;
    return *entry;
}

// Sets both numbers rather than adding to them: a second call for the same kind replaces the
// first, and all of its soldiers count as not yet on the field.
void Enter(CombatCitySoldier& entry, int32_t kind, int32_t count)
{
    entry.SoldierTotalValue[AnimatoinEnum{kind}] = entry.SoldierNoComeOnValue[AnimatoinEnum{kind}] = count;
}

void EnterSoldiers(CombatCitySoldier& entry, int32_t soldierId, int32_t count)
{
    // The table turns a soldier id into its kind of figure; an id without a row is left out.
    if (const horeProperty* row = horeAsset::Instance().Find(soldierId)) Enter(entry, row->child_type, count);
}

/// A defence is given guards for the wall, who stay away where the player has posted none.
bool HasGuards()
{
    constexpr int32_t wallSoldier = 20006;
    return PlayerAttacks() || SoldierRolls::GetUserSoldier(wallSoldier, SoldierRolls::OutCity) > 0;
}

/// The player's, with what his academy has studied.
void TrainOwnSoldiers()
{
    RoleManager& roles = RoleManager::Instance();
    std::vector<Kestrum::technology_info> studied;
    for (const auto& [id, skill] : roles.mDataResearchSkills->mSkillDict) studied.push_back({id, skill.layer});
    roles.AddSkillsBuffs(ownCity, std::move(studied));
}
} // namespace

StrongholdInfo& Info() { return *RoleManager::Instance().strongholdInfo; }

StrongholdInfo& Prepare(BattleType battleType, int64_t cityId, int32_t playerType)
{
    // Must stay first: settling an abandoned siege reads the sides, battleType and playerType that
    // the lines below overwrite.
    Settlement::BattleSettlement();
    StrongholdInfo& info = Info();
    info.OwnerCityDict.clear();
    info.EnemyCityDict.clear();
    info.isWallEnd = false;
    info.battleType = battleType;
    info.cityId = cityId;
    info.playerType = playerType;
    TrainOwnSoldiers();
    return info;
}

void Begin(int32_t outerCityScene, int32_t flagHealth, int32_t wallHealth)
{
    BattleManager& battle = BattleManager::Instance();
    battle.isGivenUp = false;
    battle.StrongholdFlagHealth = battle.StrongholdFlagMaxHealth = flagHealth;
    battle.cityWallHealth = battle.cityWallMaxHealth = wallHealth;
    // The range starts at 1 because a xorshift generator with a state of 0 never leaves it.
    battle.dice.places.state = static_cast<uint32_t>(Random::Range(1, INT32_MAX));
    // The state is set and handed to the save before the scene loads, so a siege left halfway is
    // still found running and gets settled. One that was only prepared never is.
    Info().state = StrongholdState::Combat;
    RoleManager::Instance().strongholdInfo.AddSaves();
    ZLoadSceneManager::Instance().LoadScene(BattleManager::GameProgressDict(outerCityScene));
}

// A carried list that is present but empty still counts as given, and nobody is added from the
// rolls. Carried soldiers are already keyed by figure, while those from the rolls go through
// EnterSoldiers to be translated.
void LoadOwnSoldier(int64_t cityId, const std::optional<Carried>& carrySoldier)
{
    constexpr int32_t catapultTechnology = 161;
    CombatCitySoldier& entry = EntryOf(Info().OwnerCityDict, cityId);
    if (carrySoldier)
        for (const auto& [kind, count] : *carrySoldier) Enter(entry, kind, count);
    else if (!PlayerAttacks())
        for (const int32_t id : {20001, 20002, 20003, 20005, 20006})
            if (const int32_t count = SoldierRolls::GetUserSoldier(id, SoldierRolls::OutCity))
                EnterSoldiers(entry, id, count);

    const auto studied = static_cast<int32_t>(RoleManager::Instance().GetTechnologyValue(catapultTechnology));
    // An attacker has 5 catapults and what the technology adds, so a value of 3 makes 8. A
    // defender has 10 whatever was studied.
    BattleManager::Instance().catapultCount = PlayerAttacks() ? studied + 5 : 10;
}

void LoadPlayerOwnSoldier(int64_t userId, int32_t marchId, const Lines& friendHaveSoldiers)
{
    CombatCitySoldier& entry = EntryOf(Info().OwnerCityDict, userId);
    entry.marchId = marchId;
    for (const auto& line : friendHaveSoldiers) EnterSoldiers(entry, line.soldierId, line.numble);
}

// Serves the setting up of a siege and also an army that arrives during one, so the entry may
// already hold soldiers. An unknown city adds no entry at all.
void LoadEmenySoldier(int64_t cityId)
{
    const auto city = Neighbour::Find(cityId);
    if (!city) return;
    CombatCitySoldier& entry = EntryOf(Info().EnemyCityDict, cityId);
    const auto muster = [&](const std::vector<int>& garrison, int32_t count)
    {
        if (count < 1 || garrison.size() < 2) return;
        // A second army of the same city doesn't send the first one home.
        const int32_t there = entry.SoldierTotalValue[AnimatoinEnum{garrison[0]}];
        // With a garrison of 80, a first roll of 60 stays 60 if the second is 45, and becomes 70
        // if it is 70. Enter also sets the soldiers still to come to that full number, which is
        // why ArmyArrives keeps the earlier totals.
        Enter(entry, garrison[0], PlayerAttacks() ? count : std::max(there, Random::Range(count / 2, count)));
    };
    muster(city->row.infantry, city->data.infantry);
    muster(city->row.archer, city->data.archer);
    muster(city->row.cavalry, city->data.cavalry);
    muster(city->row.ballista, city->data.ballista);
    // Wall soldiers belong to a city that is being defended, and don't march with an attack.
    if (PlayerAttacks()) muster(city->row.wallsoldier, city->data.wallsoldier);
}

void LoadPlayerEmenySoldier(int64_t userId, int32_t marchId, const Lines& friendHaveSoldiers)
{
    CombatCitySoldier& entry = EntryOf(Info().EnemyCityDict, userId);
    entry.marchId = marchId;
    // Ids are changed to the enemy's colours before they are looked up, so both sides can bring
    // the same soldiers and still have different figures. Sum changes them back.
    for (const auto& line : friendHaveSoldiers) EnterSoldiers(entry, InEnemyColours(line.soldierId), line.numble);
}

const char* QuestionOnLeaving()
{
    return PlayerAttacks() ? "现在离开就等于放弃攻城，确定吗？" : "现在离开就等于放弃守城，城池将会失守，确定吗？";
}

Counts Sum(const StrongholdInfo::Side& side, CombatCitySoldier::Soldiers CombatCitySoldier::* which)
{
    Counts counts;
    for (const auto& [key, entry] : side)
    {
        // Every kind that was brought gets a line first, so one without losses shows 0 instead of
        // being absent. Two armies with 40 and 25 of a kind then add up to 65 when totals are
        // summed.
        for (const auto& [kind, brought] : entry->SoldierTotalValue) counts.try_emplace(InOwnColours(kind), 0);
        for (const auto& [kind, count] : (*entry).*which) counts[InOwnColours(kind)] += count;
    }
    // Guards that the player never posted are taken out of the sum, so they show neither as
    // brought nor as lost.
    if (!HasGuards()) counts.erase(AnimatoinEnum::CITYWALLSOLDIER);
    return counts;
}

int64_t Total(const Counts& counts)
{
    int64_t total = 0;
    for (const auto& [kind, count] : counts) total += count;
    return total;
}

int64_t Brought(const StrongholdInfo::Side& side) { return Total(Sum(side, &CombatCitySoldier::SoldierTotalValue)); }
int64_t Lost(const StrongholdInfo::Side& side) { return Total(Sum(side, &CombatCitySoldier::SoldierLoseValue)); }
} // namespace SiegeRecord
