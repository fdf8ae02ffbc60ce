#pragma once

#include "battle/maps/BattleGrid.h"
#include "protocol/HeroData.h"
#include "protocol/SkillInfo.h"
#include "server/rules/battle/Referee.h"

#include <array>
#include <functional>

struct DB_ITEMDBProperty;

/// A battle while it is fought. It changes many times a second, so it is neither saved nor put back by a refusal:
/// check first, then change. After a stop of the server the battle begins anew.
namespace Server
{
/// In steps, diagonal ones included.
int32_t StepsBetween(MapCell a, MapCell b);
/// Directions go clockwise from 0, the north.
MapCell StepFrom(MapCell cell, int32_t direction);
int32_t DirectionTo(MapCell from, MapCell to);

/// A hero, a beast or a troop on the field. Times are milliseconds.
struct Fighter
{
    enum Kind
    {
        Hero,
        Beast,
        Troop
    };
    struct Skill
    {
        ZModel::SkillInfo info;
        int32_t book = 0; // the item that taught it
        int64_t readyAt = 0;
    };
    static constexpr int32_t swing = 600;

    Kind kind = Troop;
    int64_t id = 0;
    size_t army = 0;
    int32_t camp = 0;
    int32_t proId = 0;  // its row in the table of its kind
    int64_t source = 0; // the hero's or the beast's id; a troop's place
    std::string name;
    int32_t looks = 0; // its figure
    int32_t level = 1, morale = 100;
    int32_t hp = 0, maxHp = 0, mp = 0, maxMp = 0;
    int32_t soldierHp = 0;           // of one in a troop
    int32_t attack = 0, defence = 0; // in a troop, of one
    int32_t reach = 1, stepTime = 500;
    int32_t hesitation = 0;             // before its first step, unless its lord commands it
    int32_t fortune = 100;              // its army's on this day, in percent of its blows
    int32_t girth = 0;                  // whoever strikes at it reaches so much farther
    int32_t haste = 0;                  // so many percent quicker does it strike
    int32_t type = 0;                   // of a troop's soldiers
    std::map<int32_t, int32_t> wards{}; // so many percent weaker are the blows of that type of soldiers
    int32_t shot = 0;                   // the skill that is its plain attack; 0: a blow
    std::vector<Skill> skills;
    int32_t force = 100; // of its skills, in percent of the usual

    MapCell cell, home;
    int32_t direction = 0;
    int64_t steppedAt = 0, struckAt = 0, risesAt = 0;
    int64_t ordered = 0;  // the foe at whom its lord wants it to strike once it is ready; 0: none
    int64_t restedAt = 0; // when the steps that its lord has asked for are over, each in its time
    bool hasFled = false;

    int32_t Hastened(int32_t milliseconds) const { return milliseconds * 100 / (100 + haste); }
    bool IsUp() const { return hp > 0 && !hasFled; }
    int32_t Heads() const { return kind == Troop ? (hp - 1 + soldierHp) / soldierHp : hp > 0; }
    int32_t Fallen() const { return kind == Troop ? maxHp / soldierHp - Heads() : 0; }
};

/// Steps until the one reaches the other.
int32_t WayTo(const Fighter& fighter, const Fighter& foe);
/// As its lord orders it to.
bool MayStrike(const Fighter& fighter, const Fighter& foe);

class Combat
{
public:
    /// A lord who has the battle on his screen, or had when his line broke.
    struct Watcher
    {
        int32_t camp = 0;
        std::map<int64_t, int32_t> hpWhenCut; // by fighter
    };

    /// Musters the armies (Muster.cpp).
    Combat(Realm& realm, Battle battle);

    /// Lets the fight go on up to that time, or to its end.
    void RunUntil(int64_t milliseconds);
    bool IsOn() const { return !winner && NowMilliseconds() >= battle.start * 1000; }

    // ---- The field

