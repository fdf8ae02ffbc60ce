/*
 * Takes in messages about the world map through one table, whose rows tie a message type to its
 * handler. Handlers that change what is known write it into CityManage first. Those after which
 * the map may look different then call SendInformWorldItems, which asks for everything around the
 * camera again instead of patching the scene. The answer comes back through the same table and
 * goes to WorldObjects::Replace.
 */
#include "common/Requests.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_PlunderState.h"
#include "protocol/F2C_GatherCount.h"
#include "protocol/F2C_HeroExpedition.h"
#include "protocol/F2C_HeroInSituRemain.h"
#include "protocol/F2C_HeroMoveInfo.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InformTerritoryPos.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MigrationCity.h"
#include "protocol/F2C_MomentBackCity.h"
#include "protocol/F2C_OrientationHeroPos.h"
#include "protocol/F2C_RecallHero.h"
#include "protocol/F2C_SendCityPos.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "protocol/F2C_SettingNationFlag.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "records/online/CityManage.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"
#include "world/WorldObjects.h"

namespace
{
/// What the map shows has changed.
template <class Message>
void LookAgain(const Message&)
{
    WorldObjects::SendInformWorldItems();
}

template <class Reply>
void OnHeroPlaced(CityManage& city, const Reply& msg)
{
    HeroInfo& hero = *city.GetHero(msg.heroId);
    // The test is made for each message type at compile time, so one instance serves replies with
    // food and those without. A reply without the field sets the hero's food to 0 instead of
    // leaving the old amount.
    if constexpr (requires { msg.food; })
        hero.food = static_cast<int32_t>(msg.food);
    else
        hero.food = 0;
    hero.x = msg.x;
    hero.y = msg.y;
    WorldObjects::SendInformWorldItems();
}

void OnTitles(CityManage& city, const W2C_InformSLGTitleList& msg)
{
    city.mInformSLGTitleList = msg;
    WorldObjects::SendInformWorldItems();
}

void OnCityPlace(CityManage& city, const F2C_SendCityPos& msg)
{
    city.mUserData.x = msg.x;
    city.mUserData.y = msg.y;
    PlayerManager::Send("BarracksCityEnevt");
}

void OnCityMoved(CityManage& city, const F2C_MigrationCity& msg)
{
    // Id 0 stands for the player's own city, which takes the same path as F2C_SendCityPos and so
    // raises its event too. Another id is looked up as a temple, and one that is not found is
    // passed over.
    if (msg.id == 0)
        OnCityPlace(city, {.x = msg.x, .y = msg.y});
    else if (const auto temple = city.GetTempleNull(msg.id))
        temple->curCivilization = 0;
    WorldObjects::SendInformWorldItems();
}

void OnHeroFound(const F2C_OrientationHeroPos& msg)
{
    const Vector2 place = WorldManage::CellToWorld(msg.x, msg.y);
    Journeys::LoadWorldScenen(place.x, place.y);
}

void OnHeroCard(const F2C_HeroMoveInfo& msg)
{
    // The panel gets a copy of its own on the heap, since msg is only a reference that belongs to
    // the caller.
    SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroMoveInfoPanel", WT_NoClose,
                                        {SharedMessage(std::make_shared<F2C_HeroMoveInfo>(msg))});
}

void OnPlunder(CityManage& city, const C2F_PlunderState& msg) { city.IsPlunder = msg.state; }

void OnTerritory(CityManage& city, const F2C_InformTerritoryPos& msg)
{
    // The message carries the whole territory, so the old cells go first; otherwise lost ones
    // would stay.
    city.TerritoryPosDict.clear();
    for (const auto& cell : msg.cells) city.AddTerritoryPos(cell.x, cell.y);
}

void OnNationFlag(CityManage& city, const F2C_SettingNationFlag& msg)
{
    // Type 0 sets the player's nation and type 1 that of his union. Without a union, type 1
    // changes nothing.
    if (msg.type == 0) city.mUserData.nation = msg.index;
    if (msg.type == 1 && city.mUnion) city.mUnion->localNation = msg.index;
}

const MessageTable kWorldMessages = {
    Row<F2C_InformWorldBuildins>(WorldObjects::Replace).WhateverError(),
    Row<F2C_SendMapPosUpdate>(LookAgain<F2C_SendMapPosUpdate>),
    Row<F2C_SendCityPos>(OnCityPlace),
    Row<F2C_MigrationCity>(OnCityMoved).Tip("1894"),
    Row<F2C_InformTerritoryPos>(OnTerritory),
    Row<W2C_InformSLGTitleList>(OnTitles),
    Row<F2C_SettingNationFlag>(OnNationFlag),

    Row<F2C_HeroMoveTargetPos>(LookAgain<F2C_HeroMoveTargetPos>).Tip("1877"),
    Row<F2C_MarchPreciseMove>(OnHeroPlaced<F2C_MarchPreciseMove>),
    Row<F2C_HeroExpedition>(OnHeroPlaced<F2C_HeroExpedition>),
    Row<F2C_HeroInSituRemain>(OnHeroPlaced<F2C_HeroInSituRemain>),
    Row<F2C_MomentBackCity>(OnHeroPlaced<F2C_MomentBackCity>),
    Row<F2C_RecallHero>(LookAgain<F2C_RecallHero>).Tip("1881"),
    Row<F2C_OrientationHeroPos>(OnHeroFound),
    Row<F2C_HeroMoveInfo>(OnHeroCard),

    Row<C2F_PlunderState>(OnPlunder),

    Row<F2C_GatherCount>().WhateverError(),
};
} // namespace
