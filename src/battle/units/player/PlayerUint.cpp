/*
 * Builds a player's figure from the record in mUser and dresses it. The constructor copies sex and
 * clothing, from which the body is chosen later on; Init adds the direction and the hair.
 * SetPlayerShape passes a worn item to the Equip method of its slot, which stores the ids and has
 * Redraw show the layer or empty it. Cap and hair depend on each other, as a cap covers the hair,
 * and a figure without clothes gets a bare body by its sex. The sign of a stall and the camp,
 * which follows from the cell, are set here too.
 */
#include "battle/units/player/PlayerUint.h"

#include "battle/effects/EffectManage.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/BodyEffects.h"
#include "config/DataManager.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ItemTables.h"
#include "records/TileMap.h"

PlayerUint::PlayerUint(int64_t guid, int32_t type, int32_t id, EBattleCamp camp) : Unit(guid, type, id, camp)
{
    ActorType = EActorType::PLAYER;
    // Must come before SetClothingItem, which reads it.
    Sex = mUser->sex;
    SetClothingItem(mUser->clothingId);
    actorName = mUser->name;
    job = mUser->job;
    isPass = mUser->isPass;
}

void PlayerUint::Init()
{
    Unit::Init();
    orientation = mUser->dir;
    SetPlayerHair();
}

void PlayerUint::InitUnitData()
{
    // The body comes first, and worn clothing then replaces it.
    InitPlayerClothingId();
    for (const auto& worn : mUser->listEquipInfo)
        SetPlayerShape(worn.pos, worn.itemId, static_cast<int32_t>(worn.shape));
}

void PlayerUint::InitAttr(bool init)
{
    mBaseAttr.CopyFrom(*this);
    UpdateCurrAttr(init);
}

void PlayerUint::FinallyInit()
{
    Unit::FinallyInit();
    PlayerSetUpStall();
}

void PlayerUint::SetFollowUnit(Unit* unit)
{
    // Setting the same unit again must not delete it. Null removes the one there was.
    if (FollowUnit.Get() != unit) ZTInput::Instance().DeleteUnit(FollowUnit.Get());
    FollowUnit = unit;
}

void PlayerUint::SetSafeArea(Vector2 cell)
{
    const DataManager& data = DataManager::Instance();
    const auto x = static_cast<int32_t>(cell.x), y = static_cast<int32_t>(cell.y);
    // The map and its bounds are checked before the cell is read. Without a map, or outside it,
    // the cell counts as no safe area.
    const bool isSafe = data.mMap && data.IsInMapScope(x, y) && data.mMap->GetCellInfo(x, y).isSafeAreaPoint;
    Camp = isSafe ? EBattleCamp::A : EBattleCamp::B;
}

void PlayerUint::PlayerSetUpStall()
{
    constexpr std::array signs = {24455, 24457, 24457, 24454, 24454, 24456, 24456, 24455}; // by direction
    SetActorEffect(EActorEffect::IS_Stall, !mUser->stallName.empty());
    // The old sign goes first, so a second call never leaves two, and an empty name leaves none.
    stallAnimObj.Release();
    if (mUser->stallName.empty()) return;
    // Direction 1 gives 24457; one outside 0 to 7 takes the sign of direction 4.
    const int32_t sign = mUser->dir >= 0 && mUser->dir < 8 ? signs[static_cast<size_t>(mUser->dir)] : signs[4];
    FrameAnimatorModes* animator = EffectManage::PlayEffect(sign, F_Effect.Get(), -1, TypePlayModel::SCENE);
    if (!animator) return;
    animator->SetSortingOrder(0);
    animator->Object().SetWorldPosition(mUser->pos);
    stallAnimObj = &animator->Object();
}

void PlayerUint::PlayerUpgrade(int32_t level)
{
    mCurrAttr.Update(EAttr::Lv, level);
    BodyEffects::PlayLevelUp(*this, 1143);
}

