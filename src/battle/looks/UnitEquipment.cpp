// What a Unit wears, and how long its actions take.

#include "battle/effects/EffectManage.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"

namespace
{
// Gives the appearance whose frames GetAnimFramsNumble counts. An NPC's clothing id is that
// already, a monster's leads to its row, and a person's goes through the item, or through a body
// chosen by Sex while the id is below 1.
int AppearanceOf(const Unit& unit)
{
    constexpr int person = 1, monster = 2, npc = 3;
    constexpr int manBody = 1003, womanBody = 1004; // rows of DB_UISETUP
    const int id = unit.haveClothingId;
    if (unit.unitType == npc) return id;
    if (unit.unitType == monster) return DB_MONSTERDBAsset::Instance().GetProperty(id).APPRData.effectId;
    if (unit.unitType != person) return 0;
    if (id < 1)
        return ReadText(DB_UISETUPAsset::Instance().GetProperty(unit.Sex ? womanBody : manBody).S255_CONTENT, 0);
    const DB_ITEMDBProperty* item = DB_ITEMDBAsset::Instance().Find(id);
    // An id without a row among the items counts as an appearance itself.
    return item ? item->N4_SHAPE : id;
}

/// An item and its effect take the place of those in the layer.
void Wear(const Unit& unit, UnitLayer layer, std::tuple<int&, int&> worn, std::tuple<int, int> item)
{
    // The tuple holds references, so this writes both fields of the unit, and they have the new
    // ids before the animation is told.
    worn = item;
    unit.GetUnitAnimation()->PlayEquipEffect(layer, unit.unitType);
}
} // namespace

void Unit::EquipWeapon(int32_t id, int32_t effectId)
{
    // An id of 0 or less leaves the present weapon and its effect on. Caps and shields do the
    // same, while wings, clothing and hair take any id.
    if (id > 0) Wear(*this, UnitLayer::Weapon, {haveWeaponId, haveEffectWeaponId}, {id, effectId});
}
void Unit::EquipWing(int32_t id, int32_t effectId)
{
    Wear(*this, UnitLayer::Wing, {haveWingId, haveEffectWingId}, {id, effectId});
}
void Unit::EquipClothing(int32_t id, int32_t effectId)
{
    Wear(*this, UnitLayer::Clothing, {haveClothingId, curHaveEffectClothingId}, {id, effectId});
}
void Unit::EquipHair(int32_t id, int32_t effectId)
{
    Wear(*this, UnitLayer::Hair, {haveHairId, haveEffectHairId}, {id, effectId});
}
void Unit::EquipCap(int32_t id, int32_t effectId)
{
    if (id > 0) Wear(*this, UnitLayer::Cap, {haveCapId, haveEffectCapId}, {id, effectId});
}
void Unit::EquipShield(int32_t id, int32_t effectId)
{
    if (id > 0) Wear(*this, UnitLayer::Shield, {haveShieldId, haveEffectShieldId}, {id, effectId});
}

// The result is seconds for one pass, not a count: 8 frames give 8 * 0.15 = 1.2. A birth with a
// time of its own uses that, and an action without frames lasts idle_cd.
float Unit::GetAnimFramsNumble(int32_t anim) const
{
    constexpr float secondsPerFrame = 0.15f;
    if (anim == static_cast<int32_t>(UnitAnimationEnum::born) && mUnitData.born_cd > 0) return mUnitData.born_cd;
    const int frames = EffectManage::GetAnimFramsNumble(AppearanceOf(*this), anim);
    return frames < 1 ? mUnitData.idle_cd : static_cast<float>(frames) * secondsPerFrame;
}

void Unit::ChangeActionStatus(int32_t anim)
{
    const auto action = static_cast<UnitAnimationEnum>(anim);
    if (action == UnitAnimationEnum::hide)
    {
        Command(HIDECommand{.LastTime = 50000});
        return;
    }
    // Play lets an action that runs already go on, so without this a second birth in a row
    // wouldn't start over.
    if (action == UnitAnimationEnum::born) mUnitAnimation->Reset();
    mUnitAnimation->Play(action, action == UnitAnimationEnum::digafter ? -1 : 1, GetAnimFramsNumble(anim));
}
