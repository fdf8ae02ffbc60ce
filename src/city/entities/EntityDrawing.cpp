/*
 * Brings entities onto the screen in two ways. SpriteSheetRenderer, a system, copies position and
 * current frame from each entity in or just out of the camera's view to its SoldierEntity, which
 * owns the visible picture. The two scene renderers instead query the shared entity manager and
 * draw straight into the draw list: rings under selected soldiers, and shots that carry a sprite
 * of their own. EntityEffectPrefab also makes the template shots when it is created and registers
 * them by key.
 */
#include "city/entities/EntityDrawing.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/Client.h"
#include "city/entities/SiegeComponents.h"
#include "city/entities/SoldierEntity.h"
#include "city/entities/Systems.h"
#include "engine/drawing/Camera.h"
#include "framework/scene/ZLoadSceneManager.h"

COMPONENT(UnitSelectedRenderer)
COMPONENT(EntityEffectPrefab)

namespace
{
// Runs from -10000 to 10000 on both axes, so the bounds need no update as the entities move about.
constexpr Rectangle kEverywhere{-1e4f, -1e4f, 2e4f, 2e4f};
}

void Ecs::SpriteSheetRenderer(const Step& step)
{
    const Camera* camera = Camera::Main();
    if (!camera) return;
    // Half the view and a twentieth more on each side: a view 20 wide reaches 11 from its centre,
    // so a figure appears before its middle crosses the edge.
    const Vector2 centre = camera->View().Centre(), reach = camera->View().Size() * 0.55f;
    const bool isCity = ZLoadSceneManager::Instance().mCurGameProgress == GP_City;
    step.entities.Each<Position, CSpriteSheetAnimation, Handle<SoldierEntity>>(
        [&](Entity entity, const Position& position, CSpriteSheetAnimation& clip, const Handle<SoldierEntity>& object)
        {
            const bool isInView =
                std::abs(position.x - centre.x) < reach.x && std::abs(position.y - centre.y) < reach.y;
            // Keeps this frame's answer and yields the last one. A figure that has just left the
            // view thus gets one more pass, which hides it; after that it is skipped.
            const bool wasInView = std::exchange(clip.isActivate, isInView);
            if (!object || !(isInView || wasInView)) return;
            if (!isInView) return object->HideSprite();
            object->SetInfo(position, clip.currentFrame);
            // Has to follow SetInfo, which shows the figure again and gives it a plain depth.
            // SetEntity then corrects the depth for hills and bridges, and hides whoever is on a
            // ferry.
            if (isCity) object->SetEntity(entity, position);
        });
}

void UnitSelectedRenderer::OnUpdate()
{
    EntityManager& entities = AddEntityManager::entityManager;
    if (!showsSelection)
        entities.Each<>(With<Ecs::UnitSelected>(), [&](Entity entity) { entities.Remove<Ecs::UnitSelected>(entity); });
}

Rectangle UnitSelectedRenderer::Bounds() const { return kEverywhere; }

void UnitSelectedRenderer::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    const SpritePtr ring = Sprite::find("Texture/SelectedCircleMaterial");
    AddEntityManager::entityManager.Each<Ecs::Position>(
        With<Ecs::UnitSelected>() | Without<Ecs::Dead>(), [&](Entity, const Ecs::Position& at)
        { DrawSprite(list, ring, {at.x - 0.3f, at.y - 0.225f, 0.6f, 0.45f}, worldToScreen, {}); });
}

void EntityEffectPrefab::OnCreate()
{
    EntityManager& entities = AddEntityManager::entityManager;
    const Client::Frames& usual = Client::Instance().Clip("arrow", "idle", AnimatoinDirEnum::Up);
    for (const int32_t key : {1, 2, 3})
    {
        const Entity shot = entities.CreateEntity(Prefab(), Ecs::Position(), Ecs::Rotation());
        AddEntityManager::AddEffcetToDict(key, shot);
        // Key 1 takes Arrow1 and key 2 takes Arrow2, or else the first idle frame of the cast's
        // arrow. Key 3 gets no sprite, so the query in Draw passes its copies by.
        const SpritePtr& own = key == 1 ? Arrow1 : Arrow2;
        if (key < 3 && (own || !usual.empty())) entities.Add(shot, own ? own : usual.front());
    }
}

Rectangle EntityEffectPrefab::Bounds() const { return kEverywhere; }

void EntityEffectPrefab::Draw(DrawList& list, const Matrix& worldToScreen) const
{
    AddEntityManager::entityManager.Each<Ecs::Position, Ecs::Rotation, SpritePtr>(
        [&](Entity, const Ecs::Position& at, Ecs::Rotation rotation, const SpritePtr& sprite)
        {
            const Vector2 size = sprite->Size() / 100;
            // The rectangle is centred on the origin so that the matrix turns the arrow about its
            // middle before moving it into place.
            DrawSprite(list, sprite, {-size.x / 2, -size.y / 2, size.x, size.y},
                       worldToScreen * Matrix::Of(at.Flat(), rotation.degrees, {1, 1}), {});
        });
}