void PlayerUint::SetPlayerShape(int32_t pos, int32_t itemId, int32_t shape)
{
    if (pos == Weapon) EquipWeapon(itemId, shape);
    // Both slots fill the same layer, so the later call wins.
    if (pos == Clothing || pos == OtherClothing) EquipClothing(itemId, shape);
    if (pos == Cap || pos == OtherCap) EquipCap(itemId, shape);
    if (pos == Shield) EquipShield(itemId, shape);
    if (pos == Wing) EquipWing(itemId, shape);
    if (pos == WeaponEffect) EquipEffectWeapon(shape);
    if (pos == WingEffect) EquipEffectWing(shape);
    if (pos == ShieldEffect) EquipEffectShield(shape);
}

void PlayerUint::Redraw(UnitLayer layer, int32_t effectId)
{
    // No id is handed over here, so it must be stored beforehand; the callers do that by assigning
    // it within the argument.
    mUnitAnimation->PlayEquipEffect(layer, unitType);
    if (effectId < 1) UpdateSprite(layer, nullptr, {}, -1);
}

void PlayerUint::EquipWeapon(int32_t id, int32_t effectId)
{
    haveWeaponId = id;
    Redraw(UnitLayer::Weapon, haveEffectWeaponId = effectId);
}

void PlayerUint::EquipWing(int32_t id, int32_t effectId)
{
    haveWingId = id;
    Redraw(UnitLayer::Wing, haveEffectWingId = effectId);
}

void PlayerUint::EquipShield(int32_t id, int32_t effectId)
{
    haveShieldId = id;
    Redraw(UnitLayer::Shield, haveEffectShieldId = effectId);
}

void PlayerUint::EquipHair(int32_t id, int32_t effectId)
{
    // Reads the cap's id, so the cap must be settled first. Under a cap both hair ids become 0.
    const bool isCovered = haveEffectCapId >= 1;
    haveHairId = isCovered ? 0 : id;
    Redraw(UnitLayer::Hair, haveEffectHairId = isCovered ? 0 : effectId);
}

void PlayerUint::EquipCap(int32_t id, int32_t effectId)
{
    haveCapId = id;
    Redraw(UnitLayer::Cap, haveEffectCapId = effectId);
    // Taking the cap off brings the hair back by this call, and putting one on hides it.
    SetPlayerHair();
}

void PlayerUint::EquipClothing(int32_t id, int32_t effectId)
{
    haveClothingId = id;
    curHaveEffectClothingId = haveEffectClothingId = effectId;
    // A shape below 1 means no clothes. The id stored above is then replaced by the bare one, and
    // the shape by that of the bare body.
    if (effectId < 1)
    {
        SetClothingItem(0);
        InitPlayerClothingId();
    }
    Redraw(UnitLayer::Clothing, haveEffectClothingId);
}

void PlayerUint::SetClothingItem(int32_t itemId)
{
    // Both values are below 1, so InitPlayerClothingId looks up no item for them.
    const int32_t bare = Sex == 0 ? 0 : -1;
    curHaveClothingId = haveClothingId = itemId >= 1 ? itemId : bare;
}

void PlayerUint::InitPlayerClothingId()
{
    // An id without a row falls back on the bare body as well.
    const auto* item = haveClothingId > 0 ? DB_ITEMDBAsset::Instance().Find(haveClothingId) : nullptr;
    const std::string& bareBody = DB_UISETUPAsset::Instance().GetProperty(Sex == 0 ? 1003 : 1004).S255_CONTENT;
    curHaveEffectClothingId = haveEffectClothingId = item ? item->N4_SHAPE : ReadText(bareBody, 0);
}

void PlayerUint::SetPlayerHair()
{
    constexpr std::array rows = {2162, 1135, 1136}; // by style; each has a man's and a woman's
    // A negative style becomes a huge number here and so fails the range check below, which gives
    // no hair. Style 1 with a Sex other than 0 reads the second entry of row 1135; a missing entry
    // gives 0.
    const auto style = static_cast<size_t>(mUser->hairstyle);
    const DB_UISTEUPProperty* row = style < rows.size() ? DB_UISETUPAsset::Instance().Find(rows[style]) : nullptr;
    const size_t which = Sex == 0 ? 0 : 1;
    EquipHair(0, row && which < row->Contents.size() ? ReadText(row->Contents[which], 0) : 0);
}
