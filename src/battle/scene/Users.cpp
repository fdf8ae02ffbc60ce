/*
 * Keeps the records of units, items and effects by id, and the marks of the cells that units
 * block. A mark is found through the record's cell, so it must come off before the cell changes or
 * the record goes. Moving the player's own record leaves the marks alone.
 */
#include "battle/scene/Users.h"

#include "battle/maps/Pathfinder.h"
#include "config/DataManager.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

namespace
{
// Never null, so callers may use the result unchecked. A blank record isn't registered, and what
// is written to it is lost with it.
template <class Record>
std::shared_ptr<Record> KnownOrBlank(const OrderedMap<int64_t, std::shared_ptr<Record>>& records, int64_t entityId)
{
    return records.contains(entityId) ? records.at(entityId) : std::make_shared<Record>();
}

void MarkCell(const User& user, int32_t val)
{
    const bool isDead = user.monState == E_MON_STATE_DEAD || user.monState == E_MON_STATE_DEAD2;
    Pathfinder* finder = Pathfinder::FindInstance();
    // The dead can't be marked, but a val of -1 still gets through for them, which is how
    // SetFSMState frees the cell of one who has just died.
    if (!finder || user.isPass || (val >= 1 && isDead)) return;
    if (const Node* node = finder->GetNode(user.cell.Flat())) finder->SetGridObj(node->xIndex, node->yIndex, val);
}

/// From when the player may take it, in the server's milliseconds.
int64_t PickUpTime(const ItemEntity& item)
{
    const DataManager& rules = DataManager::Instance();
    // The cast makes a negative flag huge, so -1 counts as above 1 while 0 and 1 don't.
    const bool isAnothers = item.ownerCharId != Users::UID() && static_cast<uint32_t>(item.ownerFlag) > 1;
    const bool mustWait = item.ownerTeamId == 0 ? isAnothers : rules.teamPickup == 0;
    // Widened to 64 bits before multiplying. Created at 1000000 with an interval of 30, an item
    // that must wait is free at 1030000.
    return item.createTime + (mustWait ? rules.pickup_interval_secs * int64_t{1000} : 0);
}
} // namespace

int64_t Users::UID() { return CityManage::Instance().mUserData.uid; }

UserPtr Users::AddUser(int64_t entityId)
{
    const UserPtr user = GetUser(entityId);
    user->entityId = entityId;
    // A known record stays as it is. Id 0 is never registered, so each call with it gives a new
    // blank.
    if (entityId != 0) players.try_emplace(entityId, user);
    return user;
}

UserPtr Users::GetUnitUser(int64_t entityId) const
{
    if (players.contains(entityId)) return players.at(entityId);
    Debuge::LogError(fmt::format("找不到单位={}", entityId));
    return nullptr;
}

UserPtr Users::GetUser(int64_t entityId) const { return KnownOrBlank(players, entityId); }

void Users::DeleteUser(int64_t entityId)
{
    if (!players.contains(entityId)) return;
    PlayerManager::Send("UnitAtMapTagIconRemoveEvent", {entityId});
    // Comes before the erase, as the record tells which cell to free.
    SetGridBlocked(*players.at(entityId), -1);
    players.erase(entityId);
    npcPlayers.erase(entityId);
}

void Users::AllRemove()
{
    players.clear();
    npcPlayers.clear();
}

void Users::SetGridBlocked(const User& user, int32_t val)
{
    const DataManager& rules = DataManager::Instance();
    const int8_t canBePassed = user.ActorType == EActorType::PLAYER ? rules.isCanRunHuman : rules.isCanRunMon;
    // A rule of 1 lets units of that kind be walked through, so their cells get no marks at all.
    if (canBePassed != 1) MarkCell(user, val);
}

void Users::SetUserPos(User& user, Vector2 cell) const
{
    if (user.entityId == 0) return;
    // Must precede Pos: afterwards the record knows only the new cell, and the old one would stay
    // blocked.
    if (user.entityId != EntityId) SetGridBlocked(user, -1);
    user.Pos(cell);
    if (user.entityId != EntityId) SetGridBlocked(user, 1);
}

void Users::UpdateUserPosition(User& user, int32_t x, int32_t y, int32_t dir) const
{
    if (user.entityId == 0) return;
    // Same order as in SetUserPos, but straight through MarkCell, so the rules on walking through
    // units aren't asked here.
    if (user.entityId != EntityId) MarkCell(user, -1);
    user.Pos(x, y);
    user.dir = dir;
    if (user.entityId != EntityId) MarkCell(user, 1);
}

std::shared_ptr<ItemEntity> Users::GetItem(int64_t entityId) const { return KnownOrBlank(itemEntitys, entityId); }
std::shared_ptr<EffectEntity> Users::GetEffect(int64_t entityId) const { return KnownOrBlank(effectEntitys, entityId); }

std::vector<ItemEntity*> Users::ItemsAt(int32_t x, int32_t y) const
{
    std::vector<ItemEntity*> items;
    if (!DataManager::Instance().IsInMapScope(x, y)) return items;
    for (const auto& [id, item] : itemEntitys)
        if (item->cell.Flat() == Vector2{static_cast<float>(x), static_cast<float>(y)}) items.push_back(item.get());
    return items;
}

ItemEntity* Users::GetCurMousePosItemInfo(int32_t x, int32_t y) const
{
    const std::vector<ItemEntity*> items = ItemsAt(x, y);
    return items.empty() ? nullptr : items.front();
}

ItemEntity* Users::FindIsHaveItem(int32_t x, int32_t y) const
{
    const std::vector<ItemEntity*> items = ItemsAt(x, y);
    // Of several items on the cell, the one that becomes free last is chosen. An empty list gives
    // end, which has to be tested before the time is read.
    const auto last = std::ranges::max_element(items, {}, [](const ItemEntity* item) { return PickUpTime(*item); });
    if (last == items.end() || PickUpTime(**last) <= 0) return nullptr;
    ItemEntity& item = **last;
    // This lookup also writes: the item keeps the time worked out for it.
    item.cantPickUpTime = PickUpTime(item);
    Debuge::Log(
        fmt::format("{}时间cantPickUpTime={}e.Value.createTime={}", item.itemId, item.cantPickUpTime, item.createTime));
    return &item;
}
