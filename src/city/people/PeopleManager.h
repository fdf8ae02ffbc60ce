#pragma once

#include "city/entities/Components.h"
#include "framework/events/MsgMesh.h"
#include "framework/managers/ZBaseController.h"
#include "records/saves/Buildings.h"

class ZPathPoint;

// A new walker is a row in hore.csv and a line of FIGURE_KINDS; cast.rules says what he looks like. BUILDING_KINDS names
// the building that he is seen walking from.

/// Makes the city look inhabited: every few seconds the buildings near the camera may send somebody out. It also saves
/// what has changed once a minute. How a walker gets anywhere stands in Routes.h, Porters.h and Gatherers.h.
class PeopleManager final : public ZBaseController<PeopleManager>
{
public:
    using MoveType = Ecs::WorkerMoveType::MoveType;

    // ---- Way points that come with the scene; any of them may be missing.
    Handle<SceneObject> zpathpoint, invaderzpathpoint; // their children: those of wild animals, and of invaders
    Handle<SceneObject> gatewallzpp;                   // on the great wall

    MEMBERS(zpathpoint, invaderzpathpoint, gatewallzpp)

    std::map<int64_t, Handle<ZPathPoint>> gatewalldict; // the walks of the gates
    std::map<int64_t, Entity> SummonWorkerList;         // by building

    void Init() override;
    void End() override;

    /// Gives each building its turn.
    void BeginLoop();
    /// Calls once, unless the scene has ended by then.
    void After(float seconds, std::function<void()> call);
    /// Calls when the timer of that id is due, which it is every few seconds.
    void AnimationQueue(int64_t id, const std::function<void()>& action);

    void AddGateWallPath(int64_t id, ZPathPoint& ways);
    /// Lets a soldier walk that way, when it is the gate's turn.
    void OnGateWallSoldier(int64_t id, Vector2 start, const std::vector<Vector2>& wayList, AnimatoinEnum animType,
                           MoveType moveType, int32_t heroid, float speed);

    // ---- The soldiers of marches, outside the walls (MarchFigures.cpp)
    void InitAidSoldierPos();
    /// Aid that has just arrived walks from the edge of the map to its camp.
    void MarchIn(int32_t cityId);
    void SoldierPointToPointMove(Vector2 start, Vector2 end, AnimatoinEnum animType, int32_t cityId);
    void SoldierBackCityMove(Vector2 end, int32_t cityId);

private:
    using Kinds = DataHaveBuildingInfo;

    /// Whether the building's one timer has run out and it is near the camera; the timer then begins anew.
    bool IsItsTurn(int64_t id);
    /// Whether the one timer of that id has run out. The first time it is set to 5 to 9 seconds.
    bool IsDue(int64_t id, int32_t leastNext, int32_t belowNext);
    void PeopleFindPathToLabour(const Kinds::Crop& farm, MoveType moveType);
    void FisherAnimation(const Kinds::FishingPort& port);
    void TradeCaravanMove(const Kinds::TradingPost& post);

    MsgMesh mMsgMesh{this};
    std::map<int64_t, std::vector<int64_t>> WorkStDict; // by building: when its walkers are due, in server time
    std::map<int32_t, std::vector<Entity>> citySoldierEntitys;
};