    Fighter* Find(int64_t id) { return FindIn(fighters, &Fighter::id, id); }
    bool IsFree(MapCell cell) const;
    MapCell FreeCellNear(MapCell cell) const;
    Fighter* NearestFoe(const Fighter& fighter);
    /// From a blow or a spell to the next one, whoever leads it.
    int32_t BlowTime(const Fighter& fighter) const;
    bool IsReady(const Fighter& fighter) const;
    int64_t LordOf(const Fighter& fighter) const { return battle.armies[fighter.army].lord; }
    /// The lord who may give it orders; 0 for none.
    int64_t CommanderOf(const Fighter& fighter) const;
    int32_t HeadsOf(int32_t camp) const;

    // ---- What fighters do. The watchers are told.

    static constexpr int32_t leeway = 2; ///< the client measures reach to where it saw a unit a moment ago

    /// The lord who has asked for the step learns of it from the reply.
    void Step(Fighter& fighter, int32_t direction, int64_t askedBy = 0);
    void Strike(Fighter& fighter, Fighter& foe);
    /// At whom it was ordered to, or at who is nearest by then: once it is ready.
    void StrikeAsOrdered(Fighter& fighter);
    void Cast(Fighter& fighter, Fighter::Skill& skill, MapCell aim, Fighter* target);
    void Heal(Fighter& fighter, int32_t hp, int32_t mp);
    void Withdraw(size_t army);
    void TakeFlag(const Fighter& fighter, size_t flag); ///< (Flags.cpp)

    // ---- Telling

    void Tell(MessageRef message, int64_t exceptLord = 0);
    void Announce(const Fighter& fighter, Player& to) const; ///< (Muster.cpp)
    void TellFlags();                                        ///< (Flags.cpp)
    /// What a watcher has missed while his line was cut.
    void CatchUp(Player& lord);

    Realm& realm;
    Battle battle;
    std::vector<Fighter> fighters;
    std::vector<Tally> tallies;                                               // by army
    std::vector<int32_t> flagHolders;                                         // camps, by flag
    std::array<int32_t, 3> points{};                                          // by camp
    std::map<int64_t, Watcher> watchers;                                      // by lord
    std::map<std::tuple<int64_t, int32_t, int32_t>, int64_t> medicineReadyAt; // seconds, by hero and kind of item
    std::optional<int32_t> winner;
    int64_t clock = 0; // up to which it has been fought

private:
    void Enlist(size_t army, MapCell centre);
    void Tick();
    void Lead(Fighter& fighter); ///< (Tactics.cpp)
    void Approach(Fighter& fighter, MapCell goal, int32_t within);
    void CountPoints(); ///< (Flags.cpp)
    void Judge();
    /// What is shot or conjured lands only when it is seen to.
    void Later(int64_t milliseconds, std::function<void()> land);
    int32_t Wound(Fighter& by, Fighter& foe, int32_t percent);
    void Hit(Fighter& by, Fighter& foe, int32_t percent, int64_t tag);
    void Land(Fighter& by, bool heals, MapCell aim, int32_t percent, int64_t tag);
    void Fall(Fighter& fighter, const Fighter& by);
    void Rise(Fighter& fighter);
    void Place(Fighter& fighter, MapCell cell);
    size_t IndexOf(MapCell cell) const { return static_cast<size_t>(cell.x * grid.Height + cell.y); }

    BattleGrid grid;
    std::vector<bool> isTaken;                              // by cell
    std::multimap<int64_t, std::function<void()>> inTheAir; // by the time at which it lands
    bool isOverslept = false;                               // the machine has slept: no lord could give orders
    std::pair<int32_t, int32_t> toldHeads;
    int64_t lastTag = 0;
};

/// None for troops without one.
ZModel::HeroData* FindHero(Realm& realm, const Army& army);
/// The battle that he has on his screen; none when there is none.
Combat* WatchedBy(Player& player);
/// The books say what is learned, and how often it can be used.
std::vector<Fighter::Skill> SkillsOf(const std::vector<int32_t>& books);
/// What a medicine gives back of that attribute.
int32_t GiftOf(const DB_ITEMDBProperty& medicine, int32_t attribute);
/// Whether the skill is for friends.
bool IsHealing(const Fighter::Skill& skill);
/// What a lord is told of a fighter's death.
void TellDeath(Player& lord, const Fighter& fighter);
} // namespace Server
