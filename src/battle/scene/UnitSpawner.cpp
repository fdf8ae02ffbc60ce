/*
 * Compares the records with the camera's view and evens out the difference through queues, so that
 * the costly work is spread over frames. CheckNearbyUser fills the queues at intervals, and
 * LoadUnitQueue empties them a little at a time. A record's isLoad ties the two together: it is
 * set on queueing, which keeps a unit from being queued twice, and taken back if the unit is out
 * of view when its turn comes.
 */
#include "battle/scene/UnitSpawner.h"

#include "assets/PoolManager.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/DataManager.h"
#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "net/ZPingNet.h"

namespace
{
// The edges count as inside and z is ignored. Without a camera nothing is in view, so nothing new
// is queued and what is loaded counts as having left.
bool IsInView(const Vector3& pos)
{
    const Camera* camera = Camera::Main();
    if (!camera) return false;
    const Rectangle view = camera->View();
    return pos.x >= view.x && pos.x <= view.Max().x && pos.y >= view.y && pos.y <= view.Max().y;
}

/// Counts this frame; true, and from 0 again, once more than so many seconds have passed.
bool IsDue(float& timer, float seconds)
{
    timer += Time::DeltaSeconds();
    // Time beyond the limit is dropped, not carried over. With frames of 0.4 s and a limit of 1
    // the sum goes 0.4, 0.8, 1.2; the third call is due and the next starts from 0.
    if (timer <= seconds) return false;
    timer = 0;
    return true;
}

/// Marks aren't counted, so one is lost when somebody leaves a cell that two have shared.
void RepairMark(const User& user)
{
    const Pathfinder* finder = Pathfinder::FindInstance();
    const bool isHidden = user.monState == E_MON_STATE_NOVISION || user.monState == E_MON_STATE_STATIC;
    if (!finder || finder->IsObstacle(user.cell.Flat()) || user.IsStateDead() || isHidden) return;
    Users::SetGridBlocked(user, 1);
    // The mark may have been declined, by isPass or by the rules that let units be walked through.
    // It is logged only if the cell is now blocked, that is, if a mark was really missing.
    if (finder->IsObstacle(user.cell.Flat()))
        Debuge::Log(fmt::format("{}实体没有添加路障={}", EnumName(user.monState), user.entityId));
}

// Everybody but NPCs and the player's own pets lands in B, other players and their pets included.
EBattleCamp CampOnTileMap(const User& user)
{
    if (user.ActorType == EActorType::NPC) return EBattleCamp::C;
    const bool isOwnPet = user.ActorType == EActorType::PET && user.parentEntityId == Users::Instance().EntityId;
    return isOwnPet ? EBattleCamp::A : EBattleCamp::B;
}

// Pets share the monsters' figure.
int32_t FigureOf(EActorType kind)
{
    if (kind == EActorType::PLAYER) return UnitFamily::person;
    return kind == EActorType::NPC ? UnitFamily::npc : UnitFamily::monster;
}
} // namespace

void UnitSpawner::CheckNearbyUser()
{
    if (!DataManager::Instance().mMap) return;
    if (IsDue(nearbyUserTimer, 1)) CheckUsers();
    if (IsDue(nearbyItemTimer, 0.3f)) CheckItems();
}

void UnitSpawner::CheckUsers()
{
    const Users& users = Users::Instance();
    for (const auto& [entityId, user] : users.players)
    {
        if (entityId == users.EntityId) continue;
        if (!IsInView(user->pos))
        {
            if (user->isLoad) UnitTempLeaveSight(entityId);
            continue;
        }
        std::erase(HandDeleteQueue, entityId); // it has come back in time
        // The exchange sets isLoad and yields its old value. A unit that was already loaded or
        // queued only has its mark repaired; a new one is queued once.
        if (std::exchange(user->isLoad, true))
            RepairMark(*user);
        else
            Load(*user);
    }
    // Distances use the place where each unit was when it was queued, against the player's present
    // one. Equal distances keep their order.
    const Vector2 me = users.GetUser(users.EntityId)->pos.Flat();
    for (Queue* queue : {&PlayerUintQueue, &PetUintQueue, &NpcUintQueue, &MonUintQueue})
        std::ranges::stable_sort(*queue, {}, [me](const UnitLoadData& entry) { return (entry.pos - me).Length(); });
}

void UnitSpawner::CheckItems()
{
    for (const auto& [entityId, item] : Users::Instance().itemEntitys)
    {
        // Equal flags mean nothing has changed. Otherwise the item has just come into view or just
        // left it, and isLoad flips.
        if (IsInView(item->pos) == item->isLoad) continue;
        item->isLoad = !item->isLoad;
        if (item->isLoad)
            ItemQueue.push_back(entityId);
        else
            ReleaseItemEntity(entityId);
    }
}

