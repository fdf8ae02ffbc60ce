/*
 * Runs the course of a siege. OnStart turns the record's armies into shuffled reserves, one entry
 * for each soldier, and has the wall manned; LoadInvadeSoldier moves the first waves out of them
 * and lets them appear one by one. Each death that is reported raises the losses in the record and
 * waits in a queue, which OnUpdate empties at intervals by sending replacements. CombatResult
 * decides from the flag, the clock and the fallen whether the end panel opens. Both sides share
 * the same code, and Attacks tells them apart.
 */
#include "battle/siege/scene/GateWallUpdate.h"

#include "battle/siege/scene/Places.h"
#include "battle/siege/Settlement.h"
#include "battle/siege/SiegeRecord.h"
#include "city/entities/ECSAnimation.h"
#include "common/Collections.h"
#include "common/Sprites.h"
#include "engine/time/Time.h"
#include "framework/window/SceneManager.h"
#include "save/RoleManager.h"

COMPONENT(GateWallUpdate)

namespace
{
constexpr const char* kEndPanel = "UIPanel/QPH/CombatEndPanel";

Ecs::ObjectKindEnum KindOf(const CombatSoldierInfo& soldier) { return BattleManager::GetSoldierKind(soldier.animEnum); }
bool Marches(const CombatSoldierInfo& soldier) { return KindOf(soldier) != Ecs::ObjectKindEnum::WallSoldier; }

void TakeFromFront(BattleManager::Reserve& reserve, int32_t count, BattleManager::Reserve& wave)
{
    // Asking for 30 of a reserve of 12 moves all 12, and a negative count moves none.
    const auto end = reserve.begin() + std::clamp<int64_t>(count, 0, std::ssize(reserve));
    wave.insert(wave.end(), reserve.begin(), end);
    reserve.erase(reserve.begin(), end);
}

void PutOnField(const GateWallUpdate::Reserves& side, const CombatSoldierInfo& soldier, Vector2 pos,
                AnimatoinDirEnum facing)
{
    // A soldier without a city is logged and not put on the field.
    if (soldier.cityId == 0)
        return Debuge::Log(fmt::format("等于0={} state={}", NameOf(soldier.animEnum), int32_t{side.Side()}));
    const BattleType role = side.Attacks() ? BattleType::Offensive : BattleType::Defense;
    BattleManager::Instance().LoadInvadeSoldier(KindOf(soldier), soldier.animEnum, pos, facing, side.Side(),
                                                static_cast<int32_t>(role), soldier.cityId, soldier.marchId);
}
} // namespace

void GateWallUpdate::Reserves::Add(const CombatCitySoldier& from, AnimatoinEnum kind, int32_t count)
{
    auto& list = BattleManager::GetSoldierKind(kind) == Ecs::ObjectKindEnum::Catapult ? catapults : soldiers;
    // One entry for each soldier. The lower bound matters too: JoinEnemy passes a difference,
    // which may be negative and then adds nobody.
    list.insert(list.end(), std::clamp(count, 0, mostInReserve), {from.cityId, kind, from.marchId});
}

void GateWallUpdate::Reserves::Shuffle()
{
    soldiers = ZCommonFunction::RandomSortList(std::move(soldiers));
    catapults = ZCommonFunction::RandomSortList(std::move(catapults));
}

BattleManager::Side GateWallUpdate::Reserves::Side() const
{
    return camp == Ecs::CampEnum::Owner ? BattleManager::OwnSide : BattleManager::EnemySide;
}

bool GateWallUpdate::Reserves::Attacks() const
{
    // When the player attacks, this is true of the Owner camp; when he defends, both sides of the
    // comparison are false for the Enemy camp, so it is true of that one.
    return SiegeRecord::PlayerAttacks() == (camp == Ecs::CampEnum::Owner);
}

void GateWallUpdate::OnStart()
{
    hasSiege = SiegeRecord::IsRunning();
    const auto muster = [](const StrongholdInfo::Side& side, Reserves& reserves)
    {
        for (const auto& [key, entry] : side)
            for (const auto& [kind, count] : entry->SoldierTotalValue) reserves.Add(*entry, kind, count);
        reserves.Shuffle();
    };
    if (hasSiege)
    {
        muster(SiegeRecord::Info().OwnerCityDict, mOwners);
        muster(SiegeRecord::Info().EnemyCityDict, mEnemys);
    }
    mMsgMesh.RegEvent("CombatUpdateSolierCountEvent",
                      [this](const Args& args)
                      {
                          if (args.Count() == 0) return;
                          UpdateSolderCount(args.Get<int64_t>(0), args.Get<Ecs::CampEnum>(1),
                                            args.Get<AnimatoinEnum>(2), args.Get<Vector2>(3));
                      });
    mMsgMesh.RegEvent("CombatResultEvent",
                      [this](const Args& args)
                      {
                          if (args.Count() > 0) CombatResult(args.Get<int32_t>(0), args.Get<Ecs::CampEnum>(1));
                      });
    // Must follow the muster, since the defenders' list is empty before it. The defenders are the
    // enemies if the player attacks, else his own men.
    BattleManager::Instance().LoadWallSoldier((mOwners.Attacks() ? mEnemys : mOwners).soldiers);
}

