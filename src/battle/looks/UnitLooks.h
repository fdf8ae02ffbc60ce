#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

#include <array>

class UnitAnimation;
class UnitCard;

/// The pictures that a unit is made of.
enum class UnitLayer
{
    Clothing, // the body
    Weapon,
    Wing,
    Hair,
    Cap,
    Shield,
    WeaponEffect, // only players have these three
    WingEffect,
    ShieldEffect,
};
inline constexpr size_t unitLayerCount = 9;

/// The side of a Unit that is seen: a stack of sprites, what is worn on them, and their colours.
///
/// What is worn is a figure of content/cast.txt with a `layer`. What shows over the head stands in card/, what a buff
/// does to the looks in battle/buffs/.
class UnitLooks
{
public:
    struct Layer
    {
        Handle<SpriteRenderer> sprite;
        Handle<SceneObject> scaleNode;
    };
    /// What a layer shows: an item, or from 1 on that appearance whatever the item has.
    struct Worn
    {
        int id = 0, effectId = 0;
    };

    UnitLooks();
    virtual ~UnitLooks();

    /// Finds the nodes below the unit's object, and wipes what its last user has left on them.
    void FindLayers(const SceneObject& root, bool isPlayer);
    /// Leaves them as the next user expects them, and gives back the effects that play on the unit.
    void ClearLayers();
    const Layer& LayerOf(UnitLayer layer) const { return layers[static_cast<size_t>(layer)]; }
    Worn WornOn(UnitLayer layer) const;

    /// Shows a frame, or nothing. A `scale` of -1 leaves the layer's as it is.
    virtual void UpdateSprite(UnitLayer layer, const SpritePtr& sprite, Vector2 pos, float scale);
    /// Whether the layer's frames shine, so that their black isn't seen.
    void ClearBlack(UnitLayer layer, bool isBlack);

    void BuffShowColor(std::string_view hex);
    void ImageTransparency(float alpha);
    void ShowGreyColor(bool isGrey);

    int orientation = 0; // 0 is up, and they go on clockwise to 7
    std::unique_ptr<UnitAnimation> mUnitAnimation;
    std::unique_ptr<UnitCard> mUnitCard;

    Handle<SceneObject> F_Total, UIRoleInfoObj, F_Anim, F_AnimRootNode;
    Handle<SceneObject> F_Effect;       // what plays on the unit hangs here
    Handle<SceneObject> AnimationTrans; // the body's
    Handle<SpriteRenderer> AnimationSprite;

    // The body: of a player an item, of a monster his row, of an NPC his appearance
    int haveClothingId = 0, curHaveClothingId = 0;
    int haveEffectClothingId = 0, curHaveEffectClothingId = 0, easyEffectClothingId = 0;
    int haveWeaponId = 0, haveEffectWeaponId = 0;
    int haveWingId = 0, haveEffectWingId = 0;
    int haveHairId = 0, haveEffectHairId = 0;
    int haveCapId = 0, haveEffectCapId = 0;
    int haveShieldId = 0, haveEffectShieldId = 0;
    int haveEffectWeaponEffectId = 0, haveEffectWingEffectId = 0, haveEffectShieldEffectId = 0;

private:
    void ReleaseEffects();

    std::array<Layer, unitLayerCount> layers;
};
