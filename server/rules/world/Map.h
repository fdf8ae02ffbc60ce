#pragma once

#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/HeroData.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "records/online/States.h"
#include "server/Rules.h"
#include "world/grid/WorldGrid.h"
#include "world/MarchType.h"

struct MonsterProperty;

/// What the rules of the world map share. The server doesn't know the land: every cell can be reached and built on.
namespace Server
{
/// That barracks of his; none for his castle (0), or when he has it no more.
inline const ZModel::BarracksCity* CampOf(const Player& lord, int64_t barracks)
{
    return FindIn(lord.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, barracks);
}
/// Where that barracks of his stands, or else his castle.
inline MapCell HomeOf(const Player& lord, int64_t barracks = 0)
{
    const ZModel::BarracksCity* camp = CampOf(lord, barracks);
    return camp ? MapCell{camp->x, camp->y} : MapCell{lord.profile->x, lord.profile->y};
}
inline Vector2 PlaceOf(MapCell cell) { return WorldCells::CentreOf({cell.x, cell.y}); }
MapCell CellAt(Vector2 place);
/// Refuses a cell off the map, and one on which a city, a barracks or a site stands.
void RequireFree(Realm& realm, MapCell cell);
bool IsFree(const Realm& realm, MapCell cell);
void RequireOnMap(MapCell cell);
/// For what somebody does where he arrives, as others may have been there first: his lord reads why it is refused. That
/// puts nothing back, so the work changes nothing before its last check.
bool Attempt(Player& player, const std::string& title, const std::function<void()>& work);
/// Those who look there ask for the map again, once a second at most.
void Redraw(Realm& realm, MapCell cell);

/// A straight walk.
struct Walk
{
    MapCell from, to;
    int64_t start = 0, end = 0;

    bool IsOver() const { return Now() >= end; }
    Vector2 Place() const;
    /// As the client takes it: seconds for 0.45 world units.
    float Pace() const;
    MEMBERS(from, to, start, end)
};

/// To every player when somebody asks for the map: add what that player has there. As there are many, look first
/// whether it is in view, and read him by `lord`, which costs less.
struct Surveyed
{
    const Player& lord;
    MapCell centre;
    F2C_InformWorldBuildins& map;

    /// The cell, or one that lies so far from it at most.
    bool Sees(MapCell cell, int32_t reach = 0) const
    {
        return std::abs(cell.x - centre.x) <= 20 + reach && std::abs(cell.y - centre.y) <= 40 + 2 * reach;
    }
};

/// One of the player's merchants is looked for. Whoever has him on the road says where; else he is at home.
struct MerchantSought
{
    int64_t merchant;
    MapCell& place;
};

/// The player's castle, or that barracks of his, stands elsewhere now.
struct CityMoved
{
    int64_t barracks; // 0: the castle
    MapCell from, to;
};

/// A hero has come to where he was sent. The rule that knows the kind of march gives him his new state; left alone, he
/// waits there.
struct Arrived
{
    ZModel::HeroData& hero;
    MarchType type;
    int64_t target, lord; // a row or a barracks; a player
};
/// A hero is about to set out. The rule that knows the kind of march refuses it, or says where it leads: without a goal
/// he stays.
struct SettingOut
{
    const ZModel::HeroData& hero;
    MarchType type;
    int64_t target, lord;
    MapCell asked; // by the player: only for who goes to a place, not to something that stands somewhere
    std::optional<MapCell>& goal;
    int32_t& deposit; // gold that comes back when the way ends, however it does. Who then acts pays
};
int64_t SecondsToWalk(MapCell from, MapCell to);
inline void SetState(ZModel::HeroData& hero, HeroState state) { hero.state = static_cast<int32_t>(state); }
void SendHome(Player& player, ZModel::HeroData& hero);
void PutHome(Player& player, ZModel::HeroData& hero);

/// Somebody fights for that barracks of the lord's now, or for his castle (0).
bool IsPlundered(const Player& lord, int64_t barracks);

/// By which heroes are compared before a fight.
int64_t StrengthOf(const ZModel::HeroData& hero);
ZModel::SLGHeroData EntryOf(const Player& lord, const ZModel::HeroData& hero);

/// Grants what chance leaves of the row's booty, and notes it in the report.
void Loot(Player& player, const MonsterProperty& row, S2C_GetSLGEventDataMsg& details, int64_t heroId = 0);

/// Of today's. Wild monsters, the world's boss and each fight at a nest take one.
int32_t HuntsLeft(const Player& player);
/// Refuses when none is left.
void TakeHunt(Player& player);

/// Keeps a report and tells of it. Its title is a key of lang.csv.
void Report(Player& player, EventState kind, bool isWon, const std::string& title, S2C_GetSLGEventDataMsg details);
/// With `isShown` it opens by itself, as some kinds always do. Gives its id.
int64_t Report(Player& player, EventState kind, EContestState outcome, const std::string& title,
               S2C_GetSLGEventDataMsg details, bool isShown = false);
} // namespace Server
