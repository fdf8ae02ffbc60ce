/*
 * Takes a unit from its creation through loading and the steps of each frame to its end. Load
 * takes a scene object from the pool and binds it to the unit, and Init then builds the helpers
 * and fills them in a fixed order. Dispose clears the looks but keeps the object, so a unit can
 * still be reborn after it; Destory also gives the object back and ends the unit for good. Update
 * looks at isDestroyed, isDispose and deadTime to decide how much still runs.
 */
#include "assets/PoolManager.h"
#include "audio/ZTAudio.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/control/BattleManage.h"
#include "battle/control/UnitControl.h"
#include "battle/looks/card/UintBehaviour.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "battle/units/UnitPathFinding.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"

namespace
{
constexpr const char* personTemplate = "Model/Unit/Unit";

const char* TemplateOf(const Unit& unit)
{
    // The order matters: the camp goes before the actor type, and that before unitType, which only
    // decides for what is left.
    if (unit.Camp == EBattleCamp::F) return "Model/Unit/MainUnit";
    if (unit.ActorType == EActorType::HERO || unit.ActorType == EActorType::WarBeast) return "Model/Unit/HeroUnit";
    if (unit.ActorType == EActorType::SOLDIER) return "Model/Unit/SoldierUnit";
    if (unit.ActorType == EActorType::SLGMon) return "Model/Unit/MonUnit";
    if (unit.unitType == 2) return "Model/Unit/Monster";
    return unit.unitType == 3 ? "Model/Unit/Npc" : personTemplate;
}
} // namespace

Unit::Unit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp)
    : IUnitCharacter(id, guid), UnitMovement(*this), UnitTargets(*this), mUser(Users::Instance().GetUser(guid)),
      Camp(camp), unitType(type)
{
    curHaveClothingId = haveClothingId = id;
}

// The helpers made in InitData are destroyed here, where their types are known in full.
Unit::~Unit() = default;

void Unit::Load(const ZTransform& data)
{
    isDispose = false;
    Obj = LoadObject();
    // Without an object Init never runs and the helpers stay null, which is why Dispose and
    // StopPathFinding test for them.
    if (!Obj) return;
    StopOwnSound(); // of its last user
    mBornParam = data;
    mBehaviour = &Obj->GetOrAdd<UintBehaviour>();
    mBehaviour->SetUnit(*this);
    // In the city the place is taken as given; elsewhere it passes through GetMovePosition first.
    SetPos(Surroundings::IsCity() ? data.Position : Vector3(MapManage::GetMovePosition(data.Position.Flat())));
    SetOrientation(data.Orientation);
    Init();
}

SceneObject* Unit::LoadObject() const
{
    PoolManager* pool = PoolManager::FindInstance();
    if (!pool) return nullptr;
    SceneObject* object = pool->GetPool(TemplateOf(*this));
    // When the pool has nothing for the special template, the unit appears as an ordinary person.
    return object ? object : pool->GetPool(personTemplate);
}

void Unit::Init()
{
    FindLayers(*Obj, ActorType == EActorType::PLAYER);
    FindComponent();
    // Must come before InitAttr, which reads the buffs and refreshes the card.
    InitData();
    InitUnitData();
    InitFeature();
    InitEasyEquit();
    InitAttr(true);
    InitFSM();
    AddCommands();
    InitBuff();
    InitState();
    InitSkill();
    FinallyInit();
}

void Unit::InitData()
{
    mUnitPathFinding = std::make_unique<UnitPathFinding>(*this);
    mUnitAnimation = std::make_unique<UnitAnimation>(*this);
    mActorSkill = std::make_unique<UnitSkill>(*this);
    mActorBuff = std::make_unique<UnitBuff>(*this);
    mUnitCard = std::make_unique<UnitCard>(*this);
}

void Unit::FinallyInit() { mUnitCard->Start(); }

