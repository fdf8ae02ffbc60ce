// Where an effect of a skill begins and which way it points: that depends on how the skill is aimed, and on whether
// the player aims with a finger or a mouse.

#include "battle/effects/SkillEffects.h"

#include "assets/frames/AnimatorUtility.h"
#include "battle/effects/flight/ZEffect.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/DataManager.h"
#include "config/tables/EffectTables.h"
#include "config/tables/SkillTables.h"
#include "framework/Debuge.h"

namespace
{
constexpr int atTargetType = 2; // of an effect

// Where an effect begins, and the unit that it is tied to. A null target means that it keeps to
// the point alone.
struct Placement
{
    Vector2 start;
    const Unit* target = nullptr;
};

bool IsAimedByFinger() { return DataManager::Instance().usePlatform == PlatformEnum::MOBILE; }

Placement CentreOf(const Unit* unit, const SkillEffect& wanted)
{
    // Without a unit it falls back to the birth point and is tied to nobody.
    return {unit ? unit->CenterPos() : wanted.birthPos, unit};
}

/// What helps doesn't always show at the target: it may be meant for the caster.
bool ShowsAtTarget(const SkillEffect& wanted, const DB_MAGICDBProperty& skill)
{
    if (wanted.effect_data.type != atTargetType) return false;
    // Additions other than 1 and 2 show at the target without further questions.
    if (skill.N1_ADDITION != 1 && skill.N1_ADDITION != 2) return true;
    if (skill.N1_CENTER_POS == 0) return false;
    // Without a target this says yes too, and CentreOf then takes the birth point.
    if (skill.N1_ACK_TARGET == 1 || !wanted.Target) return true;
    // With addition 1, a centre other than 0 and N1_ACK_TARGET 0, a pet shows the effect on
    // itself, while for a player it appears at the caster.
    return wanted.Target->ActorType == EActorType::MONSTER || wanted.Target->ActorType == EActorType::PET;
}

std::optional<Placement> PlaceByFinger(const SkillEffect& wanted, const DB_MAGICDBProperty& skill)
{
    using namespace LaunchMode;
    const int mode = wanted.skillData.launch_mode;
    // These two modes place the effect on a unit, whatever its type; the rest below look at the
    // type first.
    if (mode == AtTarget || mode == AtPickedUnit)
        return CentreOf(ShowsAtTarget(wanted, skill) ? wanted.Target : wanted.Owner, wanted);
    if (wanted.effect_data.type != atTargetType) return Placement{wanted.birthPos};
    if (mode == AtPoint || mode == AtGroup) return Placement{wanted.tempMousePosition};
    if (mode != AtUnitOrPointer && mode != AtUnitNearPointer) return Placement{wanted.birthPos};
    // With isInitPos it begins at the aimed point, but stays tied to the target.
    if (wanted.Target)
        return Placement{wanted.attr.isInitPos ? wanted.tempMousePosition : wanted.Target->CenterPos(), wanted.Target};
    // None means that no effect is made at all. AtUnitNearPointer has no such case and falls back
    // to the aimed point.
    if (mode == AtUnitOrPointer && skill.N1_ADDITION != 1) return std::nullopt;
    return Placement{wanted.tempMousePosition};
}

// Always finds a place, unlike its counterpart for the finger, and never ties the effect to a
// unit: a unit only lends its centre as the start.
Placement PlaceByMouse(const SkillEffect& wanted, const DB_MAGICDBProperty& skill)
{
    using namespace LaunchMode;
    const int mode = wanted.skillData.launch_mode;
    // Compares modes as numbers, so the order of the constants in LaunchMode decides which of them
    // get past this line.
    if (wanted.effect_data.type != atTargetType || mode < AtUnitOrPointer || mode > AtPickedUnit)
        return {wanted.birthPos};
    const bool seeksUnit =
        (mode == AtPoint || mode == AtUnitNearPointer) && (skill.N1_ADDITION == 0 || skill.N1_ADDITION == 1);
    // Its own target comes first, then the one that the caster finds under the mouse. Without
    // either, the aimed point is used.
    const Unit* unit = wanted.Target || !wanted.Owner ? wanted.Target : wanted.Owner->GetMouseTarget();
    return {seeksUnit && unit ? unit->CenterPos() : wanted.tempMousePosition};
}

/// One of eight orientations among the directions that an effect has.
int AmongDirections(int orientation, int directions)
{
    // For 16 directions the orientation is doubled: 3 becomes 6, 7 becomes 14, and 8 or more stops
    // at 15. Counts other than 1 and 16 leave it as it is.
    return directions == 1 ? 0 : directions == 16 ? std::min(orientation * 2, 15) : orientation;
}

int DirectionTo(Vector2 point, Vector2 from)
{
    // The point looked at comes first, the place it is seen from second; swapped, the effect would
    // face backwards.
    return MapManage::Get16Orientation(MapManage::GetTwoPointAngle(point, from));
}

/// Turns an effect that flies. Gives its direction, which is `direction` when it flies where its caster looks.
int Aim(const SkillEffect& wanted, EffectData& data, int direction)
{
    using namespace LaunchMode;
    const int mode = wanted.skillData.launch_mode;
    const bool byFinger = IsAimedByFinger();
    const Vector2 aim = wanted.tempMousePosition;
    // With a mouse, AtUnitOrPointer doesn't follow its target here but goes on to the aimed point
    // below.
    if (wanted.Target && (mode == AtUnitNearPointer || (byFinger && mode == AtUnitOrPointer)))
    {
        // The flight heads for the target's centre, while the direction of the picture is measured
        // to its Pos or taken from the caster.
        data.forward = wanted.Target->CenterPos() - wanted.birthPos;
        return mode == AtUnitNearPointer ? DirectionTo(wanted.Target->Pos(), wanted.birthPos)
                                         : wanted.Owner->orientation;
    }
    const bool goesToAim =
        byFinger ? mode == AtPoint : mode == Unaimed || mode == AtUnitOrPointer || mode == AtUnitNearPointer;
    // The flight keeps the forward that SetCourseEffect took from the caster.
    if (!goesToAim) return direction;

    // An effect that goes to the aimed point lets go of the target that SetCourseEffect gave it;
    // an unaimed one keeps it.
    if (mode != Unaimed) data.Target = nullptr;
    const bool passesAim = mode == AtUnitOrPointer && wanted.skillData.ack_target == 2;
    // Aimed at its own cell there is hardly a line to fly along, so it goes where the caster
    // looks.
    if (passesAim && MapManage::WorldToCell(wanted.birthPos) == MapManage::WorldToCell(aim))
        return wanted.Owner->orientation;
    // One that passes the aim gets only a heading and no end point in its attributes.
    if (!byFinger && mode != Unaimed && !passesAim) data.effectAtt.targetPos = aim;
    data.forward = aim - wanted.birthPos;
    return DirectionTo(aim, wanted.birthPos);
}

FrameAnimatorModes* MakeAnimator(const SkillEffect& wanted)
{
    // Before SetEffect, so that nothing is taken for a style without a row.
    if (!DB_EFFECT_STYLEAsset::Instance().Find(wanted.effect_data.id)) return nullptr;
    FrameAnimatorModes& animator = AnimatorUtility::SetEffect(wanted.animatorName, wanted.effect_data, wanted.speed,
                                                              wanted.parent, TypePlayModel::SCENE, 4, 0);
    // One out of the pool may have played the style for another skill, with another offset and pace.
    animator.AddAnimator(AnimatorUtility::CreateAnimatorMode(wanted.animatorName, wanted.effect_data, wanted.speed));
    return &animator;
}

EffectData DataOf(const SkillEffect& wanted, FrameAnimatorModes& animator)
{
    EffectData data;
    data.effectObj = &animator.Object();
    data.Parent = wanted.parent;
    data.birthPos = wanted.birthPos;
    data.effectClassEnum = wanted.classEnum;
    data.effectAtt = wanted.attr;
    // After the attributes are copied, as the table's value has to win over theirs.
    data.effectAtt.isRotate = wanted.effect_data.isRorate == 1;
    data.Owner = wanted.Owner ? wanted.Owner->mUser : nullptr;
    // An effect without a caster counts as camp B.
    data.Camp = wanted.Owner ? wanted.Owner->Camp : EBattleCamp::B;
    return data;
}

EffectModer Launch(const SkillEffect& wanted, FrameAnimatorModes& animator, EffectData data, int direction)
{
    AnimatorModePtr mode = animator.SetAnimator(wanted.frameIndex, wanted.animatorName, direction, wanted.playCount, 1);
    animator.SettingPlayModel(PlayAnimModel::Skill);
    animator.SettingEffectOffsetModel(EffectOffsetModel::Unit);
    // Reads the camp before the next line moves `data` away.
    animator.SettingCampModel(ZTInput::GetMainPlayerCampState(data.Camp));
    return {ZEffect::Instance().AddEffect(std::move(data)), std::move(mode), &animator};
}
} // namespace

