#include "protocol/C2F_PlunderState.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/world/Map.h"

// Heroes plunder other lords' castles and barracks.

namespace Server
{
namespace
{
/// Those who stand guard, with the helpers who have come; without any, the best of those who are at home. Of the
/// computer's lords only likenesses fight, or each raid would leave them weaker.
std::vector<Army> Defenders(const Player& raider, Player& lord, MapCell place, int64_t barracks)
{
    std::vector<Army> guards;
    const ZModel::HeroData* best = nullptr;
    for (Player* other : lord.realm.Players())
        for (const ZModel::HeroData& hero : other->Get<Heroes>().heroes)
        {
            const HeroState state{hero.state};
            const bool isHere = hero.x == place.x && hero.y == place.y;
            const bool isHis = other == &lord;
            if ((isHere && other != &raider && state == HeroState::HelpCityDefence) ||
                (isHis && (barracks != 0 ? state == HeroState::AtBarracks && hero.barracksId == barracks
                                         : state == HeroState::CityDefence)))
                guards.push_back({.camp = 2, .lord = other->id, .hero = hero.id, .isDouble = other->IsComputer()});
            if (isHis && barracks == 0 && state == HeroState::InCityIdle &&
                (!best || StrengthOf(hero) > StrengthOf(*best)))
                best = &hero;
        }
    if (guards.empty() && best)
        guards.push_back({.camp = 2, .lord = lord.id, .hero = best->id, .isDouble = lord.IsComputer()});
    return guards;
}

/// A winner carries off a twentieth of the gold.
void Settle(Player& player, Player& lord, ZModel::HeroData& hero, EContestState outcome, S2C_GetSLGEventDataMsg details,
            std::set<int64_t> defenders = {})
{
    if (outcome == EContestState::Win)
    {
        const int32_t booty = std::clamp(500'000 + hero.addFood - hero.food, 0, lord.profile.gold / 20);
        Charge(lord, kGold, booty);
        hero.food += booty;
        details.itemDatas = {{.itemId = kGold, .num = booty, .heroId = hero.id}};
    }
    constexpr EContestState others[] = {EContestState::Dogfall, EContestState::Lose, EContestState::Win};
    Report(player, EventState::Plunder, outcome, "1851", details);
    defenders.insert(lord.id);
    for (const int64_t defender : defenders)
        Report(*lord.realm.Find(defender), EventState::DePlunder, others[static_cast<size_t>(outcome)], "1851",
               details);
    SendHome(player, hero);
}

void TellWhetherPlundered(Player& lord) { lord.Tell(C2F_PlunderState{.state = IsPlundered(lord)}); }

void Raid(Player& player, const Arrived& at)
{
    if (at.type != MarchType::Plunder) return;
    Player& lord = Need(player.realm.Find(at.lord));
    const MapCell place{at.hero.x, at.hero.y};
    const auto* camp = FindIn(lord.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, at.target);
    std::vector<Army> armies = Defenders(player, lord, place, camp ? camp->id : 0);
    if (armies.empty())
        return Settle(player, lord, at.hero, EContestState::Win, {.heroDatas = {EntryOf(player, at.hero)}});
    armies.insert(armies.begin(), {.lord = player.id, .hero = at.hero.id});
    OpenBattle(player.realm,
               {.type = WarState::Plunder, .armies = std::move(armies), .hasLosses = true, .subject = lord.id});
    TellWhetherPlundered(lord);
    Redraw(player.realm, place);
}

void EndRaid(Realm& realm, const BattleEnded& end)
{
    if (end.battle.type != WarState::Plunder) return;
    Player& lord = Need(realm.Find(end.battle.subject));
    TellWhetherPlundered(lord);
    const Army& raider = end.battle.armies[0];
    Player& player = Need(realm.Find(raider.lord));
    std::set<int64_t> defenders;
    for (const Army& army : end.battle.armies)
        if (army.camp == 2) defenders.insert(army.lord);
    Settle(player, lord, HeroOf(player, raider.hero), end.OutcomeFor(1), end.details, std::move(defenders));
}

void TellAtLogin(Player& player, const LoggedIn&)
{
    if (IsPlundered(player)) TellWhetherPlundered(player);
}

const Rules kRules = {Raid, EndRaid, TellAtLogin};
} // namespace

bool IsPlundered(const Player& lord)
{
    return std::ranges::any_of(RunningBattles(lord.realm), [&](const Battle& battle)
                               { return battle.type == WarState::Plunder && battle.subject == lord.id; });
}
} // namespace Server
