/*
 * Books the result of a siege from its record: relations or the report first, then the dead, then
 * the record is emptied and saved. SaveData does this for a siege fought to its end,
 * BattleSettlement for one that was left, and both do nothing unless a siege is running.
 * CloseRecord comes last in both, since every other step reads the two sides that it clears. As it
 * also resets the state, a second call can't count the same losses again.
 */
#include "battle/siege/Settlement.h"

#include "battle/siege/BattleManager.h"
#include "battle/siege/SiegeRecord.h"
#include "city/economy/CityAffairs.h"
#include "city/economy/SoldierRolls.h"
#include "city/neighbours/Neighbour.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_SendCityWarEndData.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace Settlement
{
namespace
{
using SiegeRecord::Info;

/// Gives how many of the dead were on no roll: the levy's. `perCampPlace` of them make a camp hold one less.
int64_t SettleOwn(const CombatCitySoldier& entry, SoldierRolls::Roll roll, int32_t perCampPlace)
{
    // Bury gives how many of the fallen it found on the roll, and the rest are levy: with 45
    // fallen and 30 buried, 15 are added.
    int64_t levy = 0;
    for (const auto& [kind, fallen] : entry.SoldierLoseValue)
    {
        const int32_t id = BattleManager::GetSoldierId(kind);
        levy += fallen - SoldierRolls::Bury(id, fallen, roll);
        // The loop also ends when no camp has a soldier left, so places that can't be taken are
        // dropped. With 45 fallen, a perCampPlace of 20 takes 2 places, and 1 takes up to 45.
        for (int32_t places = fallen / perCampPlace; places > 0 && UpdateSoldierData(id);) --places;
    }
    return levy;
}

// A city that can't be found any more is skipped, and its losses with it.
void SettleGarrison(const CombatCitySoldier& entry)
{
    if (const auto city = Neighbour::Find(entry.cityId))
        for (const auto& [kind, fallen] : entry.SoldierLoseValue)
            city->UpdateSoldierCount(BattleManager::GetSoldierKind(kind), fallen);
}

/// Gives what SettleOwn does.
int64_t SettleLosses(SoldierRolls::Roll roll, int32_t perCampPlace)
{
    int64_t levy = 0;
    // Against another player the own side is keyed by user ids instead of ownCity, so every entry
    // there is settled as the player's. The enemy's dead then touch no neighbour's garrison.
    const bool isAgainstPlayer = Info().playerType != 0;
    for (const auto& [key, entry] : Info().OwnerCityDict)
        if (isAgainstPlayer || key == SiegeRecord::ownCity)
            levy += SettleOwn(*entry, roll, perCampPlace);
        else
            SettleGarrison(*entry);
    if (!isAgainstPlayer)
        for (const auto& [key, entry] : Info().EnemyCityDict) SettleGarrison(*entry);
    return levy;
}

/// Without those of his allies.
int64_t OwnLosses()
{
    // Must be called before CloseRecord, which empties the side that is counted here.
    int64_t lost = 0;
    for (const auto& [key, entry] : Info().OwnerCityDict)
        if (Info().playerType != 0 || key == SiegeRecord::ownCity)
            for (const auto& [kind, fallen] : entry->SoldierLoseValue) lost += fallen;
    return lost;
}

/// A beaten army leaves some of what its city sells, or it would always be wiser to yield.
void TakeBaggage(const Neighbour& city)
{
    constexpr int32_t ofEach = 100;
    std::vector<std::string> taken;
    for (const int32_t id : city.row.cell_goods)
    {
        RoleManager::Instance().SetRoleResData(id, ofEach);
        taken.push_back(fmt::format(
            "{} {}", ZCommonFunction::TranslationString(itemAsset::Instance().GetProperty(id).name), ofEach));
    }
    DialogManager::ShowTips("敌军留下了辎重：{0}。", {fmt::format("{}", fmt::join(taken, " / "))});
}

/// Their anger is spent either way.
void EndDefence(bool isLost)
{
    // A victorious attacker is marked in isConquer, which also keeps IsHostile in GlobalData.cpp
    // from sending it out again. A beaten one isn't marked, but leaves its goods.
    for (const auto& [key, entry] : Info().EnemyCityDict)
        if (const auto city = Neighbour::Find(key))
        {
            isLost ? void(city->data.isConquer = 1) : TakeBaggage(*city);
            city->AddRelationValue(40);
        }
}

// Every city on the enemy side becomes a vassal, not just the target. Being no longer independent,
// none of them passes IsHostile afterwards.
void MakeVassals()
{
    for (const auto& [key, entry] : Info().EnemyCityDict)
        if (const auto city = Neighbour::Find(key))
        {
            city->data.relation = Neighbour::Vassal;
            city->data.isTrade = 1;
            city->InitTributary();
        }
}

void Report(int32_t outcome)
{
    C2F_SendCityWarEndData report{.uid = Info().playerUseId, .win = outcome};
    for (const auto& [key, entry] : Info().EnemyCityDict)
    {
        // The uid starts as playerUseId and gives way to an enemy entry's key unless that is 0.
        // The soldiers listed are the enemy's dead, not the player's.
        if (key != 0) report.uid = key;
        for (const auto& [kind, fallen] : entry->SoldierLoseValue)
            report.soldiers.push_back({.soldierId = BattleManager::GetSoldierId(kind), .num = fallen});
    }
    ZCommonFunction::Report(report);
}

/// All in one save, so that no loss is counted twice or not at all.
void CloseRecord()
{
    // The sides and the state are reset before anything is handed to the save, so what is stored
    // is a siege already settled. Neighbours change only in sieges without another player, hence
    // the condition on mCitys.
    Info().OwnerCityDict.clear();
    Info().EnemyCityDict.clear();
    Info().state = StrongholdState::None;
    if (Info().playerType == 0) RoleManager::Instance().mCitys.AddSaves();
    RoleManager::Instance().strongholdInfo.AddSaves();
    BataManager::Instance().SaveDataImmediate();
    CityAffairs::SendCityTechnology(); // other lords' besiegers meet those who are left
}
} // namespace

void EmptyHouses(int64_t dead)
{
    if (dead < 1) return;
    RoleManager& roles = RoleManager::Instance();
    // The number is limited before the cast, as a larger one wouldn't fit in 32 bits. What is
    // moved afterwards is the number that EmptyHomes gives back, not the number of dead.
    const int32_t gone = roles.EmptyHomes(static_cast<int32_t>(std::min<int64_t>(dead, INT32_MAX)), true);
    roles.MovePeople(gone, RoleManager::Place::Idle, RoleManager::Place::Away);
}

void SaveData(int32_t outcome)
{
    if (!SiegeRecord::IsRunning()) return;
    // Stays false against another player even when the city is defended, so those losses are taken
    // from the InCity roll.
    const bool isDefence = Info().playerType == 0 && !SiegeRecord::PlayerAttacks();
    if (Info().playerType != 0)
        Report(outcome);
    else if (isDefence)
        EndDefence(outcome == lost);
    else if (outcome == won)
        MakeVassals();
    // Of the levy only idle people fall: without guards no house would be safe, and nobody would move in again.
    const int64_t levy = SettleLosses(isDefence ? SoldierRolls::OutCity : SoldierRolls::InCity, 1);
    // With a levy of 12 dead and 5 people, only 5 leave their houses.
    EmptyHouses(std::min<int64_t>(levy, RoleManager::Instance().mRoleInfo->people));
    PlayerManager::Send("UpdateAllSoldierEvent");
    // Has to come before CloseRecord, so that the saved record no longer names a target.
    Info().cityId = 0;
    CloseRecord();
}

// Called by Prepare before a new siege is set up. A defence that was left ends like a lost one,
// and an attack changes no relations. The levy's dead are not taken from the houses here.
void BattleSettlement()
{
    if (!SiegeRecord::IsRunning()) return;
    const bool attacks = SiegeRecord::PlayerAttacks();
    if (!attacks) EndDefence(true);
    if (!attacks && !Info().OwnerCityDict.contains(SiegeRecord::ownCity)) Debuge::LogError("找不到自己的 士兵");
    // Counted now, because the message is put together after CloseRecord has emptied the sides.
    const int64_t fallen = OwnLosses();
    // Camps are spared: 45 dead of a kind free 2 places, where SaveData would free up to 45.
    SettleLosses(attacks ? SoldierRolls::InCity : SoldierRolls::OutCity, 20);
    CloseRecord();
    const char* news = attacks ? "攻城中断，按战败结算。阵亡士兵:{0}" : "守城中断，城池失守。阵亡士兵:{0}";
    HintData::Ask({}, {.describe = ZCommonFunction::TranslationString(news, {fallen}), .mConfirm = [] {}});
}

// Each call takes one soldier from the first camp that still has any, so a caller with several
// dead calls it repeatedly until it gives false. A soldier without a building row gives false at
// once.
bool UpdateSoldierData(int32_t soldierId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(BattleManager::SoldierIdToBuildId(soldierId));
    if (!row) return false;
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    for (const auto& building : owned.GetBuildingList(row->type, row->child_type))
    {
        auto* camp = dynamic_cast<DataHaveBuildingInfo::Camp*>(building.get());
        // Buildings in the list that aren't camps are passed over, and so are empty camps, which
        // keeps the number from going below zero.
        if (!camp || camp->currSoldierNum < 1) continue;
        --camp->currSoldierNum;
        owned.AddSaves(*camp);
        return true;
    }
    return false;
}
} // namespace Settlement
