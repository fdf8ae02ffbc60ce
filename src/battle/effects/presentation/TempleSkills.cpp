/*
 * Works out on the client what temple skills do to enemies: damage, holds, fires, pushes and
 * stolen life. The area strikes narrow down the units of camp B from LivingEnemies to EnemiesOn to
 * EnemiesAround, then adjust BaseDamage and pass it to Wound. Skills for a single target go by
 * show.Target instead and do nothing without it. The functions keep no state of their own between
 * calls.
 */
#include "battle/effects/presentation/TempleSkills.h"

#include "battle/buffs/Buff.h"
#include "battle/effects/presentation/Presentation.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "engine/Random.h"
#include "framework/scene/ZLoadSceneManager.h"

namespace
{
/// None once the caster has gone.
std::vector<Unit*> LivingEnemies(const Presentation& show)
{
    // Loops over this list use show.Owner without a check of their own, so it must stay empty when
    // there is no caster.
    if (!show.Owner) return {};
    // A copy, so the erasing leaves the scene's own list as it is.
    std::vector<Unit*> enemies = ZTInput::Instance().GetUnitList(EBattleCamp::B);
    std::erase_if(enemies, [](const Unit* enemy) { return enemy->mUser->IsStateDead(); });
    return enemies;
}

std::vector<Unit*> EnemiesOn(const Presentation& show, const std::vector<Vector2>& cells)
{
    std::vector<Unit*> enemies = LivingEnemies(show);
    std::erase_if(enemies, [&](const Unit* enemy) { return std::ranges::count(cells, enemy->Cell()) == 0; });
    return enemies;
}

std::vector<Unit*> EnemiesAround(const Presentation& show, float radius)
{
    return EnemiesOn(show, MapManage::GetAllCellPoints(show.tempMousePosition, radius));
}

/// 0 when the caster hasn't learnt the skill.
int LevelOf(const Presentation& show)
{
    const USkillTree* skill = show.Owner->mActorSkill->GetSkill(show.Id);
    return skill ? skill->Lv() : 0;
}

int BaseDamage(const Presentation& show, const Unit& enemy) { return show.Owner->GetSkillDamage(show.Id, &enemy); }

void Wound(const Presentation& show, const Unit& enemy, int damage)
{
    show.Owner->Damage(damage, enemy.GUID, 0, show.Motion());
}

void Hold(const Presentation& show, Unit& enemy, E_PlayAttTimestamp kind, float seconds)
{
    enemy.AddBuff(kind, buff_data(show.Owner.Get(), kind, seconds, EBuffDestroyType::REMOVE_TIMEEND, 1));
}

// The damage is worked out once and serves both steps. A blow of less than 1 doesn't hold the
// target, though it is still passed to Wound.
void StrikeAndHold(const Presentation& show, E_PlayAttTimestamp kind, float seconds)
{
    if (!show.Owner || !show.Target) return;
    const int damage = BaseDamage(show, *show.Target);
    if (damage >= 1) Hold(show, *show.Target, kind, seconds);
    Wound(show, *show.Target, damage);
}
} // namespace

namespace TempleSkills
{
bool IsInTemple() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_Temple; }

void StrikeLine(const Presentation& show, int cells)
{
    if (!show.Owner) return;
    // The line starts from CenterPos, not from the aimed point that the other area strikes use.
    for (Unit* enemy : EnemiesOn(show, MapManage::GetOrientationCells(show.CenterPos, show.orientation, cells)))
        Wound(show, *enemy, BaseDamage(show, *enemy));
}

void StrikeWide(const Presentation& show)
{
    for (Unit* enemy : EnemiesAround(show, 5))
    {
        // Level 2 gives a factor of 2.35, so a base damage of 50 becomes 117.5, which the cast
        // cuts to 117.
        const float factor = static_cast<float>(LevelOf(show)) * 0.1f + 2.15f;
        Wound(show, *enemy, static_cast<int>(factor * static_cast<float>(BaseDamage(show, *enemy))));
    }
}