void GateWallUpdate::JoinEnemy(int64_t cityId, const CombatCitySoldier::Soldiers& before)
{
    const StrongholdInfo::Side& enemies = SiegeRecord::Info().EnemyCityDict;
    if (!hasSiege || !enemies.contains(cityId)) return;
    const CombatCitySoldier& army = *enemies.at(cityId);
    // Only the growth joins: with 50 in the record and 30 in `before`, 20 are added. A kind that
    // `before` doesn't have joins in full. Those already mustered would otherwise be counted
    // twice.
    for (const auto& [kind, count] : army.SoldierTotalValue)
        mEnemys.Add(army, kind, count - (before.contains(kind) ? before.at(kind) : 0));
    mEnemys.Shuffle();
}

// ---- The first waves

void GateWallUpdate::LoadInvadeSoldier()
{
    LoadOffensiveSoldier(mOwners.Attacks() ? mOwners : mEnemys);
    LoadDefendSoldier(mOwners.Attacks() ? mEnemys : mOwners);
}

void GateWallUpdate::LoadOffensiveSoldier(Reserves& side)
{
    BattleManager::Reserve wave;
    // The catapults go into the wave first and so appear before the soldiers.
    TakeFromFront(side.catapults, BattleManager::Instance().catapultCount, wave);
    TakeFromFront(side.soldiers, BattleManager::Instance().soldierCount, wave);
    StartRoutine(BeginLoadSoldier(side, std::move(wave)));
}

void GateWallUpdate::LoadDefendSoldier(Reserves& side)
{
    BattleManager::Reserve wave;
    TakeFromFront(side.catapults, BattleManager::Instance().defCatapultCount, wave);
    int32_t wanted = BattleManager::Instance().defSoldierCount;
    // Goes from the back and leaves the wall's soldiers in the reserve. With marcher, wall
    // soldier, marcher and two wanted, it takes the last, passes over the middle one and takes the
    // first. `erase` gives the place after the gap, so the next step down lands on the entry
    // before it.
    for (auto soldier = side.soldiers.end(); soldier != side.soldiers.begin() && wanted > 0;)
    {
        if (!Marches(*--soldier)) continue;
        wave.push_back(*soldier);
        soldier = side.soldiers.erase(soldier);
        --wanted;
    }
    StartRoutine(BeginLoadSoldier(side, std::move(wave)));
}

// The list is taken by value because the routine goes on after its caller has returned. `side` may
// be a reference, as it is one of this object's own reserves. With 0.2 seconds after each soldier,
// a wave of 30 takes about 6 seconds.
Routine GateWallUpdate::BeginLoadSoldier(const Reserves& side, BattleManager::Reserve soldierList)
{
    for (const CombatSoldierInfo& soldier : soldierList)
    {
        BeginCreateSoldier(side, soldier);
        co_await Seconds(0.2f);
    }
}

void GateWallUpdate::BeginCreateSoldier(const Reserves& side, const CombatSoldierInfo& soldier)
{
    const Vector2 home = BattleManager::Instance().mDefendBornPoint;
    if (!side.Attacks())
    {
        const bool isCatapult = KindOf(soldier) == Ecs::ObjectKindEnum::Catapult;
        // A catapult for which no emplacement is found stands exactly on the defenders' born
        // point; soldiers are scattered around it.
        const Vector2 pos = isCatapult ? Places::NextEmplacement(cIndex).value_or(home) : Places::Jittered(home);
        return PutOnField(side, soldier, pos, ECSAnimation::RandomDir());
    }
    const SceneObject* bornPoint = Places::AnyBornPoint();
    if (!bornPoint) return;
    // Keeps the direction at 1 or above, whatever the born point's rotation gives.
    const AnimatoinDirEnum facing{std::max(1, ZCommonFunction::AnimDirection(bornPoint->Rotation()))};
    PutOnField(side, soldier, Places::Jittered(bornPoint->WorldPosition().Flat()), facing);
}

// ---- The fallen

