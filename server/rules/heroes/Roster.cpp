/*
 * Tells the client about heroes at login and when they change, and provides a lord with his first
 * three. After a change each hero is reckoned and compared with his former state, so that those
 * who are the same aren't sent again. What heroes add to soldiers goes out by `TellTroopGifts`,
 * which covers all of them at once, when equipment or union matters call for it.
 */
#include "heroes/HeroRules.h"
#include "protocol/F2C_InformHeroData.h"
#include "protocol/F2C_PlayerHeroDatas.h"
#include "protocol/F2C_UpdatePlayerHeroState.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"

// Keeps the client's list of heroes the same as the server's.

namespace Server
{
namespace
{
void TellHeroes(Player& player, const LoggedIn&)
{
    if (const auto& heroes = player.Get<Heroes>().heroes; !heroes.empty())
        player.Tell(F2C_PlayerHeroDatas{.heros = heroes});
    TellTroopGifts(player);
}

void TellChanges(Player& player, const Changed<Heroes>& changed)
{
    bool hasNewArms = false;
    for (auto& hero : player.Get<Heroes>().heroes)
    {
        // Done before the comparison, so that changes in derived figures are sent as well, and
        // before `TellTroopGifts`, which reads the list of worn pieces that this rebuilds.
        Reckon(player, hero);
        const auto* before = FindIn(changed.before.heroes, &ZModel::HeroData::id, hero.id);
        if (!before || *before != hero) player.Tell(F2C_InformHeroData{.hero = hero});
        hasNewArms |= !before || before->equipItemList != hero.equipItemList;
        if (before && before->state != hero.state)
            player.Tell(
                F2C_UpdatePlayerHeroState{.heroId = hero.id, .heroState = hero.state, .x = hero.x, .y = hero.y});
    }
    // Once after the loop, since the message holds the gifts of all his heroes.
    if (hasNewArms) TellTroopGifts(player);
}

template <class Event>
void TellUnionsGifts(Player& player, const Event&)
{
    // The message includes the union's skills, which joining or leaving can change.
    TellTroopGifts(player);
}

void TellStudied(Player& player, const Changed<Membership>& changed)
{
    if (changed.before.studied != player.Get<Membership>().studied) TellTroopGifts(player);
}

/// Those of the computer's lords have other names and faces, so that it is clear in a fight who strikes whom.
void GiveHeroes(Player& player, const Enriched& rich)
{
    constexpr int32_t each = 3, faces = 40;
    constexpr LocalText families[] = {{"赵", "Zhao "},  {"林", "Lin "}, {"周", "Zhou "}, {"韩", "Han "}, {"陆", "Lu "},
                                      {"萧", "Xiao "},  {"顾", "Gu "},  {"秦", "Qin "},  {"谢", "Xie "}, {"许", "Xu "},
                                      {"程", "Cheng "}, {"卫", "Wei "}, {"方", "Fang "}};
    constexpr LocalText given[] = {
        {"子昂", "Ziang"}, {"秋水", "Qiushui"}, {"伯庸", "Boyong"}, {"明月", "Mingyue"}, {"怀远", "Huaiyuan"}};
    auto& heroes = player.Get<Heroes>().heroes;
    // Tops up to three and leaves those he has alone, so a repeated event adds nothing to a full
    // list.
    while (std::ssize(heroes) < each)
    {
        const auto i = static_cast<int32_t>(heroes.size());
        // A computer's lord with id 107 starts at 3 * 7 = 21: his second hero has `who` 22,
        // `proId` 23 and the name Xu Boyong. With 13 families and 5 given names, a full name
        // returns after 65.
        const int32_t who = i + (player.IsComputer() ? each * static_cast<int32_t>(player.id % 100) : 0);
        // Life 500 and energy 200 match the 10 and 4 per point of `ReckonCommon` at 50. Qualities
        // are 4, 3 and 2, and `Dismiss` refuses the 4.
        heroes.push_back({.id = player.realm.NewId(),
                          .proId = 1 + who % faces,
                          .name = families[who % std::size(families)].Here() + given[who % std::size(given)].Here(),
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
                          .inEffect = HeroRules::FirstLook(1 + who % faces),
                          .lockcardcount = 1});
    }
}

const Rules kRules = {
    TellHeroes, TellChanges, GiveHeroes, TellStudied, TellUnionsGifts<JoinedUnion>, TellUnionsGifts<LeftUnion>};
} // namespace
} // namespace Server
