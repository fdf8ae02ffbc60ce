#include "heroes/HeroRules.h"
#include "protocol/F2C_InformHeroData.h"
#include "protocol/F2C_PlayerHeroDatas.h"
#include "protocol/F2C_UpdatePlayerHeroState.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"

// Keeps the client's list of heroes the same as the server's.

namespace Server
{
namespace
{
void TellHeroes(Player& player, const LoggedIn&)
{
    if (const auto& heroes = player.Get<Heroes>().heroes; !heroes.empty())
        player.Tell(F2C_PlayerHeroDatas{.heros = heroes});
}

void TellChanges(Player& player, const Changed<Heroes>& changed)
{
    for (auto& hero : player.Get<Heroes>().heroes)
    {
        Reckon(player, hero);
        const auto* before = FindIn(changed.before.heroes, &ZModel::HeroData::id, hero.id);
        if (!before || *before != hero) player.Tell(F2C_InformHeroData{.hero = hero});
        if (before && before->state != hero.state)
            player.Tell(
                F2C_UpdatePlayerHeroState{.heroId = hero.id, .heroState = hero.state, .x = hero.x, .y = hero.y});
    }
}

void GiveHeroes(Player& player, const Enriched& rich)
{
    constexpr const char* names[] = {"赵子昂", "林秋水", "周伯庸"};
    auto& heroes = player.Get<Heroes>().heroes;
    for (auto i = static_cast<int32_t>(heroes.size()); i < std::ssize(names); ++i)
        heroes.push_back({.id = player.realm.NewId(),
                          .proId = 1 + i,
                          .name = names[i],
                          .totalHp = 500,
                          .totalMp = 200,
                          .baseStrength = 50,
                          .baseCommand = 50,
                          .baseCorporeity = 50,
                          .baseIntelligence = 50,
                          .quality = 4 - i,
                          .curHp = 500,
                          .curMp = 200,
                          .lv = rich.level,
                          .morale = 100,
                          .soldierList = {{20001, 30 * rich.level, 1}, {20002, 15 * rich.level, 2}},
                          .inEffect = HeroRules::FirstLook(1 + i),
                          .lockcardcount = 1});
}

const Rules kRules = {TellHeroes, TellChanges, GiveHeroes};
} // namespace
} // namespace Server
