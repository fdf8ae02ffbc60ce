/*
 * Keeps a second renderer in a child object that repeats the layer's own picture more faintly.
 * OnCreate has to run first, since it fills both handles that the other methods use. The colour
 * follows the layer at each update, but picture and material change only when they are set, so a
 * new sprite or a moved mask needs another call of SetMask.
 */
#include "battle/looks/EffectLayerShow.h"

#include "engine/scene/SceneObject.h"

COMPONENT(EffectLayerShow)

namespace
{
constexpr float copyDepth = -4;

/// The layer's picture without the pixels that the mask covers.
SpritePtr CutOut(const SpriteRenderer& layer, const SpriteRenderer& mask)
{
    const Sprite& whole = *layer.sprite;
    const Rectangle part = whole.part, area = layer.Area();
    const Matrix toMask = mask.Object().ToWorld().Inverse() * layer.Object().ToWorld();
    const auto pixels = std::make_shared<Texture>(static_cast<int32_t>(part.width), static_cast<int32_t>(part.height));
    for (int32_t row = 0; row < pixels->height; ++row)
        for (int32_t column = 0; column < pixels->width; ++column)
        {
            const Vector2 middle{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f};
            // Rows of the texture run downwards and the area upwards, hence the 1 minus. In a
            // picture 64 pixels high, row 0 lies at about 0.99 of the height.
            const Vector2 point{area.x + area.width * middle.x / part.width,
                                area.y + area.height * (1 - middle.y / part.height)};
            if (mask.Covers(toMask * point)) continue;
            // The sprite may be one part of a larger sheet. With a part at 10, 20 in a sheet 256
            // wide, row 3 begins at pixel 23 * 256 + 10 = 5898.
            const auto from =
                (static_cast<int32_t>(part.y) + row) * whole.texture->width + static_cast<int32_t>(part.x);
            pixels->Pixels()[row * pixels->width + column] = whole.texture->Pixels().at(from + column);
        }
    const auto cut = std::make_shared<Sprite>(whole);
    cut->texture = pixels;
    // The new texture holds nothing but this part, so the old offset within the sheet would point
    // outside it.
    cut->part = {0, 0, static_cast<float>(pixels->width), static_cast<float>(pixels->height)};
    return cut;
}
} // namespace

void EffectLayerShow::OnCreate()
{
    ownSpriteRenderer = &Object().GetOrAdd<SpriteRenderer>();
    SceneObject* copy = Object().Find("TranSprite");
    // A child of that name that exists already is used again, so there are never two copies made
    // here.
    if (!copy) copy = &SceneObject::Create("TranSprite", &Object());
    spriteRenderer = &copy->GetOrAdd<SpriteRenderer>();
    copy->SetPosition({0, 0, copyDepth});
    SetUpdate();
}

void EffectLayerShow::SetSprite(SpritePtr sprite)
{
    if (spriteRenderer) spriteRenderer->sprite = std::move(sprite);
}

void EffectLayerShow::SetMaterial() { spriteRenderer->material = ownSpriteRenderer->material; }

void EffectLayerShow::SetMask(const SpriteRenderer* mask)
{
    const SpritePtr& whole = ownSpriteRenderer->sprite;
    SetSprite(whole && mask && mask->sprite ? CutOut(*ownSpriteRenderer, *mask) : whole);
}

void EffectLayerShow::SetUpdate()
{
    const Colour& own = ownSpriteRenderer->colour;
    // With the default factor of about 0.54, a layer at half opacity gets a copy at about 0.27.
    spriteRenderer->colour = own.WithAlpha(own.a * a);
}
