/*
 * Keeps a unit's stack of sprites in step with what it wears and where it looks. One table, in the
 * order of UnitLayer, ties each layer to its nodes, its depths and the fields with its item and
 * effect. FindLayers must run before frames can show; UpdateSprite then sets picture, place and
 * size of one layer at a time, while the colour methods touch only material and colour.
 * ClearLayers empties the layers again, after which UpdateSprite here does nothing.
 */
#include "battle/looks/UnitLooks.h"

#include "battle/effects/LentEffect.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/looks/UnitAnimation.h"
#include "common/Colours.h"
#include "common/Sprites.h"

namespace
{
using Depths = std::array<float, 8>; // by where the unit looks; the smallest is in front

// Compare these tables by column. Looking up (0), the weapon at 0.03 lies behind the body at
// -0.03; one step clockwise it is at -0.01, before the body at 0. The cap, near -4, is in front in
// all directions.
constexpr Depths ClothingLayers = {-0.03f, 0, 0, 0, 0, 0, 0, 0};
constexpr Depths WeaponLayers = {0.03f, -0.01f, -0.01f, -0.01f, 0.04f, 0.03f, 0.03f, 0.03f};
constexpr Depths WingLayers = {-0.031f, -0.011f, -0.011f, 0.01f, 0.01f, 0.01f, -0.01f, -0.01f};
constexpr Depths HairLayers = {-0.031f, -0.011f, -0.011f, -0.01f, -0.01f, -0.01f, -0.01f, -0.01f};
constexpr Depths CapLayers = {-4.04f, -4.03f, -4.03f, -4.03f, -4.03f, -4.03f, -4.03f, -4.03f};
constexpr Depths ShieldLayers = {-0.03f, 0.02f, 0.02f, 0.02f, -0.04f, -0.03f, -0.03f, -0.03f};

// A null id marks a layer that shows an effect alone. FindLayers also takes it as the sign of a
// layer that only players have.
struct LayerRule
{
    const char* node; // its scale is that of the node with "Parent" behind that name
    const Depths& depths;
    int UnitLooks::* id;
    int UnitLooks::* effectId;
};

// In the order of UnitLayer.
const LayerRule layerRules[unitLayerCount] = {
    {"F_AnimationSprite", ClothingLayers, &UnitLooks::haveClothingId, &UnitLooks::haveEffectClothingId},
    {"F_AnimationWeaponSprite", WeaponLayers, &UnitLooks::haveWeaponId, &UnitLooks::haveEffectWeaponId},
    {"F_AnimationWingSprite", WingLayers, &UnitLooks::haveWingId, &UnitLooks::haveEffectWingId},
    {"F_AnimationHairSprite", HairLayers, &UnitLooks::haveHairId, &UnitLooks::haveEffectHairId},
    {"F_AnimationCapSprite", CapLayers, &UnitLooks::haveCapId, &UnitLooks::haveEffectCapId},
    {"F_AnimationShieldSprite", ShieldLayers, &UnitLooks::haveShieldId, &UnitLooks::haveEffectShieldId},
    {"F_AnimationWeaponEffectSprite", WeaponLayers, nullptr, &UnitLooks::haveEffectWeaponEffectId},
    {"F_AnimationWingEffectSprite", WingLayers, nullptr, &UnitLooks::haveEffectWingEffectId},
    {"F_AnimationShieldEffectSprite", ShieldLayers, nullptr, &UnitLooks::haveEffectShieldEffectId},
};

/// Those that buffs colour and fade.
constexpr UnitLayer tintedLayers[] = {UnitLayer::Clothing,     UnitLayer::Weapon, UnitLayer::Wing,
                                      UnitLayer::WeaponEffect, UnitLayer::Hair,   UnitLayer::Cap};
} // namespace

UnitLooks::UnitLooks() = default;
UnitLooks::~UnitLooks() = default;

void UnitLooks::FindLayers(const SceneObject& root, bool isPlayer)
{
    F_Total = root.Find("F_Total");
    UIRoleInfoObj = F_Total->Find("UIRoleInfo");
    F_Anim = root.Find("F_Anim");
    F_AnimRootNode = root.Find("F_AnimRootNode");
    F_Effect = root.Find("F_Effect");
    for (size_t i = 0; i < unitLayerCount; ++i)
    {
        const std::string name = layerRules[i].node;
        SceneObject* node = layerRules[i].id || isPlayer ? F_AnimRootNode->Find(name) : nullptr;
        layers[i] = node ? Layer{node->Get<SpriteRenderer>(), F_AnimRootNode->Find(name + "Parent")} : Layer{};
    }
    AnimationSprite = LayerOf(UnitLayer::Clothing).sprite;
    AnimationTrans = &AnimationSprite->Object();
    // This goes over all renderers below the node, also those not taken into a layer above, so no
    // old picture stays.
    for (SpriteRenderer* sprite : F_AnimRootNode->GetAll<SpriteRenderer>()) sprite->sprite = nullptr;
}