void StrikeNear(const Presentation& show)
{
    // Adds 10 for each level and 10 more: at level 3 a base damage of 40 becomes 30 + 40 + 10 =
    // 80.
    for (Unit* enemy : EnemiesAround(show, 3)) Wound(show, *enemy, LevelOf(show) * 10 + BaseDamage(show, *enemy) + 10);
}

void StrikeAndMark(Presentation& show)
{
    for (Unit* enemy : EnemiesAround(show, 3))
    {
        // The mark takes the enemy's position as it is before the blow.
        show.AtEnd(show.Point({.at = enemy->Pos(), .facing = show.orientation, .isInitPos = true}));
        // At level 3 a base damage of 40 becomes 90 + 40 + 30 = 160.
        Wound(show, *enemy, LevelOf(show) * 30 + BaseDamage(show, *enemy) + 30);
    }
}

void ParalyseField(const Presentation& show)
{
    // Holds without wounding. Half the level is rounded up before 2 is added, so levels 3 and 4
    // both hold for 4 seconds, and an unlearnt skill for 2.
    for (Unit* enemy : EnemiesAround(show, 5))
        Hold(show, *enemy, ATT_PLAYTIMESTAMP_Paralysis, std::ceil(static_cast<float>(LevelOf(show)) * 0.5f) + 2);
}

void LayFireWall(const Presentation& show)
{
    // The aimed cell and its four direct neighbours, without the diagonal ones.
    constexpr Vector2 plus[] = {{-1, 0}, {0, -1}, {0, 0}, {0, 1}, {1, 0}};
    for (const Vector2 step : plus)
    {
        const Vector2 cell = MapManage::WorldToCell(show.tempMousePosition) + step;
        const Node* node = Pathfinder::Instance().GetNode(cell);
        // A cell without a node gets no fire, nor does one whose node already carries the FireWall
        // flag; the remaining cells still get theirs.
        if (!node || HasAny(node->nodeType, NodeType::FireWall)) continue;
        SkillEffect fire = show.Wanted(1);
        fire.animatorName = "skill2";
        fire.attr.isInitPos = true;
        fire.birthPos = fire.tempMousePosition = MapManage::CellToWorld(cell); // however the skill is aimed
        fire.playCount = -1;
        fire.classEnum = EffectClass::EffectFireWall;
        EffectManage::SetSelfOrTargetEffect(fire);
    }
}

void KnockBack(const Presentation& show)
{
    for (Unit* enemy : LivingEnemies(show))
    {
        const Vector2 from = show.Owner->Pos();
        // Measured to the point of the enemy's cell rather than to his exact position. At 1.5 or
        // more he stays where he is.
        if ((MapManage::CellToWorld(enemy->Cell()) - from).Length() >= 1.5f) continue;
        // Taken before SetUserPos runs, so that the new position and the command that follows
        // agree on one direction.
        const int direction = MapManage::GetUnitPointOri(from, enemy->Pos());
        Users::Instance().SetUserPos(*enemy->mUser, MapManage::GetGridDirDictPosition(enemy->Pos(), direction, 2));
        enemy->Command(PACommand{.Orientation = direction, .Speed = 2, .LastTime = 2});
    }
}

void Paralyse(const Presentation& show) { StrikeAndHold(show, ATT_PLAYTIMESTAMP_Paralysis, 2); }

void Freeze(const Presentation& show) { StrikeAndHold(show, ATT_PLAYTIMESTAMP_Frozenice, 5); }

void StealLife(const Presentation& show)
{
    if (!show.Owner || !show.Target) return;
    const int damage = BaseDamage(show, *show.Target);
    Wound(show, *show.Target, damage);
    // A share of the damage dealt, not of the health that the enemy really lost. With a share of
    // 0.33, 50 damage gives 16.5, cut to 16.
    const auto gain = static_cast<int32_t>(Random::Range(0.26f, 0.386f) * static_cast<float>(damage));
    Unit& caster = *show.Owner;
    caster.mUser->SetHp(caster.mUser->hp + gain, caster.GetAttr(EAttr::Maxhp));
    caster.AddHp(gain, nullptr);
}
} // namespace TempleSkills