void GateWallUpdate::UpdateSolderCount(int64_t city, Ecs::CampEnum camp, AnimatoinEnum aEnum, Vector2 pos)
{
    // The end panel has shown the losses: shots that were still flying don't count.
    if (!SiegeRecord::IsRunning() || SceneManager::Instance().GetActiveWindos(kEndPanel))
        return Debuge::Log("战斗结束了");
    if (!hasSiege) return;
    RoleManager::Instance().strongholdInfo.AddSaves();
    const bool isEnemy = camp == Ecs::CampEnum::Enemy;
    StrongholdInfo::Side& side = isEnemy ? SiegeRecord::Info().EnemyCityDict : SiegeRecord::Info().OwnerCityDict;
    // Someone from a city that the record doesn't have on this side changes no count and gets no
    // replacement.
    if (!side.contains(city))
    {
        if (isEnemy) Debuge::Log(fmt::format("敌人没有city={} CampEnum=Enemy  AnimatoinEnum={}", city, NameOf(aEnum)));
        return;
    }
    CombatCitySoldier& entry = *side.at(city);
    int32_t& lost = entry.SoldierLoseValue[aEnum];
    // Losses can't pass what the city brought: of 3 soldiers, a fourth report ends here, before
    // anything is queued or taken off the field's count.
    if (!entry.SoldierTotalValue.contains(aEnum) || lost >= entry.SoldierTotalValue.at(aEnum)) return;
    ++lost;
    tempQueue.push_back({aEnum, camp});
    const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(aEnum);
    BattleManager::Instance().MinusWarSoldierNumble(kind, ReservesOf(camp).Side());
    Places::Free(kind, ReservesOf(camp).Attacks(), isEnemy, pos);
}

void GateWallUpdate::OnUpdate()
{
    constexpr float interval = 5;
    // The clock also starts again when nobody has fallen, so a replacement comes at the next tick,
    // not a full interval after the death.
    if ((t += Time::DeltaSeconds()) <= interval) return;
    t = 0;
    if (tempQueue.empty()) return;
    // The queue is emptied before the loop, so a death reported while replacements are loaded
    // waits for the next round and can't disturb the iteration.
    for (const TempSoldier fallen : std::exchange(tempQueue, {})) LoadBattleSoldier(fallen);
    BataManager::Instance().BeginSaveData(); // nothing else saves here, and the game may be killed
}

void GateWallUpdate::LoadBattleSoldier(TempSoldier fallen)
{
    Reserves& side = ReservesOf(fallen.camp);
    const Ecs::ObjectKindEnum kind = BattleManager::GetSoldierKind(fallen.aEnum);
    if (kind == Ecs::ObjectKindEnum::WallSoldier) return BattleManager::Instance().NewLoadWallSoldier(side.soldiers);

    const bool isCatapult = kind == Ecs::ObjectKindEnum::Catapult;
    BattleManager::Reserve& reserve = isCatapult ? side.catapults : side.soldiers;
    if (reserve.empty() && !isCatapult) Debuge::Log(&side == &mEnemys ? "mEnemys没有了=" : "mOwners没有了=");
    // The replacement is the next in the shuffled list that marches, not necessarily one of the
    // fallen's kind. Wall soldiers ahead of him keep their place.
    const auto next = std::ranges::find_if(reserve, Marches);
    if (next == reserve.end()) return;
    // Asked before the reserve is touched: if there is no place, the soldier stays in it.
    const std::optional<Vector2> pos = Places::OfReplacement(side.Attacks(), isCatapult);
    if (!pos) return;
    PutOnField(side, *next, *pos, ECSAnimation::RandomDir());
    reserve.erase(next);
}

void GateWallUpdate::CombatResult(int32_t index, Ecs::CampEnum camp)
{
    if (!SiegeRecord::IsRunning()) return;
    const bool attacks = SiegeRecord::PlayerAttacks();
    const auto end = [](bool isWon, const char* reason)
    { SceneManager::Instance().ShowWindos(kEndPanel, {isWon ? Settlement::won : Settlement::lost, reason}); };

    // The flag is the defenders', so its fall wins for a player who attacks and loses for one who
    // defends. Running out of time is the reverse.
    if (index == FlagFell) end(attacks, attacks ? "敌军战旗已倒，守军投降。" : "我军战旗已倒，城池失守。");
    if (index == TimeIsOver) end(!attacks, attacks ? "时间已到，城池没有攻下。" : "时间已到，敌军退兵了。");
    // The death of a defender decides nothing here.
    if (index != SoldierFell || !ReservesOf(camp).Attacks()) return;
    // Invaders give up when nobody is left to come after them; the player fights to his last man.
    const StrongholdInfo::Side& own = SiegeRecord::Info().OwnerCityDict;
    // Looks at the reserves alone, so invaders still on the field don't delay the end. The
    // player's own attack is measured by the record's losses instead, which leaves his reserves
    // out of the question.
    if (!attacks && mEnemys.soldiers.empty() && mEnemys.catapults.empty()) end(true, "敌军后继无人，退兵了。");
    if (attacks && SiegeRecord::Lost(own) >= SiegeRecord::Brought(own)) end(false, "我军全军覆没。");
}
