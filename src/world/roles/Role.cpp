#include "world/roles/Role.h"

#include "assets/frames/AnimatorUtility.h"
#include "common/Colours.h"
#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "records/online/States.h"
#include "world/scene/MapLabel.h"
#include "world/WorldManage.h"

#include <numbers>

COMPONENT(Role)

namespace
{
constexpr int32_t southWest = 5, boat = 50117;

/// 0 is up, and they go on with the clock.
int32_t Facing(Vector2 way)
{
    return static_cast<int32_t>(std::lround(std::atan2(way.x, way.y) * 4 / std::numbers::pi)) & 7;
}
} // namespace

void Role::Load(RoleData data)
{
    using enum EBishopState;
    mRole = std::move(data);
    SetPos(mRole.pos);
    ShowCard();
    if (mRole.ismove)
        Play(Walk, Facing(WorldManage::GetMapTileToWorld(mRole.targetPos) - mRole.pos));
    else if (mRole.job == RoleJob::Bishop && mRole.BState != Idle)
        Play(Work, mRole.BState == Propagate ? 3 : mRole.BState == Drive ? 2 : southWest);
    else
        Play(Stand, southWest);
    WorldWaterModel();
}

void Role::OnUpdate()
{
    if ((animtime += Time::DeltaSeconds()) > 0.5f) WorldWaterModel();
    if (action != Walk) return;
    const Vector2 target = WorldManage::GetMapTileToWorld(mRole.targetPos), way = target - mRole.pos;
    const float step = 0.45f / (mRole.SpeedTime > 0 ? mRole.SpeedTime : 1.1f) * Time::DeltaSeconds();
    if (way.Length() > step) return SetPos(mRole.pos + way.Normalized() * step);
    SetPos(target);
    Play(Stand, southWest);
}

void Role::Play(Action next, int32_t facing)
{
    action = next;
    orientation = facing;
    if (figure) figure->Object().Destroy();
    const int32_t look = isOnWater ? boat : TavernAsset::Instance().GetProperty(mRole.proId).world_appr;
    figure = &AnimatorUtility::SetEffect("role", look, 0, Object().Find("F_Anim"), TypePlayModel::SCENE, 1, action);
    figure->SetAnimator(0, "role", orientation, -1, 1);
}

void Role::WorldWaterModel()
{
    animtime = 0;
    const WorldManage* world = WorldManage::FindInstance();
    const Vector2Int place = WorldManage::GetMapWorldToTile(mRole.pos);
    const auto cell = world ? world->GetCellData(place.x, place.y) : std::nullopt;
    if (cell && std::exchange(isOnWater, cell->land.IsWater()) != cell->land.IsWater()) Play(action, orientation);
}

void Role::SetPos(Vector2 pos)
{
    constexpr float overAllSites = -20.5f;
    mRole.pos = pos;
    Object().SetPosition({pos, ZCommonFunction::GetPositionLayerSize(pos, overAllSites, 0)});
}

void Role::ShowCard() const
{
    const HeroState state{mRole.statue};
    Object().Find("F_AttackImage")->SetActive(state == HeroState::Intercept || state == HeroState::AttMon);
    const MapLabel label(Object());
    label.SetText(ZCommonFunction::HeroQualityColor(mRole.name, mRole.quality) +
                  (mRole.userName.empty() ? "(ID" + std::to_string(mRole.uid) + ")" : "(" + mRole.userName + ")"));
    label.SetBadges(mRole.NobilityTitleId, mRole.VIPShape, mRole.TitleShape);
}
