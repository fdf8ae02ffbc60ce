/*
 * Turns one use of a skill into effects, sounds, motions and results that recipes can chain. The
 * constructor settles where the caster stands, which way he faces and which effects belong to the
 * skill's level. Cast, Point, Course and Hit each fill a SkillEffect through Wanted and return a
 * stage, or none if the entry is missing. The At functions hang the next step on a stage, and
 * After hangs it on a timer. Each such callback holds a shared pointer to the object, so it must
 * itself be owned by one before anything is hung.
 */
#include "battle/effects/presentation/Presentation.h"

#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"

Presentation::Presentation(const USCommand& use, const SkillData& skillData, Unit* caster)
    : command(use), Id(use.skillId), mSkillData(EffectManage::GetSkillData(skillData, use.lv)), Owner(caster),
      Target(use.targetId != 0 ? ZTInput::FindUnit(use.targetId) : nullptr),
      tempMousePosition(MapManage::CellToWorld(use.centerPosX, use.centerPosY)), CenterPos(tempMousePosition),
      orientation(use.animDir)
{
    // Stays null if the skill has no row or the row lacks this level. Has then denies every entry,
    // and no stage is made.
    if (const DB_MAGICDBProperty* pro = DB_MAGICDBAsset::Instance().Find(Id))
        if (const auto level = pro->EFFECTDict.find(mSkillData.lv); level != pro->EFFECTDict.end())
            effects = &level->second.S255_EFFECT;
    // The place is settled in three steps, each overriding the last: the cell aimed at, the
    // caster's cell from the command unless both coordinates are below 1, and the caster's real
    // centre if there is a caster.
    if (use.casterPosX >= 1 || use.casterPosY >= 1) CenterPos = MapManage::CellToWorld(use.casterPosX, use.casterPosY);
    if (!caster) return;

    CenterPos = caster->CenterPos();
    caster->tempMousePosition = tempMousePosition;
    // A negative direction means that the command names none, so the caster's own is used.
    // Otherwise units other than players are turned to the given one.
    if (orientation < 0)
        orientation = caster->ActorType == EActorType::PLAYER ? caster->orientation : caster->mUser->dir;
    else if (caster->ActorType != EActorType::PLAYER)
        caster->SetOrientation(orientation);
    if (caster->ActorType == EActorType::MONSTER || caster->ActorType == EActorType::PARTNER)
        Unit::PlayMonsterSound(static_cast<int32_t>(UnitAnimationEnum::pattack), caster->Id);
}

UnitAnimationEnum Presentation::Motion() const
{
    return EffectManage::GetSkillMotion(mSkillData.action, command.action, Owner.Get());
}

float Presentation::MotionTime() const { return EffectManage::AnimatorEffectCD(mSkillData.action, Owner.Get()); }

void Presentation::PlayMotion(AnimatorModePtr attached) const
{
    // Without a caster the attached mode is dropped, so whatever was to follow the end of the
    // motion doesn't happen.
    if (Owner) Owner->mUnitAnimation->Play(Motion(), 1, MotionTime(), std::move(attached));
}

void Presentation::Sound(SoundSlot slot) const
{
    MusicMsg::Instance().PlaySkillSound(EffectManage::MusicName(Id, slot, nullptr), false);
}

void Presentation::ShowResults() const
{
    EffectManage::ShowDamage(command.tag, &mSkillData, Owner.Get(), Target.Get());
}

void Presentation::TimeResults()
{
    After(MotionTime(), [this] { ShowResults(); });
}

// ---- Stages

SkillEffect Presentation::Wanted(size_t entry) const
{
    // `at` throws for a missing entry, and `effects` may be null, so Has(entry + 1) must be asked
    // first: Has takes a count, but an entry counts from 0.
    return {.skillId = Id,
            .skillData = mSkillData,
            .effect_data = effects->at(entry),
            .Owner = Owner.Get(),
            .Target = Target.Get(),
            .birthPos = CenterPos,
            .tempMousePosition = tempMousePosition};
}

Presentation::Stage Presentation::Cast(int life, EAffect affect) const
{
    if (!Has(1)) return std::nullopt;
    Sound(CastSound);
    SkillEffect cast = Wanted(0);
    cast.attr = {.last_time = life, .affect = affect};
    cast.orientation = orientation;
    // The effect hangs on the caster if he is still there, and otherwise stands free at CenterPos.
    cast.parent = Owner ? Owner->F_Effect.Get() : nullptr;
    return EffectManage::SetSelfOrTargetEffect(cast);
}