std::optional<EffectModer> EffectManage::SetSelfOrTargetEffect(const SkillEffect& wanted)
{
    const DB_MAGICDBProperty& skill = DB_MAGICDBAsset::Instance().GetProperty(wanted.skillId);
    const auto place = IsAimedByFinger() ? PlaceByFinger(wanted, skill) : PlaceByMouse(wanted, skill);
    // The place is settled first: with nowhere to show it, no animator is taken that would have to
    // be given back.
    FrameAnimatorModes* animator = place ? MakeAnimator(wanted) : nullptr;
    if (!animator) return std::nullopt;

    EffectData data = DataOf(wanted, *animator);
    data.birthPos = place->start;
    if (place->target) data.Target = place->target->mUser;

    const int directions = animator->OrientationCount(wanted.animatorName);
    int direction = AmongDirections(wanted.orientation, directions);
    // With 16 pictures it can face the target exactly, so this replaces the doubled orientation,
    // which knows only even steps.
    if (directions == 16 && wanted.Target)
    {
        data.forward = wanted.Target->CenterPos() - place->start;
        direction = DirectionTo(wanted.Target->Pos(), place->start);
    }
    // Comes last, so a row that asks for rotation overrides both directions above.
    if (wanted.Owner && data.effectAtt.isRotate) direction = wanted.Owner->orientation;
    return Launch(wanted, *animator, std::move(data), direction);
}

