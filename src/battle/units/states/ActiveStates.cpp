/*
 * Drives a unit while it is pushed away, dashes, mines or uses a skill. Each Enter reads its
 * command, calls the unit's hook and prepares what Execute, where there is one, advances by the
 * time of the frame. A push ends by its timer, a dash after its last cell, and mining at once if
 * no strike comes about. A skill ends by its timer too, or after three seconds for the soldiers
 * who shoot in the city.
 */
#include "battle/units/states/ActiveStates.h"

#include "battle/looks/card/UintBehaviour.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/ForcedMove.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/kinds/FlyArrow.h"
#include "battle/units/Surroundings.h"
#include "engine/time/Time.h"

namespace
{
/// The direction of the blocked cell beside the unit that is nearest to the wanted one.
std::optional<int32_t> FindMineFace(const Unit& unit, int32_t wanted)
{
    const Pathfinder* finder = Pathfinder::FindInstance();
    if (!finder) return std::nullopt;
    const std::vector<Vector2> ring = MapManage::GetBorderCellPoints(unit.Pos(), 1);
    // Tries the wanted direction first and then turns away step by step to both sides. For 0 the
    // order is 0, 7, 1, 6, 2, 5, 3, 4; adding 8 keeps the remainder from going negative.
    for (const int32_t turn : {0, -1, 1, -2, 2, -3, 3, -4})
    {
        const int32_t direction = (wanted + turn + 8) % 8;
        const Node* node = finder->GetNode(ring.at(static_cast<size_t>(direction)));
        if (node && HasAny(node->nodeType, NodeType::Blocked)) return direction;
    }
    return std::nullopt;
}

bool ShootsInRaids(EJobType job)
{
    using enum EJobType;
    return job == WallSoldier || job == GateWallSoldier || job == Cavalryman || job == Archer || job == StoneThrower;
}
} // namespace

void UnitPushAwayFSM::Enter()
{
    const auto command = CommandAs<PACommand>();
    const Vector2 start = Owner->Pos();
    Owner->StopPathFinding();
    Owner->OnPushAway(command);
    Owner->SetPos(start); // stopping has put it where it is to slide to
    Owner->PlayIdle();
    speed = command.Speed;
    // Read once, after the hook, so a later change of the record doesn't bend this slide.
    Destination = Owner->mUser->pos.Flat();
    // The state object is used again for the next push, and the last one has left this true.
    isEnd = false;
    BreakAfter(command.LastTime);
}

void UnitPushAwayFSM::Execute()
{
    if (isEnd) return;
    // Arriving only stops the movement; the state itself waits for its timer.
    isEnd = Owner->MoveTowards(Destination, speed * Time::DeltaSeconds()) < 0.001f;
    const Pathfinder* finder = Pathfinder::FindInstance();
    if (Owner->mBehaviour) Owner->mBehaviour->SetLayer(finder && finder->IsTopHaveBlocked(Owner->Pos()) ? -1 : 0);
}

void UnitRushStrikeFSM::Enter()
{
    Owner->OnRushStrike(CommandAs<RSCommand>());
    const float secondsPerCell = Owner->mUnitData.run_cd;
    paths = MapManage::GetOrientationCells(Owner->Pos(), Owner->orientation, 5);
    nextIndex = 0;
    // A cell distance of 0.8 at 0.5 seconds a cell gives 1.6 units a second. The lower bound
    // avoids a division by zero.
    speed = MapManage::GetOrientationDistance(Owner->orientation) / std::max(secondsPerCell, 0.001f);
    // The attribute is in milliseconds a cell, 500 for half a second, so a smaller number is
    // faster.
    Owner->mCurrAttr.Update(EAttr::Speed, static_cast<int32_t>(secondsPerCell * 1000));
    Owner->mUnitAnimation->Play(UnitAnimationEnum::run, -1, secondsPerCell);
}

void UnitRushStrikeFSM::Execute()
{
    if (Owner->MoveTowards(MapManage::CellToWorld(paths.at(nextIndex)), speed * Time::DeltaSeconds()) >= 0.001f) return;
    LeaveAfterimage(*Owner);
    if (++nextIndex == paths.size()) Break();
}

void UnitMiningFSM::Enter()
{
    const auto command = CommandAs<MINCommand>();
    Owner->OnMining(command);
    // Without a blocked cell around the unit, or with any reply but Y, the state ends and auto
    // attack is left as it was.
    const auto face = FindMineFace(*Owner, MapManage::TwoPointDir(Owner->Pos(), command.SelectVet));
    if (face &&
        Owner->Command(USCommand{.skillId = BasicAttack::ofCharacter, .orientation = *face}) == ECommandReply::Y)
        ZTInput::Instance().autoAttackSkillID = BasicAttack::ofCharacter;
    else
        Break();
}

void UnitSkillFSM::Enter()
{
    t = 0;
    isevent = false;
    const auto command = CommandAs<USCommand>();
    // Set before the hook: if that enters the state anew, this older timer must not replace the
    // new one.
    BreakAfter(command.LastTime);
    Owner->OnUseSkill(command);
}

void UnitSkillFSM::Execute()
{
    if (!ShootsInRaids(Owner->mUser->JobType) || !Surroundings::IsCity()) return;
    t += Time::DeltaSeconds();
    // The exchange sets the flag with the first frame past two seconds, so there is one shot
    // however many frames follow.
    if (t > 2 && !std::exchange(isevent, true)) Shoot();
    if (t > 3) Break();
}

void UnitSkillFSM::Shoot() const
{
    Unit* target = Owner->GetTarget();
    if (!target) return;
    // A stone thrower's 200 damage lands at once, without an arrow in flight.
    if (Owner->mUser->JobType == EJobType::StoneThrower)
        target->CityDamage(200);
    else
        FlyArrow::Shoot(*Owner, *target);
}