Presentation::Stage Presentation::Point(const PointStage& point) const
{
    // The default entry 1 needs a skill with two effects.
    if (!Has(point.entry + 1)) return std::nullopt;
    Sound(HitSound);
    SkillEffect effect = Wanted(point.entry);
    effect.animatorName = point.name;
    effect.attr = {.affect = point.affect, .isInitPos = point.isInitPos};
    effect.birthPos = point.at;
    effect.orientation = point.facing;
    effect.speed = point.speed;
    return EffectManage::SetSelfOrTargetEffect(effect);
}

Presentation::Stage Presentation::Course(const CourseStage& course, bool sounds) const
{
    if (!Has(course.entry + 1)) return std::nullopt;
    // Can be silenced for a caller that plays the sound itself, such as a volley with one sound
    // for several missiles.
    if (sounds) Sound(FlightSound);
    SkillEffect missile = Wanted(course.entry);
    missile.animatorName = course.entry == 0 ? "skill" : "skill2";
    missile.attr = {.fly = EFlyType::LINE,
                    .fly_speed = 7,
                    .fly_dis = course.reach,
                    .targetPos = course.to,
                    .affect = course.affect};
    missile.orientation = missile.playCount = -1;
    return EffectManage::SetCourseEffect(missile);
}

Presentation::Stage Presentation::Hit(size_t entry, Vector2 at, SceneObject* on) const
{
    if (!Has(entry + 1)) return std::nullopt;
    Sound(HitSound);
    SkillEffect hit = Wanted(entry);
    hit.animatorName = "skill3";
    // Moves to the start of its parent only if there is one; without it `at` alone says where the
    // effect stands.
    hit.attr = {.fly_speed = 1, .fly_dis = 2.5f, .last_time = 0, .isInitPos = on != nullptr};
    hit.birthPos = at;
    hit.parent = on;
    return EffectManage::SetSelfOrTargetEffect(hit);
}

// ---- What follows them

void Presentation::AtEnd(const Stage& stage, Then then)
{
    // Without a stage `then` is dropped, not called at once, so a chain ends at its first missing
    // effect.
    if (!stage) return;
    stage->animMode->OnEnd = Keeping(
        [effect = stage->effectBase, then = std::move(then)](AnimatorMode*)
        {
            // Put away before `then`, so the next stage begins when this one is already dead.
            effect->SwitchState(EEffectState::Dead);
            if (then) then();
        });
}

void Presentation::AtHalf(const Stage& stage, Then then)
{
    // An added event, which leaves OnEnd free: a stage can have both a middle and an end.
    if (stage) stage->animMode->AddEvent(0.5f, Keeping([then = std::move(then)](AnimatorMode*) { then(); }));
}

void Presentation::AtFinish(const Stage& stage, std::function<void(Vector2)> then)
{
    if (!stage) return;
    // The position is read when the missile ends, not when this is hung on it.
    stage->animMode->OnFinish =
        Keeping([effect = stage->effectBase, then = std::move(then)](AnimatorMode*) { then(effect->Position()); });
}

void Presentation::AtCollide(const Stage& stage, std::function<void(Vector2, Unit*)> then)
{
    if (!stage) return;
    // The touched unit is looked up anew by its id, and callers have to reckon with null.
    stage->animMode->OnCollide = Keeping([effect = stage->effectBase, then = std::move(then)](const User& touched)
                                         { then(effect->Position(), ZTInput::FindUnit(touched.entityId)); });
}

void Presentation::After(float seconds, Then then, int times)
{
    // The same callback runs `times` times, so it must leave what it has captured usable for the
    // next run.
    ZTTimer::Instance().Register(seconds, Keeping(std::move(then)), times);
}

AnimatorModePtr Presentation::AtMotionEnd(Then then)
{
    // A mode that carries no effect, just the callback; it does nothing until it is given to
    // PlayMotion.
    const auto mode = std::make_shared<AnimatorMode>();
    mode->OnEnd = Keeping([then = std::move(then)](AnimatorMode*) { then(); });
    return mode;
}