void UnitSpawner::Load(const User& user)
{
    // A unit that is already there isn't queued again.
    if (Unit* unit = scene.GetUnit(user.entityId))
    {
        if (user.ActorType == EActorType::PLAYER) unit->SnapToRecord();
        return;
    }
    const auto add = [&](Queue& queue, int32_t proId) { queue.push_back({user.entityId, proId, user.pos.Flat()}); };
    if (user.ActorType == EActorType::PLAYER && user.entityId != Users::Instance().EntityId) add(PlayerUintQueue, 0);
    if (user.ActorType == EActorType::PET) add(PetUintQueue, user.monsterId);
    if (user.ActorType == EActorType::NPC) add(NpcUintQueue, user.npcId);
    if (user.ActorType == EActorType::MONSTER) add(MonUintQueue, user.monsterId);
}

void UnitSpawner::LoadUnitQueue()
{
    constexpr float fpsValue = 15;
    // Below 15 frames a second nothing is made. Otherwise it is one a frame, or whenSilent in
    // silent mode: five waiting players then go three at a time, three waiting players one at a
    // time.
    const auto most = [](size_t whenSilent) -> size_t
    { return ZPingNet::fps < fpsValue ? 0 : (DataManager::silent ? whenSilent : 1); };

    // Each branch returns, so a later queue waits until all earlier ones are empty. Units are
    // deleted only when none is left to be made.
    if (!PlayerUintQueue.empty()) return Create(PlayerUintQueue, most(PlayerUintQueue.size() >= 4 ? 3 : 1));
    if (!PetUintQueue.empty()) return Create(PetUintQueue, most(2));
    if (!NpcUintQueue.empty()) return Create(NpcUintQueue, most(2));
    // Monsters are also held to one in 0.1 s. The timer counts only in frames where it is their
    // turn.
    if (!MonUintQueue.empty()) return Create(MonUintQueue, IsDue(createMonTime, 0.1f) ? most(1) : 0);
    if (!HandDeleteQueue.empty())
    {
        const int64_t entityId = HandDeleteQueue.front();
        HandDeleteQueue.pop_front();
        return scene.DeleteUnit(scene.GetUnit(entityId));
    }
    for (size_t left = 5 * most(1); left > 0 && !ItemQueue.empty(); --left) ItemQueue.pop_front();
}

void UnitSpawner::Create(Queue& queue, size_t most)
{
    for (; most > 0 && !queue.empty(); --most)
    {
        // Copied, since pop_front destroys the entry. Entries skipped below still count towards
        // most.
        const UnitLoadData entry = queue.front();
        queue.pop_front();
        const UserPtr user = Users::Instance().GetUnitUser(entry.entityId);
        if (!user) continue;
        // It may have left the view while it waited. Clearing isLoad then lets a later check queue
        // it again.
        user->isLoad = IsInView(user->pos);
        if (user->isLoad)
            scene.AddUint(entry.entityId, FigureOf(user->ActorType), entry.proId, CampOnTileMap(*user), user->ActorType,
                          {user->pos, user->dir});
        else
            Debuge::Log(fmt::format("创建怪物dsfwf={}", entry.entityId));
    }
}

void UnitSpawner::ClearUnitLoadQueue() { PlayerUintQueue = PetUintQueue = NpcUintQueue = MonUintQueue = {}; }

void UnitSpawner::UnitTempLeaveSight(int64_t entityId)
{
    // Only queues the deletion, so a unit that comes back before its turn is kept. The player's
    // own unit is never queued.
    if (entityId != Users::Instance().EntityId) HandDeleteQueue.push_back(entityId);
}

void UnitSpawner::ReleaseItemEntity(int64_t entityId)
{
    const auto item = Users::Instance().GetItem(entityId);
    // The handle is emptied as its object goes back, so the record can't hold on to something the
    // pool may lend to another.
    for (Handle<SceneObject>* object : {&item->itemObj, &item->effectObj})
        PoolManager::Instance().ReleasePool(std::exchange(*object, nullptr).Get());
    item->isLoad = false;
}

bool UnitSpawner::IsCantCreateNearestDistanceItem(int64_t entityId)
{
    const auto item = Users::Instance().GetItem(entityId);
    if (item->entityId != 0 && IsInView(item->pos)) return true;
    item->isLoad = false;
    return false;
}

Routine UnitSpawner::BeforeHandLoadUnit()
{
    static constexpr const char* paths[] = {"Model/Unit/Unit", "Model/Unit/Monster", "Model/Unit/Npc"};
    // All 33 objects, three in each of 11 rounds, are held to the end. One given back early could
    // be handed out again by the next GetPool, and the pool would end up smaller.
    std::vector<Handle<SceneObject>> made;
    for (int32_t round = 0; round < 11; ++round)
    {
        for (const char* path : paths)
            if (made.emplace_back(PoolManager::Instance().GetPool(path))) made.back()->SetActive(false);
        co_await NextFrame();
    }
    for (const Handle<SceneObject>& object : made) PoolManager::Instance().ReleasePool(object.Get());
}
