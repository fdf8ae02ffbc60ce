/*
 * Keeps the units of a scene by entity id, makes them, steps them once a frame and takes them
 * away. A Load method picks family, id and camp, and LoadUnit adds position and direction from the
 * record in Users, so that record has to be filled in before its unit is loaded. AddUint then
 * replaces a unit of the same id, files the new one by camp and announces it. UIDUnitDict holds
 * the units, while the camp lists and the character are handles beside it. Removal starts at
 * DestoryUnit and ends in DeleteUnitDict, which the unit itself calls.
 */
#include "battle/scene/ZTInput.h"

#include "assets/PoolManager.h"
#include "battle/effects/flight/ZEffect.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/MapPointer.h"
#include "battle/scene/UnitSpawner.h"
#include "battle/scene/Users.h"
#include "battle/units/kinds/NewUnit.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/skills/UBTTree.h"
#include "common/ZTTimer.h"
#include "engine/Guarded.h"
#include "engine/Random.h"
#include "engine/scene/Scene.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"

COMPONENT(ZTInput)

ZTInput::ZTInput() : spawner(std::make_unique<UnitSpawner>(*this)), pointer(std::make_unique<MapPointer>(*this)) {}
ZTInput::~ZTInput() = default;

void ZTInput::End()
{
    HandDeleteAllUnit();
    ZEffect::Instance().Clear();
    Users::Instance().AllRemove();
}

void ZTInput::OnUpdate()
{
    ZBTTreeManager::Instance().Update();
    ZTTimer::Instance().Step();
    UpdateUnits();
    ZEffect::Instance().Update();
    spawner->CheckNearbyUser();
    spawner->LoadUnitQueue();
    pointer->Update();
}

// The raw pointer stays good when a unit removes itself during its own step, because
// DeleteUnitDict hands the shared pointer to Scene::FreeLater.
void ZTInput::UpdateUnits()
{
    // Units come and go meanwhile: the map leaves out both.
    for (const auto& [entityId, unit] : UIDUnitDict) Guarded("a unit", [stepped = unit.get()] { stepped->Update(); });
}

Unit* ZTInput::GetUnit(int64_t entityId) const
{
    const auto found = UIDUnitDict.find(entityId);
    return found == UIDUnitDict.end() ? nullptr : found->second.get();
}

Unit* ZTInput::FindUnit(int64_t entityId) { return FindInstance() ? Instance().GetUnit(entityId) : nullptr; }

std::vector<Unit*> ZTInput::GetUnitList(EBattleCamp camp) const
{
    std::vector<Unit*> units;
    for (const auto& [entityId, unit] : UIDUnitDict)
        if (unit->Camp == camp && entityId != Users::Instance().EntityId) units.push_back(unit.get());
    return units;
}

// The cast is unchecked. It relies on NewUnit making a MainUint for EActorType::PLAYER, the type
// that LoadMainUnit passes.
MainUint* ZTInput::mainUint() const { return static_cast<MainUint*>(character.Get()); }

// The counter is raised before it is returned, so the first id is 2. It runs on from scene to
// scene.
int64_t ZTInput::GetGUID()
{
    static int64_t GUIDStart = 1;
    return ++GUIDStart;
}

int64_t ZTInput::GetGameTag()
{
    static int64_t GameTag = 0;
    return ++GameTag;
}

int32_t ZTInput::GetRandomGUID() { return Random::Range(1, INT32_MAX); }

// When NewUnit gives none, a unit that already has this id is left alone. Past that check the old
// one is gone, even if the new one then fails to load.
Unit* ZTInput::AddUint(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType,
                       const ZTransform& placement)
{
    const std::shared_ptr<Unit> unit = NewUnit(guid, type, id, camp, actorType);
    if (!unit) return nullptr;
    DeleteUnit(GetUnit(guid)); // else its figure would stand there for ever
    unit->Load(placement);
    if (!unit->Obj)
    {
        Debuge::LogError(fmt::format("加载单位是空{}", guid));
        return nullptr;
    }
    // Only a unit with a scene object gets this far. Camps C and D go into neither camp list.
    UIDUnitDict.insert_or_assign(guid, unit);
    if (camp == EBattleCamp::B)
        EnemyUnitList.emplace_back(unit.get());
    else if (camp != EBattleCamp::C && camp != EBattleCamp::D)
        OwnerUnitList.emplace_back(unit.get());
    // Sent last, so that a listener can already find the unit by its id.
    PlayerManager::Send("CreateUnitFinishEvent", {guid});
    return unit.get();
}

