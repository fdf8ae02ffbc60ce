/*
 * Keeps the hero list in CityManage in step with the server. The table at the end ties each
 * message to a handler and to the event raised for it. The handlers write the whole list, one
 * hero, or just a hero's state and place.
 */
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_InformHeroData.h"
#include "protocol/F2C_PlayerHeroDatas.h"
#include "protocol/F2C_UpdatePlayerHeroState.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "world/WorldObjects.h"

// Which heroes the player has, and where they are.

namespace
{
void OnRoster(CityManage& city, const F2C_PlayerHeroDatas& msg) { city.mHeroInfoList.Retell(msg.heros); }

bool OnRosterEntry(CityManage& city, const F2C_InformHeroData& msg)
{
    if (msg.hero) city.SetHero(*msg.hero);
    return msg.hero.has_value();
}

void OnWhereabouts(CityManage& city, const F2C_UpdatePlayerHeroState& msg)
{
    HeroInfo& hero = *city.GetHero(msg.heroId);
    hero.state = msg.heroState;
    hero.x = msg.x;
    hero.y = msg.y;
    const HeroState state{msg.heroState};
    // Relies on the order of HeroState: a state put between these two counts as part of the
    // miracle fight. The hero's new state and place are already written, so whoever reads them on
    // these signals finds the current ones.
    if (state >= HeroState::MassAttackMiracle && state <= HeroState::DefenseMiracleTower)
        PlayerManager::Send("MassMiracleEvent");
    if (state == HeroState::Moveing) WorldObjects::SendInformWorldItems();
}

const MessageTable kRosterMessages = {
    Row<F2C_PlayerHeroDatas>(OnRoster),
    Row<F2C_InformHeroData>(OnRosterEntry).Raises(" UpdateRoleItemEvent"),
    Row<F2C_UpdatePlayerHeroState>(OnWhereabouts).Raises("UpdatePlayerHeroState"),
};
} // namespace
