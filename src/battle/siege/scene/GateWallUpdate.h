#pragma once

#include "battle/siege/BattleManager.h"
#include "framework/events/MsgMesh.h"
#include "framework/managers/ZBaseController.h"

/// Leads a siege while its scene is loaded: sends the first waves, counts the fallen, replaces them from the reserves
/// and says when it is over.
class GateWallUpdate final : public ZBaseController<GateWallUpdate>
{
public:
    /// The first value of "CombatResultEvent"; the second is the camp.
    enum Happening : int32_t
    {
        FlagFell = 1,
        SoldierFell,
        TimeIsOver
    };
    /// Of one kind from one city. No army is that large, but a server could say so.
    static constexpr int32_t mostInReserve = 100'000;

    /// The first waves of both sides set out.
    void LoadInvadeSoldier();
    /// Those whom the record has of an enemy city beyond `before` join the reserves.
    void JoinEnemy(int64_t cityId, const CombatCitySoldier::Soldiers& before);

    void OnStart() override;
    void OnUpdate() override;

    /// Those of one side who aren't on the field yet.
    struct Reserves
    {
        Ecs::CampEnum camp;
        BattleManager::Reserve soldiers{}, catapults{};

        void Add(const CombatCitySoldier& from, AnimatoinEnum kind, int32_t count);
        void Shuffle();
        BattleManager::Side Side() const;
        bool Attacks() const;
    };
    Reserves mOwners{Ecs::CampEnum::Owner}, mEnemys{Ecs::CampEnum::Enemy};

private:
    struct TempSoldier
    {
        AnimatoinEnum aEnum;
        Ecs::CampEnum camp;
    };
    Reserves& ReservesOf(Ecs::CampEnum camp) { return camp == Ecs::CampEnum::Enemy ? mEnemys : mOwners; }

    void LoadOffensiveSoldier(Reserves& side);
    void LoadDefendSoldier(Reserves& side);
    Routine BeginLoadSoldier(const Reserves& side, BattleManager::Reserve soldierList);
    void BeginCreateSoldier(const Reserves& side, const CombatSoldierInfo& soldier);

    void UpdateSolderCount(int64_t city, Ecs::CampEnum camp, AnimatoinEnum aEnum, Vector2 pos);
    void LoadBattleSoldier(TempSoldier fallen);
    void CombatResult(int32_t index, Ecs::CampEnum camp);

    MsgMesh mMsgMesh{this};
    bool hasSiege = false;              // when the scene started
    std::vector<TempSoldier> tempQueue; // fallen since the last replacements
    float t = 0;                        // seconds since then
    size_t cIndex = 0;                  // the place of the defenders' next catapult
};
