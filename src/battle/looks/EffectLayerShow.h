#pragma once

#include "engine/drawing/SpriteRenderer.h"

/// A faint copy of a layer, far in front of it: the player sees his character behind houses and trees.
class EffectLayerShow final : public Component
{
public:
    float a = 137 / 255.0f; // of the layer's opacity

    void SetSprite(SpritePtr sprite);
    /// It takes the layer's.
    void SetMaterial();
    /// The copy shows only what that picture leaves free, as it is now; with none, all.
    void SetMask(const SpriteRenderer* mask);
    void SetUpdate();

    void OnCreate() override;
    void OnUpdate() override { SetUpdate(); }
    void OnDisable() override { SetSprite(nullptr); }

private:
    Handle<SpriteRenderer> spriteRenderer, ownSpriteRenderer; // the copy's and the layer's
};
