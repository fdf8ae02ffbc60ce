#pragma once

#include "engine/drawing/SceneRenderer.h"
#include "engine/drawing/Sprite.h"

/// Stands in a siege's scene and draws a ring under each soldier whom the player has selected.
class UnitSelectedRenderer final : public SceneRenderer
{
public:
    bool showsSelection = false; // the siege sets it while he moves or orders them; without it nobody stays selected

    void OnUpdate() override;
    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};

/// Stands in a siege's scene, makes what shots are copied from, and draws the arrows. A stone gets an
/// UpdateEntityPosition instead.
class EntityEffectPrefab final : public SceneRenderer
{
public:
    SpritePtr Arrow1, Arrow2; // pointing to the right; none: the cast's

    MEMBERS_AND(SceneRenderer, Arrow1, Arrow2)

    void OnCreate() override;
    Rectangle Bounds() const override;
    void Draw(DrawList& list, const Matrix& worldToScreen) const override;
};
