/*
 * Sends bishops out over the map and turns what they do there into gains, losses and news. A
 * request checks its goal and picks an idle bishop; Dispatch then writes his mission, sets his
 * state and schedules BishopArrives. ReachGoal either starts half an hour of work, which
 * BishopIsDone ends, or goes straight to EndMission, which carries out the task. The mission
 * outlives the task and tells where he stands until he has returned home, so a bishop without a
 * mission is in the city.
 */
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_DismissalBishop.h"
#include "protocol/C2F_MerchantAddAttPoint.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantWashAttPoint.h"
#include "protocol/C2F_RecruitBishop.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformBishopDataList.h"
#include "records/online/Heroes.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/city/Tavern.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/world/Church.h"
#include "server/rules/world/Mercy.h"

// Bishops, and what they do outside the city. They share some requests with merchants.

namespace Server
{
namespace
{
struct BishopArrives
{
    // Just the id is kept, since he may be dismissed before the event comes: the handlers look him
    // up again.
    int64_t bishop = 0;
    MEMBERS(bishop)
};
/// A bishop has preached, or talked to others, for long enough.
struct BishopIsDone
{
    int64_t bishop = 0;
    MEMBERS(bishop)
};

// Refuses when the player has no such bishop. The reference points into a vector, so don't hold it
// while Ordain or DismissBishop changes the list.
Bishop& BishopOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Church>().bishops, &Bishop::id, id), "没有空闲的主教");
}

// The whole list goes out at login; later changes are sent one bishop at a time by TellBishop.
void TellChurch(Player& player, const LoggedIn&)
{
    TempleOf(player, 0);
    TellTemples(player);
    player.Tell(W2C_InformBishopDataList{.dataList = player.Get<Church>().bishops});
}

void TellBishop(Player& player, const Bishop& bishop) { player.Tell(W2C_InformBishopData{.data = bishop}); }

void Ordain(Player& player, const ZModel::Tavern& who)
{
    Bishop& bishop = player.Get<Church>().bishops.emplace_back(NewRecruit<Bishop>(player, who));
    // Dispatch multiplies the distance by 2 and by this, so a new bishop takes 4 seconds for each
    // unit of it.
    bishop.moveSpeed = 2;
    TellBishop(player, bishop);
}

void RecruitBishop(Player& player, const C2F_RecruitBishop& request, F2C_RecruitBishop& reply)
{
    Ordain(player, TakeCandidate(player, reply.id = request.id, Calling::Bishop));
}

void GiveBishops(Player& player, const Enriched&)
{
    TempleOf(player, 0);
    TellTemples(player); // the computer's lords never log in, and get their land here
    // Another Enriched gives no second pair while he has a bishop left.
    if (!player.Get<Church>().bishops.empty()) return;
    Ordain(player, {.proId = 101,
                    .name = LocalText{"玄真", "Xuanzhen"}.Here(),
                    .strength = 40,
                    .command = 35,
                    .corporeity = 30,
                    .intelligence = 30,
                    .quality = 3});
    Ordain(player, {.proId = 102,
                    .name = LocalText{"妙音", "Miaoyin"}.Here(),
                    .strength = 25,
                    .command = 30,
                    .corporeity = 25,
                    .intelligence = 20,
                    .quality = 2});
}

// Does nothing if he holds no temple. A bishopId of 0 means a vacant post, so this must not be
// called with 0.
void LeaveTemple(Player& player, int64_t bishop)
{
    if (Temple* temple = FindIn(player.Get<Church>().temples, &Temple::bishopId, bishop))
    {
        temple->bishopId = 0;
        TellTemples(player);
    }
}

/// None while he is at home.
std::optional<MapCell> WhereIs(Player& lord, int64_t bishop)
{
    const auto& missions = lord.Get<Church>().missions;
    const auto mission = missions.find(bishop);
    // The place is reckoned from the walk at this moment, so for a bishop on his way it is the
    // cell he is just crossing.
    return mission == missions.end() ? std::nullopt : std::optional(CellAt(mission->second.walk.Place()));
}

void BuildTemple(Player& player, const C2F_BuildTemple& request, F2C_BuildTemple&)
{
    const MapCell cell{request.x, request.y};
    // Checked before he leaves, and again in EndMission, because somebody may take the ground
    // while he walks.
    RequireRoomForTemple(player, cell);
    Dispatch(player, IdleBishop(player, request.bId), EBishopState::Create, cell, request.isWink);
}

