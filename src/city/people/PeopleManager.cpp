/*
 * Gives the city's buildings their turns to send out walkers, and runs the timers and events that
 * this needs. One timer set up in Init calls BeginLoop, which goes through the owned buildings and
 * leaves the walking itself to Routes. WorkStDict holds, by building id, the server times at which
 * the next walkers are due. IsItsTurn and IsDue keep a single time there, a farm keeps one for
 * each labourer, and a fishing port also uses an empty list as a mark. Two of these ways applied
 * to the same id would share its times.
 */
#include "city/people/PeopleManager.h"

#include "city/entities/AddEntityManager.h"
#include "city/grid/BuildGridManager.h"
#include "city/paths/ZPathPoint.h"
#include "city/people/Gatherers.h"
#include "city/people/Routes.h"
#include "city/view/CameraMoveController.h"
#include "common/DialogManager.h"
#include "common/map/IsometricUtil.h"
#include "common/map/MapCommonMethod.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/WorldTables.h"
#include "engine/Guarded.h"
#include "engine/Random.h"
#include "save/Marches.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

COMPONENT(PeopleManager)

namespace
{
bool HasCome(int64_t time) { return ZCommonFunction::GetNetworkTime() >= time; }
/// At least `least` seconds from now, and fewer than `below`.
int64_t InSeconds(int32_t least, int32_t below)
{
    return ZCommonFunction::GetNetworkTime() + Random::Range(least, below);
}

/// In a window around the view, which grows faster than that.
bool IsNearCamera(const GridPoint& point)
{
    const CameraMoveController* camera = CameraMoveController::current();
    if (!camera) return false;
    // A size of 6 gives 6 * (3 * 0.8) = 14.4, cut to 14, so the window reaches 34 to either side
    // in x and 36 in y. At a size of 3 only the fixed 20 and 22 are left.
    const float reach = std::trunc(camera->mSize * ((camera->mSize - 3) * 0.8f));
    const Vector2 centre = IsometricUtil::GameCentrePoint(), game = MapCommonMethod::WroldToGameVector(point.world);
    return std::abs(game.x - std::trunc(centre.x)) <= reach + 20 &&
           std::abs(game.y - std::trunc(centre.y)) <= reach + 22;
}

bool IsAtCameraRange(int64_t id)
{
    // Measured in world units around the camera's centre, unlike the window above, which is in
    // game coordinates and grows with the view.
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    return point && CameraMoveController::current() &&
           (point->world - IsometricUtil::CameraCentrePoint()).Length() <= 10;
}

/// By a neighbouring city's `model` or `animal_model`; NONE for others.
AnimatoinEnum TradePeopleAnims(int32_t model)
{
    using enum AnimatoinEnum;
    constexpr AnimatoinEnum kinds[] = {WORKER12041, WORKER12042, WORKER12043, WORKER12044, WORKER12045,
                                       WORKER12046, WORKER12047, WORKER12048, WORKER12049};
    // The model's distance from 12041 is the index, so 12043 takes index 2, which is WORKER12043.
    // The table must stay complete and in this order.
    return model >= 12041 && model <= 12049 ? kinds[model - 12041] : NONE;
}

bool IsHunting(const DataHaveBuildingInfo::Building& building) { return building.isWork == 1 && !building.isHarvest; }

/// A hunter who rests sends nobody out, nor does a bazaar without stores.
bool IsQuiet(const DataHaveBuildingInfo::Building& building)
{
    if (const auto* bazaar = dynamic_cast<const DataHaveBuildingInfo::Bazaar*>(&building))
        return bazaar->Stores.empty();
    // For a building of another kind the cast gives null, so it is never quiet.
    return dynamic_cast<const DataHaveBuildingInfo::HuntsmanTent*>(&building) && !IsHunting(building);
}

/// Who is seen walking from the buildings of a kind.
struct Walker
{
    BuildingKind::Value home;
    AnimatoinEnum figure;
    int32_t row; // of the units
};
// Only a kind whose line carries a number after its record gets a row here. That number serves
// twice: 12020 would be pasted into WORKER12020 and also stand as the unit row.
constexpr Walker walkers[] = {
#define WALKER(CHILD_TYPE, KIND, RECORD, ...)                                                                          \
    __VA_OPT__({BuildingKind::KIND, AnimatoinEnum::WORKER##__VA_ARGS__, __VA_ARGS__}, )
    BUILDING_KINDS(WALKER)
#undef WALKER
};
} // namespace

void PeopleManager::Init()
{
    mMsgMesh.RegEvent("MarchBackCityEvent",
                      [this](const Args& args)
                      {
                          if (args.Count() == 0) return;
                          DialogManager::ShowTips("1666");
                          SoldierBackCityMove(Routes::merchantPoints(1), static_cast<int32_t>(args.Get<int64_t>(0)));
                      });
    mMsgMesh.RegAction<MarchRecord::March>("MarchEndEvent", [this](const MarchRecord::March& march)
                                           { MarchIn(static_cast<int32_t>(march->tagetCityId)); });
    mMsgMesh.RegTimer(
        [](Timer_Logic&)
        {
            Debuge::Log("save---");
            BataManager::Instance().BeginSaveData();
            return 60.0f;
        },
        180);
    mMsgMesh.RegTimer(
        [this](Timer_Logic&)
        {
            Guarded("the city's walkers", [this] { BeginLoop(); });
            return 3.0f;
        },
        3);
    // Aid that is camped by now stands there from the start; MarchIn brings in those whose arrival
    // is announced later.
    InitAidSoldierPos();
}

void PeopleManager::End()
{
    // Without the land's tree nothing is saved on the way out.
    if (BuildGridManager::Instance().mQuadTree) BataManager::Instance().BeginImmediatelySaveData();
    mMsgMesh.Clear();
}

void PeopleManager::After(float seconds, std::function<void()> call)
{
    Timer_Logic::SetTimer(Timer_Logic::Once(std::move(call)), seconds, this);
}

void PeopleManager::BeginLoop()
{
    if (!BuildGridManager::ShownLand()) return; // his people stay in his cities
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // IsQuiet is asked before IsItsTurn, because the latter starts the timer anew. A resting
    // hunter or an empty bazaar thus keeps its turn and may send somebody soon after work begins
    // again.
    for (const Walker& walker : walkers)
        for (const auto& building : owned.GetBuildingList(BuildingType::Building, walker.home))
            if (!IsQuiet(*building) && IsItsTurn(building->id))
                Routes::PeopleFindPathAtBuild(building->id, walker.row, walker.figure, MoveType::Return);
    owned.mCrops->Each([this](const Kinds::Crop& farm) { PeopleFindPathToLabour(farm, MoveType::Stop1); });
    owned.mFishingPorts->Each([this](const Kinds::FishingPort& port) { FisherAnimation(port); });
    owned.mTradingPosts->Each([this](const Kinds::TradingPost& post) { TradeCaravanMove(post); });
}

bool PeopleManager::IsItsTurn(int64_t id)
{
    const GridPointPtr point = BuildGridManager::Instance().GetShown(id);
    if (!point) return false;
    std::vector<int64_t>& timers = WorkStDict[id];
    if (timers.empty()) timers = {InSeconds(5, 30)};
    if (!HasCome(timers.front())) return false;
    // Both draws together give 10 to 38 seconds. The timer starts anew before the camera is asked,
    // so a building out of view spends its turns unseen, and the buildings don't all send somebody
    // at once when the view reaches them.
    timers.front() = InSeconds(0, 10);
    timers.front() += Random::Range(10, 30);
    return IsNearCamera(*point);
}

bool PeopleManager::IsDue(int64_t id, int32_t leastNext, int32_t belowNext)
{
    std::vector<int64_t>& timers = WorkStDict[id];
    // A fresh timer lies ahead of now, so the first call for an id answers false.
    if (timers.empty()) timers = {InSeconds(5, 10)};
    if (!HasCome(timers.front())) return false;
    timers.front() = InSeconds(leastNext, belowNext);
    return true;
}

void PeopleManager::AnimationQueue(int64_t id, const std::function<void()>& action)
{
    if (IsDue(id, 2, 10)) action();
}

void PeopleManager::AddGateWallPath(int64_t id, ZPathPoint& ways) { gatewalldict[id] = &ways; }

void PeopleManager::OnGateWallSoldier(int64_t id, Vector2 start, const std::vector<Vector2>& wayList,
                                      AnimatoinEnum animType, MoveType moveType, int32_t heroid, float speed)
{
    // The empty way is ruled out first, so that it doesn't use up the gate's turn.
    if (wayList.empty() || !IsItsTurn(id)) return;
    const Entity soldier =
        AddEntityManager::LoadSceneSoldierEntity(animType, start, AnimatoinDirEnum::Up, heroid, speed);
    AddEntityManager::WorkerBeginMove(soldier, wayList, 0, start, moveType);
}

void PeopleManager::PeopleFindPathToLabour(const Kinds::Crop& farm, MoveType moveType)
{
    constexpr size_t gropsCount = 30; // fields for each labourer
    const AnimatoinEnum kind{buildingAsset::Instance().GetProperty(farm.build_id).workerenum};
    const GridPointPtr point = BuildGridManager::Instance().GetShown(farm.id);
    if (kind == AnimatoinEnum::NONE || !point || !IsNearCamera(*point)) return;

    // Rounded up: 30 fields need one labourer, 31 need two, and a farm without fields needs none.
    const size_t count = (farm.HaveCrops.size() + gropsCount - 1) / gropsCount;
    // A farm met for the first time gets `count` timers, each due in 10 seconds. On later passes
    // the list is cut from its front or filled up at its end, as the number of fields changes.
    auto& timers = WorkStDict.try_emplace(farm.id, count, ZCommonFunction::GetNetworkTime() + 10).first->second;
    while (timers.size() > count) timers.erase(timers.begin());
    for (int64_t& due : timers)
        if (HasCome(due))
        {
            due = InSeconds(2, 10);
            Routes::BeginMoveToLabour(farm.id, farm.HaveCrops, kind, moveType);
        }
    while (timers.size() < count) timers.push_back(InSeconds(5, 10));
}

void PeopleManager::FisherAnimation(const Kinds::FishingPort& port)
{
    constexpr int32_t fish = 10004;
    if (!IsHunting(port) || !IsAtCameraRange(port.id)) return;
    const auto ground = Gatherers::FindSceneNeedRes(fish, port.startPos);
    if (!ground || ground->world == Vector2()) return;
    // A port not met before gets an empty list, which the delayed call fills. Since `none_of`
    // holds for an empty list, the passes in between send no second fisher. The fishing ground has
    // to be checked before this: an entry made without a call to fill it would keep the port idle.
    const auto [timers, isNew] = WorkStDict.try_emplace(port.id);
    if (!isNew && std::ranges::none_of(timers->second, HasCome)) return;
    After(Random::Range(0.0f, 4.0f),
          [this, id = port.id, start = port.startPos, end = ground->world]
          {
              Routes::PeopleFindPathToGarget(start, end, AnimatoinEnum::WORKER12020, MoveType::Fisher, NodeType::Water);
              WorkStDict[id] = {InSeconds(10, 30)};
          });
}

void PeopleManager::TradeCaravanMove(const Kinds::TradingPost& post)
{
    const GridPointPtr point = BuildGridManager::Instance().GetShown(post.id);
    auto& cities = RoleManager::Instance().mCitys->Citys;
    if (!OwnedBuildings::IsAllMeet(post) || !point || !cities.contains(post.cityId)) return;
    const city_mapProperty* city = city_mapAsset::Instance().Find(cities[post.cityId]->cityId);
    // IsDue stands before the camera test, so the timer of 11 to 122 seconds runs on for posts out
    // of view too.
    if (!city || !IsDue(post.id, 11, 123) || !IsNearCamera(*point)) return;

    if (city->traffic != 0)
    {
        Debuge::Log("水上商队");
        return Routes::PeopleFindPathToGarget(Routes::merchantPoints(city->enter_point), post.waterPos,
                                              TradePeopleAnims(city->model), MoveType::Fisher, NodeType::Water);
    }
    Debuge::Log("商人来了");
    const auto send = [id = post.id](int32_t model)
    { Routes::PeopleFindPathMoveToBuild(Routes::merchantPoints(1), id, TradePeopleAnims(model), MoveType::Return); };
    send(city->model);
    // The figure of `model` leads at once, and two of `animal_model` follow it on the same route.
    for (const float seconds : {0.8f, 2.0f}) After(seconds, [=] { send(city->animal_model); });
}
