#pragma once

#include "city/entities/AnimatoinEnum.h"
#include "engine/entities/EntityManager.h"
#include "framework/ZUnitObject.h"

class SpriteRenderer;

/// Shows an entity: its frames on the child "Sprite", what it carries below "objects".
class SoldierEntity : public ZUnitObject
{
public:
    /// It has been taken from the pool for a figure of that kind.
    void Init(AnimatoinEnum kind);
    /// In every frame in which the entity is in view.
    virtual void SetInfo(Vector3 pos, int32_t index);
    /// After that, in the city: on the water it takes a boat.
    virtual void SetEntity(Entity entity, Vector3 pos);
    virtual void SetCargoNumble(int32_t /*itemId*/, int32_t /*num*/) {}
    void HideSprite() { Show(false); }

    /// Goes back to the pool.
    void Dead();
    /// Its boat goes.
    void Remove();
    void Clear() override { Remove(); }

protected:
    /// Bridges and walls lift a walker, and boats go below a bridge.
    void SetDepth(Vector2 at);

private:
    void Show(bool isShown);

    Handle<SpriteRenderer> spriteRenderer;
    Handle<SceneObject> objects;
    AnimatoinEnum aEnum{};
    float layer = 0;
    int32_t currFrame = 0;
    Entity boatEntity;
};

/// Follows a catapult's stone, and shows where it strikes.
class UpdateEntityPosition final : public ZUnitObject
{
public:
    void SetEntity(Entity entity) { EntityToTrack = entity; }
    void OnLateUpdate() override;

private:
    Entity EntityToTrack;
};
