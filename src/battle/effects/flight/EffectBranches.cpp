/*
 * Gives two kinds of effect their consequences: a missile that ends on contact, and a burning
 * cell. EffectBase calls in here, with Start once at loading, Step in each frame and Clear at the
 * end. The fire wall marks its cell for the Pathfinder in Start and unmarks it in Clear, so the
 * two must stay paired.
 */
#include "battle/effects/flight/EffectBranches.h"

#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "engine/Listeners.h"
#include "engine/Random.h"
#include "engine/time/Time.h"

void CourseEffectImplement::OnTriggerEnter(User& other)
{
    const AnimatorModePtr clip = mEffect.Animator() ? mEffect.Animator()->GetAnimatorMode() : nullptr;
    // Called while the effect still has its object, which Clear gives back.
    if (const auto collide = clip ? clip->OnCollide : nullptr) collide(other);
    mEffect.Clear();
}

void EffectFireWall::Start()
{
    constexpr int fireWallSkill = 23;
    MarkCell(true);
    const Unit* caster = mEffect.mData.Owner ? ZTInput::FindUnit(mEffect.mData.Owner->entityId) : nullptr;
    const USkillTree* skill = caster ? caster->mActorSkill->GetSkill(fireWallSkill) : nullptr;
    // The cell is already marked by now; Clear takes the mark away again.
    if (!skill) return mEffect.Clear();
    // At level 3, 2.1 is cut to 2, which makes 10 seconds.
    mEffect.mData.effectAtt.last_time = static_cast<int>(static_cast<float>(skill->Lv()) * 0.7f) + 8;
    damages = caster->SkillDamages(fireWallSkill, nullptr);
}

void EffectFireWall::Step()
{
    if ((time += Time::DeltaSeconds()) < 1) return;
    // What is over a second is dropped, so a long frame burns only once.
    time = 0;
    for (Unit* enemy : ZTInput::Instance().GetUnitList(EBattleCamp::B))
    {
        if (enemy->IsDown() || (enemy->Pos() - mEffect.Position()).Length() >= 0.25f) continue;
        const int burn = Random::Range(damages.x, damages.y);
        const int defence = Random::Range(static_cast<int32_t>(enemy->GetAttr(EAttr::Mac)),
                                          static_cast<int32_t>(enemy->GetAttr(EAttr::Maxmac)));
        // Rolled anew for each enemy: 10 against 4 hurts by 6, 4 against 10 by 0.
        enemy->Damage(std::max(0, burn - defence));
    }
}

void EffectFireWall::MarkCell(bool isBurning) const
{
    Pathfinder* paths = Pathfinder::FindInstance();
    if (!paths) return;
    // The start place never changes, so marking and unmarking meet the same cell.
    const Vector2 cell = MapManage::WorldToCell(mEffect.mStartPos);
    const auto x = static_cast<int32_t>(cell.x), y = static_cast<int32_t>(cell.y);
    if (isBurning)
        paths->ChangePathState(x, y, NodeType::FireWall);
    else
        paths->RemovePathState(x, y, NodeType::FireWall);
}
