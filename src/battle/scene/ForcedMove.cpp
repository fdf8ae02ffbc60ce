/*
 * Shows a unit being moved by a skill. ShowForcedMove turns it and then either puts it on the goal
 * at once or gives it a command that runs Slide every frame until the goal is reached. Slide in
 * turn calls LeaveAfterimage at the middle of cells.
 */
#include "battle/scene/ForcedMove.h"

#include "battle/effects/SkillDamageData.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "records/tables/Effects.h"
#include "ui/tween/ZTween.h"

void LeaveAfterimage(const Unit& unit)
{
    SceneObject& copy = unit.F_AnimRootNode->Clone(&Scene::Active());
    copy.SetPosition(unit.Pos());
    ZCommonFunction::SetSpriteLayerSize(copy, 0, 0);
    for (SpriteRenderer* sprite : copy.GetAll<SpriteRenderer>())
    {
        ZCommonFunction::SpriteTransparency(*sprite, 0.5f);
        // Waits half a second and fades for another half, so the copy lasts about a second. The
        // tweens of its sprites run alike, and their end destroys the whole copy.
        ZTween::ZOFade(*sprite, 0.5f, 0)
            .SetDuration(0.5f)
            .SetDelay(0.5f)
            .SetOnComplete(copy, [&copy](int32_t) { copy.Destroy(); });
    }
}

namespace
{
/// A frame of the way; true once it is over.
struct Slide
{
    Handle<Unit> unit;
    Vector2 goal;
    float speed;
    bool leavesAfterimages;
    bool wasAtMiddle = false; // of a cell

    bool operator()()
    {
        // A unit that has gone meanwhile counts as arrived, which ends the slide.
        const float left = unit ? (goal - unit->Pos()).Length() : 0;
        if (left <= 0.01f) return true;
        unit->MoveTowards(goal, speed * Time::DeltaSeconds());
        // Several frames may fall within 0.1 of a middle, so wasAtMiddle lets only the first leave
        // a copy: at 0.2, 0.08, 0.02 and 0.12 it is the one at 0.08. Close to the goal there are
        // none.
        const bool isAtMiddle = left > 0.48f && (MapManage::GetMovePosition(unit->Pos()) - unit->Pos()).Length() < 0.1f;
        if (leavesAfterimages && isAtMiddle && !wasAtMiddle) LeaveAfterimage(*unit);
        wasAtMiddle = isAtMiddle;
        return false;
    }
};
} // namespace

void ShowForcedMove(Unit& unit, const Prot11009& move, int32_t skillId, bool isCaster)
{
    constexpr int32_t leap = 22, rush = 28;
    const Vector2 goal = MapManage::GetMapTilePosition(move.pos.x, move.pos.z);
    // Facing comes from the message, not from the way it slides, so a unit can be pushed
    // backwards.
    unit.SetOrientation(ZTInput::CheckedDirection(move.dir));
    if (skillId == leap) return unit.UnitMomentMove(goal);

    const bool isRush = skillId == rush;
    const float step = MapManage::GetOrientationDistance(MapManage::GetUnitPointOri(unit.Pos(), goal));
    BBCommand command;
    command.LastTime = 2;
    // A rush covers one step in 0.1 seconds, other moves in 0.15: three steps take 0.3 or 0.45
    // seconds.
    command.OnUpdate = Slide{&unit, goal, step / (isRush ? 0.1f : 0.15f), isRush && isCaster};
    if (isRush && (isCaster || unit.ActorType == EActorType::PLAYER)) command.isWalk = UnitAnimationEnum::run;
    unit.Command(std::move(command));
}
