#pragma once

#include "battle/siege/BattleManager.h"

/// Cuts the sides of a siege into groups, for a scene that sends its soldiers in formations. GateWallUpdate sends them
/// one by one instead.
class WavePlanner
{
public:
    struct SoldierData
    {
        Handle<SceneObject> bornPoint; // none for defenders
        Vector2 bornPos;
        Ecs::ObjectKindEnum kindEnum{};
        AnimatoinEnum animEnum{};
        int32_t count = 0;
        int64_t city = 0;
        BattleManager::Side type{};
        BattleType camp{};
    };
    struct TheGreatWallSolder
    {
        Vector2 SoldierPos;
        Entity SoldierEntity{};
    };

    int32_t attCount = 120; // attackers that a wave should have
    int32_t OwnCatapult = 0, EnemyCatapult = 0;

    /// Groups of random kinds, at the scene's birth points in turn.
    std::vector<SoldierData> BeginOffensiveSoldier();
    /// A group of each kind.
    std::vector<SoldierData> BeginDefendSoldier();
    /// Gives defending catapults their places.
    void BeginCreateSoldier(SoldierData& soldiers);

    /// Fills SoldierPositionList: the ranks at each birth point.
    void SetSoldierPositionList();
    std::map<const SceneObject*, std::vector<Vector3>> SoldierPositionList;
    void SetCombatSoldersData(int32_t invadePoint, Vector2 pos) { CombatSolders[invadePoint].push_back({pos}); }
    std::map<int32_t, std::vector<TheGreatWallSolder>> CombatSolders;

private:
    void PlanAttack(const CombatCitySoldier& source, bool isPlayer, std::vector<SoldierData>& groups);

    int32_t planned = 0;
    size_t cIndex = 0;
};