// An unknown id gives a blank record, so the unit is then placed by that record's initial values.
Unit* ZTInput::LoadUnit(int64_t entityId, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
{
    const UserPtr user = Users::Instance().GetUser(entityId);
    return AddUint(entityId, type, id, camp, actorType, {user->pos, user->dir});
}

// After a failed load the handle stays empty, and the next call tries again.
void ZTInput::LoadMainUnit()
{
    if (character) return;
    selectSkillID = 0;
    character = LoadUnit(Users::Instance().EntityId, UnitFamily::person, 0, EBattleCamp::F, EActorType::PLAYER);
    pointer->CancelPress();
}

// Loading again would have AddUint replace the unit, so one that is already there gets the event
// instead.
void ZTInput::LoadOrRevive(int64_t entityId, EActorType actorType)
{
    if (GetUnit(entityId)) return PlayerManager::Send("ReviveUnitEvent", {entityId});
    const UserPtr user = Users::Instance().GetUser(entityId);
    LoadUnit(entityId, UnitFamily::person, user->heroId, user->camp, actorType);
}

void ZTInput::LoadHeroUnit(int64_t entityId) { LoadOrRevive(entityId, EActorType::HERO); }
void ZTInput::LoadWarBeastUnit(int64_t entityId) { LoadOrRevive(entityId, EActorType::WarBeast); }

// Null has three causes: the unit is there already, its kind has no class, or it got no scene
// object.
Unit* ZTInput::LoadTroop(int64_t entityId, EActorType actorType)
{
    const UserPtr user = Users::Instance().GetUser(entityId);
    return GetUnit(entityId) ? nullptr
                             : LoadUnit(entityId, UnitFamily::monster, user->monsterId, user->camp, actorType);
}

Unit* ZTInput::LoadSoldierUnit(int64_t entityId) { return LoadTroop(entityId, EActorType::SOLDIER); }
void ZTInput::LoadMonUnit(int64_t entityId) { LoadTroop(entityId, EActorType::SLGMon); }

void ZTInput::LoadBaseCampUnit(int64_t entityId)
{
    if (GetUnit(entityId)) return;
    Debuge::Log(fmt::format("阵营={}", EnumName(Users::Instance().GetUser(entityId)->camp)));
    LoadTroop(entityId, EActorType::BASECAMP);
}

// Unlike the troops, an NPC whose id is in use is not skipped: AddUint replaces it.
Unit* ZTInput::LoadCityNpcUnit(int64_t entityId, int32_t proId)
{
    return LoadUnit(entityId, UnitFamily::npc, proId, EBattleCamp::C, EActorType::NPC);
}

Unit* ZTInput::LoadSolider(int32_t modid, EBattleCamp camp, EJobType job, Vector2 place,
                           const std::vector<Vector2>& path)
{
    // The path needs at least five points. With fewer, at() throws before a record is made.
    const Vector2 goal = path.at(4);
    const UserPtr user = Users::Instance().AddUser(GetGUID());
    user->ActorType = EActorType::SOLDIER;
    user->JobType = job;
    user->camp = camp;
    user->monsterId = modid;
    user->CityPos(place.x, place.y);
    user->SetHp(1000, 0);
    for (const EAttr attr : {EAttr::Walk, EAttr::AttackInterval, EAttr::Maxhp}) user->SetAttValue(attr, 1000);

    Unit* soldier = LoadSoldierUnit(user->entityId);
    if (!soldier) return nullptr;
    // The goal is held by value, since the caller's path may be gone when this runs.
    soldier->After(4,
                   [this, user, goal]
                   {
                       // The direction has to be worked out first, while the record still has the
                       // starting position; the next call overwrites it with the goal.
                       user->dir = MapManage::GetUnitPointOri(user->pos.Flat(), goal);
                       user->CityPos(goal.x, goal.y);
                       UintWalkToTargetPoint(*user);
                   });
    return soldier;
}

// The entry in UIDUnitDict is not touched here; it goes when the unit calls DeleteUnitDict.
void ZTInput::DestoryUnit(Unit& unit)
{
    Debuge::Log("删掉单位=" + unit.actorName);
    unit.Destory();
}

void ZTInput::DeleteUnit(Unit* unit)
{
    if (unit) DestoryUnit(*unit);
}

void ZTInput::HandDeleteAllUnit()
{
    for (const auto& [entityId, unit] : UIDUnitDict) Guarded("a unit", [&] { DestoryUnit(*unit); });
}

void ZTInput::DeleteUnitDict(int64_t entityId)
{
    if (!UIDUnitDict.contains(entityId)) return;
    // The shared pointer is passed on before the erase, which could otherwise free the unit while
    // its own code is still running.
    Scene::FreeLater(UIDUnitDict.at(entityId));
    UIDUnitDict.erase(entityId);
    // Empty handles are dropped along with this unit's; testing for them first keeps GUID from
    // being read through one.
    for (auto* camp : {&EnemyUnitList, &OwnerUnitList})
        std::erase_if(*camp, [entityId](const Handle<Unit>& unit) { return !unit || unit->GUID == entityId; });
}

void ZTInput::UnitLeaveSight(int64_t entityId)
{
    if (GetUnit(entityId)) spawner->UnitTempLeaveSight(entityId);
}