/// Whose temple or bishop the mission is for. None if it isn't where the mission has led.
struct Target
{
    // Both lookups use the same mission.target; the task decides which of the results counts.
    // Missions for the player himself name no lord.
    Target(Realm& realm, const Mission& mission) : lord(realm.Find(mission.lord))
    {
        if (!lord) return;
        temple = FindIn(lord->Get<Church>().temples, &Temple::templeId, mission.target);
        if (temple && CellOf(*lord, *temple) != mission.walk.to) temple = nullptr;
        rival = FindIn(lord->Get<Church>().bishops, &Bishop::id, mission.target);
        // For a rival at home WhereIs gives none, which differs from each cell, so he is dropped
        // like one who has walked on.
        if (rival && WhereIs(*lord, rival->id) != mission.walk.to) rival = nullptr;
    }

    Player* lord;
    Temple* temple = nullptr;
    Bishop* rival = nullptr;
};

/// These two give what the bishop reports.
const char* SlanderTemple(Player& player, const Bishop& bishop, Player& lord, Temple& temple)
{
    // Defame has checked this too, but others may have lowered it during the walk and the work.
    if (temple.curCivilization == 0) return kDespised;
    Convert(temple, -GetNeedAtt(bishop, Corporeity));
    TellTemples(lord);
    Inform(lord, "庙宇", Filled("{0}的主教诋毁了你的庙宇，它的文明值降低了。", {player.profile->userName}));
    return "{0}诋毁了那座庙宇，它的文明值降低了。";
}

const char* DriveHome(Player& player, const Bishop& bishop, Player& lord, Bishop& rival)
{
    // A tie goes to the visitor: 30 against 30 drives the rival out, 29 against 30 doesn't.
    if (GetNeedAtt(bishop, Corporeity) < GetIntelligence(rival)) return "对方主教的虔诚更高，{0}没能赶走他。";
    // This also ends whatever the rival was doing: Dispatch cancels his work and takes him out of
    // his temple.
    Dispatch(lord, rival, EBishopState::Return, HomeOf(lord), false);
    Inform(lord, "主教", Filled("{0}的主教把{1}驱赶回城了。", {player.profile->userName, rival.name}));
    return "{0}把对方的主教驱赶回城了。";
}

// Carries out the task once the walk, and the work if there was some, is over. The news starts as
// a wasted journey, and a branch replaces it when its target is still there. The {0} in it is the
// bishop's name, filled in at the end.
void EndMission(Player& player, Bishop& bishop)
{
    using enum EBishopState;
    Church& church = player.Get<Church>();
    const Mission& mission = church.missions.at(bishop.id);
    // Idle comes first, so that he can be sent on from where he stands; taking up a post or coming
    // home overrides it below.
    const EBishopState task{std::exchange(bishop.state, static_cast<int32_t>(Idle))};
    // A copy, because Return erases the mission and the redraw at the end still needs the cell.
    const MapCell here = mission.walk.to;
    const auto [lord, temple, rival] = Target(player.realm, mission);
    const auto build = [&]
    {
        RequireRoomForTemple(player, here);
        church.temples.push_back({.templeId = player.realm.NewId(), .x = here.x, .y = here.y});
    };

    const char* news = "{0}白跑了一趟：要找的已不在那里。";
    // When the ground is refused, Attempt has already told the player why, so no further news
    // follows.
    if (task == Create) news = Attempt(player, "主教", build) ? "{0}建好了庙宇。" : nullptr;
    if (task == Propagate)
    {
        // The gain goes to the city's temple wherever he has preached: with a GetPray of 30 it is
        // 10 + 30 = 40.
        Convert(TempleOf(player, 0), 10 + GetPray(bishop));
        news = "{0}传播完毕，城市的文明值增加了。";
    }
    if (task == Slander && temple) news = SlanderTemple(player, bishop, *lord, *temple);
    if (task == Drive && rival) news = DriveHome(player, bishop, *lord, *rival);
    if (task == Assistant && temple && temple->bishopId == 0)
    {
        temple->bishopId = bishop.id;
        // State 0 keeps him off the list in AddBishops, while his mission stays and still tells
        // where he is.
        bishop.state = 0;
        news = "{0}到庙宇上任了。";
    }
    if (task == Return)
    {
        bishop.state = bishop.curX = bishop.curY = 0;
        church.missions.erase(bishop.id);
        news = nullptr;
    }
    if (news) Inform(player, "主教", Filled(news, {bishop.name}));
    TellBishop(player, bishop);
    TellTemples(player);
    Redraw(player.realm, here);
}

