/*
 * Turns the armies of a battle into fighters, sets them on the grid and describes them to the
 * watchers. The constructor gives each army a place and calls Enlist, which takes the fighters
 * from FightersOf, adds what belongs to the army and the battle, and puts them on free cells near
 * their homes. Announce picks the message by kind and shows a fighter from the side of the lord
 * who is told. Reach, haste, hp and the like are worked out once here and read all through the
 * fight.
 */
#include "battle/entry/Opponents.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MapTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "protocol/M2C_Hero.h"
#include "protocol/M2C_Soldier.h"
#include "protocol/M2C_WarBeast.h"
#include "protocol/W2C_Mon.h"
#include "records/EAttr.h"
#include "records/online/Heroes.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/unions/Unions.h"

// Makes fighters of what the armies really have, and shows them to the watchers.

namespace Server
{
namespace
{
constexpr int32_t east = 2, west = 6;

/// Of a hero or a beast. Where wounds don't last, they don't count either.
Fighter Champion(Fighter::Kind kind, const auto& who, bool isWounded)
{
    // At least 1 hp, or a hero who has none left would enter the field as fallen.
    return {.kind = kind,
            .proId = who.proId,
            .source = who.id,
            .name = who.name,
            .level = who.lv,
            .hp = std::max(isWounded ? who.curHp : who.totalHp, 1),
            .maxHp = std::max(who.totalHp, 1),
            .mp = isWounded ? who.curMp : who.totalMp,
            .maxMp = who.totalMp,
            .attack = static_cast<int32_t>(who.attack),
            .defence = static_cast<int32_t>(who.defense),
            .skills = SkillsOf(who.skillIds)};
}

Fighter TroopOf(const ZModel::HeroSoldier& stack, const DB_MONSTERDBProperty& row, std::map<int32_t, int32_t> gear,
                Player* lord)
{
    constexpr int32_t life = 2, attack = 5, defence = 11, blowsAMinute = 22, usualBlows = 72, heroesBlow = 20000;
    const auto property = [&](int32_t id, int32_t unless = 1)
    {
        // An attribute that is missing gives the fallback; one that is there gives at least 1.
        const auto* found = FindIn(row.S64_ATTRIBUTE, &S64_ATTRIBUTE_Data::id, id);
        return found ? std::max(found->num, 1) : unless;
    };
    const auto drilled = [lord](UnionSkill skill, int32_t figure)
    { return lord ? Improved(*lord, skill, figure) : figure; };
    // The gear is a copy, so reading a kind that it lacks just adds a 0 to it. Gear comes first,
    // then the studies, then the union's skill, each reckoned on the figure so far.
    int32_t blow = property(attack) + gear[EAttr::Maxdc];
    if (lord) blow += Studies::AddedToAttack(blow, stack.soldierId, LevelsOf(*lord));
    const int32_t soldierHp = drilled(UnionSkill::Life, property(life) + gear[EAttr::Maxhp]);
    // Multiplied in 64 bits and capped: 300,000 soldiers of 5000 hp would have 1.5 billion and are
    // cut to 1,073,741,823. That leaves room for the sum in Heads.
    const auto hp = static_cast<int32_t>(std::min<int64_t>(int64_t{soldierHp} * stack.numble, INT32_MAX / 2));
    // For haste, 90 blows a minute against the usual 72 are 125 percent, and 10 from gear make it
    // 35. Slower troops get a negative one; without gear a single blow a minute gives -99, so
    // Hastened still divides by 1.
    return {.proId = stack.soldierId,
            .source = stack.pos,
            .looks = row.APPRData.effectId,
            .hp = hp,
            .maxHp = hp,
            .soldierHp = soldierHp,
            .attack = drilled(UnionSkill::Attack, blow),
            .defence = drilled(UnionSkill::Defence, property(defence) + gear[EAttr::Maxac]),
            .reach = std::max(static_cast<int32_t>(row.N1_ATT_RANGE) + gear[EAttr::AttDist], 1),
            .stepTime = std::max(row.N2_WALK_SPD * 100 / (100 + gear[EAttr::Walkspd]), 200),
            .girth = static_cast<int32_t>(row.N1_UNIT_RANGE),
            .haste = gear[EAttr::Hitspd] + 100 * property(blowsAMinute, usualBlows) / usualBlows - 100,
            .type = row.N1_TYPE,
            .shot = row.N1_SID > 1 && row.N1_SID != heroesBlow ? row.N1_SID : 0};
}

std::vector<Fighter> FightersOf(Realm& realm, const Battle& battle, const Army& army)
{
    std::vector<Fighter> all;
    std::vector<ZModel::HeroSoldier> troops = army.troops;
    Player* lord = realm.Find(army.lord);
    const ZModel::HeroData* hero = FindHero(realm, army);
    // FindHero gives none without a lord, so lord isn't null in here.
    if (hero)
    {
        all.push_back(Champion(Fighter::Hero, *hero, LeavesWounds(battle.type)));
        all.back().looks = TavernAsset::Instance().GetProperty(hero->proId).world_appr; // the other is for windows
        all.back().wards = WardsOf(*hero);
        all.back().haste = (GetNeedAtt(*hero, EAttr::Strength) + hero->othStrength) / 20;
        if (battle.isHeroesOnly) return all;
        constexpr int32_t loyal = 50; // one that is less so doesn't follow him
        if (const auto* beast = FindIn(lord->Get<Beasts>().beasts, &ZModel::WarBeastData::id, hero->warBeastId);
            beast && beast->fidelity >= loyal)
        {
            all.push_back(Champion(Fighter::Beast, *beast, LeavesWounds(battle.type)));
            all.back().looks = Battle_BeastAsset::Instance().GetProperty(beast->proId).model;
            // Four aptitudes of 80 add 320 / 8 = 40, so its skills have 140 percent of their
            // power.
            all.back().force += (beast->strengthAptitude + beast->commandAptitude + beast->corporeityAptitude +
                                 beast->intelligenceAptitude) /
                                8;
        }
        // A hero brings his own soldiers; the army's list serves when there is no hero.
        troops = hero->soldierList;
    }
    for (const ZModel::HeroSoldier& stack : troops)
    {
        const auto* row = DB_MONSTERDBAsset::Instance().Find(stack.soldierId);
        if (!row || stack.numble < 1) continue;
        std::map<int32_t, int32_t> gear;
        if (hero) gear = TroopGifts(*lord, *hero, row->N1_TYPE);
        all.push_back(TroopOf(stack, *row, std::move(gear), lord));
    }
    return all;
}

/// 0, 1, -1, 2, -2 …
int32_t Alternating(int32_t index) { return index % 2 == 1 ? (index + 1) / 2 : -index / 2; }

/// What all messages about a new unit have.
template <class Message>
Message Entrance(const Fighter& fighter, bool isFoe)
{
    constexpr int32_t standing = 5, dead = 8;
    Message message;
    message.entityId = fighter.id;
    message.proId = isFoe ? InEnemyColours(fighter.proId) : fighter.proId;
    message.direction = fighter.direction;
    message.hp = static_cast<decltype(message.hp)>(fighter.hp);
    message.maxHp = static_cast<decltype(message.hp)>(fighter.maxHp);
    // The swing alone, without the pause that BlowTime adds.
    message.hitInterval = fighter.Hastened(Fighter::swing);
    message.walkInterval = fighter.stepTime;
    message.x = fighter.cell.x;
    message.y = fighter.cell.y;
    // As seen by the one who is told: 0 for his own side, 1 for the foe. The camp's real number
    // goes into warCamp, for heroes and beasts.
    message.camp = isFoe;
    message.curState = fighter.IsUp() ? standing : dead;
    return message;
}

template <class Message>
Message ChampionEntrance(const Fighter& fighter, bool isFoe, int64_t uid, const std::string& lord, WarState type)
{
    auto message = Entrance<Message>(fighter, isFoe);
    message.uid = uid;
    message.userName = lord;
    message.name = fighter.name;
    message.effectId = fighter.looks;
    message.level = fighter.level;
    message.mp = fighter.mp;
    message.maxMp = fighter.maxMp;
    message.heroLongId = fighter.source;
    message.warCamp = fighter.camp;
    message.battleType = static_cast<int32_t>(type);
    for (const Fighter::Skill& skill : fighter.skills) message.skillInfos.push_back(skill.info);
    return message;
}
} // namespace

ZModel::HeroData* FindHero(Realm& realm, const Army& army)
{
    Player* lord = realm.Find(army.lord);
    return lord ? FindIn(lord->Get<Heroes>().heroes, &ZModel::HeroData::id, army.hero) : nullptr;
}

// Sizes are taken from battle, as opened has been moved from by then. This relies on battle being
// declared before the vectors, and grid before isTaken. Flag holders start at 0, which is nobody.
Combat::Combat(Realm& realm, Battle opened)
    : realm(realm), battle(std::move(opened)), tallies(battle.armies.size()), flagHolders(battle.flags.size()),
      grid(BattleGrid::Of(RowOf<Map_DataAsset>(battle.map))), isTaken(static_cast<size_t>(grid.Width * grid.Height))
{
    constexpr int32_t armyWidth = 6;
    // On a grid 50 wide, armies in a battle with flags stand at columns 5 and 45, others at 19 and
    // 31.
    const int32_t fromMiddle = battle.flags.empty() ? 6 : grid.Width * 2 / 5;
    std::map<int32_t, int32_t> armiesOfCamp;
    for (size_t army = 0; army < battle.armies.size(); ++army)
    {
        const int32_t camp = battle.armies[army].camp;
        // The second army of a camp stands 6 rows to one side of the first, the third 6 rows to
        // the other.
        const int32_t aside = Alternating(armiesOfCamp[camp]++) * (battle.isHeroesOnly ? 2 : armyWidth);
        Enlist(army, {grid.Width / 2 + (camp == 1 ? -fromMiddle : fromMiddle),
                      std::clamp(grid.Height / 2 + aside, 0, grid.Height - 1)});
    }
}

/// Those who fight hand to hand stand in front, the hero behind them, and those who shoot last.
void Combat::Enlist(size_t army, MapCell centre)
{
    const int32_t camp = battle.armies[army].camp, forward = camp == 1 ? 1 : -1;
    // Chance decides between equals, or the same one would always be ahead by half a blow.
    const int32_t hesitation = Random::Range(0, 600), fortune = Random::Range(94, 107);
    std::map<int32_t, int32_t> inRank;
    for (Fighter& fighter : FightersOf(realm, battle, battle.armies[army]))
    {
        const int32_t rank = fighter.kind != Fighter::Troop ? 0 : fighter.reach > 1 ? -2 : 2;
        // This id is for the battle; the hero's or beast's own stays in source.
        fighter.id = realm.NewId();
        fighter.army = army;
        fighter.hesitation = hesitation;
        fighter.fortune = fortune;
        fighter.morale = battle.armies[army].morale;
        fighter.camp = camp;
        fighter.direction = camp == 1 ? east : west;
        // For camp 1 with its centre at column 19, those who fight hand to hand get column 21 and
        // shooters 17. In a rank they stand two rows apart, to either side in turn.
        fighter.home = {centre.x + forward * rank, centre.y + 2 * Alternating(inRank[rank]++)};
        // The home stays the wished cell even when another is found, and Rise starts its search
        // from it again.
        Place(fighter, FreeCellNear(fighter.home));
        fighters.push_back(std::move(fighter));
    }
}

void Combat::Announce(const Fighter& fighter, Player& to) const
{
    const Army& army = battle.armies[fighter.army];
    const Player* lord = realm.Find(army.lord);
    // This throws if he isn't among the watchers, so he must be entered there before he is told of
    // a fighter.
    const bool isFoe = fighter.camp != watchers.at(to.id).camp;
    const int64_t uid = army.isDouble ? 0 : army.lord; // nobody commands a double
    const std::string name = lord ? lord->profile->userName : "";
    if (fighter.kind == Fighter::Hero)
        return to.Tell(ChampionEntrance<M2C_Hero>(fighter, isFoe, uid, name, battle.type));
    if (fighter.kind == Fighter::Beast)
        return to.Tell(ChampionEntrance<M2C_WarBeast>(fighter, isFoe, uid, name, battle.type));
    if (!lord)
    {
        auto monster = Entrance<W2C_Mon>(fighter, isFoe);
        monster.soldier = static_cast<uint32_t>(monster.numble = fighter.Heads());
        return to.Tell(monster);
    }
    auto troop = Entrance<M2C_Soldier>(fighter, isFoe);
    troop.uid = uid;
    troop.userName = name;
    troop.heroId = army.hero;
    troop.soldier = troop.numble = fighter.Heads();
    // The full strength, while numble counts who is left, a wounded soldier as a whole one.
    troop.maxSoldier = fighter.maxHp / fighter.soldierHp;
    troop.skillInfo = ZModel::SkillInfo{.skillId = std::max(fighter.shot, 1), .level = 1, .maxDis = fighter.reach};
    to.Tell(troop);
}

std::vector<Fighter::Skill> SkillsOf(const std::vector<int32_t>& books)
{
    constexpr int32_t sharedPause = 1000;
    std::vector<Fighter::Skill> skills;
    for (const int32_t id : books)
    {
        const auto* book = DB_ITEMDBAsset::Instance().Find(id);
        const auto* row = book ? DB_MAGICDBAsset::Instance().Find(book->skill_id) : nullptr;
        if (!row) continue;
        // The first entry of the book is the pause in seconds, the second the cost in mp. Both
        // must be there, or at throws.
        const auto &pause = book->S255_ATTLIST.at(0), &cost = book->S255_ATTLIST.at(1);
        // A pause of 8 becomes 8000 ms, the unit in which Cast reckons. The range is the largest
        // of the book's, the skill's and 1.
        skills.push_back({{.skillId = row->ID32(),
                           .level = 1,
                           .needMp = cost.num,
                           .skillcd = 1000 * pause.num,
                           .delay = sharedPause,
                           .maxDis = std::max({book->cast_distance, row->N1_MAX_DIS, 1})},
                          id});
    }
    return skills;
}
} // namespace Server