std::optional<EffectModer> EffectManage::SetCourseEffect(const SkillEffect& wanted)
{
    // A course needs a caster for its heading and orientation; SetSelfOrTargetEffect can do
    // without one.
    FrameAnimatorModes* animator = wanted.Owner ? MakeAnimator(wanted) : nullptr;
    if (!animator) return std::nullopt;

    EffectData data = DataOf(wanted, *animator);
    const S255_EFFECT_Data& entry = wanted.effect_data;
    data.effectAtt.deltaAngle = entry.angle;
    data.effectAtt.gravity = entry.gravity;
    // Zero in the row means unset, for the kind of flight as for the speed: the values from the
    // skill's attributes then stay.
    if (entry.fly >= 1) data.effectAtt.fly = static_cast<EFlyType>(entry.fly);
    if (entry.speed > 0) data.effectAtt.fly_speed = entry.speed;
    if (wanted.Target) data.Target = wanted.Target->mUser;
    // Only the default heading, so it must be set before Aim, which may replace it.
    data.forward = wanted.Owner->Forward();
    // A bow or a throw without a target comes down where it was aimed.
    data.targetPos = wanted.tempMousePosition;
    // Halfway between birth and aim: from (0, 0) to (10, 4) it is (5, 2).
    data.BezierPos = (wanted.birthPos + wanted.tempMousePosition) / 2;

    const int directions = animator->OrientationCount(wanted.animatorName);
    if (directions == 3) Debuge::LogError("特效只有三个方向");
    // Aim also changes `data`, its heading and target among other things, so it has to run even
    // when the line below ignores the direction it gives.
    const int direction = Aim(wanted, data, AmongDirections(wanted.Owner->orientation, directions));
    // An orientation of 0 or more was chosen by the caller and wins; a negative one leaves the
    // choice to Aim.
    return Launch(wanted, *animator, std::move(data), wanted.orientation >= 0 ? wanted.orientation : direction);
}