// Preaching, slander and driving away take time once he is there; the other tasks, and those whose
// target is gone, end at once.
void ReachGoal(Player& player, const BishopArrives& due)
{
    using enum EBishopState;
    constexpr int32_t secondsOfWork = 1800;
    Bishop* bishop = FindIn(player.Get<Church>().bishops, &Bishop::id, due.bishop);
    // He may have been dismissed on the way, which doesn't cancel this event.
    if (!bishop) return;
    const Mission& mission = player.Get<Church>().missions.at(due.bishop);
    const MapCell here = mission.walk.to;
    bishop->curX = here.x;
    bishop->curY = here.y;
    const EBishopState task{bishop->state};
    const Target target(player.realm, mission);
    const bool hasWork = task == Propagate || (task == Slander && target.temple) || (task == Drive && target.rival);
    if (!hasWork) return EndMission(player, *bishop);
    // The end is stored in the bishop as well as scheduled, so the client learns it from
    // TellBishop.
    Schedule(player, bishop->wordEndTime = Now() + secondsOfWork, BishopIsDone{bishop->id});
    TellBishop(player, *bishop);
    Redraw(player.realm, here);
}

void EndWork(Player& player, const BishopIsDone& due)
{
    if (Bishop* bishop = FindIn(player.Get<Church>().bishops, &Bishop::id, due.bishop)) EndMission(player, *bishop);
}

void Preach(Player& player, const C2F_BishopPropagate& request, F2C_BishopPropagate&)
{
    Dispatch(player, IdleBishop(player, request.bId), EBishopState::Propagate, {request.x, request.y}, request.isWink);
}

void Defame(Player& player, const C2F_BishopSlander& request, F2C_BishopSlander&)
{
    Player& lord = Need(player.realm.Find(request.uid));
    const Temple& temple = TempleOf(lord, request.templeId);
    Require(temple.curCivilization > 0, kDespised);
    Attack(player, lord);
    Dispatch(player, IdleBishop(player, request.bId), EBishopState::Slander, CellOf(lord, temple), request.isWink,
             lord.id, temple.templeId);
}

void DriveAway(Player& player, const C2F_BishopDrive& request, F2C_BishopDrive&)
{
    Player& lord = Need(player.realm.Find(request.uid));
    // The goal is where the rival is now. If he has moved on by the time the work ends, the
    // journey was in vain.
    const std::optional<MapCell> place = WhereIs(lord, request.targetBishopId);
    Require(place.has_value(), "主教已在城内。");
    Attack(player, lord);
    Dispatch(player, IdleBishop(player, request.bId), EBishopState::Drive, *place, request.isWink, lord.id,
             request.targetBishopId);
}

void DismissBishop(Player& player, const C2F_DismissalBishop& request, F2C_DismissalBishop& reply)
{
    Require(BishopOf(player, reply.mid = request.mid).quality <= 3, "紫色主教不可解雇");
    LeaveTemple(player, request.mid);
    // Must come before the mission is erased, since WhereIs reads the cell from it.
    if (const std::optional<MapCell> place = WhereIs(player, request.mid)) Redraw(player.realm, *place);
    std::erase_if(player.Get<Church>().bishops, [&](const Bishop& bishop) { return bishop.id == request.mid; });
    // Bishop and mission go together: AddBishops refuses when a mission has no bishop.
    player.Get<Church>().missions.erase(request.mid);
}

// Unlike other orders it takes a busy bishop too. Dispatch cancels his work and starts the way
// home from where he is now.
void RecallBishop(Player& player, const AskedOfBishop<C2F_MerchantDepart>& asked)
{
    Require(player.Get<Church>().missions.contains(asked.request.mid), "主教已在城内。");
    Dispatch(player, BishopOf(player, asked.request.mid), EBishopState::Return, HomeOf(player), false);
}

void TrainBishop(Player& player, const AskedOfBishop<C2F_MerchantAddAttPoint>& asked)
{
    Bishop& bishop = BishopOf(player, asked.request.mId);
    SpendPoints(bishop, asked.request);
    TellBishop(player, bishop);
}

