/*
 * Gives an entity its visible body: a pooled object with a sprite, a depth and, on water, a boat.
 * Init prepares it for a kind, SetInfo then brings picture and position up to date, and in the
 * city SetEntity follows to settle depth and boats. Dead gives up the boat and returns the object
 * to the pool. UpdateEntityPosition works the other way round, as an object that trails an entity
 * until that is gone.
 */
#include "city/entities/SoldierEntity.h"

#include "assets/PoolManager.h"
#include "audio/ZTAudio.h"
#include "city/entities/AddEntityManager.h"
#include "city/entities/AnimationManager.h"
#include "city/tiling/Networks.h"
#include "common/Sprites.h"
#include "engine/Random.h"

COMPONENT(SoldierEntity)
COMPONENT(UpdateEntityPosition)

void SoldierEntity::Init(AnimatoinEnum kind)
{
    constexpr int32_t noFrame = -10;
    aEnum = kind;
    layer = AnimationManager::GetAnimatoinType(kind)->layer;
    // Matches no frame, so the first SetInfo loads a picture even if a former user of this object
    // showed the same index.
    currFrame = noFrame;
    if (!spriteRenderer)
    {
        if (SceneObject* sprite = Object().Find("Sprite")) spriteRenderer = sprite->Get<SpriteRenderer>();
        objects = Object().Find("objects");
    }
    if (spriteRenderer) spriteRenderer->sprite = nullptr;
    SetCargoNumble(0, 0);
}

void SoldierEntity::Show(bool isShown)
{
    if (spriteRenderer) spriteRenderer->Object().SetActive(isShown);
    if (objects) objects->SetActive(isShown);
}

void SoldierEntity::SetInfo(Vector3 pos, int32_t index)
{
    Show(!boatEntity);
    if (index != currFrame && spriteRenderer)
        if (SpritePtr frame = AddEntityManager::GetEntitySprite(aEnum, index))
        {
            // currFrame changes only along with the picture, so a frame that could not be found is
            // asked for again next time.
            spriteRenderer->sprite = std::move(frame);
            currFrame = index;
        }
    if (Object().Position().Flat() != pos.Flat())
        Object().SetPosition({pos.Flat(), ZCommonFunction::GetPositionLayerSize(pos.Flat(), layer, 0)});
}

void SoldierEntity::SetDepth(Vector2 at)
{
    using enum AnimatoinEnum;
    const bool floats = aEnum == WORKER12020 || aEnum == WORKER12024 || aEnum == WORKER12047 || aEnum == WORKER12048;
    // On a bridge, boats are shifted by 2 and others by -3, which puts them on different sides of
    // it; a hill wall adds -1. A walker on both gets -4, a boat 1.
    const float lift = (HillWalls::IsHave(at) ? -1.0f : 0) + (!Bridges::IsHave(at) ? 0 : floats ? 2.0f : -3.0f);
    Object().SetPosition({at, aEnum == CITYWALLSOLDIER ? ZCommonFunction::GetPositionLayerSize(at, -0.8f, 0)
                                                       : ZCommonFunction::GetPositionLayerSize(at, layer, lift)});
}

void SoldierEntity::SetEntity(Entity entity, Vector3 pos)
{
    using enum AnimatoinEnum;
    const Vector2 at = pos.Flat();
    SetDepth(at);
    // On a ferry the figure gives up its own boat and is hidden. On other water it gets one boat,
    // and is hidden only if that was really made; if not, the next call tries again.
    if (WaterWays::IsFerry(at))
    {
        Remove();
        Show(false);
    }
    else if (!boatEntity && aEnum != WORKER12020 && WaterWays::IsWaterWay(at))
    {
        boatEntity = AddEntityManager::LoadBoatmanEntity(entity, WORKER12024, pos);
        Show(!boatEntity);
    }
}

// Empties the handle as it destroys the boat, so SetInfo shows the figure again and a later call
// cannot destroy the same boat twice.
void SoldierEntity::Remove() { AddEntityManager::DestroyEntity(std::exchange(boatEntity, {})); }

void SoldierEntity::Dead()
{
    Remove();
    if (PoolManager* pool = PoolManager::FindInstance()) pool->ReleasePool(&Object());
}

/// A boat, which takes none itself.
class BoatmanEntity final : public SoldierEntity
{
public:
    void SetEntity(Entity, Vector3 pos) override { SetDepth(pos.Flat()); }
};
COMPONENT(BoatmanEntity)

void UpdateEntityPosition::OnLateUpdate()
{
    if (const auto* position = AddEntityManager::entityManager.Find<Ecs::Position>(EntityToTrack))
        return Object().SetWorldPosition(*position);

    constexpr const char* SwordList[] = {"5/collapse", "5/FireBallDeath", "5/catapult_impact"};
    // Getting here with an entity still noted means that it lost its position: the shot has
    // landed, with a sound and flames set higher. If none was ever noted, there are flames but no
    // sound. Emptying the field also readies the object for its next use from the pool.
    const bool hasLanded = static_cast<bool>(std::exchange(EntityToTrack, {}));
    if (ZTAudio* audio = ZTAudio::FindInstance(); audio && hasLanded)
        audio->PlayEffectAudio(SwordList[Random::Range(0, 3)]);
    if (SceneObject* flames = PoolManager::Instance().GetPool("Scene/Model/Effect/Huoyan"))
        flames->SetWorldPosition(Object().WorldPosition() + (hasLanded ? Vector3{0, 0.5f, -2} : Vector3{0, 0, -1}));
    PoolManager::Instance().ReleasePool(&Object());
}
