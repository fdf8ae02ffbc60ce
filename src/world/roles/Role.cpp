/*
 * Joins one walker's path, his animation and his scene object. ChangeState chooses the animation
 * and ends whatever routine was pending. Update checks the ground on a timer, then steps the
 * animation, then the path, whose moves come back through SetPos into the shared record and onto
 * the object. Once Clear has given the object away, Update does nothing.
 */
#include "world/roles/Role.h"

#include "assets/PoolManager.h"
#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "records/online/States.h"
#include "world/scene/MapLabel.h"
#include "world/WorldManage.h"

COMPONENT(RoleBehaviour)

namespace
{
constexpr float usualPace = 1.1f, idle_cd = 2, attack_cd = 1.1f; // seconds
constexpr int32_t southWest = 5;
} // namespace

Role::Role(std::shared_ptr<RoleData> record, RoleJob job, SceneObject& object)
    : JobType(job), walk_cd(record->SpeedTime > 0 ? record->SpeedTime : usualPace), mRole(std::move(record)),
      object(&object)
{
    object.Get<RoleBehaviour>()->HeroId = mRole->entityId;
    // Must come before OnIdle, whose look at the ground needs the cell that this sets.
    SetPos(mRole->currPos);
    ShowCard();
    OnIdle();
}

void Role::Clear()
{
    Routines::StopAll(this);
    mPathFinding.StopPathFinding();
    mRoleAnimation.Clear();
    if (object) PoolManager::Instance().ReleasePool(std::exchange(object, {}).Get());
}

void Role::Update()
{
    if (!object) return;
    if ((animtime += Time::DeltaSeconds()) > 0.5f) WorldWaterModel();
    mRoleAnimation.Update();
    mPathFinding.Update(); // last: who hears of his arrival may take him away
}

void Role::RunTo(std::deque<Vector2> points, PathFinding::Callback arrived)
{
    ChangeState(State::Run);
    mPathFinding.SetDestination(std::move(points), std::move(arrived));
}

void Role::ChangeState(State next)
{
    // Ends a Rest that is still waiting, which would otherwise turn the new state into Idle.
    Routines::StopAll(this);
    state = next;
    // A pass keeps time with his pace: at the usual 1.1 seconds it lasts 1.1 / 50 * 13 = 0.286
    // seconds.
    if (state == State::Run)
        mRoleAnimation.Play(RoleAnimation::Walk, walk_cd / 50 * 13);
    else if (state == State::Skill)
        mRoleAnimation.Play(RoleAnimation::Work, attack_cd);
    else
        OnIdle();
    if (state == State::Born) Routines::Start(this, Rest(), "Rest");
}

void Role::Strike()
{
    ChangeState(State::Skill);
    // Only after ChangeState, which would stop this routine too.
    Routines::Start(this, Rest(), "Rest");
}

void Role::OnIdle()
{
    mPathFinding.StopPathFinding();
    WorldWaterModel();
    SetOrientation(southWest);
    mRoleAnimation.Play(RoleAnimation::Idle, idle_cd);
}

Routine Role::Rest()
{
    co_await RealSeconds(2);
    ChangeState(State::Idle);
}

int32_t Role::Appearance() const
{
    constexpr int32_t boat = 50117;
    if (isOnWater) return boat;
    return mRole->effectId > 0 ? mRole->effectId : TavernAsset::Instance().GetProperty(mRole->proId).world_appr;
}

void Role::WorldWaterModel()
{
    animtime = 0;
    const WorldManage* world = WorldManage::FindInstance();
    const auto cell = world ? world->GetCellData(mRole->cell.x, mRole->cell.y) : std::nullopt;
    // The figure begins again only on crossing between land and water, not at each look. A cell
    // without data leaves the last answer standing.
    if (cell && std::exchange(isOnWater, cell->land.IsWater()) != cell->land.IsWater()) mRoleAnimation.ResetPlay();
}

void Role::SetPos(Vector2 pos)
{
    constexpr float overAllSites = -20.5f;
    mRole->pos = pos;
    // The cell follows each step, so the look at the ground and the water model need no place of
    // their own.
    mRole->cell = WorldManage::GetMapWorldToTile(pos);
    object->SetPosition({pos, ZCommonFunction::GetPositionLayerSize(pos, overAllSites, 0)});
}

void Role::ShowCard() const
{
    object->Find("Label")->SetActive(mRole->effectId == 0);
    const HeroState doing{mRole->statue};
    object->Find("F_AttackImage")->SetActive(doing == HeroState::Intercept || doing == HeroState::AttMon);
    const MapLabel label(*object);
    label.SetText(ZCommonFunction::HeroQualityColor(mRole->name, mRole->quality) + "(" + mRole->Lord() + ")");
    label.SetBadges(mRole->NobilityTitleId, mRole->VIPShape, mRole->TitleShape);
}