void Unit::Update()
{
    constexpr float secondsOfDying = 5;
    if (isDestroyed) return;
    // A dead unit has five seconds to play its fall; after that its card and animation rest. For
    // the living deadTime stays 0.
    if (deadTime < secondsOfDying)
    {
        mUnitCard->Update();
        mUnitAnimation->Step();
    }
    if (IsDead()) deadTime += Time::DeltaSeconds();
    if (IsDead() || isDispose) return;

    mUnitPathFinding->Update();
    // After the way has been followed, so that what waited for the end of a step runs in the same
    // frame, and before the state machine steps.
    EndSteps();
    if (seenBuffBits != mUser->tstampState) FollowForbidMove();
    mMachine->Step();
    mActorBuff->Update();
}

void Unit::Dispose()
{
    // A second call does nothing, and neither does one for a unit whose helpers were never made.
    if (std::exchange(isDispose, true) || !mUnitCard) return;
    mUnitCard->Clear();
    mActorBuff->Clear();
    if (mBehaviour) mBehaviour->Clear();
    mUnitAnimation->Clear();
    // Colour, transparency and grey belong to the object, which may go to another unit next.
    BuffShowColor("FFFFFF");
    ImageTransparency(1);
    ShowGreyColor(false);
    PlayerManager::Send("UnitDisposeEvent", {GUID});
    Deselect();
}

void Unit::Deselect() const
{
    if (const auto battle = BattleManage::Instance().mCombatAIState) battle->RemoveSelect(GUID);
}

void Unit::Destory()
{
    if (std::exchange(isDestroyed, true)) return;
    // Leaving the dictionary of ZTInput may drop the last reference, and members are still used
    // after that. The dictionary entry goes only if it is this very unit, not another under the
    // same GUID.
    const std::shared_ptr<Unit> kept = weak_from_this().lock();
    Guarded("Unit::Destory",
            [&]
            {
                Dispose();
                // Dispose may have returned early, without getting that far.
                Deselect();
                mMsgMesh.Clear();
                mActorEffects.reset();
                mBaseFeatures.reset();
                ReleaseObject();
            });
    // Even after a failure: it must not be stepped or found again.
    if (ZTInput::FindUnit(GUID) == this) ZTInput::Instance().DeleteUnitDict(GUID);
    // From here on late calls find no object: Pos gives zero and SetPos does nothing.
    Obj = nullptr;
    mBehaviour = nullptr;
    mUser->isLoad = false;
    EndLife();
}

void Unit::ReleaseObject()
{
    if (!Obj) return;
    if (mUnitControl) mUnitControl->CancelSelectUnitEffect();
    // Looked up before ClearLayers. The bubble goes back to the pool by itself, ahead of the body,
    // or the next user of the body would get it too.
    SceneObject* bubble = F_Total ? F_Total->Find("F_UINpcChat") : nullptr;
    // The hiding is undone, so that the next user of the object can be seen.
    UnitHideBody(false);
    UnitNoViewHideBody(false);
    ClearLayers();
    PoolManager* pool = PoolManager::FindInstance();
    if (!pool) return;
    if (bubble) pool->ReleasePool(bubble);
    pool->ReleasePool(Obj.Get());
}

std::shared_ptr<ZTTimer::Timer> Unit::After(float seconds, std::function<void()> call)
{
    return ZTTimer::Instance().Register(seconds, std::move(call), 1, this);
}

void Unit::Cancel(std::shared_ptr<ZTTimer::Timer>& timer)
{
    // The caller's pointer is emptied at once, so cancelling twice, or with no timer, does no
    // harm.
    if (const auto running = std::exchange(timer, nullptr)) running->isOver = true;
}

RunningRoutine Unit::StartCoroutine(Routine routine)
{
    return mBehaviour ? mBehaviour->DoCoroutine(std::move(routine)) : RunningRoutine{};
}

void Unit::StopAllCoroutines()
{
    if (mBehaviour) mBehaviour->StopAllCoroutine();
}

void Unit::StopOwnSound() const
{
    if (ZTAudio* audio = ZTAudio::FindInstance(); audio && Obj) audio->StopOwnEffectAudio(Obj.Get());
}
