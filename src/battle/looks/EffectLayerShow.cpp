#include "battle/looks/EffectLayerShow.h"

#include "engine/scene/SceneObject.h"

COMPONENT(EffectLayerShow)

namespace
{
constexpr float copyDepth = -4, behindBodysCopy = 0.1f;
}

void EffectLayerShow::OnCreate()
{
    ownSpriteRenderer = &Object().GetOrAdd<SpriteRenderer>();
    SceneObject* copy = Object().Find("TranSprite");
    if (!copy) copy = &SceneObject::Create("TranSprite", &Object());
    spriteRenderer = &copy->GetOrAdd<SpriteRenderer>();
    SetMask(false);
    SetUpdate();
}

void EffectLayerShow::SetSprite(SpritePtr sprite)
{
    if (spriteRenderer) spriteRenderer->sprite = std::move(sprite);
}

void EffectLayerShow::SetMaterial() { spriteRenderer->material = ownSpriteRenderer->material; }

void EffectLayerShow::SetMask(bool isCovered)
{
    spriteRenderer->Object().SetPosition({0, 0, isCovered ? copyDepth + behindBodysCopy : copyDepth});
}

void EffectLayerShow::SetUpdate()
{
    const Colour& own = ownSpriteRenderer->colour;
    spriteRenderer->colour = own.WithAlpha(own.a * a);
}