void RetrainBishop(Player& player, const AskedOfBishop<C2F_MerchantWashAttPoint>& asked)
{
    Bishop& bishop = BishopOf(player, asked.request.mId);
    ForgetPoints(bishop);
    TellBishop(player, bishop);
}

void TeachBishop(Player& player, const ExperienceGiven& given)
{
    if (given.who != Taught::Bishop) return;
    Bishop& bishop = BishopOf(player, given.id);
    GainExperience(bishop, given.exp);
    TellBishop(player, bishop);
    // Set last, so it stays unset when the bishop isn't found.
    given.isDone = true;
}

void RenameBishop(Player& player, const Rename& rename)
{
    if (rename.kind != Renamed::Bishop) return;
    BishopOf(player, rename.id).name = rename.name;
    TellBishop(player, BishopOf(player, rename.id));
    rename.isDone = true;
}

// Runs for each lord whom ShowMap surveys, and adds those of his bishops who are in view. Those
// with state 0, such as the ones serving in a temple, are left out.
void AddBishops(Player&, const Surveyed& survey)
{
    const Player& lord = survey.lord;
    const Church& church = lord.Get<Church>();
    for (const auto& [id, mission] : church.missions)
        if (const Bishop& bishop = Need(FindIn(church.bishops, &Bishop::id, id));
            bishop.state != 0 && survey.Sees(CellAt(mission.walk.Place())))
            survey.map.bishopList.push_back({.x = mission.walk.Place().x,
                                             .y = mission.walk.Place().y,
                                             .tX = mission.walk.to.x,
                                             .tY = mission.walk.to.y,
                                             .uid = lord.id,
                                             .name = bishop.name,
                                             .userName = lord.profile->userName,
                                             .proId = bishop.proId,
                                             .bishopId = id,
                                             .speedTime = mission.walk.Pace(),
                                             .quality = bishop.quality,
                                             .state = bishop.state,
                                             .isMove = !mission.walk.IsOver(),
                                             .lv = bishop.lv});
}

const Rules kRules = {TellChurch,    RecruitBishop, GiveBishops,  ReachGoal,     EndWork,      BuildTemple,
                      Preach,        Defame,        DriveAway,    DismissBishop, RecallBishop, TrainBishop,
                      RetrainBishop, TeachBishop,   RenameBishop, AddBishops};
} // namespace

// Idle bishops may be outside: one who has finished a task waits on its cell and can be sent on
// without coming home.
Bishop& IdleBishop(Player& player, int64_t id)
{
    Bishop& bishop = BishopOf(player, id);
    Require(EBishopState{bishop.state} == EBishopState::None || EBishopState{bishop.state} == EBishopState::Idle,
            "没有空闲的主教");
    return bishop;
}

// Starts a walk to the goal and replaces whatever mission he had. The checks and the charge come
// before the first change to the bishop. Callers decide whether he may be sent at all: a recall
// doesn't ask for an idle one.
void Dispatch(Player& player, Bishop& bishop, EBishopState task, MapCell goal, bool isInstant, int64_t lord,
              int64_t target)
{
    RequireOnMap(goal);
    // Read before the mission is overwritten, or he would set out from the wrong cell.
    const MapCell from = WhereIs(player, bishop.id).value_or(HomeOf(player));
    // With a moveSpeed of 2, a distance of 10 takes 10 * 2 * 2 = 40 seconds. A shorter way than 1
    // counts as 1, so even a walk to his own cell takes 4.
    const auto seconds =
        static_cast<int64_t>(std::max((PlaceOf(goal) - PlaceOf(from)).Length(), 1.0f) * 2 * bishop.moveSpeed);
    if (isInstant) ChargeAnyOfKind(player, ItemKind::Swiftness);
    LeaveTemple(player, bishop.id);
    bishop.state = static_cast<int32_t>(task);
    bishop.wordEndTime = 0;
    // Without this, work broken off by a recall would still end on time and call EndMission during
    // the new walk.
    Cancel(player, BishopIsDone{bishop.id});
    Schedule(player, bishop.endTime = Now() + (isInstant ? 0 : seconds), BishopArrives{bishop.id});
    player.Get<Church>().missions[bishop.id] = {{from, goal, Now(), bishop.endTime}, lord, target};
    TellBishop(player, bishop);
    Redraw(player.realm, from);
}
} // namespace Server
