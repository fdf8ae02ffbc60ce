#pragma once

#include "battle/maps/MapEntities.h"
#include "battle/scene/User.h"
#include "engine/OrderedMap.h"
#include "framework/managers/ZManagerTemplate.h"

// What the server says of a unit is a row in battle/messages/: it writes the unit's record, and has ZTInput show it.
// What the player orders goes the other way, from CombatAIState to each one's UnitControl (battle/control/).

/// The records of all that is on the map: units, dropped items and effects, by their entity ids. It keeps the path
/// finder's marks where the units are.
class Users final : public ZManagerTemplate<Users>
{
public:
    int64_t EntityId = 0; // of the player's own character; 0 while he has none
    /// His record; a blank one without him.
    UserPtr mUser() { return AddUser(EntityId); }
    /// The player's account.
    static int64_t UID();

    // ---- Units
    OrderedMap<int64_t, UserPtr> players; // in the order in which they came
    OrderedMap<int64_t, UserPtr> npcPlayers;

    /// The one that there is, or a new one. That of 0 is not kept.
    UserPtr AddUser(int64_t entityId);
    /// None for an unknown id, which is logged.
    UserPtr GetUnitUser(int64_t entityId) const;
    /// A blank one for an unknown id.
    UserPtr GetUser(int64_t entityId) const;
    /// Its Unit stays.
    void DeleteUser(int64_t entityId);
    void AllRemove();
    const ZModel::SkillInfo* GetSkillInfo(int32_t skillId) const { return GetUser(EntityId)->GetSkill(skillId); }

    // ---- Their cells
    /// Marks its cell as taken (1) or free (-1), unless others can walk through it.
    static void SetGridBlocked(const User& user, int32_t val);
    void SetUserPos(User& user, Vector2 cell) const;
    /// The same for a step that the server tells of, whichever kinds can be walked through.
    void UpdateUserPosition(User& user, int32_t x, int32_t y, int32_t dir) const;

    // ---- Dropped items and effects
    OrderedMap<int64_t, std::shared_ptr<ItemEntity>> itemEntitys;
    OrderedMap<int64_t, std::shared_ptr<EffectEntity>> effectEntitys;

    /// Blank ones for unknown ids.
    std::shared_ptr<ItemEntity> GetItem(int64_t entityId) const;
    std::shared_ptr<EffectEntity> GetEffect(int64_t entityId) const;
    /// The first that lies on a cell. None without one, and outside the map.
    ItemEntity* GetCurMousePosItemInfo(int32_t x, int32_t y) const;
    /// The same for the one that the player may take last; its cantPickUpTime says when.
    ItemEntity* FindIsHaveItem(int32_t x, int32_t y) const;

private:
    std::vector<ItemEntity*> ItemsAt(int32_t x, int32_t y) const;
};