void UnitLooks::ClearLayers()
{
    // The exchange empties the table first, and the loop works on the old layers.
    for (const Layer& layer : std::exchange(layers, {}))
    {
        if (layer.scaleNode) layer.scaleNode->SetScale({1, 1});
        if (layer.sprite) layer.sprite->sprite = nullptr;
    }
    if (F_AnimRootNode)
    {
        F_AnimRootNode->SetScale({1, 1});
        F_AnimRootNode->SetPosition({});
    }
    // What is worn ends its effects first; ReleaseEffects then gives back whatever still hangs
    // below F_Effect.
    if (mUnitAnimation) mUnitAnimation->Clear();
    ReleaseEffects();
}

void UnitLooks::ReleaseEffects()
{
    if (!F_Effect) return;
    // The tests come just before each release, so a child that has died or been moved elsewhere by
    // then is passed over.
    for (SceneObject* effect : F_Effect->Children())
        if (effect->IsAlive() && effect->Parent() == F_Effect.Get()) LentEffect(effect).Release();
}

UnitLooks::Worn UnitLooks::WornOn(UnitLayer layer) const
{
    const LayerRule& rule = layerRules[static_cast<size_t>(layer)];
    return {rule.id ? this->*rule.id : 0, this->*rule.effectId};
}

void UnitLooks::UpdateSprite(UnitLayer which, const SpritePtr& sprite, Vector2 pos, float scale)
{
    const Layer& layer = LayerOf(which);
    if (!layer.sprite) return;
    layer.sprite->sprite = sprite;
    if (!sprite) return;
    const Depths& depths = layerRules[static_cast<size_t>(which)].depths;
    // The modulo keeps the index inside the eight depths: 9 reads entry 1, and -1 reads entry 7.
    layer.sprite->Object().SetPosition({pos, depths[static_cast<size_t>(orientation) % depths.size()]});
    if (which == UnitLayer::Clothing && mUnitCard) mUnitCard->SetHpHight();
    if (scale != -1 && layer.scaleNode->Scale().x != scale) layer.scaleNode->SetScale({scale, scale});
}

// Writes the material only on a change between shining and not. Turning it off thus leaves a grey
// layer grey, while turning it on replaces the grey.
void UnitLooks::ClearBlack(UnitLayer layer, bool isBlack)
{
    SpriteRenderer* sprite = LayerOf(layer).sprite.Get();
    if (sprite && isBlack != (sprite->material == Material::Additive))
        sprite->material = isBlack ? Material::Additive : Material::Default;
}

void UnitLooks::BuffShowColor(std::string_view hex)
{
    const Colour colour = ZCommonFunction::HexToColor(hex);
    for (const UnitLayer layer : tintedLayers)
        if (SpriteRenderer* sprite = LayerOf(layer).sprite.Get()) sprite->colour = colour;
}

void UnitLooks::ImageTransparency(float alpha)
{
    for (const UnitLayer layer : tintedLayers)
        if (SpriteRenderer* sprite = LayerOf(layer).sprite.Get()) ZCommonFunction::SpriteTransparency(*sprite, alpha);
    // Effects on the unit fade with it, though BuffShowColor leaves their colour alone.
    if (!F_Effect) return;
    for (SpriteRenderer* sprite : F_Effect->GetAll<SpriteRenderer>())
        ZCommonFunction::SpriteTransparency(*sprite, alpha);
}

// Shining layers are passed over, as grey would take the place of their Additive material and show
// their black.
void UnitLooks::ShowGreyColor(bool isGrey)
{
    for (const UnitLayer layer : {UnitLayer::Clothing, UnitLayer::Hair, UnitLayer::Cap})
        if (SpriteRenderer* sprite = LayerOf(layer).sprite.Get(); sprite && sprite->material != Material::Additive)
            sprite->material = isGrey ? Material::Grey : Material::Default;
}
