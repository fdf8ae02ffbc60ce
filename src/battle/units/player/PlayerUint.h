#pragma once

#include "battle/units/Unit.h"

/// The character of a player on a tile map: a body by sex and clothes, hair, equipment, and perhaps a stall.
class PlayerUint : public Unit
{
public:
    /// Where something is worn, as the server numbers it.
    enum Slot : int32_t
    {
        Weapon = 5,
        Clothing = 10,
        OtherClothing,
        Cap = 15,
        OtherCap,
        WeaponEffect = 33,
        WingEffect,
        Shield,
        ShieldEffect,
        Wing = 38,
    };

    PlayerUint(int64_t guid, int32_t type, int32_t id, EBattleCamp camp);

    void InitAttr(bool init) override;
    void OnDead(const DECommand&) override { Clear(); }
    /// The one who followed him before goes.
    void SetFollowUnit(Unit* unit) override;
    /// In a safe area he is no enemy.
    void SetSafeArea(Vector2 cell) override;
    void PlayerSetUpStall() override;
    void PlayerUpgrade(int32_t level) override;

    // ---- An effect below 1 empties the layer
    void SetPlayerShape(int32_t pos, int32_t itemId, int32_t shape);
    void EquipWeapon(int32_t id, int32_t effectId) override;
    void EquipWing(int32_t id, int32_t effectId) override;
    void EquipClothing(int32_t id, int32_t effectId) override;
    void EquipHair(int32_t id, int32_t effectId) override;
    void EquipCap(int32_t id, int32_t effectId) override;
    void EquipShield(int32_t id, int32_t effectId) override;
    void EquipEffectWeapon(int32_t effectId) { Redraw(UnitLayer::WeaponEffect, haveEffectWeaponEffectId = effectId); }
    void EquipEffectWing(int32_t effectId) { Redraw(UnitLayer::WingEffect, haveEffectWingEffectId = effectId); }
    void EquipEffectShield(int32_t effectId) { Redraw(UnitLayer::ShieldEffect, haveEffectShieldEffectId = effectId); }

    Handle<Unit> FollowUnit;

protected:
    void Init() override;
    void InitUnitData() override;
    void FinallyInit() override;

private:
    void Redraw(UnitLayer layer, int32_t effectId);
    void SetClothingItem(int32_t itemId);
    void InitPlayerClothingId();
    void SetPlayerHair();

    LentEffect stallAnimObj;
};
