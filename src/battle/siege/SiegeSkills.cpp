/*
 * Handles the player's own siege skills: whether each is offered, how long it cools down and what
 * a press does. The two strikes only switch the shared strongholdEditor mode, and their cooldown
 * starts in WasDropped once the strike has fallen. The two wall skills work at the press itself.
 * The order of skilllist and of the ids is relied on throughout.
 */
#include "battle/siege/SiegeSkills.h"

#include "battle/siege/SiegeRecord.h"
#include "config/tables/UnitTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "save/Research.h"
#include "save/RoleManager.h"

namespace
{
StrongholdEditor ModeOf(SiegeSkills::Id strike)
{
    return strike == SiegeSkills::SmallStrike ? StrongholdEditor::Skill1 : StrongholdEditor::Skill2;
}

void WorkOnWall(bool repairs)
{
    BattleManager& battle = BattleManager::Instance();
    // A wall that has fallen can't be repaired, nor brought down a second time.
    if (battle.cityWallHealth < 1) return;
    // Whole numbers, divided first: a maximum of 1050 gives 10 * 5 = 50, and one below 100 gives
    // 0.
    const int32_t share = battle.cityWallMaxHealth / 100 * 5;
    PlayerManager::Send("WallGateHaemalStrand");
    if (repairs)
        battle.cityWallHealth = std::min(battle.cityWallHealth + share, battle.cityWallMaxHealth);
    else if (battle.SetCityWallHealth(share) < 1)
        BattleManager::WallDead();
}
} // namespace

SiegeSkills::SkillData::SkillData(Id id) : skillid(id)
{
    const int32_t layer = RoleManager::Instance().mDataResearchSkills.Get(id).layer;
    const study_skillProperty* row = study_skillAsset::Instance().Find(id);
    // Repairing is withheld from an attacker and striking the wall from a defender.
    isOffered = layer > 0 && id != (SiegeRecord::PlayerAttacks() ? RepairWall : StrikeWall);
    // Layers count from 1, so layer 3 reads property[2]. Without a row, or beyond its end, the
    // cooldown stays 0.
    if (row && isOffered && layer <= std::ssize(row->property)) cd = float(row->property[layer - 1]);
}

double SiegeSkills::SkillData::SecondsLeft() const { return std::max(0.0, endtime - Time::RealSeconds()); }

bool SiegeSkills::SkillData::IsArmed() const
{
    return skillid <= LargeStrike && BattleManager::Instance().strongholdEditor == ModeOf(skillid);
}

void SiegeSkills::Press(size_t slot)
{
    SkillData& skill = skilllist.at(slot);
    if (!skill.isOffered || skill.SecondsLeft() > 0) return;
    StrongholdEditor& mode = BattleManager::Instance().strongholdEditor;
    if (skill.skillid <= LargeStrike)
    {
        // Pressing an armed strike puts it away, and pressing the other one switches over; neither
        // costs a cooldown.
        mode = skill.IsArmed() ? StrongholdEditor::None : ModeOf(skill.skillid);
        return;
    }
    skill.endtime = Time::RealSeconds() + skill.cd;
    if (std::exchange(mode, StrongholdEditor::None) == StrongholdEditor::None) WorkOnWall(skill.skillid == RepairWall);
}

void SiegeSkills::WasDropped(StrongholdEditor strike)
{
    // The comparison serves as the index: false is 0, SmallStrike, and true is 1, LargeStrike.
    SkillData& skill = skilllist[strike == StrongholdEditor::Skill2];
    skill.endtime = Time::RealSeconds() + skill.cd;
}
